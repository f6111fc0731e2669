#include "apps/workstation/main_window/main_window.h"

#include "apps/workstation/desk/desk.h"
#include "apps/workstation/dialogs/dialogs.h"
#include "apps/workstation/documents/document_window.h"
#include "apps/workstation/main_window/message_panel.h"
#include "apps/workstation/main_window/settings_panel.h"
#include "apps/workstation/windows/texts/questions_window.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/program/sql_chord.h"
#include "desktop/controls/sql/sql_window.h"
#include "foundation/translation/process_translator.h"
#include "foundation/translation/translation_engine.h"
#include "platform/power/power.h"

#include <QCheckBox>
#include <QFileInfo>
#include <QLabel>
#include <QLineEdit>
#include <QMenuBar>
#include <QResizeEvent>
#include <QScreen>
#include <QVBoxLayout>

namespace {

constexpr int BottomBarHeight = 45;

QFont BoldFont(int pixels) {
    QFont font;
    font.setPixelSize(pixels);
    font.setBold(true);
    return font;
}

} // namespace

TFormOVTarkon::TFormOVTarkon()
    : SwitchOff(SwitchComputerOff), pnlMesajMare(new TMessagePanel), FBottomBar(MakeBottomBar()) {
    setObjectName("FormOVTarkon");
    setWindowTitle("OVTarkon Client");
    setWindowFlag(Qt::FramelessWindowHint);
    setFocusPolicy(Qt::StrongFocus);
    setWindowState(Qt::WindowFullScreen);
    setGeometry(screen()->geometry()); // windows find their places before it is shown
    pnlMesajMare->hide();
    FPrinting.setMaxThreadCount(1);
    ReadSettings();
    StartData();

    FDesk = new TWorkDesk(*FData, FSettings, TMessagePanel::StripHeight);
    connect(FDesk, &TWorkDesk::Failed, this, &TFormOVTarkon::ShowNotice);
    connect(FDesk, &TWorkDesk::WindowOpened, this, [this](QWidget* window) {
        FData->TrsEngV2().TranslateForm(*window);
        if (auto* questions = qobject_cast<TFormFormular*>(window))
            connect(questions, &TFormFormular::SaveClicked, this,
                    [=, this] { SaveAnswers(*questions); });
    });
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins({});
    layout->setSpacing(0);
    layout->setSizeConstraint(QLayout::SetNoConstraint); // the screen's size is all there is
    layout->setMenuBar(MakeMenu());
    layout->addWidget(FDesk, 1);
    layout->addWidget(pnlMesajMare, 1);
    layout->addWidget(FBottomBar);
    BindScreen();
    FData->TrsEngV2().TranslateForm(*this);
    DeconecteazaUtilizator();
    ShowAnswer({}); // the windows, until there is something to say
}

/// What belongs to the windows goes after them.
TFormOVTarkon::~TFormOVTarkon() {
    FPrinting.waitForDone();
    delete FDesk;
    delete pnlSetari;
}

// Making

void TFormOVTarkon::ReadSettings() {
    try {
        FSettings = FStoredSettings = ReadWorkstationSettings();
        FAreSettingsRead = true;
    } catch (const EFileError& error) {
        FStartMessages.append(error.Message());
    }
}

void TFormOVTarkon::StartData() {
    const auto wait = [this](int seconds) {
        const TOVTrsEngineV2 texts({}, FSettings.Lang);
        SetProcessTranslator(&texts);
        WaitBeforeConnecting(seconds);
    };
    FData = std::make_unique<TDataModuleTarkonClient>(wait, FSettings.Lang, TSettingsScope::User);
    SetProcessTranslator(&FData->TrsEngV2());
    FolderSetari = FData->RootPath();
    NumeFisierSetari = "Tallix.INI";
    ApplySettings();
}

