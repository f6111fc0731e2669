/*
 * Builds the demo's main window, with one tab for each way of showing orders. The orders page and
 * the single controls share one data set and thus its current record, while the table view works
 * on a cloned cursor. The server page runs a new query when its filter changes. Stored layouts are
 * restored while the pages are built and saved again in the destructor, so the settings folder
 * must be set before the window is made.
 */
#include "desktop/controls/demo/demo_window.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/image/db_image.h"
#include "desktop/controls/inputs/check_list_box.h"
#include "desktop/controls/inputs/date_edit.h"
#include "desktop/controls/inputs/db_combo_box.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/tableview/table_view.h"

#include <QCheckBox>
#include <QFormLayout>
#include <QMenu>
#include <QPushButton>
#include <QTabWidget>

namespace {

// The grid functions get this bare name, those for the window's position the full path with
// FolderSetari in front.
constexpr char LayoutFile[] = "Demo.ini";

// A code that is no number counts as 0, and one outside the list gives an empty text instead of
// failing. "3" gives "Profile".
QString KindOfReads(int, const QString& code) {
    const QStringList names{"", "Ferestre", "Rame", "Profile", "Termopane", "Accesorii"};
    return names.value(code.toInt());
}

} // namespace

TDemoWindow::TDemoWindow(TClientDataSet& orders, TDbConnection* server)
    : FOrders(orders), FPages(new QTabWidget) {
    setObjectName("DemoWindow");
    setWindowTitle("Comenzi");
    setCentralWidget(FPages);
    // Has to come before TablePage(), which hands this cursor to the table view.
    FSameOrders.CloneCursor(orders, true);
    FPages->addTab(OrdersPage(), "Comenzi");
    FPages->addTab(TablePage(), "Ferestre rămase");
    FPages->addTab(ControlsPage(), "Setări");
    if (server)
        FPages->addTab(ServerPage(*server), "Server");
    // The default size comes first, so that it can't overwrite a position that is restored.
    resize(1280, 760);
    RefacePozitieForma(*this, "Main", FolderSetari + LayoutFile);
}

// The grids still exist here, since child widgets are deleted later, by the base class. Keys and
// file names must match those used for restoring in OrdersPage(), TablePage() and the constructor.
TDemoWindow::~TDemoWindow() {
    Attempt(nullptr, [this] {
        SalveazaSetariDBGridFilter(*FOrdersPanel, {}, LayoutFile);
        SalveazaSetariCxGrid(*FTable, "Main", LayoutFile);
        SalveazaPozitieForma(*this, "Main", FolderSetari + LayoutFile);
    });
}

// The menu belongs to the grid and goes with it. Its action keeps a reference to the data set,
// which therefore has to live as long as the menu can be used.
void TDemoWindow::AddExport(QWidget& grid, TDataSet& dataSet) {
    auto* menu = new QMenu(&grid);
    menu->addAction("Exportă în format Excel", this, [this, &dataSet] {
        Attempt(this, [&] { ExportaDataSetInExcel(this, dataSet); });
    });
    // Without this policy Qt doesn't emit customContextMenuRequested.
    grid.setContextMenuPolicy(Qt::CustomContextMenu);
    connect(&grid, &QWidget::customContextMenuRequested, menu,
            [menu] { menu->popup(QCursor::pos()); });
}

