#include "foundation/settings/setari_date.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/data/editing.h"
#include "foundation/settings/internal/settings_store.h"
#include "platform/base/code_pages.h"
#include "platform/base/files.h"

#include <QFileInfo>

namespace {

constexpr char KeyFields[] = "Categorie;Denumire";

/// The setting's column, in the row that becomes current; null when there is none.
const TField* FindValue(TSettingsStore& store, const QString& category, const QString& name,
                        const char* column) {
    TDataSet* rows = store.Rows();
    return rows && rows->Locate(KeyFields, {category, name}) ? rows->FindField(column) : nullptr;
}

/// Files keep bytes as they are. A database has a text column, with a character for each byte.
bool HoldsBytes(const TField& field) {
    return field.Kind() == TFieldKind::Memo || !IsTextKind(field.Kind());
}

void Write(TSettingsStore& store, const QString& category, const QString& name, const char* column,
           const QVariant& value) {
    TDataSet& rows = *store.Rows();
    if (rows.Locate(KeyFields, {category, name})) {
        rows.Edit();
    } else {
        rows.Append();
        rows.FieldByName("Categorie").SetValue(category);
        rows.FieldByName("Denumire").SetValue(name);
    }
    rows.FieldByName(column).SetValue(value);
    rows.Post();
    store.Changed(category, name);
}

/// Writes a value that differs from the one that is there.
template <typename T>
void WriteIfChanged(TSettingsStore& store, const QString& category, const QString& name,
                    const char* column, const T& value, T (TField::*read)() const) {
    if (!store.Rows())
        return;
    const TField* field = FindValue(store, category, name, column);
    if (field && !field->IsNull() && (field->*read)() == value)
        return;
    try {
        Write(store, category, name, column, value);
    } catch (const EDatabaseError& error) {
        store.Rows()->Cancel();
        if (error.Kind() != EDatabaseError::TKind::KeyViolation &&
            error.Kind() != EDatabaseError::TKind::NotFound)
            throw;
        store.Refresh(); // another program has just added or deleted the setting
        Write(store, category, name, column, value);
    }
}

} // namespace

TSetariDateCDS::TSetariDateCDS(const QString& fileName, const TOptiuniSetari& options)
    : FStore(std::make_unique<TSettingsInFile>(
          TSettingsInFile::TFile{
              fileName, QFileInfo(fileName).absolutePath(),
              [fileName] { return QFileInfo::exists(fileName); },
              [fileName] { return ReadWholeFile(fileName); },
              [fileName, isPrivate = options.Private](const QByteArray& content) {
                  ReplaceFile(fileName, content, isPrivate);
              }},
          options)) {}

TSetariDateCDS::TSetariDateCDS(TFolderCache& cache, const QString& path,
                               const TOptiuniSetari& options)
    : FStore(std::make_unique<TSettingsInFile>(
          TSettingsInFile::TFile{path, cache.Folder(),
                                 [&cache, path] { return cache.FileExists(path); },
                                 [&cache, path] { return cache.OpenFile(path); },
                                 [&cache, path](const QByteArray& content) {
                                     cache.SaveFile(path, content);
                                     cache.ArhivaOV_SaveMemoryArchive();
                                 }},
          options)) {}

TSetariDateCDS::TSetariDateCDS(TQuery& table) : FStore(std::make_unique<TSettingsInTable>(table)) {}

TSetariDateCDS::TSetariDateCDS(const QByteArray& packet)
    : FStore(std::make_unique<TSettingsInFile>(
          TSettingsInFile::TFile{{}, {}, [] { return true; }, [packet] { return packet; }, {}},
          TOptiuniSetari{})) {}

TSetariDateCDS::~TSetariDateCDS() = default;

bool TSetariDateCDS::FswInitializat() const {
    return FStore->Rows() != nullptr;
}

