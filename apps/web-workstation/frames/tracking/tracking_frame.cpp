#include "apps/web-workstation/frames/tracking/tracking_frame.h"

#include "platform/web/web_session.h"
#include "platform/web/widgets/grid_columns.h"
#include "tracking/client-core/configuration/client_configuration.h"
#include "tracking/client-core/view/grid_titles.h"

#include <QScopedValueRollback>

#include <algorithm>
#include <cmath>

namespace {

constexpr QSize DrawingPixels(225, 180); ///< of the screen
constexpr int MostOrders = 300;
constexpr int LeastHeight = 540; ///< pixels for the filters and four lists

/// Progress stands right behind the names, where it shows without scrolling.
void PutProgressFirst(TWebGrid& grid) {
    const auto rank = [](const TWebColumn& column) {
        const QString& name = column.FieldName;
        if (QStringList{"CodIntern", "Nume", "Denumire"}.contains(name, Qt::CaseInsensitive))
            return 0;
        return NrPostDinCampPost(name) > 0 || TVistelBaza::NrPostDinCampFinal(name) > 0 ? 1 : 2;
    };
    std::ranges::stable_sort(grid.Columns(), {}, rank);
    grid.ShowColumns();
}

} // namespace

TFrameUrmarire::TFrameUrmarire(TUniMainModule& module)
    : TFrame(module, {}), FVistelBaza(dmTarkonC().OVConn(), TS(), dmTarkonC().Found()) {
    SetLeastHeight(LeastHeight);
    FVistelBaza.Oferte_2_NrArticoleMax = MostOrders;
    FVistelBaza.AccVizibil = true;
    FVistelBaza.Before_uqOferteAfterScroll = [this](TDataSet&) { BeforeOrder(); };
    FVistelBaza.After_uqOferteAfterScroll = [this](TDataSet&, int highest) { AfterOrder(highest); };
    const TOptiuniClientSrv& options = dmTarkonC().ConfigClientSrv().Optiuni();
    FVistelBaza.PosturiFinalFer = options.Urmarire_PosturiFinalFer;
    FVistelBaza.PosturiFinalAcc = options.Urmarire_PosturiFinalAcc;
    FFilter.SetVisible(options.Urmarire_ListaOf);
    FOrders.SetVisible(options.Urmarire_ListaOf);
    FWindows.SetVisible(options.Urmarire_ListaDesenFer);
    FPasses.SetVisible(options.Urmarire_DetaliiFer);
    FAccessories.SetVisible(options.Urmarire_ListaAcc);
    BuildFilter();
    BuildLists();
}

void TFrameUrmarire::BuildFilter() {
    FFilter.SetRegion(TWebRegion::North);
    FFilter.SetBar(true);
    FRefresh.SetIcon("refresh");
    FRefresh.SetHint("Reîmprospătare"); // as a caption it takes a line of a tablet's lists
    FPeriod.SetItems(dmTarkonC().CompleteazaPerioadeOferte(true).Lines());
    FPeriod.OnChange = [this] {
        FDate.SetValue({});
        Refresh();
    };
    FDate.OnChange = [this] {
        FPeriod.SetItemIndex(-1);
        Refresh();
    };
    FCycle.SetWidth("96");
    FCycle.SetKind(TWebEdit::TKind::Number);
    FCycle.OnChange = [this] { EnableFilters(); };
    FCycle.OnEnter = [this] {
        Refresh();
        FRefresh.SetFocus(); // the next scan is no cycle
    };
    FRefresh.OnClick = [this] { Refresh(); };
}

void TFrameUrmarire::BuildLists() {
    if (FWindows.Visible()) { // otherwise the orders get their place
        FOrders.SetRegion(TWebRegion::West);
        FOrders.SetWidth("50%");
        FOrders.SetResizable(true);
    }
    FOrders.CellColor = [this](const TRowView& row, const TField& field) {
        const bool isDone = TVistelBaza::NrPostDinCampFinal(field.Name()) > 0 &&
                            !row.IsNull(field.Index()) && row.AsInt64(field.Index()) <= 0;
        return isDone ? FVistelBaza.CuloarePostDinCampFinal(field.Name()) : QColor();
    };
    for (TWebGrid* details : {&FAccessories, &FPasses})
        details->SetRegion(TWebRegion::South);
    FAccessories.SetHeight("25%");
    FAccessories.SetResizable(true);
    FPasses.SetHeight("100");     // titles and the one row that it has
    FWindows.SetHint("Ferestre"); // what screen readers call the list
    FWindows.OnClick = [this] { FVistelBaza.SelecteazaFereastra(FWindows.Current()); };
    FWindows.OnResize = [this] {
        dmTarkonC().devicePixelRatio = Session().PixelRatio();
        const QSize size(int(std::nearbyint(DrawingPixels.width() / Session().PixelRatio())),
                         int(std::nearbyint(DrawingPixels.height() / Session().PixelRatio())));
        FWindows.SetPictureSize(size.width(), size.height());
    };
}

