/*
 * Lays out the windows and coupling profiles of a panel and keeps its outline at their size. When
 * a part changes, FollowChangedParts first stretches the coupling profiles that matched a window,
 * then lines the parts up unless they were arranged by hand, and then recalculates the panel's
 * additional profiles. That last step fits the outline and ends in PlaceParts, which records each
 * window's size in FSizeInPanel. Until then this field holds the previous size, which the
 * stretching compares with.
 */
#include "engine/design/layout/panel_layout.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/parts/places.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"

namespace {

/// The outline of an empty panel has a size, too.
double OutlineSizeFor(double inner) {
    return std::max(inner, 1.0);
}

/// After a column of several windows, one that was as long as the column stays so. `last` and the
/// window after it still have their old places.
void StretchWithColumn(TProfilLegatura& bar, const TFereastraUsa& last, int piece, double newTop) {
    const TPanou& panel = *bar.FParintePanou;
    const TFereastraUsa* next = panel.FereastraUsaDupaPozitie(last.FPozitie + 1);
    const bool stoodBetween = !next || Left(*next, 0) > bar.FLeft;
    const double oldTop = Top(last, piece);
    // The window must have stood below the bar's top and ended level with its bottom. Say it stood
    // at 620, was 800 high and the bar 1420 long: if it grows to 900, the bar becomes 1520.
    if (!panel.FSaAranjatManual && bar.FPozitie == ppVERTICAL && stoodBetween &&
        oldTop > bar.FTop && std::abs(oldTop + last.FSizeInPanel.Y - bar.Bottom()) <= 0.01)
        bar.FLungime = newTop + last.TotalHeight();
}

void LineUpParts(TPanou& panel) {
    TPointD at;
    double widestWindow = 0; // of this column
    // The joint decides where the next part goes: below this one at a level bar, otherwise at the
    // top of a new column. A column is as wide as its widest window, so after windows of 600 and
    // 800 the next one starts 800 further on.
    const auto passPart = [&](const TProfilLegatura* joint, double width, double height) {
        if (joint && joint->FPozitie != ppVERTICAL) {
            at.Y += height;
            return;
        }
        at = {at.X + width, 0};
        widestWindow = 0;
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
            // Has to precede the two assignments below, as it compares the bar with the window's
            // old place.
            if (TProfilLegatura* bar = ItemAt(panel.ProfileLegatura(), nextBar))
                StretchWithColumn(*bar, *window, piece, at.Y);
            window->FLeft[size_t(piece)] = at.X;
            window->FTop[size_t(piece)] = at.Y;
            widestWindow = std::max(widestWindow, window->TotalWidth());
            passPart(ItemAt(panel.ProfileLegatura(), nextBar), widestWindow, window->TotalHeight());
            placeNextBar();
        }
    }
    // Bars left over after the last window are still given a place.
    while (nextBar < panel.ProfileLegatura().size())
        placeNextBar();
}

// Coupling profiles and the windows beside them

TPointD TotalSizeOf(const TFereastraUsa& window) {
    return {window.TotalWidth(), window.TotalHeight()};
}

/// With the window of that size, and before the panel is laid out again.
bool StandsBeside(const TFereastraUsa& window, const TPointD& size, const TProfilLegatura& bar) {
    constexpr double gap = 1;
    const bool isLevel = bar.FPozitie == ppORIZONTAL;
    const auto across = isLevel ? &TPointD::Y : &TPointD::X;
    const auto along = isLevel ? &TPointD::X : &TPointD::Y;
    const TPointD barStart = bar.LeftTop(), barEnd = bar.RightBottom();
    for (int piece = 0; piece < window.FNrBucati; ++piece) {
        const TPointD start{Left(window, piece), Top(window, piece)};
        const TPointD end = start + size;
        // Their facing edges may be up to 1 apart, and they must also share more than 1 along the
        // bar, so that meeting at a corner isn't enough.
        const bool touches = std::abs(end.*across - barStart.*across) <= gap ||
                             std::abs(start.*across - barEnd.*across) <= gap;
        if (touches &&
            std::min(end.*along, barEnd.*along) > std::max(start.*along, barStart.*along) + gap)
            return true;
    }
    return false;
}

