#pragma once

#include "engine/model/window.h"

// What the user has picked in a window: an opening or a mullion, and with either a side, a piece
// and glazing bars. A TPointD is in the window's own millimetres (hit_tests.h).

void DeselecteazaTotul(TFereastraUsa& window);

// Openings. What picks by a point answers whether something is selected then.

void SetOchiSel(TFereastraUsa& window, int nrOchi);
void SelecteazaOchi(TFereastraUsa& window, int nrOchi); ///< if there is one
void SelecteazaRadacina(TFereastraUsa& window);
TOchi* SelecteazaOchiParinte(TFereastraUsa& window);
void SelecteazaToateOchiurileDinOchiul(TFereastraUsa& window, const TOchi& parent);
inline void DeselecteazaOchi(TFereastraUsa& window) {
    SetOchiSel(window, -1);
}

bool Selecteaza(TFereastraUsa& window, const TPointD& point, bool doarOchiuri); ///< or a mullion
bool SelecteazaCercevea(TFereastraUsa& window, const TPointD& point);
bool SelecteazaOchiCuTermopan(TFereastraUsa& window, const TPointD& point);
bool SelecteazaOchiInToc(TFereastraUsa& window, const TPointD& point);
// These two take the other leaf of a pair along.
bool SelecteazaOchiCuCercevea(TFereastraUsa& window, const TPointD& point);
bool SelecteazaToculCompletSauOchiNeimpartitPeToculDeJos(TFereastraUsa& window,
                                                         const TPointD& point);

// The numbers of the openings that are selected with it
int OchiuriSel(const TFereastraUsa& window, int index); ///< −1 past the last
void OchiuriSel_SelectSauDeselect(TFereastraUsa& window, int nrOchi);
void DeselecteazaOchiuriPtEgalizare(TFereastraUsa& window);

// The mullion. Look-ups answer none unless the selection is valid.

void SetBandouSelectat(TFereastraUsa& window, const TBandouSelectat& mullion);
void DeselecteazaBandou(TFereastraUsa& window);
bool VerificaBandouApropiat(TFereastraUsa& window, const TPointD& point, bool selecteaza);
bool BandouSelectatValid(const TFereastraUsa& window);

TOchi* OchiParinteBandouSelectat(const TFereastraUsa& window);
TImpartLat* ImpLatSelectat(const TFereastraUsa& window);
TImpartLat*
ImpLatSelectatSauGrupa(const TFereastraUsa& window); ///< its group's line, if it has one
const TProfil& ProfilBandouSelectat(const TFereastraUsa& window);
TOchi* OchiStBandouSelectat(const TFereastraUsa& window);
TOchi* OchiDrBandouSelectat(const TFereastraUsa& window);

// The side of the outline, and the corner where it starts. None or 0 without a shape.

TLatura* LaturaSelectata(const TFereastraUsa& window);
void SelecteazaLaturaAnterioara(TFereastraUsa& window);
void SelecteazaLaturaUrmatoare(TFereastraUsa& window);
bool SelecteazaPunctApropiat(TFereastraUsa& window, const TPointD& point, double distCaptura);
double XPunctLaturaSelectata(const TFereastraUsa& window);
double YPunctLaturaSelectata(const TFereastraUsa& window);
double UnghiLaturaSelectata(const TFereastraUsa& window);

// The place of the selected piece in its panel

double LeftSel(const TFereastraUsa& window);
double TopSel(const TFereastraUsa& window);
double RightSel(const TFereastraUsa& window);
double BottomSel(const TFereastraUsa& window);
double LeftSel_Privitor(const TFereastraUsa& window); ///< as the viewer sees it

// Glazing bars

TSprosuri* BarsOfPick(const TFereastraUsa& window,
                      const TPickedBar& pick); ///< if it is still there
std::vector<TOchi*> OpeningsWithBarsAt(const TFereastraUsa& window, const TPointD& point);

/// Picks the bar that is to move and, the next time, the one that it is to line up with.
bool SelecteazaSprosuriPtAliniere(TFereastraUsa& window, const TPointD& point);
void AliniazaSprosuri(TFereastraUsa& window);
void DeselecteazaSprosuri(TFereastraUsa& window);

/// Moves a bar into line with another one, also of another window of its panel, if it has room
/// there.
void AlignGlazingBar(TSprosuri& bars, int index, const TSprosuri& modelBars, int modelIndex);
