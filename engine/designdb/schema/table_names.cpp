/*
 * Builds the names of the tables that exist once for each year, month or number, and turns such
 * names into related ones or back into a date. The way back works on the text alone: it counts
 * letters of the base name or looks behind the first underscore, so it needs names made by the
 * functions here. Nothing asks the database whether a table exists.
 */
#include "engine/designdb/schema/table_names.h"

#include "foundation/schema/period_names.h"
#include "platform/base/errors.h"

QString NumeTabelOferte(const QDateTime& date) {
    return YearlyName("Oferte", date.date().year());
}

QString NumeTabelOferte2(const QDateTime& date) {
    return YearlyName("Oferte2", date.date().year());
}

QString NumeTabelConsumElement(const QDateTime& date) {
    return YearlyName("ConsumElement", date.date().year());
}

QString NumeTabelConsumElementComplet(const QDateTime& date) {
    return YearlyName("ConsumElementComplet", date.date().year());
}

QString NumeTabelElemente(const QDateTime& date) {
    return YearlyName("Elemente", date.date().year());
}

QString NumeTabelComenziEx(const QDateTime& date) {
    return YearlyName("ComenziEx", date.date().year());
}

QString NumeTabelComenziEx2(const QDateTime& date) {
    return YearlyName("ComenziEx2", date.date().year());
}

QString NumeTabelFerOptiAnterior(const QDateTime& date) {
    return YearlyName("FerOptiAnterior", date.date().year());
}

QString NumeTabelMiscari(const QDateTime& date) {
    return MonthlyName("Miscari", date.date());
}

QString NumeTabelOptimizari(const QDateTime& date) {
    return MonthlyName("Optimizari", date.date());
}

QString NumeTabelActiuni(const QDateTime& date) {
    return MonthlyName("Actiuni", date.date());
}

QString NumeTabelStocProfile(int nr) {
    return NumberedName("StocProfile", nr);
}

QString NumeTabelSetariBarlux(int nr) {
    return NumberedName("SetariBarlux", nr);
}

// The orders have one table for all periods, so the date doesn't matter for tlComenzi.
QString NumeTabelSursa(const QDateTime& date, TTipListaComanda list) {
    switch (list) {
    case tlOferte:
        return NumeTabelOferte(date);
    case tlComenzi:
        return "Comenzi";
    case tlComenziEx:
        return NumeTabelComenziEx(date);
    case tlNu:
        break;
    }
    return {};
}

// "Oferte" has 6 letters, so the 2 goes in behind them: "Oferte_2024" becomes "Oferte2_2024". The
// next function leaves out that seventh character again.
QString NumeTabelOferte2DinOferte(const QString& table) {
    return table.left(6) + '2' + table.mid(6);
}

QString NumeTabelOferteDinOferte2(const QString& table) {
    return table.left(6) + table.mid(7);
}

QString NumeTabelComenziEx2DinComenziEx(const QString& table) {
    // The same behind the 9 letters of "ComenziEx".
    return table.left(9) + '2' + table.mid(9);
}

QDateTime DataTabelDinNume(const QString& table) {
    // Takes everything behind the first underscore. "Oferte_2024" gives 2024, but
    // "Miscari_2024_03" gives "2024_03", which is no number and so becomes 0 and is refused, as is
    // "Oferte_Temp".
    const int year = table.section('_', 1).toInt();
    if (year < 1 || year > 9999)
        throw EConvertError(QString("\"%1\" is not the table of a year").arg(table));
    return FirstDayOfYear(year);
}

QDateTime FirstDayOfYear(int year) {
    return QDate(year, 1, 1).startOfDay();
}
