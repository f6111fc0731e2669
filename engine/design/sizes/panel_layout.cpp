/*
 * Lays out the windows and coupling profiles of a panel and derives its size and outline from
 * them. The size functions aren't plain reads: they also shift the parts to where the additional
 * profiles end, and the total ones may have the additional profiles recalculated. When a part
 * changes, bars are stretched first, then the parts are lined up. PlaceParts later records each
 * window's size, which the next change compares with to find the bars that stood beside it.
 */
#include "engine/design/sizes/panel_layout.h"

#include "engine/core/engine_base.h"
#include "engine/design/parts/places.h"
#include "engine/design/sizes/panel_changes.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"

namespace {

/// What a panel is measured with in one direction.
struct TPanelAxis {
    // A window can stand in the panel as several pieces, so it has a list of starts but only one
    // size.
    std::vector<double> TFereastraUsa::*PieceStarts;
    double TFereastraUsa::*PieceSize;
    double TProfilLegatura::*BarStart;
    double (TProfilLegatura::*BarSize)() const;
    double TProfileSupPeLaturi::*AdditionsBefore;
    double TProfileSupPeLaturi::*AdditionsAfter;
    double (TFormaNereg::*OutlineSize)() const;
    // What the panel answers while it is held in place.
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
    // The start is handed over by reference, so one walk serves both for measuring and for moving.
    for (TFereastraUsa* window : panel.FerestreUsi())
        for (double& start : window->*axis.PieceStarts)
            visit(start, window->*axis.PieceSize);
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        visit(bar->*axis.BarStart, (bar->*axis.BarSize)());
}

/// Also moves the parts, so that they begin where the additional profiles end.
double InnerSize(const TPanou& panel, const TPanelAxis& axis) {
    // While the panel is held, nothing is measured or moved.
    const TVariabile_DefOchiuri& state = panel.FOVEng.VarDefO();
    if (state.swBlocheazaDeplasareaPanoului)
        return state.*axis.HeldSize;
    double first = std::numeric_limits<int>::max();
    double last = 0;
    ForEachPart(panel, axis, [&](double start, double size) {
        first = std::min(first, start);
        last = std::max(last, start + size);
    });
    // With 50 of additional profiles before them, parts that begin at 0 move by 50. A common shift
    // leaves the extent unchanged, so the values measured above still hold. The tolerance keeps
    // repeated calls from nudging the parts. An empty panel moves nothing, and the answer is 0.
    if (const double shift = panel.PrSup().*axis.AdditionsBefore - first; std::abs(shift) > 0.01)
        ForEachPart(panel, axis, [&](double& start, double) { start += shift; });
    return std::max(last - first, 0.0);
}

/// The outline of an empty panel has a size, too.
double OutlineSizeFor(double inner) {
    return std::max(inner, 1.0);
}

/// Also lets the outline follow, if parts were moved while the panel was held at its size.
double TotalSize(const TPanou& panel, const TPanelAxis& axis) {
    const double inner = InnerSize(panel, axis);
    if (panel.FOVEng.VarDefO().swBlocheazaDeplasareaPanoului)
        return inner;
    // The outline is compared before the additions are read, as recalculating may change them.
    TProfileSupPeLaturi& additions = panel.PrSup();
    // Moving the parts may change the last digits of their extent.
    if (panel.FN() && std::abs((panel.FN()->*axis.OutlineSize)() - OutlineSizeFor(inner)) > 1e-6)
        additions.Recalculeaza();
    return inner + additions.*axis.AdditionsBefore + additions.*axis.AdditionsAfter;
}

void LineUpParts(TPanou& panel) {
    // `at` is where the next part begins. A window 1200 high, a horizontal bar of 50 and another
    // window start at 0, 1200 and 1250 in the same column.
    TPointD at;
    const auto passPart = [&](const TProfilLegatura* joint, double width, double height) {
        // A vertical joint, or none, ends the column: the next part goes to the right by this
        // part's width and back to the top.
        const bool staysInColumn = joint && joint->FPozitie != ppVERTICAL;
        at = staysInColumn ? TPointD{at.X, at.Y + height} : TPointD{at.X + width, 0};
    };
    int nextBar = 0;
    const auto placeNextBar = [&] {
        TProfilLegatura* bar = ItemAt(panel.ProfileLegatura(), nextBar++);
        if (bar) {
            bar->FLeft = at.X;
            bar->FTop = at.Y;
            passPart(bar, bar->Width(), bar->Height());
        }
    };
    for (TFereastraUsa* window : panel.FerestreUsi()) {
        for (int piece = 0; piece < window->FNrBucati; ++piece) {
            window->FLeft[size_t(piece)] = at.X;
            window->FTop[size_t(piece)] = at.Y;
            // The bar that follows this piece decides whether the column goes on, so it is looked
            // at here before placeNextBar takes it and counts on.
            passPart(ItemAt(panel.ProfileLegatura(), nextBar), window->TotalWidth(),
                     window->TotalHeight());
            placeNextBar();
        }
    }
    // Bars left over after the last piece are lined up behind it.
    while (nextBar < panel.ProfileLegatura().size())
        placeNextBar();
}

// Coupling profiles and the windows beside them

TPointD TotalSizeOf(const TFereastraUsa& window) {
    return {window.TotalWidth(), window.TotalHeight()};
}

/// When the panel was last laid out.
bool StoodBeside(const TFereastraUsa& window, const TProfilLegatura& bar) {
    constexpr double gap = 1;
    const bool isLevel = bar.FPozitie == ppORIZONTAL;
    const auto across = isLevel ? &TPointD::Y : &TPointD::X;
    const auto along = isLevel ? &TPointD::X : &TPointD::Y;
    const TPointD barStart = bar.LeftTop(), barEnd = bar.RightBottom();
    for (int piece = 0; piece < window.FNrBucati; ++piece) {
        const TPointD start{Left(window, piece), Top(window, piece)};
        const TPointD end = start + window.FSizeInPanel;
        // They touch if facing edges are at most 1 apart: an end at 1000 and a bar at 1000.5 do.
        // They must also run side by side for more than 1, so meeting at a corner isn't enough.
        const bool touches = std::abs(end.*across - barStart.*across) <= gap ||
                             std::abs(start.*across - barEnd.*across) <= gap;
        if (touches &&
            std::min(end.*along, barEnd.*along) > std::max(start.*along, barStart.*along) + gap)
            return true;
    }
    return false;
}

const TFereastraUsa* WindowBeside(const TProfilLegatura& bar) {
    const auto stoodBeside = [&](const TFereastraUsa& window) { return StoodBeside(window, bar); };
    const TFereastraUsa* madeFor = bar.FereastraDeCareAparinte(); // in older files always the first
    // The window the bar belongs to is preferred, but only if it really stood beside it; otherwise
    // the first in the panel that did.
    return madeFor && stoodBeside(*madeFor)
               ? madeFor
               : FirstThat(bar.FParintePanou->FerestreUsi(), stoodBeside);
}

/// One that was as long as the window beside it stays so.
void StretchWithWindow(TProfilLegatura& bar) {
    const TFereastraUsa* window = WindowBeside(bar);
    if (!window)
        return;
    const auto along = bar.FPozitie == ppORIZONTAL ? &TPointD::X : &TPointD::Y;
    const double before = window->FSizeInPanel.*along, now = TotalSizeOf(*window).*along;
    // A bar of 1200 beside a window that went from 1200 to 1400 becomes 1400. A bar of another
    // length was not following the window and keeps its own.
    if (std::abs(bar.FLungime - before) <= 0.01 && std::abs(now - before) > 1e-6)
        bar.FLungime = now;
}

} // namespace

