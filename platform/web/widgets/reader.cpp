#include "platform/web/widgets/reader.h"

#include <QJsonArray>

TWebReader::TWebReader(const QString& name, const QString& label)
    : TWebEdit("reader", name, label) {
    SetReadOnly(true);
}

void TWebReader::HideOnly(const QStringList& prefixes) {
    Set("hideOnly", QJsonArray::fromStringList(prefixes));
}

void TWebReader::Receive(const QString& event, const QJsonObject& details) {
    if (event == "start") {
        FColorBefore = Color();
        if (OnStart)
            OnStart();
    } else if (event == "giveUp") {
        SetColor(FColorBefore);
    } else if (event == "code") {
        // The browser shows a code that isn't kept here, as it may be a secret: whatever the
        // program sets next is another text.
        TakeOver("text", "•");
        if (OnCode)
            OnCode(details["code"].toString());
    } else {
        TWebEdit::Receive(event, details);
    }
}
