#pragma once

#include "platform/data/rows/row_layout.h"

#include <QDateTime>
#include <QVariant>

// Values of columns as they are stored, and as C++ knows them. Stored ones look as in packets:
// little-endian numbers, days counted from the year 1, texts in UTF-16 or the code page.

/// Bytes of a value of this kind; 0 when they vary.
int StoredWidth(TFieldKind kind, int size);

// Reading. Null reads as an empty text, 0 or an invalid date. A text that is asked for a number and
// isn't one raises EConvertError.
qint64 ValueToInt64(const TColumn& column, QByteArrayView value);
double ValueToFloat(const TColumn& column, QByteArrayView value);
QDateTime ValueToDateTime(const TColumn& column, QByteArrayView value);
QString ValueToString(const TColumn& column, QByteArrayView value);
QVariant ValueToVariant(const TColumn& column, QByteArrayView value);

// Conversions between C++ values as users mean them; what makes no sense raises EConvertError.
// Texts may be written as the user's country does. Real numbers become whole ones by rounding
// halves to the even neighbour.
qint64 VariantToInt64(const QVariant& value);
double VariantToFloat(const QVariant& value);
bool VariantToBoolean(const QVariant& value);
QDateTime VariantToDateTime(const QVariant& value);
QString VariantToText(const QVariant& value);

// Days since 1899-12-30, with the time as their fraction: how files and peers count dates.
double DayNumber(const QDateTime& time);
QDateTime DayNumberToDateTime(double days);

/// Milliseconds since the day before the year 1: how packets count.
double PacketTime(const QDateTime& time);
double PacketTime(qint64 julianDay, int milliseconds);
constexpr double DayLength = 86400000;

/// A text in the column's code, whole.
QByteArray StoreText(const TColumn& column, QStringView text);
/// A decimal number, rounded to the column's digits after the point; null when it is too large.
QByteArray StoreDecimal(const TColumn& column, const QVariant& number);
QByteArray StoreTimeStamp(const QDateTime& time);
