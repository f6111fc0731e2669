/*
 * Answers what catalogue scripts ask about the piece that they are called for, by reading the
 * model objects that the caller has set. The setters also fill in the order, and for an opening
 * its window and remark, so one call can prepare several fields. The queries test these pointers
 * before use, and many fall back from one part to another, such as from an opening's own frame to
 * the one around it. Steel lists are fetched through callbacks on first use and kept until Reset,
 * which prepares the object for another piece.
 */
#include "engine/rules/script-library/func_script_val.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/side_in_window.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/window_counts.h"
#include "engine/model/accessories.h"
#include "engine/model/opening.h"
#include "engine/model/order.h"
#include "engine/records/side_profile.h"

namespace {

// Empties the stored callback before calling it, so a nested request finds nothing pending and
// reads the list as it stands, where it would otherwise call the rules again without end. The
// arguments matter only for the call that fetches the list.
template <class TCallback, class... TArguments>
QString SteelCodeAt(int index, TArrayOfTCodOtelDXF& list, TCallback& fill,
                    TArguments... arguments) {
    // The callback runs rules, which may come back here.
    if (const TCallback pending = std::exchange(fill, {})) {
        // Cleared first, so a nested request sees an empty list and not the codes of an earlier
        // fetch.
        list.clear();
        list = pending(arguments...);
    }
    // With two entries, 0 and 1 give codes, while -1 and 2 give an empty string.
    return index >= 0 && index < std::ssize(list) ? list[size_t(index)].Cod : QString();
}

bool IsArch(const TLatura* side) {
    return side && side->AreBolta();
}

} // namespace

TOchi* OpeningWithSash(TOchi* opening) {
    if (!opening)
        return nullptr;
    if (TOchi* holder = opening->HolderOfSash())
        return holder;
    return opening->EOchiCuCcv() ? opening : nullptr;
}

void TFuncScriptVal::Reset() {
    // Copies just this base part, which is put back after everything else has been overwritten
    // with defaults. A field added to TLastingScriptValues thus survives, while one added
    // elsewhere is cleared, as are the marks, callbacks and steel lists.
    const TLastingScriptValues lasting = *this;
    *this = {};
    static_cast<TLastingScriptValues&>(*this) = lasting;
}

// Null clears FPanou alone; the order from an earlier setter stays in FCom. The other setters
// treat null the same way.
void TFuncScriptVal::SetPanou(TPanou* panel) {
    FPanou = panel;
    if (panel)
        FCom = panel->ParinteComanda();
}

void TFuncScriptVal::SetFerUsa(TFereastraUsa* window) {
    FFerUsa = window;
    if (window)
        FCom = window->ParinteComanda();
}

void TFuncScriptVal::SetOchi(TOchi* opening) {
    FOchi = opening;
    if (!opening)
        return;
    SetFerUsa(opening->FParinteFereastraUsa);
    // Assigned directly, so SquareRemark_Modif doesn't change and still tells whether a script
    // wrote the remark.
    SquareRemark = opening->FObsOchi;
}

void TFuncScriptVal::SetAccesorii(TAccesorii* accessories) {
    FAccesorii = accessories;
    if (accessories)
        FCom = accessories->Comanda();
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
    return FLatura ? ::OpeningTypeList(*FLatura) : QString();
}

double TFuncScriptVal::PrLength_Int() const {
    return FLatura ? FLatura->Length_Int() : 0;
}

double TFuncScriptVal::PrArchRadius() const {
    return FLatura ? FLatura->RazaCerc() : 0;
}

// A mullion index outranks an added profile, which outranks the side. With an index but no opening
// the answer is 0, and the side isn't tried.
double TFuncScriptVal::BasePrTotalDim() const {
    const TProfil* profile = FIndexBnd >= 0 ? (FOchi ? FOchi->PProfilBandou(FIndexBnd) : nullptr)
                             : FPrSupLat    ? &FPrSupLat->FProfil
                             : FLatura      ? &FLatura->FProfil
                                            : nullptr;
    return profile ? profile->C_Total : 0;
}

