#pragma once

#include "apps/workstation/settings/workstation_settings.h"
#include "platform/data/client_dataset.h"
#include "tracking/client-core/connection/settings.h"

#include <QFrame>

class QButtonGroup;
class QCheckBox;
class QComboBox;
class QLineEdit;
class QPlainTextEdit;
class QSpinBox;
class QVBoxLayout;
class TConnectionBox;
class TDataModuleTarkonClient;

/// All that is set up at a workstation. What is typed counts once it is saved; windows open and
/// close, and the language changes, at once.
class TSettingsPanel : public QFrame {
    Q_OBJECT
public:
    /// Both must outlive the panel.
    TSettingsPanel(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void ShowSettings();            ///< as they are now
    void TakeSettings();            ///< puts what is typed into the settings and the data module
    TServerAddress Address() const; ///< as it was typed

signals:
    void WindowToggled(TDeskWindow window, bool open);
    void LanguageChosen(const QString& displayName);
    void SaveClicked();

private:
    QVBoxLayout* AddGroup(QVBoxLayout* column, const char* title);
    void AddConnection(QVBoxLayout* column);
    void AddProgram(QVBoxLayout* column);
    void AddReader(QVBoxLayout* column);
    void AddCounter(QVBoxLayout* column);
    void AddWorkstation(QVBoxLayout* column);
    void AddWindows(QVBoxLayout* column);
    void AddPageTexts(QVBoxLayout* column);
    void AddLabels(QVBoxLayout* column);

    /// What fills a control, and what takes its value back.
    void Bind(std::function<void()> show, std::function<void()> take);
    QLineEdit* Text(QString& value, int maxLength = 0);
    QSpinBox* Number(int& value, int highest);
    QCheckBox* Check(const char* text, bool& value);
    /// Their place in the list is the value.
    QButtonGroup* Radios(QVBoxLayout* layout, const QStringList& texts, int& value);
    /// What is chosen stays on the list, also when it isn't there now.
    QComboBox* Choice(const QStringList& items, QString& value);
    QPlainTextEdit* Lines(TStringList& value);
    QCheckBox* Window(TDeskWindow window, const char* text);

    TDataModuleTarkonClient& FData;
    TWorkstationSettings& FSettings;
    TConnectionBox* FConnection;
    int FStartDelay = 0;
    std::vector<std::function<void()>> FShow, FTake;
    QCheckBox* cbxVerifPerStatieLaContorCitiri;
    TClientDataSet cdsTexteSup;
    QString FShownTexteSup;
};
