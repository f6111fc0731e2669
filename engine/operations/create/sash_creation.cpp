/*
 * Prepares a sash for the selected opening: finds out which way it may open, looks up its default
 * hardware and keeps the lists from which its profiles are taken. The constructor opens the
 * series' tables, settles the direction and then the opening mode, and last fills the lists that
 * depend on the current sash row. Later changes of direction or colour filter the profile lists
 * anew, while a change of mode looks up the hardware and the profile set again. The placing code
 * reads the resulting rows and fields, so they must be settled before it runs.
 */
#include "engine/operations/create/sash_creation.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/operations.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/model_state.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

// mdCF counts as hinged here, so PuneCerceveaua excludes it separately before it looks for a
// second leaf.
bool IsHinged(TModDeschidere mode) {
    return TSetModDeschidere{mdOBS, mdOBD, mdOS,  mdOD,  mdCBD,   mdCBS,  mdCD,
                             mdCS,  mdCF,  mdCRD, mdCRS, mdPVTVS, mdPVTVD}
        .Contains(mode);
}

// Callers must go on with the returned window, since it may be another object than the one passed
// in. If the rebuilding yields none, the given window is returned.
TFereastraUsa& RebuildIfHardwareAsks(TFereastraUsa& window) {
    if (!window.FEsteNecesaraRecreareaFerestrei)
        return window;
    TFereastraUsa* rebuilt = window.FOVEng.Operations().SchimbareProfilFerUsa(window, nullptr);
    return rebuilt ? *rebuilt : window;
}

TCreareCercevea::TCreareCercevea(TFereastraUsa& window, TModDeschidere modDesc,
                                 std::function<void()> cerceveaAfterScroll)
    : FOVEng(window.FOVEng), FFereastraUsa(window),
      FTab(window.FOVEng, {tabImbinariColt, tabSeturiPrCcv, tabSetariFeronerieImplicita}),
      FcdsCerceveaAfterScroll_Extern(std::move(cerceveaAfterScroll)), FCuloare(window.FCuloare) {
    const TOchi& opening = OchiS();
    // Only a hinged leaf of a door, standing directly in the frame, takes door hardware; the same
    // door with mdFIX gets "Fereastra". This must be known before SetModDeschidere, whose hardware
    // lookup reads it.
    const bool isDoorLeaf = EsteTipUsa(window) && opening.EOchiInToc() && IsHinged(modDesc);
    FFeronerie_FU = isDoorLeaf ? "Usa" : "Fereastra";
    DeschideTabeleSerie();

    const bool wasMadeOutward = window.FCreataCaFiindCuDeschidereExterior;
    // A window made to open outward passes the first condition even if it is a door seen the DIN
    // way. The opening itself must agree in both cases.
    FDeschidereExteriorPermisa =
        (wasMadeOutward || !IsDoorSeenTheDinWay()) && Ccv_DeschidereExteriorPermisaInOchi(opening);
    // The setter reads FDeschidereExteriorPermisa and filters the lists, so the permission and the
    // open tables must come first.
    SetswDeschidereInterior(!wasMadeOutward && !FTab.IsSet("DeschidereExterior"));
    SetModDeschidere(modDesc);

    // Connected only after the first filtering, then called once by hand, so that the drip profile
    // and steels match the row on which the list now stands.
    FcdsCercevea.AfterScroll = [this](TDataSet&) { cdsCerceveaAfterScroll(); };
    cdsCerceveaAfterScroll();
}

void TCreareCercevea::DeschideTabeleSerie() {
    FTab.DeschideTabeleSerie(FFereastraUsa.FSerieProfile);
    FTab.LocateSettings(FFereastraUsa.FSubSerieProfile);
    FTab.OpenList(FcdsCercevea, FTab.PreferredOrder("Cod_Mag"));
    FTab.OpenList(FcdsBandouJos, "Cod_Mag");
    FTab.OpenList(FcdsLacrimar, "Cod_Mag");
    SelProfil_CreazaTabelOtel(FcdsOtel);
    // A series may come without this file. The table then stays closed, which is why
    // ExistaSetFeronerie searches it through LocateIfOpen.
    FTab.Cache().OpenTable(FcdsListaSeturi, TableFileName(tabListaSeturi, FTab.CodSerieProfile()),
                           TFisierLipsa::InchideTabelul);
}

TOchi& TCreareCercevea::OchiS() const {
    TOchi* opening = FFereastraUsa.OchiSelectat();
    if (!opening)
        throw Exception("TCreareCercevea: no opening is selected");
    return *opening;
}

// How it opens

