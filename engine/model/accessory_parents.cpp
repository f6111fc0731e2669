// What an accessory belongs to, and what it learns from there.

#include "engine/core/engine_base.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/names/short_names.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"

namespace {

TOchi* OpeningOfEntry(const TAccesorii& list, int index, int TAccesoriu::*number) {
    const TAccesoriu* accessory = list.PAccesoriu(index);
    const TFereastraUsa* window = list.FereastraDeCareApartineOricare(index);
    return accessory && window ? window->OchiDupaNr(accessory->*number) : nullptr;
}

/// The frame or sash around an entry's opening.
TRama* FrameOfEntry(const TAccesorii& list, int index) {
    const TOchi* opening = list.OchiDeCareApartine(index);
    return opening ? opening->RamaInCareEste() : nullptr;
}

/// The opening that holds that sash.
TOchi* HolderOfEntry(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    return frame ? frame->FParinteOchi : nullptr;
}

/// What that sash closes on at the bottom, or the bottom of that frame.
const TProfil& BottomOfEntry(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    if (!frame)
        return ProfilGol();
    return frame->FParinteOchi ? frame->FParinteOchi->ProfilJos() : frame->ProfilJos();
}

TTermopan GlassOfEntry(const TAccesorii& list, int index) {
    if (const TOchi* opening = list.OchiDeCareApartine(index))
        return opening->FTermopan;
    const TObjComanda* item = list.ObjDeCareApartine(index);
    if (const auto* window = dynamic_cast<const TFereastraUsa*>(item))
        return Termopan(*window);
    if (const auto* panel = dynamic_cast<const TPanou*>(item))
        return Termopan(*panel);
    return list.FParinteCom->FTermopanImplicit;
}

double SizeOfEntrysItem(const TAccesorii& list, int index, double (TObjComanda::*size)() const) {
    const TObjComanda* item = list.ObjDeCareApartine(index);
    return item ? (item->*size)() : 0;
}

QString CodeInRow(const TZDClientDataSet* set) {
    return set ? CitesteCampString(*set, "Cod") : QString();
}

} // namespace

TComandaCFU* TAccesorii::Comanda() const {
    return FParinteObj ? FParinteObj->ParinteComanda() : FParinteCom;
}

TTipParinte TAccesorii::TipParinte() const {
    if (FParinteCom)
        return tpComanda;
    const QString& kind = FParinteObj->FTip;
    return kind == "Fereastra"   ? tpFereastra
           : kind == "Usa"       ? tpUsa
           : kind == "UsaBalcon" ? tpUsaBalcon
                                 : tpNu;
}

bool TAccesorii::ViewFromInside() const {
    return !Comanda() || FOVEng.VarDefO().swDesenVedereDinInterior;
}

TFereastraUsa* TAccesorii::FereastraDeCareApartine(int index) const {
    const TAccesoriu* accessory = PAccesoriu(index);
    if (!accessory || !FParinteObj)
        return nullptr;
    if (auto* window = dynamic_cast<TFereastraUsa*>(FParinteObj))
        return window;
    // A panel that is being built or copied stands in no order yet, and its original still may.
    return static_cast<const TPanou*>(FParinteObj)
        ->FereastraUsaDupaPozitie(accessory->PozitieFerUsa);
}

TFereastraUsa* TAccesorii::FereastraDeCareApartineOricare(int index) const {
    if (TFereastraUsa* window = FereastraDeCareApartine(index))
        return window;
    const auto* panel = dynamic_cast<const TPanou*>(FParinteObj);
    return panel ? panel->FereastraUsa(0) : nullptr;
}

TObjComanda* TAccesorii::ObjDeCareApartine(int index) const {
    TFereastraUsa* window = FereastraDeCareApartine(index);
    return window ? window : FParinteObj;
}

TOchi* TAccesorii::OchiDeCareApartine(int index) const {
    return OpeningOfEntry(*this, index, &TAccesoriu::NrOchi1);
}

TOchi* TAccesorii::Ochi2DeCareApartine(int index) const {
    return OpeningOfEntry(*this, index, &TAccesoriu::NrOchi2);
}

QString TAccesorii::OchiDeCareApartineStr(int index) const {
    const TOchi* opening = OchiDeCareApartine(index);
    return opening ? NrPrimeiUmpluturiStr(*opening->FParinteFereastraUsa, opening, true, ppSus)
                   : QString();
}

QString TAccesorii::ApartineDe(int index) const {
    const TFereastraUsa* window = FereastraDeCareApartine(index);
    return window ? Accesoriu_ApartineDe(window, FAccesorii[index].NrOchi1) : QString();
}

