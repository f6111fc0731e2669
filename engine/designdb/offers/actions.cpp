/*
 * Records what users do as rows of a monthly table. The constructor picks the table by the
 * server's date and makes it if needed; Write then only inserts.
 */
#include "engine/designdb/offers/actions.h"

#include "engine/designdb/database.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "foundation/design-tables/tables.h"

TActionLog::TActionLog(TDateLoc& db) : FDb(db), FTable(NumeTabelActiuni(db.DataDePeServer())) {
    CreateTableIfMissing(db, TabelActiuni().Named(FTable));
}

void TActionLog::Write(const TActiune& action) const {
    // The user name and the codes are cut to fixed lengths; Actiune, NumeFisier and Obs go in
    // whole.
    TTableRows(FDb, FTable)
        .Insert({ServerNow(FDb.Dialect(), "Data"),
                 {"UserName", FDb.UserName().left(20)},
                 {"Actiune", action.Actiune},
                 {"CodUnicOferta", action.CodUnicOferta},
                 {"CodUnicComanda", action.CodUnicComanda},
                 {"IDUnicOferta", action.IDUnicOferta.left(20)},
                 {"CodIntern", action.CodIntern.left(70)},
                 {"CodIntern2", action.CodIntern2.left(70)},
                 {"NumeFisier", action.NumeFisier},
                 {"Obs", action.Obs}})
        .Run(FDb.ucDL);
}
