#pragma once

#include "engine/calc/consumption/order/run.h"
#include "engine/model/accessories.h"

/// The accessory that is being priced. Scripts may add to its list, so it is found by its index
/// each time.
struct TAccessoryInHand {
    TConsumptionRun& Run;
    TAccesorii& List;
    int Index;

    TAccesoriu& Accessory() const;
    /// "Cod#ID3", by which each accessory of a list has rows of its own.
    QString TextCuID(const QString& code) const;

    /// Opens its table of colours, if it has one, and takes the codes of its colour from there.
    void CompleteazaCuloriAccesoriu() const;
    /// Gives it the variables of its price formation. The parts' cost is the link rules' total.
    void FormPrice(double total, double loss) const;
    /// Adds its own row, and leaves the row's code and category with it.
    void AddOwnRow(const TArticolConsum& article, std::optional<double> priceBeforeFormation) const;
};

/// 0 for a divisor of 0.
inline double PriceForEach(double total, double count) {
    return count == 0 ? 0 : total / count;
}

// By where it comes from
void ConsumAccesoriuCatalog(const TAccessoryInHand& hand);
void ConsumAccesoriuArticol(const TAccessoryInHand& hand); ///< components, hardware, installation
void ConsumAccesoriuProfil(const TAccessoryInHand& hand);

/// Runs the script of the catalogue's current row, adds its items, and answers its price.
double AdaugaComponenteAccesoriuDinScript(const TAccessoryInHand& hand);

/// Between the four nearest prices of a table with widths in its first row and heights in its first
/// column. None for a size that it doesn't reach.
std::optional<double> PriceFromTable(TDataSet& table, double width, double height);
