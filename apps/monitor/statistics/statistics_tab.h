#pragma once

#include "apps/monitor/common/tracking_tab.h"
#include "apps/monitor/statistics/read_totals.h"

class QButtonGroup;
class QCheckBox;
class QLineEdit;
class TDateEdit;
class TTableView;
class TVistelBaza;
struct TGridCell;

/// Counts what users did at the workstations in a period, for one kind of elements.
class TStatisticsTab : public TTrackingTab {
    Q_OBJECT
public:
    /// Connection and view must outlive the tab. `suffix` ends the names of its controls.
    TStatisticsTab(TOVConnection& connection, TVistelBaza& view, TTipCitiri kind,
                   const QString& suffix);
    ~TStatisticsTab() override;

    void Activate() override;
    void SaveLayout() override;

protected:
    void Read() override;
    void Retitle() override;

private:
    void MakePeriod(const QString& suffix);
    void MakeCounting(const QString& suffix);
    void KeepInOneYear(const TDateEdit& changed);
    void ShowWorkstations();
    void ShowSums();
    void DrawTotal(QPainter& painter, const TGridCell& cell) const;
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
    bool FIsRestored = false; ///< the layout
    bool FShowsPrices = false;
    QMap<int, double> FLargest; ///< total of a user, by workstation; empty without any reads
    int FDecimals = 0;          ///< none as long as all totals are whole
};
