#include "apps/web-workstation/pages/main_page.h"

#include "apps/web-workstation/frames/documents.h"
#include "apps/web-workstation/layout/layout.h"
#include "apps/web-workstation/pages/colours.h"
#include "apps/web-workstation/pages/settings/settings_page.h"
#include "apps/web-workstation/session/cookies.h"
#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "tracking/client-core/configuration/client_configuration.h"

namespace {

constexpr int Minute = 60'000;

QColor MessageColour(int code) {
    switch (code) {
    case 0:
        return "#008000";
    case 1:
        return "#0000ff";
    case 2:
        return "#ff0000";
    case 3:
        return Qt::white;
    default:
        return {};
    }
}

} // namespace

TMainForm::TMainForm(TWebSession& session, TUniMainModule& module)
    : TWebPage(session, "MainForm"), FModule(module), FdmTarkonC(module.dmTarkonC),
      FTimerLogoff(session, Minute,
                   [this] {
                       if (--FMinRamaseLogoff <= 0)
                           Close();
                   }),
      FTimerFill(session, 0, [this] { FillNextFrame(); }) {
    BuildStrip();
    BuildMessages();
    InstallScreen();
    ApplyConfiguration();
    RestartLogoff();
    FillFramesLater();
    FdmTarkonC.PrintDocXAuto = session.Cookie(cookies::PrintDocXAuto).toInt();
    FPrintAgent.ConnectTo(session.Cookie(cookies::PrinterSrv));
}

TMainForm::~TMainForm() = default;

void TMainForm::Leave() {
    TWebPage::Leave();
    FdmTarkonC.Screen = {};
}

void TMainForm::BuildStrip() {
    FStrip.SetRegion(TWebRegion::South);
    FStrip.SetPadded(true);
    FLabels.SetGrow(true);
    FPost.SetFontSize(22);
    FPost.SetBold(true);
    FLayout.SetPadded(true);
    FInput.SetGrow(true);
    FInput.SetClipboard(true);
    FInput.OnStart = [this] { FInput.SetColor(input_colours::Reading); };
    FInput.OnCode = [this](const QString& code) { ProceseazaCod(code); };
    FSettings.OnClick = [this] { OpenSettings(); };
    FLogout.OnClick = [this] { Close(); };
}

void TMainForm::BuildMessages() {
    FMesajJos.SetRegion(TWebRegion::South);
    FMesajJos.SetHeight("20%");
    for (TWebLabel* message : {&FMesajJos, &FMesajMare}) {
        message->SetLarge(true);
        message->SetVisible(false);
    }
}

/// How the data module drives the page.
void TMainForm::InstallScreen() {
    TScreenProcedures& screen = FdmTarkonC.Screen;
    screen.Proc_ReseteazaAfisari = [this] { ReseteazaAfisari(); };
    screen.Proc_ExecutaSunetOK = [this] {
        if (!FSoundOK.isEmpty())
            Session().PlaySound(FSoundOK);
    };
    screen.Proc_FormDiverseAfiseaza = [this] { FShowsNewElement = true; };
    screen.Proc_DOC_ = [this](int number) {
        if (auto* documents = FindFrame<TFrameDocument>())
            documents->SetIndexDocCurent(number - 1);
    };
    screen.Proc_PRINTDOC_ = [this](int number) { PrintDocument(number); };
    screen.Proc_PGUP = [this] {
        if (auto* documents = FindFrame<TFrameDocument>())
            documents->DoPgUP();
    };
    screen.Proc_PGDOWN = [this] {
        if (auto* documents = FindFrame<TFrameDocument>())
            documents->DoPgDOWN();
    };
    // Defects are marked without a question: nobody at a scanner answers one.
}

// The layout and its frames

void TMainForm::ApplyConfiguration() {
    const TOptiuniClientSrv& options = FdmTarkonC.ConfigClientSrv().Optiuni();
    FSoundOK =
        options.FisierSunetOK.isEmpty() ? QByteArray() : FModule.ReadSound(options.FisierSunetOK);
    FToFill.clear();
    FFrames.clear();
    FLayout.Clear();
    Session().Guard([this] { PlaceFrames(); });
    FModule.Translate(*this);
    FPost.SetCaption(FdmTarkonC.Post().Nume); // the plant's own words stay as they are
    ActualizeazaUtilizator();
}

void TMainForm::PlaceFrames() {
    const QString text = FdmTarkonC.ConfigClientSrv().Optiuni().FormaXML;
    std::set<int> placed;
    bool isRepeated = false;
    CreeazaForma(CitesteFormaXML(text), FLayout, [&](const TPanouForma& leaf, TWebPanel& panel) {
        // What stands there twice ends the placing.
        isRepeated = isRepeated || placed.contains(leaf.PanelType);
        auto frame = isRepeated ? nullptr : CreeazaCadru(leaf.PanelType, FModule);
        if (!frame)
            return;
        placed.insert(leaf.PanelType);
        FFrames.push_back(frame.get());
        panel.Take(std::move(frame));
    });
    FdmTarkonC.FormWndCodeVizibil = placed.contains(cadWndCode);
}

template <class T>
T* TMainForm::FindFrame() const {
    for (TFrame* frame : FFrames)
        if (auto* found = dynamic_cast<T*>(frame))
            return found;
    return nullptr;
}

void TMainForm::ReseteazaAfisari() {
    FdmTarkonC.ReseteazaCodBareGasit();
    FShowsNewElement = false;
    FToFill.clear();
    for (TFrame* frame : FFrames)
        frame->Clear();
}

