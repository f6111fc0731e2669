#include "apps/admin/pages/servers_page.h"

#include "apps/admin/pages/service_restart.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QDesktopServices>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QMessageBox>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QScrollArea>
#include <QSpinBox>
#include <QUrl>

namespace {

constexpr int RemoteMethodPort = 57001;
constexpr int HighestWorkstation = 20;
constexpr int HighestWorkstationUnconnected = 1000;

/// With a blank line at the end left out, as people leave one.
TStringList LinesOf(const QPlainTextEdit& memo) {
    TStringList lines;
    lines.SetText(memo.toPlainText().trimmed());
    return lines;
}

void ShowLines(QPlainTextEdit& memo, const TStringList& lines) {
    memo.setPlainText(lines.Lines().join('\n'));
}

QSpinBox* AddNumber(QFormLayout& form, const QString& label, const char* name, int least,
                    int greatest) {
    auto* number = new QSpinBox;
    number->setObjectName(name);
    number->setRange(least, greatest);
    number->setFixedWidth(90);
    auto* text = new QLabel(label);
    text->setWordWrap(true);
    form.addRow(text, number);
    return number;
}

QPlainTextEdit* AddLines(QFormLayout& form, const QString& label, const char* name) {
    auto* memo = new QPlainTextEdit;
    memo->setObjectName(name);
    memo->setFixedHeight(4 * memo->fontMetrics().lineSpacing() + 12);
    memo->setTabChangesFocus(true);
    form.addRow(new QLabel(label));
    form.addRow(memo);
    return memo;
}

QButtonGroup* AddChoice(QFormLayout& form, const QString& title,
                        std::initializer_list<const char*> choices) {
    auto* box = new QGroupBox(title);
    auto* layout = new QVBoxLayout(box);
    auto* group = new QButtonGroup(box);
    for (const char* text : choices) {
        auto* button = new QRadioButton(text);
        group->addButton(button, int(group->buttons().size()));
        layout->addWidget(button);
    }
    form.addRow(box);
    return group;
}

} // namespace

TServersPage::TServersPage() {
    auto* btnSave = new QPushButton("Salvează setările pentru serverele Web");
    btnSave->setObjectName("Button1");
    connect(btnSave, &QPushButton::clicked, this, [this] { Attempt(this, OnSave); });
    auto* warning = new QLabel("Această salvare a setărilor trebuie făcută pe server !!!");
    auto* top = new QHBoxLayout;
    top->addWidget(btnSave);
    top->addWidget(warning);
    top->addStretch();

    auto* left = new QVBoxLayout;
    left->addWidget(MakeClientServer());
    left->addWidget(MakeWebServer());
    left->addStretch();
    auto* groups = new QWidget;
    auto* columns = new QHBoxLayout(groups);
    columns->setContentsMargins(0, 0, 8, 0);
    columns->setSpacing(16);
    columns->addLayout(left);
    columns->addWidget(MakePockletServer(), 0, Qt::AlignTop);
    columns->addStretch();
    auto* scroll = new QScrollArea;
    scroll->setWidget(groups);
    scroll->setWidgetResizable(true);
    scroll->setFrameShape(QFrame::NoFrame);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(12, 12, 12, 12);
    layout->addLayout(top);
    layout->addWidget(scroll, 1);
}

QGroupBox* TServersPage::MakeClientServer() {
    auto* group = new QGroupBox("Server TalloxSrv");
    group->setFixedWidth(420);
    auto* form = new QFormLayout(group);
    sedtClientSrv_Port =
        AddNumber(*form, "Port interfață în browser", "sedtClientSrv_Port", 0, 65535);
    sedtClientSrv_SessionTimeout =
        AddNumber(*form, "Minute timeout în browser", "sedtClientSrv_SessionTimeout", 1, 1380);
    memoClientSrv_WhiteIPList =
        AddLines(*form, "IP-uri acceptate (WhiteList)", "memoClientSrv_WhiteIPList");
    return group;
}

