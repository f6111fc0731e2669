#pragma once

#include "engine/model/fwd.h"

#include <QDateTime>

class TClientDataSet;
class TDataSet;

// The small tables that travel in an order's file.

void CreazaTabeleComanda(TComandaCFU& order); ///< all of them, empty
void CreazaTabel_TabelValute(TClientDataSet& table);
void CreazaTabel_ValoriGlobale(TClientDataSet& table);
void cdsDimDebGen_Initializeaza(TClientDataSet& cutList); ///< its order; no changes are logged

/// An element's row is about to leave its position in the consumption: its share does, too.
void TakeOffPosition(TComandaCFU& order, const TDataSet& element);

// The series in use, with their kinds of gaskets

/// Once for each pair; the gaskets are the catalogue's.
void IntroduceSerieIn_cdsSetariSeriiLoc(TComandaCFU& order, const QString& serie,
                                        const QString& subSerie);
/// Goes to the row of the sub-series, or else to the first of the series.
bool LocateSerieSauSubSerie(TDataSet& settings, const QString& serie, const QString& subSerie);
QString TipGarnituriFer(TComandaCFU& order); ///< these two of its own series
QString TipGarnituriUsa(TComandaCFU& order);

// The catalogue's named numbers as the order keeps them; 0 or empty for an unknown code
double ValoriGlobale_Valoare(TComandaCFU& order, const QString& cod);
QString ValoriGlobale_Observatii(TComandaCFU& order, const QString& cod);

// Miscellaneous values, as older files bring them; 0, empty or false for a missing one
QString ExtrageDinCdsDiverse_String(TComandaCFU& order, const QString& variabila);
double ExtrageDinCdsDiverse_Float(TComandaCFU& order, const QString& variabila);
QDateTime ExtrageDinCdsDiverse_DateTime(TComandaCFU& order, const QString& variabila);
bool ExtrageDinCdsDiverse_Bool(TComandaCFU& order, const QString& variabila);
/// The table stays as it is without one.
void ExtrageDinCdsDiverse_CDS(TComandaCFU& order, const QString& variabila, TClientDataSet& table);
void StergeDinCdsDiverse(TComandaCFU& order, const QString& variabila);
