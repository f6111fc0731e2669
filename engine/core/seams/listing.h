#pragma once

/// What the lower rooms ask of the listing. An engine may have none.
class IListing {
public:
    virtual ~IListing() = default;

    // Enter the reports' names and texts among the current language's added translations.
    virtual void TraduceRapoarte_Denumiri() = 0;
    virtual void TraduceToateRapoartele() = 0;
};
