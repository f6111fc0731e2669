/*
 * Brings a window to a new size by one of two routes. A rectangular one has its frame changed in
 * place, after which the stored sizes, glazing bars, panel and hardware catch up in turn. A shaped
 * one is rebuilt by the panel or order that holds it, which replaces the object, so callers go on
 * with the reference they get back. Moving a corner of an outline or a mullion takes a similar
 * catching-up path. The rest places single pieces by hand and cuts the two sections, which are
 * kept on the window.
 */
#include "engine/design/sizes/window_sizes.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/operations.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/joints/closing.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/openings/contours.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/sizes/item_sizes.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/model/additions.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"

#include <QScopeGuard>

namespace {

// Totals are stored, not worked out on demand: a width of 1000 with profiles of 30 and 20 at its
// sides gives 1050. After a change of size they stay old until this runs.
void TakeSize(TFereastraUsa& window, double width, double height) {
    const TProfileSupPeLaturi& around = window.PrSup();
    window.FWidth = width;
    window.FHeight = height;
    window.FTotalWidth = width + around.FC_TotalExtSt + around.FC_TotalExtDr;
    window.FTotalHeight = height + around.FC_TotalExtSus + around.FC_TotalExtJos;
}

/// Answers whether its sashes still have their hardware.
bool FollowResizedFrame(TFereastraUsa& window) {
    // The frame's root opening has the new size by now, and the window takes it over.
    // FollowChangedOutline passes it the other way, from window to root.
    TOchi& root = *window.Toc()->Ochi();
    TakeSize(window, root.FWidth, root.FHeight);
    window.ForgetReadingOrder();
    RecalculeazaSprosurile(root);
    FollowInPanel(window);
    RefaceDimensiuniAccesorii(window);
    // The answer is held back because the flag below is cleared whether or not the hardware fits.
    const bool fits = ReintroduceSeturiFeronerie(root);
    window.FswSaListatProductie = false;
    return fits;
}

/// Only of a rectangular window.
template <class TChange>
bool ChangeFrame(TObjComanda& item, TChange change) {
    // A panel, a shaped window or one without a frame answers true unchanged, so true doesn't
    // prove that the size was taken.
    if (AsPanel(item) || item.FN() || !AsWindow(item).FToc)
        return true;
    TFereastraUsa& window = AsWindow(item);
    window.RaiseFlags();
    change(*window.FToc);
    return FollowResizedFrame(window);
}

template <class THolder>
TFereastraUsa& RebuildIn(THolder* holder, TFereastraUsa& window, double width, double height) {
    const int position = window.FPozitie;
    // The holder must have this very object at that position. A window without a holder, or one
    // that isn't listed there, comes back as it was.
    if (!holder || holder->FereastraUsaDupaPozitie(position) != &window)
        return window;
    // This replaces the window, so the old reference isn't used after it. The new one is found by
    // the position read beforehand.
    SetTotalWidthAndHeightFerUsaPoz(*holder, position, width, height);
    return holder->FOVEng.Operations().EgalizeazaToateOchiurileDacaSaBifat(
        *holder->FereastraUsaDupaPozitie(position));
}

TFereastraUsa& RebuildAtSize(TFereastraUsa& window, double width, double height) {
    return window.InPanou() ? RebuildIn(window.FParintePanou, window, width, height)
                            : RebuildIn(window.ParinteComanda(), window, width, height);
}

// With 4 places, an `nr` of -1 or 4 does nothing and marks nothing.
void PlacePiece(TFereastraUsa& window, std::vector<double>& places, int nr, double value) {
    if (nr < 0 || nr >= int(places.size()))
        return;
    window.SetswModificat(true);
    if (window.InPanou())
        window.FParintePanou->FSaAranjatManual = true;
    places[size_t(nr)] = value;
    FollowInPanel(window);
}

} // namespace

// Sizes

bool SetWidth(TObjComanda& item, double value) {
    return ChangeFrame(item, [&](TRama& frame) { SetWidth(frame, value); });
}

bool SetHeight(TObjComanda& item, double value) {
    return ChangeFrame(item, [&](TRama& frame) { SetHeight(frame, value); });
}

TFereastraUsa& SetTotalWidth(TFereastraUsa& window, double value) {
    if (window.FormaNereg())
        return RebuildAtSize(window, value, window.FTotalHeight);
    // The profiles keep their thickness, so the difference carries over: from 1050 total and 1000
    // own, asking for 1250 sets 1250 - 1050 + 1000 = 1200. Whether the hardware fits isn't passed
    // on.
    SetWidth(window, value - window.FTotalWidth + window.FWidth);
    return window;
}

