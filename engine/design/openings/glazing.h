#pragma once

#include "engine/model/opening.h"

// Which openings are glazed, what their glass weighs, and which glazing bars they have.

/// The opening and all below it, in the order of the tree.
std::vector<TOchi*> OpeningsFrom(TOchi& opening, bool intoSashes = true);
std::vector<const TOchi*> OpeningsFrom(const TOchi& opening, bool intoSashes = true);

bool EOchiCuGeam(const TOchi& opening);            ///< neither divided nor holding a sash
bool EOchiCuGeamDimPeste0mm(const TOchi& opening); ///< and its profiles leave some light

// All such openings from this one down, and their glass, each name once
std::vector<TOchi*> ListaOchiuriCuTermopanDimPeste0mm(TOchi& opening, bool intraInCercevele);
std::vector<TTermopan> ListaTermopaneDimPeste0mm(const TOchi& opening, TTipCautareTermopan where);

struct TGreutateTermopane {
    int GreutateTotalGrame = 0;
    double GreutateKgPerMP = 0; ///< of the panes that have a weight
};
/// Of all glass from this opening down, by the catalogue where that knows it.
TGreutateTermopane GreutateTermopane(const TOchi& opening);
int AllGlassesWeightGram(const TOchi& opening);

/// The most millimetres of glass in one unit; by the weight where none tells.
int GrosimeMaxSticla(const TOchi& opening);

bool AreSprosuri(const TOchi& opening);
bool AreSprosuriTip(const TOchi& opening, TTipSpros tip);

// The colours in which its glazing bars show; empty without any
QString SashBarsIntColour(const TOchi& opening);
QString SashBarsIntColourCode(const TOchi& opening);
QString SashBarsIntColourCategory(const TOchi& opening);
QString SashBarsExtColour(const TOchi& opening);
QString SashBarsExtColourCode(const TOchi& opening);
QString SashBarsExtColourCategory(const TOchi& opening);
