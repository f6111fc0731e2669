/*
 * Lets a host read and change the mullion selected in a window, and the length of a coupling
 * profile. Binding a window takes over the mullion's base colour, fills the list of profiles that
 * fit, and places the list of steels on the mullion's own. The steels depend on the current row of
 * the profile list, so a move there refills them. A change of profile is read from the current
 * rows of both lists, which must therefore be placed first. Where a write makes the engine rebuild
 * the window, the facade binds itself to the result through SetFerUsa.
 */
#include "engine/editing/properties/mullion_properties.h"

#include "engine/core/engine_base.h"
#include "engine/design/layout/couplings.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/parts/positions.h"
#include "engine/design/parts/selection.h"
#include "engine/design/sizes/arches.h"
#include "engine/editing/host_hooks.h"
#include "engine/functions/profiles/profile_lists.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/coupling_profile.h"
#include "engine/model/panel.h"
#include "engine/operations/change/size/direct_edits.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/translation/design_data.h"

#include <QScopeGuard>

namespace {

// Refers to the profile inside the window's own data, so a write to it changes the design at once.
// The selection must be valid, as the divided opening isn't checked for null.
TProfil& SelectedMullionProfile(const TFereastraUsa& window) {
    return *OchiParinteBandouSelectat(window)->PProfilBandou(
        window.FSelection.BandouSelectat.IndexBandou);
}

} // namespace

TFereastraUsa* BendSelectedMullion(TFereastraUsa& window, double height) {
    TImpartLat* line = ImpLatSelectatSauGrupa(window);
    if (!line)
        return nullptr;
    // The copy is taken before the arch is written, so a failed rebuild or an exception gives the
    // line its old shape back. Success dismisses the guard.
    auto putBack = qScopeGuard([line, before = *line] { *line = before; });
    SetBoltaBandouSelectat(window, height);
    TFereastraUsa* rebuilt = ModificaFormaNeregDirect(window, {});
    if (rebuilt)
        putBack.dismiss();
    return rebuilt;
}

TProprietatiBandou::TProprietatiBandou(TOVEngineBase& engine) : TFacade(engine) {
    SelProfil_CreazaTabelOtel(FcdsOtel);
    // Moving to another profile must refill the steels, which would otherwise belong to the
    // previous row.
    FcdsBandou.AfterScroll = [this](TDataSet&) { RefaceTabelOtel(); };
}

bool TProprietatiBandou::BandouSelectatValid() const {
    return FFerUsa && ::BandouSelectatValid(*FFerUsa);
}

const TProfil& TProprietatiBandou::Profil() const {
    return ProfilBandouSelectat(Bound(FFerUsa));
}

void TProprietatiBandou::SetFerUsa(TFereastraUsa* window) {
    // A window without a selected mullion is stored as null, so the later code can treat both
    // cases alike.
    FFerUsa = window && ::BandouSelectatValid(*window) ? window : nullptr;
    if (!FFerUsa)
        return;
    FCuloare = Profil().CulBaza.Culoare;
    RefaceTabeleBandou();
    // Comes after the lists are rebuilt, as that refills the steels. ApplyCurrentProfile reads the
    // current steel row, so this is what keeps the mullion's steel when just its profile changes.
    FcdsOtel.Locate("Cod_Mag", Profil().CodOtel);
}

TCuloareSimplu TProprietatiBandou::WantedColour() const {
    TCuloareSimplu colour = FFerUsa->FCuloare;
    colour.Baza = FCuloare;
    return colour;
}

// The lists

bool TProprietatiBandou::ExcludesFrenchMullions() const {
    // Between two glazed openings the outer profiles decide: one of the stulp type on either far
    // side rules out a further one here. In other cases the type is offered just when the mullion
    // already has it.
    const TOchi* first = OchiStBandouSelectat(*FFerUsa);
    const TOchi* second = OchiDrBandouSelectat(*FFerUsa);
    if (first && second && EOchiCuGeam(*first) && EOchiCuGeam(*second))
        return RO_ProfilStulp(first->ProfilSt().TipProfil) ||
               RO_ProfilStulp(second->ProfilDr().TipProfil);
    return !RO_ProfilStulp(Profil().TipProfil);
}