void TFormOVTarkon::ApplySettings() {
    FData->CaleFisierBarcodeTXT = FSettings.CaleFisierBarcodeTXT;
    FData->PrintDocXAuto = FSettings.PrintDocXAuto;
    FData->DoiUtilizatoriSimultan = FSettings.DoiUtilizatoriSimultan;
    FData->VerificaSiPostSecundarLaContorCitiri = FSettings.VerificaSiPostSecundarLaContorCitiri;
    FData->VerificaPerStatieLaContorCitiri = FSettings.VerificaPerStatieLaContorCitiri;
    FData->VerificaContorCitiri_TipTotal = TTipTotalCitiri(FSettings.VerificaContorCitiri_TipTotal);
    FData->BufferFerIntrePosturi_NrPost = FSettings.Buffer_NrPost;
    FData->BufferFerIntrePosturi_Statie = FSettings.Buffer_Statie;
}

QWidget* TFormOVTarkon::MakeMenu() {
    auto* menu = new QMenuBar;
    QMenu* various = menu->addMenu("Diverse");
    various->addAction("Setări", this, &TFormOVTarkon::OpenSettings);
    various->addAction("Anulează înregistrarea", this, [this] { SubmitCode("CANCEL"); });
    menu->addAction("Cascadă", this, [this] {
        if (FData->OVConn().UserNameTarkonEsteAdmin())
            FDesk->cascadeSubWindows();
    });
    return menu;
}

QWidget* TFormOVTarkon::MakeBottomBar() {
    auto* bar = new QWidget;
    bar->setFixedHeight(BottomBarHeight);
    bar->setAutoFillBackground(true);
    lblNumeUser = new QLabel;
    lblNrFerAzi = new QLabel;
    edtCititor = new QLineEdit;
    cbxManual = new QCheckBox("Introducere manuală (F12)");
    lblCodCurent = new QLabel;
    edtCititor->setObjectName("edtCititor");
    cbxManual->setObjectName("cbxManual");
    cbxManual->setFocusPolicy(Qt::NoFocus);
    for (QWidget* widget : {static_cast<QWidget*>(lblNrFerAzi), static_cast<QWidget*>(edtCititor),
                            static_cast<QWidget*>(lblCodCurent)})
        widget->setFont(BoldFont(16));
    edtCititor->setFixedWidth(260);
    auto* layout = new QHBoxLayout(bar);
    layout->setContentsMargins(10, 0, 10, 0);
    layout->setSpacing(20);
    layout->addWidget(lblNumeUser);
    layout->addWidget(lblNrFerAzi);
    layout->addStretch();
    layout->addWidget(lblCodCurent);
    layout->addWidget(edtCititor);
    layout->addWidget(cbxManual);

    connect(cbxManual, &QCheckBox::toggled, this, &TFormOVTarkon::SetManual);
    connect(edtCititor, &QLineEdit::returnPressed, this, &TFormOVTarkon::SubmitTyped);
    connect(edtCititor, &QLineEdit::textChanged, this, [this](const QString& text) {
        edtCititor->setEchoMode(FData->OVConn().BeginsLikeBadge(text) ? QLineEdit::Password
                                                                      : QLineEdit::Normal);
    });
    return bar;
}

void TFormOVTarkon::BindScreen() {
    using enum TDeskWindow;
    const auto withDocuments = [this](auto action) {
        if (auto* documents = FDesk->Find<TFormDocument>(Document))
            action(*documents);
    };
    FData->Screen.Proc_ReseteazaAfisari = [this] { ClearElement(); };
    FData->Screen.Proc_ExecutaSunetOK = [this] {
        if (FSound)
            FSound->Play();
    };
    FData->Screen.Proc_FormUrmarireAfiseaza = [this] { FDesk->Changed({Urmarire}); };
    FData->Screen.Proc_FormDiverseAfiseaza = [this] {
        FDesk->Changed({Document, Imagine1, Imagine2, Tabel, Tabel3Acc, Text, FerRamase,
                        TabelBuffer, ModifText20});
    };
    FData->Screen.Proc_DOC_ = [=, this](int number) {
        FDesk->ShowsAlready(Document);
        withDocuments([=](TFormDocument& documents) { documents.ShowDocument(number); });
    };
    FData->Screen.Proc_PRINTDOC_ = [=, this](int number) {
        withDocuments([=, this](TFormDocument&) { PrintDocument(number); });
    };
    FData->Screen.Proc_PGUP = [=] {
        withDocuments([](TFormDocument& documents) { documents.PgUp(); });
    };
    FData->Screen.Proc_PGDOWN = [=] {
        withDocuments([](TFormDocument& documents) { documents.PgDown(); });
    };
    FData->Screen.Proc_CANCEL = [this] { FDesk->Changed({Urmarire}); };
    FData->Screen.Proc_DEFECT_Info = [this](bool withMessage) {
        return AskForDefect(this, *FData, withMessage);
    };
}

