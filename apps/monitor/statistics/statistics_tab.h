#pragma once

#include "apps/monitor/statistics/read_totals.h"

#include <QWidget>

class QButtonGroup;
class QCheckBox;
class QLineEdit;
class TDateEdit;
class TTableView;
class TVistelBaza;

/// Counts what users did at the workstations in a period, for one kind of elements.
class TStatisticsTab : public QWidget {
    Q_OBJECT
public:
    /// Connection and view must outlive the tab. `suffix` ends the names of its controls.
    TStatisticsTab(TOVConnection& connection, TVistelBaza& view, TTipCitiri kind,
                   const QString& suffix);
    ~TStatisticsTab() override;

    void FirstShow(); ///< restores the layout; nothing the next time
    void SaveLayout();

private:
    QWidget* MakeChoices(const QString& suffix);
    void KeepInOneYear(const TDateEdit& changed, TDateEdit& other);
    void Refresh();
    void ShowWorkstations();
    void ExportaDetaliatPerPost();

    TVistelBaza& FView;
    TTipCitiri FKind;
    TTotaluriCitiri FTotals;
    TDateEdit* dtpInceput;
    TDateEdit* dtpSfarsit;
    QCheckBox* cbxVerificaSiPostSec;
    QButtonGroup* FTipTotal;
    QLineEdit* edtTaraLivrare = nullptr; ///< for windows only
    TTableView* cxgCitite;
    bool FWasShown = false;
};
