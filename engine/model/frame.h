#pragma once

#include "engine/model/opening.h"

/// What the strength check found of a sash. Files hold the ordinals.
enum class TRezultatStaticaCcv { rscNeverificat, rscOK, rscNuSeIncadreaza };
using enum TRezultatStaticaCcv;

/// The numbers of a new frame and of its root opening, and the opening that holds it.
struct TNewFrame {
    int NrRama = 0;
    int NrOchi = 0;
    TOchi* ParinteOchi = nullptr;
};
inline constexpr TNewFrame OuterFrame{.NrRama = 1, .NrOchi = 1};

/// The outer frame of a window, or a sash. Its outline and its profiles are those of its root
/// opening.
class TRama {
public:
    // Both give the bars new identifiers. The window lists the frame afterwards.
    TRama(TFereastraUsa& window, const TNewFrame& frame, TTermopan glass,
          std::unique_ptr<TFormaNereg> shape);
    TRama(TFereastraUsa& window, const TNewFrame& frame, TTermopan glass, const TRectangle& place,
          TSideProfiles profiles);
    explicit TRama(TFereastraUsa& window); ///< without a root, for readers and copies
    ~TRama();
    TRama(const TRama&) = delete;
    TRama& operator=(const TRama&) = delete;

    TOVEngineBase& FOVEng;

    // In the tree
    TFereastraUsa* const FParinteFereastraUsa;
    TOchi* FParinteOchi = nullptr; ///< none for the outer frame
    int FNrRama = 0;               ///< unique in its window
    std::unique_ptr<TOchi> FOchi;

    // Of a sash
    TProfil FProfilLacrimar; ///< its drip profile; none without a code
    TPozitieProfilSDSJ FPozLaturaManer = ppNu;
    TPozitieProfilSDSJ FRefLaturaManer = ppNu; ///< whence a handle on a level side is measured
    TPointD FPCotaManerDinDesen;               ///< where the last layout put the handle
    bool FAreFaltSubStulp = false;             ///< it has a rebate under the French mullion
    int FPlanCcv = 0;                          ///< the plane in which it slides
    bool FSetFeroTrebuieRefacut = false;
    bool FMullionTooCloseToTheHandle = false;
    TRezultatStaticaCcv FRezultatVerifCCV = rscNeverificat;

    // What the calculation and the production left
    double FGramaj = 0;
    QString FCodBaghetaDinFunctii;
    QString FDenBaghetaDinFunctii;
    int FSertarCcv = 0; ///< its drawers and cart
    int FSertarRama = 0;
    int FCaruciorV2Rama = 0;
    QString FSertarV2Rama;

    // In the tree
    TOchi* Ochi() const { return FOchi.get(); }
    bool EsteInRama(const TRama* frame) const; ///< at any depth
    TComandaCFU* ParinteComanda() const;
    bool DeschidereInterior() const { return !FParinteOchi || FParinteOchi->FDeschidereInterior; }

    // Its outline
    TFormaNereg* FormaNereg() const { return FOchi->FormaNereg(); }
    double Left() const { return FOchi->Left(); }
    double Top() const { return FOchi->Top(); }
    double Right() const { return FOchi->Right(); }
    double Bottom() const { return FOchi->Bottom(); }
    double Width() const { return FOchi->FWidth; }
    double Height() const { return FOchi->FHeight; }
    TLatura* LaturaPozitie(TPozitieProfilSDSJ position) const; ///< none without a shape

    // Its profiles
    const TProfil& ProfilSt() const { return FOchi->ProfilSt(); }
    const TProfil& ProfilDr() const { return FOchi->ProfilDr(); }
    const TProfil& ProfilSus() const { return FOchi->ProfilSus(); }
    const TProfil& ProfilJos() const { return FOchi->ProfilJos(); }
    const TProfil& ProfilPrag() const { return FOchi->ProfilPrag(); }

    bool HasArch() const;
    bool IsRectangle() const;
    TProfil* PProfilStulp() const; ///< the French mullion that it closes against

private:
    TRama(TFereastraUsa& window, const TNewFrame& frame);
};
