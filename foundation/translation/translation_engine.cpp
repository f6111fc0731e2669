/*
 * Looks up Romanian texts in translations gathered from several tables, and collects those that
 * are missing. A change of language or cache reloads everything: first the language's own table,
 * then, with a cache, the design data, the added translations and those of earlier versions, and
 * at last the messages are translated from the result. Lookups read this state, while the calls
 * that add a text write it to the added table and to memory together. Added rows reach the cache
 * by SaveAddTrs, so it has to be called before the next reload.
 */
#include "foundation/translation/translation_engine.h"

#include "foundation/cache/folder_cache.h"
#include "foundation/log/log.h"
#include "foundation/translation/internal/translation_table.h"
#include "foundation/translation/internal/translations.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/process_translator.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"

#include <QFile>
#include <QMap>
#include <QRegularExpression>

namespace {

/// A table that can't be read must not keep a program from starting: its texts stay Romanian.
void LogErrors(const std::function<void()>& load) {
    // What the call had done before the throw stays: a table that fails halfway leaves its earlier
    // rows in use.
    try {
        load();
    } catch (const Exception& error) {
        TOVLog::SalveazaInLog("Translation: " + error.Message());
    }
}

void ReadTranslations(TDataSet& table, TTranslations& translations) {
    // The fields are fetched once, as they show the values of the row that the cursor stands on.
    const TField& name = table.FieldByName("Nume");
    const TField& text = table.FieldByName("Text");
    const TField& translation = table.FieldByName("TextTran");
    for (table.First(); !table.Eof(); table.Next())
        translations.Add(name.AsString(), text.AsString(), translation.AsString());
}

/// Earlier versions called the column of the Romanian text differently from table to table.
void ReadOldTranslations(TDataSet& table, QMap<QString, QString>& translations) {
    // The translation is found by its name, and the Romanian text is the first other field of a
    // text kind. With the fields Id, Denumire and TextTran, where Id is a number, that is
    // Denumire.
    const TField* translation = table.FindField("TextTran");
    const TField* text = nullptr;
    for (int i = 0; i < table.FieldCount() && !text; ++i)
        if (IsTextKind(table.Field(i).Kind()) && &table.Field(i) != translation)
            text = &table.Field(i);
    if (!text || !translation)
        return;
    // An empty translation is passed over, so it can't replace one from an earlier row or file. Of
    // several that aren't empty, the last wins.
    for (table.First(); !table.Eof(); table.Next())
        if (!translation->AsString().isEmpty())
            translations[text->AsString()] = translation->AsString();
}

} // namespace

struct TOVTrsEngineV2::TTables {
    QString StandardFolder;
    QString Language;
    TOVTrsStringsV2 Messages;
    TTraducereDate DesignData;
    TTranslations Translations; ///< of the language's table, and above them the added ones
    TFolderCache* Cache = nullptr;
    // Open only while a cache is set and the language isn't "Romana". While it is closed,
    // AddMissing and SaveAddTrs do nothing.
    TZDClientDataSet Added;
    QMap<QString, QString> Old; ///< of earlier versions, by text
    // The lambda looks in Translations at each call, so it follows a change of language. It holds
    // this pointer, so the structure must stay at its address, as it does behind the unique_ptr.
    TErrorTranslator Errors{
        [this](const QString& english) { return Translations.Translate({}, english); }};

    bool IsSourceLanguage() const { return Language == "Romana"; }
    QString AddedFile() const { return "Translation\\" + Language + ".cds"; }
    QString DesignDataFile() const { return "Translation\\Date\\" + Language + ".cds"; }

    void Load();
    void LoadDesignData();
    void LoadOldTranslations();
    void AddMissing(const QString& name, const QString& text, const TTextOrigin& origin);
};

TOVTrsEngineV2::TOVTrsEngineV2(const QString& standardFolder, const QString& language)
    : FTables(std::make_unique<TTables>()) {
    // Load puts the file name straight after this, so TranslationFolder() has to end in a
    // separator already.
    FTables->StandardFolder = standardFolder.isEmpty() ? TranslationFolder() : standardFolder + '/';
    SetLangASCIIName(language);
}

