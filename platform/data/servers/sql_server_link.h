#pragma once

#include "platform/data/connection.h"

class QSqlError;

/// What the ODBC driver of SQL Server opens.
QString SqlServerConnectionString(const TConnectionSettings& settings);
EDatabaseError SqlServerError(const QSqlError& error);
