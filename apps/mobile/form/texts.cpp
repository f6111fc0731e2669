#include "apps/mobile/form/texts.h"

#include "apps/mobile/settings/app_files.h"
#include "foundation/translation/languages.h"

TTexts::TTexts(const QString& folder)
    : FFolder(folder), FLanguages(IncarcaListaLimbi(TranslationFolder())) {
    const QString saved = CitesteLimbaSalvata(folder, true);
    const bool isKnown = FLanguages.IndexOf(NumeLimbaNativ(saved)) >= 0;
    FEngine.SetLangASCIIName(isKnown ? saved : "English");
    SalveazaLimba(FFolder, FEngine.LangASCIIName());
}

QStringList TTexts::Languages() const {
    QStringList names;
    for (int i = 0; i < FLanguages.Count(); ++i)
        names.append(FLanguages[i]);
    return names;
}

QString TTexts::Language() const {
    return FEngine.LangUnicodeName();
}

void TTexts::SetLanguage(const QString& nativeName) {
    FEngine.SetLangUnicodeName(nativeName);
    emit changed();
    SalveazaLimba(FFolder, FEngine.LangASCIIName());
}