TOVTrsEngineV2::~TOVTrsEngineV2() {
    // Another engine may have been registered since. Just this one's own registration is
    // withdrawn, so that no pointer to it stays behind.
    if (ProcessTranslator() == this)
        SetProcessTranslator(nullptr);
}

TOVTrsStringsV2& TOVTrsEngineV2::TS() {
    return FTables->Messages;
}

const TOVTrsStringsV2& TOVTrsEngineV2::TS() const {
    return FTables->Messages;
}

const TTraducereDate& TOVTrsEngineV2::TradDate() const {
    return FTables->DesignData;
}

void TOVTrsEngineV2::SetLangASCIIName(const QString& language) {
    // The name becomes part of file paths, so dots and slashes don't pass: "../x" gives "English".
    static const QRegularExpression plainName("^[A-Za-z0-9 _-]+$");
    FTables->Language = plainName.match(language).hasMatch() ? language : "English";
    FTables->Load();
}

void TOVTrsEngineV2::SetLangUnicodeName(const QString& nativeName) {
    SetLangASCIIName(NumeLimbaASCII(nativeName));
}

const QString& TOVTrsEngineV2::LangASCIIName() const {
    return FTables->Language;
}

QString TOVTrsEngineV2::LangUnicodeName() const {
    return NumeLimbaNativ(FTables->Language);
}

void TOVTrsEngineV2::SetDateCache(TFolderCache* cache) {
    FTables->Cache = cache;
    FTables->Load();
}

void TOVTrsEngineV2::TTables::Load() {
    // Add puts entries on top of what is there, so those of the previous language must go first.
    Translations.Clear();
    const QString fileName = StandardFolder + Language + ".cds";
    if (QFile::exists(fileName))
        LogErrors([&] {
            TClientDataSet table;
            table.LoadFromFile(fileName);
            ReadTranslations(table, Translations);
        });
    // It comes after the language's table, so that added translations lie above it, and before
    // Messages, which are translated from both.
    LoadDesignData();
    Messages.Translate(Translations);
}

void TOVTrsEngineV2::TTables::LoadDesignData() {
    // Emptied ahead of the early returns, so that nothing of the previous language or cache
    // remains.
    Added.Close();
    DesignData.Clear();
    Old.clear();
    if (!Cache)
        return;

    // A catalogue's names may be in any language, while all texts are Romanian.
    LogErrors([&] {
        TZDClientDataSet table;
        // With this option a missing file leaves the table closed, which the next line tests.
        Cache->OpenTable(table, DesignDataFile(), TFisierLipsa::InchideTabelul);
        if (table.Active())
            DesignData.Load(table);
    });
    if (IsSourceLanguage())
        return;
    LogErrors([&] {
        Cache->OpenTable(Added, AddedFile(), TFisierLipsa::InchideTabelul);
        // Before the first save there is no file, so an empty table is made in memory.
        if (!Added.Active()) {
            Added.FieldDefs() = TranslationTableDefs(true);
            Added.CreateDataSet();
        }
        // cdsAddTrs_ChangeCount relies on this log to tell whether there is something to save.
        Added.SetLogChanges(true);
        ReadTranslations(Added, Translations);
    });
    // Guarded on its own: an unreadable old file ends the reading of old ones, but the added
    // translations stay in use.
    LogErrors([&] { LoadOldTranslations(); });
}

// Texts

QString TOVTrsEngineV2::TranslateAnyText(const QString& text) const {
    const QString* translation = FTables->Translations.FindText(text);
    return translation ? *translation : text;
}

QString TOVTrsEngineV2::TranslateText(const QString& text, const TTextOrigin& addMissing) {
    // Adding comes before the lookup, since AddMissing may bring a translation from Old that can
    // then be answered at once.
    if (!FTables->Translations.KnowsText(text))
        FTables->AddMissing({}, text, addMissing);
    return TranslateAnyText(text);
}

