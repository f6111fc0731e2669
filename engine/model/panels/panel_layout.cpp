/*
 * Places the parts of a panel and derives its sizes, outline and viewing side from them. Alignment
 * writes the starts of window pieces and coupling profiles; the size functions then take the
 * extent of those starts. Reading a size isn't passive: it may shift all parts to where the
 * additional profiles end, and a total size may also recalculate those profiles and the
 * accessories when the outline no longer matches. While the engine state holds the panel in place,
 * sizes come from that state and nothing moves. Both directions share the same code through a
 * table of member pointers.
 */
#include "engine/model/panels/panel_layout.h"

#include "engine/core/engine_base.h"
#include "engine/model/additions/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/panels/panel_changes.h"
#include "engine/model/window-changes/sizes.h"

#include <QScopeGuard>

namespace {

/// What a panel is measured with in one direction.
struct TPanelAxis {
    std::vector<double> TFereastraUsa::*PieceStarts;
    double TFereastraUsa::*PieceSize;
    double TProfilLegatura::*BarStart;
    double (TProfilLegatura::*BarSize)() const;
    double TProfileSupPeLaturi::*AdditionsBefore;
    double TProfileSupPeLaturi::*AdditionsAfter;
    double (TFormaNereg::*OutlineSize)() const;
    double TVariabile_DefOchiuri::*HeldSize;
};

constexpr TPanelAxis Across{&TFereastraUsa::FLeft,
                            &TFereastraUsa::FTotalWidth,
                            &TProfilLegatura::FLeft,
                            &TProfilLegatura::Width,
                            &TProfileSupPeLaturi::FC_TotalExtSt,
                            &TProfileSupPeLaturi::FC_TotalExtDr,
                            &TFormaNereg::Width,
                            &TVariabile_DefOchiuri::WidthPanouBlocat};
constexpr TPanelAxis Down{&TFereastraUsa::FTop,
                          &TFereastraUsa::FTotalHeight,
                          &TProfilLegatura::FTop,
                          &TProfilLegatura::Height,
                          &TProfileSupPeLaturi::FC_TotalExtSus,
                          &TProfileSupPeLaturi::FC_TotalExtJos,
                          &TFormaNereg::Height,
                          &TVariabile_DefOchiuri::HeightPanouBlocat};

/// Calls `visit` with the start, which it may change, and the size of every part.
template <class Visit>
void ForEachPart(const TPanou& panel, const TPanelAxis& axis, Visit visit) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        for (double& start : window->*axis.PieceStarts)
            visit(start, window->*axis.PieceSize);
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        visit(bar->*axis.BarStart, (bar->*axis.BarSize)());
}

/// Also moves the parts, so that they begin where the additional profiles end.
double InnerSize(const TPanou& panel, const TPanelAxis& axis) {
    // The hold is engine-wide state rather than a property of this panel, so it affects any panel
    // measured while it is on.
    const TVariabile_DefOchiuri& state = panel.FOVEng.VarDefO();
    if (state.swBlocheazaDeplasareaPanoului)
        return state.*axis.HeldSize;
    double first = std::numeric_limits<int>::max();
    double last = 0;
    ForEachPart(panel, axis, [&](double start, double size) {
        first = std::min(first, start);
        last = std::max(last, start + size);
    });
    // The walk runs twice because the shift is known only once the smallest start has been found.
    if (const double shift = panel.PrSup().*axis.AdditionsBefore - first; std::abs(shift) > 0.01)
        ForEachPart(panel, axis, [&](double& start, double) { start += shift; });
    return std::max(last - first, 0.0);
}

/// Also lets the outline follow, once that has left its first size.
double TotalSize(const TPanou& panel, const TPanelAxis& axis) {
    // Comes first because it may move the parts.
    const double inner = InnerSize(panel, axis);
    if (panel.FOVEng.VarDefO().swBlocheazaDeplasareaPanoului)
        return inner;
    // A missing outline counts as 1, the same as one still at its first size, so neither triggers
    // a recalculation.
    const double outline = panel.FN() ? (panel.FN()->*axis.OutlineSize)() : 1;
    // Moving the parts may change the last digits of their extent.
    const bool isStale = outline != 1 && inner != 0 && std::abs(outline - inner) > 1e-6;
    TProfileSupPeLaturi& additions = panel.PrSup();
    // Must run before the sum below, which reads the additions' widths; the accessories are redone
    // only after that.
    if (isStale)
        additions.Recalculeaza();
    const double total = inner + additions.*axis.AdditionsBefore + additions.*axis.AdditionsAfter;
    if (isStale)
        RefaceDimensiuniAccPePanou(panel);
    return total;
}

