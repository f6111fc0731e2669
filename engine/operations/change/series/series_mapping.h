#pragma once

#include "engine/design/structure/sashes.h"
#include "engine/operations/change/series/series_change.h"
#include "engine/operations/change/window_change.h"
#include "engine/operations/create/series_tables.h"

/// What a colour becomes in another series: the base colour keeps its name, or becomes the first of
/// its category. Foils that the series lacks are left out.
TCuloareSimplu ColourInSeries(const TOVEngineBase& engine, TCuloareSimplu colour,
                              const QString& oldSeries, const QString& newSeries);
/// The same for an item, which can't do without its foils: raises Exception for a missing one.
TCuloareSimplu ColourInSeries(const TObjComanda& item, const QString& newSeries);

/// The tables of the series that something is going into, and what its profiles, glass and hardware
/// become there.
class TSeriesMapping {
public:
    /// Raises Exception for a series that is unknown, or has no default hardware.
    TSeriesMapping(TOVEngineBase& engine, TSerieSiSubSerie target);

    const TSerieSiSubSerie Target;
    TSeriesTables FTab;

    /// Opens the change tables from that series, which all that follows needs. False for the target
    /// itself, and when one is missing: that is reported, if the order's items can't go on without.
    bool DeschideTabeleSchimbare(const TSerieSiSubSerie& from, const TComandaCFU* order,
                                 TStringTreeNode& messages);

    /// The old one, with a message, when it has no counterpart. A mullion comes with an opening
    /// beside it.
    TProfil ProfilInSerieNoua(const TProfil& old, const TProfilePlace& place,
                              TStringTreeNode& messages);
    TTermopan TermopanInSerieNoua(const TTermopan& old); ///< the old one when none is named
    /// How the sash of the old opening opens with its new top profile, and with what.
    void FeronerieInSerieNoua(TNewSash& sash, const TOchi& old, const QString& tipProfil,
                              TStringTreeNode& warnings);

    // These need no change tables.
    QString TipMontaj(const QString& old) const; ///< the series' own for one that it doesn't know
    TTermopan DefaultGlass(const TTermopan& orElse) const;

private:
    QString CodeOfSeries(const QString& series) const;
    TTermopan GlassNamed(const QString& name, const TTermopan& orElse) const;

    // Each goes to the row of the new profile, or answers the message for its lack.
    using TLack = std::optional<QString>;
    TLack LocateCounterpart(const TProfil& old, const TOchi* opening);
    TLack LocateMullion(const TProfil& old, bool isInOuterFrame);
    TLack LocateByChangeRow(const TProfil& old);
    bool LocateChangeOfVariant(const TProfil& old) const;
    bool LocateProfile(const QString& code, const QString& category, const QString& type) const;
    bool LocateProfile(const QString& code, const QString& category) const;
    QString NewCategory(const TProfil& old) const;
    QString NotInCatalogue(const QString& code, const QString& which) const;
    QString NotInChangeTable(const TProfil& old) const;

    TProfil CompleteazaProfilSerieNoua(const TProfil& old, TPozitieProfilSDSJ side,
                                       TStringTreeNode& messages);
    void TakeColours(TProfil& profile, const TProfil& old, TStringTreeNode& messages);
    void CheckFoils(const TProfil& profile, TStringTreeNode& messages) const;
    void TakeSteel(TProfil& profile, const TProfil& old);
    TFeronerie DefaultHardware(const TOchi& old, TStringTreeNode& warnings);

    TOVEngineBase& FOVEng;
};
