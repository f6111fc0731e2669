/*
 * Lists all that a window is made of. AdaugaFereastra completes the model, describes the window as
 * the current item, opens its series, and then has the frames, additional profiles, hardware,
 * glazing bars, fillings, installation and accessories written in turn. The steps share run.DG,
 * where each leaves the opening, drawers and delivery source that the next ones read, so their
 * order matters. The window stays in run.DG on return, until another one or LeaveWindow replaces
 * it.
 */
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/core/variables.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/hardware-sets/sash_layout.h"
#include "engine/design/joints/mullion_fixing.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/design/totals/item_areas.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_additions.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/progress/progress.h"

namespace {

/// Its hardware gets its lengths and places, and its corners their kind of joint.
void FinishWindow(TCutListRun& run, TFereastraUsa& window) {
    if (!run.Options.SetariMasini) {
        TDataSet* machines = run.Tab.cdsSetariOptiPtConsum;
        // A series without a row of its own hands on null rather than whatever row the table
        // stands on.
        run.Engine.VarOV().Set_SetariCNC_Sudura(
            FindRow(machines, "Serie", {window.FSerieProfile}) ? machines : nullptr);
    }
    AjusteazaDupaCreareaCompleta(window);
    LayOutHardware(window);
    if (window.swReConsum())
        TipImbColt(window, true);
}

// DescribeItem fills the record as for any item; the lines after it replace or add what is
// particular to a window, so they can't come first.
void DescribeWindow(TCutListRun& run, TFereastraUsa& window) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DescribeItem(run, window);
    // The total replaces the item's own count set by DescribeItem. Drawer numbers move on by this
    // value, one for each copy.
    DG.NrBuc = DG.Obj.NrBuc = window.NrBucatiTotal();
    DG.Obiect.Sup = SuprafataTamplarieMPTotal(window);
    DG.Obiect.SupB = SuprafataTamplarieMPBrutTotal(window);
    DG.Obj.OptiuniSel = window.FOptiuniSel.Text();
    DG.Obj.FeroMarcaCuloare = MarcaPlusCuloareFeronerieFereastra(window);
    // A window in a panel keeps its own window position but takes the panel's item position and
    // assembly name.
    if (const TPanou* panel = window.FParintePanou) {
        DG.Obiect.PozObiect = panel->FPozitie;
        DG.Obiect.ProdusFisaMontaj = FormateazaDenumire(
            *panel, {.DoarCuCodificare = DG.Comanda->FswSeFolosesteCodifElemente, .CuNrBuc = true});
        // The panel's first remark goes on a line above the window's. An empty one adds no blank
        // line.
        if (!panel->FObservatii[0].isEmpty())
            DG.Obj.Obs[0] = panel->FObservatii[0] + "\r\n" + DG.Obj.Obs[0];
    }
}

void TakeSettingsOfSubSeries(TCutListRun& run, TFereastraUsa& window) {
    // Besides answering, it leaves the table on the row found, and the reads below depend on that.
    const auto locate = [&](TDataSet& settings) {
        return settings.Active() &&
               LocateSerieSauSubSerie(settings, window.FSerieProfile, window.FSubSerieProfile);
    };
    TDataSet& catalogue = *run.Tab.cdsSetariSeriiProfile;
    TDataSet& ofOrder = run.DG.Comanda->FcdsSetariSeriiLoc;
    const bool isKnown = locate(catalogue);
    TDescriereObiect& obj = run.DG.Obj;
    // The order's own settings come before the catalogue's for gaskets. With neither, the two
    // fields stay empty, as DescribeItem has reset them.
    if (const TDataSet* gaskets = locate(ofOrder) ? &ofOrder : isKnown ? &catalogue : nullptr) {
        obj.GarnituriBataieFer = CitesteCampString(*gaskets, "TipGarnituriFereastra");
        obj.GarnituriBataieUsa = CitesteCampString(*gaskets, "TipGarnituriUsa");
    }
    obj.GarnituriTermopanToc = window.FTipSGTocImplicita;
    obj.GarnituriTermopanCcv = window.FTipSGCcvImplicita;
    // These two are read from the catalogue alone, even if the order has a row of its own. For an
    // unknown series the window keeps its values.
    if (isKnown) {
        window.SetPermiteImbTehnoHFL(CitesteCampBoolean(catalogue, "PermiteImbTehnoHFL"));
        window.SetTipInversareTocIntExt(
            TTipInversareTocIntExt(CitesteCampInteger(catalogue, "TipInversareTocIntExt")));
    }
}

