#include "apps/admin/pages/settings_page.h"

#include "apps/admin/dialogs/design_passwords_dialog.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/program/connection_box.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/design_passwords.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QFileInfo>
#include <QFormLayout>
#include <QLabel>
#include <QLocale>
#include <QPushButton>
#include <QSplitter>

namespace {

/// The left one takes the room that there is.
QWidget* Beside(QWidget* left, QWidget* right, int rightWidth) {
    auto* both = new QWidget;
    auto* layout = new QHBoxLayout(both);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(16);
    layout->addWidget(left, 1);
    layout->addWidget(right);
    right->setFixedWidth(rightWidth);
    return both;
}

/// What becomes of the address: the program connects only when it starts.
QLabel* MakeNote(bool isConnected) {
    if (isConnected)
        return new QLabel("Se salvează la închidere, pentru următoarea pornire.");
    auto* note = new QLabel("Completați, închideți Korbel și porniți-l din nou.");
    QFont bold = note->font();
    bold.setBold(true);
    note->setFont(bold);
    return note;
}

/// For all programs that let the design program's users in.
void EditDesignPasswords(QWidget* parent, TOVConnection& connection) {
    TDbConnection& database = connection.ucDL();
    const TOVTarkonTableNames& names = connection.TblNames();
    SchimbaCifruParole(
        parent, ReadDesignPasswordCipher(database, names),
        [&](const TCifruParole& cipher) { WriteDesignPasswordCipher(database, names, cipher); });
}

} // namespace

TSettingsPage::TSettingsPage(TOVConnection& connection, const TOVTrsStringsV2& texts,
                             const TStringList& languages)
    : FTexts(texts), gboxDateTarkon(new TConnectionBox), cbxLimba(new QComboBox),
      lblVer(new QLabel), FUsers(new TUsersTable(connection, texts)),
      FWorkstations(new TWorkstationsTable(connection, texts)) {
    FUsers->OnRenamed = [this](const QString& oldName, const QString& newName) {
        FWorkstations->RenameUser(oldName, newName);
    };
    gboxDateTarkon->SetAddress(connection.Address);
    static_cast<QFormLayout*>(gboxDateTarkon->layout())->addRow(MakeNote(connection.Connected()));

    FUsers->AddButton("Parole Orvanta", "btnParoleOrvanta",
                      [this, &connection] { EditDesignPasswords(this, connection); });

    auto* tables = new QSplitter(Qt::Vertical);
    tables->setObjectName("Splitter1");
    tables->setChildrenCollapsible(false);
    tables->addWidget(Beside(FUsers, gboxDateTarkon, 400));
    tables->addWidget(Beside(FWorkstations, FWorkstations->MakeDetails(), 240));
    tables->setSizes({1000, 1000});
    auto* layout = new QVBoxLayout(this);
    layout->addLayout(MakeBar(languages, connection.Connected()));
    layout->addWidget(tables, 1);
}

QLayout* TSettingsPage::MakeBar(const TStringList& languages, bool isConnected) {
    auto* btnSave = new QPushButton("Salvează / Reîmprospătează");
    btnSave->setObjectName("btnSave");
    btnSave->setEnabled(isConnected); // it saves the tables, not the address
    connect(btnSave, &QPushButton::clicked, this, [this] {
        Attempt(this, [this] {
            FWorkstations->Post();
            FUsers->Refresh();
            FWorkstations->Refresh();
            FWorkstations->Tell("La posturi, modificările se văd de la următoarea autentificare.");
        });
    });
    lblVer->setObjectName("lblVer");
    lblVer->setForegroundRole(QPalette::PlaceholderText);
    cbxLimba->setObjectName("cbxLimba");
    cbxLimba->setMaxVisibleItems(50);
    cbxLimba->addItems(languages.Lines());
    connect(cbxLimba, &QComboBox::activated, this,
            [this] { emit LanguageChosen(cbxLimba->currentText()); });

    auto* bar = new QHBoxLayout;
    bar->addWidget(btnSave);
    bar->addStretch();
    bar->addWidget(lblVer);
    bar->addSpacing(16);
    bar->addWidget(new QLabel("Limbă"));
    bar->addWidget(cbxLimba);
    return bar;
}

void TSettingsPage::ShowLanguage(const QString& displayName) {
    cbxLimba->setCurrentIndex(std::max(cbxLimba->findText(displayName), 0));
    const QFileInfo program(QCoreApplication::applicationFilePath());
    lblVer->setText(FTexts.rsVersiune + ' ' +
                    QLocale().toString(program.lastModified(), QLocale::ShortFormat));
}

TServerAddress TSettingsPage::Address() const {
    return gboxDateTarkon->Address();
}
