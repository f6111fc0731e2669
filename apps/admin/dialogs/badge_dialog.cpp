#include "apps/admin/dialogs/badge_dialog.h"

#include "apps/admin/dialogs/internal/dialog_buttons.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"

#include <QDialog>
#include <QFormLayout>
#include <QLineEdit>

bool SchimbaParola(QWidget* parent, const TOVTrsStringsV2& texts, const QString& userName,
                   const QString& prefix, const std::function<void(const TBadge& badge)>& store) {
    QDialog dialog(parent);
    dialog.setObjectName("FormSchimbaParola");
    dialog.setWindowTitle(texts.rsSchimbaParola + " - " + userName);
    auto* form = new QFormLayout(&dialog);
    form->setContentsMargins(20, 20, 20, 20);
    form->setSpacing(10);
    const auto add = [&](const QString& label, const char* name) {
        auto* field = new QLineEdit;
        field->setObjectName(name);
        field->setMinimumWidth(260);
        form->addRow(label, field);
        return field;
    };
    QLineEdit* edtPrefix = add(Tradus("Prefix"), "edtPrefix");
    QLineEdit* edtParola = add(texts.rsNouaParola, "edtParola");
    QLineEdit* edtParola2 = add(texts.rsReintroducetiParola, "edtParola2");
    edtParola->setEchoMode(QLineEdit::Password);
    edtParola2->setEchoMode(QLineEdit::Password);
    edtPrefix->setText(prefix);
    edtParola->setFocus();

    form->addRow(DialogButtons(dialog, [&] {
        const bool isStored = Attempt(&dialog, [&] {
            if (edtParola->text() != edtParola2->text())
                throw EDoNotSendException(texts.rsParolaGresita);
            store({edtPrefix->text().trimmed(), edtParola->text()});
        });
        if (isStored)
            dialog.accept();
    }));
    return dialog.exec() == QDialog::Accepted;
}
