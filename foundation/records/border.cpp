/*
 * Reads and writes four margins as text, in the order left, right, top, bottom in both directions.
 */
#include "foundation/records/border.h"

#include <QStringList>

TOVBorder::TOVBorder(const QString& text) {
    // Empty parts are kept, so two blanks in a row shift the rest: "10  5" gives Left 10, Right 0
    // and Top 5.
    const QStringList parts = text.split(' ');
    Left = parts.value(0).toInt();
    Right = parts.value(1).toInt();
    Top = parts.value(2).toInt();
    Bottom = parts.value(3).toInt();
}

QString TOVBorder::AsString() const {
    return QString("%1 %2 %3 %4").arg(Left).arg(Right).arg(Top).arg(Bottom);
}
