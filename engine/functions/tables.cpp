/*
 * Helpers that copy tables, guard their keys, find rows and change a table without disturbing what
 * is attached to it. The searches give their result through the table itself, which is left
 * standing on the row that was found. RepeatsKey walks a clone, so the table that it checks keeps
 * its place.
 */
#include "engine/functions/tables.h"

#include "engine/core/engine_base.h"
#include "engine/records/order_data.h"
#include "foundation/data/copying.h"
#include "foundation/data/editing.h"
#include "foundation/translation/messages.h"

#include <set>

namespace {

/// A unique index guards only later changes, and lets empty keys pass.
bool RepeatsKey(TClientDataSet& table, const QString& fieldNames) {
    TClientDataSet rows;
    rows.CloneCursor(table, true);
    std::set<QStringList> keys;
    const QStringList names = fieldNames.split(';', Qt::SkipEmptyParts);
    return GoToFirstRow(rows, [&] {
        QStringList key;
        for (const QString& name : names)
            key.append(TCurrentRow(rows).Text(name.trimmed()));
        // Keys are compared as lists, so "1", "23" and "12", "3" remain different although both
        // join to "123". The joined text only shows whether all fields are empty, and such rows
        // don't count as repeats.
        return !key.join(QString()).isEmpty() && !keys.insert(key).second;
    });
}

} // namespace

void CopiazaCDSIdentic(TClientDataSet& source, TClientDataSet& target) {
    source.Open();
    CopiazaStructuraSiDateCDS(target, source);
    // Merging the log makes the copied rows the table's original data, not pending changes.
    target.MergeChangeLog();
}

void CopiazaDinCDS(TDataSet& source, TClientDataSet& target, const QString& uniqueField) {
    source.Open();
    target.Open();
    // The field belongs to the source, so its value follows the row as the loop moves on.
    const TField* unique = uniqueField.isEmpty() ? nullptr : &source.FieldByName(uniqueField);
    for (source.First(); !source.Eof(); source.Next()) {
        // Rows copied earlier in this loop are found too, so of several source rows with the same
        // value only the first is added.
        if (!unique || !target.Locate(uniqueField, unique->Value()))
            AdaugaInregistrareCopie(source, target);
    }
    target.MergeChangeLog();
}

void SeteazaIndexUnicCDS(const TOVEngineBase& engine, TClientDataSet& table,
                         const QString& fieldNames, const QString& tableName) {
    // The index is added only when no key repeats; otherwise the table stays without it and the
    // user is told which fields clash.
    if (!RepeatsKey(table, fieldNames))
        return table.AddIndex("IndexPrimar", fieldNames, {}, true);
    engine.ShowMessage((tableName.isEmpty() ? table.Name() : tableName) + "\r\n" +
                       FormatText(engine.RS().rsArticolDubluCampuri, {fieldNames}));
}

bool LocateGalerix(TDataSet& dealers, const TDateOferta& offer, const TDateCreare& creation) {
    const auto locateGiven = [&](const QString& column, const QString& value) {
        return !value.isEmpty() && dealers.Locate(column, value);
    };
    // The first match wins and leaves the table on its row, so the offer's own key goes before its
    // CodPunctOfertare, and the creation's key comes last.
    return locateGiven("NrCheie", offer.NrCheieOfertare) ||
           locateGiven("CodPunctOfertare", offer.CodPunctOfertare) ||
           dealers.Locate("NrCheie", creation.NrCheie);
}

double DeterminaPSIg(const TDataSet& glassUnits, const QString& material) {
    return TCurrentRow(glassUnits)
        .Real(material == u"Aluminiu" ? "TransmitantaLiniaraAl" : "TransmitantaLiniara");
}

bool GoToFirstRow(TDataSet& table, const std::function<bool()>& holds) {
    // When no row fits, the table is left at its end.
    for (table.First(); !table.Eof(); table.Next()) {
        if (holds())
            return true;
    }
    return false;
}

void ChangeQuietly(TDataSet& list, const std::function<void()>& change) {
    const TControlsDisabler quiet(list);
    const TDataSet::TEvent afterScroll = std::exchange(list.AfterScroll, {});
    std::exception_ptr failure;
    try {
        change();
    } catch (...) {
        // The exception is held back until the handler is in place again and has run once for the
        // final row, and only then passed on.
        failure = std::current_exception();
    }
    list.AfterScroll = afterScroll;
    if (afterScroll)
        afterScroll(list);
    if (failure)
        std::rethrow_exception(failure);
}
