#include "apps/admin/pages/export_errors_page.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/sql/text.h"
#include "tracking/client-core/connection/connection.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

constexpr int MaxRows = 5000;
constexpr int Refused = 500;
constexpr char State[] = "StareExport";

QString StateText(int, const QString& state) {
    const char* meaning = state == "0"     ? "de trimis"
                          : state == "200" ? "trimisă"
                          : state == "500" ? "refuzată de server"
                                           : nullptr;
    return meaning ? state + " – " + Tradus(meaning) : state;
}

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
    dbgfErrExportWndCode->DupaSchimbareArticoleMax = [this] { ShowOrders(); };
    // Nobody leaves the row of the only refused order, which would store it.
    FStoresState = uqErrExportWndCode.Subscribe([this](TDataSetNotice notice) {
        if (notice == TDataSetNotice::Record)
            QMetaObject::invokeMethod(
                this, [this] { Attempt(this, [this] { Post(); }); }, Qt::QueuedConnection);
    });
    Grid().SetColumns({{.FieldName = "IDUnicOferta", .FirstWidth = 220},
                       {.FieldName = State, .ShownText = StateText, .FirstWidth = 220}});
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
    auto* help =
        new QLabel("Starea 0 trimite comanda din nou. F12 copiază starea în rândul următor.");
    help->setForegroundRole(QPalette::PlaceholderText);
    auto* bar = new QHBoxLayout;
    bar->setSpacing(16);
    bar->addWidget(button);
    bar->addWidget(help, 1);
    auto* layout = new QVBoxLayout(this);
    layout->addLayout(bar);
    layout->addWidget(dbgfErrExportWndCode, 1);
}

void TExportErrorsPage::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        TraduceTitluriColoane(Grid());
}

void TExportErrorsPage::ShowOrders() {
    Post();
    SaveLayout();
    dbgfErrExportWndCode->Close();
    const QString& table = FConnection.TblNames().IDUnicOferta;
    const QString select =
        "SELECT * FROM " + table + " WHERE " + State + "=:1 ORDER BY IDUnicOferta";
    uqErrExportWndCode.SetSQL(
        PrimeleRanduriSQL(select, dbgfErrExportWndCode->NrArticoleMax(), FConnection.Dialect()));
    uqErrExportWndCode.SetParam("1", Refused);
    uqErrExportWndCode.SetUpdateTable(table, "IDUnicOferta");
    dbgfErrExportWndCode->Open();
    RefaceSetariDBGridFilter(*dbgfErrExportWndCode);
    uqErrExportWndCode.First(); // of the order that was restored
    SeteazaColoaneEditabile(Grid(), State);
    dbgfErrExportWndCode->VerificaArticoleMax();
}

/// Pressed again and again it fills the column downwards.
void TExportErrorsPage::CopyIntoNextRow() {
    const QString fieldName = Grid().SelectedFieldName();
    if (fieldName.compare(State, Qt::CaseInsensitive) != 0 || uqErrExportWndCode.IsEmpty())
        return;
    const QVariant value = uqErrExportWndCode.FieldByName(fieldName).Value();
    // The next row is found first: the changed one may take another place, or leave the filter.
    const int next = std::min(uqErrExportWndCode.RecNo(), uqErrExportWndCode.RowCount() - 1);
    const TBookmark below = uqErrExportWndCode.BookmarkAt(next);
    Post();
    if (!uqErrExportWndCode.BookmarkValid(below))
        return;
    uqErrExportWndCode.GotoBookmark(below);
    uqErrExportWndCode.Edit();
    uqErrExportWndCode.FieldByName(fieldName).SetValue(value);
    uqErrExportWndCode.Post();
}

void TExportErrorsPage::Post() {
    Grid().Post();
}

void TExportErrorsPage::SaveLayout() {
    SalveazaSetariDBGridFilter(*dbgfErrExportWndCode);
}
