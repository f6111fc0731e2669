#pragma once

#include "engine/model/fwd.h"
#include "engine/model/pointers.h"
#include "engine/records/side_profile.h"

/// The additional profiles on one side of an item's outline: frame extensions, lips, and
/// accessories that act as extensions. They count from 1, from the frame outwards; a number that
/// has no bar answers none, −1 or 0.
class TProfileSupLatura {
public:
    TProfileSupLatura(TLatura& side, bool spreInterior, TObjComanda& owner);
    ~TProfileSupLatura();

    TLatura* const FLatura;
    TObjComanda* const FParinteObj;
    bool FSpreInterior = false; ///< they lie towards the inside of the frame

    // The lists of the neighbouring sides
    TProfileSupLatura* PrSupSt() const;
    TProfileSupLatura* PrSupDr() const;
    // A straight run of sides counts as one, with the list of its first side.
    TProfileSupLatura* CelMaiDinStColiniar() const;
    TProfileSupLatura* PrSupSt_CelMaiDinStColiniar() const;
    TProfileSupLatura* PrSupDr_SarindIntaiPesteColiniare() const;

    // The bars
    std::vector<std::unique_ptr<TProfilSupLatura>> FProfile;
    TPointers<TProfilSupLatura> ListaProfile() const { return FProfile; }
    int Count() const { return int(FProfile.size()); }
    TProfilSupLatura* GetProfile(int index) const { return ItemAt(ListaProfile(), index - 1); }
    int IndexProfil(const TProfilSupLatura* bar) const;
    int IndexProfilDupaID(int idUnicProfil) const;
    int IndexProfilDupaCod(const QString& cod) const;
    TProfilSupLatura* PrimulProfil() const; ///< that is neither a lip nor an accessory
    TProfilSupLatura* PrimulProfilVizibil() const;
    TProfilSupLatura* UltimulProfilVizibil() const;
    int PrimulIndexProfil() const { return IndexProfil(PrimulProfil()); }
    int PrimulIndexProfilVizibil() const { return IndexProfil(PrimulProfilVizibil()); }
    int UltimulIndexProfilVizibil() const { return IndexProfil(UltimulProfilVizibil()); }
    int NrProfileVizibile() const;
    double C_Total() const { return C_TotalPart(Count()); } ///< of the visible bars
    double C_TotalPart(int index) const;                    ///< up to that one
    /// The window that a bar is delivered with.
    TFereastraUsa* FereastraDeCareAparinte(int index) const;

    // Edits. Adding marks the owner.
    /// A new bar for this side, not yet added.
    std::unique_ptr<TProfilSupLatura> NewBar(TTipProfilSupLatura kind,
                                             bool faraDesen = false) const;
    TProfilSupLatura* Add(std::unique_ptr<TProfilSupLatura> bar, bool genereazaIDUnicProfil);
    void Assign(const TProfileSupLatura& source, bool genereazaIDUnicProfil);
    void SeteazaCodUnicElement(int index, int codUnicElement);
    void SchimbaCuloarePlacare(const TCuloare& cladding);

    // At the corners: over how many of the neighbour's bars each one runs, and whether it is welded
    void SeteazaTotatePrSupSt(int value);
    void SeteazaTotatePrSupDr(int value);
    void SeteazaTotateSuduraSt(bool value);
    void SeteazaTotateSuduraDr(bool value);
    bool ProfileleDedesuptAuSuprStMaiMicDecat(int index) const;
    bool ProfileleDedesuptAuSuprDrMaiMicDecat(int index) const;
    /// Where its bars and those of the side before claim the same room, one of them gives way.
    void CorecteazaSuprapuneri(bool stangaEsteMaiImportanta);
};

// The measures of a bar, once its owner's additional profiles are recalculated.

double LungPr(const TProfileSupLatura& list, int index); ///< along its outer edge
double LungInteriorPr(const TProfileSupLatura& list, int index);
double CoardaCerc(const TProfileSupLatura& list, int index);
double RazaCerc(const TProfileSupLatura& list, int index);
double HBolta(const TProfileSupLatura& list, int index);
double Unghi1Pr(const TProfileSupLatura& list, int index, bool inclusivLaBolta);
double Unghi2Pr(const TProfileSupLatura& list, int index, bool inclusivLaBolta);
double SuprafataMP(const TProfileSupLatura& list, int index);
double SuprafataMPTotal(const TProfileSupLatura& list); ///< of the visible ones
