/*
 * Shows a text in a plain editor inside a TFormDialog and hands on the edited version.
 */
#include "apps/admin/dialogs/memo_dialog.h"

#include "apps/admin/dialogs/form_dialog.h"

#include <QFormLayout>
#include <QPlainTextEdit>

void EditeazaMemo(QWidget* parent, const QString& title, const QString& explanation,
                  const QString& text, const std::function<void(const QString& text)>& store) {
    TFormDialog dialog(parent, title, explanation);
    dialog.setObjectName("FormEditareMemo");
    dialog.resize(560, 420);
    auto* memo = new QPlainTextEdit(text);
    memo->setObjectName("Memo1");
    memo->setLineWrapMode(QPlainTextEdit::NoWrap);
    memo->setTabChangesFocus(true);
    dialog.Form().addRow(memo);
    // toPlainText() parts the lines by '\n' alone, so "a\nb" reaches store as "a\r\nb".
    dialog.Ask([&] { store(memo->toPlainText().replace('\n', "\r\n")); });
}
