#pragma once

#include "apps/workstation/input/serial_scanner.h"
#include "apps/workstation/main_window/reader_keys.h"
#include "apps/workstation/session/session.h"
#include "apps/workstation/settings/workstation_settings.h"
#include "apps/workstation/sound/sound.h"
#include "tracking/client-core/reading/data_module.h"

#include <QThreadPool>
#include <QWidget>

class QCheckBox;
class QLabel;
class QLineEdit;
class TFormFormular;
class TFormSQL;
class TMessagePanel;
class TSettingsPanel;
class TWorkDesk;

/// The workstation: collects codes from the reader, has them carried out one after another, shows
/// the answers, and keeps the windows around them up to date.
class TFormOVTarkon : public QWidget {
    Q_OBJECT
public:
    TFormOVTarkon();
    ~TFormOVTarkon() override;

    void SubmitCode(const QString& code);

    /// Replaced by tests.
    std::function<void()> SwitchOff;
    /// Called before the program ends that is to be started again.
    std::function<void()> OnRestart;

    TDataModuleTarkonClient& Data() { return *FData; }
    TWorkDesk& Desk() { return *FDesk; }

protected:
    void showEvent(QShowEvent* event) override;
    void closeEvent(QCloseEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    // Making
    void ReadSettings();
    void StartData();
    QWidget* MakeMenu();
    QWidget* MakeBottomBar();
    void BindScreen();
    void OpenWindows();
    void StartReader();
    void ApplySettings();

    // Codes
    void SubmitTyped();
    void AskQuestions();
    bool FinishQuestions();
    bool SaveAnswers(TFormFormular& form);
    void ProcessCode(const QString& code);
    void ShowAnswer(const TpnlMesajMare& message);
    void ShowNotice(const QString& notice);
    void ShowCounter();
    void Try(const std::function<void()>& action); ///< an error is a notice
    void ClearElement();
    void ReseteazaAfisari();
    void PrintDocument(int number);
    void DupaLogin();
    void EndIdleSession();
    void DeconecteazaUtilizator();
    void OpresteCalculatorul();

    // Keys, focus and time
    void SetManual(bool manual);
    bool OnFormKey(const QKeyEvent& key);
    void KeepFocus();

    // Settings
    void OpenSettings();
    void PlaceSettings();
    void SaveAndClose();
    void SaveSettings();
    void ChooseLanguage(const QString& displayName);
    void OpenSql();

    TWorkstationSettings FSettings, FStoredSettings;
    bool FAreSettingsRead = false;
    QStringList FStartMessages; ///< why the start didn't succeed
    std::unique_ptr<TDataModuleTarkonClient> FData;
    std::unique_ptr<TReaderKeys> FKeys;
    std::unique_ptr<TSerialScanner> FScanner;
    std::unique_ptr<TSound> FSound;
    QThreadPool FPrinting; ///< one document after another
    QTimer TimerFocusCititor, TimerLogoff;

    TWorkDesk* FDesk = nullptr;
    TMessagePanel* pnlMesajMare;
    TSettingsPanel* pnlSetari = nullptr; ///< made when it is first opened
    QWidget* FBottomBar;
    QLabel* lblNumeUser;
    QLabel* lblNrFerAzi;
    QLabel* lblCodCurent;
    QLineEdit* edtCititor;
    QCheckBox* cbxManual;
    std::unique_ptr<TFormSQL> FFormSQL;

    QStringList FCodes; ///< wait for the one that is being carried out
    bool FIsWorking = false;
};
