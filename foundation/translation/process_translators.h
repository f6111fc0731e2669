#pragma once

#include "foundation/translation/text_category.h"

#include <QString>

#include <functional>

/// The translators of a desktop program, for controls that know no translation engine. They are
/// empty until TOVTrsEngineV2::PublishTranslators; a server leaves them so, as each of its sessions
/// has a language of its own.
struct TProcessTranslators {
    std::function<QString(const QString& text)> AnyText;
    std::function<QString(TCategorieTraducereBazaDate category, const QString& text)> DesignData;
    std::function<QString(const QString& fieldName)> FieldName;
    std::function<QString(const QString& caption)> FieldNameOfCaption;
};
TProcessTranslators& ProcessTranslators();

// Without a translator each answers what it was given.
QString NumeCampTradus(const QString& fieldName);
QString NumeCampNetradus(const QString& caption);
/// An item of a list whose items are kept in Romanian.
QString TranslateItem(TCategorieTraducereBazaDate category, const QString& text);
