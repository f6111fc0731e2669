#include "apps/admin/pages/servers_page.h"

#include "apps/mobile-server/protocol/device_login.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/inputs/number_field.h"
#include "desktop/controls/inputs/secret_edit.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "tracking/schema/tables.h"

#include <QCheckBox>
#include <QDesktopServices>
#include <QFormLayout>
#include <QGroupBox>
#include <QHostAddress>
#include <QLabel>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollArea>
#include <QUrl>

namespace {

constexpr int HighestPort = 65535;
constexpr int HighestWorkstationUnconnected = 1000;
constexpr int FieldWidth = 110;

/// The label takes the room, so that the fields of a form stand in line at its right.
void AddField(QFormLayout& form, const QString& label, QWidget* field) {
    auto* text = new QLabel(label);
    text->setWordWrap(true);
    auto* row = new QHBoxLayout;
    row->addWidget(text, 1);
    row->addWidget(field);
    form.addRow(row);
}

QGroupBox* SideBySide(const QString& title, QLayout* left, QLayout* right, int spacing = 8) {
    auto* group = new QGroupBox(title);
    auto* layout = new QHBoxLayout(group);
    layout->setSpacing(spacing);
    layout->addLayout(left, 1);
    layout->addLayout(right, 1);
    return group;
}

/// The server lets nobody in by a line that it can't read.
void CheckAddresses(const TStringList& lines) {
    for (const QString& line : lines) {
        if (QHostAddress::parseSubnet(line).second < 0)
            throw Exception(FormatText(
                Tradus("„%s” nu este o adresă IP. Scrieți câte una pe rând, ca 192.168.1.20 sau "
                       "192.168.1.0/24."),
                {line}));
    }
}

} // namespace

TServersPage::TServersPage(const TServerSettings& settings, bool isConnected)
    : FSettings(settings), edtParolaDataSnap(new TSecretEdit), lblStare(new QLabel) {
    try {
        FRestart = ReadServiceRestart();
    } catch (const EFileError&) {
        // The user has heard of it when the other settings of that file couldn't be read.
    }
    auto* btnSave = new QPushButton("Salvează setările pentru serverele Web");
    btnSave->setObjectName("Button1");
    connect(btnSave, &QPushButton::clicked, this, [this] { Attempt(this, [this] { Save(); }); });
    auto* warning = new QLabel("Această salvare a setărilor trebuie făcută pe server !!!");
    lblStare->setObjectName("lblStare");
    for (const auto& [label, colour] :
         {std::pair(warning, Look().Error), {lblStare, Look().Good}}) {
        QPalette palette = label->palette();
        palette.setColor(QPalette::WindowText, colour);
        label->setPalette(palette);
    }
    auto* top = new QHBoxLayout;
    top->setSpacing(16);
    top->addWidget(btnSave);
    top->addWidget(warning);
    top->addWidget(lblStare, 1);

    auto* left = new QVBoxLayout;
    left->addWidget(MakeClientServer());
    left->addWidget(MakeWebServer());
    left->addStretch();
    auto* right = new QVBoxLayout;
    right->addWidget(
        MakePockletServer(isConnected ? NrMaximPosturi : HighestWorkstationUnconnected));
    right->addStretch();
    auto* groups = new QWidget;
    groups->setMaximumWidth(1360);
    auto* columns = new QHBoxLayout(groups);
    columns->setContentsMargins(0, 0, 0, 0);
    columns->setSpacing(16);
    columns->addLayout(left, 3);
    columns->addLayout(right, 5);
    auto* scroll = new QScrollArea;
    scroll->setWidget(groups);
    scroll->setWidgetResizable(true);
    scroll->setFrameShape(QFrame::NoFrame);

    auto* layout = new QVBoxLayout(this);
    layout->addLayout(top);
    layout->addWidget(scroll, 1);
    FSavedSettings = FSettings;
    FSavedRestart = FRestart;
}

// The groups

QGroupBox* TServersPage::MakeClientServer() {
    auto* group = new QGroupBox("Server TalloxSrv");
    auto* form = new QFormLayout(group);
    AddNumber(*form, "Port interfață în browser", "sedtClientSrv_Port", FSettings.ClientSrv_Port, 0,
              HighestPort);
    AddNumber(*form, "Minute timeout în browser", "sedtClientSrv_SessionTimeout",
              FSettings.ClientSrv_SessionTimeout, 1, 1380);
    AddNumber(*form, "Număr maxim de sesiuni", "sedtClientSrv_MaxSessions",
              FSettings.ClientSrv_MaxSessions, 1, 1000)
        ->setToolTip("Fiecare sesiune ține o conexiune la serverul bazei de date.");
    form->addRow(Lines("IP-uri acceptate (WhiteList)", "memoClientSrv_WhiteIPList",
                       FSettings.ClientSrv_WhiteIPList));
    return group;
}

