/*
 * Turns a point on the panel's drawing into a selection: first the window and its piece, then an
 * opening, a glazing bar or a TProfilLegatura. The panel's FSelection holds the single window, the
 * list of several pieces and the two bars picked for alignment, while each window remembers its
 * own piece and openings. IntoarceFereastraUsaSel comes first in most paths, and it stores the
 * piece it hits, so what follows can read it from the window. Opening selections then pass through
 * SelectInWindowAt, which converts the point and hands it to a function for one window.
 */
#include "engine/design/parts/panel_selection.h"

#include "engine/core/engine_base.h"
#include "engine/design/parts/places.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/view.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "foundation/numbers/rounding.h"

namespace {

// The bounds of pieces are compared in this form. Only x depends on the side the panel is seen
// from, so y passes unchanged.
QPoint FromInside(const TPanou& panel, const QPoint& point) {
    const TVariabile_DefOchiuri& state = panel.FOVEng.VarDefO();
    return {ClampedInt(state.CotaVedereIntExt(panel.TotalWidth(), point.x())), point.y()};
}

bool PieceHolds(const TFereastraUsa& window, int piece, const QPoint& point) {
    return piece >= 0 && piece < window.FNrBucati && point.x() > Left(window, piece) &&
           point.x() < Right(window, piece) && point.y() > Top(window, piece) &&
           point.y() < Bottom(window, piece);
}

// Expects the point as it was clicked, not one from FromInside: it subtracts the left edge as the
// viewer sees it, and PointInWindow does the rest.
QPoint OnDrawingOfPiece(const TFereastraUsa& window, int piece, const QPoint& point) {
    return point - QPoint(ClampedInt(Left_Privitor(window, piece)), ClampedInt(Top(window, piece)));
}

TFereastraUsa* SelectWindowAt(TPanou& panel, const QPoint& point) {
    panel.FSelection.PozFereastraUsaSel = IntoarceFereastraUsaSel(panel, point);
    return panel.FereastraUsaSelectata();
}

bool SelectInWindowAt(TPanou& panel, const QPoint& point,
                      bool (*select)(TFereastraUsa&, const TPointD&)) {
    // The window comes first because finding it also settles NrBucataSel, which gives the origin
    // of the point below. The openings of all windows are deselected even when no window is hit,
    // so a click beside them clears the selection and answers false.
    TFereastraUsa* window = SelectWindowAt(panel, point);
    DeselecteazaOchiuriInFerestre(panel);
    if (!window)
        return false;
    const QPoint onDrawing = OnDrawingOfPiece(*window, window->FSelection.NrBucataSel, point);
    return select(*window, PointInWindow(*window, onDrawing));
}

// Glazing bars

TSprosuri* BarsOfPanelPick(const TPanou& panel, const TPickedPanelBar& pick) {
    const TFereastraUsa* window = panel.FereastraUsaDupaPozitie(pick.Pozitie);
    return window ? BarsOfPick(*window, pick) : nullptr;
}

/// Glazing bars whose light holds a point, and that point in their window.
struct TBarsAtPoint {
    TSprosuri* Bars;
    TPointD Point;

    // Reads the number from FNrSprosSel, so it is called after SelecteazaSpros has run on these
    // bars.
    TPickedPanelBar Selected() const {
        const TOchi& opening = *Bars->FParinteOchi;
        return {{opening.FNrOchi, Bars->FNrSprosSel}, opening.FParinteFereastraUsa->FPozitie};
    }
};

/// In the first piece of each window.
std::vector<TBarsAtPoint> BarsAt(const TPanou& panel, const QPoint& point) {
    std::vector<TBarsAtPoint> found;
    // Two forms of the same point are needed: this one to test the piece, the clicked one to go
    // into the window's own millimetres.
    const QPoint inside = FromInside(panel, point);
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        if (!PieceHolds(*window, 0, inside))
            continue;
        const TPointD inWindow = PointInWindow(*window, OnDrawingOfPiece(*window, 0, point));
        for (const TOchi* opening : OpeningsWithBarsAt(*window, inWindow))
            found.push_back({opening->FSprosuri.get(), inWindow});
    }
    return found;
}

bool PickSecondBarOfPanel(TPanou& panel, const QPoint& point, const TSprosuri& firstBars) {
    const int first = panel.FSelection.SprosSel1.NrSpros;
    // The second bar has to run the same way as the first, so just one of the two directions is
    // asked for below.
    const bool isLevel = firstBars.FItem[first].Oriz;
    for (const TBarsAtPoint& at : BarsAt(panel, point)) {
        if (!at.Bars->SelecteazaSpros(at.Point, false, isLevel, !isLevel))
            continue;
        // Picking the first bar again changes neither pick, and the next click can still choose a
        // second one.
        if (at.Bars == &firstBars && at.Bars->FNrSprosSel == first)
            return false;
        panel.FSelection.SprosSel2 = at.Selected();
        return true;
    }
    // No bar of that direction lies under the point, so the first pick is dropped too and picking
    // starts afresh.
    DeselecteazaSprosuri(panel);
    return false;
}

} // namespace

