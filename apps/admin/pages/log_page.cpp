#include "apps/admin/pages/log_page.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/schema/period_names.h"
#include "foundation/sql/text.h"
#include "tracking/client-core/connection/connection.h"

#include <QComboBox>
#include <QEvent>
#include <QLabel>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QVBoxLayout>

namespace {

constexpr int MaxLogRows = 2000;

/// So that what is looked for most stands on one screen.
std::vector<TGridColumn> FirstColumns() {
    const std::pair<const char*, int> widths[] = {
        {"ID", 70},           {"Data", 140},          {"Program", 90},
        {"Utilizator", 110},  {"Actiune", 110},       {"CodBare", 140},
        {"Obiect", 130},      {"Mesaj", 280},         {"CuloareMesaj", 115},
        {"Utilizator2", 110}, {"CodUnicOferta", 125}, {"IDUnicOferta", 160},
        {"Text", 200},        {"Calculator", 120},    {"Proces", 100},
        {"Memorie", 100},
    };
    std::vector<TGridColumn> columns;
    for (const auto& [fieldName, width] : widths)
        columns.push_back({.FieldName = fieldName, .FirstWidth = width});
    return columns;
}

} // namespace

TLogPage::TLogPage(TOVConnection& connection)
    : FConnection(connection), uqLog(connection.ucDL()), cbxAnLog(new QComboBox),
      dbgfLog(new TDBGridFilter) {
    uqLog.SetName("Log");
    cbxAnLog->setObjectName("cbxAnLog");
    dbgfLog->setObjectName("dbgfLog");
    dbgfLog->FiltrareLocalaPeCDS = false;
    dbgfLog->SetNrArticoleMax(MaxLogRows);
    dbgfLog->SetFilterVisible(true);
    dbgfLog->SetCDS(&uqLog);
    dbgfLog->DBGrid().SetColumns(FirstColumns());
    dbgfLog->InainteDeFiltrare = [this](const TCondition& condition) {
        if (!FIsOpening && condition != FFilter)
            DeschideLog(condition);
        return false;
    };
    const auto open = [this] { Attempt(this, [this] { DeschideLog(dbgfLog->Conditie()); }); };
    dbgfLog->DupaSchimbareArticoleMax = open;
    connect(cbxAnLog, &QComboBox::activated, this, open);
    auto* btnRefresh = new QPushButton("Reîmprospătare");
    btnRefresh->setObjectName("btnRefreshLog");
    connect(btnRefresh, &QPushButton::clicked, this, &TLogPage::Refresh);

    auto* bar = new QHBoxLayout;
    bar->addWidget(new QLabel("An"));
    bar->addWidget(cbxAnLog);
    bar->addWidget(btnRefresh);
    bar->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->addLayout(bar);
    layout->addWidget(dbgfLog, 1);
    setEnabled(false);
}

/// Whoever looked at the newest log goes on to that of a year that has begun since.
void TLogPage::ShowYears() {
    const QString earlier = cbxAnLog->currentIndex() > 0 ? cbxAnLog->currentText() : QString();
    const QString& log = FConnection.TblNames().Log;
    int year = FConnection.DataDePeServer().date().year();
    if (!FConnection.TableExists_Tarkon(YearlyName(log, year), true)) // nobody has worked in it yet
        --year;
    cbxAnLog->clear();
    for (; FConnection.TableExists_Tarkon(YearlyName(log, year)); --year)
        cbxAnLog->addItem(QString::number(year));
    cbxAnLog->setCurrentIndex(std::max(cbxAnLog->findText(earlier), 0));
    setEnabled(true);
}

/// Later, so that an error is told over a page that is there.
void TLogPage::showEvent(QShowEvent*) {
    const auto open = [this] {
        if (!dbgfLog->Active())
            Refresh();
    };
    QMetaObject::invokeMethod(this, open, Qt::QueuedConnection);
}

void TLogPage::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        TraduceTitluriColoane(dbgfLog->DBGrid());
}

void TLogPage::Refresh() {
    Attempt(this, [this] {
        if (isEnabled())
            ShowYears();
        DeschideLog(dbgfLog->Conditie());
    });
}

void TLogPage::DeschideLog(const TCondition& filter) {
    if (cbxAnLog->currentIndex() < 0)
        return;
    SaveLayout();
    const QScopedValueRollback opening(FIsOpening, true);
    const TCondition before = std::exchange(FFilter, filter);
    try {
        OpenWith(filter);
    } catch (const EDatabaseError& error) {
        // The server may have refused the filter: the list goes on with the one before it. After
        // any other error it is empty, so that its rows never seem to be what wasn't read.
        if (error.Kind() != EDatabaseError::TKind::ConnectionLost && filter != before)
            OpenWith(FFilter = before);
        throw;
    }
}

void TLogPage::OpenWith(const TCondition& filter) {
    const QString table = YearlyName(FConnection.TblNames().Log, cbxAnLog->currentText().toInt());
    const TConditionSQL where = filter.SQL(FConnection.Dialect());
    const QString select = "SELECT * FROM " + table +
                           (where.Text.isEmpty() ? "" : " WHERE " + where.Text) +
                           " ORDER BY ID DESC";
    dbgfLog->Close();
    uqLog.SetSQL(PrimeleRanduriSQL(select, dbgfLog->NrArticoleMax(), FConnection.Dialect()));
    for (int i = 0; i < where.Values.size(); ++i)
        uqLog.SetParam(QString::number(i + 1), where.Values[i]);
    dbgfLog->Open();
    RefaceSetariDBGridFilter(*dbgfLog);
    uqLog.First(); // of the order that was restored
    dbgfLog->VerificaArticoleMax();
}

void TLogPage::SaveLayout() {
    SalveazaSetariDBGridFilter(*dbgfLog);
}
