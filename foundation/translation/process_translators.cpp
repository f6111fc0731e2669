/*
 * Gives controls their translations through functions held in one shared object, and answers with
 * the input while a function is empty.
 */
#include "foundation/translation/process_translators.h"

TProcessTranslators& ProcessTranslators() {
    // Built at the first call, so it is ready even for code that runs before main.
    static TProcessTranslators translators;
    return translators;
}

QString NumeCampTradus(const QString& fieldName) {
    const auto& translate = ProcessTranslators().FieldName;
    return translate ? translate(fieldName) : fieldName;
}

QString NumeCampNetradus(const QString& caption) {
    const auto& translate = ProcessTranslators().FieldNameOfCaption;
    return translate ? translate(caption) : caption;
}

QString TranslateItem(TCategorieTraducereBazaDate category, const QString& text) {
    const TProcessTranslators& translators = ProcessTranslators();
    if (category == ttNu)
        return text;
    // Without AnyText this category falls through to DesignData.
    if (category == ttOrvanta && translators.AnyText)
        return translators.AnyText(text);
    return translators.DesignData ? translators.DesignData(category, text) : text;
}
