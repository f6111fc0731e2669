#pragma once

#include "foundation/text/string_list.h"
#include "foundation/translation/translation_engine.h"

#include <QObject>

/// The app's texts in the language that the user has chosen.
class TTexts : public QObject {
    Q_OBJECT
    Q_PROPERTY(QString language READ Language NOTIFY changed)
    Q_PROPERTY(QStringList languages READ Languages CONSTANT)

public:
    /// The folder has the app's files.
    explicit TTexts(const QString& folder);

    /// By their names in themselves: "Română".
    QStringList Languages() const;
    QString Language() const;
    void SetLanguage(const QString& nativeName); ///< also saves it; raises EFileError
    const QString& ASCIIName() const { return FEngine.LangASCIIName(); }

    const TOVTrsStringsV2& TS() const { return FEngine.TS(); }
    Q_INVOKABLE QString Translate(const QString& text) const {
        return FEngine.TranslateAnyText(text);
    }

signals:
    void changed();

private:
    QString FFolder;
    TStringList FLanguages;
    TOVTrsEngineV2 FEngine;
};
