#include "engine/design/totals/window_results.h"

#include "engine/model/panel.h"

namespace {

QString MessagesOfWindows(const TPanou& panel, QString (*messagesOf)(const TFereastraUsa&)) {
    QString text;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        text += messagesOf(*window) + "\r\n\r\n";
    return text.trimmed();
}

} // namespace

// Messages

void Msg_Rezistenta_Clear(TObjComanda& item) {
    for (TFereastraUsa* window : WindowsOfItem(item))
        for (TStringList* messages :
             {&window->FMsgErr_Rezistenta, &window->FMsgBlockReports_Rezistenta,
              &window->FMsgBlockSave_Rezistenta, &window->FReportsMsg_Rezistenta})
            messages->Clear();
}

QString MsgErrComplet(const TFereastraUsa& window) {
    return window.FMsgErr.Text().trimmed();
}

QString MsgErrRezistentaComplet(const TFereastraUsa& window) {
    return window.FMsgErr_Rezistenta.Text().trimmed();
}

QString ReportsMsgComplet(const TFereastraUsa& window) {
    QString text;
    for (const TStringList* notes : {&window.FReportsMsg, &window.FReportsMsg_Rezistenta})
        if (const QString lines = notes->Text().trimmed(); !lines.isEmpty())
            text += lines + "\r\n";
    for (const TOchi* opening : window.FOchiuri)
        text += opening->FMsgReports_IntroducereSetFeronerie.Text() + "\r\n";
    return text.trimmed();
}

QString MsgErrComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, MsgErrComplet);
}

QString MsgErrRezistentaComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, MsgErrRezistentaComplet);
}

QString ReportsMsgComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, ReportsMsgComplet);
}
