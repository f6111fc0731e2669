#include "engine/rules/script-library/func_script_val.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/model/opening.h"
#include "engine/model/order.h"
#include "engine/model/side.h"
#include "engine/records/side_profile.h"

namespace {

/// The opening that holds the sash whose root this one is.
TOVSquare* HolderOfSash(const TOVSquare* opening) {
    const TOVFrame* frame = opening ? opening->ParentFrame() : nullptr;
    return frame ? frame->ParentSquare() : nullptr;
}

template <class TCallback, class... TArguments>
QString SteelCodeAt(int index, TArrayOfTCodOtelDXF& list, TCallback& fill,
                    TArguments... arguments) {
    // The callback runs rules, which may come back here.
    if (const TCallback pending = std::exchange(fill, {})) {
        list.clear();
        list = pending(arguments...);
    }
    return index >= 0 && index < std::ssize(list) ? list[size_t(index)].Cod : QString();
}

bool IsArch(const TOVSide* side) {
    return side && side->AreBolta();
}

} // namespace

TOVSquare* OpeningWithSash(TOVSquare* opening) {
    if (TOVSquare* holder = HolderOfSash(opening))
        return holder;
    return opening && opening->Frame() ? opening : nullptr;
}

void TFuncScriptVal::Reset() {
    const TLastingScriptValues lasting = *this;
    *this = {};
    static_cast<TLastingScriptValues&>(*this) = lasting;
}

void TFuncScriptVal::SetPanou(TOVPanel* panel) {
    FPanou = panel;
    if (panel)
        FCom = panel->ParinteComanda();
}

void TFuncScriptVal::SetFerUsa(TOVWindowDoor* window) {
    FFerUsa = window;
    if (window)
        FCom = window->ParinteComanda();
}

void TFuncScriptVal::SetOchi(TOVSquare* opening) {
    FOchi = opening;
    if (!opening)
        return;
    SetFerUsa(opening->ParentWindow());
    SquareRemark = opening->FObsOchi;
}

void TFuncScriptVal::SetAccesorii(TCustomAccesorii* accessories) {
    FAccesorii = accessories;
    if (accessories)
        FCom = accessories->CustomComanda();
}

QString TFuncScriptVal::PrPositionFomStr(TPozitieProfilSDSJ position) {
    switch (position) {
    case ppSus:
        return "U";
    case ppJos:
        return "D";
    case ppSt:
        return "L";
    case ppDr:
        return "R";
    default:
        return {};
    }
}

QString TFuncScriptVal::OpeningTypeList() const {
    return FLatura ? FLatura->OpeningTypeList() : QString();
}

double TFuncScriptVal::PrLength_Int() const {
    return FLatura ? FLatura->Length_Int() : 0;
}

double TFuncScriptVal::PrArchRadius() const {
    return FLatura ? FLatura->RazaCerc() : 0;
}

double TFuncScriptVal::BasePrTotalDim() const {
    const TProfil* profile = FIndexBnd >= 0 ? (FOchi ? FOchi->PProfilBandou(FIndexBnd) : nullptr)
                             : FPrSupLat    ? &FPrSupLat->FProfil
                             : FLatura      ? FLatura->PProfil()
                                            : nullptr;
    return profile ? profile->C_Total : 0;
}

bool TFuncScriptVal::PrWithMullionOnIt() const {
    if (FIndexBnd >= 0)
        return FOchi && FOchi->AreBandouPeBandoul(FIndexBnd);
    return !FPrSupLat && FLatura && FLatura->AreBandouPeEa();
}

bool TFuncScriptVal::End1OnArch() const {
    if (FIndexBnd >= 0)
        return FOchi && FOchi->Capat1BandouPeBolta(FIndexBnd);
    return !FPrSupLat && FLatura && IsArch(FLatura->LeftSide());
}

bool TFuncScriptVal::End2OnArch() const {
    if (FIndexBnd >= 0)
        return FOchi && FOchi->Capat2BandouPeBolta(FIndexBnd);
    return !FPrSupLat && FLatura && IsArch(FLatura->RightSide());
}

QVariant TFuncScriptVal::PrAllMullionPositions() const {
    if (!FFerUsa || !FLatura)
        return {};
    const std::vector<double> positions =
        FFerUsa->GetMullionPositions(FLatura, {TProfileListaPrinderi::Bandou}, true);
    return QVariantList(positions.begin(), positions.end());
}

const TLegT& TFuncScriptVal::Position(int index) const {
    if (index < 0 || index >= std::ssize(FLegT1))
        throw Exception(QString("Index out of range: %1").arg(index));
    return FLegT1[size_t(index)];
}

TOVSide* TFuncScriptVal::FrameSide() const {
    const TOVSquare* holder = HolderOfSash(FOchi ? FOchi : FFerUsa ? FFerUsa->Squares(0) : nullptr);
    if (!holder)
        return nullptr;
    TOVSide* beneath = FLatura ? FLatura->GetLTocPeCareSta() : nullptr;
    return beneath ? beneath : holder->Side(FPozitie);
}

QString TFuncScriptVal::LeftFrameCode() const {
    const TOVSide* side = FrameSide();
    return side && side->LeftSide() ? side->LeftSide()->Profile().Cod : QString();
}

int TFuncScriptVal::LeftFrameType() const {
    const TOVSide* side = FrameSide();
    return side && side->LeftSide() ? int(side->LeftSide()->ProfileType()) : 0;
}

