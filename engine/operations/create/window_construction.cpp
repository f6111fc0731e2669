/*
 * Makes a window from the choices held by the creation and puts it into an order or one of its
 * panels. The input is checked first, and a refusal comes back as null with the reason in the
 * message. Then a copy of the chosen outline gets its bar records, its size and its corner joints.
 * Once that copy is handed over, the new window is completed in place, and an exception there
 * withdraws it again. The bars are read from the current rows of the frame and threshold lists,
 * and SetariInitiale must have run before.
 */
#include "engine/core/engine_base.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/items/order_items.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/copies.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/operations/create/window_creation.h"
#include "foundation/catalogue/colour_table.h"
#include "foundation/data/field_values.h"
#include "foundation/text/variants.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

namespace {

bool IsLength(double value) {
    return value > 0 && std::isfinite(value);
}

void StretchTo(TFormaNereg& shape, double width, double height) {
    const TPointD size = shape.DeterminaDimensiuni();
    if (!IsLength(size.X) || !IsLength(size.Y))
        throw Exception("The chosen outline has no width or no height");
    // Each axis has its own factor: an outline 1000 wide that must become 1200 is scaled by 1.2
    // across, whatever its height. The inner points are recomputed afterwards to match.
    Scaleaza(shape, width / size.X, height / size.Y);
    shape.CalculeazaPuncteInterioare();
}

// The threshold fits if both uprights have its code or if it has corner joints of its own: code A
// with A on the left and B on the right depends on the joints. PrepareShape must have set them
// before.
bool ThresholdJoinsFrame(const TFormaNereg& shape) {
    const TProfil& threshold = shape.LaturaPrag()->FProfil;
    return (threshold.Cod == shape.LaturaSt()->FProfil.Cod &&
            threshold.Cod == shape.LaturaDr()->FProfil.Cod) ||
           threshold.AreImbinariColt();
}

void TickDefaultOptions(TFereastraUsa& window, TDataSet& options) {
    if (!options.Active())
        return;
    for (options.First(); !options.Eof(); options.Next())
        if (CitesteCampBoolean(options, "ImplicitBifat") &&
            CitesteCampBoolean(options, "FerestreUsi"))
            window.FOptiuniSel.Add(TCurrentRow(options).Text("Cod"));
}

} // namespace

TFereastraUsa* TCreareFerUsa::CreazaFereastraUsa(TMesajCreareFerUsa& message) {
    if (!FComanda)
        throw Exception("TCreareFerUsa: SetariInitiale comes first");
    message = {};
    message.Tip = Check(message);
    if (message.Tip != mcfuNu)
        return nullptr;
    std::unique_ptr<TFormaNereg> shape = PrepareShape();
    if (!ThresholdJoinsFrame(*shape)) {
        message.Tip = mcfuTocPragIncomp;
        message.sMesaj = FOVEng.RS().rsTocPragIncomp;
        return nullptr;
    }
    // Left until the threshold is accepted, so a refusal does not change the drain and seals held
    // here.
    ChooseDrainAndSeals();

    const int position = AddToReceiver(std::move(shape));
    TFereastraUsa* window = FComanda->FereastraUsaDupaPozitie(position);
    // The window is already in the order, so a failure has to take it out before the exception
    // goes on to the caller.
    try {
        Complete(*window);
    } catch (...) {
        RetrageFereastra(*FComanda, position);
        throw;
    }
    return window;
}

// The first refusal ends the check, while a size over the bar's limit only leaves an optional
// warning. A limit below 1 counts as none.
TTipMesajCreareFerUsa TCreareFerUsa::Check(TMesajCreareFerUsa& message) const {
    const TCurrentRow frame(FToc.Profiles);
    const auto warnAbove = [&](const char* limit, double size, TTipMesajOptionalCreareFerUsa kind) {
        if (frame.Whole(limit) < 1 || size <= frame.Whole(limit))
            return;
        message.TipOptional = kind;
        message.sMesajOptional =
            FormatText(FOVEng.RS().rsValoareMaximaX, {VariantInText(frame.Real(limit))});
    };
    // The reduction counts at both ends: 100 with 50 leaves 0 and is refused. Zero is tested
    // apart, because a reduction of -10 would turn it into 20.
    if (!IsLength(FDimX - 2.0 * FCotaScazuta) || FDimX == 0)
        return mcfuX0;
    warnAbove("LatimeMax", FDimX, mocfuXMax);
    if (!IsLength(FDimY - 2.0 * FCotaScazuta) || FDimY == 0)
        return mcfuY0;
    warnAbove("InaltimeMax", FDimY, mocfuYMax);

    // The code belongs to windows placed directly in the order; for one in a panel Complete sets
    // none.
    const TCodeCheck code = FPanouSel ? TCodeCheck::Passed : CheckCode(*FComanda, message.sMesaj);
    if (code != TCodeCheck::Passed)
        return code == TCodeCheck::Empty ? mcfuCodObjVid : mcfuCodObjNonunic;
    if (FToc.Profiles.IsEmpty() || (IsDoor() && FPrag.Profiles.IsEmpty()))
        return mcfuDataSetEmpty;
    return mcfuNu;
}

