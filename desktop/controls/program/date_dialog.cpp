/*
 * Asks for a day in a modal form and hands it back only once OK was accepted. The accepted handler
 * reads the field into a local that the return reads after exec(), so both share one stack frame.
 */
#include "desktop/controls/program/date_dialog.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/date_edit.h"

#include <QDialog>
#include <QDialogButtonBox>
#include <QFormLayout>

QDate AlegeData(QWidget* parent, const QString& label) {
    QDialog dialog(parent);
    dialog.setObjectName("FormSelectieData");
    dialog.setWindowTitle(Tradus("Dată"));
    auto* date = new TDateEdit;
    date->setObjectName("DateTimePicker1");
    date->SetValue(QDateTime::currentDateTime());
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    auto* form = new QFormLayout(&dialog);
    form->setContentsMargins(20, 20, 20, 20);
    form->setSpacing(10);
    form->addRow(label, date);
    form->addRow(buttons);

    QDate chosen;
    // Reading what was typed can fail, which Attempt catches. On a failure or an invalid date
    // accept() isn't reached, and the dialog stays open for another try.
    QObject::connect(buttons, &QDialogButtonBox::accepted, &dialog, [&] {
        if (Attempt(&dialog, [&] { chosen = date->Value().date(); }) && chosen.isValid())
            dialog.accept();
    });
    QObject::connect(buttons, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
    return dialog.exec() == QDialog::Accepted ? chosen : QDate();
}
