#pragma once

#include <QString>

#include <optional>

class TDataSet;
class TOVEngineBase;
class TZDClientDataSet;

// Price formation: a named set has a text of markups for each series, one for the materials and one
// for the installation.

std::optional<QString> FormarePret(TDataSet& markups, const QString& set, const QString& series);

// Among those of the offer zones. The user is told of a missing one, which is empty.
QString CautaAdaus(const TOVEngineBase& engine, QString set, const QString& series);
QString CautaAdausMontaj(const TOVEngineBase& engine, QString set, const QString& series);

// For the set that an order came with: where the series has just one, that takes its place.
QString CautaAdausPentruPreluareOrig(const TOVEngineBase& engine, QString& set,
                                     const QString& series);
QString CautaAdausMontajPentruPreluareOrig(const TOVEngineBase& engine, QString& set,
                                           const QString& series);

// The two tables, to be edited. Opening reads them again when their files have changed.
TZDClientDataSet& cdsAdausuri_Open(const TOVEngineBase& engine);
TZDClientDataSet& cdsAdausuriMontaj_Open(const TOVEngineBase& engine);
void cdsAdausuri_Save(const TOVEngineBase& engine); ///< nothing while the catalogue is locked
void cdsAdausuriMontaj_Save(const TOVEngineBase& engine);
