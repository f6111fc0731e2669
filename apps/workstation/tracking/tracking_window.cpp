/*
 * Shows a filtered list of orders beside tiles for the selected order's windows, with two lists of
 * progress below. RefreshOrders() copies the filter fields into FView, lets it query and then
 * shows the columns; FView calls back ShowOrder() for the selected order. FView.swRefresh_2 marks
 * a running read and keeps a second one from starting inside it. FRestored remembers which grids
 * have had their saved layout applied, so that later reads leave the user's columns alone.
 */
#include "apps/workstation/tracking/tracking_window.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/grid/column_width.h"
#include "desktop/controls/inputs/combo_box.h"
#include "desktop/controls/inputs/date_edit.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/tracking/window_tiles.h"
#include "platform/settings/ini_file.h"
#include "tracking/client-core/view/grid_titles.h"

#include <QBoxLayout>
#include <QCheckBox>
#include <QLabel>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QSplitter>

namespace {

constexpr int MaxOrders = 300;
constexpr QSize Tile(150, 120);
constexpr int StretchOfLists = 3; ///< of the selected window, where the orders get 5

// Sections of the layout file
constexpr char SectionOrders[] = "dbgfOferte_2";
constexpr char SectionPosts[] = "dbgPreview_2_Posturi";
constexpr char SectionAccessories[] = "dbgAccesorii";

/// How a list looks until the user arranges it: the columns of progress right behind the name, and
/// none wider than it needs to be.
void ArrangeColumns(TDBGrid& grid, const QString& name, int nameWidth, int progressWidth) {
    std::vector<TGridColumn> columns = grid.Columns();
    const auto isProgress = [](const TGridColumn& column) {
        return NrPostDinCampPost(column.FieldName) ||
               TVistelBaza::NrPostDinCampFinal(column.FieldName);
    };
    const auto named = std::ranges::find_if(columns, [&](const auto& one) { return one.Is(name); });
    if (named != columns.end()) {
        named->Width = named->FirstWidth = nameWidth;
        // Columns before the name keep their places and both groups keep their order: Nr, Nume,
        // Client, P1, Data, P2 becomes Nr, Nume, P1, P2, Client, Data when P1 and P2 show
        // progress.
        const auto others = std::stable_partition(named + 1, columns.end(), isProgress);
        for (auto column = named + 1; column != others; ++column)
            column->Width = column->FirstWidth = progressWidth;
    }
    grid.SetColumns(std::move(columns));
    FitColumnsToValues(grid);
}

} // namespace

TFormUrmarire::TFormUrmarire(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), FView(data.OVConn(), data.TS(), data.Found()),
      dbgfOferte(new TDBGridFilter), FSplitter(new QSplitter) {
    dbgfOferte->setObjectName("dbgfOferte");
    dbgfOferte->DBGrid().setObjectName("dbgfOferteDBGrid");
    dbgfOferte->TableSQLAlias = "O";
    dbgfOferte->SetNrArticoleMax(MaxOrders);
    dbgfOferte->SetCDS(&FView.uqOferte());
    dbgfOferte->DBGrid().SetRowSelect(true);
    dbgfOferte->DBGrid().SetTitleLines(2);
    dbgfOferte->DBGrid().OnDrawCell = [this](QPainter& painter, const TGridCell& cell) {
        FView.DeseneazaCampListaOferte(painter, cell.Rectangle, cell.Field, cell.Row);
    };
    // A condition equal to the one in force causes no read. Another is put into FView, and
    // ChooseFilter() has the orders queried with it.
    dbgfOferte->InainteDeFiltrare = [this](const TCondition& condition) {
        if (!(condition == FView.FiltruDBGridOferte))
            ChooseFilter([&] { FView.FiltruDBGridOferte = condition; });
        return false;
    };
    dbgfOferte->DupaSchimbareArticoleMax = [this] { RefreshOrders(); };

    dgDesenFer = new TWindowTiles(FView, Tile);
    FSplitter->addWidget(dbgfOferte);
    FSplitter->addWidget(dgDesenFer);
    FSplitter->setStretchFactor(0, 1);
    FSplitter->setChildrenCollapsible(false);
    // setSizes() doesn't emit this signal, so the width worked out in ShowPeriods() isn't stored
    // as if the user had chosen it.
    connect(FSplitter, &QSplitter::splitterMoved, this,
            [this](int place) { Settings.OrdersWidth = place; });
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->setSpacing(4);
    layout->addLayout(MakeFilters());
    layout->addWidget(FSplitter, 5);
    AddOrder(*layout);

    FView.AccVizibil = true;
    FView.After_uqOferteAfterScroll = [this](TDataSet&, int highest) { ShowOrder(highest); };
}

