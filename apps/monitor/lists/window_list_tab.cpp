#include "apps/monitor/lists/window_list_tab.h"

#include "apps/monitor/grids/columns.h"
#include "apps/monitor/grids/layout_files.h"
#include "apps/monitor/lists/window_statements.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/view/grid_titles.h"
#include "tracking/schema/tables.h"

#include <QAction>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

constexpr int MaxWindows = 2'000'000;
constexpr int RowsAtOnce = 1000;

} // namespace

TWindowListTab::TWindowListTab(TOVConnection& connection, TVistelBaza& view, const char* label,
                               const QString& name)
    : FConnection(connection), FChoice(new TZDComboBox), FView(view), FWindows(connection.ucDL()),
      FGrid(new TDBGridFilter) {
    FGrid->setObjectName(name);
    FGrid->DBGrid().setObjectName(name + "DBGrid");
    FGrid->SetNrArticoleMax(MaxWindows);
    FGrid->DupaSchimbareArticoleMax = [this] { Attempt(this, [this] { Refresh(); }); };
    FWindows.SetName(name); // the choice of exported columns is kept under this name
    FWindows.SetFetchRows(RowsAtOnce);
    FGrid->SetCDS(&FWindows);
    TDBGrid& grid = FGrid->DBGrid();
    grid.OnDrawCell = [this](QPainter& painter, const TGridCell& cell) {
        FView.Deseneaza_Preview_2_PosturiDrawColumnCell(painter, cell.Rectangle, cell.Field,
                                                        cell.Row);
    };
    auto* exportRows = new QAction("Exportă în format Excel", &grid);
    connect(exportRows, &QAction::triggered, this, [this] {
        Attempt(this, [this] {
            if (FWindows.Active())
                ExportaDataSetInExcel(this, FWindows);
        });
    });
    grid.addAction(exportRows);
    grid.setContextMenuPolicy(Qt::ActionsContextMenu);

    auto* refresh = new QPushButton("Reîmprospătare");
    connect(refresh, &QPushButton::clicked, this, [this] { Attempt(this, [this] { Refresh(); }); });
    connect(FChoice, &QComboBox::activated, this, [this] { Attempt(this, [this] { Refresh(); }); });
    auto* bar = new QHBoxLayout;
    bar->addWidget(new QLabel(label));
    bar->addWidget(FChoice);
    bar->addWidget(refresh);
    bar->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->addLayout(bar);
    layout->addWidget(FGrid, 1);
}

void TWindowListTab::Refresh() {
    SaveLayout();
    FView.Posturi.RefaceListaPosturi();
    FGrid->Close();
    SetStatement(FWindows, FGrid->NrArticoleMax());
    FGrid->Open();
    ShowTitles();
    SetFirstWidths(FGrid->DBGrid());
    RefaceSetariDBGridFilter(*FGrid, {}, FisierAspect);
    FGrid->SetFilterVisible(true);
    LabelFieldsLikeColumns(FGrid->DBGrid());
    FGrid->VerificaArticoleMax();
}

/// "Sudare", "Sudare: Data", "Sudare: Statie".
void TWindowListTab::ShowTitles() {
    std::vector<TGridColumn> columns = FGrid->DBGrid().Columns();
    for (TGridColumn& column : columns) {
        const int number = NrPostDinCampPost(column.FieldName);
        if (number == 0)
            continue;
        const TPostWatch& post = FView.PostNr(number);
        const QString part = column.FieldName.mid(QString("Post%1").arg(number).size());
        column.Title = part.isEmpty() ? post.Denumire : post.Denumire + ": " + part;
        column.Visible = post.Cod > 0;
    }
    FGrid->DBGrid().SetColumns(std::move(columns));
}

void TWindowListTab::SaveLayout() {
    SalveazaSetariDBGridFilter(*FGrid, {}, FisierAspect);
}

// Windows with their glass units

TFerestreCuTermopaneTab::TFerestreCuTermopaneTab(TOVConnection& connection, TVistelBaza& view)
    : TWindowListTab(connection, view, "Date în lucru de:", "dbgfFerCuTerm") {
    FChoice->setObjectName("cboxPerioadaFerCuTerm");
    FChoice->addItem("o saptamana", 0);
    FChoice->addItem("o luna", 1);
    for (const int months : {3, 6, 12})
        FChoice->addItem(QString::number(months), months);
    FChoice->SetExt_TraduceLocal([this](int index, const QString& text) {
        return index < 2 ? Tradus(text) : FormatText(Tradus("%s luni"), {text});
    });
    FChoice->setCurrentIndex(1);
}

void TFerestreCuTermopaneTab::SetStatement(TQuery& query, int max) {
    const QDateTime now = FConnection.DataDePeServer();
    const int months = FChoice->currentData().toInt();
    SeteazaSQLFerestreCuTermopane(query, FConnection,
                                  months > 0 ? now.addMonths(-months) : now.addDays(-7), max);
}

// Windows that weren't read

TFerestreNescanateTab::TFerestreNescanateTab(TOVConnection& connection, TVistelBaza& view,
                                             int choice)
    : TWindowListTab(connection, view, "Post:", "dbgfFerNescanate") {
    FChoice->setObjectName("cboxPostFerNescanate");
    for (int post = 1; post <= NrMaximPosturi; ++post)
        FChoice->addItem(QString::number(post));
    FChoice->setCurrentIndex(choice < NrMaximPosturi ? choice : 0);
}

void TFerestreNescanateTab::SetStatement(TQuery& query, int max) {
    SeteazaSQLFerestreNescanate(query, FConnection, FChoice->currentIndex() + 1, max);
}
