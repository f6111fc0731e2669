#pragma once

#include "foundation/records/order_lists.h"

#include <QDateTime>
#include <QString>

// The tables that exist once for each year, month or number. No table is "the current one": whoever
// works in a period names its table by a date.

QString NumeTabelOferte(const QDateTime& date);  ///< "Oferte_2024"
QString NumeTabelOferte2(const QDateTime& date); ///< their files
QString NumeTabelConsumElement(const QDateTime& date);
QString NumeTabelConsumElementComplet(const QDateTime& date);
QString NumeTabelElemente(const QDateTime& date);
QString NumeTabelComenziEx(const QDateTime& date);
QString NumeTabelComenziEx2(const QDateTime& date);
QString NumeTabelFerOptiAnterior(const QDateTime& date);

QString NumeTabelMiscari(const QDateTime& date); ///< "Miscari_2024_03"
QString NumeTabelOptimizari(const QDateTime& date);
QString NumeTabelActiuni(const QDateTime& date);

QString NumeTabelStocProfile(int nr); ///< "StocProfile01", also for 0 and less
QString NumeTabelSetariBarlux(int nr);

/// The table behind a list; none for tlNu.
QString NumeTabelSursa(const QDateTime& date, TTipListaComanda list);

// From a table to that of its files, and back
QString NumeTabelOferte2DinOferte(const QString& table);
QString NumeTabelOferteDinOferte2(const QString& table);
QString NumeTabelComenziEx2DinComenziEx(const QString& table);

/// The first of January of the year that ends a table's name; raises EConvertError when none does.
QDateTime DataTabelDinNume(const QString& table);
QDateTime FirstDayOfYear(int year);
inline bool DataTabelOferteEcelasi(const QDateTime& a, const QDateTime& b) {
    return a.date().year() == b.date().year();
}
