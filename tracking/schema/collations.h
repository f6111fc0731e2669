#pragma once

#include "platform/data/connection.h"

/// This year's tables, each with the one that it follows; both behind their database's name.
using TTablesAndModels = QList<std::pair<QString, QString>>;

/// Gives the texts of a year's tables the collations that the same columns had last year, and
/// changes nothing else: the design program makes tables, too, for which newer versions of MariaDB
/// choose other ones, and then refuse a UNION of both years. As the tables of one year are joined,
/// all are changed or none: when one is in use or refused, they stay for the next program.
///
/// Only for MySQL's dialect. Programs that do it at once wait for each other by the lock.
void KeepLastYearsCollations(TDbConnection& connection, const TTablesAndModels& tables,
                             const QString& lockName);
