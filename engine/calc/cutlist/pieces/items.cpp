/*
 * Walks one order and lists its parts in a fixed sequence: windows, then the couplings, additional
 * profiles and accessories of panels, then the order's own accessories, and last the installation
 * of panels. The steps talk to each other through run.DG, the record of the item in hand.
 * DescribeItem fills it for a window or a panel, and the rows written afterwards are listed under
 * that item until the next call. Parts that belong to another order are passed over.
 */
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/calc/cutlist/rows/row_columns.h"
#include "engine/core/report_definitions.h"
#include "engine/design/names/display_names.h"
#include "engine/functions/installation.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/rules/links/link_rules.h"
#include "engine/vocabulary/short_names.h"
#include "engine/vocabulary/sides.h"

namespace {

// AdaugaFereastra leaves its window, its opening side and its inversion flags in run.DG when it
// returns. They have to go before parts of panels or of the order are written, or those would be
// taken for parts of the last window.
void LeaveWindow(TCutListRun& run) {
    run.DG.FerUsa = nullptr;
    run.DG.Ochi = nullptr;
    run.DG.PrSup = nullptr;
    run.DG.swDescExt = run.DG.swInversareProfileFereastraIntExt = false;
    run.DG.swInversareProfilIntExt = false;
    run.DG.SursaLivrarePeFer = TSursaLivrarePeFer::Fara;
}

/// A panel's bar that is delivered mounted is listed with its window.
void ListWithWindow(TCutListRun& run, const TFereastraUsa& window) {
    // Overwrites what DescribeItem has put in Obiect, so it has to run after it. The product name
    // stays that of the panel.
    run.DG.Obiect.TipObj = ROTipObjToIndiceObj(run.RS, window.FTip);
    run.DG.Obiect.PozFerUsa = run.DG.Obiect.PozObiect = window.FPozitie;
}

// Places a coupling by its own position, seen as the model stores it. One that is delivered
// mounted on a window gets its simple position from the view of the panel instead, while the
// obligatory position keeps the first value.
TDate_DimDebGen PlaceCoupling(TCutListRun& run, const TProfilLegatura& coupling) {
    TDate_DimDebGen details{.TabelOrigine = run.Tab.cdsProfile,
                            .FerDeCareApartine = coupling.FereastraDeCareAparinte(),
                            .ActualizeazaCuloareProfil = true,
                            .LivrarePeFer = coupling.FLivrarePeFer,
                            .PozObligProfilOV = PozitieProfilOVRO(coupling.FPozitie)};
    details.PozProfilSimpluRO = details.PozObligProfilOV;
    // Both are needed: a coupling marked for delivery with a window, but with no window to go to,
    // stays listed under its panel.
    if (coupling.FLivrarePeFer && details.FerDeCareApartine) {
        ListWithWindow(run, *details.FerDeCareApartine);
        details.PozProfilSimpluRO =
            PozitieProfilRO(coupling.PozProfilSTDR(), IsSeenFromOutside(*coupling.FParintePanou));
    }
    run.DG.PozProfil = run.DG.PozProfilSimplu =
        PozitieProfilTradus(run.RS, details.PozProfilSimpluRO);
    run.DG.Ordine = odImbinare;
    // Mullions and sashes are numbered from 0 and 1 up, so -1 marks a bar outside such frames.
    run.DG.NrRama = -1;
    return details;
}

void AdaugaProfilLegatura(TCutListRun& run, TProfilLegatura& coupling) {
    TPanou& panel = *coupling.FParintePanou;
    const TMessageScope messages(run, NameInMessages(panel));
    // The installation is looked up while the panel's series is open. Only then is the series of
    // the coupling's profile opened, which may be another one, and it stays open for the steel,
    // the colour and the derived profiles.
    if (run.SeteazaSerieCatalog(panel.FSerieProfile))
        TellInstallation(run, panel);
    run.SeteazaSerieCatalog(coupling.FProfil.Serie);
    DescribeItem(run, panel);
    TDate_DimDebGen details = PlaceCoupling(run, coupling);

    // The reference is to the copy in run.DG, not to the coupling's record. Whatever must last has
    // to be written to coupling.FProfil, as the last line does.
    TProfil& profile = run.DG.Profil = coupling.FProfil;
    TDimensiuni_DimDebGen size = TDimensiuni_DimDebGen::Plain(coupling.FLungime, profile.C_Total);
    // The steel is shorter by C_Otel at both ends: a coupling of 2000 with a C_Otel of 5 takes
    // 1990.
    size.LungO = coupling.FLungime - 2 * profile.C_Otel;
    const TSertarePiesa drawers{.ID_Sertar = run.DG.ID_FerUsa, .ID_FerUsa = run.DG.ID_FerUsa};

    TProfileLinks place = PlaceOfCoupling(coupling);
    TPiesaDebitare piece = run.NewPiece();
    piece.Otel = run.CoduriOtelProfil(profile, PlaceOfSteel(place, coupling.FLungime));
    piece.SetProfile(profile, run.CodCuloare(profile));
    piece.Excluderi = run.IsForCutting() || run.Tab.cdsProfile->FindField("ExOfertare");
    piece.CodUnicElement = profile.CodUnicElement;
    piece.Sertare = drawers;
    piece.Dim = size;
    // A kind of coupling stands for the profiles of its list; only its steel is cut.
    const bool isOnlyKind = run.IsForCutting() && profile.TipProfilConsDeb == u"TipImbinare";
    if (isOnlyKind)
        piece.Dim.SetLungimi(0);
    // A kind without steel gives no row of its own, but the profiles of its list are still written
    // below.
    if (!isOnlyKind || !piece.Otel.empty())
        AdaugaRandDimDebGen(run, piece, profile, details);

    // The steel has been chosen by now; from here on the place must also name the profile whose
    // list is read.
    place.Profil = profile;
    // Gets `size` and not piece.Dim, whose lengths are zero for a mere kind, so that the derived
    // profiles keep the real length.
    const TDerivedRows derived =
        AdaugaProfileDinFunctii(run, {.Profil = profile,
                                      .IDUnicProfilLiber = profile.IDUnicProfilFunctii,
                                      .Dim = size,
                                      .Otel = piece.Otel,
                                      .Date = details,
                                      .Sertare = drawers,
                                      .Place = std::move(place)});
    // Keeps the next free identifier in the model, past those that the derived profiles have
    // taken.
    coupling.FProfil.IDUnicProfilFunctiiLiber = derived.IDUnicProfilLiber;
}

// Finds the side by the number kept in the added profile, then the profile's index in that side's
// list. Without an open series, a shape, such a side or a list on it, nothing is written.
void AdaugaProfilSupPanou(TCutListRun& run, const TPrSupPanou& added) {
    TPanou& panel = *added.Panou;
    const TMessageScope messages(run, NameInMessages(panel));
    const TLatura* side = panel.FN() ? panel.FN()->LaturaDupaNr(added.Profil->FNrLatura) : nullptr;
    if (!run.SeteazaSerieCatalog(panel.FSerieProfile) || !side || !side->FProfileSupLatura)
        return;
    TellInstallation(run, panel);
    TProfileSupLatura& list = *side->FProfileSupLatura;
    const int index = list.IndexProfil(added.Profil);
    TDate_DimDebGen details{.FerDeCareApartine = list.FereastraDeCareAparinte(index),
                            .ActualizeazaCuloareProfil = true};
    DescribeItem(run, panel);
    // Has to follow DescribeItem, which would put the panel's type and positions back.
    if (added.Profil->LivrarePeFer() && details.FerDeCareApartine)
        ListWithWindow(run, *details.FerDeCareApartine);
    run.DG.PrSup = &panel.PrSup();
    // Drawers advance only when a row was given, by one for each copy: from 10, a panel of 3
    // copies leaves 13 for the next bar.
    if (AdaugaProfileAdausToc(run, list, index, details))
        run.DG.ID_SertarPrSup += run.DG.NrBuc;
    run.DG.PrSup = nullptr;
}

// These belong to no window or panel, so the item is blanked, its positions are -1 and the order's
// own text stands for the product.
void AdaugaAccesoriiComanda(TCutListRun& run, TAccesorii& accessories) {
    const TMessageScope messages(run, run.RS.toOferta);
    run.DG.Obj = {};
    run.DG.Obiect = {};
    run.DG.Obiect.PozFerUsa = run.DG.Obiect.PozObiect = -1;
    run.DG.Obiect.Produs = run.DG.Obiect.ProdusFisaMontaj = run.RS.rsComanda;
    AdaugaAccesorii(run, accessories);
}

} // namespace

