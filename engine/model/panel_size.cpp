// How large a panel is.

#include "engine/core/engine_base.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/panel.h"

namespace {

/// What a panel is measured with in one direction.
struct TPanelAxis {
    // One start per piece, but a single size for the window, so its pieces all count as equally
    // large.
    std::vector<double> TFereastraUsa::*PieceStarts;
    double TFereastraUsa::*PieceSize;
    double TProfilLegatura::*BarStart;
    double (TProfilLegatura::*BarSize)() const;
    double TProfileSupPeLaturi::*AdditionsBefore;
    double TProfileSupPeLaturi::*AdditionsAfter;
    double TVariabile_DefOchiuri::*HeldSize;
};

constexpr TPanelAxis Across{&TFereastraUsa::FLeft,
                            &TFereastraUsa::FTotalWidth,
                            &TProfilLegatura::FLeft,
                            &TProfilLegatura::Width,
                            &TProfileSupPeLaturi::FC_TotalExtSt,
                            &TProfileSupPeLaturi::FC_TotalExtDr,
                            &TVariabile_DefOchiuri::WidthPanouBlocat};
constexpr TPanelAxis Down{&TFereastraUsa::FTop,
                          &TFereastraUsa::FTotalHeight,
                          &TProfilLegatura::FTop,
                          &TProfilLegatura::Height,
                          &TProfileSupPeLaturi::FC_TotalExtSus,
                          &TProfileSupPeLaturi::FC_TotalExtJos,
                          &TVariabile_DefOchiuri::HeightPanouBlocat};

/// Calls `visit` with the start, which it may change, and the size of every part.
template <class Visit>
void ForEachPart(const TPanou& panel, const TPanelAxis& axis, Visit visit) {
    // A const panel still hands out mutable windows and profiles, so this one walk serves both
    // measuring and moving.
    for (TFereastraUsa* window : panel.FerestreUsi())
        for (double& start : window->*axis.PieceStarts)
            visit(start, window->*axis.PieceSize);
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        visit(bar->*axis.BarStart, (bar->*axis.BarSize)());
}

/// Also moves the parts, so that they begin where the additional profiles end.
double InnerSize(const TPanou& panel, const TPanelAxis& axis) {
    const TVariabile_DefOchiuri& state = panel.FOVEng.VarDefO();
    // While the panel is held, the stored size is the answer and no start is touched.
    if (state.swBlocheazaDeplasareaPanoului)
        return state.*axis.HeldSize;
    // With no parts, first keeps this huge value and last stays 0; the clamp at the end turns the
    // negative difference into 0.
    double first = std::numeric_limits<int>::max();
    double last = 0;
    ForEachPart(panel, axis, [&](double start, double size) {
        first = std::min(first, start);
        last = std::max(last, start + size);
    });
    // With parts from 0 to 800 and 850 to 1650 and additions of 30 before them, the shift is 30:
    // the starts become 30 and 880. Differences up to 0.01 are left alone, so repeated reads don't
    // keep nudging the parts.
    if (const double shift = panel.PrSup().*axis.AdditionsBefore - first; std::abs(shift) > 0.01)
        ForEachPart(panel, axis, [&](double& start, double) { start += shift; });
    // Taken before the shift, yet still right after it, because every part moves by the same
    // amount.
    return std::max(last - first, 0.0);
}

double TotalSize(const TPanou& panel, const TPanelAxis& axis) {
    const double inner = InnerSize(panel, axis);
    // A held size already stands for the total, so the additions aren't added to it. Otherwise an
    // inner 1650 with 30 before and 20 after gives 1700.
    if (panel.FOVEng.VarDefO().swBlocheazaDeplasareaPanoului)
        return inner;
    return inner + panel.PrSup().*axis.AdditionsBefore + panel.PrSup().*axis.AdditionsAfter;
}

} // namespace

double TPanou::Width() const {
    return InnerSize(*this, Across);
}

double TPanou::Height() const {
    return InnerSize(*this, Down);
}

double TPanou::TotalWidth() const {
    return TotalSize(*this, Across);
}

double TPanou::TotalHeight() const {
    return TotalSize(*this, Down);
}
