/*
 * Prepares a new panel for an order, and the profiles that couple windows within a panel. For the
 * panel, a series brings a sub-series, and this brings filling, mounting and colour, so a choice
 * made earlier in that chain overwrites the later ones; CreazaPanou then checks the code and adds
 * the panel. For a coupling, Initializeaza must come first, as it ties the object to a panel.
 * Colour, length and direction then narrow the list of profiles, and CreazaProfil builds from the
 * rows current in the lists.
 */
#include "engine/operations/create/panel_creation.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/sizes/item_sizes.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/series.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_filters.h"
#include "foundation/numbers/rounding.h"
#include "foundation/sql/text.h"

TCrearePanou::TCrearePanou(TComandaCFU& order) : TItemCreation(order.FOVEng, {}), FComanda(order) {
    // The order of the calls matters: SetSerie and SetSubSerie fill mounting, filling and colour
    // from the settings, so the order's own values have to follow them.
    SetSerie(order.FSerieProfile);
    SetSubSerie(order.FSubSerieProfile);
    SetCuloare(order.FCuloare);
    FTipMontaj = order.FTipMontaj;
    SetDenTermopan(order.FTermopanImplicit.Denumire); // for the names of its layers
    // Replaces what the catalogue gave by the order's own record, which may differ from it; the
    // layer names found just before stay.
    FTermopan = order.FTermopanImplicit;
    FCuloriAcceptate.clear();
}

void TCrearePanou::SetSerie(const QString& value) {
    OpenSeries(value);
    const TStringList offered = SubSeriiLaSeria(FOVEng, value, {.ExVizualizare = true});
    if (offered.IsEmpty())
        return;
    // The default sub-series counts only if the series still offers it; otherwise the first one
    // offered is taken. With none offered the previous sub-series stays.
    const QString preferred = SubSerieImplicita();
    SetSubSerie(offered.Contains(preferred) ? preferred : offered[0]);
}

void TCrearePanou::SetSubSerie(QString value) {
    FSubSerie = std::move(value);
    // Has to come first: the settings below are read from the row it finds. The foils in turn are
    // read before the colour is tried, because TakeValidColour checks against them.
    FTab.LocateSettings(FSubSerie);
    SetDenTermopan(FTab.Setting("DenumireTermopan"));
    FTipMontaj = FTab.Setting("TIPMONTAJ");
    FCuloriAcceptate = FTab.Setting("CuloriAcceptate");
    ReadAcceptedFoils();
    KeepColourOrTakeDefault();
}

TPanou* TCrearePanou::CreazaPanou(TMesajCrearePanou& message) {
    message = {};
    // Checked before anything is added, so a refused code leaves the order unchanged and only
    // `message` tells why.
    if (const TCodeCheck code = CheckCode(FComanda, message.sMesaj); code != TCodeCheck::Passed) {
        message.Tip = code == TCodeCheck::Empty ? TTipMesajCrearePanou::mcfuCodObjVid
                                                : TTipMesajCrearePanou::mcfuCodObjNonunic;
        return nullptr;
    }
    const int position = AdaugaPanou(FComanda, TNewPanel{.NrBucati = FNrBuc,
                                                         .SerieProfile = Serie(),
                                                         .SubSerieProfile = FSubSerie,
                                                         .Culoare = FCuloare,
                                                         .Destinatie = FDestinatie,
                                                         .TipMontaj = FTipMontaj,
                                                         .Termopan = FTermopan});
    TPanou* panel = FComanda.PanouDupaPozitie(position);
    panel->SetCodObj(FCodificare);
    FOVEng.CompleteazaTDateCreare(panel->FDateCreare);
    // Needs the panel's series, which it compares with the order's, so it follows the adding.
    GiveMarkups(*panel, FComanda);
    return panel;
}

// Coupling profiles

TCreareProfilLeg::TCreareProfilLeg(TOVEngineBase& engine) : FOVEng(engine), FTab(engine) {
    SelProfil_CreazaTabelOtel(FcdsOtel);
    // The steels are filled before the caller's callback runs, so that it already finds those of
    // the new profile.
    FcdsProfilLeg.AfterScroll = [this](TDataSet&) {
        FTab.FillSteels(FcdsOtel, FcdsProfilLeg, FCuloare, {});
        if (FcdsProfilLegAfterScroll_Extern)
            FcdsProfilLegAfterScroll_Extern();
    };
}

void TCreareProfilLeg::Initializeaza(TPanou& panel, TPozitieProfil pozitie) {
    FPanou = &panel;
    FPozitie = pozitie;
    const TFereastraUsa* selected = panel.FereastraUsaSelectata();
    // -1 stands for no selected window; CreazaProfil then makes a coupling that belongs to none.
    FPozFerSel = selected ? selected->FPozitie : -1;
    // A level coupling is as long as the window is wide, an upright one as long as it is high. For
    // a diagonal one, or without a window, the length set before stays.
    if (selected && pozitie != ppDIAGONAL)
        FLungime = pozitie == ppORIZONTAL ? selected->TotalWidth() : selected->TotalHeight();
    SetSerie(panel.FSerieProfile);
    FSubSerie = panel.FSubSerieProfile;
    SetCuloare(panel.FCuloare);
    FcdsProfilLeg.Locate("COD_MAG", FTab.Setting("CodImbinare"));
}