int IntoarceFereastraUsaSel(TPanou& panel, const QPoint& point) {
    const QPoint inside = FromInside(panel, point);
    const TFereastraUsa* selected = panel.FereastraUsaSelectata();
    // The piece already selected keeps the click where pieces overlap. Otherwise the search runs
    // backwards, so the last window and the last piece in it win. A hit there changes NrBucataSel
    // of that window, but the panel's own selection is left to the caller; a miss gives −1 and
    // changes nothing.
    if (selected && PieceHolds(*selected, selected->FSelection.NrBucataSel, inside))
        return selected->FPozitie;
    for (const auto& window : panel.FFerestreUsi | std::views::reverse) {
        for (int piece = window->FNrBucati - 1; piece >= 0; --piece) {
            if (PieceHolds(*window, piece, inside)) {
                window->FSelection.NrBucataSel = piece;
                return window->FPozitie;
            }
        }
    }
    return -1;
}

int IntoarceProfilLegaturaSel(const TPanou& panel, const QPoint& point, double scara) {
    const QPoint inside = FromInside(panel, point);
    // The tolerance grows as the drawing shrinks: at a scara of 0.1 it is 2 / 0.1 = 20, so a bar
    // from 500 to 560 is hit from 480 to 580, both included.
    const double tolerance = 2 / scara;
    const auto isWithin = [&](int place, double start, double end) {
        return place >= ClampedInt(start - tolerance) && place <= ClampedInt(end + tolerance);
    };
    for (int index = panel.ProfileLegatura().size() - 1; index >= 0; --index) {
        const TProfilLegatura& bar = *panel.ProfileLegatura()[index];
        if (isWithin(inside.x(), bar.FLeft, bar.Right()) &&
            isWithin(inside.y(), bar.FTop, bar.Bottom()))
            return index;
    }
    return -1;
}

// One thing

void Selecteaza(TPanou& panel, const QPoint& point, double scara) {
    int position = IntoarceFereastraUsaSel(panel, point);
    SetPozFereastraUsaSel(panel, position);
    // Runs after the window has been set, so a bar under the point has the last word and its
    // position replaces the window's. If nothing is hit, position stays −1 and the order keeps its
    // selection.
    if (const int index = IntoarceProfilLegaturaSel(panel, point, scara); index >= 0) {
        position = panel.ProfileLegatura()[index]->PozitieNrInPanou(index);
        SetPozProfilLegSel(panel, position);
    }
    if (position > 0 && panel.ParinteComanda())
        panel.ParinteComanda()->SetPozObjSelUnic(position);
}

// Several pieces

void SelecteazaFerUsi(TPanou& panel, const QPoint& point) {
    const auto selectedPiece = [](const TFereastraUsa& window) {
        return TFerUsaSelectata{window.FPozitie, window.FSelection.NrBucataSel};
    };
    TPanelSelection& selection = panel.FSelection;
    const TFereastraUsa* single = panel.FereastraUsaSelectata();
    // Copied before the look-up, which may set another NrBucataSel in this very window.
    const TFerUsaSelectata singlePiece = single ? selectedPiece(*single) : TFerUsaSelectata();
    const int position = IntoarceFereastraUsaSel(panel, point);
    if (position < 0)
        return;
    const TFerUsaSelectata hit = selectedPiece(*panel.FereastraUsaDupaPozitie(position));
    // A second click on a listed piece takes it out again.
    if (std::erase(selection.FerUsiSel, hit) > 0)
        return;
    // The first added piece turns the single selection into a list. With piece 0 of window 1
    // selected, a click on piece 0 of window 2 lists both, and another click there leaves just the
    // first. The single selection is then cleared, so that the next click doesn't add it again.
    if (single) {
        if (singlePiece != hit)
            selection.FerUsiSel.push_back(singlePiece);
        selection.PozFereastraUsaSel = -1;
        selection.ProfilLegaturaSel = nullptr;
    }
    selection.FerUsiSel.push_back(hit);
}

void SelecteazaToateFerUsi(TPanou& panel) {
    panel.FSelection.FerUsiSel.clear();
    for (const TFereastraUsa* window : panel.FerestreUsi())
        for (int piece = 0; piece < window->FNrBucati; ++piece)
            panel.FSelection.FerUsiSel.push_back({window->FPozitie, piece});
}

// The index counts pieces, so a window with two selected pieces comes up twice.
TFereastraUsa* FerUsiSel(const TPanou& panel, int index) {
    const std::vector<TFerUsaSelectata>& pieces = panel.FSelection.FerUsiSel;
    return index >= 0 && index < int(pieces.size())
               ? panel.FereastraUsaDupaPozitie(pieces[index].Poz)
               : nullptr;
}

