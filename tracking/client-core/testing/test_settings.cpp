#include "tracking/client-core/testing/test_settings.h"

#include <QThread>

TTestSettings::TTestSettings(const TConnectionSettings& database) {
    qputenv("PLANT_SETTINGS", FFolder.filePath("machine").toLocal8Bit());
    qputenv("XDG_CONFIG_HOME", FFolder.filePath("user").toLocal8Bit());
    for (const auto scope : {TSettingsScope::User, TSettingsScope::Machine})
        WriteServerAddress(scope, AddressOf(database), {});
}

TTestSettings::~TTestSettings() {
    qunsetenv("PLANT_SETTINGS");
    qunsetenv("XDG_CONFIG_HOME");
}

void CutConnection(TDbConnection& victim) {
    const bool isMySql = victim.Dialect() == TDialect::MySql;
    const QString id =
        victim.QueryValue(isMySql ? "SELECT CONNECTION_ID()" : "SELECT pg_backend_pid()")
            .toString();
    TDbConnection other;
    other.SetSettings(victim.Settings());
    other.Open();
    if (isMySql)
        other.Execute("KILL " + id);
    else
        other.QueryValue("SELECT pg_terminate_backend(:1, 5000)", {id});
    for (int i = 0; i < 1000 && victim.Connected(); ++i)
        QThread::msleep(5);
}

void SetServerClock(TDbConnection& connection, const QDateTime& time) {
    const QString text = time.toString("yyyy-MM-dd HH:mm:ss");
    if (connection.Dialect() == TDialect::MySql) {
        connection.Execute(QString("SET timestamp=UNIX_TIMESTAMP('%1')").arg(text));
        return;
    }
    // Functions of the same names, which are found before the server's own.
    for (const char* function : {"now", "clock_timestamp"}) {
        connection.Execute(
            QString("CREATE OR REPLACE FUNCTION public.%1() RETURNS timestamptz LANGUAGE sql "
                    "RETURN CAST(current_setting('test.clock') AS timestamptz)")
                .arg(function));
    }
    connection.Execute(QString("SET test.clock='%1'").arg(text));
    connection.Execute("SET search_path=public,pg_catalog");
}
