#include "apps/admin/dialogs/memo_dialog.h"

#include "apps/admin/dialogs/internal/dialog_buttons.h"

#include <QDialog>
#include <QPlainTextEdit>
#include <QVBoxLayout>

std::optional<QString> EditeazaMemo(QWidget* parent, const QString& title, const QString& text) {
    QDialog dialog(parent);
    dialog.setObjectName("FormEditareMemo");
    dialog.setWindowTitle(title);
    dialog.resize(560, 420);
    auto* memo = new QPlainTextEdit(text);
    memo->setObjectName("Memo1");
    memo->setLineWrapMode(QPlainTextEdit::NoWrap);
    auto* layout = new QVBoxLayout(&dialog);
    layout->addWidget(memo);
    layout->addLayout(DialogButtons(dialog, [&dialog] { dialog.accept(); }));
    if (dialog.exec() != QDialog::Accepted)
        return {};
    return memo->toPlainText();
}
