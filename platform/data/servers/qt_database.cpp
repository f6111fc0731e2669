/*
 * Registers a connection with one of Qt's SQL drivers, fills in the settings and opens it, or
 * throws an EDatabaseError. Each object has its own name in Qt's global list of connections, and
 * both the failing constructor and the destructor take it off again through Remove.
 */
#include "platform/data/servers/qt_database.h"

#include "platform/base/error_text.h"

#include <QRegularExpression>
#include <QSqlDriver>
#include <QSqlError>

#include <atomic>

namespace {

// Qt finds connections by name and drops an older one when a name comes twice, so a counter gives
// plant1, plant2 and so on; it is atomic for callers on several threads.
QString NextName() {
    static std::atomic<int> last = 0;
    return "plant" + QString::number(++last);
}

/// Whether the client library says that nobody answered, or a server that starts or stops. It has
/// no numbers for that on PostgreSQL.
bool SaysServerIsAway(const QString& text) {
    static const QRegularExpression words(
        "TCP/IP|timeout expired|timed out|host name|server closed|the database system is|"
        "Can't connect|Lost connection|gone away|Unknown .*host|shutdown|Unable to connect");
    return text.contains(words);
}

/// Any other reason is for the administrator to read: a wrong password, an unknown database.
EDatabaseError ConnectError(const TConnectionSettings& settings, const QString& serverText) {
    return EDatabaseError(SaysServerIsAway(serverText)
                              ? ErrorText("The database server %s doesn't answer.", {settings.Host})
                              : ErrorText("The database can't be opened.") + "\r\n(" + serverText +
                                    ')',
                          EDatabaseError::TKind::ConnectionLost, serverText);
}

} // namespace

TQtDatabase::TQtDatabase(const char* driver, const TConnectionSettings& settings,
                         const QString& options)
    : FDatabase(QSqlDatabase::addDatabase(QLatin1String(driver), NextName())) {
    // The destructor doesn't run for a constructor that throws, so each failing path calls Remove
    // itself.
    if (!FDatabase.isValid()) {
        Remove();
        throw EDatabaseError(ErrorText("The database driver %s isn't installed.", {driver}));
    }
    FDatabase.setHostName(settings.Host);
    if (settings.Port > 0)
        FDatabase.setPort(settings.Port);
    FDatabase.setDatabaseName(settings.Database);
    FDatabase.setUserName(settings.User);
    FDatabase.setPassword(settings.Password);
    FDatabase.setConnectOptions(options);
    if (FDatabase.open())
        return;
    // Copied before Remove, which replaces FDatabase and its last error with it.
    const QSqlError error = FDatabase.lastError();
    Remove();
    const QString text = error.databaseText().trimmed();
    throw ConnectError(settings, text.isEmpty() ? error.driverText() : text);
}

TQtDatabase::~TQtDatabase() {
    Remove();
}

void TQtDatabase::Remove() {
    // The order matters: an empty QSqlDatabase no longer knows its name, and removeDatabase wants
    // no copy of the connection left in use.
    const QString name = FDatabase.connectionName();
    FDatabase = {};
    QSqlDatabase::removeDatabase(name);
}

void* TQtDatabase::NativeHandle() const {
    // The driver's QVariant stores a pointer whose type depends on the driver; constData() points
    // at that pointer, so one dereference yields it for any of them.
    return *static_cast<void* const*>(FDatabase.driver()->handle().constData());
}
