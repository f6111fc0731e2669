/*
 * Runs statements on SQL Server through Qt's ODBC driver. OpenSqlServer creates a link that owns
 * the connection, and the statements it prepares share ownership of that link. Execute binds the
 * values, runs the query, describes its columns and copies the rows into a queue, which Read then
 * empties from the front. Failures of a query pass through SqlServerError, which sorts them by the
 * server's error numbers.
 */
#include "platform/data/servers/sql_server_link.h"

#include "platform/data/internal/errors.h"
#include "platform/data/rows/row_builder.h"
#include "platform/data/servers/qt_database.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/servers/statement.h"

#include <QSqlError>
#include <QSqlField>
#include <QSqlQuery>
#include <QSqlRecord>

#include <deque>

namespace {

TFieldDef ColumnOf(const QSqlField& description) {
    TFieldDef field;
    field.Name = description.name();
    switch (description.metaType().id()) {
    case QMetaType::Bool:
        field.Kind = TFieldKind::Boolean;
        break;
    case QMetaType::Int:
    case QMetaType::UInt:
        field.Kind = TFieldKind::Int32;
        break;
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
        field.Kind = TFieldKind::Int64;
        break;
    case QMetaType::Double:
        // Length and precision count as digits only if there are decimals: 10 and 2 make a Bcd
        // column, while a precision of 0 passes 0 digits and so makes a Float.
        MakeDecimal(field, description.precision() > 0 ? description.length() : 0,
                    description.precision());
        break;
    case QMetaType::QDate:
        field.Kind = TFieldKind::Date;
        break;
    case QMetaType::QTime:
        field.Kind = TFieldKind::Time;
        break;
    case QMetaType::QDateTime:
        field.Kind = TFieldKind::DateTime;
        break;
    case QMetaType::QByteArray:
        field.Kind = TFieldKind::Blob;
        break;
    // A length of 50 makes a text of 50 characters; one above 8000 is passed as 0, which makes a
    // memo.
    default:
        // VARCHAR(MAX) has no length, or the largest one.
        MakeText(field, description.length() <= 8000 ? description.length() : 0);
    }
    return field;
}

// Prepare calls shared_from_this(), which throws unless a shared_ptr already owns the link, so
// create links as OpenSqlServer does.
class TSqlServerLink : public TServerLink, public std::enable_shared_from_this<TSqlServerLink> {
public:
    explicit TSqlServerLink(const TConnectionSettings& settings);

    std::unique_ptr<TStatement> Prepare(const TStatementText& text) override;
    void Run(const QString& sql) override {
        QSqlQuery query(FDatabase.Database());
        if (!query.exec(sql))
            throw SqlServerError(query.lastError());
    }

    const QSqlDatabase& Database() const { return FDatabase.Database(); }

private:
    TQtDatabase FDatabase;
};

/// Rows are fetched at once whatever the portion: the driver runs one statement at a time.
class TSqlServerStatement : public TStatement {
public:
    TSqlServerStatement(std::shared_ptr<TSqlServerLink> link, const TStatementText& text);

    int Execute(const QVariantList& values, int portion) override;
    bool Read(TRowBuilder& row) override;
    void Finish() override { FRows.clear(); }

private:
    void TakeColumns();

