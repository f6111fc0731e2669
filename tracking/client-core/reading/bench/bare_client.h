#pragma once

#include "platform/data/connection.h"

#include <QRegularExpression>

#include <libpq-fe.h>
#include <mysql.h>

/// Statements through a server's client library and nothing else: each is prepared once, and every
/// value that comes back is looked at.
class TBareClient {
public:
    virtual ~TBareClient() = default;
    virtual void Run(const char* sql) = 0;
    virtual void Run(const QString& sql, const std::vector<QByteArray>& values) = 0;

    static std::unique_ptr<TBareClient> Connect(const TConnectionSettings& server);

protected:
    volatile char FSink = 0;
};

class TBarePostgres : public TBareClient {
public:
    explicit TBarePostgres(const TConnectionSettings& server)
        : FConnection(PQsetdbLogin(server.Host.toUtf8(), QByteArray::number(server.Port), nullptr,
                                   nullptr, server.Database.toUtf8(), server.User.toUtf8(),
                                   server.Password.toUtf8())) {}
    ~TBarePostgres() override { PQfinish(FConnection); }

    void Run(const char* sql) override { PQclear(Check(PQexec(FConnection, sql))); }

    void Run(const QString& sql, const std::vector<QByteArray>& values) override {
        QByteArray& name = FPrepared[sql];
        if (name.isEmpty()) {
            name = "s" + QByteArray::number(FPrepared.size());
            const QByteArray text = QString(sql).replace(':', '$').toUtf8();
            PQclear(Check(PQprepare(FConnection, name, text, 0, nullptr)));
        }
        std::vector<const char*> places;
        for (const QByteArray& value : values)
            places.push_back(value.isNull() ? nullptr : value.constData());
        PGresult* rows = Check(PQexecPrepared(FConnection, name, int(places.size()), places.data(),
                                              nullptr, nullptr, 0));
        for (int row = 0; row < PQntuples(rows); ++row)
            for (int column = 0; column < PQnfields(rows); ++column)
                FSink = *PQgetvalue(rows, row, column);
        PQclear(rows);
    }

private:
    PGresult* Check(PGresult* result) {
        if (PQresultStatus(result) == PGRES_FATAL_ERROR)
            qFatal("%s", PQerrorMessage(FConnection));
        return result;
    }

    PGconn* FConnection;
    QHash<QString, QByteArray> FPrepared;
};

class TBareMySql : public TBareClient {
public:
    explicit TBareMySql(const TConnectionSettings& server) : FConnection(mysql_init(nullptr)) {
        mysql_options(FConnection, MYSQL_SET_CHARSET_NAME, "utf8mb4");
        mysql_real_connect(FConnection, server.Host.toUtf8(), server.User.toUtf8(),
                           server.Password.toUtf8(), server.Database.toUtf8(),
                           unsigned(server.Port), nullptr, 0);
    }
    ~TBareMySql() override {
        for (const TStatement& statement : std::as_const(FPrepared))
            mysql_stmt_close(statement.Handle);
        mysql_close(FConnection);
    }

    void Run(const char* sql) override {
        if (mysql_query(FConnection, sql))
            qFatal("%s", mysql_error(FConnection));
    }

    void Run(const QString& sql, const std::vector<QByteArray>& values) override {
        auto found = FPrepared.find(sql);
        if (found == FPrepared.end())
            found = FPrepared.insert(sql, Prepare(sql));
        const TStatement& statement = *found;
        std::vector<MYSQL_BIND> places(statement.Places.size());
        for (size_t i = 0; i < places.size(); ++i) {
            const QByteArray& value = values[size_t(statement.Places[i] - 1)];
            places[i].buffer_type = value.isNull() ? MYSQL_TYPE_NULL : MYSQL_TYPE_STRING;
            places[i].buffer = const_cast<char*>(value.constData());
            places[i].buffer_length = static_cast<unsigned long>(value.size());
        }
        mysql_stmt_bind_param(statement.Handle, places.data());
        if (mysql_stmt_execute(statement.Handle))
            qFatal("%s", mysql_stmt_error(statement.Handle));
        if (statement.Columns == 0)
            return;
        std::vector<MYSQL_BIND> cells(statement.Columns);
        for (MYSQL_BIND& cell : cells) {
            cell.buffer_type = MYSQL_TYPE_STRING;
            cell.buffer = FCell;
            cell.buffer_length = sizeof FCell;
        }
        mysql_stmt_bind_result(statement.Handle, cells.data());
        mysql_stmt_store_result(statement.Handle);
        while (mysql_stmt_fetch(statement.Handle) != MYSQL_NO_DATA)
            FSink = FCell[0];
        mysql_stmt_free_result(statement.Handle);
    }

private:
    struct TStatement {
        MYSQL_STMT* Handle = nullptr;
        std::vector<int> Places; ///< the number of the value for each
        unsigned Columns = 0;
    };

    TStatement Prepare(QString sql) {
        static const QRegularExpression place(":(\\d+)");
        TStatement statement{mysql_stmt_init(FConnection), {}, 0};
        for (auto all = place.globalMatch(sql); all.hasNext();)
            statement.Places.push_back(all.next().captured(1).toInt());
        const QByteArray text = sql.replace(place, "?").toUtf8();
        if (mysql_stmt_prepare(statement.Handle, text, static_cast<unsigned long>(text.size())))
            qFatal("%s", mysql_stmt_error(statement.Handle));
        statement.Columns = mysql_stmt_field_count(statement.Handle);
        return statement;
    }

    MYSQL* FConnection;
    QHash<QString, TStatement> FPrepared;
    char FCell[256];
};

inline std::unique_ptr<TBareClient> TBareClient::Connect(const TConnectionSettings& server) {
    if (server.Dialect == TDialect::PostgreSql)
        return std::make_unique<TBarePostgres>(server);
    return std::make_unique<TBareMySql>(server);
}