/// One that was as long as a window beside it stays so; rather the one that it was made for, which
/// in older files is always the first. One that was placed by hand is left alone by a window that
/// no longer reaches it.
void StretchWithWindow(TProfilLegatura& bar) {
    const auto along = bar.FPozitie == ppORIZONTAL ? &TPointD::X : &TPointD::Y;
    const auto wasAsLong = [&](const TFereastraUsa& window) {
        return std::abs(bar.FLungime - window.FSizeInPanel.*along) <= 0.01 &&
               StandsBeside(window, window.FSizeInPanel, bar) &&
               (!bar.FParintePanou->FSaAranjatManual ||
                StandsBeside(window, TotalSizeOf(window), bar));
    };
    const TFereastraUsa* window = bar.FereastraDeCareAparinte();
    if (!window || !wasAsLong(*window))
        window = FirstThat(bar.FParintePanou->FerestreUsi(), wasAsLong);
    if (!window)
        return;
    const double now = TotalSizeOf(*window).*along;
    // Compares the window's two sizes, not the bar's length, so a bar that is 0.005 off isn't
    // touched while its window stays the same.
    if (std::abs(now - window->FSizeInPanel.*along) > 1e-6)
        bar.FLungime = now;
}

} // namespace

void ExecutaAliniereFerestre(TPanou& panel, bool obligatoriu) {
    // A forced line-up moves the parts of a panel arranged by hand but leaves its flag set.
    if (!panel.FSaAranjatManual || obligatoriu)
        LineUpParts(panel);
    Recalculeaza(panel.PrSup());
}

void FollowChangedParts(TPanou& panel) {
    if (panel.FOVEng.VarDefO().swSeDeschideCFU) // it stays as it was saved
        return;
    // Goes before the line-up, since it needs the old places as well as the old sizes.
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        StretchWithWindow(*bar);
    ExecutaAliniereFerestre(panel, false);
}

void FollowInPanel(const TFereastraUsa& window) {
    TPanou* panel = window.FParintePanou;
    // A window may point to a panel that holds another one, or none, at that position; it then
    // doesn't move the panel.
    if (panel && panel->FereastraUsaDupaPozitie(window.FPozitie) == &window)
        FollowChangedParts(*panel);
}

void AssignLeftTop(TFereastraUsa& window, const TFereastraUsa& source) {
    // Pieces beyond the shorter of the two lists keep their places.
    for (const auto places : {&TFereastraUsa::FLeft, &TFereastraUsa::FTop})
        for (size_t i = 0; i < std::min((window.*places).size(), (source.*places).size()); ++i)
            (window.*places)[i] = (source.*places)[i];
}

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
    // From here on, these are the old sizes for the next change, so nothing that still has to
    // stretch may come after this.
    for (TFereastraUsa* window : panel.FerestreUsi())
        window->FSizeInPanel = TotalSizeOf(*window);
    RefaceDimensiuniAccPePanou(panel);
}

// Its outline

void AjusteazaFormaNereg(TPanou& panel) {
    const std::unique_ptr<TFormaNereg>& outline = panel.FFormaNereg;
    if (!outline)
        return;
    const double width = OutlineSizeFor(panel.Width());
    const double height = OutlineSizeFor(panel.Height());
    // The corners are set clockwise from the top left, each as the start of a side, which takes an
    // outline of four sides. Recalculeaza calls this, so it mustn't call back.
    outline->Latura()->SetP1({0, 0});
    TLatura* right = outline->Latura()->LDr();
    right->SetP1({width, 0});
    right->LDr()->SetP1({width, height});
    right->LDr()->LDr()->SetP1({0, height});
    if (width == 1 && height == 1)
        outline->CalculeazaPuncteInterioare();
}

void FitOutline(TPanou& panel) {
    const TFormaNereg* outline = panel.FN();
    const auto differs = [](double size, double inner) {
        // Compared by the same minimum: an empty panel of size 0 has an outline of 1, which
        // doesn't count as different and so causes no recalculation.
        return std::abs(size - OutlineSizeFor(inner)) > 1e-6;
    };
    if (outline &&
        (differs(outline->Width(), panel.Width()) || differs(outline->Height(), panel.Height())))
        Recalculeaza(panel.PrSup());
}

bool FormaNeregEsteLaMinim(const TPanou& panel) {
    // Both measures have to be at the minimum; 1 by 500 isn't.
    return !panel.FN() || (panel.FN()->Width() <= 1 && panel.FN()->Height() <= 1);
}