    // Must stay before FQuery: it is initialized first, since the query is made from its
    // connection, and destroyed last, so the connection is still there when the query goes.
    std::shared_ptr<TSqlServerLink> FLink;
    QSqlQuery FQuery;
    std::deque<QVariantList> FRows; ///< not read yet
};

/// The driver takes all else from the connection string; errors name the host.
TConnectionSettings OnlyConnectionString(const TConnectionSettings& settings) {
    // Only these two are filled in: the port, user and password travel inside the connection
    // string, which takes the place of the database name.
    TConnectionSettings result;
    result.Host = settings.Host;
    result.Database = SqlServerConnectionString(settings);
    return result;
}

// At least one second, because ODBC takes a login timeout of 0 as waiting without limit.
TSqlServerLink::TSqlServerLink(const TConnectionSettings& settings)
    : FDatabase("QODBC", OnlyConnectionString(settings),
                QString("SQL_ATTR_LOGIN_TIMEOUT=%1").arg(std::max(settings.ConnectTimeout, 1))) {}

std::unique_ptr<TStatement> TSqlServerLink::Prepare(const TStatementText& text) {
    return std::make_unique<TSqlServerStatement>(shared_from_this(), text);
}

TSqlServerStatement::TSqlServerStatement(std::shared_ptr<TSqlServerLink> link,
                                         const TStatementText& text)
    : TStatement(text), FLink(std::move(link)), FQuery(FLink->Database()) {
    // Has to come before the query is prepared and run. Execute reads each row once and in order,
    // so the driver needn't keep any for going back.
    FQuery.setForwardOnly(true);
    if (!FQuery.prepare(text.ServerText))
        throw SqlServerError(FQuery.lastError());
}

int TSqlServerStatement::Execute(const QVariantList& values, int /*portion*/) {
    // Places count from 0 here, in the order of the placeholders.
    for (int i = 0; i < values.size(); ++i)
        FQuery.bindValue(i, values[i]);
    if (!FQuery.exec())
        throw SqlServerError(FQuery.lastError());
    TakeColumns();
    // No columns means that the statement returned no result set, so the number of changed rows is
    // the answer. With columns, the result is 0 and the rows wait in FRows.
    if (Columns().Count() == 0)
        return FQuery.numRowsAffected();
    while (FQuery.next()) {
        QVariantList& row = FRows.emplace_back();
        for (int i = 0; i < Columns().Count(); ++i)
            row.append(FQuery.value(i));
    }
    // next() returns false at the end and also on a failure; without this test, a result that
    // broke off halfway would pass for a complete one.
    if (FQuery.lastError().isValid())
        throw SqlServerError(FQuery.lastError());
    // Lets go of the result so that the connection is free for another statement; the query stays
    // prepared for the next Execute.
    FQuery.finish();
    return 0;
}

// Runs after each execution, as the description comes from the result itself.
void TSqlServerStatement::TakeColumns() {
    const QSqlRecord record = FQuery.record();
    std::vector<TFieldDef> columns;
    for (int i = 0; i < record.count(); ++i)
        columns.push_back(ColumnOf(record.field(i)));
    SetColumns(std::move(columns));
}

bool TSqlServerStatement::Read(TRowBuilder& row) {
    // False tells the caller that the queue is empty, both after the last row and for a statement
    // without rows.
    if (FRows.empty())
        return false;
    for (int i = 0; i < Columns().Count(); ++i)
        row.SetValue(i, FRows.front()[i]);
    // Each row is handed out once and its memory freed as the reading goes on.
    FRows.pop_front();
    return true;
}

} // namespace

QString SqlServerConnectionString(const TConnectionSettings& settings) {
    // FreeTDS takes a value up to "};", whatever it holds.
    const auto item = [](const char* name, const QString& value) {
        return QLatin1String(name) + "={" + value + "};";
    };
    // A port of 0 or below stands for 1433.
    return "DRIVER=FreeTDS;TDS_Version=7.4;ClientCharset=UTF-8;PORT=" +
           QString::number(settings.Port > 0 ? settings.Port : 1433) + ';' +
           item("SERVER", settings.Host) + item("DATABASE", settings.Database) +
           item("UID", settings.User) + item("PWD", settings.Password) +
           item("APP", settings.ApplicationName);
}

EDatabaseError SqlServerError(const QSqlError& error) {
    const QString text = error.databaseText().trimmed();
    // The driver can report several numbers in one string. The first one known below decides: for
    // "0;2627", 0 matches nothing and 2627 makes a key violation. What isn't a number reads as 0.
    for (const QString& code : error.nativeErrorCode().split(';')) {
        switch (code.toInt()) {
        case 2601:
        case 2627:
            return KeyViolationError(text);
        case 245: // of another kind, null, too long, too large
        case 515:
        case 2628:
        case 8115:
        case 8152:
            return ValueRefusedError(text);
        // Leaves by throw and not by return, as the return type would keep only the EDatabaseError
        // of it. Callers therefore can't count on getting a value back.
        case 1205:
            throw RowsBusyError(text); // as what it is
        case 20003: // the ODBC driver's own: no answer, can't read, can't write, is dead
        case 20004:
        case 20006:
        case 20047:
            return ConnectionLostError(text);
        default:
            break;
        }
    }
    // A number that isn't listed still brings the server's own message.
    return EDatabaseError(text);
}

std::shared_ptr<TServerLink> OpenSqlServer(const TConnectionSettings& settings) {
    return std::make_shared<TSqlServerLink>(settings);
}
