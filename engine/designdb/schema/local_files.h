#pragma once

#include <QDateTime>

class TDateLoc;

// Older installations kept each table in a file of their local data folder, such as
// "Oferte_2012.cds".

/// Makes the tables of the periods that have a file.
void CreeazaTabeleDinFisiereLocale(TDateLoc& db, const QDateTime& now);

/// Copies the rows of a list's file into its table and that of its order files, all or none, and
/// then deletes the file. An error is shown, and the file stays.
void UmpleSQLDinCDS(TDateLoc& db, const QString& table, const QString& filesTable);
