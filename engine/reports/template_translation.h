#pragma once

#include <QString>

#include <functional>

class TOVEngineBase;
class TReportTemplate;

/// Into the engine's language: its texts, the captions of its dialogs, and what its script assigns
/// to "TrsText_…". Those without a translation are entered where translators find them.
void TranslateTemplate(TOVEngineBase& engine, TReportTemplate& report, const QString& fileName);

/// Runs what may enter such texts, and saves them. An error is only logged.
void AddTranslations(TOVEngineBase& engine, const std::function<void()>& translate);

using TTextTranslator = std::function<QString(const QString& text)>;
/// Translators see a text with its expressions emptied: "Page [] of []". It stays as it is when the
/// translation has more of those than it can fill.
QString TranslatedAroundExpressions(const QString& text, const QString& delimiters,
                                    const TTextTranslator& translate);

using TVariableTranslator = std::function<QString(const QString& name, const QString& text)>;
QString TranslatedScriptTexts(const QString& script, const TVariableTranslator& translate);
