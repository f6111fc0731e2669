#pragma once

/// What the lower rooms ask of the operations that rebuild a window.
class IOperations {
public:
    virtual ~IOperations() = default;
};