void TFormOVTarkon::showEvent(QShowEvent* event) {
    QWidget::showEvent(event);
    if (!FKeys)
        QTimer::singleShot(0, this, [this] { // the desk has its size by then
            OpenWindows();
            StartReader();
        });
}

void TFormOVTarkon::OpenWindows() {
    std::array<bool, DeskWindowCount> open = FSettings.IsOpen;
    open[size_t(TDeskWindow::Formular)] = !FData->Post().SListNrIntreb.isEmpty();
    // Reads of a station aren't counted by workstation.
    if (FSettings.VerificaPerStatieLaContorCitiri)
        open[size_t(TDeskWindow::ContorCitiri)] = false;
    for (size_t i = 0; i < DeskWindowCount; ++i) {
        if (open[i])
            FDesk->OpenWindow(TDeskWindow(i));
    }
    if (!FData->OVConn().Connected())
        FStartMessages += Tradus("Eroare de conectare la server.") + "\r\n" +
                          FData->MesajeCreare().Text().trimmed();
    if (!FStartMessages.isEmpty())
        ShowAnswer({true, FStartMessages.join("\r\n"), TMessagePanel::Red, false});
    if (QFileInfo::exists(FSettings.FisierSunetOK)) {
        FSound = std::make_unique<TSound>(FSettings.FisierSunetOK);
        connect(FSound.get(), &TSound::Failed, this, [this](const QString& error) {
            if (TSound* sound = FSound.release())
                sound->deleteLater(); // it is telling this
            ShowNotice(Tradus("Fișier de sunet la înregistrarea citirii:") + "\r\n" + error);
        });
    }
}

void TFormOVTarkon::StartReader() {
    new TSQLChord(*this, [this] { OpenSql(); });
    FKeys = std::make_unique<TReaderKeys>(*this);
    FKeys->OnFormKey = [this](const QKeyEvent& key) { return OnFormKey(key); };
    connect(FKeys.get(), &TReaderKeys::KeyTyped, FDesk, &TWorkDesk::Pause);
    connect(FKeys.get(), &TReaderKeys::CodeRead, this, &TFormOVTarkon::SubmitCode);
    connect(&TimerFocusCititor, &QTimer::timeout, this, &TFormOVTarkon::KeepFocus);
    TimerFocusCititor.setInterval(1000);
    TimerLogoff.setSingleShot(true);
    connect(&TimerLogoff, &QTimer::timeout, this, &TFormOVTarkon::EndIdleSession);

    const bool hasSerialScanner =
        !FSettings.ReaderPort.isEmpty() && FSettings.ReaderPort != TipTastatura;
    if (hasSerialScanner) {
        FScanner = std::make_unique<TSerialScanner>(FSettings.ReaderPort);
        connect(FScanner.get(), &TSerialScanner::CodeRead, this, &TFormOVTarkon::SubmitCode);
        connect(FScanner.get(), &TSerialScanner::PortLost, this, [this](const QString& error) {
            ShowAnswer({true, error, TMessagePanel::Red, true});
        });
        connect(FScanner.get(), &TSerialScanner::PortOpened, this,
                &TFormOVTarkon::ReseteazaAfisari);
        cbxManual->hide();
    }
    SetManual(hasSerialScanner);
}

void TFormOVTarkon::resizeEvent(QResizeEvent* event) {
    QWidget::resizeEvent(event);
    PlaceSettings();
}
