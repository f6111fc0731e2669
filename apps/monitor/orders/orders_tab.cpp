#include "apps/monitor/orders/orders_tab.h"

#include "apps/monitor/documents/documents_dialog.h"
#include "apps/monitor/grids/columns.h"
#include "apps/monitor/grids/element_grid.h"
#include "apps/monitor/grids/layout_files.h"
#include "apps/monitor/orders/element_pages.h"
#include "apps/monitor/orders/mark_read.h"
#include "apps/monitor/orders/window_pages.h"
#include "apps/monitor/settings/monitor_settings.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/translation/messages.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/view/grid_titles.h"

#include <QCheckBox>
#include <QComboBox>
#include <QInputDialog>
#include <QLabel>
#include <QMenu>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QSplitter>
#include <QTimer>
#include <QVBoxLayout>

namespace {

constexpr int MaxOrders = 2000;
constexpr int LowestOrders = 100, LowestElements = 70;
constexpr char SectionOrders[] = "dbgfOferte_2";

} // namespace

TOrdersTab::TOrdersTab(TDataModuleTarkonClient& data, TVistelBaza& view, TSetariMonitor& settings)
    : FData(data), FView(view), FSettings(settings), dbgfOferte(new TDBGridFilter),
      FWindows(new TWindowPages(view)), FElements(new TElementPages(view)),
      FSplitter(new QSplitter(Qt::Vertical)) {
    MakeOrdersGrid();
    dbgfOferte->setMinimumHeight(LowestOrders);
    FElements->setMinimumHeight(LowestElements);
    for (QWidget* part : {static_cast<QWidget*>(dbgfOferte), static_cast<QWidget*>(FWindows),
                          static_cast<QWidget*>(FElements)})
        FSplitter->addWidget(part);
    FSplitter->setChildrenCollapsible(false);
    FElements->hide();
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(MakeFilters());
    layout->addWidget(FSplitter, 1);
    BindView();
    connect(FWindows, &TWindowPages::DocumentsAsked, this,
            [this] { ShowDocuments(FView.uqListaFer(), "NumeFisFerestre2"); });
    connect(FElements, &TElementPages::DocumentsAsked, this,
            [this] { ShowDocuments(FView.dsAccesorii(), "NumeFisAccesorii2"); });
}

QWidget* TOrdersTab::MakeFilters() {
    cboxPerioadaOf = new QComboBox;
    cbxDoarNefinalizateLaPostX = new QCheckBox("Doar comenzile cu ferestre nefinalizate la postul");
    cboxPostFerComNefin = new QComboBox;
    cbxDoarOferteleDinTarkon = new QCheckBox("Doar comenzile din OVTarkon");
    auto* btnRefresh_2 = new QPushButton("Reîmprospătare");
    cboxPerioadaOf->setObjectName("cboxPerioadaOf");
    cboxPerioadaOf->setMaxVisibleItems(20);
    cbxDoarNefinalizateLaPostX->setObjectName("cbxDoarNefinalizateLaPostX");
    cboxPostFerComNefin->setObjectName("cboxPostFerComNefin");
    cbxDoarOferteleDinTarkon->setObjectName("cbxDoarOferteleDinTarkon");
    btnRefresh_2->setObjectName("btnRefresh_2");

    auto* filters = new QWidget;
    auto* layout = new QHBoxLayout(filters);
    layout->setContentsMargins({});
    layout->addWidget(new QLabel("Create în:"));
    layout->addWidget(cboxPerioadaOf);
    layout->addWidget(btnRefresh_2);
    layout->addSpacing(20);
    layout->addWidget(cbxDoarNefinalizateLaPostX);
    layout->addWidget(cboxPostFerComNefin);
    layout->addSpacing(20);
    layout->addWidget(cbxDoarOferteleDinTarkon);
    layout->addStretch();

    connect(btnRefresh_2, &QPushButton::clicked, this, [this] { Choose([] {}); });
    connect(cboxPerioadaOf, &QComboBox::activated, this, [this] { Choose([] {}); });
    connect(cbxDoarNefinalizateLaPostX, &QCheckBox::clicked, this, [this](bool only) {
        FView.SetDoarNefinalizateLaPostX(only);
        if (!cboxPostFerComNefin->currentText().isEmpty())
            Choose([this] { FView.SetPostFerComNefin(cboxPostFerComNefin->currentText()); });
    });
    connect(cboxPostFerComNefin, &QComboBox::activated, this, [this] {
        FSettings.PostComNefin = cboxPostFerComNefin->currentText();
        if (cbxDoarNefinalizateLaPostX->isChecked())
            Choose([this] { FView.SetPostFerComNefin(cboxPostFerComNefin->currentText()); });
    });
    connect(cbxDoarOferteleDinTarkon, &QCheckBox::clicked, this,
            [this](bool only) { Choose([=, this] { FView.SetDoarOferteleDinTarkon(only); }); });
    return filters;
}