std::optional<QString> TOVTrsEngineV2::FindTranslatedVarText(const QString& name) const {
    const QString* translation = FTables->Translations.FindName(name);
    return translation ? std::optional(*translation) : std::nullopt;
}

QString TOVTrsEngineV2::TranslateVarText(const QString& name, const QString& text,
                                         const TTextOrigin& addMissing) {
    if (!FTables->Translations.KnowsName(name))
        FTables->AddMissing(name, text, addMissing);
    return FindTranslatedVarText(name).value_or(text);
}

QString TOVTrsEngineV2::TranslateReportName(const QString& reportName, bool addMissing) {
    // "Oferta" is looked up as "ReportsNames_Oferta". The prefix doesn't reach the caller, as the
    // bare name is what stands in for a missing translation.
    const QString name = "ReportsNames_" + reportName;
    return addMissing ? TranslateVarText(name, reportName, {"Reports list", true})
                      : FindTranslatedVarText(name).value_or(reportName);
}

// Added translations

void TOVTrsEngineV2::TTables::AddMissing(const QString& name, const QString& text,
                                         const TTextOrigin& origin) {
    if (!Added.Active())
        return;
    // Empty when earlier versions don't have the text. The row is added all the same, for a
    // translator to fill in.
    const QString translation = Old.value(text);
    Added.Append();
    Added.FieldByName("Nume").SetValue(name);
    Added.FieldByName("Text").SetValue(text);
    Added.FieldByName("TextTran").SetValue(translation);
    Added.FieldByName("Origine").SetValue(origin.Name.left(100));
    Added.FieldByName("Raport").SetValue(origin.FromReport ? "X" : "");
    Added.Post();
    // Memory gets the same entry as the table, so that the next lookup knows the text and no
    // second row is appended.
    Translations.Add(name, text, translation);
}

bool TOVTrsEngineV2::cdsAddTrs_Active() const {
    return FTables->Added.Active();
}

int TOVTrsEngineV2::cdsAddTrs_ChangeCount() const {
    return cdsAddTrs_Active() ? FTables->Added.ChangeCount() : 0;
}

void TOVTrsEngineV2::SaveAddTrs() {
    // An active table implies a cache, since LoadDesignData opens it only with one. The second
    // test relies on this order.
    if (!cdsAddTrs_Active() || FTables->Cache->ArhivaOV_Active())
        return;
    // The saved file then holds plain rows, and counting of changes starts anew.
    FTables->Added.MergeChangeLog();
    FTables->Cache->SaveTable(FTables->Added, FTables->AddedFile());
}

// Translations of earlier versions

bool TOVTrsEngineV2::OLD_ExistaFolderVechi(const QString& language) const {
    return FTables->Cache &&
           !FTables->Cache->GetFilesWithExtensionRecursive(language, ".cds").IsEmpty();
}

void TOVTrsEngineV2::TTables::LoadOldTranslations() {
    for (const QString& file : Cache->GetFilesWithExtensionRecursive(Language, ".cds")) {
        TZDClientDataSet table;
        // The files are named relative to the language's folder, so it is put in front again.
        Cache->OpenTable(table, Language + '\\' + file);
        ReadOldTranslations(table, Old);
    }
}

bool TOVTrsEngineV2::cdsOldTrs_Active() const {
    return !FTables->Old.isEmpty();
}

// AddMissing fetches the translation from Old by the same text. The new rows still need
// SaveAddTrs.
void TOVTrsEngineV2::UpgradeTraducereVeche() {
    for (const QString& text : FTables->Old.keys())
        if (!FTables->Translations.KnowsText(text))
            FTables->AddMissing({}, text, {});
}

// A cache must be set. Texts that UpgradeTraducereVeche has copied stay among the added ones,
// while the others are forgotten along with the files.
void TOVTrsEngineV2::DeleteOldTrsFolder() {
    const QString& folder = FTables->Language;
    for (const QString& file : FTables->Cache->GetFilesWithExtensionRecursive(folder, {}))
        FTables->Cache->DeleteFile(folder + '\\' + file);
    FTables->Old.clear();
}
