#pragma once

#include "engine/vocabulary/caller.h"

class TDataSet;
class TOVEngineBase;
class TRowView;
struct TProfil;

// What an article costs the plant: its list price less the supplier's discount, with customs, other
// taxes and a fixed addition, all from the table's current row. Nothing is rounded.

double PretCuTaxe(const TDataSet& articles, const QString& priceField = "Pret");
double PretCuTaxe(const TDataSet& articles, double price);
double PretCuTaxe(const TDataSet& articles, const TRowView& row); ///< of any of its rows

struct TPretInValuta {
    double Pret = 0;
    QString Valuta; ///< "!!!" when there is no price

    bool operator==(const TPretInValuta&) const = default;
};

TPretInValuta PretCuTaxeV(const TDataSet& articles, const QString& priceField = "Pret");
/// From the first table when that has prices, else from the second.
TPretInValuta PretCuTaxeV2(const TDataSet& articles, const TDataSet& prices);

/// What a profile's price depends on: its code and the price categories of its colours. Without any
/// category, the code's first price counts.
struct TCheiePretProfil {
    QString Cod;
    QString CatPretBaza = {};
    QString CatPretInt = {};
    QString CatPretExt = {};
    QString CatPretFlt = {};
    bool CulAplDiferite = false;
};

// These go to the price's row. A missing one is reported to the caller.
TPretInValuta PretCuTaxeProfile(const TOVEngineBase& engine, TDataSet& prices,
                                const TCheiePretProfil& key, const TApelant& caller);
TPretInValuta PretCuTaxeProfileCuPr(const TOVEngineBase& engine, TDataSet& prices,
                                    const TProfil& profile, const TApelant& caller);
TPretInValuta PretCuTaxeProfileFaraMsg(TDataSet& prices, const TCheiePretProfil& key);

/// The article's own price when its table has prices, else a profile's.
TPretInValuta PretCuTaxeFind(const TOVEngineBase& engine, const TDataSet& articles,
                             TDataSet* prices, const TCheiePretProfil& key, const TApelant& caller);