std::unique_ptr<TFormaNereg> TCreareFerUsa::PrepareShape() {
    const QScopedValueRollback suppressed(FAnuleaza_TocPragAfterScroll, true);
    // Declared after the flag's guard and so destroyed before it: the list returns to its former
    // row while the handlers are still muted.
    const auto backToChoice =
        qScopeGuard([this, row = FToc.Profiles.Bookmark()] { FToc.Profiles.GotoBookmark(row); });
    std::unique_ptr<TFormaNereg> shape = CopiazaFormaNereg(ChosenShape());
    TProfilCerut wanted = WantedProfile();
    for (TLatura* side : shape->Laturi()) {
        const TProfil named = side->FProfil;
        const bool isThreshold = IsDoor() && side == shape->LaturaPrag();
        // The search also moves the frame list to this side's bar, which is where the extraction
        // below reads it.
        const bool hasItsOwn =
            FswProfileDif && !isThreshold &&
            FToc.Profiles.Locate("Cod_Mag;Varianta", {named.Cod, named.Varianta});
        wanted.Pozitie = isThreshold ? ppJos : shape->PozProfilLaturaSDSJ(side);
        side->FProfil = ExtrageProfilDinRand(isThreshold ? FPrag : FToc, wanted);
        // The steel list was not refilled for the row just found, so the side's own steel replaces
        // the one taken from that list.
        if (hasItsOwn)
            side->SeteazaCodOtelLaProfil(named.CodOtel, named.DenOtel, named.FuncDXFOtel,
                                         named.swIx);
    }
    StretchTo(*shape, FDimX - 2.0 * FCotaScazuta, FDimY - 2.0 * FCotaScazuta);
    // Comes after the loop, because ExtrageProfilDinRand clears the corner joints of each bar.
    SeteazaImbinarileLaColturi(*FTab.cdsImbinariColt, *shape, false, false);
    return shape;
}

TProfilCerut TCreareFerUsa::WantedProfile() const {
    TProfilCerut wanted{Serie(), FCuloare};
    if (FExcludePlacarea)
        return wanted;
    wanted.CuloarePlc = FPanouSel ? FPanouSel->FCuloarePlc : FComanda->FCuloarePlc;
    wanted.CuloarePlcObs = FPanouSel ? FPanouSel->FCuloarePlcObs : FComanda->FCuloarePlcObs;
    if (wanted.CuloarePlc.isEmpty() && ExistaCuloareVizibila(cdsCuloriPlc()))
        wanted.CuloarePlc = TCurrentRow(cdsCuloriPlc()).Text("CULOARE");
    return wanted;
}

TProfil TCreareFerUsa::ExtrageProfilDinRand(TBarLists& lists, const TProfilCerut& wanted) {
    TProfil profile = FTab.ProfileFrom(lists.Profiles, &lists.Steels, wanted);
    profile.ReseteazaImbColt();
    return profile;
}

void TCreareFerUsa::ChooseDrainAndSeals() {
    TDataSet& drains = *FTab.cdsScurgere;
    const bool hasDrain = CodTipScurgere.isEmpty()
                              ? LocateIfOpen(drains, "TipScurgere", {TipScurgere})
                              : LocateIfOpen(drains, "Cod", {CodTipScurgere});
    // A choice missing from the table gives way to the setting; if that is missing too, its type
    // stays and the code is left empty.
    if (!hasDrain) {
        TipScurgere = FTab.Setting("TIPSCURGERE");
        CodTipScurgere = LocateIfOpen(drains, "TipScurgere", {TipScurgere})
                             ? TCurrentRow(drains).Text("Cod")
                             : QString();
    }
    // The seals were taken from the order in SetariInitiale, so they are kept only for its series
    // and subseries.
    if (Serie() != FComanda->FSerieProfile || FSubSerie != FComanda->FSubSerieProfile) {
        TipSGToc = FTab.Setting("TIPSGTOC");
        TipSGCcv = FTab.Setting("TIPSGCCV");
    }
}

int TCreareFerUsa::AddToReceiver(std::unique_ptr<TFormaNereg> shape) {
    const TNewWindow window{.Width = shape->Width(),
                            .Height = shape->Height(),
                            .Tip = TipFerUsaStringRO(),
                            .NrBucati = FNrBuc,
                            .SerieProfile = Serie(),
                            .SubSerieProfile = FSubSerie,
                            .Culoare = FCuloare,
                            .TipSGToc = TipSGToc,
                            .TipSGCcv = TipSGCcv,
                            .CodTipScurgere = CodTipScurgere,
                            .TipScurgere = TipScurgere,
                            .GrupaFero = FGrupaFer,
                            .CuloareFero = sCuloareFeronerie,
                            .Termopan = FTermopan};
    if (!FPanouSel)
        return AdaugaFerUsa(*FComanda, window, std::move(shape), FExcludePlacarea);
    // The window is added to the panel selected in the order, so that selection has to match the
    // receiver first.
    if (FComanda->PanouSelectat() != FPanouSel)
        FComanda->SetPozPanouSel(FPanouSel->FPozitie);
    return AdaugaFerUsaLaPanouSelectat(*FComanda, window, std::move(shape), FExcludePlacarea);
}

void TCreareFerUsa::Complete(TFereastraUsa& window) {
    if (FPanouSel) {
        window.SetAmplasare(FPanouSel->FAmplasare);
    } else {
        window.SetAmplasare(FDestinatie);
        window.SetCodObj(FCodificare);
        window.SetTipMontaj(FTipMontaj);
    }
    GiveMarkups(window, *FComanda);
    window.SetPermiteImbTehnoHFL(FPermiteImbTehnoHFL);
    window.SetTipInversareTocIntExt(FTipInversareTocIntExt);
    window.FCreataCaFiindCuDeschidereExterior = FDeschidereExterior;
    FOVEng.CompleteazaTDateCreare(window.FDateCreare);
    TickDefaultOptions(window, *FTab.cdsOptiuniSel);
    AjusteazaDupaCreareaCompleta(window);
}