void AdaugaComanda(TCutListRun& run, TComandaCFU& order, const TElementeComenzi& parts) {
    // Must be set first: names are formatted by a flag of this order, from DescribeItem on.
    run.DG.Comanda = &order;
    run.OrderColumns = ColumnsOfOrder(order);
    run.Consumed.Read(order);
    // Accepts null, so a part without a parent is passed over like one of another order.
    const auto isOurs = [&](const TObjComanda* item) {
        return item && item->ParinteComanda() == &order;
    };
    for (TFereastraUsa* window : parts.FerUsi)
        if (isOurs(window))
            AdaugaFereastra(run, *window);
    LeaveWindow(run);

    for (TProfilLegatura* coupling : parts.Leg)
        if (isOurs(coupling->FParintePanou) && run.ShowsWindows())
            AdaugaProfilLegatura(run, *coupling);
    for (const TPrSupPanou& added : parts.PrSupPanou)
        if (isOurs(added.Panou) && run.ShowsWindows())
            AdaugaProfilSupPanou(run, added);
    for (TAccesorii* accessories : parts.AccPanouri)
        if (isOurs(accessories->FParinteObj))
            AdaugaAccesorii(run, *accessories);
    LeaveWindow(run);

    for (TAccesorii* accessories : parts.AccCom)
        if (accessories->Comanda() == &order)
            AdaugaAccesoriiComanda(run, *accessories);
    // The order's accessories have blanked the item, so each panel is described again before its
    // installation is written.
    for (TPanou* panel : parts.Panouri) {
        if (isOurs(panel)) {
            const TMessageScope messages(run, NameInMessages(*panel));
            DescribeItem(run, *panel);
            AdaugaMontaj(run, *panel);
        }
    }
}

