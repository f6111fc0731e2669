/*
 * A group of fields for editing the address of a database server. SetAddress fills the fields and
 * keeps the address it was given; Address starts from that copy and puts what the fields hold over
 * it, so parts with no field here pass through unchanged. The type of server is the number of the
 * checked button, used as an index into ServerTypes.
 */
#include "desktop/controls/program/connection_box.h"

#include "desktop/controls/inputs/secret_edit.h"
#include "foundation/network/port_knocking.h"

#include <QButtonGroup>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>

namespace {

/// In the order of the buttons.
QStringList ServerTypes() {
    // These are the values stored in the address, not the labels. A new type needs its place here
    // and the same place among the buttons' texts in the constructor.
    return {"MySQL", "SQL Server", "PostgreSQL"};
}

} // namespace

TConnectionBox::TConnectionBox(QWidget* parent)
    : QGroupBox("Bază de date", parent), FTypes(new QButtonGroup(this)) {
    setObjectName("gboxDateTarkon");
    auto* form = new QFormLayout(this);
    for (const char* text : {"Server MySQL", "Server Microsoft SQL Server", "Server PostgreSQL"}) {
        auto* button = new QRadioButton(text);
        // The count of buttons so far is the new one's id, which gives 0, 1 and 2.
        FTypes->addButton(button, int(FTypes->buttons().size()));
        form->addRow(button);
    }
    const auto add = [&](const char* label, const char* name) {
        auto* field = new QLineEdit;
        field->setObjectName(name);
        form->addRow(label, field);
        return field;
    };
    edtNumeServer = add("Server", "edtNumeServer");
    edtBazaDateOrvanta = add("Bază de date Orvanta", "edtBazaDateOrvanta");
    edtUser = add("Utilizator", "edtUser");
    edtParola = new TSecretEdit;
    edtParola->setObjectName("edtParola");
    form->addRow("Parolă", edtParola);
    edtPort = add("Port (0 pentru implicit)", "edtPort");
    auto* hint = new QLabel("(separație cu virgulă pentru \"Port knocking\")");
    hint->setAlignment(Qt::AlignRight);
    hint->setForegroundRole(QPalette::PlaceholderText);
    form->addRow(hint);
}

void TConnectionBox::SetAddress(const TServerAddress& address) {
    FAddress = address;
    // A type not in the list has index -1, for which there is no button; the checked one then
    // stays as it was.
    if (QAbstractButton* type = FTypes->button(int(ServerTypes().indexOf(address.ServerType))))
        type->setChecked(true);
    edtNumeServer->setText(address.HostN);
    edtBazaDateOrvanta->setText(address.Database);
    edtUser->setText(address.UserN);
    edtPort->setText(address.PortList);
    // The field learns only whether there is a password, not the password itself.
    edtParola->ShowStored(!address.Password.isEmpty());
}

TServerAddress TConnectionBox::Address() const {
    TServerAddress address = FAddress;
    // With no button checked the id is -1, and value() gives an empty type.
    address.ServerType = ServerTypes().value(FTypes->checkedId());
    address.HostN = edtNumeServer->text().trimmed();
    address.Database = edtBazaDateOrvanta->text().trimmed();
    address.UserN = edtUser->text().trimmed();
    address.PortList = edtPort->text().trimmed();
    // If nothing was typed, the password that SetAddress received is kept.
    address.Password = edtParola->Typed().value_or(address.Password);
    // Other programs that read the address may not know the usual port of PostgreSQL.
    const bool hasPort = ParseazaListaPorturi(address.PortList).Port != 0;
    // Only an edited address gets the port, so one that was merely shown comes back equal. What
    // follows the last comma is replaced and the ports before it stay: "7000,8000,0" becomes
    // "7000,8000,5432". Without a comma lastIndexOf gives -1, nothing is kept and the list is just
    // "5432".
    if (address != FAddress && address.ServerType == "PostgreSQL" && !hasPort)
        address.PortList = address.PortList.left(address.PortList.lastIndexOf(',') + 1) + "5432";
    return address;
}
