#pragma once

#include "engine/model/corner_joint.h"
#include "engine/model/side_additions.h"

struct TAccesoriu;

/// All additional profiles of a window or panel. The lists hang on the sides of its outline, so an
/// item without one has none: look-ups then answer none, −1 or 0, and edits do nothing.
class TProfileSupPeLaturi {
public:
    explicit TProfileSupPeLaturi(TObjComanda& owner) : FParinteObj(&owner) {}

    TObjComanda* const FParinteObj;

    // How far they reach beyond the outline, or else into it
    double FC_TotalExtSt = 0;
    double FC_TotalExtDr = 0;
    double FC_TotalExtSus = 0;
    double FC_TotalExtJos = 0;
    double FC_TotalIntSt = 0;
    double FC_TotalIntDr = 0;
    double FC_TotalIntSus = 0;
    double FC_TotalIntJos = 0;
    double C_TotalExtStPrivitor() const; ///< on the viewer's left

    // The lists
    TFormaNereg* FormaNereg() const;
    void CreazaProfileSupLatura();                 ///< for each side that has none
    std::vector<TProfileSupLatura*> Liste() const; ///< of all sides
    TProfileSupLatura* ProfilSupDupaPozitie(TPozitieProfilSDSJ position) const;
    TProfileSupLatura* St() const;
    TProfileSupLatura* Dr() const;
    TProfileSupLatura* Sus() const;
    TProfileSupLatura* Jos() const;
    TProfileSupLatura* Sel() const; ///< of the selected side

    // The bars
    std::vector<TProfilSupLatura*> ProfileSupLaturi() const;
    int NrTotalProfile() const { return int(ProfileSupLaturi().size()); }
    bool AreProfile() const;
    TProfileSupLatura* ProfileSupLaturaDupaID(int id) const;
    TProfilSupLatura* ProfilSupLaturaDupaID(int id) const;
    TProfil* PProfilDupaID(int id) const;
    const TProfil& ProfilDupaID(int id) const;
    int IndexProfilDupaID(int id) const; ///< within its side
    TPozitieProfilSDSJ PozitieProfilDupaID(int id) const;
    void ReseteazaCodUnicElement();
    /// The accessory that the bar with this identifier stands for.
    TAccesoriu* AccesoriuDupaIDProfil(int id) const;

    bool SpreInterior() const;

    // Joints, at the start (1) and the end (2) of a list or at a corner. The setters answer what
    // they could set, since some profiles can't be mitred; they don't recalculate.
    TImbProfileSup GetImb1(const TProfileSupLatura& list) const;
    TImbProfileSup GetImb2(const TProfileSupLatura& list) const;
    TImbProfileSup Imb(TCorner corner) const;
    TImbProfileSup SetImb1(TProfileSupLatura& list, TImbProfileSup value);
    TImbProfileSup SetImb2(TProfileSupLatura& list, TImbProfileSup value);
    TImbProfileSup SetImb(TCorner corner, TImbProfileSup value);

    // Whether they are welded
    bool GetSudura1(const TProfileSupLatura& list) const;
    bool GetSudura2(const TProfileSupLatura& list) const;
    bool Sudura(TCorner corner) const;
    void SetSudura1(TProfileSupLatura& list, bool value);
    void SetSudura2(TProfileSupLatura& list, bool value);
    void SetSudura(TCorner corner, bool value);
};
