#pragma once

#include <QDate>
#include <QString>

// Names of tables that exist once for each period or number.

QString YearlyName(const QString& base, int year);           ///< "Oferte_2024"
QString MonthlyName(const QString& base, const QDate& date); ///< "Optimizari_2024_03"
QString WeeklyName(const QString& base, const QDate& date);  ///< "Ferestre2_2024_09", ISO weeks
QString NumberedName(const QString& base, int number);       ///< "StocProfile01"; 1 for 0 and less
