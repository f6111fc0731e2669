/*
 * Lets a stored procedure in the plant's database judge an order's internal codes.
 * InitializeazaProcUSP_ValidareCodIntern makes sure that the procedure exists, and
 * VerificaCodIntern calls it and reads its two outputs. Both do nothing unless the setting is on
 * and the database is SQL Server; the codes then count as accepted.
 */
#include "engine/designdb/offers/internal_codes.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/tables.h"
#include "platform/data/row_reader.h"

bool SeFolosescProceduriStocate(const TDateLoc& db) {
    return db.FOVEng.SetariOV().SetariSQL_ProceduriStocate && db.Dialect() == TDialect::SqlServer;
}

void InitializeazaProcUSP_ValidareCodIntern(TDateLoc& db) {
    if (!SeFolosescProceduriStocate(db))
        return;
    // Taken before looking for the procedure, so that the test and the creation happen under one
    // lock.
    const TSchemaLock lock(db);
    // A procedure that exists is left alone, as it may be the plant's own. Its parameters must
    // keep this order, because VerificaCodIntern passes them by position.
    if (!ProceduraExista(db.ucDL, {}, "usp_ValidareCodIntern"))
        db.ucDL.Execute("CREATE PROCEDURE usp_ValidareCodIntern\n"
                        "(\n"
                        "@IDUnicOferta VARCHAR(20),\n"
                        "@CodUnicComanda INTEGER,\n"
                        "@TabelOferte VARCHAR(11),\n"
                        "@CodIntern NVARCHAR(70),\n"
                        "@CodIntern2 NVARCHAR(70),\n"
                        "@Dealer NVARCHAR(30),\n"
                        "@MesajRaspuns NVARCHAR(200) OUTPUT,\n"
                        "@Invalid INTEGER OUTPUT\n"
                        ")\n"
                        "AS\n"
                        "  SELECT @MesajRaspuns = '';\n"
                        "  SELECT @Invalid = 0;\n"
                        "RETURN 1");
}

bool VerificaCodIntern(TDateLoc& db, const TCoduriInterne& codes) {
    if (!SeFolosescProceduriStocate(db))
        return true;
    TRowReader answer(db.ucDL,
                      // The rows that a plant's own procedure writes would be the answer.
                      "SET NOCOUNT ON; DECLARE @message NVARCHAR(200), @invalid INTEGER; "
                      "EXEC usp_ValidareCodIntern :1, :2, :3, :4, :5, :6, @message OUTPUT, "
                      "@invalid OUTPUT; SELECT @message, @invalid",
                      {codes.IDUnicOferta, codes.CodUnicComanda, codes.TabelOferte, codes.CodIntern,
                       codes.CodIntern2, codes.Dealer});
    if (!answer.Next())
        throw EDatabaseError("usp_ValidareCodIntern gave no answer");
    // Shown even when the codes are accepted, so a procedure can warn without refusing.
    if (const QString message = answer.Row().AsString(0); !message.isEmpty())
        db.FOVEng.ShowMessage(message);
    return answer.Row().AsInt64(1) == 0;
}
