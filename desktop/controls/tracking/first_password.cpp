#include "desktop/controls/tracking/first_password.h"

#include "desktop/controls/base/form_controls.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/connection/connection.h"

#include <QDialog>
#include <QDialogButtonBox>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

namespace {

constexpr int ShortestPassword = 8;
constexpr char UsualPrefix[] = "USER"; // screens hide what is typed behind it

QString AskForPassword(QWidget* parent) {
    QDialog dialog(parent);
    dialog.setWindowTitle("Admin");
    auto* reason = new QLabel(Tradus("Alegeți parola utilizatorului Admin, de minim 8 caractere."));
    reason->setWordWrap(true);
    auto* password = new QLineEdit;
    auto* again = new QLineEdit;
    password->setObjectName("edtParola");
    again->setObjectName("edtParola2");
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    auto* form = new QFormLayout(&dialog);
    form->addRow(reason);
    form->addRow(Tradus("Parolă"), password);
    form->addRow(Tradus("Parola din nou"), again);
    form->addRow(buttons);
    const auto check = [=] {
        buttons->button(QDialogButtonBox::Ok)
            ->setEnabled(password->text().size() >= ShortestPassword &&
                         password->text() == again->text());
    };
    for (QLineEdit* field : {password, again}) {
        field->setEchoMode(QLineEdit::Password);
        QObject::connect(field, &QLineEdit::textChanged, &dialog, check);
    }
    check();
    QObject::connect(buttons, &QDialogButtonBox::accepted, &dialog, &QDialog::accept);
    QObject::connect(buttons, &QDialogButtonBox::rejected, &dialog, &QDialog::reject);
    return dialog.exec() == QDialog::Accepted ? password->text() : QString();
}

} // namespace

QString AlegeParolaAdmin(QWidget* parent, TOVConnection& connection) {
    int id = 0;
    QString prefix;
    {
        TRowReader users(connection.ucDL(), "SELECT ID, PrefixLogin FROM " +
                                                connection.TblNames().Utilizatori +
                                                " WHERE LOWER(UserName) = 'admin'");
        if (users.Next()) {
            id = int(users.Row().AsInt64(0));
            prefix = users.Row().AsString(1);
        }
    }
    const QString password = id > 0 ? AskForPassword(parent) : QString();
    if (password.isEmpty())
        return {};
    if (prefix.isEmpty())
        prefix = UsualPrefix;
    connection.SetBadge(id, prefix, password);
    return prefix + password;
}
