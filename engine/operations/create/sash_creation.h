#pragma once

#include "engine/catalogue/filtered_dataset.h"
#include "engine/design/structure/sashes.h"
#include "engine/operations/create/series_tables.h"

/// Puts a sash into the selected opening of a window and, beside a French mullion, the second leaf
/// into its neighbour:
///
///     TCreareCercevea creation(window, mdOBD);
///     creation.PuneCerceveaua();
///
/// Its profiles are the current rows of its lists, which a dialog may show and move. When the last
/// sash of a window is in, call RebuildIfHardwareAsks.
class TCreareCercevea {
public:
    /// Raises Exception without a selected opening, and for an unknown series.
    TCreareCercevea(TFereastraUsa& window, TModDeschidere modDesc,
                    std::function<void()> cerceveaAfterScroll = {});

    /// Answers whether the sash is in. The old hardware is that of the one that it replaces.
    bool PuneCerceveaua(const TOldHardwareSet& old = {});

    QString FSetPrCcv;              ///< the named set of its profiles; empty for the lists' rows
    bool FswBandouJos = false;      ///< a sash mullion serves as its bottom bar
    bool FswProfilLacrimar = false; ///< it gets a drip profile
    int FPlanCcv = -1;              ///< the plane in which it slides, from 1
    /// While it is set, filtering the list anew goes back to the default sash.
    bool FInSetariInitiale = true;

    TFereastraUsa& FereastraUsa() const { return FFereastraUsa; }
    TOchi& OchiS() const;

    // How it opens
    TModDeschidere ModDeschidere() const { return FModDeschidere; }
    void SetModDeschidere(TModDeschidere value); ///< with its default hardware and profiles
    bool DeschidereInteriorPermisa() const;
    bool DeschidereExteriorPermisa() const;
    bool swDeschidereInterior() const; ///< as it will be, since the window may forbid the choice
    bool swDeschidereExterior() const { return !FswDeschidereInterior; }
    void SetswDeschidereInterior(bool value);

    // Its hardware
    QString FFeronerie_Grupa;
    QString FFeronerie_FU; ///< that of a "Fereastra" or of an "Usa"
    QString FFeronerie_Marca;
    QString FFeronerie_Set;
    void GrupaFeronerieChange(QString grupa); ///< with the brand and set that it prescribes
    bool ExistaSetFeronerie(const QString& fu, const QString& marca, const QString& set);
    bool SeteazaFeronerieDacaExista(const QString& fu, const QString& marca, const QString& set);

    // Its profiles
    const TCuloareSimplu& Culoare() const { return FCuloare; }
    void SetCuloare(TCuloareSimplu value);
    QString CuloriAcceptate() const { return FTab.Setting("CuloriAcceptate").trimmed(); }
    void SeteazaFiltruProfil(bool aplicaExVizualizare);
    bool swLacrimarInexistent() const { return FswLacrimarInexistent; }
    TStringList CompleteazaSeturiPrCcv() const; ///< the names of the sets that fit
    void RetineProfilImplicit();                ///< saves the choice as the sub-series' default

    TDataSet& cdsCercevea() { return FcdsCercevea; }
    TDataSet& cdsOtel() { return FcdsOtel; }
    TDataSet& cdsBandouJos() { return FcdsBandouJos; }
    TDataSet& cdsLacrimar() { return FcdsLacrimar; }
    TCNCClientDataSet& cdsListaSeturi() { return FcdsListaSeturi; }
    const TCatalogueTables& Tabele() const { return FTab; } ///< colours, sets, default hardware

private:
    /// The bars of a leaf.
    struct TLeafProfiles : TSideProfiles {
        TProfil Lacrimar;
    };

    void DeschideTabeleSerie();
    bool IsDoorSeenTheDinWay() const;
    void ChooseProfileSet();
    bool LocateDefaultHardware();
    QString DefaultSteel() const;
    void cdsCerceveaAfterScroll();
    void ChooseDripProfile();

    // sash_placement.cpp
    bool EsteCerceveaActiva() const;
    std::optional<TLeafProfiles> PregatesteProfileCcv(bool isActive);
    std::optional<TSideProfiles> ProfilesOfSet(bool isActive);
    TProfil ExtrageProfilCcv(TDataSet& list, TDataSet* steels);
    void AplicaCerceveaInversor(TSideProfiles& profiles);
    void FollowWithHardwareColour();
    TRama* InsertLeaf(TLeafProfiles profiles, bool isActive, const TOldHardwareSet& old);
    void PuneCerceveauaPereche(TOchi& first, const TLeafProfiles& profiles);
    void PuneCerceveauaInOchi(TOchi& neighbour, TModDeschidere mode, const TOchi& first,
                              TLeafProfiles profiles);

    TOVEngineBase& FOVEng;
    TFereastraUsa& FFereastraUsa;
    TSeriesTables FTab;
    TZDClientDataSet FcdsCercevea;
    TZDClientDataSet FcdsOtel;
    TZDClientDataSet FcdsBandouJos;
    TZDClientDataSet FcdsLacrimar;
    TCNCClientDataSet FcdsListaSeturi;
    std::function<void()> FcdsCerceveaAfterScroll_Extern;

    TModDeschidere FModDeschidere = mdFIX;
    TCuloareSimplu FCuloare;
    bool FswDeschidereInterior = true;
    bool FDeschidereExteriorPermisa = false;
    bool FswLacrimarInexistent = false;
};

/// Whether a leaf that opens so may stand beside another, or carry a door's lock.
bool IsHinged(TModDeschidere mode);

/// Hardware may need a wider air gap than its sash was given. Then the window is built anew in its
/// order. Answers the one that stands there.
TFereastraUsa& RebuildIfHardwareAsks(TFereastraUsa& window);
