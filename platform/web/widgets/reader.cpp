#include "platform/web/widgets/reader.h"

TWebReader::TWebReader(const QString& name, const QString& label, THide hide)
    : TWebEdit("reader", name, label) {
    SetReadOnly(true);
    Set("hideAll", hide == THide::All);
}

void TWebReader::Receive(const QString& event, const QJsonObject& details) {
    if (event == "start") {
        if (OnStart)
            OnStart();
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