void TakeSeries(TCutListRun& run, TFereastraUsa& window) {
    // The joints are worked out again only with the series open and its profile table active; the
    // settings below are taken in any case.
    if (run.SeteazaSerieCatalog(window.FSerieProfile) && run.Tab.cdsProfile->Active()) {
        AplicaLogica_PrindereBandou(window, *run.Tab.cdsProfile, run.Engine.ProgressConsDeb());
        RefaceImbinariColtInTocLaProfileDiferite(window);
    }
    TakeSettingsOfSubSeries(run, window);
    // A failed search for beads goes on with the current row, which no other window may decide.
    for (TDataSet* table : {run.Tab.cdsSipciSiGarnituri, run.Tab.cdsCulori})
        if (table->Active())
            table->First();
}

TDate_DimDebGen DetailsOfWindow(TFereastraUsa& window) {
    TDate_DimDebGen details{.FerDeCareApartine = &window,
                            .ActualizeazaCuloareProfil = true,
                            .AreAccSauPrCuLivrarePeFer = AreAccSauPrCuLivrarePeFer(window)};
    // Also fills in the lock's details, through the pointer.
    details.FeroCuBroasca = AreFeronerieCuBroasca(window, &details.DetaliiBroasca);
    // The bottom profile counts as a threshold only if its type says so; otherwise the three
    // fields stay empty.
    if (const TProfil& threshold = window.Toc()->ProfilPrag(); RO_ProfilPrag(threshold.TipProfil)) {
        details.CodPrag = threshold.Cod;
        details.VariantaPrag = threshold.Varianta;
        details.DenPrag = threshold.Denumire;
    }
    return details;
}

/// Those of the panes in one frame, or in all. Each pane has a drawer for each copy.
std::vector<TSertarBagheta> BeadDrawers(const TCutListRun& run, const TRama* frame) {
    std::vector<TSertarBagheta> drawers;
    int next = run.DG.ID_SertarBagheta;
    for (const TOchi* glazed : OchiuriCuGeamSort(*run.DG.FerUsa)) {
        if (!frame || glazed->RamaInCareEste() == frame)
            drawers.push_back({next, NrUmpluturaStr(*run.DG.FerUsa, *glazed, false)});
        // Moves on for panes of other frames too, so a pane has the same drawer whichever frame is
        // asked for. From 100 with 2 copies, the first pane has 100 and the second 102, even when
        // only the second one's sash is listed.
        next += run.DG.NrBuc;
    }
    return drawers;
}

// The outer frame, the mullions and the beads are written only for cutting; sashes are written in
// any case.
void AdaugaRame(TCutListRun& run, TFereastraUsa& window, TDate_DimDebGen& details) {
    TDateGenerale_DimDebGen& DG = run.DG;
    const std::vector<TRama*> sashes = CcvSort(window);
    if (run.IsForCutting()) {
        // The drawers are given out before any bar is written, since the mullions may need that of
        // a sash. ID_CCV itself isn't moved here: from 20 with 2 copies the sashes get 20 and 22.
        for (int next = DG.ID_CCV; TRama * sash : sashes) {
            DG.ID_Sertare_Cercevele.push_back(sash->FSertarCcv = next);
            next += DG.NrBuc;
        }
        DG.ID_Sertare_Bagheta = BeadDrawers(run, nullptr);
        AdaugaToc(run, details);
        // The outer frame is given the drawers of all panes; mullions get none, and each sash
        // below only those of its own.
        DG.ID_Sertare_Bagheta.clear();
        AdaugaBandouri(run, details);
        DG.ID_Sertare_Cercevele.clear();
    }
    for (int number = 0; TRama * sash : sashes) {
        DG.NrRama = ++number;
        DG.ID_Sertare_Bagheta = BeadDrawers(run, sash);
        AdaugaCercevea(run, *sash, details);
    }
    if (run.IsForCutting())
        AdaugaBaghete(run);
    DG.Ochi = nullptr;
}

