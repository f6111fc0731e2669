#include "platform/web/internal/client_texts.h"

#include "platform/web/internal/assets.h"

#include <QJsonDocument>

QJsonObject ClientTexts(const QString& code,
                        const std::function<QString(const QString&)>& translate) {
    const QJsonObject known = QJsonDocument::fromJson(FindAsset("texts.json")->Content).object();
    QJsonObject texts;
    for (auto text = known.begin(); text != known.end(); ++text) {
        const QJsonObject source = text->toObject();
        const QString romanian = source["ro"].toString();
        const QString translated = translate ? translate(romanian) : romanian;
        const bool isKnown = code != "en" && (code == "ro" || translated != romanian);
        texts[text.key()] = isKnown ? translated : source["en"].toString();
    }
    return texts;
}
