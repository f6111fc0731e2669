/*
 * Keeps a page's dialog mark as the property "dialog", by which Receive tells whether Escape
 * closes it; other events go on to TWebPanel.
 */
#include "platform/web/web_session.h"

TWebPage::TWebPage(TWebSession& session, const QString& name, TWebLayout layout)
    : TWebPanel("page", layout, name), FSession(session) {}

TWebPage::~TWebPage() {
    FreeChildren(); // while they still find their page
}

void TWebPage::SetDialog(const QString& width, const QString& height) {
    Set("dialog", true);
    SetWidth(width);
    SetHeight(height);
    SetPadded(true);
}

void TWebPage::Receive(const QString& event, const QJsonObject& details) {
    if (event == "escape" && Is("dialog"))
        Close();
    else
        TWebPanel::Receive(event, details);
}

void TWebPage::Close(TWebResult result) {
    // Frees nothing yet, so a handler that closes its own page can go on using it until it
    // returns.
    FIsClosing = true;
    FResult = result;
    NoteChange();
}

void TWebPage::TranslatePage(const std::function<QString(const QString&)>& translate) {
    Translate(translate);
}
