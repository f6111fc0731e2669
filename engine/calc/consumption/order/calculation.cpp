/*
 * Calculates the consumption and prices of an order in a fixed sequence. Checks and the optimised
 * need come first, then the cut list and the optimisation if the whole order is due, then the
 * articles of each position and the order's own accessories. Only a whole calculation is brought
 * up to what is bought; final options and prices follow. The run carries the tables, links and
 * messages from step to step. What is due is marked on the items, and FormPrices takes the marks
 * away at the end, after the steps that depend on them.
 */
#include "engine/calc/consumption/order/calculation.h"

#include "engine/calc/checks/strength_check.h"
#include "engine/calc/consumption/accessories/accessory_list.h"
#include "engine/calc/consumption/items/glass.h"
#include "engine/calc/consumption/items/items.h"
#include "engine/calc/consumption/object_markups.h"
#include "engine/calc/consumption/order/bought_amounts.h"
#include "engine/calc/consumption/order/optimising.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/names/display_names.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "foundation/progress/progress.h"

namespace {

/// A window of a panel is calculated with it.
bool IsDue(const TObjComanda& item) {
    const auto* window = dynamic_cast<const TFereastraUsa*>(&item);
    return window && window->InPanou() ? window->FParintePanou->swReConsumNecesarInConsum()
                                       : item.swReConsumNecesarInConsum();
}

void CheckStrength(TComandaCFU& order) {
    if (TrebuieCalculatDimDebGenCom(order))
        TCalculareDimDebGen::CalculareDimDebGenPtConsum({&order});
    // The request is withdrawn once it has been met, so the next calculation doesn't repeat the
    // check. The outcome stays in the other flag, which is true if the check failed.
    if (order.FswVerificareRezistenta) {
        order.FswSuntMesajeVerificareRezistenta = !VerificaRezistentaCom(order);
        order.FswVerificareRezistenta = false;
    }
}

/// One change may alter what all other items pay of shared bars and sheets, so all are due.
void StartAfresh(TConsumptionRun& run, IGenericProgressBar* progress) {
    TComandaCFU& order = run.Order;
    order.SeteazaSwReconsumLaToateElementeleSiStergeConsum();
    // The cut list has to be there before the profiles are optimised, because that reads its rows.
    // The losses found here are applied in BringUpToWhatIsBought, after the positions have been
    // calculated.
    TCalculareDimDebGen::CalculareDimDebGenPtConsum({&order});
    OptimizareProfilePtConsum(run);
    for (TFereastraUsa* window : order.ToateFerestrele())
        CalculeazaSectiuni(*window);
    run.ReimprospateazaTabeleConsum();
    OptimizareGeamPentruConsumInGalerix(run, progress);
}

void ForgetEarlierArticles(TLegaturi& links) {
    links.IDUnicProfil = links.NrRama = links.NrTermopan = QVariant();
    links.GrupaAccesoriu = links.IndexAccesoriu = QVariant();
    links.PretSimplu.reset();
    links.swLivrarePeFer.reset();
    links.ScriptFunc().OV_ClearPersistentVal();
    links.ReseteazaVariabileI();
}

/// A piece of the cut list's current row, and the bars that it may be cut from.
struct TBarColumns {
    const TField *Length, *Code, *Name;
    // Null for steels, which have no such column.
    const TField* IsExempt;
    std::vector<const TField*> Bars;
};

std::vector<TBarColumns> ColumnsOfProfileAndSteels(const TDataSet& list) {
    // The fields are kept by address and follow the list's cursor, so one set of columns serves
    // all rows.
    const auto column = [&](const QString& name) { return &list.FieldByName(name); };
    std::vector<TBarColumns> pieces{{column("LungPTotal"),
                                     column("CodP"),
                                     column("DenP"),
                                     column("IgnoraLungMaxBara"),
                                     {column("LungBara"), column("LungBara2"), column("LungBara3"),
                                      column("LungBara4"), column("LungBara5")}}};
    // Steels are numbered from 0, and the first number without a column ends the search. All of
    // them are measured by the same LungO.
    for (int i = 0; list.FindField("CodO" + QString::number(i)); ++i) {
        const auto ofSteel = [&](const QString& name) { return column(name + QString::number(i)); };
        pieces.push_back({column("LungO"),
                          ofSteel("CodO"),
                          ofSteel("DenO"),
                          nullptr,
                          {ofSteel("LungBaraO"), ofSteel("LungBara2O"), ofSteel("LungBara3O")}});
    }
    return pieces;
}

void VerificaLungimiBare(TConsumptionRun& run) {
    TDataSet& list = run.Order.FcdsDimDebGen;
    const std::vector<TBarColumns> pieces = ColumnsOfProfileAndSteels(list);
    for (list.First(); !list.Eof(); list.Next()) {
        for (const TBarColumns& piece : pieces) {
            int longest = 0;
            for (const TField* bar : piece.Bars)
                longest = std::max(longest, bar->AsInteger());
            // A longest length of 0 means that no bar is given, so there is nothing to compare
            // with. With bars of 6000 and 6500 a piece of 6500 still fits, and one of 6600 is
            // reported against 6500.
            if (longest == 0 || piece.Length->AsFloat() <= longest ||
                (piece.IsExempt && piece.IsExempt->AsBoolean()))
                continue;
            run.WarnInGeneral(
                run.RS.rsProfilMaiLungCaBaraXX,
                {QString::number(longest), piece.Code->AsString() + ", " + piece.Name->AsString()});
        }
    }
}

void AdaugaMesajeCalculareConsum(TConsumptionRun& run, const TObjComanda& item) {
    for (const QString& message : item.FMesajeCalculareConsum)
        if (!message.isEmpty())
            run.Tell(message);
    // A panel's windows are visited too, and their messages appear under the panel's position.
    if (const auto* panel = AsPanel(item))
        for (const TFereastraUsa* window : panel->FerestreUsi())
            AdaugaMesajeCalculareConsum(run, *window);
}

void CheckCodeOfItem(TConsumptionRun& run, const TObjComanda& item) {
    if (!run.Order.FswSeFolosesteCodifElemente)
        return;
    // CodObjEsteUnic returns a count, in which the item itself is included, so only more than 1
    // means a shared code.
    if (item.FCodObj.isEmpty())
        run.Tell(run.RS.rsNuAreCodificare);
    else if (run.Order.CodObjEsteUnic(item.FCodObj) > 1)
        run.Tell(run.RS.rsCodObjNuEsteUnic);
}

/// Its articles and messages go to the position of an item that stands in the order itself.
void WorkOn(TConsumptionRun& run, const TObjComanda& item, const std::function<void()>& work) {
    run.Pozitie = item.FPozitie;
    run.Produs = FormateazaDenumire(item);
    run.Under(run.Produs, work);
}

void CalculatePositions(TConsumptionRun& run, bool keepsOtherRows, IGenericProgressBar* progress) {
    if (progress) {
        progress->SetDoProcessMessages1(false);
        progress->SetTitlePB(run.RS.rsCalculareConsum);
        progress->SetAndShowPB(0, run.Order.UltimaPozitie(), 1, 0);
    }
    for (TObjComanda* item : run.Order.Obiecte()) {
        WorkOn(run, *item, [&] {
            if (item->swReConsumNecesarInConsum()) {
                // In a whole calculation StartAfresh has already removed all rows. Otherwise the
                // old rows of this position have to go first, or they would be counted beside the
                // new ones.
                if (keepsOtherRows)
                    DeleteConsumptionOf(run.Order, {item->FPozitie});
                CalculateItem(run, *item);
            }
            RefreshCacheDesenAccDinScriptDacaEsteCazul(item->Accesorii());
            // Messages and the code check are repeated for items that aren't due as well, so the
            // report is complete each time.
            AdaugaMesajeCalculareConsum(run, *item);
            CheckCodeOfItem(run, *item);
        });
        if (progress)
            progress->StepItPB();
    }
}

/// Messages go to the order itself.
void WorkOnOrder(TConsumptionRun& run, const std::function<void()>& work) {
    run.Under(run.RS.rsComanda + " (" + DoarFisierComanda(run.Order) + ")", work);
}

void CalculateOwnAccessories(TConsumptionRun& run) {
    WorkOnOrder(run, [&] {
        ConsumAccesoriiComanda(run);
        RefreshCacheDesenAccDinScriptDacaEsteCazul(*run.Order.FAccesorii);
    });
}

/// Those that were chosen for the order, and that the series of none of its windows has.
void ReportMissingOptions(TConsumptionRun& run) {
    // Without a collected set nothing is known about the options, and each of them would be
    // reported as missing.
    if (!run.OptionsFound)
        return;
    WorkOnOrder(run, [&] {
        for (const QString& option : run.Order.FOptiuniSel)
            if (!option.isEmpty() && !run.OptionsFound->contains(option.toUpper()))
                run.Tell(run.RS.rsOptiuneSelNegasita, {option});
    });
}

void BringUpToWhatIsBought(TConsumptionRun& run) {
    // Differences are settled before rounding up. Rows of 18.02 for 18 m of bars would otherwise
    // need four packs of 6 m instead of three.
    AplicaPierderiProfile(run.Order, run.Links.cdsPierderiP);
    AplicaPierderiGeam(run.Order, run.Links.cdsPierderiG);
    RotunjesteCeSeCumpara(run.Order);
}

void AddFinalOptions(TConsumptionRun& run, const std::vector<TObjComanda*>& dueItems) {
    for (TObjComanda* item : dueItems) {
        if (auto* window = dynamic_cast<TFereastraUsa*>(item)) {
            // A window inside a panel has no position of its own in the order, so its options are
            // booked under the panel.
            WorkOn(run, window->InPanou() ? *window->FParintePanou : *item,
                   [&] { CalculeazaOptiuniSelFerUsa(run, *window); });
        }
    }
}

bool HoldsNothing(const TObjComanda& item) {
    const auto* panel = AsPanel(item);
    // FormPrices doesn't leave such an empty panel due, although it gets no price.
    return panel && panel->FFerestreUsi.empty() && panel->FProfileLegatura.empty() &&
           !panel->PrSup().AreProfile();
}

/// Without the variable that is its price, the joinery is sold for nothing.
bool HasPriceOfJoinery(const TObjComanda& item) {
    return FindVariable(item.FVariabileAdausuri, "PretTamplarie");
}

/// An item whose price couldn't be formed stays due, and with it the whole order.
void FormPrices(TConsumptionRun& run, const std::vector<TObjComanda*>& dueItems) {
    TCalculareAdausuriObj markups(run.Engine);
    for (TObjComanda* item : dueItems) {
        markups.Calculeaza(*item);
        // No variables after the calculation means that no price was formed. If only PretTamplarie
        // is lacking, the user is warned, but the item counts as done.
        const bool isFormed = !item->FVariabileAdausuri.empty();
        if (isFormed && !HasPriceOfJoinery(*item))
            run.WarnInGeneral(run.RS.rsErrorVariabilaXInexistenta, {"PretTamplarie"});
        if (isFormed || HoldsNothing(*item) || !NeedsMaterial(*item)) {
            item->SetswReConsum(false);
            item->Accesorii().SetswReConsum(false);
        }
    }
    if (TAccesorii& accessories = *run.Order.FAccesorii; accessories.swReConsumNecesarInConsum()) {
        markups.Calculeaza(accessories);
        accessories.SetswReConsum(false);
    }
}

} // namespace