bool TFuncScriptVal::PrWithMullionOnIt() const {
    if (FIndexBnd >= 0)
        return FOchi && AreBandouPeBandoul(*FOchi, FIndexBnd);
    return !FPrSupLat && FLatura && AreBandouPeEa(*FLatura);
}

// End 1 of a side meets its left neighbour and end 2 its right one, so it is the neighbour that is
// tested for an arch.
bool TFuncScriptVal::End1OnArch() const {
    if (FIndexBnd >= 0)
        return FOchi && Capat1BandouPeBolta(*FOchi, FIndexBnd);
    return !FPrSupLat && FLatura && IsArch(FLatura->LSt());
}

bool TFuncScriptVal::End2OnArch() const {
    if (FIndexBnd >= 0)
        return FOchi && Capat2BandouPeBolta(*FOchi, FIndexBnd);
    return !FPrSupLat && FLatura && IsArch(FLatura->LDr());
}

// Without a window or side the variant is invalid; with both, it holds a list, which may be empty.
QVariant TFuncScriptVal::PrAllMullionPositions() const {
    if (!FFerUsa || !FLatura)
        return {};
    const std::vector<double> positions =
        GetMullionPositions(*FFerUsa, *FLatura, {TProfileListaPrinderi::Bandou}, true);
    return QVariantList(positions.begin(), positions.end());
}

const TLegT& TFuncScriptVal::Position(int index) const {
    if (index < 0 || index >= std::ssize(FLegT1))
        throw Exception(QString("Index out of range: %1").arg(index));
    return FLegT1[size_t(index)];
}

// Needs a sash holder even if the side knows what it lies on. That link is preferred; without it
// the holder's side at FPozitie is taken, a value that Reset keeps.
TLatura* TFuncScriptVal::FrameSide() const {
    const TOchi* holder = FOchi ? FOchi->HolderOfSash() : nullptr;
    if (!holder)
        return nullptr;
    TLatura* beneath = FLatura ? FLatura->FLTocPeCareSta : nullptr;
    return beneath ? beneath : holder->Side(FPozitie);
}

QString TFuncScriptVal::LeftFrameCode() const {
    const TLatura* side = FrameSide();
    return side ? side->LSt()->FProfil.Cod : QString();
}

int TFuncScriptVal::LeftFrameType() const {
    const TLatura* side = FrameSide();
    return side ? int(side->LSt()->ProfileType()) : 0;
}

// PrPosition counts only while the callback is pending. Changing it later doesn't fetch another
// list.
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
    return FOchi && EOchiInCcv(*FOchi);
}

TRama* TFuncScriptVal::HandleFrame() const {
    return !FOchi ? nullptr : FOchi->Rama() ? FOchi->Rama() : FOchi->RamaInCareEste();
}

QString TFuncScriptVal::ActiveHandlesCodes() const {
    return HandleFrame() ? CoduriManereCcvActiva(*HandleFrame()) : QString();
}

QString TFuncScriptVal::ActiveHandlesNames() const {
    return HandleFrame() ? DenumiriManereCcvActiva(*HandleFrame()) : QString();
}

// The surrounding frame counts only if the opening lies in a sash, whereas HandleFrame accepts it
// without that test.
bool TFuncScriptVal::MullionTooCloseToTheHandle() const {
    if (FOchi && FOchi->Rama())
        return FOchi->Rama()->FMullionTooCloseToTheHandle;
    return FOchi && FOchi->HolderOfSash() && FOchi->FParinteRama->FMullionTooCloseToTheHandle;
}

QString TFuncScriptVal::OpeningMark() const {
    const TOchi* holder = OpeningWithSash(FOchi);
    return holder ? holder->OpeningMark() : QString();
}

