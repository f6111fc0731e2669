#pragma once

#include "engine/rules/built-in/rule.h"

/// A part of an accessory, as AccExp describes it.
struct TDetaliiAccesoriuAccExp {
    QString Culoare;
    QString CodCuloare;
    QString CategorieCuloare;
    TTipAjustareConsum OptiPtConsum = tacNu;
    double Cant = 0; ///< of each piece
    double NrBuc = 0;
    QString Pozitie;
    double U1 = 90;
    double U2 = 90;
    double C_Total = 0;
    TZDClientDataSet* TabelGasit = nullptr; ///< stands on its article
    TZDClientDataSet* TabelCuloare = nullptr;
};

/// None when something is wrong, which is reported, or when there is nothing of it.
std::optional<TDetaliiAccesoriuAccExp> EvalueazaAccExp(const TRuleCall& call);