QString TAccesorii::Amplasare(int index) const {
    if (const TAccesoriu* accessory = PAccesoriu(index);
        accessory && !accessory->Amplasare.trimmed().isEmpty())
        return accessory->Amplasare;
    return FParinteObj ? FParinteObj->FAmplasare : QString();
}

double TAccesorii::DifC_GeamAccSus(const TOchi& opening) const {
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const bool isOnlyOpening =
        window.FOchiuri.size() == 1 &&
        (!window.InPanou() || window.FParintePanou->FFerestreUsi.size() == 1);
    double total = 0;
    for (int index = 0; index < Count(); ++index)
        if (isOnlyOpening || OchiDeCareApartine(index) == &opening)
            total += FAccesorii[index].DifC_GeamAccSus;
    return total;
}

// Of its window, its panel or the order

QString TAccesorii::SerieProfileParinte(int index) const {
    const TObjComanda* item = ObjDeCareApartine(index);
    return item ? item->FSerieProfile : FParinteCom->FSerieProfile;
}

QString TAccesorii::SubSerieProfileParinte(int index) const {
    const TObjComanda* item = ObjDeCareApartine(index);
    return item ? item->FSubSerieProfile : FParinteCom->FSubSerieProfile;
}

TCuloareSimplu TAccesorii::CuloareParinte(int index) const {
    const TObjComanda* item = ObjDeCareApartine(index);
    return item ? item->FCuloare : FParinteCom->FCuloare;
}

QString TAccesorii::TermopanParinte(int index) const {
    return GlassOfEntry(*this, index).Denumire;
}

int TAccesorii::GrosimeTermopanParinte(int index) const {
    return GlassOfEntry(*this, index).Grosime;
}

double TAccesorii::WidthParinte(int index) const {
    return SizeOfEntrysItem(*this, index, &TObjComanda::Width);
}

double TAccesorii::HeightParinte(int index) const {
    return SizeOfEntrysItem(*this, index, &TObjComanda::Height);
}

double TAccesorii::TotalWidthParinte(int index) const {
    return SizeOfEntrysItem(*this, index, &TObjComanda::TotalWidth);
}

double TAccesorii::TotalHeightParinte(int index) const {
    return SizeOfEntrysItem(*this, index, &TObjComanda::TotalHeight);
}

// Of the sash or frame around its opening

bool TAccesorii::DeschidereExtCcvParinte(int index) const {
    const TOchi* holder = HolderOfEntry(*this, index);
    return holder && holder->DeschidereExterior();
}

QString TAccesorii::TipDeschidereCcvParinte(int index) const {
    const TOchi* holder = HolderOfEntry(*this, index);
    return holder ? holder->OpeningType() : QString();
}

QString TAccesorii::CodCcvParinte(int index) const {
    const TOchi* opening = OchiDeCareApartine(index);
    if (!opening)
        return {};
    const TRama* sash = opening->Rama();
    if (!sash)
        sash = opening->EOchiInToc() ? ItemAt(opening->FParinteFereastraUsa->FRame, 1)
                                     : opening->RamaInCareEste();
    return sash ? sash->ProfilSus().Cod : QString();
}

QString TAccesorii::CodPragParinte(int index) const {
    const TProfil& bottom = BottomOfEntry(*this, index);
    return RO_ProfilPrag(bottom.TipProfilConsDeb) ? bottom.Cod : QString();
}

QString TAccesorii::CodRamaJosParinte(int index) const {
    return BottomOfEntry(*this, index).Cod;
}

double TAccesorii::DornmassParinte(int index) const {
    TDetaliiCremon details;
    if (const TRama* frame = FrameOfEntry(*this, index))
        InaltimeManerDinSet(*frame, &details);
    return details.Dornmass;
}

double TAccesorii::InaltimeManerFaltParinte(int index) const {
    const TRama* frame = FrameOfEntry(*this, index);
    return frame ? InaltimeManer(*frame, cmFaltCcv) : 0;
}

QString TAccesorii::CodManerIntParinte(int index) const {
    const TRama* frame = FrameOfEntry(*this, index);
    return CodeInRow(frame ? LocateManerInt(*frame) : nullptr);
}

QString TAccesorii::CodManerExtParinte(int index) const {
    const TRama* frame = FrameOfEntry(*this, index);
    return CodeInRow(frame ? LocateManerExt(*frame) : nullptr);
}

double TAccesorii::BucArtFeroInSetParinte(int index, const QString& code) const {
    const TOchi* holder = HolderOfEntry(*this, index);
    if (!holder)
        holder = OchiDeCareApartine(index);
    return holder && holder->EOchiCuCcv() ? holder->CantitateArtFeroInSet(code) : 0;
}