// Counts each piece separately, so one window with two pieces at the origin is enough to reach the
// caller's limit of two. Parts that share the origin lie on top of each other.
int PartsAtOrigin(const TPanou& panel) {
    int count = SumOver(panel.ProfileLegatura(), [](const TProfilLegatura& bar) {
        return int(bar.FLeft == 0 && bar.FTop == 0);
    });
    for (const TFereastraUsa* window : panel.FerestreUsi())
        for (int piece = 0; piece < window->FNrBucati; ++piece)
            count += Left(*window, piece) == 0 && Top(*window, piece) == 0;
    return count;
}

void LineUpParts(TPanou& panel) {
    TPointD at;
    const auto passPart = [&](const TProfilLegatura* joint, double width, double height) {
        // The joint decides where the next part goes. After an 800 by 600 piece at the origin, a
        // level profile lands at (0, 600), an upright one at (800, 0). Without a joint a new
        // column begins, as after an upright one.
        const bool staysInColumn = joint && joint->FPozitie != ppVERTICAL;
        at = staysInColumn ? TPointD{at.X, at.Y + height} : TPointD{at.X + width, 0};
    };
    int nextBar = 0;
    // The index advances even when no profile is left, so later pieces find none and each starts
    // its own column.
    const auto placeNextBar = [&] {
        TProfilLegatura* bar = ItemAt(panel.ProfileLegatura(), nextBar++);
        if (bar) {
            bar->SetLeft(at.X);
            bar->SetTop(at.Y);
            passPart(bar, bar->Width(), bar->Height());
        }
    };
    for (TFereastraUsa* window : panel.FerestreUsi()) {
        for (int piece = 0; piece < window->FNrBucati; ++piece) {
            SetLeft(*window, piece, at.X);
            SetTop(*window, piece, at.Y);
            // Only looks at the coming profile, since its direction determines how the piece is
            // passed; placing it afterwards moves the index on.
            passPart(ItemAt(panel.ProfileLegatura(), nextBar), window->TotalWidth(),
                     window->TotalHeight());
            placeNextBar();
        }
    }
    // Profiles in excess of the pieces follow the last part: with two pieces and three profiles,
    // the third is placed here.
    while (nextBar < panel.ProfileLegatura().size())
        placeNextBar();
}

} // namespace

void ExecutaAliniereFerestre(TPanou& panel, bool obligatoriu) {
    if (panel.FSaAranjatManual && !obligatoriu)
        return;
    panel.MarkChanged();
    // Restores the earlier flag on leaving, whatever placing the parts does to it, so automatic
    // alignment never counts as arranging by hand.
    const auto notByHand =
        qScopeGuard([&, was = panel.FSaAranjatManual] { panel.FSaAranjatManual = was; });
    if (obligatoriu || PartsAtOrigin(panel) >= 2)
        LineUpParts(panel);
}

// Its size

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

// Its outline

void TPanou::CreazaFormaNeregImplicita() {
    // The corner order matters: adjusting the outline starts from the side at (0, 0) and walks on
    // through the right-hand neighbours.
    FFormaNereg = CreareFormaNereg(FOVEng, {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
}

void TPanou::AjusteazaFormaNereg() {
    if (!FFormaNereg)
        return;
    // The floor of 1 keeps the outline from collapsing for an empty panel, and leaves it at the
    // size that is read elsewhere as not yet set.
    const double width = std::max(Width(), 1.0);
    const double height = std::max(Height(), 1.0);
    // Only three corners are set; the first side keeps its start. For 1200 by 1400 they become
    // (1200, 0), (1200, 1400) and (0, 1400).
    TLatura* right = FFormaNereg->Latura()->LDr();
    right->SetP1({width, 0});
    right->LDr()->SetP1({width, height});
    right->LDr()->LDr()->SetP1({0, height});
    if (width == 1 && height == 1)
        FFormaNereg->CalculeazaPuncteInterioare();
}

bool FormaNeregEsteLaMinim(const TPanou& panel) {
    return !panel.FN() || (panel.FN()->Width() <= 1 && panel.FN()->Height() <= 1);
}

// How it is seen

bool TPanou::DesenVedereInterior(TTipViewSide side) const {
    const TVariabile_DefOchiuri& state = FOVEng.VarDefO();
    const TTipViewSide chosen = side == wsGlobalSettings ? state.FTipVedereIntExt : side;
    // One match among the windows is enough to turn the whole panel to the outside view.
    if (chosen == wsFromInside_DoorDIN) // doors are seen from the side of their hinges
        return !FirstThat(FerestreUsi(), &TObjComanda::EsteUsaCuDeshidereExt);
    // The choice is still the global one when the state's own setting says so too; then the plain
    // switch decides.
    return chosen == wsGlobalSettings ? state.swDesenVedereDinInterior : chosen == wsFromInside;
}

int TPanou::CoteWidthMM() const {
    return 24;
}

int TPanou::CoteHeightMM() const {
    return FOVEng.VarDefO().FswDeseneazaTextVedereIntExt ? 20 : 14;
}
