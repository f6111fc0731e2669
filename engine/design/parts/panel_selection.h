#pragma once

#include "engine/model/panel.h"

#include <QPoint>

// What the user has picked in a panel: a window, or a coupling profile, or several pieces of
// windows. A point is in the millimetres of the panel's drawing, as it is seen; `scara` is that
// drawing's pixels to the millimetre.

/// The position of the window there, or −1. The piece that is hit becomes its selected one.
int IntoarceFereastraUsaSel(TPanou& panel, const QPoint& point);
/// The index of the coupling profile within two pixels, or −1.
int IntoarceProfilLegaturaSel(const TPanou& panel, const QPoint& point, double scara);

// One thing
void Selecteaza(TPanou& panel, const QPoint& point, double scara); ///< also in its order
inline void DeselecteazaFereastraUsa(TPanou& panel) {
    SetPozFereastraUsaSel(panel, -1);
}

// Several pieces
void SelecteazaFerUsi(TPanou& panel, const QPoint& point); ///< adds that one, or lets it go
void SelecteazaToateFerUsi(TPanou& panel);
TFereastraUsa* FerUsiSel(const TPanou& panel, int index); ///< none past the last

// An opening of the window at the point, which becomes the selected window
bool SelecteazaOchiInFer(TPanou& panel, const QPoint& point);
bool SelecteazaOchiCuCerceveaInFer(TPanou& panel, const QPoint& point);
bool SelecteazaOchiCuTermopanInFer(TPanou& panel, const QPoint& point);
bool SelecteazaOchiInTocInFer(TPanou& panel, const QPoint& point);
bool SelecteazaToculCompletSauOchiNeimpartitPeToculDeJosInFer(TPanou& panel, const QPoint& point);
bool SelecteazaCercevea(TPanou& panel, const QPoint& point);
bool SelecteazaOchiRadacinaLaFerSel(TPanou& panel, const QPoint& point);

// Of the selected window
TOchi* SelecteazaOchiParinteLaFerSel(TPanou& panel);
void SeteazaOchiSelLaFerSel(TPanou& panel, int nrOchi);

// Of all windows
void SelecteazaOchiurileRadacina(TPanou& panel);
void DeselecteazaOchiuriInFerestre(TPanou& panel);
bool VerificaBandouApropiatLaOriceFer(TPanou& panel, const QPoint& point, bool selecteaza);

// Glazing bars

/// Picks the bar that is to move and, the next time, the one that it is to line up with.
bool SelecteazaSprosuriPtAliniere(TPanou& panel, const QPoint& point);
void AliniazaSprosuri(TPanou& panel);
void DeselecteazaSprosuri(TPanou& panel);