// Openings

bool SelecteazaOchiInFer(TPanou& panel, const QPoint& point) {
    // The lambda fixes the third argument. It may capture nothing, or it would no longer convert
    // to the plain function pointer that SelectInWindowAt takes.
    return SelectInWindowAt(panel, point, [](TFereastraUsa& window, const TPointD& inWindow) {
        return Selecteaza(window, inWindow, true);
    });
}

bool SelecteazaOchiCuCerceveaInFer(TPanou& panel, const QPoint& point) {
    return SelectInWindowAt(panel, point, SelecteazaOchiCuCercevea);
}

bool SelecteazaOchiCuTermopanInFer(TPanou& panel, const QPoint& point) {
    return SelectInWindowAt(panel, point, SelecteazaOchiCuTermopan);
}

bool SelecteazaOchiInTocInFer(TPanou& panel, const QPoint& point) {
    return SelectInWindowAt(panel, point, SelecteazaOchiInToc);
}

bool SelecteazaToculCompletSauOchiNeimpartitPeToculDeJosInFer(TPanou& panel, const QPoint& point) {
    return SelectInWindowAt(panel, point, SelecteazaToculCompletSauOchiNeimpartitPeToculDeJos);
}

bool SelecteazaCercevea(TPanou& panel, const QPoint& point) {
    return SelectInWindowAt(panel, point, SelecteazaCercevea);
}

bool SelecteazaOchiRadacinaLaFerSel(TPanou& panel, const QPoint& point) {
    // Goes round SelectInWindowAt, so openings selected in other windows stay selected.
    TFereastraUsa* window = SelectWindowAt(panel, point);
    if (window)
        SetOchiSel(*window, 1);
    return window;
}

TOchi* SelecteazaOchiParinteLaFerSel(TPanou& panel) {
    TFereastraUsa* window = panel.FereastraUsaSelectata();
    return window ? SelecteazaOchiParinte(*window) : nullptr;
}

void SeteazaOchiSelLaFerSel(TPanou& panel, int nrOchi) {
    if (TFereastraUsa* window = panel.FereastraUsaSelectata())
        SetOchiSel(*window, nrOchi);
}

void SelecteazaOchiurileRadacina(TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        SetOchiSel(*window, 1);
}

void DeselecteazaOchiuriInFerestre(TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        DeselecteazaOchi(*window);
}

bool VerificaBandouApropiatLaOriceFer(TPanou& panel, const QPoint& point, bool selecteaza) {
    // The point isn't tested against the bounds of a piece, so one just outside can still be near
    // a mullion. The first match in list order ends the search.
    for (TFereastraUsa* window : panel.FerestreUsi()) {
        for (int piece = 0; piece < window->FNrBucati; ++piece) {
            const TPointD inWindow =
                PointInWindow(*window, OnDrawingOfPiece(*window, piece, point));
            if (!VerificaBandouApropiat(*window, inWindow, selecteaza))
                continue;
            if (selecteaza) {
                SetPozFereastraUsaSel(panel, window->FPozitie);
                window->FSelection.NrBucataSel = piece;
            }
            return true;
        }
    }
    return false;
}

// Glazing bars

bool SelecteazaSprosuriPtAliniere(TPanou& panel, const QPoint& point) {
    // While the first pick still finds its bars, a click counts as the second pick; otherwise it
    // sets the first.
    if (const TSprosuri* firstBars = BarsOfPanelPick(panel, panel.FSelection.SprosSel1))
        return PickSecondBarOfPanel(panel, point, *firstBars);
    const std::vector<TBarsAtPoint> found = BarsAt(panel, point);
    for (const TBarsAtPoint& at : found) {
        at.Bars->SelecteazaSpros(at.Point, false);
        // Each opening found overwrites the pick before it, so the last one stays.
        panel.FSelection.SprosSel1 = at.Selected();
    }
    return !found.empty();
}

void AliniazaSprosuri(TPanou& panel) {
    // The first pick is the bar that moves, the second the one it is lined up with. If either
    // finds no bars, nothing happens.
    const TPickedPanelBar moved = panel.FSelection.SprosSel1;
    const TPickedPanelBar model = panel.FSelection.SprosSel2;
    TSprosuri* bars = BarsOfPanelPick(panel, moved);
    const TSprosuri* modelBars = BarsOfPanelPick(panel, model);
    if (bars && modelBars)
        AlignGlazingBar(*bars, moved.NrSpros, *modelBars, model.NrSpros);
}

void DeselecteazaSprosuri(TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        DeselecteazaSprosuri(*window);
    // The panel's picks must go as well as the windows' own, or the next click of
    // SelecteazaSprosuriPtAliniere would count as a second pick.
    panel.FSelection.SprosSel1 = panel.FSelection.SprosSel2 = {};
}
