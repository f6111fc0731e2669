#pragma once

#include <functional>

class TComandaCFU;

/// What the lower rooms ask of the calculation of cut lists, consumption and prices.
class ICalculation {
public:
    virtual ~ICalculation() = default;

    /// Brings an order's consumption up to date; false when that failed.
    virtual bool CalculeazaConsumDacaEsteNecesar(TComandaCFU& order, bool optimisationRequired,
                                                 bool showsMessages) = 0;

    // For an offer that passes into production. Errors are raised, and `showTrees` shows the
    // engine's trees of messages.
    using TShowTrees = std::function<void(bool)>;
    virtual void CalculatieConsum(TComandaCFU& order, bool optimisationRequired,
                                  const TShowTrees& showTrees) = 0;
    /// Adds all of it up in the engine's cdsConsum.
    virtual void CalculatieConsumInsumat(TComandaCFU& order, bool strictDupaCod,
                                         const TShowTrees& showTrees) = 0;
};
