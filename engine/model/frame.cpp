#include "engine/model/frame.h"

#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

TRama::TRama(TFereastraUsa& window) : FOVEng(window.FOVEng), FParinteFereastraUsa(&window) {}

TRama::TRama(TFereastraUsa& window, const TNewFrame& frame)
    : FOVEng(window.FOVEng), FParinteFereastraUsa(&window), FParinteOchi(frame.ParinteOchi),
      FNrRama(frame.NrRama), FPlanCcv(int(window.FRame.size()) + 1) {}

TRama::TRama(TFereastraUsa& window, const TNewFrame& frame, TTermopan glass,
             const TRectangle& place, TSideProfiles profiles)
    : TRama(window, frame) {
    for (TProfil* profile : {&profiles.St, &profiles.Sus, &profiles.Dr, &profiles.Jos})
        window.GenereazaIDuriProfil(*profile);
    FProfilLacrimar.IDUnicProfil = window.GenereazaIDUnicProfil(1);
    const QString& beads = FParinteOchi ? window.FTipSGCcvImplicita : window.FTipSGTocImplicita;
    FOchi = std::make_unique<TOchi>(
        window, TNewOpening{frame.NrOchi, nullptr, this, beads, std::move(glass)}, place,
        std::move(profiles));
}

TRama::TRama(TFereastraUsa& window, const TNewFrame& frame, TTermopan glass,
             std::unique_ptr<TFormaNereg> shape)
    : TRama(window, frame) {
    for (TLatura* side : shape->Laturi())
        window.GenereazaIDuriProfil(side->FProfil);
    FProfilLacrimar.IDUnicProfil = window.GenereazaIDUnicProfil(1);
    const QString& beads = shape->Latura()->FProfil.TipProfil == "Toc" ? window.FTipSGTocImplicita
                                                                       : window.FTipSGCcvImplicita;
    shape->FLaturaSelectata = shape->Latura();
    FOchi = std::make_unique<TOchi>(
        window, TNewOpening{frame.NrOchi, nullptr, this, beads, std::move(glass)},
        std::move(shape));
}

TRama::~TRama() = default;

bool TRama::EsteInRama(const TRama* frame) const {
    const TRama* around = FParinteOchi ? FParinteOchi->RamaInCareEste() : nullptr;
    return around && (around == frame || around->EsteInRama(frame));
}

TComandaCFU* TRama::ParinteComanda() const {
    return FParinteFereastraUsa->ParinteComanda();
}

TLatura* TRama::LaturaPozitie(TPozitieProfilSDSJ position) const {
    return FOchi->Side(position);
}

bool TRama::HasArch() const {
    return FOchi->FormaAreBolte();
}

bool TRama::IsRectangle() const {
    return FOchi->FormaEsteDreptunghi();
}

TProfil* TRama::PProfilStulp() const {
    if (!FParinteOchi || !FParinteOchi->FFormaNereg)
        return nullptr;
    return FirstThat(FParinteOchi->ProfileLaturi(),
                     [](const TProfil& profile) { return RO_ProfilStulp(profile.TipProfil); });
}