void TMainForm::FillFramesLater() {
    FToFill.clear();
    FToFill.push_back([this] {
        FCounter.SetCaption(FdmTarkonC.lblNrFerAziCaption(FdmTarkonC.CoefMulAfisCitiri));
    });
    for (TFrame* frame : FFrames)
        FToFill.push_back([frame, isNew = FShowsNewElement] {
            if (isNew)
                frame->Afiseaza();
            frame->DupaCod();
        });
    FShowsNewElement = false;
    FTimerFill.Start();
}

void TMainForm::FillNextFrame() {
    if (FToFill.empty())
        return FTimerFill.Stop();
    const auto fill = std::move(FToFill.front());
    FToFill.pop_front();
    try {
        fill();
    } catch (const Exception& error) { // the read stands
        TOVLog::SalveazaInLog(error.Message());
        FdmTarkonC.pnlMesajMare.AddNotice(error.Message());
        AfiseazaMesaje();
    }
}

// Codes

void TMainForm::ProceseazaCod(const QString& code) {
    RestartLogoff();
    FToPrint.clear();
    FInput.SetValue({}); // a badge's code is a secret
    try {
        if (!HandleCode(code))
            return;
    } catch (const Exception& error) {
        return ShowError(error.Message());
    }
    AfiseazaMesaje();
    Session().Update(); // the worker waits for nothing else
    SendToPrinter();
    FillFramesLater();
}

bool TMainForm::HandleCode(const QString& code) {
    FdmTarkonC.VerificaConectareaLaServer();
    if (code.startsWith("LOGOFF", Qt::CaseInsensitive) ||
        code.startsWith("LOGOUT", Qt::CaseInsensitive)) {
        Close();
        return false;
    }
    if (FdmTarkonC.LoginOVTarkon(code)) {
        FInput.SetColor(input_colours::Accepted);
        ActualizeazaUtilizator();
        return false;
    }
    if (FdmTarkonC.NrPost() <= 0) {
        Session().ShowMessage(FModule.TS().rsSetatiNumarulPostului);
        return false;
    }
    ReadElement(code);
    return true;
}

void TMainForm::ReadElement(const QString& code) {
    FInput.SetValue(code);
    FInput.SetColor(input_colours::Refused); // unless it is accepted
    if (FdmTarkonC.VerificaCodBare_FiindLogat(code))
        FInput.SetColor(input_colours::Accepted);
}

void TMainForm::ShowError(const QString& message) {
    TOVLog::SalveazaInLog(message);
    FToFill.clear();
    FShowsNewElement = false;
    FInput.SetColor(input_colours::Refused);
    FdmTarkonC.pnlMesajMare = {true, message, 2, false};
    AfiseazaMesaje();
}

void TMainForm::AfiseazaMesaje() {
    const TpnlMesajMare& answer = FdmTarkonC.pnlMesajMare;
    TWebLabel& label = answer.InParteaDeJos ? FMesajJos : FMesajMare;
    label.SetCaption(answer.Text);
    label.SetColor(MessageColour(answer.OutColor));
    FMesajJos.SetVisible(answer.Visible && answer.InParteaDeJos);
    FMesajMare.SetVisible(answer.Visible && !answer.InParteaDeJos);
    FLayout.SetVisible(!FMesajMare.Visible());
}

void TMainForm::ActualizeazaUtilizator() {
    FUser.SetCaption(FdmTarkonC.lblNumeUser());
    FSettings.SetVisible(FdmTarkonC.OVConn().UserNameTarkonEsteAdmin());
}

void TMainForm::RestartLogoff() {
    FMinRamaseLogoff = FdmTarkonC.Post().MinuteLogout;
    if (FMinRamaseLogoff > 0)
        FTimerLogoff.Start();
    else
        FTimerLogoff.Stop();
}

// Printing

/// The document is sent after the answer to the read.
void TMainForm::PrintDocument(int number) {
    if (!FindFrame<TFrameDocument>())
        return;
    if (FPrintAgent.Connected())
        FToPrint.push_back(number);
    else
        FdmTarkonC.pnlMesajMare.AddNotice(FModule.TS().rsProgramulDeListareNuRaspunde);
}

void TMainForm::SendToPrinter() {
    for (const int number : std::exchange(FToPrint, {})) {
        TPrintJob job;
        job.DocIndex = number - 1;
        const TQuery& element = FdmTarkonC.uqFerAccTerm();
        if (const TField* pieces = element.FindField("NrBucatiTotal"))
            job.NrBucatiTotal = pieces->AsInteger();
        job.PrnName = Session().Cookie(cookies::DocPrnName(number));
        job.Doc = FdmTarkonC.CreateBlobStreamDocument(job.DocIndex);
        job.cdsTexteSup = FdmTarkonC.Post().cdsTexteSup;
        if (!FPrintAgent.Print(job))
            Session().ShowMessage(FModule.TS().rsProgramulDeListareNuRaspunde,
                                  TWebMessage::Warning);
    }
}

void TMainForm::OpenSettings() {
    auto page = std::make_unique<TfrmSetari>(Session(), FModule, FPrintAgent);
    TfrmSetari& settings = *page;
    Session().ShowPage(std::move(page), [this, &settings](TWebResult) {
        settings.Save();
        FdmTarkonC.ConfigClientSrv().RefreshConfiguratie();
        ApplyConfiguration();
    });
}