void TOrdersTab::MakeOrdersGrid() {
    TDBGrid& grid = dbgfOferte->DBGrid();
    dbgfOferte->setObjectName("dbgfOferte");
    grid.setObjectName("dbgfOferteDBGrid");
    dbgfOferte->TableSQLAlias = "O";
    dbgfOferte->FiltrareLocalaPeCDS = false;
    dbgfOferte->SetNrArticoleMax(MaxOrders);
    FView.uqOferte().SetName("Oferte"); // the choice of exported columns is kept under this name
    dbgfOferte->SetCDS(&FView.uqOferte());
    grid.OnDrawCell = [this](QPainter& painter, const TGridCell& cell) {
        FView.DeseneazaCampListaOferte(painter, cell.Rectangle, cell.Field, cell.Row);
    };
    dbgfOferte->InainteDeFiltrare = [this](const TCondition& condition) {
        if (!(condition == FView.FiltruDBGridOferte))
            Choose([&] { FView.FiltruDBGridOferte = condition; });
        return false;
    };
    dbgfOferte->DupaSchimbareArticoleMax = [this] { Choose([] {}); };

    auto* PopupMenuCom2 = new QMenu(this);
    const auto add = [&](const char* text, auto action) {
        return PopupMenuCom2->addAction(
            text, this, [=, this] { Attempt(this, [=, this] { (this->*action)(); }); });
    };
    PopupMenuCom2->addAction("Exportă în format Excel", this, [this] {
        Attempt(this, [this] {
            if (FView.uqOferte().Active())
                ExportaDataSetInExcel(this, FView.uqOferte());
        });
    });
    add("Modifică numărul maxim de articole", &TOrdersTab::ChangeMaximum);
    QAction* mark = add("Marchează ca citită toată comanda la postul coloanei selectate",
                        &TOrdersTab::MarkOrderAsRead);
    grid.setContextMenuPolicy(Qt::CustomContextMenu);
    connect(&grid, &QWidget::customContextMenuRequested, this, [=, this] {
        const QString field = dbgfOferte->DBGrid().SelectedFieldName();
        mark->setEnabled(PoateMarcaComenzi(FData.OVConn()) &&
                         TVistelBaza::NrPostDinCampFinal(field) > 0);
        PopupMenuCom2->popup(QCursor::pos());
    });
}

void TOrdersTab::BindView() {
    FView.Before_uqOferteAfterScroll = [this](TDataSet&) {
        FWindows->HideWindows();
        FSettings.Aplica(FView);
    };
    FView.After_uqOferteAfterScroll = [this](TDataSet&, int highest) { ShowOrder(highest); };
}

// What to show

void TOrdersTab::ShowPeriods() {
    const int chosen = std::max(cboxPerioadaOf->currentIndex(), 0);
    cboxPerioadaOf->clear();
    cboxPerioadaOf->addItems(FData.CompleteazaPerioadeOferte(false).Lines());
    cboxPerioadaOf->setCurrentIndex(chosen);
}

void TOrdersTab::ShowWorkstations() {
    TStringList numbers;
    TVistelBaza::SeteazaListaCampuriFinaleDinMemo(numbers, FSettings.PosturiFinal[0]);
    cboxPostFerComNefin->clear();
    cboxPostFerComNefin->addItems(numbers.Lines());
    SelecteazaTextInComboCuHint(*cboxPostFerComNefin, FSettings.PostComNefin, 0);
}

/// What the user asks for. The orders are read anew, unless that is being done.
void TOrdersTab::Choose(const std::function<void()>& choose) {
    if (FView.swRefresh_2)
        return;
    Attempt(this, [&] {
        choose();
        ShowFilterBoxes();
        RefreshOrders();
    });
}

/// One choice may have changed another.
void TOrdersTab::ShowFilterBoxes() {
    SeteazaCheckedFaraEveniment(*cbxDoarNefinalizateLaPostX, FView.DoarNefinalizateLaPostX());
    SeteazaCheckedFaraEveniment(*cbxDoarOferteleDinTarkon, FView.DoarOferteleDinTarkon());
}

