/*
 * Builds a form that callers fill through Form(); Ask then puts the buttons below their rows and
 * runs the dialog modally, so fields must be added before it.
 */
#include "apps/admin/dialogs/form_dialog.h"

#include "desktop/controls/base/errors.h"

#include <QDialogButtonBox>
#include <QFormLayout>
#include <QLabel>

TFormDialog::TFormDialog(QWidget* parent, const QString& title, const QString& explanation)
    : QDialog(parent), FForm(new QFormLayout(this)) {
    setWindowTitle(title);
    setMinimumWidth(460);
    FForm->setContentsMargins(16, 16, 16, 16);
    FForm->setSpacing(10);
    if (explanation.isEmpty())
        return;
    auto* label = new QLabel(explanation);
    label->setWordWrap(true);
    FForm->addRow(label);
}

bool TFormDialog::Ask(const std::function<void()>& store) {
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    FForm->addRow(buttons);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    // Attempt is false when store throws; the dialog is then not accepted and exec() goes on
    // waiting.
    connect(buttons, &QDialogButtonBox::accepted, this, [this, store] {
        if (Attempt(this, store))
            accept();
    });
    return exec() == QDialog::Accepted;
}