bool TCreareCercevea::IsDoorSeenTheDinWay() const {
    return EsteUsaDeOriceTip(FFereastraUsa) &&
           FOVEng.VarDefO().FTipVedereIntExt == wsFromInside_DoorDIN;
}

// The stored permission is fixed at construction, while the profile's own letter is read at each
// call: 'I' forbids outward opening, and 'E' forbids inward opening in the method below.
bool TCreareCercevea::DeschidereExteriorPermisa() const {
    return FDeschidereExteriorPermisa && CautaProfilIntExt(FFereastraUsa) != 'I';
}

bool TCreareCercevea::DeschidereInteriorPermisa() const {
    return !(FFereastraUsa.FCreataCaFiindCuDeschidereExterior && IsDoorSeenTheDinWay()) &&
           CautaProfilIntExt(FFereastraUsa) != 'E';
}

// Turns the wish into what is possible. With an inward wish and a profile marked 'E' it answers
// false, so the sash goes outward. If neither direction is allowed the answer means nothing, and
// PuneCerceveaua refuses the sash.
bool TCreareCercevea::swDeschidereInterior() const {
    return FswDeschidereInterior ? DeschidereInteriorPermisa() : !DeschidereExteriorPermisa();
}

void TCreareCercevea::SetswDeschidereInterior(bool value) {
    // An outward wish is kept only if the opening permits it. The profile's letter is not checked
    // here but in swDeschidereInterior.
    FswDeschidereInterior = value || !FDeschidereExteriorPermisa;
    SeteazaFiltruProfil(true);
}

void TCreareCercevea::SetModDeschidere(TModDeschidere value) {
    // Stored first, because the hardware lookup and the choice of the profile set below both read
    // it.
    FModDeschidere = value;
    const TStringList groups = GrupeFeronerieLaSeria(FOVEng, FFereastraUsa.FSerieProfile,
                                                     FFereastraUsa.FSubSerieProfile, true);
    const QString& ofWindow = FFereastraUsa.FGrupaFeronerieImplicita;
    // The window's own group stays if the series lists no groups or lists that one. With groups A
    // and B and a window that has C, A is taken.
    GrupaFeronerieChange(groups.IsEmpty() || groups.Contains(ofWindow) ? ofWindow : groups[0]);
    if (TFormaNereg* shape = OchiS().FormaNereg())
        shape->SetLaturaSelectata(DeterminaLaturaBalamale(*shape, value));
    ChooseProfileSet();
}

// Hardware

bool TCreareCercevea::LocateDefaultHardware() {
    // On success the table stays on the row found, and the callers read their columns from it. A
    // closed table counts as not found.
    TDataSet& defaults = *FTab.cdsSetariFeronerieImplicita;
    return defaults.Active() && cdsSetariFeronerieImplicita_Locate(
                                    defaults, FFereastraUsa.FSerieProfile,
                                    FFereastraUsa.FSubSerieProfile, FFeronerie_Grupa, false);
}

// Taken by value, so a caller may pass FFeronerie_Grupa itself. Only the set is cleared: without a
// default row the brand keeps its former value, and the empty set brings up the message.
void TCreareCercevea::GrupaFeronerieChange(QString grupa) {
    FFeronerie_Grupa = std::move(grupa);
    FFeronerie_Set.clear();
    if (LocateDefaultHardware()) {
        const TDataSet& defaults = *FTab.cdsSetariFeronerieImplicita;
        // The answer is the common stem of two columns: a stem "X" gives the brand from "X_M" and
        // the set from "X_T".
        const QString column = DeterminaCampDinSetariFeronerieImplicita(
            CodDeschidere_RO(FModDeschidere), FFeronerie_FU, OchiS(), EsteCerceveaActiva(),
            defaults);
        FFeronerie_Marca = CitesteCampString(defaults, column + "_M");
        FFeronerie_Set = CitesteCampString(defaults, column + "_T");
    }
    if (FFeronerie_Set.isEmpty())
        FOVEng.ShowMessage(FOVEng.RS().rsNuEsteDefinitaFeronerieImplicita);
}

bool TCreareCercevea::ExistaSetFeronerie(const QString& fu, const QString& marca,
                                         const QString& set) {
    return LocateIfOpen(FcdsListaSeturi, "Deschidere;FU;Marca;SetF",
                        {DeschidereStDrX_RO(CodDeschidere_RO(FModDeschidere)), fu, marca, set});
}

// All three fields change together or not at all, so a failed search leaves the former hardware in
// place.
bool TCreareCercevea::SeteazaFeronerieDacaExista(const QString& fu, const QString& marca,
                                                 const QString& set) {
    if (!ExistaSetFeronerie(fu, marca, set))
        return false;
    FFeronerie_FU = fu;
    FFeronerie_Marca = marca;
    FFeronerie_Set = set;
    return true;
}

