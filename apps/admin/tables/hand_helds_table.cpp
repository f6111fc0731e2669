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

QString THandHeldsTable::Explanation(const QString& fieldName) const {
    if (fieldName.compare("Post", Qt::CaseInsensitive) == 0)
        return "Nu schimbă citirile: postul lor se alege în „Setări servicii pe server”.";
    return {};
}

void THandHeldsTable::CheckRow() {
    Require("Cod");
}
