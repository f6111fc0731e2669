/*
 * Loads rows into PostgreSQL in bulk with COPY FROM STDIN. A write starts the copy, sends all the
 * rows in one piece, ends the copy and then reads the results until there are none left. Any step
 * that fails raises EDatabaseError with the connection's last message.
 */
#include "samples/tables/internal/sinks.h"

#include <libpq-fe.h>

namespace {

class TPostgresSink : public TRowSink {
public:
    explicit TPostgresSink(const TConnectionSettings& settings) {
        // A port of 0 stands for the default one.
        const QByteArray port = QByteArray::number(settings.Port ? settings.Port : 5432);
        const QByteArray host = settings.Host.toUtf8(), user = settings.User.toUtf8(),
                         password = settings.Password.toUtf8(),
                         database = settings.Database.toUtf8();
        const char* names[] = {"host", "port", "user", "password", "dbname", nullptr};
        // Names and values are paired by position and both end with a null pointer. The values
        // point into the byte arrays above, which must live until the call returns.
        const char* values[] = {host, port, user, password, database, nullptr};
        FConnection.reset(PQconnectdbParams(names, values, 0));
        if (PQstatus(FConnection.get()) != CONNECTION_OK)
            Raise();
    }

    void Write(const QString& table, const std::vector<TColumn>& columns,
               const QByteArray& rows) override {
        QStringList names;
        for (const TColumn& column : columns)
            names.append(column.Name);
        Run(QString("COPY %1 (%2) FROM STDIN").arg(table, names.join(',')).toUtf8(), PGRES_COPY_IN);
        if (PQputCopyData(FConnection.get(), rows, int(rows.size())) != 1 ||
            PQputCopyEnd(FConnection.get(), nullptr) != 1)
            Raise();
        // A row that the server rejects shows up only here, not while sending. The connection
        // takes the next command only after a null result.
        while (const TResult result{PQgetResult(FConnection.get())})
            if (PQresultStatus(result.get()) != PGRES_COMMAND_OK)
                Raise();
    }

private:
    struct TDeleter {
        void operator()(PGconn* connection) const { PQfinish(connection); }
        void operator()(PGresult* result) const { PQclear(result); }
    };
    using TResult = std::unique_ptr<PGresult, TDeleter>;

    void Run(const QByteArray& sql, ExecStatusType wanted) {
        const TResult result(PQexec(FConnection.get(), sql));
        if (PQresultStatus(result.get()) != wanted)
            Raise();
    }
    // libpq ends its messages with a line break, hence the trimming.
    [[noreturn]] void Raise() {
        throw EDatabaseError(QString::fromUtf8(PQerrorMessage(FConnection.get())).trimmed());
    }

    std::unique_ptr<PGconn, TDeleter> FConnection;
};

} // namespace

std::unique_ptr<TRowSink> OpenPostgresSink(const TConnectionSettings& settings) {
    return std::make_unique<TPostgresSink>(settings);
}
