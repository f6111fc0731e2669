#pragma once

#include "engine/model/corner_joint.h"
#include "engine/model/fwd.h"
#include "engine/records/profile.h"

#include <array>

// Additional profiles as older files keep them: four lists around the window's bounding box. Edits
// mark the window and keep its total size. Bars count from 0, from the frame outwards.

/// The list of one side. Its end 1 comes first on the way clockwise.
class TProfileSup {
public:
    TProfileSup(TProfileSup4Laturi& set, TPozitieProfilSDSJ position)
        : FParintePrSup(&set), FPozitie(position) {}
    TProfileSup(const TProfileSup&) = delete;
    TProfileSup& operator=(const TProfileSup&) = delete;

    TProfileSup4Laturi* const FParintePrSup;
    const TPozitieProfilSDSJ FPozitie;
    std::vector<TProfilSup> FProfile;

    int Count() const { return int(FProfile.size()); }
    TProfilSup GetProfile(int nr) const; ///< without a code where there is none
    int NrProfileVizibile() const;
    int PrimulNrProfilVizibil() const;
    TProfilSup PrimulProfilVizibil() const { return GetProfile(PrimulNrProfilVizibil()); }

    // The width of its visible bars: when they lie outwards, inwards, either way
    double C_TotalExt() const;
    double C_TotalInt() const;
    double C_TotalIntSauExt() const;

    int Unghi1() const;
    int Unghi2() const;
    double Lung(int nr) const;
    double LungInterior(int nr) const;
    double SuprafataMP(int nr) const;
    double SuprafataMPTotal() const;

    void Add(TProfilSup bar, bool genereazaIDUnicProfil);
    void Assign(const TProfileSup& source, bool genereazaIDUnicProfil); ///< adds to its own
    void SetProfile(int nr, TProfilSup bar);
    void Delete(int nr);
    void Clear();
    void SeteazaCodUnicElement(int nr, int codUnicElement);
    void Set_CotaImbSt(double value);
    void Set_CotaImbDr(double value);
    void SchimbaCuloarePlacare(const TCuloare& cladding);

private:
    bool Has(int nr) const { return nr >= 0 && nr < Count(); }
    void MarkWindow() const;
    void GrowWindow(const TProfilSup& bar, int sign);
};

class TProfileSup4Laturi {
public:
    explicit TProfileSup4Laturi(TFereastraUsa& window);

    TFereastraUsa* const FParinteFerUsa;
    TProfileSup FSus;
    TProfileSup FDr;
    TProfileSup FJos;
    TProfileSup FSt;
    TImbProfileSup FImbSusSt = ips1Complet;
    TImbProfileSup FImbSusDr = ips1Complet;
    TImbProfileSup FImbJosDr = ips1Complet;
    TImbProfileSup FImbJosSt = ips1Complet;
    bool FSpreInt = false; ///< they lie towards the inside of the frame

    std::array<TProfileSup*, 4> Liste() { return {&FSus, &FDr, &FJos, &FSt}; }
    TProfileSup* ProfilSupDupaPozitie(TPozitieProfilSDSJ position);
    TProfileSup* ProfilSupDupaNrLatura(int nr);
    TProfileSup& StPrivitor(); ///< on the viewer's left
    TProfileSup& DrPrivitor();

    TImbProfileSup& Imb(TCorner corner);
    void SetImb(TCorner corner, TImbProfileSup value);
    void SetSpreInt(bool value);
    void Assign(const TProfileSup4Laturi& source, bool genereazaIDUnicProfil);
    void ReseteazaCodUnicElement();

    void RecalculeazaTotalWidthTotalHeightFer();
    void RecalculeazaCoteProfileSup(); ///< by how much each bar is shortened at its ends
};