void CalculateOrder(TConsumptionRun& run, const TConsum& calculator) {
    TComandaCFU& order = run.Order;
    const bool onlyChanged = calculator.CalculareConsumPtOPozitieFaraDimDebGen;
    // Has to happen before StartAfresh or DeleteConsumptionOf removes the rows.
    run.PutEarlierRowsAside();
    CalculeazaGrosimiTermopane(run);
    CheckStrength(order);
    if (run.Settings.FolosesteOptimizareaPtNecesar && calculator.OptiPtNecesarObligatoriu)
        OptimizeazaProfilePtNecesar(order, calculator.OnEditSetariProfilOpti);

    // The later steps go through these tables from end to end, and a filter would hide rows from
    // their sums.
    order.FConsum.SetFiltered(false);
    order.FConsumElement.SetFiltered(false);
    // Read only now, because OptimizeazaProfilePtNecesar may just have marked the whole order as
    // due.
    const bool isDue = swReConsumNecesarInConsum(order);
    const bool isWhole = isDue && !onlyChanged;
    IGenericProgressBar* progress = isWhole ? run.Engine.ProgressConsDeb() : nullptr;
    // Hides the progress bar also when a step below throws.
    const auto hideProgress = qScopeGuard([&] {
        if (progress)
            progress->HidePB();
    });
    // If only changed positions are wanted, the cut list is emptied instead of being made again,
    // and the check of bar lengths below finds no rows. An order that isn't due keeps its list.
    if (isWhole)
        StartAfresh(run, progress);
    else if (onlyChanged)
        order.FcdsDimDebGen.EmptyDataSet();
    run.ReadCutList();
    run.ReimprospateazaTabeleConsum();
    run.AddGeneralNodes();
    ForgetEarlierArticles(run.Links);
    if (isDue) // else what the functions have noted of the order still holds
        run.Links.ScriptFunc().Restart();
    VerificaLungimiBare(run);

    // Collected once, before any mark is taken away, so that options and prices treat the same
    // items.
    const std::vector<TObjComanda*> dueItems = AllThat(order.ToateFerestreleSiPanourile(), IsDue);
    CalculatePositions(run, onlyChanged, progress);
    CalculateOwnAccessories(run);
    order.FConsum.SetIndexName("IndexPrimar");
    // Bars, sheets and packs are shared by the whole order, and their losses were worked out in
    // StartAfresh, so this has no basis when single positions are calculated.
    if (isWhole) {
        ReportMissingOptions(run);
        BringUpToWhatIsBought(run);
    }
    AddFinalOptions(run, dueItems);

    // Waits for the final options, so that the sums by category include the rows they add.
    if (isDue)
        CalculeazaPretPerCategorie(order);
    FormPrices(run, dueItems);
    if (isDue) {
        EvalueazaAdausuriComanda(order);
        order.FDateOferta.TotalPret = 0; // until an offer is printed again
    }
}
