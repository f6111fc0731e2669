/*
 * Loads rows into MySQL in bulk with LOAD DATA LOCAL, serving them from memory in place of a file.
 * A write builds the statement, points the client library's file callbacks at the byte array and
 * runs the query, which pulls the bytes through those callbacks piece by piece. Errors and
 * warnings both end in EDatabaseError, so a write that returns normally has raised neither.
 */
#include "samples/tables/internal/sinks.h"

#include <cstring>
#include <mysql.h>

namespace {

/// The rows that LOAD DATA asks for as if they were a file.
struct TRowsAsFile {
    // What is still to be sent. It is only a view, so the byte array has to outlive the query.
    QByteArrayView Rest;

    static int Open(void** file, const char*, void* rows) {
        *file = rows;
        return 0;
    }
    static int Read(void* file, char* buffer, unsigned int size) {
        QByteArrayView& rest = static_cast<TRowsAsFile*>(file)->Rest;
        // With 10 bytes left and a buffer of 4, the calls return 4, 4, 2 and then 0, which the
        // library takes for the end of the file.
        const auto count = std::min<qsizetype>(rest.size(), size);
        memcpy(buffer, rest.data(), size_t(count));
        rest = rest.sliced(count);
        return int(count);
    }
    static void Close(void*) {}
    static int Error(void*, char*, unsigned int) { return 0; }
};

class TMySqlSink : public TRowSink {
public:
    explicit TMySqlSink(const TConnectionSettings& settings) : FConnection(mysql_init(nullptr)) {
        const unsigned allowed = 1;
        // Options count only if they are set before connecting; without this one the client may
        // refuse LOCAL loads.
        mysql_options(FConnection.get(), MYSQL_OPT_LOCAL_INFILE, &allowed);
        mysql_options(FConnection.get(), MYSQL_SET_CHARSET_NAME, "utf8mb4");
        if (!mysql_real_connect(FConnection.get(), settings.Host.toUtf8(), settings.User.toUtf8(),
                                settings.Password.toUtf8(), settings.Database.toUtf8(),
                                unsigned(settings.Port), nullptr, 0))
            Raise();
    }

    void Write(const QString& table, const std::vector<TColumn>& columns,
               const QByteArray& rows) override {
        QStringList targets, conversions;
        for (const TColumn& column : columns) {
            // Bytes arrive as hexadecimal text after two leading characters. They are read into a
            // user variable first, and SET then decodes them: from the third character on, 4142
            // becomes the two bytes 0x41 0x42.
            targets.append(column.HoldsBytes ? '@' + column.Name : column.Name);
            if (column.HoldsBytes)
                conversions.append(QString("%1 = UNHEX(SUBSTRING(@%1, 3))").arg(column.Name));
        }
        QString sql = QString("LOAD DATA LOCAL INFILE 'rows' INTO TABLE %1 CHARACTER SET utf8mb4 (%2)")
                          .arg(table, targets.join(','));
        if (!conversions.isEmpty())
            sql += " SET " + conversions.join(',');

        TRowsAsFile file{rows};
        // Set anew for each write, because the handler keeps a pointer to the local object, which
        // is gone after the call.
        mysql_set_local_infile_handler(FConnection.get(), TRowsAsFile::Open, TRowsAsFile::Read,
                                       TRowsAsFile::Close, TRowsAsFile::Error, &file);
        if (mysql_query(FConnection.get(), sql.toUtf8()))
            Raise();
        // A row or value that doesn't fit is only a warning.
        if (mysql_warning_count(FConnection.get()) > 0)
            throw EDatabaseError(table + ": " + FirstWarning());
    }

private:
    struct TDeleter {
        void operator()(MYSQL* connection) const { mysql_close(connection); }
        void operator()(MYSQL_RES* result) const { mysql_free_result(result); }
    };

    // The third column of SHOW WARNINGS is the message. If no row can be fetched, the text is
    // empty.
    QString FirstWarning() {
        mysql_query(FConnection.get(), "SHOW WARNINGS LIMIT 1");
        const std::unique_ptr<MYSQL_RES, TDeleter> result(mysql_store_result(FConnection.get()));
        const MYSQL_ROW row = result ? mysql_fetch_row(result.get()) : nullptr;
        return row ? QString::fromUtf8(row[2]) : QString();
    }
    [[noreturn]] void Raise() {
        throw EDatabaseError(QString::fromUtf8(mysql_error(FConnection.get())));
    }

    std::unique_ptr<MYSQL, TDeleter> FConnection;
};

} // namespace

std::unique_ptr<TRowSink> OpenMySqlSink(const TConnectionSettings& settings) {
    return std::make_unique<TMySqlSink>(settings);
}
