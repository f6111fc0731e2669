#pragma once

#include "tracking/schema/upgrade.h"

/// Ten years of a plant that makes 40 windows a day of 20 cut pieces each: 200,000 barcodes a year,
/// in rows made by the server itself.
namespace ten_years {

constexpr int FirstYear = 2017;
constexpr int LastYear = 2026;
constexpr int WindowsPerYear = 10000;
constexpr int PiecesPerWindow = 20;

/// Of a year's piece: two digits of the year and ten of its number.
inline QString CodBare(int year, int piece) {
    return QString("%1%2").arg(year % 100).arg(piece, 10, 10, QChar('0'));
}

/// Adds as many rows as told; `values` are made from n, the row's number from 0.
inline void Insert(TDbConnection& db, const QString& table, int rows, const QString& columns,
                   const QString& values) {
    const QString numbers = db.Dialect() == TDialect::PostgreSql
                                ? "generate_series(0, %1) n"
                                : "(SELECT seq AS n FROM seq_0_to_%1) numbers";
    db.Execute(QString("INSERT INTO %1 (%2) SELECT %3 FROM %4")
                   .arg(table, columns, values, numbers.arg(rows - 1)));
}

inline void Make(TDbConnection& db, const QString& designDatabase) {
    UpgradeTracking(db, designDatabase);
    const TOVTarkonTableNames names(db.Dialect(), designDatabase);
    const auto element = [](int year, const QString& number) {
        return QString("concat('%1', lpad(CAST(floor(%2 / 10) AS CHAR(6)), 6, '0')), %2")
            .arg(year)
            .arg(number);
    };
    for (int year = FirstYear; year <= LastYear; ++year) {
        EnsureTrackingPeriod(db, designDatabase, QDate(year, 6, 1));
        Insert(db, YearlyName(names.Profile, year), WindowsPerYear * PiecesPerWindow,
               "CodBare, IDUnicOferta, CodUnicElement, IDUnicProfil, NrRama",
               QString("concat('%1', lpad(CAST(n AS CHAR(10)), 10, '0')), ").arg(year % 100) +
                   element(year, "floor(n / 20)") + ", n, n % 2");
        Insert(db, YearlyName(names.Ferestre, year), WindowsPerYear,
               "IDUnicOferta, CodUnicElement, CodUnicOferta, Denumire, Text1",
               element(year, "n") + ", floor(n / 10), 'F1', 'Alb'");
        Insert(db, YearlyName(names.Rame, year), 2 * WindowsPerYear,
               "IDUnicOferta, CodUnicElement, NrRama, Denumire",
               element(year, "floor(n / 2)") + ", n % 2, 'Toc'");
    }
    if (db.Dialect() == TDialect::PostgreSql)
        db.Execute("ANALYZE");
}

} // namespace ten_years
