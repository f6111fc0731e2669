#include "apps/web-workstation/frames/tables/tables.h"

#include "foundation/translation/messages.h"
#include "platform/web/widgets/grid_columns.h"
#include "tracking/client-core/reading/element/shown_tables.h"

#include <algorithm>

TFrameTabel::TFrameTabel(TUniMainModule& module, const QString& gridName, const QString& caption)
    : TFrame(module, caption), FGrid(Add<TWebGrid>(gridName)) {}

void TFrameTabel::AfiseazaTabelul() {
    InchideTabel();
    TDataSet& table = Tabel();
    if (!table.Active())
        return;
    FGrid.SetDataSet(&table);
    const QStringList first = FirstColumns();
    QStringList hidden;
    for (TWebColumn& column : FGrid.Columns()) {
        column.Sortable = CanSort();
        if (!first.isEmpty() && !first.contains(column.FieldName, Qt::CaseInsensitive))
            hidden += column.FieldName;
    }
    std::ranges::stable_sort(FGrid.Columns(), {}, [&](const TWebColumn& column) {
        return size_t(first.indexOf(column.FieldName)); // the others last
    });
    IncarcaColoaneGrid(FGrid, hidden, CookieName());
}

void TFrameTabel::InchideTabel() {
    SalveazaColoaneGrid(FGrid, CookieName());
    FGrid.SetDataSet(nullptr);
}

TFrameTab::TFrameTab(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabel", module.TS().rsTabel) {}

TDataSet& TFrameTab::Tabel() {
    dmTarkonC().TabeleAfisate().SetIndexTabel(0);
    return dmTarkonC().TabeleAfisate().dsTabel();
}

QString TFrameTab::CookieName() {
    return FGrid.Name() + dmTarkonC().TabeleAfisate().NrTabel();
}

TFrameTab3Acc::TFrameTab3Acc(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabel3Acc", module.TS().rsTabel3Acc) {}

TDataSet& TFrameTab3Acc::Tabel() {
    return dmTarkonC().TabeleAfisate().dsTabel3Acc();
}

TFrameTabTermFer::TFrameTabTermFer(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabelTermFer", module.TS().rsTabTermFer) {}

TDataSet& TFrameTabTermFer::Tabel() {
    return dmTarkonC().uqTermFer();
}

QStringList TFrameTabTermFer::FirstColumns() const {
    return {"CodBare", "Denumire", "Locatie"};
}

TFrameTabBuffer::TFrameTabBuffer(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabBuffer", module.TS().rsTabBuffer) {
    AddButton("btnMarcheazaCitit", "Marchează ca citită fereastra selectată", [this] {
        if (!FGrid.DataSet()) // no window that the worker doesn't see
            return;
        dmTarkonC().BufferFerIntrePosturi_MarcheazaCaCitita();
        AfiseazaTabelul();
    });
    AddButton("btnRefresh", "Reîmprospătare", [this] { AfiseazaTabelul(); });
}

TDataSet& TFrameTabBuffer::Tabel() {
    dmTarkonC().BufferFerIntrePosturi_Refresh();
    return dmTarkonC().uqBufferFerIntrePosturi();
}

QStringList TFrameTabBuffer::FirstColumns() const {
    return {"Denumire", "Data", "Locatie", "Utilizator", "Text20"};
}

TFrameTabFerRamase::TFrameTabFerRamase(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabFerRamase", module.TS().rsTabFerestreRamase) {}

TDataSet& TFrameTabFerRamase::Tabel() {
    dmTarkonC().RefreshTabFerRamase();
    return dmTarkonC().uqTabFerRamase();
}

QStringList TFrameTabFerRamase::FirstColumns() const {
    return {"Denumire", "Locatie", "SerieProfile"};
}

TFrameTabContorCitiri::TFrameTabContorCitiri(TUniMainModule& module)
    : TFrameTabel(module, "dbgTabContorCitiri", module.TS().rsTabContorCitiri) {}

TDataSet& TFrameTabContorCitiri::Tabel() {
    dmTarkonC().RefreshTabContorCitiri();
    return dmTarkonC().cdsTabContorCitiri();
}
