#pragma once

#include "platform/data/connection.h"

#include <QDate>
#include <QList>
#include <QVariant>

// Pieces of SQL statements. Values that come from outside are bound as parameters, never written
// into a statement with these.

/// The two expressions joined as text.
QString ConcatSQL(const QString& a, const QString& b, TDialect dialect);

/// ":4,:5,:6" for 3 places from 4 on.
QString ListaParametriNumerotati(int count, int first = 1);

/// "Cod IN (1,2,3)"; a condition that no row meets for an empty list.
QString ConditieINIntregi(const QString& field, const QList<qint64>& values);

/// A statement that begins with "SELECT ", limited to so many rows; as it is for less than 1.
QString PrimeleRanduriSQL(const QString& select, int count, TDialect dialect);

/// "(a) AND (b)", or the one that isn't empty.
QString CombinaConditiiAND(const QString& a, const QString& b);
void AdaugaConditieAND(QString& filter, const QString& condition);

/// A value as it stands in a dataset's filter text: in single quotes, with each quote doubled.
QString TextPentruFiltru(const QString& value);

/// A text as a part of a pattern for `LIKE :1 ESCAPE '!'`, where each of its characters stands for
/// itself.
QString TextPentruLike(const QString& text);

// Dates as SQL texts. Years up to 1900 stand for no date.
QString DataSQL(const QDate& date); ///< "'2024-03-01'" or "NULL"
QString DataOraSQL(const QDateTime& dateTime,
                   bool quoted = true); ///< "'2024-03-01 07:30:00'" or "NULL"
/// Reads "yyyy-mm-dd hh:nn:ss", also in quotes; null for "NULL". Raises EConvertError.
QVariant DataOraDinTextSQL(const QString& text);
/// Reads "yyyy-mm-dd"; raises EConvertError.
QDate DataDinTextSQL(const QString& text);
