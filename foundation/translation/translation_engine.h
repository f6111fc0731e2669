#pragma once

#include "foundation/translation/design_data.h"

#include <memory>
#include <optional>

class QObject;
class TFolderCache;
class TOVTrsStringsV2;

/// Where a text was met that has no translation yet.
struct TTextOrigin {
    QString Name; ///< a template's file name, a window
    bool FromReport = false;
};

/// The translation out of Romanian, the language that all texts are written in, for one program or
/// one session of a server. What has no translation stays Romanian, also when the table of a
/// language is missing.
///
/// Any number of threads may read texts, as long as none changes the language or adds texts.
class TOVTrsEngineV2 {
public:
    /// Reads the tables "<language>.cds" of the folder, TranslationFolder() when empty.
    explicit TOVTrsEngineV2(const QString& standardFolder = {}, const QString& language = {});
    ~TOVTrsEngineV2();

    const TOVTrsStringsV2& TS() const;
    TOVTrsStringsV2& TS();
    const TTraducereDate& TradDate() const;

    // The language. "English" stands for an empty name, and for one that is no plain word, since
    // names also come from browsers.
    void SetLangASCIIName(const QString& language);
    void SetLangUnicodeName(const QString& nativeName);
    const QString& LangASCIIName() const;
    QString LangUnicodeName() const;

    /// The design data brings translations of its own, and those that the plant has added. The
    /// cache must live until another one, or none, takes its place.
    void SetDateCache(TFolderCache* cache);

    // Texts. A missing one can be added to the added translations, where translators find it.
    QString TranslateAnyText(const QString& text) const;
    QString TranslateText(const QString& text, const TTextOrigin& addMissing);

    /// Translates the captions of a form and of all that it holds. Each keeps its Romanian text, so
    /// that it can be called again after a change of language.
    void TranslateForm(QObject& form) const;

    // Texts that are known by the name of a variable.
    std::optional<QString> FindTranslatedVarText(const QString& name) const;
    QString TranslateVarText(const QString& name, const QString& text,
                             const TTextOrigin& addMissing);
    QString TranslateReportName(const QString& reportName, bool addMissing = false);

    // The added translations, kept in the design data as "Translation\<language>.cds".
    bool cdsAddTrs_Active() const;
    int cdsAddTrs_ChangeCount() const;
    void SaveAddTrs(); ///< nothing while the design data is an archive

    // Translations of earlier versions, kept in the design data in a folder for each language. A
    // text that gets added takes its translation from there.
    bool OLD_ExistaFolderVechi(const QString& language) const;
    bool cdsOldTrs_Active() const;
    void UpgradeTraducereVeche(); ///< adds those that aren't among the others yet
    void DeleteOldTrsFolder();    ///< of the current language

private:
    struct TTables;
    std::unique_ptr<TTables> FTables;
};

/// Whether a text says something in a language: it isn't a unit, a formula or the name of a
/// component.
bool TextDeTradus(const QString& text);
