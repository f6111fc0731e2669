#pragma once

#include <QList>
#include <QString>

class TDbConnection;

/// Asks the indexes of all years' barcodes in one statement. It remembers nothing of what they
/// hold, and leaves every comparison to the server: other programs write into any year at any time.
class TBarcodeSearch {
public:
    TBarcodeSearch() = default; ///< in no year
    /// The table is named without a year; the years come newest first.
    TBarcodeSearch(TDbConnection& connection, const QString& table, const QList<int>& years);

    /// All years that have one of the codes, newest first, and rarely others besides. The codes are
    /// one, or one and its beginning.
    QList<int> YearsOf(TDbConnection& connection, QStringList codes) const;

    const QString& SQL() const { return FFindOne; } ///< that looks for one code

    bool operator==(const TBarcodeSearch&) const = default;

private:
    QList<int> FYears;
    QString FFindOne, FFindEither; ///< their rows are years
    int FLongest = 0;              ///< characters that MariaDB's columns hold; it's slow with more
};