void TCreareProfilLeg::SetSerie(const QString& value) {
    FTab.DeschideTabeleSerie(value);
    FTab.OpenList(FcdsProfilLeg, "Denumire");
    // Without settings for the sub-series the accepted codes and the colour stay as they were, and
    // only the filter is applied.
    if (!FTab.LocateSettings(FSubSerie))
        return AplicaFiltruProfilLeg();
    FCoduriProfileAcceptate = FTab.Setting("CoduriProfileAcceptate").trimmed();
    FCuloriAcceptate = FTab.Setting("CuloriAcceptate").trimmed();
    TCuloareSimplu colour = FCuloare;
    // Only a base colour that the series lacks is replaced; the foils are passed on as they are.
    if (!cdsCulori().Locate("Culoare", colour.Baza))
        colour.Baza = FTab.Setting("CULOARE");
    SetCuloare(colour);
}

void TCreareProfilLeg::SetCuloare(TCuloareSimplu value) {
    FCuloare = std::move(value);
    // Profiles without a colour category suit every colour, so they stay in the list beside those
    // of the colour's own category.
    FFiltruCuloare = "(CATEGORIECULOARE = " + TextPentruFiltru(FTab.CategoryOf(FCuloare.Baza)) +
                     " or CATEGORIECULOARE='')";
    AplicaFiltruProfilLeg();
    SeteazaProfilulImplicit(*FTab.cdsProfile, FcdsProfilLeg, FTab.Setting("CodImbinare"));
}

void TCreareProfilLeg::SetLungime(double value) {
    // An unchanged length needs no new filter, and before a series is opened there is no list to
    // filter.
    if (std::exchange(FLungime, value) != value && FcdsProfilLeg.Active())
        AplicaFiltruProfilLeg();
}

void TCreareProfilLeg::AplicaFiltruProfilLeg() {
    // Noted before the filter is set, since filtering can move the current rows.
    const QString code = TCurrentRow(FcdsProfilLeg).Text("Cod_Mag");
    const QString variant = TCurrentRow(FcdsProfilLeg).Text("Varianta");
    const QString steel = TCurrentRow(FcdsOtel).Text("Cod_Mag");

    QString filter = FiltruProfileImbinare();
    AdaugaConditieAND(filter, FFiltruCuloare);
    AdaugaConditieAND(filter, FOVEng.SetariOV().FiltruZoneOfertare());
    // No limit is given by 0 or NULL. For a length of 2400 a profile with a limit of 2000 drops
    // out and one with 2400 stays. Everything but a level coupling is measured by InaltimeMax.
    AdaugaConditieAND(filter, QString("(%1 = 0) OR (%1 IS NULL) OR (%1 >= %2)")
                                  .arg(FPozitie == ppORIZONTAL ? "LatimeMax" : "InaltimeMax")
                                  .arg(ClampedInt(FLungime)));
    ChangeQuietly(FcdsProfilLeg, [&] {
        FcdsProfilLeg.SetFilter(filter);
        KeepAcceptedProfiles(FcdsProfilLeg, FCoduriProfileAcceptate);
        // The same variant is looked for first; if the new filter has dropped it, another one of
        // the same code will do.
        if (!FcdsProfilLeg.Locate("Cod_Mag;Varianta", {code, variant}))
            FcdsProfilLeg.Locate("Cod_Mag", code);
    });
    // Comes last, because the list of steels depends on the profile found above.
    if (!steel.isEmpty())
        FcdsOtel.Locate("Cod_Mag", steel);
}

void TCreareProfilLeg::RetineProfilImplicit() {
    // Writes the same setting from which SetCuloare and Initializeaza take the default coupling.
    FTab.SaveSettings({{"CodImbinare", TCurrentRow(FcdsProfilLeg).Text("COD_MAG")}});
}

TProfilLegatura* TCreareProfilLeg::CreazaProfil() {
    // The comparison is negated so that a NaN length is refused like zero or a negative one.
    if (!FPanou || FcdsProfilLeg.IsEmpty() || !(FLungime > 0))
        return nullptr;
    const TProfil profile = FTab.ProfileFrom(
        FcdsProfilLeg, &FcdsOtel, {Serie(), FCuloare, FPanou->FCuloarePlc, FPanou->FCuloarePlcObs});
    // The window was remembered by its position, while the coupling wants its index in the panel.
    // The position may no longer exist, and a negative index becomes no window at all.
    const int madeFor = FPanou->IndexFereastraDupaPozitie(FPozFerSel);
    TProfilLegatura* coupling = AdaugaProfilLegatura(
        *FPanou, FLungime, FPozitie, profile, madeFor < 0 ? std::nullopt : std::optional(madeFor));
    coupling->SetLivrarePeFer(TCurrentRow(FcdsProfilLeg).IsMarked("LivrarePeFer"));
    // Done after the coupling is made, because its own height or width is what the window loses.
    if (FScadeDinFerUsaSel)
        ShortenSelectedWindow(*coupling);
    return coupling;
}

void TCreareProfilLeg::ShortenSelectedWindow(const TProfilLegatura& coupling) {
    const TFereastraUsa* window = FPanou->FereastraUsaDupaPozitie(FPozFerSel);
    // The window gives way so that the two together keep its former size: 1400 high with a
    // coupling of 60 becomes 1340. A diagonal coupling changes nothing.
    if (window && FPozitie == ppORIZONTAL)
        SetTotalHeightFerUsaPoz(*FPanou, FPozFerSel, window->TotalHeight() - coupling.Height());
    else if (window && FPozitie == ppVERTICAL)
        SetTotalWidthFerUsaPoz(*FPanou, FPozFerSel, window->TotalWidth() - coupling.Width());
}
