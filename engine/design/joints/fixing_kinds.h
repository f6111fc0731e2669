#pragma once

#include "engine/design/joints/weldable_mullions.h"

// Which kind of fixing a rule of the catalogue gives each end of a mullion. A kind is only a number
// in the profile's table of fixings; these few mean the same in all rules.

inline constexpr int FixingSlanted = 3;
inline constexpr int FixingOnThreshold = 4;
inline constexpr int FixingWelded = 11;

struct TFixingKinds {
    TPozitieProfil Direction = ppDIAGONAL; ///< as the rule sees it
    std::array<int, 2> Kinds{};            ///< at end 1 and end 2; 0 for none
};

/// For the rules that go by what each end meets; none for any other number.
std::optional<TFixingKinds> FixingKindsByRule(int number, const TBandouSort& mullion,
                                              const TBandouriSudabile& weldable);

/// Level or upright within a millimetre, however its ends are cut.
TPozitieProfil RoughDirection(const TBandouSort& mullion);