TFormUrmarire::~TFormUrmarire() = default;

QLayout* TFormUrmarire::MakeFilters() {
    cboxPerioadaOf = new TZDComboBox;
    cboxPerioadaOf->setObjectName("cboxPerioadaOf");
    dtpDataProductie = new TDateEdit;
    edtCodCicluProd = new QLineEdit;
    edtCodCicluProd->setObjectName("edtCodCicluProd");
    cbxDoarComandCurenta = new QCheckBox("Doar comanda curentă");
    cbxDoarComandCurenta->setChecked(true);
    btnRefresh_2 = new QPushButton("Reîmprospătare");
    cboxPerioadaOf->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    edtCodCicluProd->setFixedWidth(64);
    auto* layout = new QHBoxLayout;
    const std::pair<const char*, QWidget*> fields[] = {
        {"Create în", cboxPerioadaOf}, {"Dată", dtpDataProductie}, {"Cod Ciclu", edtCodCicluProd}};
    for (const auto& [caption, field] : fields) {
        layout->addWidget(new QLabel(caption));
        layout->addWidget(field);
        layout->addSpacing(6);
    }
    layout->addWidget(cbxDoarComandCurenta, 1);
    layout->addWidget(btnRefresh_2);

    connect(btnRefresh_2, &QPushButton::clicked, this, [this] { ChooseFilter([] {}); });
    // The signal comes only from the user, so an index that is set in code doesn't clear the date.
    connect(cboxPerioadaOf, &QComboBox::activated, this,
            [this] { ChooseFilter([this] { dtpDataProductie->SetValue({}); }); });
    connect(dtpDataProductie, &TDateEdit::editingFinished, this, [this] {
        Attempt(this, [this] {
            // FView holds the date of the last read, so an editing that ends with the same date
            // causes no query.
            const QDate date = dtpDataProductie->Value().date();
            if (date == FView.UrmarireCl.DataProductiePtFiltru)
                return;
            // The counterpart of the period's handler, which clears the date: a valid date puts
            // the period back to its first entry, while an emptied one leaves it alone.
            if (date.isValid())
                cboxPerioadaOf->setCurrentIndex(0);
            RefreshOrders();
        });
    });
    connect(cbxDoarComandCurenta, &QCheckBox::clicked, this, [this] { ChooseFilter([] {}); });
    connect(edtCodCicluProd, &QLineEdit::textChanged, this, &TFormUrmarire::TypeCycle);
    connect(edtCodCicluProd, &QLineEdit::returnPressed, this, [this] { ChooseFilter([] {}); });
    return layout;
}

