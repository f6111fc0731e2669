#pragma once

#include <QStringList>
#include <QVariant>

class TDateLoc;

/// Makes the tables that are missing, and brings older ones up to their descriptions. Rows and
/// other columns stay. Several engines may do so at once: they take turns.
void PregatesteTabelele(TDateLoc& db);

/// The version of the program that last upgraded the data, as TZDVersion::ToInteger; 0 for none.
int StoredVersion(TDateLoc& db);

/// A column of a row of SetariDateLoc, also while its settings aren't open; invalid without one.
QVariant StoredMark(TDateLoc& db, const QString& category, const QString& name,
                    const QString& column);
void StoreMark(TDateLoc& db, const QString& category, const QString& name, const QString& column,
               const QVariant& value);

/// Gives MySQL tables the storage engine that the database asks for.
void ActualizeazaMySQLTableEngine(TDateLoc& db, const QStringList& tables);
