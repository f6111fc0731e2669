/*
 * Keeps one process-wide pointer to the engine that controls translate with, and answers their
 * questions through it. The pointer does not own the engine: CreeazaMotorTraducere hands ownership
 * to its caller and leaves just the address here. While it is null, texts come back unchanged.
 */
#include "foundation/translation/process_translator.h"

#include "foundation/translation/languages.h"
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

std::unique_ptr<TOVTrsEngineV2> CreeazaMotorTraducere(const QString& folder,
                                                      const QString& language) {
    // LimbaDisponibila may put the folder's first language in place of a missing one, say
    // Balgarski for Espanol; the comparison notices this and takes English instead.
    const bool isAvailable = LimbaDisponibila(folder, language) == language;
    auto engine = std::make_unique<TOVTrsEngineV2>(folder, isAvailable ? language : "English");
    SetProcessTranslator(engine.get());
    return engine;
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