void TProprietatiBandou::RefaceTabeleBandou() {
    TSeriesTables& tables = Tab();
    // The series has to be open and its sub-series settings located before the list is opened and
    // filtered from them.
    tables.DeschideTabeleSerie(FFerUsa->FSerieProfile);
    tables.LocateSettings(FFerUsa->FSubSerieProfile);
    tables.OpenList(FcdsBandou, "Cod_Mag");
    const TOchi& divided = *OchiParinteBandouSelectat(*FFerUsa);
    Impartire_SeteazaFiltruProfil(FOVEng, FcdsBandou, FcdsOtel,
                                  tables.ChoiceFor(*FFerUsa, WantedColour(), true),
                                  {.OchiInToc = divided.EOchiInToc(),
                                   .swFaraStulp = ExcludesFrenchMullions(),
                                   .TipPrOchi = divided.ProfilSus().TipProfil},
                                  TTipPrImplicitImpartire::Bandou);
    if (!FcdsBandou.Locate("Cod_Mag;Varianta", {Profil().Cod, Profil().Varianta}))
        FcdsBandou.Locate("Cod_Mag", Profil().Cod); // as it comes in another colour
    // Filled explicitly, so that the steels fit the new list even if neither search moved its row.
    RefaceTabelOtel();
}

void TProprietatiBandou::RefaceTabelOtel() {
    // The scroll handler can call this while no mullion is bound, and Profil() would then raise.
    if (BandouSelectatValid())
        Tab().FillSteels(FcdsOtel, FcdsBandou, Profil().GetCulori(), FFerUsa->FTip);
}

QStringList TProprietatiBandou::CompleteazaListaProfile() {
    QStringList lines;
    if (!BandouSelectatValid())
        return lines;
    TClientDataSet profiles;
    // The clone has a position of its own. Walking through FcdsBandou itself would scroll it,
    // refill the steels and lose the one that was picked.
    profiles.CloneCursor(FcdsBandou);
    const TCurrentRow row(profiles);
    for (profiles.First(); !profiles.Eof(); profiles.Next())
        lines += row.Text("Cod_Mag") + ", " +
                 FOVEng.TradDate().TraduceBazaDeDate(ttTabelProfile, row.Text("Denumire"));
    return lines;
}

// Its profile

void TProprietatiBandou::SetProfil(QString cod, QString varianta) {
    if (!BandouSelectatValid() || FcdsBandou.IsEmpty())
        return;
    const TCurrentRow row(FcdsBandou); // a move would drop the steel that was picked
    if ((row.Text("Cod_Mag") == cod && row.Text("Varianta") == varianta) ||
        FcdsBandou.Locate("Cod_Mag;Varianta", {cod, varianta}))
        ApplyCurrentProfile();
}

void TProprietatiBandou::SetProfilDupaIndex(int index) {
    // The index counts from 0 and record numbers from 1: with three rows, 0 to 2 are accepted and
    // become records 1 to 3.
    if (!BandouSelectatValid() || index < 0 || index >= FcdsBandou.RecordCount())
        return;
    // Skipped for the row that is current already, so that no scroll replaces the picked steel.
    if (index != IndexProfilSelectat())
        FcdsBandou.SetRecNo(index + 1);
    ApplyCurrentProfile();
}

void TProprietatiBandou::SetCuloare(const QString& value) {
    if (!BandouSelectatValid() || !LocateColour(cdsCulori(), value))
        return;
    // Set before the lists are rebuilt, because their filter takes the base colour from here
    // through WantedColour.
    FCuloare = value;
    RefaceTabeleBandou();
    FcdsOtel.Locate("Cod_Mag", Profil().CodOtel);
    // With no profile in that colour, binding the same window again brings back the mullion's real
    // colour and its lists.
    if (FcdsBandou.IsEmpty())
        SetFerUsa(FFerUsa);
    else
        ApplyCurrentProfile();
}