QGroupBox* TServersPage::MakeWebServer() {
    auto* group = new QGroupBox("WebServer (vizualizarea stadiului comenzilor din browser)");
    auto* form = new QFormLayout(group);
    auto* note = new QLabel("Acest server nu face parte din pachet: se instalează separat.");
    note->setWordWrap(true);
    form->addRow(note);
    AddNumber(*form, "Port", "sedtPortWebServer", FSettings.PortWebServer, 0, HighestPort);
    form->addRow(SideBySide(
        "Posturi afișate ca final",
        Lines("Pentru ferestre:", "MemoPosturiFinal", FSettings.PosturiFinalWebServer),
        Lines("Pentru accesorii:", "MemoPosturiFinalAcc", FSettings.PosturiFinalAccWebServer)));
    AddText(*form, "Numele serviciului", "edtServiciuWebServer", FRestart.Service);
    AddText(*form, "Comanda de repornire", "edtComandaRepornire", FRestart.Command);

    btnRestartWebServer = new QPushButton("Salvează și repornește serviciul WebServer");
    btnRestartWebServer->setObjectName("btnRestartWebServer");
    connect(btnRestartWebServer, &QPushButton::clicked, this,
            [this] { Attempt(this, [this] { RestartWebServer(); }); });
    auto* btnStartWeb = new QPushButton("Deschide în browser");
    btnStartWeb->setObjectName("btnStartWeb");
    connect(btnStartWeb, &QPushButton::clicked, this, &TServersPage::OpenWebServer);
    form->addRow(btnRestartWebServer);
    form->addRow(btnStartWeb);
    return group;
}

QGroupBox* TServersPage::MakePockletServer(int highestWorkstation) {
    return SideBySide("Server PockletSrv (gestiune produse finite)",
                      MakeHandHeldLogin(highestWorkstation), MakeHandHeldWork(), 24);
}

QFormLayout* TServersPage::MakeHandHeldLogin(int highestWorkstation) {
    auto* form = new QFormLayout;
    form->setSpacing(6);
    AddNumber(*form, "Port interfață în browser", "sedtPortPockletSrv", FSettings.PortPockletSrv, 0,
              HighestPort);
    AddNumber(*form, "Minute timeout în browser", "sedtPockletSrv_SessionTimeout",
              FSettings.PockletSrv_SessionTimeout, 1, 2000);
    auto* port = new QLineEdit(QString::number(PortDataSnap));
    port->setObjectName("sedtPortPockletMobil");
    port->setFixedWidth(FieldWidth);
    port->setEnabled(false);
    AddField(*form, "Port dispozitiv mobil", port);
    edtParolaDataSnap->setObjectName("edtParolaDataSnap");
    edtParolaDataSnap->setFixedWidth(FieldWidth);
    edtParolaDataSnap->setToolTip("Aceeași parolă se introduce în setările fiecărui dispozitiv.");
    ShowHandHeldPassword();
    AddField(*form, "Parola dispozitivelor mobile", edtParolaDataSnap);
    AddNumber(*form, "Număr post Tarkon", "sedtNumarPostPockletSrv", FSettings.NumarPostPockletSrv,
              0, highestWorkstation);
    AddNumber(*form,
              "Număr post Tarkon care trebuie să fie obligatoriu marcat ca să permită livrarea",
              "sedtNumarPostRefuzLivrarePockletSrv", FSettings.NumarPostRefuzLivrarePockletSrv, 0,
              highestWorkstation);
    auto* onlyFrames = new QCheckBox("La ferestre acceptă doar codul de bare al tocului");
    onlyFrames->setObjectName("cbxLaFerUsaDoarCodBareTocPockletSrv");
    onlyFrames->setChecked(FSettings.LaFerUsaDoarCodBareTocPockletSrv);
    connect(onlyFrames, &QCheckBox::toggled, this,
            [this](bool isOn) { FSettings.LaFerUsaDoarCodBareTocPockletSrv = isOn; });
    form->addRow(onlyFrames);
    form->addRow(Lines("Serii de profile exceptate", "memoSeriiExceptateCodbareTocPocklet",
                       FSettings.SeriiExceptateCodbareTocPocklet));
    return form;
}

QFormLayout* TServersPage::MakeHandHeldWork() {
    auto* form = new QFormLayout;
    form->setSpacing(6);
    AddChoice(*form, "Ordinea afișării produselor pentru livrare", FSettings.AfisProdLiv,
              {"Locație, CodIntern, Produs", "Locație, Nume, Produs", "CodIntern, Produs",
               "Locație, CodUnicOferta, Produs", "CodUnicOferta, Produs"});
    AddChoice(*form, "Cod unicitate", FSettings.CodUnicitatePocklet,
              {"Cod Intern", "Cod Unic Ofertă"});
    form->addRow(
        SideBySide("Coduri de bare pentru locații",
                   Lines("Prefixe acceptate", "memoPrefixeLocatii", FSettings.PrefixeLocatii),
                   Lines("Sufixe acceptate", "memoSufixeLocatii", FSettings.SufixeLocatii)));
    return form;
}

