#pragma once

#include "engine/calc/consumption/consumption.h"
#include "engine/plans/glass/glass_plan.h"

class IGenericProgressBar;
class TConsumptionRun;
struct TListaProfile;

// Articles that are marked for it are really laid on bars and sheets, and the order pays for those
// whole. The losses that come of it go to the link rules, in place of the catalogue's.

void OptimizareProfilePtConsum(TConsumptionRun& run);
/// The plans stay with the order.
void OptimizareGeamPentruConsumInGalerix(TConsumptionRun& run, IGenericProgressBar* progress);

/// Fills the order's FNecesarProfile with the metres of whole bars that it takes from the stock.
void OptimizeazaProfilePtNecesar(TComandaCFU& order, const TOnEditSetariProfilOpti& editSettings);

struct TBarLoss {
    double Pierdere = 0; ///< per cent of the pieces' length
    double LungTotalIntrat = 0;
};
/// Pieces that the plan leaves out count as the fewest bars that add up to them. None without
/// pieces or bars.
std::optional<TBarLoss> LossOfBars(const TListaProfile& plan);

/// Of "3210x2250;2250*1605", with their codes from "A,B". What is no size is passed over.
TArrayOfTCoala SheetsOfCatalogue(const QString& sizes, const QString& codes);
