/*
 * Reads the ends of a table's digit codes and glass codes in one statement, and whether other
 * codes exist. MayHave then answers from memory, and says yes wherever the order of texts could
 * differ between here and the server.
 */
#include "tracking/client-core/reading/found/barcode_ranges.h"

#include "platform/data/row_reader.h"

namespace {

// An empty text is no number, so a lone "T" counts as possible.
bool IsNumber(QStringView text) {
    return !text.isEmpty() && std::all_of(text.begin(), text.end(), [](QChar character) {
        return character >= '0' && character <= '9';
    });
}

} // namespace

TBarcodeRanges::TBarcodeRanges(TDbConnection& connection, const QString& table) {
    // Compared as text, twenty nines come behind every shorter row of digits.
    const QString nines(20, '9');
    const auto find = [&](const char* end, const QString& condition) {
        return QString("(SELECT %1(CodBare) FROM %2 WHERE CodBare %3)").arg(end, table, condition);
    };
    const QString pieces = "BETWEEN '0' AND '" + nines + "'";
    const QString glass = "BETWEEN 'T0' AND 'T" + nines + "'";
    const QStringList ends{find("MIN", pieces),
                           find("MAX", pieces),
                           find("MIN", glass),
                           find("MAX", glass),
                           find("MIN", "> '" + nines + "' AND CodBare < 'T0'"),
                           find("MIN", "> 'T" + nines + "'")};
    TRowReader rows(connection, "SELECT " + ends.join(','));
    rows.Next();
    const TRowView row = rows.Row();
    FPieces = {row.AsString(0), row.AsString(1)};
    FGlass = {row.AsString(2), row.AsString(3)};
    FHasOthers = !row.IsNull(4) || !row.IsNull(5);
}

/// Only digits have the same order here as on every server.
bool TBarcodeRanges::TRange::MayHave(const QString& code, qsizetype prefix) const {
    if (First.isEmpty())
        return false;
    // An end such as "12-3" can't be compared here, so it rules nothing out. With digit ends "100"
    // and "250", the code "30" is ruled out, because as text it comes after "250".
    const auto isAlike = [&](const QString& end) {
        return end.startsWith(code.first(prefix)) && IsNumber(end.sliced(prefix));
    };
    return (First <= code || !isAlike(First)) && (code <= Last || !isAlike(Last));
}

bool TBarcodeRanges::MayHave(const QString& code) const {
    if (IsNumber(code))
        return FPieces.MayHave(code, 0);
    if (code.startsWith('T'))
        return !IsNumber(code.sliced(1)) || FGlass.MayHave(code, 1);
    const bool beginsWithLetter = !code.isEmpty() && code[0] >= 'A' && code[0] <= 'Z';
    return !beginsWithLetter || FHasOthers;
}
