/*
 * Runs the script of an accessory and turns the parts it asks for into consumption articles. The
 * function at the end loads the script's parameters, puts two callbacks into the script host and
 * executes the script; both callbacks end in AdaugaComponentaDinScript, which finds the
 * component's row, adds the article, follows its link list and answers a cost to the script. The
 * tables of components and of colours are shared through their current rows, so a row has to be
 * found before anything is read from it.
 */
#include "engine/calc/consumption/accessories/accessory_in_hand.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/colours.h"
#include "engine/model/item.h"
#include "engine/rules/script-hosts/accessory_script.h"
#include "engine/vocabulary/units.h"

namespace {

/// A part that an accessory's script asks for, for one piece of the accessory.
struct TScriptedPart {
    // A copy of what the script passed, so its colour fields can be filled in here.
    TAccessoryItem Item;
    double Metres = 0; ///< of each; 0 for what isn't cut
    // Holds while this one part is added; for the colour "parent" the row of colours replaces it.
    double MinOrderQty = 0;
};

QString NameInMessages(const TAccesoriu& accessory) {
    return accessory.Cod + ", " + accessory.Denumire;
}

// Leaves the table on the row that it finds, and callers read that row afterwards. Without a
// colour category the code alone decides.
bool FindComponent(TDataSet& components, const TAccessoryItem& item) {
    return item.ColourCategory.isEmpty()
               ? FindRow(components, "Cod_Mag", {item.Cod})
               : FindRow(components, "Cod_Mag;CategorieCuloare", {item.Cod, item.ColourCategory});
}

// Replaces the category "parent" by the real one of the accessory's colour, and with it the colour
// code and the minimum order quantity. It has to run before FindComponent, which searches by that
// category.
void TakeColourOfParent(const TAccessoryInHand& hand, TScriptedPart& part) {
    TConsumptionRun& run = hand.Run;
    const TAccesoriu& accessory = hand.Accessory();
    TAccessoryItem& item = part.Item;
    TDataSet& colours = *run.Tab.cdsAccesoriiCulori;
    TDataSet& components = *run.Tab.cdsAccesoriiComp;
    // Without the table of colours there is nothing to take, so the part stays as the script gave
    // it.
    if (!colours.Active()) {
        return run.Tell(run.RS.rsFunctiaAddCutItemLaLiniaXCereCuloareIarAccXNuAre,
                        {item.Caller.Position(), accessory.Denumire});
    }
    // A colour that the script names goes before the accessory's own.
    if (item.Color.isEmpty())
        item.Color = accessory.Culoare;
    if (!colours.Locate("Culoare", item.Color))
        run.Tell(accessory.Denumire + ": " + FormatText(run.RS.rsNuExistaCuloareaX, {item.Color}));
    item.ColourCategory = TCurrentRow(colours).Text("CategorieCuloare");
    // A component with a row in this category gets its code from VariantaCodCuloare; otherwise the
    // code of the colours' row serves. The search needs the category set just above.
    item.ColorCode =
        FindRow(components, "Cod_Mag;CategorieCuloare", {item.Cod, item.ColourCategory})
            ? VariantaCodCuloare(components, colours, run.Asker(item.Cod))
            : TCurrentRow(colours).Text("CodCuloare");
    part.MinOrderQty = CitesteCampFloat(colours, "MinOrderQty");
}

/// Of the components' current row, for all pieces of the accessory.
TArticolConsum ArticleOfPart(TZDClientDataSet& components, const TScriptedPart& part,
                             double pieces) {
    const TCurrentRow row(components);
    const TAccessoryItem& item = part.Item;
    const QString unit = row.Text("UM");
    const bool isCounted = IsPieceUnit(unit.toLower());
    // The tolerance is a thousandth of a millimetre, so a length of practically 0 counts as not
    // cut.
    const bool isCut = !isCounted && std::abs(part.Metres) > 1e-6;
    // Counted pieces get no percentage of loss, which would make fractions of them.
    const double loss = isCounted ? 0 : row.Real("ProcentPierdere");
    const TPretInValuta price = PretCuTaxeV(components);
    // For 3 pieces of the accessory, each with 2 parts of 1.2 m at 5 % loss, Cantitate is 1.2 * 2
    // * 1.05 * 3 = 7.56 and NrBuc is 3. Were the part counted in pieces, both would be 2 * 3 = 6.
    return {.Cod = item.Cod,
            .Culoare = item.Color,
            .CodCuloare = item.ColorCode,
            .Denumire = row.Text("Denumire"),
            .UM = unit,
            .Cantitate = (isCut ? part.Metres : 1) * item.Cantitate * (1 + loss / 100) * pieces,
            .NrBuc = (isCounted ? item.Cantitate : 1) * pieces,
            .Pierdere = loss,
            .PretCuTaxe = price.Pret,
            .Valuta = price.Valuta,
            .TabelOrigine = &components,
            .X = item.X,
            .Y = item.Y,
            .GramajPrestabilit = item.WeightGr};
}

/// Answers what it costs for one of the accessory, in that currency.
double AdaugaComponentaDinScript(const TAccessoryInHand& hand, TScriptedPart part,
                                 const QString& currency) {
    TConsumptionRun& run = hand.Run;
    TAccesoriu& accessory = hand.Accessory();
    // A reference into part, so it also shows what TakeColourOfParent changes.
    const TAccessoryItem& item = part.Item;
    TZDClientDataSet& components = *run.Tab.cdsAccesoriiComp;
    if (item.ColourCategory.compare("parent", Qt::CaseInsensitive) == 0)
        TakeColourOfParent(hand, part);
    if (!FindComponent(components, item)) {
        run.Tell(
            run.RS.rsXNuExistaArticolulCuCodulXCatCulX,
            {NameInMessages(accessory) + ", " + item.Caller.Unit + ":" + item.Caller.Position(),
             item.Cod, item.ColourCategory});
        // The script goes on after a missing component, with a cost of 0 for it.
        return 0;
    }
    // Once one component has both coordinates above 0 the flag stays set, whatever follows.
    accessory.AreArticoleCuXYInConsum |= item.X > 0 && item.Y > 0;
    const QString list = TCurrentRow(components).Text("Functii");
    const TArticolConsum article = ArticleOfPart(components, part, accessory.NrBucDinCantitate());
    // The lambda ends the rollback as soon as the article is added, so the part's minimum order
    // quantity no longer applies when its links are worked through below.
    const double added = [&] {
        const QScopedValueRollback least(run.Links.MinOrderQtyExtern, part.MinOrderQty);
        return run.Add(article).CantitateFinala;
    }();
    // Priced by the final quantity that Add answers, which may differ from the one asked for, and
    // then spread over the accessory's quantity.
    double cost = PriceForEach(added, accessory.Cantitate) * article.PretCuTaxe;
    ConversieValuta(run.Order, article.Valuta, cost, currency);
    // The links start from the quantity that was asked for, not from the final one.
    run.Links.PrelucreazaLegaturiAccesorii(list, run.Caller(item.Cod + " " + article.Denumire),
                                           {.Table = &components,
                                            .TableCulori = run.Tab.cdsAccesoriiCulori,
                                            .Accesorii = &hand.List,
                                            .IndexAcc = hand.Index,
                                            .PAcc = &accessory,
                                            .Cant = article.Cantitate,
                                            .NrBuc = article.NrBuc,
                                            .CodApelant = item.Cod});
    return cost;
}

// The callbacks keep a reference to the hand, so they must not outlive it; the currency they copy.
TAccessoryCallbacks CallbacksOfConsumption(const TAccessoryInHand& hand, const QString& currency) {
    TAccessoryCallbacks callbacks;
    // Length and minimum order quantity stay 0, so such an item is never treated as cut.
    callbacks.AddItem = [&hand, currency](const TAccessoryItem& item) {
        return AdaugaComponentaDinScript(hand, {item}, currency);
    };
    callbacks.AddCutItem = [&hand, currency](const TAccessoryCutItem& cut) {
        // The length arrives in millimetres and goes on in metres: 1200 becomes 1.2.
        const TAccessoryItem item{.Caller = cut.Caller,
                                  .Cod = cut.Cod,
                                  .Cantitate = cut.NrBucConsum,
                                  .ColourCategory = cut.ColourCategory,
                                  .Color = cut.Color,
                                  .ColorCode = cut.ColorCode};
        return AdaugaComponentaDinScript(
            hand, {.Item = item, .Metres = cut.Lungime / 1000, .MinOrderQty = cut.MinOrderQty},
            currency);
    };
    return callbacks;
}

TScriptMessages RunScriptOfAccessory(const TAccessoryInHand& hand) {
    TConsumptionRun& run = hand.Run;
    const TDataSet& catalogue = *run.Tab.cdsAccesorii;
    // Null when no item has this position; the order's own FAdausuri then serves, as it does for
    // an item whose text is empty.
    const TObjComanda* item = run.Order.ObiectDupaPozitie(run.Pozitie);
    TScriptAccesorii& host = run.Engine.ScriptAcc();
    // The host gets its former callbacks back on leaving, also when an exception is thrown. That
    // keeps it from holding a reference to a hand that is gone.
    const QScopedValueRollback<TAccessoryCallbacks> callbacks(
        host, CallbacksOfConsumption(hand, TCurrentRow(catalogue).Text("Valuta")));
    // Sets nothing now, but restores the flag that the script may change through
    // ProcSetIgnoraScript.
    const QScopedValueRollback ignoring(run.Links.FIgnoraAdaugaArticol);
    return host.Execute(
        {.Script = ScriptOfRow(catalogue, TTipScriptAcc::ConsumDeb),
         .Accesorii = &hand.List,
         .IndexAcc = hand.Index,
         .TextAdausuri = item && !item->FAdausuri.isEmpty() ? item->FAdausuri : run.Order.FAdausuri,
         .ProcSetIgnoraScript = [&](bool ignores) { run.Links.SetIgnoraAdaugaArticol(ignores); }});
}

} // namespace

