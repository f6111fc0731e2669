#pragma once

class TComandaCFU;

/// What the lower rooms ask of the calculation of cut lists, consumption and prices.
class ICalculation {
public:
    virtual ~ICalculation() = default;

    /// Brings an order's consumption up to date; false when that failed.
    virtual bool CalculeazaConsumDacaEsteNecesar(TComandaCFU& order, bool optimisationRequired,
                                                 bool showsMessages) = 0;
};
