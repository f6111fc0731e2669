/*
 * Books the labour and articles of installing a window or a panel on the site. Both entry points
 * look up the kind of installation in cdsMontaj, add the usual labour if its list asks for it, and
 * run its links over cdsArticoleMontaj. A window in a panel goes by the panel's kind and stops
 * after the labour. Labour is booked in minutes, priced from cdsManoperaMontaj.
 */
#include "engine/calc/consumption/items/installation.h"

#include "engine/calc/consumption/order/run.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/functions/installation.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"

namespace {

/// None for a kind that the series lacks, which is reported.
std::optional<TInstallationList> FindInstallation(TConsumptionRun& run, const QString& kind,
                                                  bool ofPanel) {
    const auto list = ListOfInstallation(*run.Tab.cdsMontaj, kind, ofPanel);
    if (!list)
        run.Tell(run.RS.rsNuExistaMontaj, {kind});
    return list;
}

// `Minute` is the time for one unit, so a quantity of 4 at 15 minutes books 60, both as quantity
// and as pieces. A code without a row is reported and adds nothing.
void AdaugaManoperaMontaj(TConsumptionRun& run, const QString& code, double quantity) {
    TZDClientDataSet& labour = *run.Tab.cdsManoperaMontaj;
    if (!FindRow(labour, "Cod_Mag", {code}))
        return run.Tell(run.RS.rsManoperaXNedefinita, {code});
    const TCurrentRow row(labour);
    const double minutes = quantity * row.Real("Minute");
    const TPretInValuta price = PriceOfMinute(run.Links, labour);
    run.Add({.Cod = code,
             .Denumire = row.Text("Denumire"),
             .UM = "min",
             .Cantitate = minutes,
             .NrBuc = minutes,
             .PretCuTaxe = price.Pret,
             .Valuta = price.Valuta,
             .TabelOrigine = &labour});
}

/// Its glass is taken out and its sashes unhinged, its frame is fixed, and all is put back.
void AddUsualLabour(TConsumptionRun& run, const TFereastraUsa& window) {
    const double pieces = window.NrBucatiTotal();
    const double panes = pieces * NrGeamuri(window);
    // One of the frames is not a sash: 2 pieces with a FramesCount of 3 make 4 sashes.
    const double sashes = pieces * (window.FramesCount() - 1);
    AdaugaManoperaMontaj(run, "M20", panes);
    if (!window.InPanou())
        AdaugaManoperaMontaj(run, "M22", Perimetru(window) * pieces / 1000);
    AdaugaManoperaMontaj(run, "M23", panes);
    AdaugaManoperaMontaj(run, "M24", sashes);
    AdaugaManoperaMontaj(run, "M25", sashes);
}

} // namespace

void ConsumMontajFerUsa(TConsumptionRun& run, TFereastraUsa& window) {
    const QString kind = window.InPanou() ? window.FParintePanou->TipMontaj() : window.TipMontaj();
    if (EsteFaraMontaj(run.RS, kind))
        return;
    const auto list = FindInstallation(run, kind, window.InPanou());
    // An empty link list ends the work before the labour, even with HasUsualLabour set.
    // ConsumMontajPanou makes no such check.
    if (!list || list->Links.isEmpty())
        return;
    if (list->HasUsualLabour)
        AddUsualLabour(run, window);
    if (!window.InPanou()) {
        run.Links.PrelucreazaLegaturiMontajFer(list->Links, run.Caller(kind),
                                               {run.Tab.cdsArticoleMontaj}, window);
    }
}

void ConsumMontajPanou(TConsumptionRun& run, TPanou& panel) {
    const QString kind = panel.TipMontaj();
    if (!TipMontajCuManopera(run.RS, *run.Tab.cdsMontaj, kind))
        return;
    const auto list = FindInstallation(run, kind, true);
    if (!list)
        return;
    // For a window, CalculeazaConsumFerUsa has already done this reset.
    run.Links.ReseteazaVariabileI();
    if (list->HasUsualLabour)
        AdaugaManoperaMontaj(run, "M22", PerimetruPtMontaj(panel) * panel.FNrBucati / 1000);
    run.Links.PrelucreazaLegaturiMontajPanou(list->Links, run.Caller(kind),
                                             {run.Tab.cdsArticoleMontaj}, panel);
}
