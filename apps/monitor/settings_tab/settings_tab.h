#pragma once

#include <QWidget>

class QComboBox;
class QLabel;
class TConnectionBox;
class TDataModuleTarkonClient;
struct TSetariMonitor;

/// Where the database is, and what the orders show.
class TSettingsTab : public QWidget {
    Q_OBJECT
public:
    /// Both must outlive the tab.
    TSettingsTab(TDataModuleTarkonClient& data, TSetariMonitor& settings);

    void ShowLanguage(); ///< the current one, and the version in it
    /// Saves the address of the database, for the next start. Raises EFileError.
    void SaveAddress();

signals:
    void LanguageChosen(const QString& displayName);
    void OrdersChanged(); ///< what they show

private:
    QWidget* MakeProgress();

    TDataModuleTarkonClient& FData;
    TSetariMonitor& FSettings;
    TConnectionBox* gboxDateTarkon;
    QComboBox* cbxLimba;
    QLabel* lblVer;
};