void DescribeItem(TCutListRun& run, TObjComanda& item) {
    const auto* panel = AsPanel(item);
    // A panel takes the drawer of its first window; one without windows takes the fixed number
    // instead.
    const TFereastraUsa* first = WindowOrFirstOf(dynamic_cast<TFereastraUsa*>(&item), panel);
    run.DG.ID_FerUsa = first ? first->FSertarFerUsa : DrawerOfEmptyPanel;
    const QString name = FormateazaDenumire(
        item, {.DoarCuCodificare = run.DG.Comanda->FswSeFolosesteCodifElemente, .CuNrBuc = true});
    // Panel 3 gets 3000 as its window position and 3 as its item position, which keeps it apart
    // from window 3.
    run.DG.Obiect = {.TipObj = panel ? run.RS.rsIPPanou : ROTipObjToIndiceObj(run.RS, item.FTip),
                     .CodObj = item.FCodObj,
                     .Amplasare = item.FAmplasare,
                     .Produs = name,
                     .ProdusFisaMontaj = name,
                     .PozFerUsa = panel ? item.FPozitie * 1000 : item.FPozitie,
                     .PozObiect = item.FPozitie};

    std::vector<TObjComanda*>& listed = run.Engine.DefRapoarte().ListaObj;
    TDescriereObiect& obj = run.DG.Obj = {};
    // The index that the item is about to get in the list, as text: "0" for the first. It must be
    // read before the push. Each call adds an entry, so an item described twice is listed twice.
    obj.Imagine = QString::number(listed.size());
    listed.push_back(&item);
    obj.NrBuc = run.DG.NrBuc = item.FNrBucati;
    obj.Serie = item.FSerieProfile;
    obj.SubSerie = item.FSubSerieProfile;
    obj.Culoare = item.FCuloare;
    obj.CuloarePlc = item.FCuloarePlc;
    obj.CuloarePlcObs = item.FCuloarePlcObs;
    obj.Obs = item.FObservatii;
    obj.TipMontaj = item.TipMontaj();
}

// The answer is kept in the engine's link rules and holds until the next call, so it has to be
// given before the rows of an item are derived.
void TellInstallation(const TCutListRun& run, const TObjComanda& item) {
    run.Engine.Legaturi().swCuMontaj =
        TipMontajCuManopera(run.RS, *run.Tab.cdsMontaj, item.TipMontaj());
}

QString NameInMessages(const TObjComanda& item) {
    return FormateazaDenumire(item, {.CuNrBuc = true});
}

// Answers null when there is neither a window nor a panel.
TFereastraUsa* WindowOrFirstOf(TFereastraUsa* window, const TPanou* panel) {
    return window || !panel ? window : panel->FereastraUsa(0);
}
