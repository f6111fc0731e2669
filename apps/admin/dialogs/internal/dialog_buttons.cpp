/*
 * Makes a right-aligned row of two buttons; the caller must put the returned layout into the
 * dialog, which also gives the buttons their parent.
 */
#include "apps/admin/dialogs/internal/dialog_buttons.h"

#include "desktop/controls/base/form_controls.h"

#include <QDialog>
#include <QHBoxLayout>
#include <QPushButton>

QLayout* DialogButtons(QDialog& dialog, const std::function<void()>& onOK) {
    auto* btnOK = new QPushButton("OK");
    auto* btnCancel = new QPushButton(Tradus("Anulează"));
    btnOK->setObjectName("btnOK");
    btnCancel->setObjectName("btnCancel");
    btnOK->setDefault(true);
    // Unlike "Anulează" this does not close the dialog by itself; onOK has to.
    QObject::connect(btnOK, &QPushButton::clicked, &dialog, onOK);
    QObject::connect(btnCancel, &QPushButton::clicked, &dialog, &QDialog::reject);
    auto* buttons = new QHBoxLayout;
    buttons->addStretch();
    buttons->addWidget(btnOK);
    buttons->addWidget(btnCancel);
    return buttons;
}
