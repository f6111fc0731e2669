#pragma once

#include <QString>

class TDbConnection;

/// Where the barcodes of a table lie that gets no new ones. Every table costs the server a quarter
/// of a look-up, so those that can't have a code are left out of it.
class TBarcodeRanges {
public:
    TBarcodeRanges(TDbConnection& connection, const QString& table);

    bool MayHave(const QString& code) const;
    bool operator==(const TBarcodeRanges&) const = default;

private:
    struct TRange {
        QString First, Last; ///< empty without any
        bool MayHave(const QString& code, qsizetype prefix) const;
        bool operator==(const TRange&) const = default;
    };

    TRange FPieces; ///< digits
    TRange FGlass;  ///< "T" and digits
    bool FHasOthers = false;
};
