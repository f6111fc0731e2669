#pragma once

#include "apps/web-workstation/printing/print_agent.h"
#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/reader.h"
#include "tracking/client-core/reading/unseen_refusals.h"

#include <deque>

class TFrame;

/// Where a worker reads barcodes all day: the answer to each, readable from some metres away, and
/// around it what the workstation's layout shows of the element.
///
/// The answer goes out with the frames that are written into. The others are filled after it, one
/// by one; a read that comes meanwhile goes before them.
class TMainForm : public TWebPage {
public:
    TMainForm(TWebSession& session, TUniMainModule& module);
    ~TMainForm() override;

    void Leave() override;

private:
    void BuildStrip();
    void BuildMessages();
    void InstallScreen();
    void ApplyConfiguration(); ///< layout and sound
    void PlaceFrames();

    // Codes
    void ProceseazaCod(const QString& code);
    bool LogIn(const QString& code);
    void HandleCode(const QString& code);
    void KeepElementAnswer(const QString& code);
    void ShowError(const QString& code, const QString& message);
    void Answer(const QString& code, bool isAccepted);
    void AfiseazaMesaje();
    void ActualizeazaUtilizator();
    void RestartLogoff();

    // Frames
    template <class T>
    T* FindFrame() const;
    void ReseteazaAfisari();
    void FillFrames();
    void FillNextFrame();
    void Fill(const std::function<void()>& fill);

    // Printing
    void PrintDocument(int number);
    void SendToPrinter();

    // Settings
    void OpenSettings();

    TUniMainModule& FModule;
    TDataModuleTarkonClient& FdmTarkonC;
    QByteArray FSoundOK;
    std::vector<TFrame*> FFrames;
    std::set<TFrame*> FOutdated; ///< that don't show the element that was found yet
    std::deque<std::function<void()>> FToFill;
    std::vector<int> FToPrint; ///< numbers of documents
    TpnlMesajMare FElementAnswer;
    TUnseenRefusals FUnseenRefusals{
        [this](const QString& code) { return FdmTarkonC.OVConn().MayHoldBadge(code); }};
    int FMinRamaseLogoff = 0;
    TWebTimer FTimerLogoff;
    TWebTimer FTimerFill;

    TWebPanel& FStrip = Add<TWebPanel>(TWebLayout::Row, "pnlJos");
    TWebPanel& FMain = Add<TWebPanel>(TWebLayout::Border);
    TPrintAgent& FPrintAgent = Add<TPrintAgent>();

    /// Keeps the answer's place, so that the frames don't jump.
    TWebLabel& FPrompt = FMain.Add<TWebLabel>("Scanați codul", "lblAsteptare");
    TWebLabel& FMesajJos = FMain.Add<TWebLabel>("", "pnlMesajJos");
    TWebLabel& FMesajMare = FMain.Add<TWebLabel>("", "pnlMesajMare");
    TWebPanel& FLayout = FMain.Add<TWebPanel>(TWebLayout::Border, "pnlPrincipal");

    TWebPanel& FLabels = FStrip.Add<TWebPanel>(TWebLayout::Column);
    TWebPanel& FPlace = FLabels.Add<TWebPanel>(TWebLayout::Row);
    TWebLabel& FPost = FPlace.Add<TWebLabel>("", "lblPost"); ///< where the reads count
    TWebLabel& FCounter = FPlace.Add<TWebLabel>("", "lblNrFerAzi");
    TWebLabel& FUser = FLabels.Add<TWebLabel>("", "lblNumeUser");
    TWebReader& FInput = FStrip.Add<TWebReader>("edtInput");
    TWebButton& FSettings = FStrip.Add<TWebButton>("btnSetari", "Setări");
    TWebButton& FLogout = FStrip.Add<TWebButton>("btnLogout", "Logout");
};
