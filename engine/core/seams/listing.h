#pragma once

/// What the lower rooms ask of the listing. An engine may have none.
class IListing {
public:
    virtual ~IListing() = default;
};