/// The lists of the selected window have a column for each workstation: they get the whole width.
void TFormUrmarire::AddOrder(QVBoxLayout& layout) {
    dbgPosturiFer = new TDBGrid;
    dbgAccesorii = new TDBGrid;
    dbgPosturiFer->setObjectName("dbgPosturiFer");
    dbgAccesorii->setObjectName("dbgAccesorii");
    dbgPosturiFer->SetDataSet(&FView.dsListaFerClona());
    dbgAccesorii->SetDataSet(&FView.dsAccesorii());
    for (TDBGrid* grid : {dbgPosturiFer, dbgAccesorii})
        grid->OnDrawCell = [this](QPainter& painter, const TGridCell& cell) {
            FView.Deseneaza_Preview_2_PosturiDrawColumnCell(painter, cell.Rectangle, cell.Field,
                                                            cell.Row);
        };
    dbgPosturiFer->setFixedHeight(5 * Look().ControlHeight / 2); // the titles and a row

    auto* accessories = new QVBoxLayout;
    accessories->addWidget(new QLabel("Accesorii"));
    accessories->addWidget(dbgAccesorii, 1);
    FLists = new QVBoxLayout;
    FLists->addWidget(dbgPosturiFer, 0, Qt::AlignBottom);
    FLists->addLayout(accessories, 2);
    layout.addLayout(FLists, StretchOfLists);
}

