/*
 * Keeps settings as rows found by category and name, either in a file that is written whole or in
 * a database table with cached updates. The file store loads its rows once, brings older layouts
 * up to date and notes the keys reported to Changed. Its Save reads the file again under a folder
 * lock and carries over only those keys, so settings that another program has saved meanwhile
 * survive; an edit that isn't reported is lost there. The table store leaves the tracking to its
 * query and saves at the latest when it is destroyed.
 */
#include "foundation/settings/internal/settings_store.h"

#include "foundation/data/copying.h"
#include "foundation/data/editing.h"
#include "foundation/data/structure.h"
#include "platform/base/folder_lock.h"

namespace {

constexpr char KeyFields[] = "Categorie;Denumire";

// New files are made from this list and older ones are measured against it, so a column added here
// reaches both.
const TFieldDefs& Columns() {
    static const TFieldDefs columns{{"Categorie", TFieldKind::WideString, 100},
                                    {"Denumire", TFieldKind::WideString, 100},
                                    {"ValAnsiStr", TFieldKind::Memo},
                                    {"ValStr", TFieldKind::WideMemo},
                                    {"ValInt", TFieldKind::Int32},
                                    {"ValFloat", TFieldKind::Float},
                                    {"ValBool", TFieldKind::String, 1}};
    return columns;
}

void CreateEmpty(TClientDataSet& rows) {
    rows.Close();
    rows.FieldDefs() = Columns();
    rows.CreateDataSet();
    rows.SetLogChanges(false);
}

/// Older files lack some of the columns, or have them too narrow. Answers whether it did.
bool Load(TClientDataSet& rows, const QByteArray& packet) {
    rows.LoadFromBytes(packet);
    // Folds the edits that the packet may carry in its change log into the rows; with the log off,
    // later saves hold just the current ones.
    rows.MergeChangeLog();
    rows.SetLogChanges(false);
    // A copy from before the changes, for the comparison at the end.
    const TFieldDefs stored = rows.FieldDefs();
    for (const TFieldDef& column : Columns()) {
        AdaugaCampCDS(rows, column);
        // Widens only: a Denumire of 50 becomes 100, one of 200 stays.
        if (rows.FieldByName(column.Name).Size() < column.Size)
            ModificaDimensiuneCampCDS(rows, column.Name, column.Size);
    }
    // Comes after the loop, which made sure that the column exists.
    if (rows.FieldByName("ValStr").Kind() != TFieldKind::WideMemo)
        ModificaTipCampuriCDS(rows, {"ValStr"}, TFieldKind::WideMemo);
    return rows.FieldDefs() != stored;
}

} // namespace

// ---- in a file

TSettingsInFile::TSettingsInFile(TFile file, const TOptiuniSetari& options)
    : FFile(std::move(file)), FOptions(options) {
    FRows.SetIndexFieldNames(KeyFields); // finds settings in logarithmic time
    Open();
}

void TSettingsInFile::Open() {
    // Set before anything is read, so that Rows doesn't look for a missing file again at each
    // call.
    FOpened = true;
    bool create = FOptions.CreateMissing;
    if (FFile.Exists()) {
        try {
            // Load comes first in the condition because the rows are needed in any case;
            // SaveUpgraded only decides whether the new layout also goes to the file.
            if (Load(FRows, FFile.Read()) && FOptions.SaveUpgraded)
                FFile.Write(FRows.SaveToBytes());
            return;
        } catch (const EFormatError&) {
            if (FOptions.OnDamaged)
                FOptions.OnDamaged(FFile.Name);
            // For a damaged file this option replaces CreateMissing; without it the file stays as
            // it is.
            create = FOptions.RecreateDamaged;
        }
    }
    if (create) {
        CreateEmpty(FRows);
        FFile.Write(FRows.SaveToBytes());
    }
}

TDataSet* TSettingsInFile::Rows() {
    if (!FOpened)
        Open();
    // Null when there was no usable file and none was made, so callers have to check.
    return FRows.Active() ? &FRows : nullptr;
}

void TSettingsInFile::Changed(const QString& category, const QString& name) {
    FChanged.emplace(category, name);
}

void TSettingsInFile::Save() {
    // Without a Write function the changes stay noted and nothing is saved.
    if (FChanged.empty() || !FFile.Write)
        return;
    // Held until the function returns, so that no other holder of the lock writes between the
    // reading and the writing here.
    const TFolderLock lock(FFile.LockFolder);
    TZDClientDataSet saved;
    saved.SetIndexFieldNames(KeyFields);
    // The rows to save if the file is gone; otherwise Load replaces them with those of the file.
    CopiazaCDS(saved, FRows);
    try {
        if (FFile.Exists())
            Load(saved, FFile.Read());
    } catch (const EFormatError&) { // damaged since it was read: what is known here makes it whole
        CopiazaCDS(saved, FRows);
    }
    for (const auto& [category, name] : FChanged) {
        // Deleting first and then copying covers all cases: a changed row is replaced, a new one
        // is added, and one that was deleted here is missing from FRows and so stays deleted.
        const QVariantList key{category, name};
        if (saved.Locate(KeyFields, key))
            saved.Delete();
        if (FRows.Locate(KeyFields, key))
            AdaugaInregistrareCopie(FRows, saved);
    }
    FFile.Write(saved.SaveToBytes());
    // Takes over what others have saved. The noted keys are cleared only after the write, so if
    // that raises, the next Save tries them again.
    CopiazaCDS(FRows, saved);
    FChanged.clear();
}

void TSettingsInFile::Close() {
    // Drops changes that weren't saved; the next call of Rows reads the file anew.
    FRows.Close();
    FChanged.clear();
    FOpened = false;
}

// ---- in a database table

TSettingsInTable::TSettingsInTable(TQuery& table) : FTable(table) {
    FTable.SetIndexFieldNames(KeyFields);
}

TSettingsInTable::~TSettingsInTable() {
    // A failed save is only logged, since an exception must not leave the destructor.
    try {
        Save();
    } catch (const Exception& error) {
        qWarning("The settings of the database weren't saved: %s", error.what());
    }
}

TDataSet* TSettingsInTable::Rows() {
    FTable.Open();
    return &FTable;
}

void TSettingsInTable::Save() {
    // A table that was never opened has nothing to save and isn't opened for it.
    if (FTable.Active() && FTable.UpdatesPending())
        FTable.ApplyUpdates();
}

void TSettingsInTable::Refresh() {
    if (FTable.Active())
        FTable.Refresh();
}

void TSettingsInTable::Close() {
    FTable.Close();
}
