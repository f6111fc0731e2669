#pragma once

#include "engine/catalogue/division_filter.h"
#include "engine/records/profile.h"
#include "foundation/text/string_list.h"

class TDataSet;
class TOVEngineBase;

// The lists from which profiles are chosen: cursors over a series' profiles, each with its filter.

/// What the names of a type of item's own columns end with: "CodToc" + "Fer".
QString ItemTypeSuffix(const QString& itemType);
/// The condition for profiles that suit a window which opens this way.
QString FilterForDirection(bool opensOutward);

/// The column that hides a profile for one type of item; empty for an unknown type.
QString CampExVizualizare(const QString& itemType);
/// The condition for profiles that are offered for this type of item, in the offer zones.
QString FiltruProfileExVizualizare(const TOVEngineBase& engine, const QString& itemType);

// A sub-series accepts profiles by lines of "CODE" or "CODE, VARIANT".
bool ProfilSubSerie(const TStringList& accepted, const QString& code, const QString& variant);
/// The condition for those among the rows; empty when nothing is restricted.
QString CreazaFiltruExSubSerie(TDataSet& profiles, const QString& accepted);
void KeepAcceptedProfiles(TDataSet& list, const QString& accepted); ///< adds it to the filter

/// Puts a list on the current profile, else on the default ("CODE" or "CODE, VARIANT"). For one
/// that the list lacks, the similar ones that the series' table names are tried; its filter goes
/// off.
bool SeteazaProfilulImplicit(TDataSet& profiles, TDataSet& list, const QString& defaultProfile,
                             const QString& currentCode = {}, const QString& currentVariant = {});

/// The window that a profile is chosen for.
struct TAlegereProfil {
    TDataSet& Profile;       ///< the series' table
    TDataSet& SetariSeriiPr; ///< standing on the sub-series
    QString TipFerUsa;
    QString CatCul;             ///< the colour category
    bool DeschidereExt = false; ///< it opens outward (EsteCuDeshidereExt)
    QString CoduriProfileAcceptate = {};
    bool InSetariInitiale = false; ///< the list's current row doesn't count
};

/// The column of a sub-series' settings that names it; with "_Otel", its steel.
QString DefaultMullionColumn(TTipPrImplicitImpartire kind, bool inOuterFrame);

/// Filters the list of mullions for a division, and puts it and the list of steels on defaults.
void Impartire_SeteazaFiltruProfil(const TOVEngineBase& engine, TDataSet& mullions,
                                   TDataSet& steels, const TAlegereProfil& window,
                                   const TDivisionPlace& place,
                                   TTipPrImplicitImpartire defaultKind);

struct TListeCercevea {
    TDataSet& Cercevea;
    TDataSet& Lacrimar;
    TDataSet& BandouJos; ///< sash mullions
};

/// Gives the lists their filter texts, without switching them on, and puts the sashes on a default.
void Ccv_SeteazaFiltruProfil(const TOVEngineBase& engine, const TListeCercevea& lists,
                             const TAlegereProfil& window, bool inwardSash, bool withoutHidden);

/// The sash that a drip bar is chosen for.
struct TAlegereLacrimar {
    TDataSet& Profile;        ///< the series' table
    TDataSet& Culori;         ///< its base colours
    const TDataSet* Cercevea; ///< standing on the sash; may be null
    const TProfil& ProfilJos; ///< at the bottom of the frame's opening
    QString CuloareBazaCcv;
    QString TipFerUsa;
};

enum class TLacrimarPrescris {
    Nu,    ///< the sash needs none above this bottom profile
    Gasit, ///< the list stands on the one that it needs
    Lipsa, ///< it needs one that the list lacks
};

/// Filters the list of drip bars.
TLacrimarPrescris Ccv_SeteazaTabelLacrimarDupaCcv(const TOVEngineBase& engine, TDataSet& dripBars,
                                                  const TAlegereLacrimar& sash);