// Writes the current profile and steel into the mullion and rebuilds the window. The selection and
// the number of the divided opening are kept as values, since the rebuilt window may be another
// object.
void TProprietatiBandou::ApplyCurrentProfile() {
    TFereastraUsa& window = *FFerUsa;
    const TBandouSelectat selected = window.FSelection.BandouSelectat;
    const int divided = OchiParinteBandouSelectat(window)->FNrOchi;
    TProfil& profile = SelectedMullionProfile(window);

    TStringTreeNode messages("-");
    TFereastraUsa* rebuilt = nullptr;
    {
        // Captures rebuilt by reference, so it sees the outcome when the block ends. The block
        // must end before SetFerUsa, which reads the profile and has to find the restored one
        // after a failure.
        const auto putBack = qScopeGuard([&, before = profile] {
            if (!rebuilt)
                profile = before;
        });
        ExtrageProfilDinTabel(
            FOVEng, profile, Tab().ForProfile(FcdsBandou, &FcdsOtel),
            {window.FSerieProfile, WantedColour(), window.FCuloarePlc, window.FCuloarePlcObs},
            {.Nod = &messages});
        rebuilt = RebuildForProfile(window, messages);
    }
    if (rebuilt) {
        // The opening is found again by its number, and the indexes of opening and frame are taken
        // from the rebuilt window. The index of the mullion within its opening stays the same.
        const TOchi* opening = rebuilt->OchiDupaNr(divided);
        SetBandouSelectat(*rebuilt,
                          {rebuilt->IndexOchi(opening), selected.IndexBandou,
                           rebuilt->IndexRama(opening ? opening->RamaInCareEste() : nullptr)});
    }
    // Binds after a failure too, which sets the colour and both lists back to the profile that
    // stayed.
    SetFerUsa(rebuilt ? rebuilt : &window);
}

void TProprietatiBandou::SetOtel(const QString& cod, const QString& functieDXF) {
    if (!BandouSelectatValid() || !FFerUsa->FormaNereg())
        return;
    TProfil& profile = SelectedMullionProfile(*FFerUsa);
    profile.CodOtel = cod;
    profile.FuncDXFOtel = functieDXF;
    // The name comes from the list of steels; a code that isn't in it is stored with an empty
    // name. Nothing is rebuilt here, so the window stays bound and is just marked as changed.
    profile.DenOtel =
        FcdsOtel.Locate("Cod_Mag", cod) ? TCurrentRow(FcdsOtel).Text("Denumire") : QString();
    FFerUsa->MarkChanged();
}

// Its line

double TProprietatiBandou::UnghiAbsolut() const {
    return UnghiAbsolutBandouSelectat(Bound(FFerUsa));
}

void TProprietatiBandou::SetUnghiAbsolut(double value) {
    // Without a rebuilt window the binding stays as it is.
    if (BandouSelectatValid() && FFerUsa->FormaNereg())
        if (TFereastraUsa* rebuilt =
                ModificaValoareBandouSelNereg(*FFerUsa, float(value), tcbsUnghi))
            SetFerUsa(rebuilt);
}

double TProprietatiBandou::HBolta() const {
    return DirBoltaBandouSelectat(Bound(FFerUsa)) * BoltaBandouSelectat(*FFerUsa);
}

void TProprietatiBandou::SetHBolta(double value) {
    if (BandouSelectatValid())
        if (TFereastraUsa* rebuilt = BendSelectedMullion(*FFerUsa, value))
            SetFerUsa(rebuilt);
}

// A coupling profile

double TProprietatiPrLeg::Length() const {
    return PrLeg().FLungime;
}

void TProprietatiPrLeg::SetLength(double value) {
    TProfilLegatura& coupling = PrLeg();
    const TProfil& profile = coupling.FProfil;
    TBazaDateCDS& tables = coupling.FParintePanou->FOVEng.TabConsDeb();
    // The limits are looked up in the profile's own series, whichever one was open before.
    tables.SeteazaSerie(profile.Serie, {tabProfile});
    // A diagonal coupling has no limit to compare with, as the catalogue gives one for width and
    // one for height. A profile that isn't found goes unchecked too.
    if (coupling.FPozitie != ppDIAGONAL &&
        LocateIfOpen(*tables.cdsProfile, "Cod_Mag;Varianta", {profile.Cod, profile.Varianta})) {
        const double longest =
            TCurrentRow(*tables.cdsProfile)
                .Real(coupling.FPozitie == ppORIZONTAL ? "LatimeMax" : "InaltimeMax");
        // A limit of 0 means none. With an InaltimeMax of 2500, a coupling that isn't horizontal
        // takes 2500, while 2600 leaves its length as it was.
        if (longest > 0 && value > longest)
            return;
    }
    SetLungime(coupling, value);
}
