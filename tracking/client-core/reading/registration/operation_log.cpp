#include "tracking/client-core/reading/registration/operation_log.h"

#include "platform/data/row_reader.h"
#include "platform/process/process.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/upgrade.h"

#include <QCoreApplication>
#include <QSysInfo>

namespace {

QString LogTable(TOVConnection& connection, const TLogEntry& entry) {
    return YearlyName(connection.TblNames().Log, entry.Data.date().year());
}

QString User(const TOVConnection& connection) {
    const QString& user = connection.UserNameTarkon();
    return user.isEmpty() ? connection.UserNameOV() : user;
}

QString Process() {
    return QString::number(QCoreApplication::applicationPid());
}

QString Computer() {
    return QSysInfo::machineHostName().left(50);
}

QString InsertSQL(TOVConnection& connection, const TLogEntry& entry) {
    return "INSERT INTO " + LogTable(connection, entry) +
           " (Data, Program, Utilizator, Utilizator2, CodUnicOferta, IDUnicOferta, Obiect, "
           "CodBare, Actiune, Mesaj, CuloareMesaj, Memorie, Text, Proces, Calculator) "
           "VALUES (:1, :2, :3, :4, :5, :6, :7, :8, :9, :10, :11, :12, :13, :14, :15)";
}

QVariantList Values(const TOVConnection& connection, const TLogEntry& entry) {
    return {
        entry.Data,          QCoreApplication::applicationName().left(50),
        User(connection),    connection.SecondUserTarkon().UserName,
        entry.CodUnicOferta, entry.IDUnicOferta,
        entry.Obiect,        entry.CodBare.left(50),
        entry.Actiune,       entry.Mesaj,
        entry.CuloareMesaj,  MemorieAlocata(),
        entry.Text,          Process(),
        Computer(),
    };
}

void Insert(TOVConnection& connection, const TLogEntry& entry) {
    connection.ucDL().Execute(InsertSQL(connection, entry), Values(connection, entry));
}

} // namespace

QString NumeCuloareMesaj(int colour) {
    static const QStringList names{"GREEN", "CYAN", "RED", "WHITE"};
    return names.value(colour, "???");
}

void WriteLog(TOVConnection& connection, const TLogEntry& entry) {
    try {
        Insert(connection, entry);
    } catch (const EDatabaseError& error) {
        if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
            throw;
        // The year's table may be missing, or another program may just have made it.
        EnsureTrackingPeriod(connection.ucDL(), connection.ucDL().Settings().Database,
                             entry.Data.date());
        Insert(connection, entry);
    }
}

bool CommitWithLog(TTransaction& transaction, TOVConnection& connection, const TLogEntry& entry) {
    return transaction.CommitWith(InsertSQL(connection, entry), Values(connection, entry));
}

bool IsLogged(TOVConnection& connection, const TLogEntry& entry) {
    const QString table = LogTable(connection, entry);
    if (!connection.TableExists_Tarkon(table, true))
        return false;
    // The last of its moment, which on MySQL is a whole second.
    TRowReader rows(
        connection.ucDL(),
        "SELECT Actiune, Mesaj FROM " + table +
            " WHERE Data=:1 AND CodBare=:2 AND Text=:3 AND Utilizator=:4 AND "
            "Proces=:5 AND Calculator=:6 ORDER BY ID DESC",
        {entry.Data, entry.CodBare.left(50), entry.Text, User(connection), Process(), Computer()});
    return rows.Next() && rows.Row().AsString(0) == entry.Actiune &&
           rows.Row().AsString(1) == entry.Mesaj;
}
