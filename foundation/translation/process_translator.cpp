#include "foundation/translation/process_translator.h"

#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

namespace {
const TOVTrsEngineV2* CurrentTranslator = nullptr;
}

const TOVTrsEngineV2* ProcessTranslator() {
    return CurrentTranslator;
}

void SetProcessTranslator(const TOVTrsEngineV2* engine) {
    CurrentTranslator = engine;
}

QString NumeCampTradus(const QString& fieldName) {
    return CurrentTranslator ? CurrentTranslator->TS().FTrsFN.TranslateFieldName(fieldName)
                             : fieldName;
}

QString NumeCampNetradus(const QString& caption) {
    return CurrentTranslator ? CurrentTranslator->TS().FTrsFN.FieldNameOfLabel(caption) : caption;
}

QString TranslateItem(TCategorieTraducereBazaDate category, const QString& text) {
    if (!CurrentTranslator)
        return text;
    return category == ttOrvanta ? CurrentTranslator->TranslateAnyText(text)
                                 : CurrentTranslator->TradDate().Traduce(category, text);
}
