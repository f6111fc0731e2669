/*
 * Calculates consumption for callers that have no calculator of their own, by making a TConsum for
 * the call. The members that aren't static use the engine's own message trees, while the static
 * one takes trees from its caller. The check before saving goes through Calculate as well, and
 * then decides from the strength messages whether the order may be saved.
 */
#include "engine/calc/consumption/consumption_helper.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"

void TConsumHelper::CalculatieConsumComenzi(const TArrayOfTComandaCFU& orders, TStringTree& tree,
                                            TStringTree& treeWarn,
                                            const TProcBooleanOfObj& afiseazaMesajeTree,
                                            TOVEngineBase& engine) {
    // One calculator serves all the orders, so their messages gather in the same trees.
    TConsum calculator(tree, treeWarn, afiseazaMesajeTree, engine);
    for (TComandaCFU* order : orders)
        calculator.CalculatieConsum(*order, true);
}

bool TConsumHelper::CalculeazaConsumDacaEsteNecesar(TComandaCFU& order, bool optimisationRequired,
                                                    bool showsMessages) {
    const TSetariOV& settings = FOVEng.SetariOV();
    const bool blocksSaving = settings.ConsumSiOferta_cbxVerifBlocareSalvare;
    bool checkFailed = false;
    try {
        // The strength check is requested before the condition below reads swVerificatIy.
        if (blocksSaving) {
            order.SeteazaSwVerificaIyLaToateElementele();
            order.FswVerificareRezistenta = true;
        }
        // Any one of the three is enough: the consumption is out of date, the strength isn't
        // verified, or the settings want bars optimised.
        if (swReConsumNecesarInConsum(order) || !order.swVerificatIy() ||
            settings.FolosesteOptimizareaPtNecesar)
            Calculate(order, optimisationRequired, FOVEng.VarDefO().FAfiseazaMesajeTree,
                      showsMessages);
    } catch (const Exception& error) {
        FOVEng.ShowMessage(error.Message());
        checkFailed = order.FswVerificareRezistenta; // it is still asked for
    }
    // If the settings don't block saving, the answer is true even after an error that was shown.
    // If they do, either an error that left the check outstanding or a strength message refuses
    // it.
    if (!blocksSaving || !(checkFailed || order.FswSuntMesajeVerificareRezistenta))
        return true;
    const TOVTrsStringsV2& rs = FOVEng.RS();
    FOVEng.ShowMessage(rs.rsSuntMesajeDeAvertizareRezistenta + "\r\n" +
                       rs.rsFisierulNuPoateFiSalvat);
    return false;
}

void TConsumHelper::CalculatieConsum(TComandaCFU& order, bool optimisationRequired,
                                     const TShowTrees& showTrees) {
    Calculate(order, optimisationRequired, showTrees, true);
}

void TConsumHelper::CalculatieConsumInsumat(TComandaCFU& order, bool strictDupaCod,
                                            const TShowTrees& showTrees) {
    TConsum calculator(FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn, showTrees, FOVEng);
    // Dubiu stays 1 and ModInsumare mnfuToate, so the quantities are added up unscaled.
    calculator.CalculatieConsumInsumat({&order}, {.InsumeazaStrictDupaCod = strictDupaCod}, true);
}

void TConsumHelper::Calculate(TComandaCFU& order, bool optimisationRequired,
                              const TShowTrees& showTrees, bool showsMessages) {
    TConsum calculator(FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn, showTrees, FOVEng);
    // Both have to be set before CalculatieConsum, because the optimising of bars depends on them.
    calculator.OptiPtNecesarObligatoriu = optimisationRequired;
    calculator.OnEditSetariProfilOpti = OnEditSetariProfilOpti;
    calculator.CalculatieConsum(order, showsMessages);
}