// The total covers all pieces of the item, so 60 for 3 pieces gives 20. The test for 0 keeps the
// division valid.
double TFuncScriptVal::SashWeight() const {
    const int pieces = FFerUsa ? FFerUsa->NrBucatiTotal() : 0;
    return pieces != 0 && FOchi && FOchi->Rama()
               ? TotalWeight_ConsumElmPart(*FOchi->Rama()) / pieces
               : 0;
}

double TFuncScriptVal::HardwareItemQty(const QString& itemCode) const {
    const TOchi* holder = OpeningWithSash(FOchi);
    return holder ? CantitateArtFeroInSet(*holder, itemCode) : 0;
}

TPozitieProfilSDSJ TFuncScriptVal::CallerSideIn(const TOchi& opening) const {
    // The profile's ID is looked up in the opening passed in, so one profile can have a different
    // position in each opening that it borders.
    const TLatura* side = FLatura    ? FLatura
                          : FPProfil ? opening.LaturaDupaID(FPProfil->IDUnicProfil)
                                     : nullptr;
    return side ? side->PozProfilLaturaSDSJ(opening.DeschidereExterior()) : ppNu;
}

// Tries the sash around the opening if the caller's profile is one of the opening's sides, then
// the opening's own sash, and last the whole window.
double TFuncScriptVal::HardwareItemTypeQty(const QString& itemType,
                                           bool onlyOnTheCallerProfile) const {
    const auto quantityIn = [&](const TOchi& opening) {
        return CantitateTipArtFeroInSet(opening, itemType,
                                        onlyOnTheCallerProfile ? CallerSideIn(opening) : ppNu);
    };
    const TOchi* holder = FOchi ? FOchi->HolderOfSash() : nullptr;
    if (holder && FPProfil && FOchi->LaturaDupaID(FPProfil->IDUnicProfil))
        return quantityIn(*holder);
    if (FOchi && FOchi->Rama())
        return quantityIn(*FOchi);
    // A profile may border several sashes, whose quantities add up: 2 in one and 3 in another give
    // 5.
    double total = 0;
    if (FPProfil && FFerUsa)
        for (const TOchi* opening : OchiuriAvandProfilCuIDSiCcv(*FFerUsa, FPProfil->IDUnicProfil))
            total += quantityIn(*opening);
    return total;
}

int TFuncScriptVal::GlassWeightGr() const {
    return WeightGr > 0 ? WeightGr : FOchi ? AllGlassesWeightGram(*FOchi) : 0;
}

int TFuncScriptVal::MaxGlassThickness() const {
    return FFerUsa ? GrosimeMaxTermopanPeProfil(*FFerUsa, FIDUnicProfilBaza) : 0;
}

QVariant TFuncScriptVal::GlassTableField(const QString& fieldName) const {
    // A valid variant holding a null pointer, unlike the invalid QVariant(). It also stands for an
    // empty field.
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

TObjComanda* TFuncScriptVal::WindowDoorPanel() const {
    // The cast gives both branches a common type, as the two pointer types don't convert to each
    // other. A panel wins over a window.
    return FPanou ? static_cast<TObjComanda*>(FPanou) : FFerUsa;
}

QString TFuncScriptVal::InstallationType() const {
    if (WindowDoorPanel())
        return WindowDoorPanel()->TipMontaj();
    if (!FAccesorii)
        return {};
    // An accessory takes the type from the item that it belongs to, and from the order only if it
    // has no item.
    if (FAccesorii->FParinteObj)
        return FAccesorii->FParinteObj->TipMontaj();
    return FAccesorii->Comanda() ? FAccesorii->Comanda()->FTipMontaj : QString();
}

bool TFuncScriptVal::HasAdditionalProfilesWithWeldingOnFrame() const {
    return (FFerUsa && FFerUsa->HasAdditionalProfilesWithWeldingOnFrame()) ||
           (FPanou && FPanou->HasAdditionalProfilesWithWeldingOnFrame());
}
