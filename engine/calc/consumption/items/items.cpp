/*
 * Calculates one position of the order, from clearing its old results to moving its rows into the
 * order. A panel has its windows calculated first, then its coupling profiles, sides and
 * installation. The steps share the run's open series, its sub-positions and the running price and
 * weight in run.Links, which are reset before a group of steps and copied to the item after it. A
 * separate later pass runs a window's selectable options again with their final lists.
 */
#include "engine/calc/consumption/items/items.h"

#include "engine/calc/consumption/accessories/accessory_list.h"
#include "engine/calc/consumption/items/installation.h"
#include "engine/calc/consumption/items/profile_walk.h"
#include "engine/calc/consumption/order/parts.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/features/window_features.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/functions/installation.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/vocabulary/names.h"

namespace {

// Without this, messages and prices per category of an earlier calculation would still stand on
// the item when it is calculated again.
void ForgetResults(TObjComanda& item) {
    item.FMsgErr.Clear();
    item.FMsgBlockSave.Clear();
    item.FMsgBlockReports.Clear();
    item.FMesajeCalculareConsum.clear();
    item.FcdsPretPerCat.EmptyDataSet();
}

void NameColours(TConsumptionRun& run, TObjComanda& item) {
    TDataSet& colours = *run.Tab.cdsCulori;
    // Without a matching row the names become empty, instead of coming from whichever row the
    // table stands on.
    const bool exists = FindRow(colours, "Culoare", {item.FCuloare.Baza});
    const auto text = [&](const char* column) {
        return exists ? TCurrentRow(colours).Text(column) : QString();
    };
    item.FDenCuloare = text("Denumire");
    item.FCuloareBaza = text("CuloareBaza");
    item.FCuloareInt = text("CuloareInt");
    item.FCuloareExt = text("CuloareExt");
    TDataSet& claddings = *run.Tab.cdsCuloriPlc;
    item.FDenCuloarePlc = FindRow(claddings, "Culoare", {item.FCuloarePlc})
                              ? TCurrentRow(claddings).Text("Denumire")
                              : QString();
}

/// The rows that follow are the window's own.
void BookOnWindow(TConsumptionRun& run, const TFereastraUsa& window) {
    run.Links.PozitieFerUsa = window.FPozitie;
    run.SetSubPositions(window.FSubPozitie, window.FSubPozitie2);
    run.Links.SeteazaCodUnicElm(window.FCodUnicElement, window.NrBucatiTotal());
}

/// A failed search goes on with the row that these stand on, which no other window may decide.
void RewindFallbackTables(TBazaDateCDS& catalogue) {
    for (TDataSet* table : {catalogue.cdsProfile, catalogue.cdsCulori, catalogue.cdsTipGarnituri,
                            catalogue.cdsSipciSiGarnituri})
        if (table->Active())
            table->First();
}

void ConsumOptiuniSelectabile(TConsumptionRun& run, TFereastraUsa& window, const QString& column) {
    TDataSet& options = *run.Tab.cdsOptiuniSel;
    // Done before the check for an open table, so that an empty set means that the options were
    // looked through and none applied.
    if (!run.OptionsFound)
        run.OptionsFound.emplace();
    if (!options.Active())
        return;
    QStringList lists;
    for (options.First(); !options.Eof(); options.Next()) {
        const QString code = CitesteCampString(options, "Cod");
        // An option applies if it is marked as mandatory or if the window has its code.
        if (CitesteCampString(options, "Obligatoriu", "X").isEmpty() &&
            !AreOptiuneSel(window, code))
            continue;
        run.OptionsFound->insert(code.toUpper());
        lists << CitesteCampString(options, column);
    }
    // The lists run only after the walk over the table has ended, so nothing that they do to its
    // current row can upset the loop.
    for (const QString& list : lists) {
        run.Links.PrelucreazaLegaturiOptiuniSel(list, run.Caller(run.RS.rsOptiuniSel),
                                                run.ProfileTables(), window);
    }
}

void ConsumScurgereFerUsa(TConsumptionRun& run, TFereastraUsa& window) {
    if (window.FTipScurgere.isEmpty())
        return;
    TDataSet& kinds = *run.Tab.cdsScurgere;
    // The name is tried first and then the code, if the window has one. If neither is found, the
    // window keeps what it had and only a message is added.
    if (!FindRow(kinds, "TipScurgere", {window.FTipScurgere}) &&
        (window.FCodTipScurgere.isEmpty() || !FindRow(kinds, "Cod", {window.FCodTipScurgere})))
        return run.Tell(run.RS.rsNuExistaTipScurgere, {window.FTipScurgere});
    const TCurrentRow kind(kinds);
    // Copied before the links run, as these may move the table's current row. Both go back to the
    // window at the end, so a kind found by its code alone also gives the window its present name.
    const QString code = kind.Text("Cod"), name = kind.Text("TipScurgere");
    run.Links.PrelucreazaLegaturiScurgere(kind.Text("Functii"), run.Caller(window.FTipScurgere),
                                          run.ProfileTables(), window, window.NrBucatiTotal());
    SeteazaScurgere(window, code, name);
}

// Needs the window's series to be open and the window to be booked in the run, as
// CalculeazaConsumFerUsa sees to.
void AddMaterialsOfWindow(TConsumptionRun& run, TFereastraUsa& window) {
    TLegaturi& links = run.Links;
    links.swCuMontaj = TipMontajCuManopera(run.RS, *run.Tab.cdsMontaj, window.TipMontaj());
    NameColours(run, window);
    const TCurrentRow settings(run.SeriesSettings(window));
    window.SetPermiteImbTehnoHFL(settings.IsMarked("PermiteImbTehnoHFL"));
    window.SetTipInversareTocIntExt(
        TTipInversareTocIntExt(settings.Whole("TipInversareTocIntExt")));
    RewindFallbackTables(run.Tab);

    // The sums start at zero here, so the copies below hold the profiles, the drainage and the
    // mandatory or chosen options.
    links.ResetPretTotal_Elm();
    ConsumProfileFerUsa(run, window);
    RefaceDimensiuniAccesorii(window);
    ConsumScurgereFerUsa(run, window);
    ConsumOptiuniSelectabile(run, window, "Functii");
    window.FMateriale_Pret_Elm = links.PretTotal_Elm;
    window.FMateriale_GreutateKg_Elm = links.GreutateTotalaKg_Elm;

    // What this adds to the running sums enters neither of the window's totals here: the first was
    // copied before it, and the sums are reset after it.
    ConsumProfileSupLaturi(run, window);

    // The profiles on the sides may have left other sub-positions in the run, so the window is
    // booked again before its installation.
    BookOnWindow(run, window);
    links.ResetPretTotal_Elm();
    ConsumMontajFerUsa(run, window);
    window.FMateriale_Pret_Elm_Montaj = links.PretTotal_Elm;
    window.FMateriale_GreutateKg_Elm_Montaj = links.GreutateTotalaKg_Elm;

    TipImbColt(window, true, run.NodTree);
    ActualizeazaTipFereastra(window, run.NodTree);
}

/// Without its accessories. Its rows stay in the part's tables.
void CalculeazaConsumFerUsa(TConsumptionRun& run, TFereastraUsa& window) {
    ForgetResults(window);
    window.FReportsMsg.Clear();
    window.FTransmitantaSuprafataUf_DinScript = 0;
    run.Links.ReseteazaVariabileI();
    // Position 5012 in a panel gives 5012 % 1000 = 12, and a window by itself gives 0, written
    // with three digits after the F.
    window.FSubPozitie = window.FSubPozitie2 =
        "F" + WithDigits(window.InPanou() ? window.FPozitie % 1000 : 0, 3);
    BookOnWindow(run, window);
    // If the order hides its windows or the series can't be opened, no materials are added, but
    // the date of calculation is still set.
    if (!run.Order.AscundeFerUsi() && run.SeteazaSerieCurenta(window.FSerieProfile))
        AddMaterialsOfWindow(run, window);
    run.Engine.CompleteazaTDateCreare(window.FDateCalcConsum);
}

void AddInstallationOfPanel(TConsumptionRun& run, TPanou& panel) {
    TLegaturi& links = run.Links;
    panel.FSubPozitie = panel.FSubPozitie2 = "P";
    run.SetSubPositions(panel.FSubPozitie, panel.FSubPozitie2);
    // The panel's rows carry 0 as the element's code, where a window's carry its own
    // FCodUnicElement.
    links.SeteazaCodUnicElm(0, panel.FNrBucati);
    links.ResetPretTotal_Elm();
    ConsumMontajPanou(run, panel);
    panel.FMateriale_Pret_Elm_Montaj = links.PretTotal_Elm;
    panel.FMateriale_GreutateKg_Elm_Montaj = links.GreutateTotalaKg_Elm;
}

void AddMaterialsOfPanel(TConsumptionRun& run, TPanou& panel) {
    const bool hasSeries = run.SeteazaSerieCurenta(panel.FSerieProfile);
    if (hasSeries)
        run.Links.swCuMontaj = TipMontajCuManopera(run.RS, *run.Tab.cdsMontaj, panel.TipMontaj());
    // The coupling profiles are added even if the panel's own series can't be opened. The sides,
    // the installation and the colours need it.
    for (int index = 0; index < panel.ProfileLegatura().size(); ++index)
        ConsumProfilLegatura(run, panel, index);
    // Set before the early return, so that a panel without its series doesn't keep the sums of an
    // earlier calculation.
    panel.FMateriale_Pret_Elm = panel.FMateriale_GreutateKg_Elm = 0;
    if (!hasSeries)
        return;
    run.OpenSeries(panel.FSerieProfile); // a coupling profile may be of another
    run.SetSubPositions({}, {});
    ConsumProfileSupLaturi(run, panel);
    AddInstallationOfPanel(run, panel);
    NameColours(run, panel);
}

void CalculeazaConsumPanou(TConsumptionRun& run, TPanou& panel) {
    const bool showsWindows = !run.Order.AscundeFerUsi();
    panel.SetswReConsum(true);
    ForgetResults(panel);
    if (showsWindows)
        for (TFereastraUsa* window : panel.FerestreUsi())
            CalculeazaConsumFerUsa(run, *window);
    // Panel 5 books its own rows under 5000, which leaves 0 in the last three digits, where a
    // window in a panel has its number.
    run.Links.PozitieFerUsa = panel.FPozitie * 1000;
    if (showsWindows)
        AddMaterialsOfPanel(run, panel);
    // Otherwise the accessories that CalculateItem adds next would be booked under the
    // sub-position of the panel's installation.
    run.SetSubPositions({}, {});
    run.Engine.CompleteazaTDateCreare(panel.FDateCalcConsum);
}

} // namespace

void CalculateItem(TConsumptionRun& run, TObjComanda& item) {
    if (auto* panel = AsPanel(item))
        CalculeazaConsumPanou(run, *panel);
    else
        CalculeazaConsumFerUsa(run, AsWindow(item));
    // The accessories join the same part as the item's materials, so both move into the order
    // together.
    ConsumListaAccesorii(run, item.Accesorii(), item.FSerieProfile);
    MovePartIntoOrder(run, TPartOf::Position);
}

void CalculeazaOptiuniSelFerUsa(TConsumptionRun& run, TFereastraUsa& window) {
    if (run.Order.AscundeFerUsi() || !run.OpenSeries(window.FSerieProfile))
        return;
    // Other items may have been calculated since this window, so its series, its booking and the
    // installation switch are set up anew before the options run.
    BookOnWindow(run, window);
    run.Links.swCuMontaj = TipMontajCuManopera(run.RS, *run.Tab.cdsMontaj, window.TipMontaj());
    ConsumOptiuniSelectabile(run, window, "FunctiiFinal");
    if (!run.Part.IsEmpty())
        MovePartIntoOrder(run, TPartOf::FinalOptions);
}