QGroupBox* TServersPage::MakeWebServer() {
    auto* group = new QGroupBox("WebServer (vizualizarea stadiului comenzilor din browser)");
    group->setFixedWidth(420);
    auto* form = new QFormLayout(group);
    sedtPortWebServer = AddNumber(*form, "Port", "sedtPortWebServer", 0, 65535);
    auto* finals = new QGroupBox("Posturi afișate ca final");
    auto* finalsForm = new QFormLayout(finals);
    MemoPosturiFinal = AddLines(*finalsForm, "Pentru ferestre:", "MemoPosturiFinal");
    MemoPosturiFinalAcc = AddLines(*finalsForm, "Pentru accesorii:", "MemoPosturiFinalAcc");
    form->addRow(finals);

    btnRestartWebServer = new QPushButton("Salvează și repornește serviciul WebServer");
    btnRestartWebServer->setObjectName("btnRestartWebServer");
    connect(btnRestartWebServer, &QPushButton::clicked, this,
            [this] { Attempt(this, [this] { RestartWebServer(); }); });
    auto* btnStartWeb = new QPushButton("Deschide în browser");
    btnStartWeb->setObjectName("btnStartWeb");
    connect(btnStartWeb, &QPushButton::clicked, this, [this] {
        QDesktopServices::openUrl(QString("http://127.0.0.1:%1").arg(sedtPortWebServer->value()));
    });
    form->addRow(btnRestartWebServer);
    form->addRow(btnStartWeb);
    return group;
}

QGroupBox* TServersPage::MakePockletServer() {
    auto* group = new QGroupBox("Server PockletSrv (gestiune produse finite)");
    group->setFixedWidth(500);
    auto* form = new QFormLayout(group);
    sedtPortPockletSrv =
        AddNumber(*form, "Port interfață în browser", "sedtPortPockletSrv", 0, 65535);
    sedtPockletSrv_SessionTimeout =
        AddNumber(*form, "Minute timeout în browser", "sedtPockletSrv_SessionTimeout", 1, 2000);
    QSpinBox* port = AddNumber(*form, "Port dispozitiv mobil", "sedtPortPockletMobil", 0, 65535);
    port->setValue(RemoteMethodPort);
    port->setEnabled(false);
    sedtNumarPostPockletSrv = AddNumber(*form, "Număr post Tarkon", "sedtNumarPostPockletSrv", 0,
                                        HighestWorkstationUnconnected);
    sedtNumarPostRefuzLivrarePockletSrv = AddNumber(
        *form, "Număr post Tarkon care trebuie să fie obligatoriu marcat ca să permită livrarea",
        "sedtNumarPostRefuzLivrarePockletSrv", 0, HighestWorkstationUnconnected);
    cbxLaFerUsaDoarCodBareTocPockletSrv =
        new QCheckBox("La ferestre acceptă doar codul de bare al tocului");
    cbxLaFerUsaDoarCodBareTocPockletSrv->setObjectName("cbxLaFerUsaDoarCodBareTocPockletSrv");
    form->addRow(cbxLaFerUsaDoarCodBareTocPockletSrv);
    memoSeriiExceptateCodbareTocPocklet =
        AddLines(*form, "Serii de profile exceptate", "memoSeriiExceptateCodbareTocPocklet");
    FAfisProdLiv =
        AddChoice(*form, "Ordinea afișării produselor pentru livrare",
                  {"Locație, CodIntern, Produs", "Locație, Nume, Produs", "CodIntern, Produs",
                   "Locație, CodUnicOferta, Produs", "CodUnicOferta, Produs"});
    FCodUnicitate = AddChoice(*form, "Cod unicitate", {"Cod Intern", "Cod Unic Ofertă"});
    auto* places = new QGroupBox("Coduri de bare pentru locații");
    auto* placesForm = new QFormLayout(places);
    memoPrefixeLocatii = AddLines(*placesForm, "Prefixe acceptate", "memoPrefixeLocatii");
    memoSufixeLocatii = AddLines(*placesForm, "Sufixe acceptate", "memoSufixeLocatii");
    form->addRow(places);
    return group;
}

