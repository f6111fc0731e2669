#pragma once

#include "tracking/client-core/view/tracking_view.h"

#include <QWidget>

class QCheckBox;
class QComboBox;
class QSplitter;
class TDataModuleTarkonClient;
class TDBGridFilter;
class TElementGrid;
class TElementPages;
class TWindowPages;
struct TSetariMonitor;

/// The orders in production with their progress, and what the selected one consists of.
class TOrdersTab : public QWidget {
    Q_OBJECT
public:
    /// All three must outlive the tab.
    TOrdersTab(TDataModuleTarkonClient& data, TVistelBaza& view, TSetariMonitor& settings);

    void ShowPeriods(); ///< in the language of the program; the choice stays
    void ShowWorkstations();
    void Retitle(); ///< columns, in the language of the program
    void RefreshOrders();
    void SaveLayout(); ///< raises EFileError

protected:
    void showEvent(QShowEvent* event) override;

private:
    QWidget* MakeFilters();
    void MakeOrdersGrid();
    void BindView();

    void Choose(const std::function<void()>& choose);
    void ShowFilterBoxes();
    void ShareHeight(); ///< among orders, windows and other elements
    void ShowOrders();
    void ShowOrder(int highestNrCrt);
    void ShowDocuments(const TDataSet& elements, const QString& tableField);
    void ChangeMaximum();
    void MarkOrderAsRead();
    std::vector<TElementGrid*> ElementGrids() const;

    TDataModuleTarkonClient& FData;
    TVistelBaza& FView;
    TSetariMonitor& FSettings;
    QComboBox* cboxPerioadaOf;
    QCheckBox* cbxDoarNefinalizateLaPostX;
    QComboBox* cboxPostFerComNefin;
    QCheckBox* cbxDoarOferteleDinTarkon;
    TDBGridFilter* dbgfOferte;
    TWindowPages* FWindows;
    TElementPages* FElements;
    QSplitter* FSplitter;
    bool FIsRestored = false; ///< the layout of the orders
    bool FIsSized = false;
};
