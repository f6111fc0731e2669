#include "apps/admin/tables/hand_helds_table.h"

#include "tracking/client-core/connection/connection.h"

THandHeldsTable::THandHeldsTable(TOVConnection& connection)
    : TTableEditor(connection.ucDL(), "Configurații", "dbgConfigPocklet"), FConnection(connection) {
    Grid().SetTitleLines(2);
    AddButton("Aplică modificările", "btnAplicaConfigPocklet", [this] {
        Refresh();
        Tell("Modificările au fost salvate.");
    });
}

void THandHeldsTable::Open() {
    OpenTable(FConnection.TblNames().ConfigPocklet, "Cod", "Denumire");
}

void THandHeldsTable::SetUpColumn(TGridColumn& column) const {
    column.FirstWidth = column.Is("Denumire") ? 180 : column.Is("ExVizualizare") ? 56 : 82;
}

void THandHeldsTable::CheckRow() {
    Require("Cod");
}