void TServersPage::SetSettings(const TServerSettings& settings, bool isConnected) {
    FSettings = settings;
    const int highest = isConnected ? HighestWorkstation : HighestWorkstationUnconnected;
    sedtNumarPostPockletSrv->setMaximum(highest);
    sedtNumarPostRefuzLivrarePockletSrv->setMaximum(highest);

    sedtClientSrv_Port->setValue(settings.ClientSrv_Port);
    sedtClientSrv_SessionTimeout->setValue(settings.ClientSrv_SessionTimeout);
    ShowLines(*memoClientSrv_WhiteIPList, settings.ClientSrv_WhiteIPList);
    sedtPortWebServer->setValue(settings.PortWebServer);
    ShowLines(*MemoPosturiFinal, settings.PosturiFinalWebServer);
    ShowLines(*MemoPosturiFinalAcc, settings.PosturiFinalAccWebServer);
    sedtPortPockletSrv->setValue(settings.PortPockletSrv);
    sedtPockletSrv_SessionTimeout->setValue(settings.PockletSrv_SessionTimeout);
    sedtNumarPostPockletSrv->setValue(settings.NumarPostPockletSrv);
    sedtNumarPostRefuzLivrarePockletSrv->setValue(settings.NumarPostRefuzLivrarePockletSrv);
    cbxLaFerUsaDoarCodBareTocPockletSrv->setChecked(settings.LaFerUsaDoarCodBareTocPockletSrv);
    ShowLines(*memoSeriiExceptateCodbareTocPocklet, settings.SeriiExceptateCodbareTocPocklet);
    FAfisProdLiv->button(int(settings.AfisProdLiv))->setChecked(true);
    FCodUnicitate->button(int(settings.CodUnicitatePocklet))->setChecked(true);
    ShowLines(*memoPrefixeLocatii, settings.PrefixeLocatii);
    ShowLines(*memoSufixeLocatii, settings.SufixeLocatii);
}

TServerSettings TServersPage::Settings() const {
    TServerSettings settings = FSettings;
    settings.ClientSrv_Port = sedtClientSrv_Port->value();
    settings.ClientSrv_SessionTimeout = sedtClientSrv_SessionTimeout->value();
    settings.ClientSrv_WhiteIPList = LinesOf(*memoClientSrv_WhiteIPList);
    settings.PortWebServer = sedtPortWebServer->value();
    settings.PosturiFinalWebServer = LinesOf(*MemoPosturiFinal);
    settings.PosturiFinalAccWebServer = LinesOf(*MemoPosturiFinalAcc);
    settings.PortPockletSrv = sedtPortPockletSrv->value();
    settings.PockletSrv_SessionTimeout = sedtPockletSrv_SessionTimeout->value();
    settings.NumarPostPockletSrv = sedtNumarPostPockletSrv->value();
    settings.NumarPostRefuzLivrarePockletSrv = sedtNumarPostRefuzLivrarePockletSrv->value();
    settings.LaFerUsaDoarCodBareTocPockletSrv = cbxLaFerUsaDoarCodBareTocPockletSrv->isChecked();
    settings.SeriiExceptateCodbareTocPocklet = LinesOf(*memoSeriiExceptateCodbareTocPocklet);
    settings.AfisProdLiv = TAfisProdLivrare(FAfisProdLiv->checkedId());
    settings.CodUnicitatePocklet = TCodUnicitatePocklet(FCodUnicitate->checkedId());
    settings.PrefixeLocatii = LinesOf(*memoPrefixeLocatii);
    settings.SufixeLocatii = LinesOf(*memoSufixeLocatii);
    return settings;
}

void TServersPage::RestartWebServer() {
    if (OnSave)
        OnSave();
    btnRestartWebServer->setEnabled(false);
    RestartService(this, WebServerRestartCommand(), [this](const QString& error) {
        btnRestartWebServer->setEnabled(true);
        if (error.isEmpty())
            QMessageBox::information(this, windowTitle(), Tradus("Serviciul a fost repornit."));
        else
            ShowError(this, error);
    });
}
