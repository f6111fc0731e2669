/*
 * Links the plain names of languages to those that users read and finds which languages a folder
 * offers. IncarcaListaLimbi reads the folder and answers with native names; LimbaDisponibila picks
 * from that list and turns its choice back into a plain name. SetRegionOfServer stands apart and
 * sets the default locale of the process.
 */
#include "foundation/translation/languages.h"

#include <QCoreApplication>
#include <QDir>
#include <QLocale>

namespace {

struct TLanguage {
    QStringView AsciiName;
    QStringView NativeName;
};

constexpr TLanguage Languages[] = {
    {u"Espanol", u"Español"}, {u"Francais", u"Français"},   {u"Balgarski", u"Български"},
    {u"Greek", u"Ελληνικά"},  {u"Ruski", u"Русский"},       {u"Romana", u"Română"},
    {u"Cestina", u"Čeština"}, {u"Portugues", u"Português"},
};

} // namespace

QString NumeLimbaNativ(const QString& asciiName) {
    for (const TLanguage& language : Languages)
        if (language.AsciiName == asciiName)
            return language.NativeName.toString();
    return asciiName;
}

QString NumeLimbaASCII(const QString& nativeName) {
    for (const TLanguage& language : Languages)
        if (language.NativeName == nativeName)
            return language.AsciiName.toString();
    return nativeName;
}

QString TranslationFolder() {
    return QCoreApplication::applicationDirPath() + "/Translation/";
}

TStringList IncarcaListaLimbi(const QString& folder) {
    const QDir tables(folder);
    TStringList languages;
    if (!tables.exists("English.cds"))
        return languages;
    for (const QFileInfo& table : tables.entryInfoList({"*.cds"}, QDir::Files, QDir::Name))
        languages.Add(NumeLimbaNativ(table.completeBaseName()));
    return languages;
}

QString LimbaDisponibila(const QString& folder, const QString& asciiName) {
    const TStringList languages = IncarcaListaLimbi(folder);
    // With an empty list there is nothing to choose from, so the name is answered as it came.
    if (languages.IsEmpty() || languages.Contains(NumeLimbaNativ(asciiName)))
        return asciiName;
    // The files are sorted by name: with English.cds and Romana.cds there, a request for Espanol
    // gives English.
    return NumeLimbaASCII(languages[0]);
}

void SetRegionOfServer() {
    const QLocale region;
    // A short date that begins with the month, such as M/d/yy, marks the American order.
    const bool isAmerican = region.dateFormat(QLocale::ShortFormat).startsWith('M');
    if (region.language() == QLocale::C || isAmerican)
        QLocale::setDefault(QLocale::Romanian);
}
