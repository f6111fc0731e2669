#pragma once

/// What the lower rooms ask of the catalogue's link rules and scripts.
class IRules {
public:
    virtual ~IRules() = default;
};
