#pragma once

#include "engine/calc/consumption/consumption.h"
#include "engine/core/seams/calculation.h"

/// The consumption for those who keep no calculator, and the lower rooms' way to it.
class TConsumHelper final : public ICalculation {
public:
    explicit TConsumHelper(TOVEngineBase& engine) : FOVEng(engine) {}

    /// Each order in turn, showing its messages.
    static void CalculatieConsumComenzi(const TArrayOfTComandaCFU& orders, TStringTree& tree,
                                        TStringTree& treeWarn,
                                        const TProcBooleanOfObj& afiseazaMesajeTree,
                                        TOVEngineBase& engine);

    /// Messages go into the engine's trees, and an error is shown instead of raised. False when the
    /// settings keep an order from being saved that hasn't passed the strength check.
    bool CalculeazaConsumDacaEsteNecesar(TComandaCFU& order, bool optimisationRequired,
                                         bool showsMessages) override;
    void CalculatieConsum(TComandaCFU& order, bool optimisationRequired,
                          const TShowTrees& showTrees) override;
    void CalculatieConsumInsumat(TComandaCFU& order, bool strictDupaCod,
                                 const TShowTrees& showTrees) override;

    TOnEditSetariProfilOpti OnEditSetariProfilOpti; ///< the host's

private:
    void Calculate(TComandaCFU& order, bool optimisationRequired, const TShowTrees& showTrees,
                   bool showsMessages);

    TOVEngineBase& FOVEng;
};
