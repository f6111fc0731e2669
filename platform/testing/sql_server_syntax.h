#pragma once

#include <QStringList>

/// What SQL Server wouldn't take of the statements; empty when it takes them all. A parser tells,
/// since no such server runs with the tests.
QString SqlServerSyntaxErrors(const QStringList& statements);
