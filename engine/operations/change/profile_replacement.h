#pragma once

#include "engine/model/window.h"

struct TCatalogueTables;

/// A bar of a window that the user is to choose another profile for.
struct TProfilDeSchimbat {
    TProfil& Profil;
    TProfil& PrSt; ///< its neighbours; without a code where there is none
    TProfil& PrDr;
    TFereastraUsa& FerUsa;
    TLatura* Latura = nullptr; ///< of a side; a mullion has its line instead
    const TImpartLat* ImpLat = nullptr;
    TPozitieProfilSDSJ PozProfil = ppNu;
    TRama* Rama = nullptr;
    TOchi* Ochi = nullptr;
    bool EsteBanouPeTocSiPrag = false;
};

/// What a dialog may offer in its place.
struct TProfileOferite {
    QString Filtru;                        ///< for the table of profiles
    TPozitieProfil Orientare = ppDIAGONAL; ///< of a mullion
    QString CodLatInt1;                    ///< the bars on which that rests
    QString CodLatInt2;
};

/// A host's dialog for that. It is called in this order; the last two only when the user accepts.
class IFormSelectieSchimbareProfil {
public:
    virtual ~IFormSelectieSchimbareProfil() = default;

    virtual void SeteazaTabele(const TCatalogueTables& ofSeries) = 0;
    virtual void Initializeaza(const TProfilDeSchimbat& bar, const TProfileOferite& offered) = 0;
    virtual bool Executa() = 0;
    virtual TProfil ProfilAles() = 0;
    virtual bool ImparteLatura() = 0; ///< the side is to become two bars
};

/// Puts the chosen profile into the bar's record, and joins it to its neighbours. Answers whether
/// one was chosen, which without a dialog none is. SchimbareProfilFerUsa follows.
bool SchimbaProfil(const TProfilDeSchimbat& bar, IFormSelectieSchimbareProfil* dialog);
