#include "apps/mobile-server/delivery-pages/list_page.h"

#include "apps/mobile-server/delivery-pages/column_filter.h"
#include "apps/mobile-server/delivery-pages/edit_page.h"
#include "apps/mobile-server/delivery-pages/value_dialogs.h"
#include "foundation/translation/messages.h"
#include "foundation/workbook/dataset_workbook.h"
#include "platform/web/widgets/grid_columns.h"

TfrmMainForm::TfrmMainForm(TWebSession& session, TUniMainModule& module)
    : TWebPage(session, "frmMainForm"), FModule(module), FOrders(module.DispLivBaza.uqDispLiv()) {
    SetPadded(true);
    BuildBar();
    module.Translate(*this);
    module.DispLivBaza.DeschideTabele();
    BuildGrid();
}

void TfrmMainForm::BuildBar() {
    FBar.SetRegion(TWebRegion::North);
    FTitle.SetFontSize(22);
    FTitle.SetBold(true);
    FTitle.SetGrow(true);
    FMenu.SetItems({
        {"Logout2", "Logout", [this] { Close(); }},
        {"ExportnformatExcel1", "Exportă în format Excel", [this] { Export(); }},
    });
    FAdd.OnClick = [this] { AskForNumber(); };
    FEdit.OnClick = [this] { EditSelected(); };
    FEdit.SetPrimary(true);
}

void TfrmMainForm::BuildGrid() {
    FGrid.SetColumns({
        {.FieldName = "Numar", .Sortable = true, .Filterable = true},
        {.FieldName = "Grupa", .Editable = true, .Sortable = true, .Filterable = true},
        {.FieldName = "Creat"},
        {.FieldName = "CreatDe", .Filterable = true},
        {.FieldName = "Livrat"},
        {.FieldName = "CodTransport", .Editable = true, .Sortable = true, .Filterable = true},
        {.FieldName = "AddFromDevice", .Editable = true, .Filterable = true},
        {.FieldName = "Observatii",
         .Editable = true,
         .Filterable = true,
         .Kind = TWebColumn::TKind::Lines},
    });
    FGrid.SetDataSet(&FOrders);
    FilterAndSortByColumns(FGrid, FModule);
    TraduceColoaneGrid(FGrid);
    FGrid.OnOpen = [this] { EditSelected(); };
}

void TfrmMainForm::AskForNumber() {
    AskForText(FModule, FAdd.Caption(), FModule.TS().rsNumarLivrare,
               [this](const QString& typed) { AddOrder(typed); });
}

void TfrmMainForm::AddOrder(const QString& typed) {
    const int number = typed.toInt();
    if (number < 1) // 0 stands for "in no delivery order"
        throw EDoNotSendException(FormatText(FModule.TS().rsNumarLivrareXNevalid, {typed}));
    if (!FModule.dmTarkonC.OVConn().AdaugaDispozitieLivrare(number))
        return Session().ShowMessage(
            FormatText(FModule.TS().rsDispozitiaDeLivrareNumarulXExista, {typed.trimmed()}),
            TWebMessage::Warning);
    FOrders.Refresh();
    FOrders.Locate("Numar", number);
    Edit(number);
}

void TfrmMainForm::EditSelected() {
    FModule.DispLivBaza.ExecutaPost();
    if (!FOrders.IsEmpty())
        Edit(FOrders.FieldByName("Numar").AsInteger());
}

/// Colleagues and hand-helds go on working meanwhile: the list is read again afterwards.
void TfrmMainForm::Edit(int number) {
    Session().ShowPage(std::make_unique<TfrmEditDispLiv>(Session(), FModule, number),
                       [this](TWebResult) { FOrders.Refresh(); });
}

/// What the grid shows: its rows, its columns, its titles.
void TfrmMainForm::Export() {
    TOptiuniWorkbook options{.LabelsOnly = true};
    for (const TWebColumn& column : FGrid.Columns())
        if (column.Visible)
            options.Fields.append(column.FieldName);
    Session().Download("Dispozitii livrare.xlsx", ScrieDataSetInExcel(FOrders, options));
}
