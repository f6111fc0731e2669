/*
 * Calculates the consumption of one order, or of several that are then added up in the engine's
 * cdsConsum. CalculatieConsum prepares the order, hands it to CalculateOrder through a
 * TConsumptionRun, and answers by way of ShowMessages whether anything was reported. The summing
 * calls it for every order before it fills the table, and converts the sums at the end. Both trees
 * belong to the caller and collect messages across calls.
 */
#include "engine/calc/consumption/consumption.h"

#include "engine/calc/consumption/order/calculation.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/orders/element_codes.h"
#include "engine/design/orders/original_markups.h"
#include "engine/functions/prices/currencies.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/progress/progress.h"

TConsum::TConsum(TStringTree& tree, TStringTree& treeWarn, TProcBooleanOfObj afiseazaMesajeTree,
                 TOVEngineBase& engine)
    : FTree(tree), FTreeWarn(treeWarn), FAfiseazaMesajeTree(std::move(afiseazaMesajeTree)),
      FOVEng(engine) {}

bool TConsum::CalculatieConsum(TComandaCFU& order, bool showsMessages) {
    if (FOVEng.BlocheazaCompletCalculareConsum || order.FBlocareCalculareConsum)
        return false;
    const TSetariOV& settings = FOVEng.SetariOV();
    const TScriptWork work(FOVEng.ScriptFunctions().Runtime());
    GenereazaCodUnicElement(order, false);
    {
        // The inner block ends the run before the trees are cleared or counted.
        TConsumptionRun run(order, FTree, FTreeWarn);
        if (settings.ConsumSiOferta_cbxPreiaAdausuriOrigLaReConsum &&
            swReConsumNecesarInConsum(order))
            PreiaAdausuriGeneraleOriginale(order);
        // Prices can't be formed without the base currency. The trees are shown here even if
        // showsMessages is false, and the answer is true because a message has just been added.
        if (!order.FTabelValute.Locate("Denumire", order.FValutaBaza)) {
            FTree.AddChild(FormatText(run.RS.rsNuExistaXInTabelulDeValuta, {order.FValutaBaza}));
            if (FAfiseazaMesajeTree)
                FAfiseazaMesajeTree(true);
            return true;
        }
        CalculateOrder(run, *this);
    }
    // With both trees emptied, ShowMessages finds nothing and the answer becomes false.
    if (order.FDateOferta.EsteAprobataT &&
        settings.MediuDeLucru_cbxIgnoraMesajeDacaEAprobatTehnic) {
        FTree.Clear();
        FTreeWarn.Clear();
    }
    return ShowMessages(showsMessages);
}

TConsum::TSummed TConsum::CalculatieConsumInsumat(const TArrayOfTComandaCFU& orders,
                                                  const TConsumptionSumming& summing,
                                                  bool showsMessages) {
    // Stands in when the engine has no progress bar, so the steps below need no check for null.
    TGenericProgressBar unseen;
    IGenericProgressBar& progress =
        FOVEng.ProgressConsDebBaza() ? *FOVEng.ProgressConsDebBaza() : unseen;
    auto hideProgress = qScopeGuard([&] { progress.HidePB(); });
    progress.SetTitlePB(FOVEng.RS().rsCalculareConsum);
    // The bar is filled twice: for 3 orders it takes 3 steps while calculating and, set back to 0,
    // 3 more while adding up.
    progress.SetAndShowPB(0, int(orders.size()), 1, 0);
    for (TComandaCFU* order : orders) {
        CalculatieConsum(*order, showsMessages);
        progress.StepItPB();
    }

    TClientDataSet& sums = FOVEng.DateList().cdsConsum;
    sums.SetFiltered(false);
    sums.EmptyDataSet();
    // AdaugaComandaLa_cdsConsum expects this order of the rows, so it is set before the first
    // order is added.
    sums.SetIndexFieldNames("OrdineCat;Cod_Mag");
    progress.SetPositionPB(0);
    for (TComandaCFU* order : orders) {
        AdaugaComandaLa_cdsConsum(*order, summing);
        progress.StepItPB();
    }
    // Without orders the currency is empty.
    const QString currency = orders.empty() ? QString() : orders.front()->FValutaBaza;
    TransformaInValutaPrincipala(FOVEng, sums, *FOVEng.TabConsDeb().cdsValutaEx, currency,
                                 {FTree.AddChild("-"), FTreeWarn.AddChild("-")});
    // The guard is there for exceptions. On the normal way the bar is hidden by hand, before the
    // messages are shown.
    hideProgress.dismiss();
    progress.HidePB();
    return {ShowMessages(showsMessages), currency};
}

// Empty nodes go first, because Count would otherwise take them for messages. The callback may be
// unset, and then nothing is shown.
bool TConsum::ShowMessages(bool showsMessages) {
    FTree.DeleteEmptyNodesFromBase();
    FTreeWarn.DeleteEmptyNodesFromBase();
    const bool hasMessages = FTree.Count() > 0 || FTreeWarn.Count() > 0;
    if (showsMessages && hasMessages && FAfiseazaMesajeTree)
        FAfiseazaMesajeTree(true);
    return hasMessages;
}