void TOrdersTab::RefreshOrders() {
    if (FView.swRefresh_2)
        return;
    const QScopedValueRollback refreshing(FView.swRefresh_2, true);
    FView.PerioadaOf_TextTradus = cboxPerioadaOf->currentText();
    FView.Oferte_2_NrArticoleMax = dbgfOferte->NrArticoleMax();
    FSettings.Aplica(FView);
    FView.Refresh_2(false);
    ShowOrders();
}

void TOrdersTab::ShowOrders() {
    if (!FView.uqOferte().Active())
        return;
    dbgfOferte->Open();
    dbgfOferte->VerificaArticoleMax();
    Retitle();
    SetFirstWidths(dbgfOferte->DBGrid());
    if (!std::exchange(FIsRestored, true))
        RefaceSetariDBGridFilter(*dbgfOferte, SectionOrders, FisierAspect);
    dbgfOferte->SetariRefacute = true;
    dbgfOferte->SetFilterVisible(true);
    LabelFieldsLikeColumns(dbgfOferte->DBGrid());
}

void TOrdersTab::Retitle() {
    TraduceTitluriColoane(dbgfOferte->DBGrid());
    std::vector<TGridColumn> columns = dbgfOferte->DBGrid().Columns();
    RefaceTitluriCampuriFinale(columns, FView);
    dbgfOferte->DBGrid().SetColumns(std::move(columns));
    for (TElementGrid* grid : ElementGrids())
        grid->Retitle();
}

void TOrdersTab::ShowOrder(int highestNrCrt) {
    FWindows->ShowWindows(highestNrCrt);
    FElements->ShowChosenLists();
}

// What to do with an order

void TOrdersTab::ShowDocuments(const TDataSet& elements, const QString& tableField) {
    if (!elements.Active() || elements.IsEmpty())
        return;
    const TElementCuDocumente element{FView.uqOferte().FieldByName("IDUnicOferta").AsString(),
                                      elements.FieldByName("CodUnicElement").AsInteger(),
                                      elements.FieldByName(tableField).AsString()};
    Attempt(this, [&] { AfiseazaDocumente(this, FData.OVConn(), element); });
}

void TOrdersTab::ChangeMaximum() {
    bool isChosen = false;
    const int count = QInputDialog::getInt(this, "Max.:", "Max.", dbgfOferte->NrArticoleMax(), 0,
                                           1'000'000, 100, &isChosen);
    if (!isChosen)
        return;
    dbgfOferte->SetNrArticoleMax(count);
    dbgfOferte->DupaSchimbareArticoleMax();
}

/// Nothing takes it back, so a slip of the mouse isn't enough.
void TOrdersTab::MarkOrderAsRead() {
    const TQuery& orders = FView.uqOferte();
    const QString field = dbgfOferte->DBGrid().SelectedFieldName();
    if (!orders.Active() || orders.IsEmpty())
        return;
    const QString question =
        FormatText(Tradus("Marcați ca citită toată comanda %s la postul %s?"),
                   {orders.FieldByName("CodIntern").AsString(),
                    FView.PostNr(TVistelBaza::NrPostDinCampFinal(field)).Denumire});
    if (!Confirm(this, question))
        return;
    MarcheazaComandaCitita(FData.OVConn(), FView, orders, field);
    RefreshOrders();
}

// Layout

std::vector<TElementGrid*> TOrdersTab::ElementGrids() const {
    std::vector<TElementGrid*> grids = FWindows->Grids();
    grids.insert(grids.end(), FElements->Grids().begin(), FElements->Grids().end());
    return grids;
}

void TOrdersTab::showEvent(QShowEvent* event) {
    QWidget::showEvent(event);
    if (!std::exchange(FIsSized, true)) // the window has its own size a moment later
        QTimer::singleShot(0, this, &TOrdersTab::ShareHeight);
}

void TOrdersTab::ShareHeight() {
    const int height = FSplitter->height();
    const int elements =
        FSettings.InaltimeDetalii > 0 ? FSettings.InaltimeDetalii : std::max(height / 5, 130);
    const int orders =
        FSettings.InaltimeOferte > 0
            ? FSettings.InaltimeOferte
            : std::max(height - elements - FWindows->sizeHint().height(), height / 3);
    FSplitter->setSizes({orders, std::max(height - orders - elements, LowestOrders), elements});
}

void TOrdersTab::SaveLayout() {
    SalveazaSetariDBGridFilter(*dbgfOferte, SectionOrders, FisierAspect);
    for (TElementGrid* grid : ElementGrids())
        grid->SaveLayout();
    const QList<int> heights = FSplitter->sizes();
    if (heights.value(0) > 0)
        FSettings.InaltimeOferte = heights[0];
    if (heights.value(2) > 0)
        FSettings.InaltimeDetalii = heights[2];
}