void AdaugaAdausuri(TCutListRun& run, TFereastraUsa& window, const TDate_DimDebGen& details) {
    run.DG.SursaLivrarePeFer = TSursaLivrarePeFer::Fara;
    bool hasRows = false;
    for (TProfileSupLatura* list : ListaProfileSupLat(*window.FormaNereg()))
        for (int index = 1; list && index <= list->Count(); ++index)
            hasRows |= AdaugaProfileAdausToc(run, *list, index, details);
    // The additional profiles of a window share one set of drawers, so the number moves on once,
    // and only if something was listed.
    if (hasRows)
        run.DG.ID_SertarPrSup += run.DG.NrBuc;
    run.DG.swInversareProfilIntExt = false;
}

void AdaugaTamplarie(TCutListRun& run, TFereastraUsa& window) {
    TDateGenerale_DimDebGen& DG = run.DG;
    TDate_DimDebGen details = DetailsOfWindow(window);
    DG.PrSup = &window.PrSup();
    DG.SursaLivrarePeFer = TSursaLivrarePeFer::TabelArticol;
    AdaugaRame(run, window, details);
    AdaugaAdausuri(run, window, details);
    DG.PrSup = nullptr;

    // AdaugaAdausuri has set the source to none, so it is set again for what follows.
    DG.SursaLivrarePeFer = TSursaLivrarePeFer::TabelArticol;
    if (run.Options.swFeronerie)
        for (TOchi* opening : OchiuriCuCcvSort(window))
            AdaugaPieseSetFeronerie(run, *(DG.Ochi = opening));
    DG.Ochi = nullptr;
    const std::vector<TOchi*> glazed = OchiuriCuGeamSort(window);
    for (TOchi* opening : glazed)
        if (opening->FSprosuri)
            AdaugaSprosuriOchi(run, *opening, details);
    for (TOchi* opening : glazed)
        AdaugaUmpluturaOchi(run, *opening);
    // For a window in a panel the installation is that of the panel, which AdaugaComanda writes at
    // its end.
    if (!window.InPanou())
        AdaugaMontaj(run, window);
}

} // namespace

void AdaugaFereastra(TCutListRun& run, TFereastraUsa& window) {
    TDateGenerale_DimDebGen& DG = run.DG;
    DG.FerUsa = &window;
    FinishWindow(run, window);
    const TMessageScope messages(run, NameInMessages(window) + "  (" +
                                          DoarFisierComanda(*DG.Comanda) + ')');
    DescribeWindow(run, window);
    if (run.ShowsWindows()) {
        TakeSeries(run, window);
        // Needs the series that TakeSeries has just opened.
        TellInstallation(run, window);
    }
    DG.swDescExt = AreDeschidereExtInToc(window);
    DG.swInversareProfileFereastraIntExt = ProfileInversateIntExt(window);

    // Without an outline only the profiles and what goes with them are missing; accessories are
    // still listed and progress still moves on.
    if (run.ShowsWindows() && window.FormaNereg())
        AdaugaTamplarie(run, window);
    else if (run.ShowsWindows())
        run.Report("The window has no outline, so none of its profiles is listed");
    // The accessories of a panel are walked by AdaugaComanda on their own.
    if (!window.InPanou())
        AdaugaAccesorii(run, window.Accesorii());
    if (IGenericProgressBar* progress = run.Engine.ProgressConsDeb())
        progress->StepItPB();
}
