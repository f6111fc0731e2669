#pragma once

#include "desktop/controls/demo/demo_data.h"
#include "desktop/controls/sql/sql_window.h"
#include "platform/data/query.h"

#include <QMainWindow>

class QTabWidget;
class TDBGridFilter;
class TTableView;

/// Every control on a page: orders in memory, the same as a table view, single controls, and orders
/// on a server when there is one.
class TDemoWindow : public QMainWindow {
    Q_OBJECT
public:
    TDemoWindow(TClientDataSet& orders, TDbConnection* server);
    ~TDemoWindow() override;

private:
    QWidget* OrdersPage();
    QWidget* TablePage();
    QWidget* ControlsPage();
    QWidget* ServerPage(TDbConnection& server);
    void AddExport(QWidget& grid, TDataSet& dataSet);

    TClientDataSet& FOrders;
    TClientDataSet FSameOrders; ///< with a cursor and an order of its own
    std::unique_ptr<TQuery> FServerOrders;
    QTabWidget* FPages;
    TDBGridFilter* FOrdersPanel = nullptr;
    TTableView* FTable = nullptr;
    TFormSQL* FSql = nullptr;
};
