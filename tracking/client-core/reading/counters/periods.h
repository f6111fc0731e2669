#pragma once

#include <QDate>
#include <QString>

class TOVConnection;
class TOVTrsStringsV2;
class TStringList;

/// The time that a text such as "3 luni în urmă" or "2024" stands for.
struct TPerioada {
    QDate FullYear; ///< 1 January when the text is a year
    QDate Start;    ///< invalid: no limit
    QDate End;
};
TPerioada Perioada(const QString& text, const QDate& today, const TOVTrsStringsV2& texts);

/// The periods that users choose from: up to a year back, then each year that has offers.
TStringList PerioadeOferte(TOVConnection& connection, const TOVTrsStringsV2& texts,
                           bool emptyFirst);
