#pragma once

#include "engine/model/fwd.h"
#include "engine/records/prices.h"

#include <QMap>

class TDataSet;
class TOVEngineBase;
class TStringTreeNode;
struct TAccesoriu;

/// What an accessory costs.
struct TAccessoryCost {
    double PretTotal = 0;
    double ProcentPierdere = 0;
    QMap<QString, double> PretCategorii = {}; ///< of its parts
};

/// Forms prices from costs. The text of markups that applies finds the cost of each category, the
/// order's figures and the item's sizes as variables before its own. When it fails, the user is
/// told and there are no variables.
class TCalculareAdausuriObj {
public:
    explicit TCalculareAdausuriObj(TOVEngineBase& engine);

    struct TFormedPrice {
        TArrayOfTVariabila Variabile;
        QString ErrMsg;
    };
    /// Of a panel: without its windows.
    TFormedPrice CalculeazaSiIntoarceVariabile(TObjComanda& item) const;
    TFormedPrice CalculeazaSiIntoarceVariabile(TAccesorii& ofOrder) const;

    // These leave the variables with what they were formed for. A panel's windows go first.
    void Calculeaza(TObjComanda& item) const;
    void Calculeaza(TAccesorii& ofOrder) const;
    /// By the catalogue's text for its code of price formation, if it has one.
    void CalculeazaPerAcc(TAccesoriu& accessory, TComandaCFU& order, const TAccessoryCost& cost,
                          TStringTreeNode& messages) const;

private:
    TArrayOfTVariabila Categories(const QMap<QString, double>& costs, double factor) const;
    TArrayOfTVariabila Figures(TComandaCFU& order, const TObjComanda* item, TDataSet& costs) const;
    TFormedPrice Evaluate(const TArrayOfTVariabila& given, const QString& text,
                          const QString& subSeries = {}) const;

    TOVEngineBase& FOVEng;
    int FPrecizie;
    TArrayOfTVariabila FCategories; ///< in their order
};

/// Gives the order the variables of its own text, as far as they don't depend on an item.
void EvalueazaAdausuriComanda(TComandaCFU& order);
