/*
 * Fills the workstation's table windows. Those based on TTableWindow save their layout first,
 * because saving needs the table still open, then have the data module prepare it where needed and
 * hand it to ShowTable() with a section name. The list of what is left to read has its grid bound
 * for good and restores its layout once. The summary leaves its data and its settings to a frame.
 */
#include "apps/workstation/windows/tables/table_windows.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/filter/grid_filter.h"
#include "desktop/controls/grid/column_width.h"
#include "desktop/controls/layouts/layouts.h"
#include "desktop/controls/tableview/table_view.h"
#include "desktop/controls/tracking/summary_frame.h"
#include "platform/settings/ini_file.h"

#include <QPushButton>
#include <QVBoxLayout>

namespace {

/// What only the program knows the windows by.
void HideKeys(TDBGrid& grid) {
    const QStringList keys{"AnTabel", "IDUnicOferta", "CodUnicOferta", "CodUnicElement"};
    std::vector<TGridColumn> columns = grid.Columns();
    // Sets the flag of each column, so one that was hidden and isn't a key is shown again.
    for (TGridColumn& column : columns)
        column.Visible = !keys.contains(column.FieldName, Qt::CaseInsensitive);
    grid.SetColumns(std::move(columns));
}

} // namespace

void TFormTabel::Refresh() {
    TTabeleAfisate& tables = Data.TabeleAfisate();
    SaveLayout(); // the table closes before it is filled anew
    if (Settings.Tabel_TermFer)
        return ShowTable(tables.dsTabelTermFer(), "dbgTabel_TermFer");
    tables.SetIndexTabel(0);
    // NrTabel() is part of the section's name, so each number has a layout of its own: 2 gives
    // dbgTabel2.
    ShowTable(tables.dsTabel(), "dbgTabel" + tables.NrTabel());
}

void TFormTabel3Acc::Refresh() {
    SaveLayout();
    ShowTable(Data.TabeleAfisate().dsTabel3Acc(), "dbgTabel3Acc");
}

TFormTabelBuffer::TFormTabelBuffer(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TTableWindow(data, settings),
      btnMarcheaza(new QPushButton("Marchează ca citită fereastra selectată")) {
    auto* refresh = new QPushButton("Reîmprospătare");
    auto* bar = new QHBoxLayout;
    bar->addWidget(btnMarcheaza);
    bar->addStretch();
    bar->addWidget(refresh);
    Layout->addLayout(bar);
    connect(btnMarcheaza, &QPushButton::clicked, this,
            [this] { Attempt(this, [this] { Data.BufferFerIntrePosturi_MarcheazaCaCitita(); }); });
    connect(refresh, &QPushButton::clicked, this, [this] { Attempt(this, [this] { Refresh(); }); });
}

void TFormTabelBuffer::Refresh() {
    SaveLayout();
    Data.BufferFerIntrePosturi_Refresh();
    ShowTable(Data.uqBufferFerIntrePosturi(), "dbgTabel_BufferFerIntrePosturi");
    // Must follow ShowTable(), which builds the columns anew and would bring the keys back. Hiding
    // changes neither name nor width, so TTableWindow doesn't take it for a changed layout.
    HideKeys(*Grid);
    // Marking needs the name of a user; this also undoes the disabling in Clear().
    btnMarcheaza->setEnabled(!Data.OVConn().UserNameTarkon().isEmpty());
}

/// The list stays open: nothing is to be marked that isn't seen.
void TFormTabelBuffer::Clear() {
    btnMarcheaza->setEnabled(false);
    TTableWindow::Clear();
}

void TFormTabelContorCitiri::Refresh() {
    SaveLayout();
    Data.RefreshTabContorCitiri();
    ShowTable(Data.cdsTabContorCitiri(), "dbgTabel_ContorCitiri");
}

// What wasn't read yet

TFormTabFerRamase::TFormTabFerRamase(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), cxGridFerRamase(new TTableView) {
    cxGridFerRamase->setObjectName("cxGridFerRamase");
    cxGridFerRamase->SetDataSet(&data.uqTabFerRamase());
    cxGridFerRamase->SetOptions({.Footer = false, .GroupByBox = false});
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->addWidget(cxGridFerRamase);
}

void TFormTabFerRamase::Refresh() {
    Data.RefreshTabFerRamase();
    TraduceTitluriColoane(*cxGridFerRamase);
    // Once for the window, and only with an open table. Until then SaveLayout() stores nothing, so
    // columns that were never laid out can't replace the stored ones.
    if (!FIsRestored && Data.uqTabFerRamase().Active()) {
        HideKeys(*cxGridFerRamase);
        FitColumnsToValues(*cxGridFerRamase);
        RefaceSetariCxGrid(*cxGridFerRamase, cxGridFerRamase->objectName(), Data.FisierIni());
        FIsRestored = true;
    }
}

void TFormTabFerRamase::Clear() {
    // Comes before Close(), since SaveLayout() does nothing with a closed table.
    SaveLayout();
    Data.uqTabFerRamase().Close();
}

void TFormTabFerRamase::SaveLayout() {
    if (FIsRestored && Data.uqTabFerRamase().Active())
        SalveazaSetariCxGrid(*cxGridFerRamase, cxGridFerRamase->objectName(), Data.FisierIni());
}

// Summaries

TFormCentralizator::TFormCentralizator(TDataModuleTarkonClient& data,
                                       TWorkstationSettings& settings)
    : TWorkWindow(data, settings),
      FFrame(new TFrameCentr(data.OVConn(),
                             settings.CentrComenzi ? TTipCentralizator::Comezi
                                                   : TTipCentralizator::Cicluri,
                             data.FisierIni())) {
    // CentrComenzi is read only when the frame is made, so a changed setting doesn't reach a
    // window that already exists.
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(6, 6, 6, 6);
    layout->addWidget(FFrame);
    FFrame->dbgfListaCentr().DisableEditing(true);
}

void TFormCentralizator::Refresh() {
    // An open list isn't queried again here; only a closed one is opened.
    if (!FFrame->Centralizator().uqListaCentr().Active())
        FFrame->InitAndOpenListaCentr();
    // Somebody else may have logged in. What couldn't be stored before isn't theirs.
    FFrame->dbgCentr().CancelCell();
    FFrame->Centralizator().RefaceReadOnly_Centr();
}

void TFormCentralizator::SaveLayout() {
    FFrame->dbgCentr().Post(); // the window is about to close
    FFrame->SaveSettings();
}