// Profiles

void TCreareCercevea::SetCuloare(TCuloareSimplu value) {
    FCuloare = std::move(value);
    SeteazaFiltruProfil(true);
}

void TCreareCercevea::SeteazaFiltruProfil(bool aplicaExVizualizare) {
    ChangeQuietly(FcdsCercevea, [&] {
        Ccv_SeteazaFiltruProfil(FOVEng, {FcdsCercevea, FcdsLacrimar, FcdsBandouJos},
                                FTab.ChoiceFor(FFereastraUsa, FCuloare, FInSetariInitiale),
                                swDeschidereInterior(), aplicaExVizualizare);
    });
}

void TCreareCercevea::ChooseProfileSet() {
    // Emptied first, so a closed table or a missing default leaves it empty and the rows of the
    // lists count instead.
    FSetPrCcv.clear();
    TDataSet& sets = *FTab.cdsSeturiPrCcv;
    if (!sets.Active())
        return;
    // The filter stays on afterwards: CompleteazaSeturiPrCcv names the sets that it lets through,
    // and ProfilesOfSet searches among them. The mullion column may be empty or null in sets meant
    // for openings without one.
    sets.SetFilter("SubSerie=" + TextPentruFiltru(FFereastraUsa.FSubSerieProfile) +
                   " AND Usa=" + TextPentruFiltru(EsteTipUsa(FFereastraUsa) ? "X" : "") +
                   " AND Deschidere=" + TextPentruFiltru(CodDeschidere_RO(FModDeschidere)) +
                   (ProfilStulp(OchiS()) ? " AND Stulp='X'" : " AND (Stulp='' OR Stulp IS NULL)"));
    sets.SetFiltered(true);
    if (sets.Locate("Implicit", "X"))
        FSetPrCcv = TCurrentRow(sets).Text("Denumire");
}

TStringList TCreareCercevea::CompleteazaSeturiPrCcv() const {
    return NamesOfSets(*FTab.cdsSeturiPrCcv,
                       FOVEng.SetariOV().Read_cbxSetImpl_CuLinieVida(FFereastraUsa.FSerieProfile));
}

void TCreareCercevea::RetineProfilImplicit() {
    FTab.SaveSettings({{"CodCercevea" + ItemTypeSuffix(FFereastraUsa.FTip),
                        TCurrentRow(FcdsCercevea).Text("COD_MAG")}});
}

QString TCreareCercevea::DefaultSteel() const {
    return FTab.Setting("CodCercevea" + ItemTypeSuffix(FFereastraUsa.FTip) + "_Otel");
}

void TCreareCercevea::cdsCerceveaAfterScroll() {
    // The external handler comes last, so that it finds the drip profile and the steels already
    // settled for the new row.
    ChooseDripProfile();
    FTab.FillSteels(FcdsOtel, FcdsCercevea, FCuloare, FFereastraUsa.FTip);
    SeteazaProfilulImplicit(*FTab.cdsProfile, FcdsOtel, DefaultSteel());
    if (FcdsCerceveaAfterScroll_Extern)
        FcdsCerceveaAfterScroll_Extern();
}

void TCreareCercevea::ChooseDripProfile() {
    const TLacrimarPrescris prescribed =
        Ccv_SeteazaTabelLacrimarDupaCcv(FOVEng, FcdsLacrimar,
                                        {.Profile = *FTab.cdsProfile,
                                         .Culori = *FTab.cdsCulori,
                                         .Cercevea = &FcdsCercevea,
                                         .ProfilJos = OchiS().ProfilJos(),
                                         .CuloareBazaCcv = FCuloare.Baza,
                                         .TipFerUsa = FFereastraUsa.FTip});
    // Each move of the list overwrites this switch, including a choice made by hand. A sash that
    // prescribes no drip profile clears both switches; only a prescribed but missing one leads to
    // the message.
    FswProfilLacrimar = prescribed == TLacrimarPrescris::Gasit;
    FswLacrimarInexistent = prescribed == TLacrimarPrescris::Lipsa;
    if (!FswLacrimarInexistent)
        return;
    const TCurrentRow sash(FcdsCercevea);
    const QString codes = ListaInTextVirgula(CreeazaListaDinText(sash.Text("CodLacrimar")));
    FOVEng.ShowMessage(
        FOVEng.RS().rsNuSaPututAlegeNiciUnLacrimar + "\r\n\r\n" + sash.Text("Cod_Mag") + ", " +
        sash.Text("Varianta") + ": " +
        FormatText(FOVEng.RS().rsLacrimarulXCatCulXNuExista, {codes, sash.Text("CatCulLacrimar")}));
}
