#pragma once

#include "apps/web-workstation/printing/print_agent.h"
#include "apps/web-workstation/session/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/reader.h"

#include <deque>

class TFrame;

/// Where a worker reads barcodes all day: the answer to each, readable from some metres away, and
/// around it what the workstation's layout shows of the element.
///
/// The answer goes out before the frames are filled, one after the other; a read that comes
/// meanwhile goes before them.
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
    bool HandleCode(const QString& code); ///< false when a question came between
    void ReadElement(const QString& code);
    void ShowError(const QString& message);
    void AfiseazaMesaje();
    void ActualizeazaUtilizator();
    void RestartLogoff();

    // Frames
    template <class T>
    T* FindFrame() const;
    void ReseteazaAfisari();
    void FillFramesLater();
    void FillNextFrame();

    // Printing
    void PrintDocument(int number);
    void SendToPrinter();

    void OpenSettings();

    TUniMainModule& FModule;
    TDataModuleTarkonClient& FdmTarkonC;
    QByteArray FSoundOK;
    std::vector<TFrame*> FFrames;
    bool FShowsNewElement = false; ///< the code that is being handled found one
    std::deque<std::function<void()>> FToFill;
    std::vector<int> FToPrint; ///< numbers of documents
    int FMinRamaseLogoff = 0;
    TWebTimer FTimerLogoff;
    TWebTimer FTimerFill;

    TWebPanel& FStrip = Add<TWebPanel>(TWebLayout::Row, "pnlJos");
    TWebLabel& FMesajJos = Add<TWebLabel>("", "pnlMesajJos");
    TWebLabel& FMesajMare = Add<TWebLabel>("", "pnlMesajMare");
    TWebPanel& FLayout = Add<TWebPanel>(TWebLayout::Border, "pnlPrincipal");
    TPrintAgent& FPrintAgent = Add<TPrintAgent>();

    TWebPanel& FLabels = FStrip.Add<TWebPanel>(TWebLayout::Column);
    TWebLabel& FPost = FLabels.Add<TWebLabel>("", "lblPost"); ///< where the reads count
    TWebLabel& FUser = FLabels.Add<TWebLabel>("", "lblNumeUser");
    TWebLabel& FCounter = FLabels.Add<TWebLabel>("", "lblNrFerAzi");
    TWebReader& FInput = FStrip.Add<TWebReader>("edtInput", "", TWebReader::THide::Users);
    TWebButton& FSettings = FStrip.Add<TWebButton>("btnSetari", "Setări");
    TWebButton& FLogout = FStrip.Add<TWebButton>("btnLogout", "Logout");
};
