#include "tracking/client-core/reading/counters/tests/marked_windows.h"

#include "platform/data/row_reader.h"

TMarkedWindows::TMarkedWindows(TDialect dialect, const std::vector<TRead>& reads)
    : TSamplePlant(dialect) {
    Find(Codes.WindowInWork);
    Year = Found.An();
    Ferestre = Found.GasitFerestre();
    TDbConnection& db = OVConn.ucDL();
    TRowReader windows(db, "SELECT IDUnicOferta,CodUnicElement FROM " + Ferestre +
                               " ORDER BY IDUnicOferta,CodUnicElement");
    for (const TRead& read : reads) {
        if (!windows.Next())
            throw Exception("The sample plant has too few windows");
        db.Execute("UPDATE " + Ferestre +
                       " SET Post20=:1,Post20Secundar=:2,Post20Data=:3,Post20Statie=:4"
                       " WHERE IDUnicOferta=:5 AND CodUnicElement=:6",
                   {read.User, read.SecondUser, read.Time, read.Station, windows.Row().Value(0),
                    windows.Row().Value(1)});
    }
}
