#include "apps/mobile-server/delivery-pages/list_page.h"

#include "apps/mobile-server/delivery-pages/column_filter.h"
#include "apps/mobile-server/delivery-pages/edit_page.h"
#include "apps/mobile-server/delivery-pages/value_dialogs.h"
#include "foundation/translation/messages.h"
#include "foundation/workbook/dataset_workbook.h"
#include "platform/web/widgets/grid_columns.h"

TfrmMainForm::TfrmMainForm(TUniMainModule& module)
    : TOfficePage(module, "frmMainForm", "Dispoziții de livrare"), FOrders(FLogic.uqDispLiv()) {
    BuildBar();
    module.Translate(*this);
    FUser.SetCaption(module.dmTarkonC.OVConn().UserNameOV());
    FLogic.DeschideTabele();
    BuildGrid();
}

void TfrmMainForm::BuildBar() {
    FTitle.SetGrow(true);
    FUser.SetIcon("user");
    FUser.SetStyle(TWebLabel::TStyle::Note);
    FUser.SetFontSize(14);
    FMenu.SetItems({
        {"Logout2", "Logout", [this] { Close(); }},
        {"ExportnformatExcel1", "Exportă în format Excel", [this] { Export(); }},
    });
    FAdd.SetIcon("add");
    FAdd.OnClick = [this] { AskForNumber(); };
    FEdit.SetIcon("edit");
    FEdit.OnClick = [this] { EditSelected(); };
    FEdit.SetPrimary(true);
}

void TfrmMainForm::BuildGrid() {
    FGrid.SetColumns({
        {.FieldName = "Numar", .Width = 100, .Sortable = true, .Filterable = true},
        {.FieldName = "Grupa",
         .Width = 100,
         .Editable = true,
         .Sortable = true,
         .Filterable = true},
        {.FieldName = "Creat", .Width = 180},
        {.FieldName = "CreatDe", .Width = 130, .Filterable = true},
        {.FieldName = "Livrat", .Width = 180},
        {.FieldName = "CodTransport",
         .Width = 170,
         .Editable = true,
         .Sortable = true,
         .Filterable = true},
        {.FieldName = "AddFromDevice", .Width = 200, .Editable = true, .Filterable = true},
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
    const bool isNew = FModule.dmTarkonC.OVConn().AdaugaDispozitieLivrare(number);
    FOrders.Refresh(); // also when a colleague was quicker
    if (!isNew)
        return Session().ShowMessage(
            FormatText(FModule.TS().rsDispozitiaDeLivrareNumarulXExista, {typed.trimmed()}),
            TWebMessage::Warning);
    FOrders.Locate("Numar", number);
    Edit(number);
}

void TfrmMainForm::EditSelected() {
    FLogic.ExecutaPost();
    if (!FOrders.IsEmpty())
        Edit(FOrders.FieldByName("Numar").AsInteger());
}

/// Colleagues and hand-helds go on working meanwhile: the list is read again afterwards.
void TfrmMainForm::Edit(int number) {
    Session().ShowPage(std::make_unique<TfrmEditDispLiv>(FModule, number),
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