// Fields

QSpinBox* TServersPage::AddNumber(QFormLayout& form, const QString& label, const char* name,
                                  int& setting, int least, int greatest) {
    auto* number = new TNumberField;
    number->setObjectName(name);
    number->setRange(least, greatest);
    number->setValue(setting);
    number->setFixedWidth(FieldWidth);
    connect(number, &QSpinBox::valueChanged, this, [&setting](int value) { setting = value; });
    AddField(form, label, number);
    return number;
}

void TServersPage::AddText(QFormLayout& form, const QString& label, const char* name,
                           QString& setting) {
    auto* edit = new QLineEdit(setting);
    edit->setObjectName(name);
    edit->setFixedWidth(2 * FieldWidth);
    connect(edit, &QLineEdit::textChanged, this,
            [&setting](const QString& text) { setting = text.trimmed(); });
    AddField(form, label, edit);
}

QLayout* TServersPage::Lines(const QString& label, const char* name, TStringList& setting) {
    auto* memo = new QPlainTextEdit(setting.Lines().join('\n'));
    memo->setObjectName(name);
    memo->setFixedHeight(5 * memo->fontMetrics().lineSpacing() + 12);
    memo->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);
    memo->setTabChangesFocus(true);
    connect(memo, &QPlainTextEdit::textChanged, this, [memo, &setting] {
        const bool dropEmpty = true;
        setting = ImparteTextInLista(memo->toPlainText().trimmed(), '\n', dropEmpty);
    });
    auto* layout = new QVBoxLayout;
    layout->setSpacing(4);
    layout->addWidget(new QLabel(label));
    layout->addWidget(memo);
    return layout;
}

template <class TChoice>
void TServersPage::AddChoice(QFormLayout& form, const QString& title, TChoice& setting,
                             std::initializer_list<const char*> choices) {
    auto* box = new QGroupBox(title);
    auto* layout = new QVBoxLayout(box);
    layout->setSpacing(2);
    for (const char* text : choices) {
        const auto choice = TChoice(layout->count());
        auto* button = new QRadioButton(text);
        layout->addWidget(button);
        button->setChecked(choice == setting);
        connect(button, &QRadioButton::toggled, this, [&setting, choice](bool isOn) {
            if (isOn)
                setting = choice;
        });
    }
    form.addRow(box);
}

void TServersPage::ShowHandHeldPassword() {
    try {
        edtParolaDataSnap->ShowStored(!ParolaDataSnap().isEmpty());
    } catch (const EFileError&) { // only the machine's administrator may know
        edtParolaDataSnap->ShowStored(true);
    }
}

// What the buttons do

bool TServersPage::HasUnsavedChanges() const {
    return FSettings != FSavedSettings || FRestart != FSavedRestart ||
           !edtParolaDataSnap->text().isEmpty();
}

void TServersPage::Tell(const QString& romanian) {
    lblStare->setText(romanian);
    TraduceControale(*lblStare);
}

/// An empty field leaves the hand-helds their password: without one none would be let in.
void TServersPage::Save() {
    Tell({});
    CheckAddresses(FSettings.ClientSrv_WhiteIPList);
    OnSave(FSettings);
    FSavedSettings = FSettings;
    if (FRestart != FSavedRestart)
        WriteServiceRestart(FRestart);
    FSavedRestart = FRestart;
    if (!edtParolaDataSnap->text().isEmpty())
        SetParolaDataSnap(edtParolaDataSnap->text());
    ShowHandHeldPassword();
    Tell("Salvat. Serverele folosesc setările după repornire.");
}

void TServersPage::RestartWebServer() {
    Save();
    btnRestartWebServer->setEnabled(false);
    Tell("Serviciul repornește…");
    RestartService(this, FRestart, [this](const QString& error) {
        btnRestartWebServer->setEnabled(true);
        Tell(error.isEmpty() ? "Serviciul a fost repornit." : "");
        if (!error.isEmpty())
            ShowError(this, Tradus("Serviciul nu a putut fi repornit.") + "\n\n" + error);
    });
}

void TServersPage::OpenWebServer() {
    const QString address = QString("http://127.0.0.1:%1").arg(FSettings.PortWebServer);
    if (!QDesktopServices::openUrl(address))
        ShowError(this, FormatText(Tradus("Niciun browser nu a putut deschide %s"), {address}));
}
