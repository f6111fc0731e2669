/*
 * Runs the bar optimiser over the engine's cut list for two purposes. For consumption, each plan
 * is reduced to a loss and a length of bars and goes to the losses table, which
 * AplicaPierderiProfile reads later. For the order's need, the parts are collected first, the cut
 * list is built from them, and the length of bars goes to FNecesarProfile. In both cases the cut
 * list must stand before the plan is asked for.
 */
#include "engine/calc/consumption/order/bought_amounts.h"
#include "engine/calc/consumption/order/optimising.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/calc/optimisers/bars/bar_optimiser.h"
#include "engine/core/tables/working_tables.h"
#include "engine/core/variables.h"
#include "engine/model/accessories.h"
#include "engine/model/item.h"
#include "foundation/numbers/rounding.h"

namespace {

/// For the engine's cut list, on a usual saw.
TArrayOfTListaProfile PlanOfBars(TOVEngineBase& engine, TTipOptimizare kind,
                                 const TOnEditSetariProfilOpti& editSettings = {}) {
    TVariabile_OV& variables = engine.VarOV();
    variables.sDenSetariCNC.clear();
    variables.sDenSetariCNCVarianta.clear();
    variables.sCodSetariCNC.clear();
    TBarlux optimiser(engine, kind);
    optimiser.OnEditSetariProfilOpti = editSettings;
    optimiser.Initializeaza();
    optimiser.OptimizeazaPentruConsum();
    // A plain return doesn't move a member of a local object, so without std::move the whole list
    // would be copied.
    return std::move(optimiser.ListaProfile);
}

/// What the order includes. When any of it has changed, all of the order is due.
TElementeComenzi ColecteazaElementePtNecesar(TComandaCFU& order) {
    TElementeComenzi parts;
    bool isDue = order.FAccesorii->swReConsumNecesarInConsum();
    for (TObjComanda* item : AllThat(order.Obiecte(), &TObjComanda::InclusInComanda)) {
        isDue |= item->swReConsumNecesarInConsum();
        AddPartsOfItem(*item, parts);
    }
    if (order.FAccesorii->Count() > 0)
        parts.AccCom.push_back(order.FAccesorii.get());
    if (isDue)
        order.SeteazaSwReconsumLaToateElementeleSiStergeConsum();
    return parts;
}

double LengthOfPieces(const std::vector<TDeOptimizat>& pieces) {
    double length = 0;
    for (const TDeOptimizat& piece : pieces)
        length += piece.LungTotal;
    return length;
}

} // namespace

std::optional<TBarLoss> LossOfBars(const TListaProfile& plan) {
    if (plan.LungBaraMax <= 0)
        return {};
    double pieces = LengthOfPieces(plan.ExOpti);
    // The pieces in ExOpti have no bars of their own here, so their total is rounded up to whole
    // longest bars: 15000 on bars of 6000 is 2.5, thus 3 bars or 18000.
    double bars = RotunjesteInSus(pieces / plan.LungBaraMax) * plan.LungBaraMax;
    for (const TOptimizat& bar : plan.Opti) {
        pieces += LengthOfPieces(bar.Profile);
        bars += bar.Lung;
    }
    if (pieces <= 0)
        return {};
    // With one more bar of 6000 that holds 5000, pieces are 20000 and bars 24000, a loss of 20,
    // which is returned as 19.99995. Truncating instead of rounding keeps the loss from exceeding
    // the real one.
    const double loss = TrunchiazaPrecis((bars * 100 / pieces - 100) * 100000) / 100000.0;
    return TBarLoss{loss > 0.001 ? loss - 0.00005 : loss, bars}; // never more than the bars
}

void OptimizareProfilePtConsum(TConsumptionRun& run) {
    if (!cdsDimDebGen_OptiPtConsum(run.Order.FcdsDimDebGen))
        return;
    TDataSet& losses = run.Links.cdsPierderiP;
    for (const TListaProfile& plan : PlanOfBars(run.Engine, toOptiPtConsumInGalerix)) {
        const std::optional<TBarLoss> loss = LossOfBars(plan);
        if (!loss)
            continue;
        const TConsumedArticle stocked{plan.Cod, plan.CuloareCompleta(), plan.SufixCod};
        for (const QString& colour :
             QStringList(stocked.Culoare) +
                 ColoursStockedAs(stocked, run.Order.FcdsDimDebGen, tacOptiPtConsum)) {
            losses.Append();
            losses.FieldByName("CodSimplu").SetValue(plan.Cod);
            losses.FieldByName("Culoare").SetValue(colour);
            losses.FieldByName("SufixCod").SetValue(plan.SufixCod);
            losses.FieldByName("Pierdere").SetValue(loss->Pierdere);
            // Rows of the other colours carry the loss but no length, and AplicaPierderiProfile
            // passes over them for that reason.
            if (colour == stocked.Culoare) // the bars count once
                losses.FieldByName("LungTotalIntrat").SetValue(ClampedInt(loss->LungTotalIntrat));
            losses.Post();
        }
    }
}

void OptimizeazaProfilePtNecesar(TComandaCFU& order, const TOnEditSetariProfilOpti& editSettings) {
    const TElementeComenzi parts = ColecteazaElementePtNecesar(order);
    if (parts.FerUsi.empty() && parts.Leg.empty() && parts.AccPanouri.empty() &&
        parts.AccCom.empty())
        return;
    TClientDataSet& needed = order.FNecesarProfile;
    needed.EmptyDataSet();
    // PlanOfBars takes no parts, only what the cut list holds, so the list has to be made from
    // these parts first.
    TCalculareDimDebGen::CalculareDimDebGenPtNecesar(order, parts);
    for (const TListaProfile& plan : PlanOfBars(order.FOVEng, toOptiPtConsum, editSettings)) {
        needed.Append();
        needed.FieldByName("Cod").SetValue(plan.Cod);
        needed.FieldByName("Culoare").SetValue(plan.CuloareCompleta());
        needed.FieldByName("SufixCod").SetValue(plan.SufixCod);
        needed.FieldByName("NecesarMAX").SetValue(plan.LungTotalBareIntrate() / 1000.0);
        needed.Post();
    }
}