// A manual arrangement is kept unless `obligatoriu` is set. The additional profiles are
// recalculated in both cases.
void ExecutaAliniereFerestre(TPanou& panel, bool obligatoriu) {
    if (!panel.FSaAranjatManual || obligatoriu)
        LineUpParts(panel);
    panel.PrSup().Recalculeaza();
}

void FollowChangedParts(TPanou& panel) {
    if (panel.FOVEng.VarDefO().swSeDeschideCFU) // it stays as it was saved
        return;
    // Bars must have their new lengths before the parts are lined up, as those lengths set the
    // places of what comes after. The places and recorded sizes must still be the old ones here.
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        StretchWithWindow(*bar);
    ExecutaAliniereFerestre(panel, false);
}

void FollowInPanel(const TFereastraUsa& window) {
    TPanou* panel = window.FParintePanou;
    // A window that isn't the one the panel holds at that position, such as a copy, must not move
    // the panel's parts.
    if (panel && panel->FereastraUsaDupaPozitie(window.FPozitie) == &window)
        FollowChangedParts(*panel);
}

// Parts are paired by their order. Those without a counterpart in `source` keep their places.
void TakePlacesOfParts(TPanou& panel, const TPanou& source) {
    panel.FSaAranjatManual = source.FSaAranjatManual;
    for (int i = 0; i < std::min(panel.FerestreUsi().size(), source.FerestreUsi().size()); ++i)
        AssignLeftTop(*panel.FereastraUsa(i), *source.FereastraUsa(i));
    for (int i = 0; TProfilLegatura * bar : panel.ProfileLegatura()) {
        if (const TProfilLegatura* old = ItemAt(source.ProfileLegatura(), i++)) {
            bar->FLeft = old->FLeft;
            bar->FTop = old->FTop;
        }
    }
}

TPointD InnerCorner(const TPanou& panel) {
    return {panel.PrSup().FC_TotalExtSt, panel.PrSup().FC_TotalExtSus};
}

void PlaceParts(TPanou& panel) {
    panel.Width(); // asking for its size moves what it holds into place
    panel.Height();
    // Recorded once the parts are in place; StoodBeside and StretchWithWindow take this as the
    // earlier size. Until then it must not be renewed, or a change of length would go unnoticed.
    for (TFereastraUsa* window : panel.FerestreUsi())
        window->FSizeInPanel = TotalSizeOf(*window);
    RefaceDimensiuniAccPePanou(panel);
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
    // A unit square, whose corners AjusteazaFormaNereg later pulls out to the real size.
    FFormaNereg = CreareFormaNereg(FOVEng, {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
}

void TPanou::AjusteazaFormaNereg() {
    if (!FFormaNereg)
        return;
    const double width = OutlineSizeFor(Width());
    const double height = OutlineSizeFor(Height());
    // Walks from side to side and sets the start of the second, third and fourth, so a shape of
    // four sides is expected. The first corner isn't touched.
    TLatura* right = FFormaNereg->Latura()->LDr();
    right->SetP1({width, 0});
    right->LDr()->SetP1({width, height});
    right->LDr()->LDr()->SetP1({0, height});
    if (width == 1 && height == 1)
        FFormaNereg->CalculeazaPuncteInterioare();
}

// No shape counts as minimal, too. The limit of 1 matches the least size that OutlineSizeFor gives
// to an empty panel.
bool FormaNeregEsteLaMinim(const TPanou& panel) {
    return !panel.FN() || (panel.FN()->Width() <= 1 && panel.FN()->Height() <= 1);
}