QString TSetariDateCDS::ReadValStr(const QString& category, const QString& name,
                                   const QString& defaultValue) const {
    const TField* field = FindValue(*FStore, category, name, "ValStr");
    return field ? field->AsString() : defaultValue;
}

int TSetariDateCDS::ReadValInt(const QString& category, const QString& name,
                               int defaultValue) const {
    const TField* field = FindValue(*FStore, category, name, "ValInt");
    return field ? field->AsInteger() : defaultValue;
}

double TSetariDateCDS::ReadValFloat(const QString& category, const QString& name,
                                    double defaultValue) const {
    const TField* field = FindValue(*FStore, category, name, "ValFloat");
    return field ? field->AsFloat() : defaultValue;
}

bool TSetariDateCDS::ReadValBool(const QString& category, const QString& name,
                                 bool defaultValue) const {
    const TField* field = FindValue(*FStore, category, name, "ValBool");
    return field ? !field->AsString().isEmpty() : defaultValue;
}

QByteArray TSetariDateCDS::ReadValAnsiStr(const QString& category, const QString& name,
                                          const QByteArray& defaultValue) const {
    const TField* field = FindValue(*FStore, category, name, "ValAnsiStr");
    if (!field)
        return defaultValue;
    return HoldsBytes(*field) ? field->AsBytes() : EncodeText(field->AsString(), 1252);
}

void TSetariDateCDS::WriteValStr(const QString& category, const QString& name,
                                 const QString& value) {
    WriteIfChanged(*FStore, category, name, "ValStr", value, &TField::AsString);
}

void TSetariDateCDS::WriteValInt(const QString& category, const QString& name, int value) {
    WriteIfChanged(*FStore, category, name, "ValInt", value, &TField::AsInteger);
}

void TSetariDateCDS::WriteValFloat(const QString& category, const QString& name, double value) {
    WriteIfChanged(*FStore, category, name, "ValFloat", value, &TField::AsFloat);
}

void TSetariDateCDS::WriteValBool(const QString& category, const QString& name, bool value) {
    WriteIfChanged(*FStore, category, name, "ValBool", QString(value ? "X" : ""),
                   &TField::AsString);
}

void TSetariDateCDS::WriteValAnsiStr(const QString& category, const QString& name,
                                     const QByteArray& value) {
    TDataSet* rows = FStore->Rows();
    if (!rows)
        return;
    if (HoldsBytes(rows->FieldByName("ValAnsiStr")))
        WriteIfChanged(*FStore, category, name, "ValAnsiStr", value, &TField::AsBytes);
    else
        WriteIfChanged(*FStore, category, name, "ValAnsiStr", DecodeText(value, 1252),
                       &TField::AsString);
}

void TSetariDateCDS::DeleteVal(const QString& category, const QString& name) {
    if (!FindValue(*FStore, category, name, "Denumire"))
        return;
    FStore->Rows()->Delete();
    FStore->Changed(category, name);
}

void TSetariDateCDS::DubleazaDenumire(const QString& category, const QString& name,
                                      const QString& newName) {
    if (name == newName || !FindValue(*FStore, category, name, "Denumire"))
        return;
    DeleteVal(category, newName);
    FindValue(*FStore, category, name, "Denumire");
    TDataSet& rows = *FStore->Rows();
    AdaugaInregistrareCopie(rows, rows, {{"Denumire", newName}});
    FStore->Changed(category, newName);
}

void TSetariDateCDS::SchimbaDenumire(const QString& category, const QString& name,
                                     const QString& newName) {
    if (name == newName)
        return;
    DubleazaDenumire(category, name, newName);
    DeleteVal(category, name);
}

void TSetariDateCDS::SalveazaSetari() {
    if (!SalvareBlocata && FswInitializat())
        FStore->Save();
}

void TSetariDateCDS::ReimprospateazaDacaEstePeServer() {
    FStore->Refresh();
}

void TSetariDateCDS::InchideFisierSetari() {
    FStore->Close();
}
