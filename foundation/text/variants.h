#pragma once

#include <QString>
#include <QVariant>

// A value of any kind as a certain one. "Empty" and "Null" give the empty text, 0 or false; a text
// that isn't of the wanted kind raises EConvertError.

QString VariantInText(const QVariant& value);
int VariantInInteger(const QVariant& value);
double VariantInDouble(const QVariant& value);
bool VariantInBoolean(const QVariant& value);

/// A value as files keep it: its text and one of the words "bool", "int", "float", "datetime",
/// "string" and "null".
struct TTypedText {
    QString Text;
    QString Type;
};

/// With nullAsString, "Empty" and "Null" are written as an empty text.
TTypedText VariantInTextCuTip(const QVariant& value, bool nullAsString);

/// With unknownAsNull, another word than those gives "Null" instead of a text.
QVariant VariantDinTextCuTip(const TTypedText& text, bool unknownAsNull);
