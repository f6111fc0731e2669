#include "apps/admin/pages/export_errors_page.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/layouts/layouts.h"

#include <QKeyEvent>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

constexpr int MaxRows = 5000;
constexpr int Refused = 500;
constexpr char State[] = "StareExport";

} // namespace

TExportErrorsPage::TExportErrorsPage(TOVConnection& connection)
    : FConnection(connection), uqErrExportWndCode(connection.ucDL()),
      dbgfErrExportWndCode(new TDBGridFilter) {
    uqErrExportWndCode.SetName("IDUnicOferta");
    dbgfErrExportWndCode->setObjectName("dbgfErrExportWndCode");
    dbgfErrExportWndCode->SetNrArticoleMax(MaxRows);
    dbgfErrExportWndCode->SetFilterVisible(true);
    dbgfErrExportWndCode->EnableEditing();
    dbgfErrExportWndCode->SetCDS(&uqErrExportWndCode);
    Grid().OnKeyDown = [this](QKeyEvent& event) {
        if (event.key() != Qt::Key_F12)
            return false;
        Attempt(this, [this] { CopyIntoNextRow(); });
        return true;
    };
    auto* button = new QPushButton("Afișează comenzile cu eroare la export");
    button->setObjectName("btnErrExportWndCode");
    connect(button, &QPushButton::clicked, this,
            [this] { Attempt(this, [this] { ShowOrders(); }); });
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(12, 12, 12, 12);
    layout->addWidget(button, 0, Qt::AlignLeft);
    layout->addWidget(dbgfErrExportWndCode, 1);
}

void TExportErrorsPage::ShowOrders() {
    if (!FConnection.Connected())
        return;
    Post();
    SaveLayout();
    dbgfErrExportWndCode->Close();
    const QString& table = FConnection.TblNames().IDUnicOferta;
    uqErrExportWndCode.SetSQL("SELECT * FROM " + table + " WHERE " + State +
                              "=:1 ORDER BY IDUnicOferta");
    uqErrExportWndCode.SetParam("1", Refused);
    uqErrExportWndCode.SetUpdateTable(table, "IDUnicOferta");
    dbgfErrExportWndCode->Open();
    RefaceSetariDBGridFilter(*dbgfErrExportWndCode);
    SeteazaColoaneEditabile(Grid(), State);
}

/// Pressed again and again it fills the column downwards.
void TExportErrorsPage::CopyIntoNextRow() {
    const QString fieldName = Grid().SelectedFieldName();
    if (fieldName.compare(State, Qt::CaseInsensitive) != 0 || uqErrExportWndCode.IsEmpty())
        return;
    Post();
    const QVariant value = uqErrExportWndCode.FieldByName(fieldName).Value();
    uqErrExportWndCode.Next();
    uqErrExportWndCode.Edit();
    uqErrExportWndCode.FieldByName(fieldName).SetValue(value);
    uqErrExportWndCode.Post();
}

void TExportErrorsPage::Post() {
    if (Grid().IsEditingCell() && !Grid().CommitCell())
        return;
    if (uqErrExportWndCode.IsEditing())
        uqErrExportWndCode.Post();
}

void TExportErrorsPage::SaveLayout() {
    if (dbgfErrExportWndCode->Active())
        SalveazaSetariDBGridFilter(*dbgfErrExportWndCode);
}