TFereastraUsa& SetTotalHeight(TFereastraUsa& window, double value) {
    if (window.FormaNereg())
        return RebuildAtSize(window, window.FTotalWidth, value);
    SetHeight(window, value - window.FTotalHeight + window.FHeight);
    return window;
}

TFereastraUsa& SetTotalWidthAndHeight(TFereastraUsa& window, double width, double height) {
    // A shaped window is rebuilt once with both sizes, not once for each.
    return window.FormaNereg() ? RebuildAtSize(window, width, height)
                               : SetTotalHeight(SetTotalWidth(window, width), height);
}

void RecalculeazaMargini(TFereastraUsa& window) {
    if (const TFormaNereg* outline = window.FormaNereg())
        TakeSize(window, outline->Width(), outline->Height());
}

void FollowChangedOutline(TFereastraUsa& window) {
    TOchi& root = *window.Toc()->Ochi();
    RecalculeazaMargini(window);
    // The root must have the new size before the steps below, which work from it.
    root.FWidth = window.FWidth;
    root.FHeight = window.FHeight;
    window.ForgetReadingOrder();
    Reface_FormaNCote(root);
    RecalculeazaSprosurile(root);
    ReintroduceSeturiFeronerie(root);
    Recalculeaza(window.PrSup());
    WarnOfGaps(window);
}

void SetXPunctLaturaSelectata(TFereastraUsa& window, double value) {
    // An unchanged value leaves the window unmarked and saves the recalculation.
    if (!LaturaSelectata(window) || value == XPunctLaturaSelectata(window))
        return;
    window.RaiseFlags();
    SetXPunctLaturaSelectata(*window.FormaNereg(), value);
    FollowChangedOutline(window);
}

void SetYPunctLaturaSelectata(TFereastraUsa& window, double value) {
    if (!LaturaSelectata(window) || value == YPunctLaturaSelectata(window))
        return;
    window.RaiseFlags();
    SetYPunctLaturaSelectata(*window.FormaNereg(), value);
    FollowChangedOutline(window);
}

bool SeteazaPozitieBandouSelectat(TFereastraUsa& window, const TPointD& point) {
    const TOchi* parent = OchiParinteBandouSelectat(window);
    if (!parent || window.FormaNereg())
        return true;
    // A mullion is moved by resizing the child opening just before it, so index 0 resizes the
    // first child.
    TOchi& before = *parent->Ochiuri()[window.FSelection.BandouSelectat.IndexBandou];
    const double x = window.FOVEng.VarDefO().CotaVedereIntExt(window.FWidth, point.X);
    // In a horizontal division the point's Y counts from the opening's top: with the top at 400
    // and the point at 1000, the height becomes 600.
    const bool fits = parent->FImpartire == imORIZONTAL
                          ? ChangeHeight(before, point.Y - before.Top())
                          : ChangeWidth(before, x - before.Left());
    window.ForgetReadingOrder();
    if (fits)
        RefaceDimensiuniAccesorii(window);
    return fits;
}

// The places of the pieces

void SetLeft(TFereastraUsa& window, int nr, double value) {
    PlacePiece(window, window.FLeft, nr, value);
}

void SetTop(TFereastraUsa& window, int nr, double value) {
    PlacePiece(window, window.FTop, nr, value);
}

// Sections

void CalculeazaSectiuni(TFereastraUsa& window) {
    // Runs on leaving the function, even by an exception, so the order's list isn't left filtered.
    const auto showWholeCutList = qScopeGuard([order = window.ParinteComanda()] {
        if (order)
            order->FcdsDimDebGen.SetFiltered(false);
    });
    IOperations& operations = window.FOVEng.Operations();
    operations.CreazaSectiuneFerUsa(window, window.FSectiuneV, window.FPunctSectiune.X, true);
    operations.CreazaSectiuneFerUsa(window, window.FSectiuneO, window.FPunctSectiune.Y, false);
    window.FSectiuneO_Limits = window.FSectiuneO.GetLimits();
    window.FSectiuneV_Limits = window.FSectiuneV.GetLimits();
}

void CalculeazaSectiuniDacaSuntVide(TFereastraUsa& window) {
    // One section with content is enough to keep both as they are.
    if (window.FSectiuneO.Count() == 0 && window.FSectiuneV.Count() == 0)
        CalculeazaSectiuni(window);
}

void SetLeftSel(TFereastraUsa& window, double value) {
    // The comparison is exact, so even a tiny difference counts as a move and marks the window.
    if (value == LeftSel(window))
        return;
    window.RaiseFlags();
    SetLeft(window, window.FSelection.NrBucataSel, value);
}

void SetTopSel(TFereastraUsa& window, double value) {
    if (value == TopSel(window))
        return;
    window.RaiseFlags();
    SetTop(window, window.FSelection.NrBucataSel, value);
}
