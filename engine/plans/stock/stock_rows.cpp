/*
 * Finds the plan that cut one of a set of offcuts, and keeps the stock rows in step with plans.
 * PlanThatCuts walks the monthly tables from the newest; for each plan ReadPlan unpacks the
 * content and parses it if need be, Cuts judges it, and the first verdict ends the search. The
 * remaining functions give the key for a profile's rows, take a piece out of a row and lock
 * labels.
 */
#include "engine/plans/stock/stock_rows.h"

#include "engine/plans/saved_bar_plan.h"
#include "foundation/files/zip.h"
#include "platform/data/row_reader.h"

#include <QRegularExpression>

namespace {

// A label number is enough by itself, while a row number counts only together with its stock: row
// 12 of stock 0 is row 12 of stock 1. Numbers of 0 are skipped, or two offcuts without a label
// would look alike.
bool IsAmong(const QList<TOffcut>& offcuts, const TOffcut& named) {
    return std::ranges::any_of(offcuts, [&](const TOffcut& offcut) {
        return (named.IDRest > 0 && named.IDRest == offcut.IDRest) ||
               (named.ID_InStoc > 0 && named.ID_InStoc == offcut.ID_InStoc &&
                std::max(named.NrStoc, 1) == std::max(offcut.NrStoc, 1));
    });
}

/// Mostly empty for one that names none of the offcuts: a large plan takes much longer to read than
/// to look through.
TArrayOfTListaProfile ReadPlan(const QByteArray& archive, const QList<TOffcut>& offcuts) {
    const QByteArray content = DezarhiveazaStreamZip(archive);
    const auto isIn = [&](qint64 number) {
        // The quotes keep 12 from being found inside "512". A hit may still belong to another
        // attribute; Cuts settles that after parsing.
        return number > 0 && content.contains('"' + QByteArray::number(number) + '"');
    };
    const bool mayNameOne = std::ranges::any_of(offcuts, [&](const TOffcut& offcut) {
        return isIn(offcut.IDRest) || isIn(offcut.ID_InStoc);
    });
    return mayNameOne ? CitesteOptimizareProfile(content) : TArrayOfTListaProfile();
}

/// Whether the plan cuts one of the offcuts; nothing when it has to do with none.
std::optional<bool> Cuts(const TArrayOfTListaProfile& plan, const QList<TOffcut>& offcuts) {
    std::optional<bool> cuts;
    for (const TListaProfile& profile : plan) {
        for (const TOptimizat& bar : profile.Opti) {
            // One cut outweighs whatever the plan left, so true returns at once, while false has
            // to wait for the remaining bars.
            if (IsAmong(offcuts, {bar.IDRestIntrat, profile.NrStoc, bar.ID_InStoc}))
                return true;
            if (IsAmong(offcuts, {bar.IDRestRezultat, profile.NrStoc, bar.ID_InStocRestRezultat}) ||
                IsAmong(offcuts, {bar.IDRest2Rezultat, profile.NrStoc, bar.ID_InStocRest2Rezultat}))
                cuts = false;
        }
    }
    return cuts;
}

} // namespace

QVariantList StockKeyOf(const TListaProfile& profile) {
    // A null string could be bound as SQL NULL, which equals nothing, not even the '' that
    // COALESCE gives.
    const auto text = [](const QString& value) { return value.isNull() ? QString("") : value; };
    return {profile.Cod, text(profile.CuloareCompleta()), text(profile.SufixCod)};
}

std::optional<QString> PlanThatCuts(TDbConnection& designDatabase, const QList<TOffcut>& offcuts,
                                    QSet<QString>* read) {
    static const QRegularExpression form("^Optimizari_(\\d{4})_(\\d{2})$",
                                         QRegularExpression::CaseInsensitiveOption);
    std::map<QString, QString, std::greater<>> months; // how labels begin, and the table
    for (const QString& table :
         offcuts.isEmpty() ? QStringList() : designDatabase.TableNames({}, true)) {
        if (const auto parts = form.match(table); parts.hasMatch())
            months["O" + parts.captured(1) + parts.captured(2)] = table;
    }
    // Counted before the loop, since `read` grows inside it.
    qsizetype known = read ? read->size() : 0;
    for (const auto& [label, table] : months) {
        TRowReader plans(designDatabase, "SELECT NrOpti FROM " + table + " ORDER BY NrOpti DESC");
        while (plans.Next()) {
            const QVariant number = plans.Row().Value(0);
            const QString plan = label + number.toString();
            if (read && read->contains(plan)) {
                // With the last known label met, the rest is older than where the earlier search
                // ended. Plans stored since then among the known ones have been read on the way.
                if (--known == 0)
                    return {};
                continue;
            }
            if (read)
                read->insert(plan);
            const QVariant archive = designDatabase.QueryValue(
                "SELECT Opti FROM " + table + " WHERE NrOpti=:1", {number});
            try {
                // A verdict of false ends the search too: plans older than the one that left the
                // offcut can't have cut it.
                if (const auto cuts = Cuts(ReadPlan(archive.toByteArray(), offcuts), offcuts))
                    return *cuts ? std::optional(plan) : std::nullopt;
            } catch (const Exception& error) {
                throw Exception(QString("%1: %2").arg(plan, error.Message()));
            }
        }
    }
    return {};
}

void TakeOnePiece(TDbConnection& designDatabase, const QString& stockTable, const QVariant& id) {
    // The number of rows changed tells the cases apart: 3 pieces become 2, but a row with 1 isn't
    // matched and is deleted instead.
    if (designDatabase.Execute("UPDATE " + stockTable +
                                   " SET NrBucati=NrBucati-1,RestFolosit='',"
                                   "FolositInCicluProd=NULL WHERE ID=:1 AND NrBucati>1",
                               {id}) == 0)
        designDatabase.Execute("DELETE FROM " + stockTable + " WHERE ID=:1", {id});
}

int LockLabels(TDbConnection& designDatabase, const std::set<qint64>& labels) {
    std::vector<QVariantList> rows;
    for (const qint64 label : labels)
        rows.push_back({label});
    // Setting Cod to itself changes no data but locks the row. The set yields labels in ascending
    // order, so callers with labels in common ask for them in the same order.
    return designDatabase.ExecuteMany("UPDATE ResturiOpti SET Cod=Cod WHERE IDRest=:1", rows);
}
