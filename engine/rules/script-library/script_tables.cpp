/*
 * Keeps the tables that scripts open and notes which files they came from, so that a stored result
 * can later be tested against newer files. Open feeds both FScriptTables and FUsed; UsedList
 * writes FUsed as text, and AnyChangedSince reads that same layout back, so the two must change
 * together. Clearing FUsed closes no table.
 */
#include "engine/core/engine_base.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/files/files.h"
#include "foundation/numbers/rounding.h"
#include "foundation/sql/text.h"
#include "platform/script/formatting.h"

TScriptTables::TScriptTables(TOVEngineBase& engine) : FEngine(engine) {}

TScriptTables::~TScriptTables() = default;

TZDClientDataSet& TScriptTables::Open(const QString& path, const QString& internalName) {
    // Makes spellings of one path equal: "sub/a.cds" and "Sub\A.cds" both become "SUB\A.CDS".
    const auto keyOf = [](QString name) { return name.replace('/', '\\').toUpper(); };
    const QString name = internalName.isEmpty() ? "Base_019437562904543533234" : internalName;
    const std::pair key(keyOf(path), name.toUpper());
    const auto known = FScriptTables.find(key);
    // A new table enters the map only after OpenTable has returned, so an exception there leaves
    // no half-opened table behind.
    auto fresh = known == FScriptTables.end() ? std::make_unique<TZDClientDataSet>() : nullptr;
    TZDClientDataSet& table = fresh ? *fresh : *known->second;
    table.SetName(name);
    FEngine.DateCache().OpenTable(table, path);
    if (fresh)
        FScriptTables.emplace(key, std::move(fresh));

    const auto isThisFile = [&](const auto& used) { return keyOf(used.first) == key.first; };
    // A file opened under two internal names is noted once, with its date at the first noting. A
    // table that is not active after opening is not noted.
    if (table.Active() && std::ranges::none_of(FUsed, isThisFile))
        FUsed.emplace_back(path, FEngine.DateCache().GetFileDate(path));
    return table;
}

QString TScriptTables::UsedList() const {
    TStringList lines;
    for (const auto& [path, date] : FUsed)
        lines.AddStrings({ExtrageCaleFisier(path), ExtrageNumeFisier(path), DataOraSQL(date)});
    return lines.Text();
}

bool TScriptTables::AnyChangedSince(const QString& usedList) const {
    // The list holds whole seconds.
    const auto moment = [](const QDateTime& date) {
        // Milliseconds go first: a file of 10:15:30.420 must equal the 10:15:30 that the list
        // holds.
        return RotunjesteLaCifra(Pascal::DaysOf(date.addMSecs(-date.time().msec())), -5);
    };
    const QStringList parts = usedList.split('\n');
    // Takes whole groups of three only. One file with a closing line break splits into four parts,
    // so the loop runs for 0 and stops at 3; an empty list has one part and reports no change.
    for (qsizetype i = 0; i + 2 < parts.size(); i += 3) {
        // Folder and name are joined with nothing between them, so the folder line must end in its
        // own separator. Trimming also removes a carriage return left by the split.
        const QDateTime present =
            FEngine.DateCache().GetFileDate(parts[i].trimmed() + parts[i + 1].trimmed());
        try {
            if (moment(present) > moment(DataOraDinTextSQL(parts[i + 2].trimmed()).toDateTime()))
                return true;
        } catch (const EConvertError&) {
            return true; // a damaged list, from an order file, proves nothing
        }
    }
    return false;
}
