#pragma once

#include "platform/data/field_defs.h"

#include <QByteArrayView>
#include <QVariant>

class TRowBuilder;

// Values on their way to and from the servers.

/// Makes it a text of at most `size` characters; a memo for 0.
void MakeText(TFieldDef& field, int size);
/// Makes it a decimal number of so many digits; a real one when their number isn't fixed.
void MakeDecimal(TFieldDef& field, int digits, int decimals);

/// Puts a value that a server wrote as text (UTF-8) or as bytes into a column of any kind.
void ReadServerText(TRowBuilder& row, int field, QByteArrayView text);

QVariant NullOf(TFieldKind kind);        ///< tells the servers its type
bool IsNullValue(const QVariant& value); ///< also an invalid date or time
bool IsWholeNumber(const QVariant& value);
/// A text, date or number as every server reads it.
QByteArray ServerText(const QVariant& value);
