#pragma once

#include "engine/records/enumerations.h"

#include <memory>

class TFolderCache;
class TOVEngineBase;
class TSelectieCuloriBaza;
class TSelectieCuValori;
class TSelectieSistemBaza;
class TSelectieTermopanBaza;
class TSetariDateCDS;
class TTelemetruLaser;

/// An engine's settings, each a field. They come from four stores; one that isn't there gives the
/// defaults and takes nothing.
///
/// A setting is one line in the list of its store. SETTING(type, field, default) is kept under the
/// section and key that its field's name holds, before and behind the first "_"; SETTING_AT names
/// them. A default may use the settings above it.
class TSetariOV {
public:
    /// With a database it reads the workstation's settings and Local.INI.
    explicit TSetariOV(TOVEngineBase& engine);
    ~TSetariOV();

#define SETTING(type, field, ...) type field{};
#define SETTING_AT SETTING
#include "engine/core/settings/connection.inc"
#include "engine/core/settings/database.inc"
#include "engine/core/settings/local.inc"
#include "engine/core/settings/shared.inc"
#undef SETTING
#undef SETTING_AT

    // Those that are stored in a way of their own.
    bool ConsumSiOferta_cbxNotInPrice = true;
    int FormatExportConsum_sedtPrecizieExpConsum = 3;
    QString Rapoarte_memoRapoarteSalvateAutoOferte; ///< in the database when it is to keep them
    QString Rapoarte_memoRapoarteSalvateAutoComenzi;
    // Secrets. Saving a new one raises Exception when the installation lacks its key.
    QString FormarePret_edtCheieGoogleAPI_DistLivKm;
    QString SetariEMail_EMail_Password;
    QString varParolaDL; ///< a new password for the design database, or "Password" for none

    // Reading and saving: the catalogue's, the workstation's, Local.INI, the design database's.
    void CitesteSetariDate();
    void SalveazaSetariDate();
    void CitesteSetariLocale();
    void SalveazaSetariLocale();
    void CitesteSetariINI();
    void SalveazaSetariINI();
    void CitesteSetariDateLoc();
    void SalveazaSetariDateLoc();
    void CitesteToateSetarile();
    void SalveazaToateSetarile();

    // What follows from the fields.
    double CoefCurbura() const; ///< 0.9189 for 9189
    TShowGlassNames SetariDiverse_cbxAfiseazaToateGeamurile_TShowGlassNames() const;
    bool SeLucreazaCuOferteDinFisier() const;
    QString ConnectionPasswordFile() const; ///< holds the design database's, enciphered

    // Those of a series are read from the store and written to it; saving is the caller's.
#define SERIES_SETTING(type, read, write, ...)                                                     \
    type read(const QString& series) const;                                                        \
    void write(const QString& series, const type& value);
#include "engine/core/settings/series.inc"
#undef SERIES_SETTING
    bool Read_FolosesteOptimizareaPtPierdere_OLD(const QString& series) const;
    void DubleazaDenumireSerieProfile(const QString& series, const QString& copy);
    void SchimbaDenumireSerieProfile(const QString& series, const QString& newName);

    QString Read_ListaTari() const; ///< the countries
    void Write_ListaTari(const QString& countries);
    bool Read_GestiuneManualaResturi(int stock) const; ///< its offcuts are entered by hand
    void Write_GestiuneManualaResturi(int stock, bool byHand);

    // The zones for which this installation makes offers, a letter each. Rows without zones suit
    // all.
    const QString& ZoneOfertare() const {
        return FZoneOfertare;
    }
    void SetZoneOfertare(const QString& zones);
    bool ZoneOfertareOK(const QString& zones) const;
    const QString& FiltruZoneOfertare() const {
        return FFiltruZoneOfertare;
    } ///< on `ZoneOf`
    static QString FiltruZoneOfertareDupaZone(const QString& zones);

    // A host's pickers, which are kept up with the settings; null without one. Each outlives the
    // engine, or is taken away first.
    TSelectieCuloriBaza* SelCulBaza() const {
        return FSelCulBaza;
    }
    TSelectieCuloriBaza* SelCulPlcBaza() const {
        return FSelCulPlcBaza;
    }
    TSelectieSistemBaza* SelSistemBaza() const {
        return FSelSistemBaza;
    }
    TSelectieTermopanBaza* SelTermBaza() const {
        return FSelTermBaza;
    }
    void SetSelCulBaza(TSelectieCuloriBaza* picker);
    void SetSelCulPlcBaza(TSelectieCuloriBaza* picker);
    void SetSelSistemBaza(TSelectieSistemBaza* picker);
    void SetSelTermBaza(TSelectieTermopanBaza* picker);
    void SeteazaDateCache(TFolderCache* cache);

    TTelemetruLaser* Telemetru() const {
        return FTelemetru.get();
    } ///< null when none is named

private:
    template <class TVisit>
    void EachShared(const TVisit& visit);
    template <class TVisit>
    void EachSharedBesides(const TVisit& visit) const; ///< those that no list has
    template <class TVisit>
    void EachLocal(const TVisit& visit);
    template <class TVisit>
    void EachOfConnection(const TVisit& visit);
    template <class TVisit>
    void EachOfDatabase(const TVisit& visit);

    TSetariDateCDS& SharedStore() const;
    TSetariDateCDS& LocalStore() const;
    TSetariDateCDS& DatabaseStore() const;
    QString ContainerName() const;
    QString ConnectionSection() const;
    void TidyShared();
    void ShareLocal();
    void MarkAccessoriesToFollowColour();
    void FollowDistanceMeter();
    void PrepareColourPicker(TSelectieCuloriBaza* picker) const;
    void LabelPicker(TSelectieCuValori& picker) const;
    void UpdatePickers() const;
    void UpdateGlassPicker() const;

    TOVEngineBase& FEngine;
    std::unique_ptr<TSetariDateCDS> FNoStore;
    QString FZoneOfertare;
    QString FFiltruZoneOfertare;
    struct TKnown; ///< the settings as they were read or saved
    std::unique_ptr<TKnown> FKnown;
    QString FStoredDistanceKey; ///< and the secrets
    QString FStoredEMailPassword;
    TSelectieCuloriBaza* FSelCulBaza = nullptr;
    TSelectieCuloriBaza* FSelCulPlcBaza = nullptr;
    TSelectieSistemBaza* FSelSistemBaza = nullptr;
    TSelectieTermopanBaza* FSelTermBaza = nullptr;
    std::unique_ptr<TTelemetruLaser> FTelemetru;
};
