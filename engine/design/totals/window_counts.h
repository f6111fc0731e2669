#pragma once

#include "engine/model/window.h"

// How many of each thing one piece of a window has.

int NrGeamuri(const TFereastraUsa& window);      ///< openings without children or sash
int NrMaxUmplutura(const TFereastraUsa& window); ///< these two: those that have room for glass
int NrTotalOchiFix(const TFereastraUsa& window);
int NrTotalPaneluri(const TFereastraUsa& window);
int NrTotalTermopane(const TFereastraUsa& window);

int NrMontantDiagonal(const TFereastraUsa& window); ///< window_mullions.h counts the others
int NrStulp(const TFereastraUsa& window);

// Bars that are bent, and those that are cut at an angle other than 45° or 90°
int NrBolte(const TFereastraUsa& window);
int NrProfileCurbate(const TFereastraUsa& window);
int NrProfileUnghi(const TFereastraUsa& window);

int NrCerceveleActive(const TFereastraUsa& window);
int NrCerceveleInactive(const TFereastraUsa& window);

// Areas in m²

double SuprafataGeamMP(const TFereastraUsa& window);

// Of the outer frame's openings without and with a sash
double SuprafataOchiuriFixeMP(const TFereastraUsa& window);
double SuprafataOchiuriCuCerceveaMP(const TFereastraUsa& window);

// The same if it is a window, a door, a balcony door; else 0
double SuprafataOchiuriFixeFerMP(const TFereastraUsa& window);
double SuprafataOchiuriFixeUsaMP(const TFereastraUsa& window);
double SuprafataOchiuriFixeUsaBalconMP(const TFereastraUsa& window);
double SuprafataOchiuriCuCerceveaFerMP(const TFereastraUsa& window);
double SuprafataOchiuriCuCerceveaUsaMP(const TFereastraUsa& window);
double SuprafataOchiuriCuCerceveaUsaBalconMP(const TFereastraUsa& window);

// Lengths in mm

double Perimetru(const TFereastraUsa& window); ///< of its bounding box
/// The thickest glass that this bar holds; of all bars for a negative identifier.
int GrosimeMaxTermopanPeProfil(const TFereastraUsa& window, int idUnicPrBaza);

TRama* CcvCeaMaiMare(const TFereastraUsa& window); ///< the largest sash
TRama* CcvCeaMaiMareSiActiva(const TFereastraUsa& window);
/// The clear passage with the largest sash open and, of a pair, both leaves.
double LatimeGolTrecere(const TFereastraUsa& window);
double LatimeGolTrecereActiv(const TFereastraUsa& window); ///< with only the active one
