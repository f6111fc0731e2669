/*
 * Reads and changes the glass of one opening, and the drip profile and handle height of the sash
 * around it. Binding an opening selects its window's series and fills a list of drip profiles. The
 * host moves in that list, and SetLacrimar then applies the current row, so the list has to be
 * filled for the bound opening first.
 */
#include "engine/editing/properties/opening_properties.h"

#include "engine/core/engine_base.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/functions/tables.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/design_data.h"

TProprietatiOchi::TProprietatiOchi(TOVEngineBase& engine) : TFacade(engine) {
    using enum TFieldKind;
    FcdsLacrimare.FieldDefs() = {
        {"Cod", WideString, 30}, {"Denumire", WideString, 60}, {"Varianta", WideString, 50}};
    // The list is just something to choose from, so no log of its changes is kept.
    FcdsLacrimare.SetLogChanges(false);
    FcdsLacrimare.CreateDataSet();
}

void TProprietatiOchi::SetOchi(TOchi* opening) {
    FOchi = opening;
    if (!opening)
        return;
    UseSeries(opening->FParinteFereastraUsa->FSerieProfile);
    RefaceListaLacrimare();
}

// An opening that has a ccv itself is its own answer. Otherwise the opening that holds the
// surrounding frame is taken, provided it has a hardware set.
TOchi* TProprietatiOchi::OchiFERO() const {
    if (!FOchi || FOchi->EOchiCuCcv())
        return FOchi;
    const TRama* around = FOchi->RamaInCareEste();
    TOchi* holder = around ? around->FParinteOchi : nullptr;
    return holder && holder->FcdsSetFer ? holder : FOchi;
}

void TProprietatiOchi::SetDenTermopan(const QString& value) {
    const std::optional<TTermopan> glass = GlassNamed(value);
    if (!glass) {
        SchimbaSimpluTermopan(Ochi(), {});
        return;
    }
    const std::vector<TTermopan> present = ListaTermopaneDimPeste0mm(Ochi(), tctToate);
    // With fewer than two kinds of glass present there is nothing to ask. With two or more, the
    // question names the last one as the example.
    SchimbaTermopan(Ochi(), *glass,
                    present.size() < 2 ? QString()
                                       : AskWhichGlass(present.back().Denumire, DenTermopan()));
}

void TProprietatiOchi::AddDripRow(const QString& code, const QString& variant,
                                  const QString& name) {
    FcdsLacrimare.Append();
    FcdsLacrimare.FieldByName("Cod").SetValue(code);
    FcdsLacrimare.FieldByName("Varianta").SetValue(variant);
    FcdsLacrimare.FieldByName("Denumire").SetValue(name);
    FcdsLacrimare.Post();
}

void TProprietatiOchi::RefaceListaLacrimare() {
    FcdsLacrimare.EmptyDataSet();
    // Added before the checks below, so "none" can be chosen even when no catalogue is open.
    AddDripRow({}, {}, {});
    const TRama* sash = FOchi->FParinteRama;
    if (!sash || !sash->FParinteOchi || !FOVEng.BazaDateDisponibila() ||
        !Tab().cdsProfile->Active())
        return;

    TClientDataSet dripBars;
    ListDripBarsFor(*sash, Tab(), dripBars);
    const TCurrentRow row(dripBars);
    for (dripBars.First(); !dripBars.Eof(); dripBars.Next())
        AddDripRow(row.Text("Cod_Mag"), row.Text("Varianta"),
                   FOVEng.TradDate().TraduceBazaDeDate(ttTabelProfile, row.Text("Denumire")));
    // Appending leaves the cursor on the last row. It has to go to the sash's present profile, or
    // to the empty first row if that one no longer fits.
    if (!FcdsLacrimare.Locate("Cod;Varianta",
                              {sash->FProfilLacrimar.Cod, sash->FProfilLacrimar.Varianta}))
        FcdsLacrimare.First();
}

void TProprietatiOchi::SetLacrimar() {
    TRama* sash = Ochi().FParinteRama;
    if (!sash)
        return;
    const TCurrentRow chosen(FcdsLacrimare);
    // The row without a code takes the drip profile away. For another row the catalogue record is
    // located again, because the list holds too few fields to build a profile from.
    if (!chosen.IsMarked("Cod"))
        SetProfilLacrimar(*sash, {});
    else if (LocateIfOpen(*Tab().cdsProfile, "Cod_Mag;Varianta",
                          {chosen.Text("Cod"), chosen.Text("Varianta")}))
        SetProfilLacrimar(*sash, DripBarFrom(*sash, Tab(), *Tab().cdsProfile));
}

int TProprietatiOchi::HManerCcvInCareEste() const {
    const TRama* around = Ochi().RamaInCareEste();
    return around ? ClampedInt(InaltimeManer(*around, cmDeJos)) : 0;
}

void TProprietatiOchi::SetHManerCcvInCareEste(int value) {
    if (TRama* around = Ochi().RamaInCareEste())
        SeteazaInaltimeManerInSet(*around, value, cmDeJos);
}
