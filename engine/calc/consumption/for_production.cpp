/*
 * Calculates one order, or sums one up, with a TConsum made for the call and the engine's message
 * trees. It defines two members that consumption_helper.cpp defines too, so a program can link
 * only one of the two.
 */
#include "engine/calc/consumption/consumption_helper.h"
#include "engine/core/engine_base.h"
#include "engine/core/variables.h"

void TConsumHelper::CalculatieConsum(TComandaCFU& order, bool optimisationRequired,
                                     const TShowTrees& showTrees) {
    TConsum calculator(FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn, showTrees, FOVEng);
    // The calculator starts with this off and without an editor, so both are handed over before it
    // calculates.
    calculator.OptiPtNecesarObligatoriu = optimisationRequired;
    calculator.OnEditSetariProfilOpti = OnEditSetariProfilOpti;
    calculator.CalculatieConsum(order, true);
}

void TConsumHelper::CalculatieConsumInsumat(TComandaCFU& order, bool strictDupaCod,
                                            const TShowTrees& showTrees) {
    TConsum calculator(FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn, showTrees, FOVEng);
    calculator.CalculatieConsumInsumat({&order}, {.InsumeazaStrictDupaCod = strictDupaCod}, true);
}