// The page is returned without a parent; addTab() takes it over. The same holds for the other
// pages.
QWidget* TDemoWindow::OrdersPage() {
    FOrdersPanel = new TDBGridFilter;
    FOrdersPanel->setObjectName("dbgfOferte");
    FOrdersPanel->SetCDS(&FOrders);
    FOrdersPanel->SetNrArticoleMax(200'000);
    FOrdersPanel->Open();
    FOrdersPanel->EnableEditing();
    // This is a copy, so the changes reach the grid through SetColumns() below.
    std::vector<TGridColumn> columns = FOrdersPanel->DBGrid().Columns();
    for (TGridColumn& column : columns) {
        if (column.Is("TipCitiri")) {
            // The list holds the stored codes, and KindOfReads turns them into words for display.
            column.PickList = {"0", "1", "2", "3", "4", "5"};
            column.ShownText = KindOfReads;
            column.Width = 0;
        }
    }
    FOrdersPanel->DBGrid().SetColumns(columns);
    RefaceSetariDBGridFilter(*FOrdersPanel, {}, LayoutFile);
    FOrdersPanel->VerificaArticoleMax();
    AddExport(FOrdersPanel->DBGrid(), FOrders);
    return FOrdersPanel;
}

QWidget* TDemoWindow::TablePage() {
    FTable = new TTableView;
    FTable->setObjectName("cxGridFerRamase");
    FTable->SetDataSet(&FSameOrders);
    FTable->SetColumnView("TotalFerestreUsi", {.Footer = TSummaryKind::Sum});
    // Grouping can order this cursor in its own way without moving the records of the orders page.
    FTable->SetColumnView("Dealer", {.GroupIndex = 0});
    RefaceSetariCxGrid(*FTable, "Main", LayoutFile);
    return FTable;
}

QWidget* TDemoWindow::ControlsPage() {
    auto* page = new QWidget;
    auto* form = new QFormLayout(page);
    auto* kind = new TZDDBComboBox;
    kind->addItems({"0", "1", "2", "3", "4", "5"});
    kind->SetExt_TraduceLocal(KindOfReads);
    // Bound to the same data set as the orders page, so it follows the row that is current there,
    // as the image below does.
    kind->SetDataField(&FOrders, "TipCitiri");
    form->addRow("Tip citiri", kind);
    auto* marked = new TZDComboBox;
    marked->addItems({"Ferestre nefinalizate", "Toate ferestrele"});
    marked->SetMarkText(true);
    form->addRow("Afișează", marked);
    form->addRow("Dată execuție", new TDateEdit);
    form->addRow("Modificat la", new TDateEdit(true));
    form->addRow("", new QCheckBox("Doar comanda curentă"));

    auto* colours = new TZDCheckListBox;
    const QList<QColor> palette{"#f4f4f0", "#8b5a2b", "#3b4045", "#5c4033"};
    for (const char* name : {"Alb", "Stejar auriu", "Antracit", "Nuc"})
        colours->AddItem(name, true);
    // Colours are found by the item's position, so a further item needs a further colour, or the
    // index runs out of the list. The palette is captured by value because it ends with this
    // function.
    colours->SetOnGetColors([palette](int index) { return QList{palette[index], palette[0]}; });
    form->addRow("Culori", colours);
    auto* image = new TZDDBImage;
    image->SetDataField(&FOrders, "Img1");
    image->Stretch = image->MaintainAspectRatio = true;
    image->setMinimumSize(300, 200);
    form->addRow("Imagine", image);
    auto* save = new QPushButton("Salvează / Reîmprospătează");
    form->addRow("", save);
    return page;
}

QWidget* TDemoWindow::ServerPage(TDbConnection& server) {
    auto* page = new QWidget;
    auto* layout = new QVBoxLayout(page);
    auto* openSql = new QPushButton("SQL");
    auto* panel = new TDBGridFilter;
    layout->addWidget(openSql, 0, Qt::AlignLeft);
    layout->addWidget(panel, 1);
    connect(openSql, &QPushButton::clicked, this, [this, &server] {
        // The SQL window is made at the first click and then reused, with its contents, until the
        // main window deletes it.
        if (!FSql)
            FSql = new TFormSQL(server, this);
        FSql->show();
        FSql->activateWindow();
    });

    FServerOrders = std::make_unique<TQuery>(server);
    FServerOrders->SetName("ComenziServer");
    FServerOrders->SetFetchRows(500);
    // Must be the alias that stands after the table's name in the SELECT below.
    panel->TableSQLAlias = "O";
    panel->SetCDS(FServerOrders.get());
    // Runs the query anew for a condition. The SQL text is made before the panel is closed, so a
    // failure there leaves the old rows on show.
    const auto open = [this, panel, &server](const TCondition& condition) {
        const TConditionSQL where = condition.SQL(server.Dialect());
        panel->Close();
        FServerOrders->SetSQL("SELECT * FROM Comenzi O" +
                              (where.Text.isEmpty() ? "" : " WHERE " + where.Text) +
                              " ORDER BY NrOferta");
        for (int i = 0; i < where.Values.size(); ++i)
            FServerOrders->SetParam(QString::number(i + 1), where.Values[i]);
        panel->Open();
    };
    open({});
    // Remembers the last condition and queries again just when it differs. It starts as the empty
    // one, which open({}) has just run, so an unchanged empty filter costs no second query.
    panel->InainteDeFiltrare = [open, last = TCondition()](const TCondition& condition) mutable {
        if (!(std::exchange(last, condition) == condition))
            open(condition);
        return false;
    };
    return page;
}