/// On a low screen the two lists stand side by side, and leave their room to the orders.
void TFormUrmarire::resizeEvent(QResizeEvent*) {
    const bool isLow = height() < 640;
    FLists->setDirection(isLow ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    // The accessories have a stretch of 2, so side by side the width is shared 3 to 2, about 600
    // and 400 of 1000 pixels. One above the other, the first list keeps its fixed height and the
    // accessories take the rest.
    FLists->setStretch(0, isLow ? StretchOfLists : 0);
    static_cast<QBoxLayout*>(layout())->setStretchFactor(FLists, isLow ? 0 : StretchOfLists);
    dbgAccesorii->setMaximumHeight(isLow ? dbgPosturiFer->height() : QWIDGETSIZE_MAX);
}

// Called by each Refresh(), but does its work only while the list of periods is empty. In the
// constructor the window wouldn't have its real width yet, from which the panes are divided.
void TFormUrmarire::ShowPeriods() {
    if (cboxPerioadaOf->count() > 0)
        return;
    // Room for two tiles side by side: with a ControlHeight of 30 that is 330, so a window 1200
    // wide gives the orders 870. The tiles' pane is given at least one tile's width, however large
    // the stored OrdersWidth is.
    const int twoTiles = 2 * Tile.width() + Look().ControlHeight;
    const int orders = Settings.OrdersWidth > 0 ? Settings.OrdersWidth : width() - twoTiles;
    FSplitter->setSizes({orders, std::max(FSplitter->width() - orders, Tile.width())});
    cboxPerioadaOf->addItems(Data.CompleteazaPerioadeOferte(true).Lines());
    cboxPerioadaOf->setCurrentIndex(1);
}

// Orders

void TFormUrmarire::Refresh() {
    ShowPeriods();
    TVistelBaza::SeteazaListaCampuriFinaleDinMemo(FView.PosturiFinalFer, Data.MemoPosturiFinalFer);
    TVistelBaza::SeteazaListaCampuriFinaleDinMemo(FView.PosturiFinalAcc, Data.MemoPosturiFinalAcc);
    // With an empty GasitProfile() the fields stay as the user left them. Otherwise they follow
    // the element, and are emptied when its query isn't open.
    if (!Data.GasitProfile().isEmpty()) {
        const TQuery& element = Data.uqFerAccTerm();
        const bool isFound = element.Active();
        // A changed text runs TypeCycle() at once through textChanged, so FView has the cycle
        // before RefreshOrders() queries.
        edtCodCicluProd->setText(isFound ? element.FieldByName("CodCicluProd").AsString()
                                         : QString());
        dtpDataProductie->SetValue(isFound ? element.FieldByName("Data").AsDateTime()
                                           : QDateTime());
    }
    RefreshOrders();
}

/// What the user asks for. The orders are read anew, unless that is being done.
void TFormUrmarire::ChooseFilter(const std::function<void()>& choose) {
    // Tested before choose(), so that a choice made in the middle of a read doesn't change the
    // filter under it.
    if (FView.swRefresh_2)
        return;
    Attempt(this, [&] {
        choose();
        RefreshOrders();
    });
}

// Runs for each change of the text, by the user or by Refresh(), and sets the filter without
// querying; Enter does that. Spaces around a number don't matter, while an empty text or 12a isn't
// a number and gives -1. While FView filters by cycle, the period and the date can't be edited.
void TFormUrmarire::TypeCycle(const QString& text) {
    bool isNumber = false;
    const int cycle = text.trimmed().toInt(&isNumber);
    FView.UrmarireCl.CicluProductiePtFiltru = isNumber ? cycle : -1;
    const bool isByCycle = FView.UrmarireCl.SeFiltreazaDupaCicluProd();
    cboxPerioadaOf->setEnabled(!isByCycle);
    dtpDataProductie->setEnabled(!isByCycle);
}

void TFormUrmarire::RefreshOrders() {
    if (FView.swRefresh_2)
        return;
    // Set until the method is left, by an exception too; a call that comes meanwhile returns
    // above.
    const QScopedValueRollback refreshing(FView.swRefresh_2, true);
    FView.PerioadaOf_TextTradus = cboxPerioadaOf->currentText();
    FView.UrmarireCl.DataProductiePtFiltru = dtpDataProductie->Value().date();
    FView.UrmarireCl.DoarComandaCurenta = cbxDoarComandCurenta->isChecked();
    FView.Oferte_2_NrArticoleMax = dbgfOferte->NrArticoleMax();
    try {
        FView.Refresh_2(true);
    } catch (const EDatabaseError&) {
        ShowOrders(); // with the filter before the one that was refused
        throw;
    }
    ShowOrders();
}

void TFormUrmarire::ShowOrders() {
    if (!FView.uqOferte().Active())
        return;
    dbgfOferte->Open();
    dbgfOferte->VerificaArticoleMax();
    // The insertion succeeds only the first time, so this is done once for the grid. The default
    // arrangement comes first and the saved settings go over it; in the reverse order it would
    // replace them.
    if (FRestored.insert(&dbgfOferte->DBGrid()).second) {
        ArrangeColumns(dbgfOferte->DBGrid(), "Nume", 150, 100);
        RefaceSetariDBGridFilter(*dbgfOferte, SectionOrders, Data.FisierIni());
    }
    dbgfOferte->SetariRefacute = true;
    dbgfOferte->SetFilterVisible(true);
    TraduceTitluriColoane(dbgfOferte->DBGrid());
    std::vector<TGridColumn> columns = dbgfOferte->DBGrid().Columns();
    RefaceTitluriCampuriFinale(columns, FView);
    dbgfOferte->DBGrid().SetColumns(std::move(columns));
}

// The selected order

void TFormUrmarire::ShowTitles(TDBGrid& grid) {
    std::vector<TGridColumn> columns = grid.Columns();
    RefaceTitluriPosturiInGrid(columns, FView);
    grid.SetColumns(std::move(columns));
}

void TFormUrmarire::ShowOrder(int highestNrCrt) {
    const auto show = [this](TDBGrid& grid, const QString& section) {
        // The order of the two tests matters: a grid whose data set is still closed isn't put into
        // FRestored, and gets its layout at a later call.
        if (!grid.DataSet()->Active() || !FRestored.insert(&grid).second)
            return;
        ArrangeColumns(grid, "Denumire", 250, 200);
        RefaceSetariDBGrid(grid, section, Data.FisierIni());
        ShowTitles(grid);
    };
    show(*dbgPosturiFer, SectionPosts);
    show(*dbgAccesorii, SectionAccessories);
    dgDesenFer->ShowWindows(highestNrCrt);
}

void TFormUrmarire::SaveLayout() {
    const QString file = Data.FisierIni();
    // The sections must be those that ShowOrders() and ShowOrder() restore from, or the stored
    // layout isn't found again.
    SalveazaSetariDBGridFilter(*dbgfOferte, SectionOrders, file);
    SalveazaSetariDbGrid(*dbgPosturiFer, SectionPosts, file);
    SalveazaSetariDbGrid(*dbgAccesorii, SectionAccessories, file);
}
