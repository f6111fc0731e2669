#pragma once

#include "engine/model/opening.h"

struct TAccesoriu;
struct TArticolSpros;

// What fills an opening: its glass, glazing bars and accessories.

/// Offer, piece of the window, and number of the glass. Without "T" it has digits only.
QString CodBareUmplutura(const TOchi& opening, qint64 codUnicOferta, int nrBucataFereastra,
                         bool codBareTermopanFaraT);
/// With its order's code, in the form that the settings ask for.
QString CodBareUmplutura(const TOchi& opening, int nrBucataFereastra);

// Changing it

void SetGramajTermopan(TOchi& opening, int gramaj);
void NoteHardwareAsDue(const TOchi& opening); ///< of its sash, which carries other glass now
/// Only its own; its sash's hardware is noted as due.
void SchimbaSimpluTermopan(TOchi& opening, TTermopan glass);
/// All from this opening down, or only the glass of that name; hardware and accessories follow.
/// When a sash finds no hardware for it, each gets its own glass back and Exception is raised.
void SchimbaTermopan(TOchi& opening, TTermopan glass, QString denTermDeSchimbat = {});

/// Lets the glass size follow FDifC_Geam and the accessories.
void SeteazaC_GeamConformGrosimeTermopanDinConsum(TOchi& opening);

/// What the catalogue's limits and its script have against the pane; empty when it can be made.
QString VerificaDimensiunileTermopanului(TOchi& opening);

// Glazing bars

TSprosuri& AddSprosuri(TOchi& opening, const TArticolSpros& article); ///< in place of the old ones
void DeleteSprosuri(TOchi& opening);
/// Gives an opening the glazing bars of another, scaled to its size. Bars along an edge stay there.
void CopiazaSprosuri(TOchi& target, const TOchi& source);

// Accessories stand in the list of its panel, or else of its window. −1 or null for none.

TAccesorii& AccesoriiBaza(const TOchi& opening);
int IndexAccesoriuLegatDeTermopan(const TOchi& opening); ///< that comes with its glass
TAccesoriu* AccesoriuLegatDeTermopan(const TOchi& opening);
int IndexPrimulAccesoriuPeOchi(const TOchi& opening);
TAccesoriu* PrimulAccesoriuPeOchi(const TOchi& opening);
QString ListaAccesorii(const TOchi& opening); ///< their names, a line each

/// The accessories that are drawn on an opening.
struct TAccesoriiDesenate {
    TTipuriAccesorii Tipuri;         ///< of those that have the usual drawing of their type
    TAccesoriu* PAccRulou = nullptr; ///< the roller shutter among them
    std::vector<int> IndexAccScript; ///< those that their scripts draw
};
TAccesoriiDesenate TipuriAccesoriiCuDesenGenericDirectPeAcestOchi(const TOchi& opening);
