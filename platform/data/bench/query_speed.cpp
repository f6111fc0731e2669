// What a kept query costs beside the same prepared statement through the bare client library, which
// looks at each value without making anything of it.
//
//   tools/servers start DIR; . DIR/env; build/platform/data/query_speed

#include "platform/data/query.h"
#include "platform/data/row_reader.h"
#include "platform/testing/database/database.h"

#include <QCoreApplication>
#include <QStringList>

#include <chrono>
#include <libpq-fe.h>
#include <mysql.h>

namespace {

constexpr int RowCount = 20000;
volatile int Sink;

template <class TAction>
double Microseconds(int times, const TAction& action) {
    using TClock = std::chrono::steady_clock;
    const auto begin = TClock::now();
    for (int i = 0; i < times; ++i)
        action(i % RowCount + 1);
    return std::chrono::duration<double, std::micro>(TClock::now() - begin).count() / times;
}

/// The best of several turns, taken in turns so that all meet the same machine.
std::vector<double> Compare(int times, const std::vector<std::function<void(int)>>& actions) {
    std::vector<double> best(actions.size(), 1e12);
    for (int turn = 0; turn < 9; ++turn) {
        for (size_t i = 0; i < actions.size(); ++i)
            best[i] = std::min(best[i], Microseconds(times, actions[i]));
    }
    return best;
}

void Report(const QString& what, const std::vector<double>& times) {
    printf("%-42s bare %8.1f us   TQuery %.2f times   TRowReader %.2f times\n", qPrintable(what),
           times[0], times[1] / times[0], times[2] / times[0]);
}

/// A wide table as the yearly ones are: numbers, texts, measures and times.
QStringList CreateTable(TDbConnection& db) {
    const bool isPostgres = db.Dialect() == TDialect::PostgreSql;
    const QStringList types{"INTEGER", "VARCHAR(20)", "DOUBLE PRECISION",
                            isPostgres ? "TIMESTAMP WITH TIME ZONE" : "DATETIME"};
    const QVariantList values{42, "NO", 1250.5, QDateTime(QDate(2024, 3, 1), QTime(7, 30))};
    QStringList names{"ID"}, columns{"ID INTEGER PRIMARY KEY"}, places{":1"};
    QVariantList row{0};
    for (int i = 1; i < 80; ++i) {
        names.append("C" + QString::number(i));
        columns.append(names.back() + ' ' + types[i % 4]);
        places.append(':' + QString::number(i + 1));
        row.append(values[i % 4]);
    }
    db.Execute("CREATE TABLE Ferestre (" + columns.join(',') + ')');
    const QString insert = "INSERT INTO Ferestre VALUES (" + places.join(',') + ')';
    TTransaction transaction(db);
    for (int id = 1; id <= RowCount; ++id) {
        row[0] = id;
        db.Execute(insert, row);
    }
    transaction.Commit();
    db.Execute(isPostgres ? "ANALYZE Ferestre" : "ANALYZE TABLE Ferestre");
    return names;
}

std::function<void(int)> BarePostgres(PGconn* connection, const QByteArray& sql) {
    static int last = 0;
    const QByteArray name = "bare" + QByteArray::number(++last);
    PQclear(PQprepare(connection, name, sql, 0, nullptr));
    const int places = int(sql.count('$'));
    return [=](int id) {
        const QByteArray value = QByteArray::number(id);
        const char* values[] = {value};
        PGresult* rows = PQexecPrepared(connection, name, places, values, nullptr, nullptr, 0);
        for (int row = 0; row < PQntuples(rows); ++row) {
            for (int column = 0; column < PQnfields(rows); ++column)
                Sink = *PQgetvalue(rows, row, column);
        }
        PQclear(rows);
    };
}

std::function<void(int)> BareMySql(MYSQL* connection, const QByteArray& sql) {
    MYSQL_STMT* statement = mysql_stmt_init(connection);
    mysql_stmt_prepare(statement, sql, static_cast<unsigned long>(sql.size()));
    const unsigned count = mysql_stmt_field_count(statement);
    const auto cells = std::make_shared<std::vector<std::array<char, 64>>>(count);
    return [=](int id) {
        MYSQL_BIND place{};
        place.buffer_type = MYSQL_TYPE_LONG;
        place.buffer = &id;
        mysql_stmt_bind_param(statement, &place);
        mysql_stmt_execute(statement);
        std::vector<MYSQL_BIND> binds(count);
        for (unsigned i = 0; i < count; ++i) {
            const enum_field_types types[] = {MYSQL_TYPE_LONG, MYSQL_TYPE_STRING, MYSQL_TYPE_DOUBLE,
                                              MYSQL_TYPE_DATETIME};
            binds[i].buffer_type = types[i % 4];
            binds[i].buffer = (*cells)[i].data();
            binds[i].buffer_length = 64;
        }
        mysql_stmt_bind_result(statement, binds.data());
        mysql_stmt_store_result(statement);
        while (mysql_stmt_fetch(statement) == 0)
            Sink = (*cells)[0][0];
        mysql_stmt_free_result(statement);
    };
}

/// Opens the query anew for each turn and reads every field.
std::function<void(int)> WithQuery(TQuery& query, const QString& sql) {
    query.SetSQL(sql);
    return [&query](int id) {
        query.Close();
        if (query.Params().Count())
            query.SetParam("1", id);
        for (query.Open(); !query.Eof(); query.Next()) {
            for (int i = 0; i < query.FieldCount(); ++i)
                Sink = query.Field(i).IsNull();
        }
    };
}

std::function<void(int)> WithReader(TDbConnection& db, const QString& sql) {
    return [&db, sql](int id) {
        for (TRowReader rows(db, sql, {id}); rows.Next();) {
            for (int i = 0; i < rows.Fields().Count(); ++i)
                Sink = rows.Row().IsNull(i);
        }
    };
}

void Measure(TDialect dialect) {
    const TTestDatabase database(dialect);
    const auto db = database.Connect();
    const QString all = CreateTable(*db).join(',');
    const TConnectionSettings& settings = database.Settings();
    const QByteArray host = settings.Host.toUtf8(), user = settings.User.toUtf8(),
                     password = settings.Password.toUtf8(), name = settings.Database.toUtf8();
    std::function<std::function<void(int)>(const QString&)> bare;
    if (dialect == TDialect::PostgreSql) {
        PGconn* connection = PQsetdbLogin(host, QByteArray::number(settings.Port), nullptr, nullptr,
                                          name, user, password);
        bare = [=](QString sql) {
            return BarePostgres(connection, sql.replace(":1", "$1").toUtf8());
        };
    } else {
        MYSQL* connection = mysql_init(nullptr);
        mysql_real_connect(connection, host, user, password, name, unsigned(settings.Port), nullptr,
                           0);
        bare = [=](QString sql) { return BareMySql(connection, sql.replace(":1", "?").toUtf8()); };
    }
    struct TCase {
        const char* What;
        QString SQL;
        int Times;
    };
    const TCase cases[] = {
        {"a row of 2 columns", "SELECT ID, C1 FROM Ferestre WHERE ID=:1", 2000},
        {"a row of 80 columns", "SELECT " + all + " FROM Ferestre WHERE ID=:1", 2000},
        {"20,000 rows of 2 columns", "SELECT ID, C1 FROM Ferestre", 3},
        {"20,000 rows of 80 columns", "SELECT " + all + " FROM Ferestre", 1},
    };
    for (const TCase& one : cases) {
        TQuery query(*db);
        Report(ProviderName(dialect) + ", " + one.What,
               Compare(one.Times,
                       {bare(one.SQL), WithQuery(query, one.SQL), WithReader(*db, one.SQL)}));
    }
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    Measure(TDialect::PostgreSql);
    Measure(TDialect::MySql);
}
