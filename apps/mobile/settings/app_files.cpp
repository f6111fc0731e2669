#include "apps/mobile/settings/app_files.h"

#include "platform/base/files.h"
#include "platform/settings/ini_file.h"

#include <QFile>
#include <QHash>
#include <QLocale>

namespace {

constexpr char FileName[] = "Lang.ini", Section[] = "Traducere", Key[] = "Limba";

} // namespace

QString LimbaDupaCod(const QString& code) {
    static const QHash<QString, QString> languages = {
        {"BG", "Balgarski"}, {"CZ", "Cestina"},    {"DE", "Deutsch"},  {"EN", "English"},
        {"ES", "Espanol"},   {"SP", "Espanol"},    {"FR", "Francais"}, {"IT", "Italiano"},
        {"GR", "Greek"},     {"NL", "Nederlands"}, {"HU", "Magyar"},   {"RO", "Romana"},
        {"RU", "Ruski"},     {"RS", "Srpski"},     {"SV", "Svenska"},  {"SW", "Svenska"},
        {"PT", "Portugues"},
    };
    return languages.value(code.left(2).toUpper());
}

QString CitesteLimbaSalvata(const QString& folder, bool fromSystem) {
    const QString language = TIniFile(folder + FileName).ReadString(Section, Key);
    if (!language.isEmpty() && language != "?")
        return language;
    return fromSystem ? LimbaDupaCod(QLocale::system().name()) : QString();
}

void SalveazaLimba(const QString& folder, const QString& language) {
    TIniFile(folder + FileName).WriteString(Section, Key, language);
}

void SalveazaTextInFisier(const QString& text, const QString& fileName) {
    ReplaceFile(fileName, text.toUtf8());
}

QString CitesteTextDinFisier(const QString& fileName) {
    QFile file(fileName);
    return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
}
