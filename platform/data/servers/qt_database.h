#pragma once

#include "platform/data/connection.h"

#include <QSqlDatabase>

/// A connection that one of Qt's drivers holds open. The native client library works on its handle.
class TQtDatabase {
public:
    /// Raises EDatabaseError when the server can't be reached or refuses.
    TQtDatabase(const char* driver, const TConnectionSettings& settings, const QString& options);
    ~TQtDatabase();
    TQtDatabase(const TQtDatabase&) = delete;
    TQtDatabase& operator=(const TQtDatabase&) = delete;

    const QSqlDatabase& Database() const { return FDatabase; }
    /// The client library's own handle, such as a PGconn.
    template <class T>
    T* Handle() const {
        return static_cast<T*>(NativeHandle());
    }

private:
    void* NativeHandle() const;
    void Remove();

    QSqlDatabase FDatabase;
};
