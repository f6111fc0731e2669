#pragma once

#include "engine/model/fwd.h"
#include "engine/records/accessory.h"

class TDataSet;
class TZDClientDataSet;
struct TAccessoryScript;

/// The openings that an accessory is measured on: none, one, or two side by side.
struct TOchiuriAccesoriu {
    TOchi* Ochi = nullptr;
    TOchi* Ochi2 = nullptr;
};

/// Gives an accessory its sizes from the openings, or from the panel, and notes what it belongs to.
/// Answers the openings that count: the window's root for one that spans the window, and none for
/// one whose sizes were typed.
TOchiuriAccesoriu CalculeazaSiSeteazaCoteAcc(TAccesoriu& accessory, const TObjComanda* parent,
                                             TOchiuriAccesoriu openings);

/// Makes it the variant that has its parent's colour; false when the catalogue has none.
bool RefaceCuloareAcc(TAccesorii& accessories, int index);

/// Without a parent colour, that of the list's owner counts.
bool DeschideSiPozitioneazaTabelCuloriAcc(const TAccesorii& accessories, const QString& name,
                                          const TCuloareSimplu& parent, TZDClientDataSet& colours);

/// A script of the catalogue's current row.
TAccessoryScript ScriptOfRow(const TDataSet& catalogue, TTipScriptAcc kind);
/// That row says which parameters there are; the accessory keeps the values of those.
void TakeScriptParameters(const TDataSet& catalogue, TAccesoriu& accessory);

/// What the script of the catalogue's current row says about it. An error is shown to the user.
QString DescriereAccesoriuDinScript(const TDataSet& catalogue, TAccesorii& accessories, int index);

/// Runs the scripts of drawings and descriptions that are out of date. False without a catalogue,
/// and for an order that was opened only in part.
bool RefreshCacheDesenAccDinScriptDacaEsteCazul(TAccesorii& accessories);
