/*
 * GoogleTest finds these functions through the argument's type when it prints a value.
 */
#pragma once

#include <QString>
#include <QVariant>

#include <ostream>

// Lets failed comparisons show texts instead of bytes.
inline void PrintTo(const QString& text, std::ostream* stream) {
    *stream << '"' << text.toStdString() << '"';
}

// Other characters become %XX: a line feed shows as %0A.
inline void PrintTo(const QByteArray& bytes, std::ostream* stream) {
    *stream << '"' << bytes.toPercentEncoding(" :;,=+/()<>[]{}'\"!").toStdString() << '"';
}

inline void PrintTo(const QVariant& value, std::ostream* stream) {
    *stream << value.typeName() << ' ' << value.toString().toStdString();
}