double AdaugaComponenteAccesoriuDinScript(const TAccessoryInHand& hand) {
    TConsumptionRun& run = hand.Run;
    TakeScriptParameters(*run.Tab.cdsAccesorii, hand.Accessory());
    const TScriptMessages said = RunScriptOfAccessory(hand);
    TAccesoriu& accessory = hand.Accessory();
    if (!said.WarningMsg.isEmpty())
        run.NodTreeWarnGeneral->AddChild(NameInMessages(accessory) + ": " + said.WarningMsg);
    // Written on success too, so an error of an earlier calculation doesn't linger.
    accessory.EroriLaCalculareConsDeb = !said.ErrorMsg.isEmpty();
    if (accessory.EroriLaCalculareConsDeb) {
        run.Tell(NameInMessages(accessory) + ": " + said.ErrorMsg + " (at " + said.ErrorPos +
                 " in '" + said.ErrorUnit + "')");
        // After an error the cache isn't read, and both factors keep their former values.
        return 0;
    }
    // Execute answers messages only; the results of the script are read from the accessory's
    // cache.
    const TAccScriptCache& outcome = accessory.CacheConsumDeb;
    accessory.rho_FactorReflexieExt = outcome.Out_rho_FactorReflexieExt;
    accessory.tau_FactorTransmisieExt = outcome.Out_tau_FactorTransmisieExt;
    return outcome.OutFinalPrice;
}
