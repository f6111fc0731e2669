/*
 * Runs the typed statement through one query and shows its rows in a grid, with a count beside the
 * button. A click leads to Run, which opens the query and gives the grid its columns. The query's
 * notices lead to ShowCount, so the count also follows rows that are fetched later. Errors other
 * than the lack of rows leave Run and are caught by Attempt around the click.
 */
#include "desktop/controls/sql/sql_window.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/grid/grid.h"
#include "platform/data/no_rows_error.h"
#include "platform/data/query.h"

#include <QFontDatabase>
#include <QLabel>
#include <QMenu>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QVBoxLayout>

struct TFormSQL::TParts {
    explicit TParts(TDbConnection& connection) : Query(connection) {}

    TQuery Query;
    // Declared after Query, so it is destroyed first and the query can't notify a window that is
    // going away.
    TSubscription Subscription;
    QPlainTextEdit* Statement = nullptr;
    QLabel* Count = nullptr;
    TDBGrid* Grid = nullptr;
};

TFormSQL::TFormSQL(TDbConnection& connection, QWidget* parent)
    : QWidget(parent, Qt::Window | Qt::WindowStaysOnTopHint), FParts(new TParts(connection)) {
    setWindowTitle("SQL");
    resize(800, 500);
    FParts->Query.SetName("uq1"); // the choice of exported columns is kept under this name
    FParts->Query.SetFetchRows(5000);

    FParts->Statement = new QPlainTextEdit;
    FParts->Statement->setObjectName("Memo1");
    FParts->Statement->setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
    FParts->Statement->setFixedHeight(100);
    // Tab leaves the field for the next control instead of being typed into the statement.
    FParts->Statement->setTabChangesFocus(true);
    auto* run = new QPushButton("Execută");
    run->setObjectName("btnExecuta");
    FParts->Count = new QLabel("...");
    FParts->Count->setObjectName("lblRecCount");
    TDBGrid* grid = FParts->Grid = new TDBGrid;
    grid->SetDataSet(&FParts->Query);

    auto* layout = new QVBoxLayout(this);
    auto* bar = new QHBoxLayout;
    layout->addWidget(FParts->Statement);
    layout->addLayout(bar);
    bar->addWidget(run);
    bar->addWidget(FParts->Count, 1);
    layout->addWidget(grid, 1);

    auto* menu = new QMenu(this);
    menu->addAction("Exportă în format Excel", this, [this] {
        Attempt(this, [this] { ExportaDataSetInExcel(this, FParts->Query); });
    });
    grid->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(grid, &QWidget::customContextMenuRequested, menu,
            [menu] { menu->popup(QCursor::pos()); });
    connect(run, &QPushButton::clicked, this, [this] { Attempt(this, [this] { Run(); }); });
    FParts->Subscription = FParts->Query.Subscribe([this](TDataSetNotice) { ShowCount(); });
    TraduceControale(*this);
}

// Defined here because unique_ptr needs the complete TParts to delete it, and the header only
// declares it.
TFormSQL::~TFormSQL() = default;

void TFormSQL::SetStatement(const QString& sql) {
    FParts->Statement->setPlainText(sql);
}

void TFormSQL::Run() {
    // The old columns go before the query opens, since their fields may not exist in the new
    // result.
    FParts->Grid->SetColumns({});
    FParts->Count->setText("...");
    FParts->Query.SetSQL(FParts->Statement->toPlainText());
    try {
        // A statement such as DELETE has no rows to open. It ends up in the catch below, which
        // reports it as done and leaves the grid without columns.
        FParts->Query.Open();
    } catch (const ENoRowsError&) {
        return FParts->Count->setText(Tradus("Instrucțiunea a fost executată."));
    }
    // Who writes statements needs the columns' own names.
    std::vector<TGridColumn> columns;
    for (int i = 0; i < FParts->Query.FieldCount(); ++i)
        columns.push_back({FParts->Query.Field(i).Name(), FParts->Query.Field(i).Name()});
    FParts->Grid->SetColumns(std::move(columns));
}

/// More rows are counted as they are scrolled to.
void TFormSQL::ShowCount() {
    const TQuery& query = FParts->Query;
    // With 5000 rows fetched and more to come the label reads "5000+ records". The plus goes once
    // all are there.
    const QString more = query.AllFetched() ? "" : "+";
    FParts->Count->setText(query.Active() ? QString("%1%2 records").arg(query.RowCount()).arg(more)
                                          : "...");
}
