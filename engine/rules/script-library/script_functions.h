#pragma once

#include "platform/script/library.h"

class TOVEngineBase;
class TStringList;
class TZDClientDataSet;

/// What an editor of scripts tells about a function.
struct TScriptFunctionHelp {
    QString Head;
    QString Category;
    QString Description;
};

/// The tables of the design data that scripts have opened. They stay open, with their filters.
class TScriptTables {
public:
    explicit TScriptTables(TOVEngineBase& engine);
    ~TScriptTables();

    /// The same table for the same two names; it is loaded again when its file has changed.
    TZDClientDataSet& Open(const QString& path, const QString& internalName);

    void ClearUsed() { FUsed.clear(); }
    QString UsedList() const; ///< three lines for each file: its sub-folder, name and date
    bool AnyChangedSince(const QString& usedList) const;

private:
    TOVEngineBase& FEngine;
    std::map<std::pair<QString, QString>, std::unique_ptr<TZDClientDataSet>> FScriptTables;
    std::vector<std::pair<QString, QDateTime>> FUsed;
};

/// What all scripts of an engine share: the "OV_" functions, the classes of the model, and the
/// runtime with its limits. It outlives them.
class TFunctions {
public:
    explicit TFunctions(TOVEngineBase& engine);

    /// For a host to add its own to. The functions that need a report do nothing in it: the listing
    /// declares them again.
    std::shared_ptr<TScriptLibrary> NewLibrary() const;
    /// With the engine's present limits and locale, and the variables OVEngine and OVParentReport.
    std::unique_ptr<TScript> NewScript(std::shared_ptr<const TScriptLibrary> library);
    TScriptRuntime& Runtime();

    /// The lines of a script, with the texts of its head in the user's language.
    TStringList Translated(const QString& script) const;
    const std::vector<TScriptFunctionHelp>& Help() const { return FHelp; }

    TScriptTables Tables;
    /// Lets the user choose where a file goes; empty for "nowhere". Without it nothing is saved.
    std::function<QString(const QString& proposal, const QString& filter)> OnAskWhereToSave;

private:
    TOVEngineBase& FEngine;
    TScriptRuntime FRuntime;
    std::optional<QLocale> FLocale; ///< that the runtime's was made of
    TScriptLibrary FLibrary;
    std::vector<TScriptFunctionHelp> FHelp;
};
