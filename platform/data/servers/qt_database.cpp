#include "platform/data/servers/qt_database.h"

#include <QSqlDriver>
#include <QSqlError>

#include <atomic>

namespace {

QString NextName() {
    static std::atomic<int> last = 0;
    return "plant" + QString::number(++last);
}

} // namespace

TQtDatabase::TQtDatabase(const char* driver, const TConnectionSettings& settings,
                         const QString& options)
    : FDatabase(QSqlDatabase::addDatabase(QLatin1String(driver), NextName())) {
    FDatabase.setHostName(settings.Host);
    if (settings.Port > 0)
        FDatabase.setPort(settings.Port);
    FDatabase.setDatabaseName(settings.Database);
    FDatabase.setUserName(settings.User);
    FDatabase.setPassword(settings.Password);
    FDatabase.setConnectOptions(options);
    if (FDatabase.open())
        return;
    const QSqlError error = FDatabase.lastError();
    Remove();
    const QString text = error.databaseText().trimmed();
    throw EDatabaseError(text.isEmpty() ? error.driverText() : text,
                         EDatabaseError::TKind::ConnectionLost);
}

TQtDatabase::~TQtDatabase() {
    Remove();
}

void TQtDatabase::Remove() {
    const QString name = FDatabase.connectionName();
    FDatabase = {};
    QSqlDatabase::removeDatabase(name);
}

void* TQtDatabase::NativeHandle() const {
    return *static_cast<void* const*>(FDatabase.driver()->handle().constData());
}
