#pragma once

#include "apps/monitor/common/tracking_tab.h"
#include "tracking/client-core/view/tracking_view.h"

class QCheckBox;
class QComboBox;
class QSplitter;
class TDataModuleTarkonClient;
class TDBGridFilter;
class TElementGrid;
class TElementPages;
class TWindowPages;
class TZDComboBox;
struct TSetariMonitor;

/// The orders in production with their progress, and what the selected one consists of.
class TOrdersTab : public TTrackingTab {
    Q_OBJECT
public:
    /// All three must outlive the tab.
    TOrdersTab(TDataModuleTarkonClient& data, TVistelBaza& view, TSetariMonitor& settings);

    /// Reads the orders as the settings ask. What was typed into the filters goes, since its column
    /// may.
    void ApplySettings();
    void SaveLayout() override;

protected:
    void Read() override;
    void Retitle() override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void MakeFilters();
    void MakeOrdersGrid();
    void MakeCommands();
    void MakeParts();

    void ShowPeriods();
    void ShowFilterBoxes();
    void ShareHeight(); ///< among orders, windows and other elements
    void ShowOrders();
    void TitleColumns();
    void ShowDocuments(const TDataSet& elements, const QString& tableField);
    void ChangeMaximum();
    void MarkOrderAsRead();
    std::vector<TElementGrid*> ElementGrids() const;

    TDataModuleTarkonClient& FData;
    TVistelBaza& FView;
    TSetariMonitor& FSettings;
    QComboBox* cboxPerioadaOf;
    QCheckBox* cbxDoarNefinalizateLaPostX;
    TZDComboBox* cboxPostFerComNefin;
    QCheckBox* cbxDoarOferteleDinTarkon;
    TDBGridFilter* dbgfOferte;
    TWindowPages* FWindows;
    TElementPages* FElements;
    QSplitter* FSplitter;
    bool FIsRestored = false; ///< the layout of the orders
};
