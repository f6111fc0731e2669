#include "apps/admin/pages/log_page.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/schema/period_names.h"
#include "foundation/sql/text.h"

#include <QComboBox>
#include <QLabel>
#include <QVBoxLayout>

namespace {

constexpr int MaxRows = 2000;

} // namespace

TLogPage::TLogPage(TOVConnection& connection)
    : FConnection(connection), uqLog(connection.ucDL()), cbxAnLog(new QComboBox),
      dbgfLog(new TDBGridFilter) {
    uqLog.SetName("Log");
    cbxAnLog->setObjectName("cbxAnLog");
    dbgfLog->setObjectName("dbgfLog");
    dbgfLog->FiltrareLocalaPeCDS = false;
    dbgfLog->SetNrArticoleMax(MaxRows);
    dbgfLog->SetFilterVisible(true);
    dbgfLog->SetCDS(&uqLog);
    dbgfLog->InainteDeFiltrare = [this](const TCondition& condition) {
        if (condition == FFilter)
            return false;
        const TCondition before = std::exchange(FFilter, condition);
        try {
            DeschideLog();
        } catch (...) {
            FFilter = before; // it isn't what the rows show
            throw;
        }
        return false;
    };
    const auto open = [this] { Attempt(this, [this] { DeschideLog(); }); };
    dbgfLog->DupaSchimbareArticoleMax = open;
    connect(cbxAnLog, &QComboBox::activated, this, open);

    auto* year = new QHBoxLayout;
    year->addWidget(new QLabel("An"));
    year->addWidget(cbxAnLog);
    year->addStretch();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(12, 12, 12, 12);
    layout->addLayout(year);
    layout->addWidget(dbgfLog, 1);
}

void TLogPage::ShowYears() {
    cbxAnLog->clear();
    for (int year = FConnection.DataDePeServer().date().year();
         FConnection.TableExists_Tarkon(YearlyName(FConnection.TblNames().Log, year)); --year)
        cbxAnLog->addItem(QString::number(year));
}

void TLogPage::showEvent(QShowEvent*) {
    if (!dbgfLog->Active())
        Attempt(this, [this] { DeschideLog(); });
}

void TLogPage::DeschideLog() {
    if (cbxAnLog->currentIndex() < 0)
        return;
    SaveLayout();
    const QString table = YearlyName(FConnection.TblNames().Log, cbxAnLog->currentText().toInt());
    const TConditionSQL where = FFilter.SQL(FConnection.Dialect());
    const QString select = "SELECT * FROM " + table +
                           (where.Text.isEmpty() ? "" : " WHERE " + where.Text) +
                           " ORDER BY ID DESC";
    dbgfLog->Close();
    uqLog.SetSQL(PrimeleRanduriSQL(select, dbgfLog->NrArticoleMax(), FConnection.Dialect()));
    for (int i = 0; i < where.Values.size(); ++i)
        uqLog.SetParam(QString::number(i + 1), where.Values[i]);
    dbgfLog->Open();
    if (!dbgfLog->SetariRefacute)
        RefaceSetariDBGridFilter(*dbgfLog);
    dbgfLog->VerificaArticoleMax();
}

void TLogPage::SaveLayout() {
    if (dbgfLog->Active() && dbgfLog->SetariRefacute)
        SalveazaSetariDBGridFilter(*dbgfLog);
}
