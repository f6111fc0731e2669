#pragma once

#include <QScrollArea>

class QComboBox;
class QLabel;
class TConnectionBox;
class TDataModuleTarkonClient;
class TPosturiWatch;
struct TSetariMonitor;

/// Where the database is, and what the orders show.
class TSettingsTab : public QScrollArea {
    Q_OBJECT
public:
    /// All three must outlive the tab.
    TSettingsTab(TDataModuleTarkonClient& data, const TPosturiWatch& workstations,
                 TSetariMonitor& settings);

    void ShowLanguage(); ///< the current one, and the version in it
    /// Saves the address of the database, for the next start. Raises EFileError.
    void SaveAddress();

signals:
    void LanguageChosen(const QString& displayName);
    void OrdersChanged(); ///< what they show

protected:
    void showEvent(QShowEvent* event) override;

private:
    QWidget* MakeProgress();
    void ShowNames();

    TDataModuleTarkonClient& FData;
    const TPosturiWatch& FWorkstations;
    TSetariMonitor& FSettings;
    TConnectionBox* gboxDateTarkon;
    QComboBox* cbxLimba;
    QLabel* lblVer;
    QLabel* FAllWorkstations;
    std::vector<QLabel*> FNames; ///< of the workstations that are chosen for each kind
};
