#include "tracking/client-core/testing/test_plant.h"

#include "engine/designdb/tables/tables.h"
#include "foundation/translation/messages.h"

#include <QThread>

TTestPlant::TTestPlant(TDialect dialect)
    : FDatabase(dialect), FTexts(std::make_unique<TOVTrsStringsV2>()) {
    qputenv("PLANT_SETTINGS", FSettings.filePath("machine").toLocal8Bit());
    qputenv("XDG_CONFIG_HOME", FSettings.filePath("user").toLocal8Bit());
    const TConnectionSettings& settings = FDatabase.Settings();
    FAddress.ServerType = ProviderName(dialect);
    FAddress.HostN = settings.Host;
    FAddress.Database = settings.Database;
    FAddress.UserN = settings.User;
    FAddress.Password = settings.Password;
    FAddress.PortList = QString::number(settings.Port);
    for (const auto scope : {TSettingsScope::User, TSettingsScope::Machine})
        WriteServerAddress(scope, FAddress, {});
    CreateTable(*FDatabase.Connect(), TabelUsersList());
    FConnection = Connect();
}

TTestPlant::~TTestPlant() {
    qunsetenv("PLANT_SETTINGS");
    qunsetenv("XDG_CONFIG_HOME");
}

std::unique_ptr<TOVConnection> TTestPlant::Connect() const {
    auto connection = std::make_unique<TOVConnection>(TSettingsScope::User, *FTexts);
    connection->Connect();
    return connection;
}

TUtilizatorTarkon TTestPlant::AddUser(const QString& userName, const QString& prefix,
                                      const QString& password) {
    const QString table = FConnection->TblNames().Utilizatori;
    TDbConnection& db = FConnection->ucDL();
    db.Execute("INSERT INTO " + table + " (UserName, NumeIntreg) VALUES (:1, :2)",
               {userName, userName + " Pop"});
    const int id =
        db.QueryValue("SELECT ID FROM " + table + " WHERE UserName = :1", {userName}).toInt();
    FConnection->SetBadge(id, prefix, password);
    return FConnection->FindBadge(prefix + password).value();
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
