/*
 * Translates by looking up the Romanian text itself in one table that all callers share. The
 * returned function keeps only whether the language was English at that time, so another language
 * needs a new call.
 */
#include "platform/web/example/words.h"

#include <QHash>

std::function<QString(const QString&)> Translator(const QString& language) {
    static const QHash<QString, QString> english = {
        {"Atelier", "Workshop"},
        {"Temă", "Theme"},
        {"Limbă", "Language"},
        {"Cod bare", "Barcode"},
        {"Ecran complet", "Full screen"},
        {"Ecuson necunoscut", "Unknown badge"},
        {"Scanați o fereastră", "Scan a window"},
        {"Setări", "Settings"},
        {"Document", "Document"},
        {"Desene", "Drawings"},
        {"Diverse", "More"},
        {"Marchează toate ca citite", "Mark all as read"},
        {"Exportă lista", "Export the list"},
        {"Fereastra", "Window"},
        {"Date", "Data"},
        {"Imprimantă", "Printer"},
        {"Închide", "Close"},
        {"Denumire", "Name"},
        {"Pachet", "Package"},
        {"Observații", "Remarks"},
        {"Citit", "Read"},
        {"Lățime", "Width"},
        {"Înălțime", "Height"},
        {"Cod", "Code"},
    };
    // A text without an entry comes back unchanged, as does every text for a language other than
    // "en".
    return [isEnglish = language == "en"](const QString& text) {
        return isEnglish ? english.value(text, text) : text;
    };
}
