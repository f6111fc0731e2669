#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/functions/profiles/profile_lists.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/fwd.h"

/// The tables from which something is being created: a series' profiles and colours, and the
/// settings of one of its sub-series. Tables that the series lacks stay closed.
class TSeriesTables : public TBazaDateCDS {
public:
    explicit TSeriesTables(TOVEngineBase& engine, TTabeleBazaDate further = {});

    /// Raises Exception for an unknown series, and stays with the one before.
    void DeschideTabeleSerie(const QString& series);

    // The settings. Without a row they all read as empty.
    /// Goes to the sub-series' row, else to the series' first; false when it has none.
    bool LocateSettings(const QString& subSeries);
    QString Setting(const QString& column) const;
    bool IsSet(const QString& column) const { return !Setting(column).isEmpty(); }
    void SaveSettings(const QMap<QString, QString>& values);

    // Lists to choose from
    /// Makes it a cursor over all profiles, with filtering on. Its AfterScroll isn't called.
    void OpenList(TClientDataSet& list, const QString& order) const;
    /// For the main list of a creation: by name where the user prefers that.
    QString PreferredOrder(const QString& byCode) const;
    /// The steels that fit the list's current profile.
    void FillSteels(TClientDataSet& steels, const TDataSet& list, const TCuloareSimplu& colour,
                    const QString& itemType) const;
    TAlegereProfil ChoiceFor(const TFereastraUsa& window, const TCuloareSimplu& colour,
                             bool inSetariInitiale) const;

    QString CategoryOf(const QString& baseColour) const; ///< the table then stands on that colour
    TTabeleProfil ForProfile(TDataSet& list, TDataSet* steels = nullptr) const;
    /// The list's current profile, with the current one of the steels.
    TProfil ProfileFrom(TDataSet& list, TDataSet* steels, const TProfilCerut& wanted) const;

private:
    TOVEngineBase& FOVEng;
};

/// A closed table has no such row.
bool LocateIfOpen(TDataSet& table, const QString& fieldNames, const QVariantList& values);

/// The names of the profile sets that a table shows.
TStringList NamesOfSets(TDataSet& sets, bool withEmptyLine);