QString TFuncScriptVal::SashSteelCode(int index) {
    return SteelCodeAt(index, FListaOtelCcv, ProcListaOtelCcv, TPozitieProfilSDSJ(PrPosition));
}

QString TFuncScriptVal::FrameSteelCode(int index) {
    return SteelCodeAt(index, FListaOtelToc, ProcListaOtelToc, TPozitieProfilSDSJ(PrPosition));
}

QString TFuncScriptVal::SteelCode(int index) {
    return SteelCodeAt(index, FListaOtelLatura, ProcListaOtelLatura);
}

bool TFuncScriptVal::InSash() const {
    const TOVFrame* frame = FOchi ? FOchi->BaseParentFrame() : nullptr;
    return frame && frame->ParentSquare();
}

TOVFrame* TFuncScriptVal::HandleFrame() const {
    return !FOchi ? nullptr : FOchi->Frame() ? FOchi->Frame() : FOchi->BaseParentFrame();
}

QString TFuncScriptVal::ActiveHandlesCodes() const {
    return HandleFrame() ? HandleFrame()->CoduriManereCcvActiva() : QString();
}

QString TFuncScriptVal::ActiveHandlesNames() const {
    return HandleFrame() ? HandleFrame()->DenumiriManereCcvActiva() : QString();
}

bool TFuncScriptVal::MullionTooCloseToTheHandle() const {
    if (FOchi && FOchi->Frame())
        return FOchi->Frame()->FMullionTooCloseToTheHandle;
    return HolderOfSash(FOchi) && FOchi->ParentFrame()->FMullionTooCloseToTheHandle;
}

QString TFuncScriptVal::OpeningMark() const {
    const TOVSquare* holder = OpeningWithSash(FOchi);
    return holder ? holder->OpeningMark() : QString();
}

double TFuncScriptVal::SashWeight() const {
    const int pieces = FFerUsa ? FFerUsa->NrBucatiTotal() : 0;
    return pieces != 0 && FOchi && FOchi->Frame()
               ? FOchi->Frame()->TotalWeight_ConsumElmPart() / pieces
               : 0;
}

double TFuncScriptVal::HardwareItemQty(const QString& itemCode) const {
    const TOVSquare* holder = OpeningWithSash(FOchi);
    return holder ? holder->CantitateArtFeroInSet(itemCode) : 0;
}

TPozitieProfilSDSJ TFuncScriptVal::CallerSideIn(const TOVSquare& opening) const {
    const TOVSide* side = FLatura    ? FLatura
                          : FPProfil ? opening.LaturaDupaID(FPProfil->IDUnicProfil)
                                     : nullptr;
    return side ? side->PozProfilLaturaSDSJ(opening.DeschidereExterior()) : ppNu;
}

double TFuncScriptVal::HardwareItemTypeQty(const QString& itemType,
                                           bool onlyOnTheCallerProfile) const {
    const auto quantityIn = [&](const TOVSquare& opening) {
        return opening.CantitateTipArtFeroInSet(
            itemType, onlyOnTheCallerProfile ? CallerSideIn(opening) : ppNu);
    };
    if (HolderOfSash(FOchi) && FPProfil && FOchi->LaturaDupaID(FPProfil->IDUnicProfil))
        return quantityIn(*HolderOfSash(FOchi));
    if (FOchi && FOchi->Frame())
        return quantityIn(*FOchi);
    double total = 0;
    if (FPProfil && FFerUsa)
        for (const TOchi* opening : FFerUsa->OchiuriAvandProfilCuIDSiCcv(FPProfil->IDUnicProfil))
            total += quantityIn(*opening);
    return total;
}

int TFuncScriptVal::GlassWeightGr() const {
    return WeightGr > 0 ? WeightGr : FOchi ? FOchi->AllGlassesWeightGram() : 0;
}

int TFuncScriptVal::MaxGlassThickness() const {
    return FFerUsa ? FFerUsa->GrosimeMaxTermopanPeProfil(FIDUnicProfilBaza) : 0;
}

QVariant TFuncScriptVal::GlassTableField(const QString& fieldName) const {
    const QVariant null = QVariant::fromValue(nullptr);
    if (!FTab || !FOchi || !FTab->cdsTipuriUmplutura || !FTab->cdsTipuriUmplutura->Active())
        return null;
    // With a cursor of its own: the table's stands on the row whose links are running.
    TClientDataSet glasses;
    glasses.CloneCursor(*FTab->cdsTipuriUmplutura, true);
    if (!glasses.Locate("Denumire", FOchi->DenTermopan()))
        return null;
    const TField& field = glasses.FieldByName(fieldName);
    return field.IsNull() ? null : field.Value();
}

TOVWindowDoorPanel* TFuncScriptVal::WindowDoorPanel() const {
    return FPanou ? static_cast<TOVWindowDoorPanel*>(FPanou) : FFerUsa;
}

QString TFuncScriptVal::InstallationType() const {
    if (WindowDoorPanel())
        return WindowDoorPanel()->TipMontaj();
    if (!FAccesorii)
        return {};
    if (FAccesorii->FParinteObj)
        return FAccesorii->FParinteObj->TipMontaj();
    return FAccesorii->CustomComanda() ? FAccesorii->CustomComanda()->FTipMontaj : QString();
}

bool TFuncScriptVal::HasAdditionalProfilesWithWeldingOnFrame() const {
    return (FFerUsa && FFerUsa->HasAdditionalProfilesWithWeldingOnFrame()) ||
           (FPanou && FPanou->HasAdditionalProfilesWithWeldingOnFrame());
}