/// A cycle goes before the period and the day.
void TFrameUrmarire::EnableFilters() {
    FPeriod.SetEnabled(CycleAsked() <= 0);
    FDate.SetEnabled(CycleAsked() <= 0);
}

int TFrameUrmarire::CycleAsked() const {
    bool isNumber = false;
    const int cycle = FCycle.Value().trimmed().toInt(&isNumber);
    return isNumber ? cycle : -1;
}

/// The production cycle and the day of the element that was read choose the orders.
void TFrameUrmarire::Afiseaza() {
    if (!dmTarkonC().GasitProfile().isEmpty()) {
        const TQuery& element = dmTarkonC().uqFerAccTerm();
        const bool isFound = element.Active() && !element.IsEmpty();
        FCycle.SetValue(isFound ? element.FieldByName("CodCicluProd").AsString() : QString());
        FDate.SetValue(isFound ? element.FieldByName("Data").AsDateTime().date() : QDate());
        FPeriod.SetItemIndex(-1);
        EnableFilters();
    }
    Refresh();
}

void TFrameUrmarire::DupaCod() {
    if (FIsOutdated)
        Refresh();
}

void TFrameUrmarire::Refresh() {
    FIsOutdated = false;
    if (FVistelBaza.swRefresh_2)
        return;
    const QScopedValueRollback refreshing(FVistelBaza.swRefresh_2, true);
    SalveazaColoaneGrid(FOrders, FOrders.Name());
    FOrders.SetDataSet(nullptr);
    FVistelBaza.PerioadaOf_TextTradus = FPeriod.Value();
    FVistelBaza.UrmarireCl.DataProductiePtFiltru = FDate.Value();
    FVistelBaza.UrmarireCl.CicluProductiePtFiltru = CycleAsked();
    FVistelBaza.UrmarireCl.DoarComandaCurenta = true;
    FVistelBaza.Refresh_2(true);
    TQuery& orders = FVistelBaza.uqOferte();
    if (!orders.Active())
        return;
    FOrders.SetDataSet(&orders);
    IncarcaColoaneGrid(FOrders, {}, FOrders.Name());
    RefaceTitluriCampuriFinale(FOrders.Columns(), FVistelBaza);
    PutProgressFirst(FOrders);
}

// The current order

void TFrameUrmarire::BeforeOrder() {
    for (TWebGrid* details : {&FPasses, &FAccessories}) {
        SalveazaColoaneGrid(*details);
        details->SetDataSet(nullptr);
    }
}

void TFrameUrmarire::AfterOrder(int highestNrCrt) {
    ShowDetails(FPasses, FVistelBaza.dsListaFerClona());
    ShowDetails(FAccessories, FVistelBaza.dsAccesorii());
    ShowWindows(highestNrCrt);
}

void TFrameUrmarire::ShowDetails(TWebGrid& grid, TDataSet& rows) {
    if (!rows.Active() || !grid.Visible())
        return;
    grid.SetDataSet(&rows);
    IncarcaColoaneGrid(grid);
    RefaceTitluriPosturiInGrid(grid.Columns(), FVistelBaza);
    for (TWebColumn& column : grid.Columns())
        column.Width = 0; // workstations that haven't read it need little room
    PutProgressFirst(grid);
}

void TFrameUrmarire::ShowWindows(int highestNrCrt) {
    std::vector<TWebPictures::TPicture> pictures;
    int current = -1;
    for (int i = 0; i <= highestNrCrt && FWindows.Visible(); i++) {
        pictures.push_back(
            {FVistelBaza.DeseneazaFereastraInStream(i, DrawingPixels, Session().PixelRatio())});
        if (FVistelBaza.EsteFereastraCurenta(i))
            current = i;
    }
    FWindows.SetPictures(std::move(pictures));
    FWindows.SetCurrent(current);
}

void TFrameUrmarire::Leave() {
    SalveazaColoaneGrid(FOrders, FOrders.Name());
    BeforeOrder();
    FOrders.SetDataSet(nullptr);
}
