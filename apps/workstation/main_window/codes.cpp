// What the main window does with the codes that are read.

#include "apps/workstation/desk/desk.h"
#include "apps/workstation/documents/page_texts.h"
#include "apps/workstation/main_window/main_window.h"
#include "apps/workstation/main_window/message_panel.h"
#include "apps/workstation/windows/texts/questions_window.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/sql/sql_window.h"

#include <QLabel>
#include <QLayout>
#include <QLineEdit>
#include <QScopedValueRollback>

namespace {

void SetBackground(QWidget& widget, const QColor& background, const QColor& text) {
    QPalette palette;
    palette.setColor(QPalette::Window, background);
    palette.setColor(QPalette::WindowText, text);
    widget.setPalette(palette);
}

} // namespace

void TFormOVTarkon::SubmitTyped() {
    const QString code = edtCititor->text();
    edtCititor->clear();
    SubmitCode(code);
}

/// Codes may arrive while one is being carried out, as when a dialog asks for something.
void TFormOVTarkon::SubmitCode(const QString& code) {
    FCodes.append(code);
    if (FIsWorking)
        return;
    const QScopedValueRollback working(FIsWorking, true);
    while (!FCodes.isEmpty())
        ProcessCode(FCodes.takeFirst());
}

void TFormOVTarkon::ProcessCode(const QString& code) {
    using enum TDeskWindow;
    FDesk->Pause();
    if (!FinishQuestions())
        return;
    FData->FormWndCodeVizibil = FDesk->IsOpen(WndCode);
    FData->FormUrmarireVizibil = FDesk->IsOpen(Urmarire);
    const TCodeAnswer answer = ProceseazaCodCitit(*FData, code);
    if (answer.Kind != TCodeKind::Empty) // such as a late Enter
        lblCodCurent->setText(answer.CodCurent);
    switch (answer.Kind) {
    case TCodeKind::Login:
        DupaLogin();
        break;
    case TCodeKind::LogOff:
        DeconecteazaUtilizator();
        break;
    case TCodeKind::SwitchOff:
        OpresteCalculatorul();
        break;
    case TCodeKind::Read:
        ShowAnswer(answer.Mesaj);
        Try([this] { ShowCounter(); });
        break;
    case TCodeKind::Refused:
    case TCodeKind::Failed:
        ShowAnswer(answer.Mesaj);
        break;
    case TCodeKind::Empty:
        break;
    }
    if (const int minutes = FData->Post().MinuteLogout;
        minutes > 0 && !FData->OVConn().UserNameTarkon().isEmpty())
        TimerLogoff.start(minutes * 60'000);
    if (answer.Kind == TCodeKind::Refused)
        return;
    FDesk->Changed({ContorCitiri, WndCode});
    Try([this] { AskQuestions(); });
}

/// At once, even when their window was covered: the read waits for the answers.
void TFormOVTarkon::AskQuestions() {
    if (FData->Post().SListNrIntreb.isEmpty())
        return;
    FDesk->OpenWindow(TDeskWindow::Formular); // the server may have been away at the start
    auto& questions = *FDesk->Find<TFormFormular>(TDeskWindow::Formular);
    questions.Refresh();
    if (questions.IsWaiting())
        FDesk->BringToFront(TDeskWindow::Formular);
}

/// Registers the read before, whose answers nobody has saved. False when that can't be done: the
/// next code would end it.
bool TFormOVTarkon::FinishQuestions() {
    auto* questions = FDesk->Find<TFormFormular>(TDeskWindow::Formular);
    return !questions || !questions->IsWaiting() || SaveAnswers(*questions);
}

bool TFormOVTarkon::SaveAnswers(TFormFormular& form) {
    if (!form.AuRaspunsToate()) {
        ShowAnswer({true, Tradus("Nu sa răspuns la toate întrebările!"), TMessagePanel::Red, true});
        FDesk->BringToFront(TDeskWindow::Formular);
        return false;
    }
    try {
        form.Save();
        ShowAnswer(FData->pnlMesajMare);
        Try([this] { ShowCounter(); });
        FDesk->Changed({TDeskWindow::FerRamase, TDeskWindow::TabelBuffer, TDeskWindow::Urmarire,
                        TDeskWindow::ContorCitiri});
        return true;
    } catch (const Exception& error) {
        ShowAnswer({true, error.Message(), TMessagePanel::Red, true});
        return false;
    }
}

// Answers

/// The answer is on the screen when this returns.
void TFormOVTarkon::ShowAnswer(const TpnlMesajMare& message) {
    const bool isFull = message.Visible && !message.InParteaDeJos;
    pnlMesajMare->ShowMessage(message);
    pnlMesajMare->setMinimumHeight(isFull ? 0 : TMessagePanel::StripHeight);
    pnlMesajMare->setMaximumHeight(isFull ? QWIDGETSIZE_MAX : TMessagePanel::StripHeight);
    pnlMesajMare->setVisible(message.Visible);
    FDesk->setVisible(!isFull);
    layout()->activate();
    pnlMesajMare->repaint();
    FDesk->GoOn();
}

void TFormOVTarkon::ShowNotice(const QString& notice) {
    TpnlMesajMare message = pnlMesajMare->Message();
    if (message.Visible && message.Text.contains(notice)) // several windows have the same to tell
        return;
    message.Visible &= message.OutColor != TMessagePanel::Neutral;
    message.AddNotice(notice);
    ShowAnswer(message);
}

void TFormOVTarkon::Try(const std::function<void()>& action) {
    try {
        action();
    } catch (const Exception& error) {
        ShowNotice(error.Message());
    }
}

void TFormOVTarkon::ShowCounter() {
    lblNrFerAzi->setText(FData->lblNrFerAziCaption(FSettings.CoefMulAfisCitiri));
}

void TFormOVTarkon::ClearElement() {
    FData->ReseteazaCodBareGasit();
    FDesk->ClearWindows();
}

void TFormOVTarkon::ReseteazaAfisari() {
    ClearElement();
    ShowAnswer({true, QString(21, '_'), TMessagePanel::Neutral, false});
}

void TFormOVTarkon::PrintDocument(int number) {
    const TField* pieces = FData->uqFerAccTerm().FindField("NrBucatiTotal");
    const TPrintedDocument document{FData->CreateBlobStreamDocument(number - 1),
                                    pieces ? pieces->AsInteger() : 1,
                                    PageTexts(FSettings.TexteSup, number)};
    if (document.Picture.isEmpty())
        return;
    const size_t index = size_t(number - 1);
    const QString printer =
        index < FSettings.PrinterDoc.size() ? FSettings.PrinterDoc[index] : QString();
    FPrinting.start([=, this] {
        try {
            TiparesteDocument(document, printer);
        } catch (const Exception& error) {
            QMetaObject::invokeMethod(this, [=, this] { ShowNotice(error.Message()); });
        }
    });
}

// Users

void TFormOVTarkon::DupaLogin() {
    ReseteazaAfisari();
    lblNumeUser->setText(FData->lblNumeUser());
    SetBackground(*FBottomBar, QColor(0, 204, 0), Qt::black);
    if (!FData->OVConn().UserNameTarkonEsteAdmin())
        FFormSQL.reset();
    FDesk->Changed({TDeskWindow::Centralizator});
}

/// Nobody has scanned for a while.
void TFormOVTarkon::EndIdleSession() {
    if (FIsWorking) // a dialog waits for an answer
        return TimerLogoff.start(1000);
    if (auto* questions = FDesk->Find<TFormFormular>(TDeskWindow::Formular);
        questions && questions->AuRaspunsToate())
        FinishQuestions();
    DeconecteazaUtilizator();
}

void TFormOVTarkon::DeconecteazaUtilizator() {
    TimerLogoff.stop();
    FData->LogOffOVTarkon();
    FFormSQL.reset();
    lblNumeUser->setText(FData->lblNumeUser());
    lblNrFerAzi->clear();
    ReseteazaAfisari();
    SetBackground(*FBottomBar, Qt::red, Qt::white);
}

void TFormOVTarkon::OpresteCalculatorul() {
    Try([this] {
        SaveSettings();
        SwitchOff();
    });
}
