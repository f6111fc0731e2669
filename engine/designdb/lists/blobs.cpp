/*
 * Fetches files and documents kept in single rows. Most functions only name a table and a key
 * column and pass through `ReadBlob` and `ReadBlobs` to `OpenColumns`, which builds the SELECT.
 * The offers' reader and the filters' reader call `OpenColumns` themselves: the first because a
 * file may still lie on a disk, the second because it mixes bytes and text. At the end stand a
 * writer of bytes as SQL literals and a maker of an empty e-mail table.
 */
#include "engine/designdb/lists/blobs.h"

#include "engine/designdb/database.h"
#include "engine/designdb/schema/table_names.h"
#include "foundation/text/ciphers.h"
#include "platform/base/files.h"

#include <QFileInfo>

namespace {

// Names can't be parameters, so they are joined into the text, while the key's value goes as `:1`.
// The loop drops what `CheckedName` answers: it is there for the check alone.
bool OpenColumns(TQuery& query, const QString& table, const TColumnValue& key,
                 const QStringList& columns) {
    std::ranges::for_each(columns, CheckedName);
    return OpenQuery(query,
                     "SELECT " + columns.join(", ") + " FROM " + CheckedName(table) + " WHERE " +
                         key.Column + "=:1",
                     {key.Value});
}

} // namespace

std::optional<QByteArrayList> ReadBlobs(TDateLoc& db, const QString& table, const TColumnValue& key,
                                        const QString& columns) {
    TQuery row(db.ucDL);
    // "A;B" gives two blobs, in that order. Asking anew for a missing table finds one that was
    // made since the list of tables was read.
    if (!db.TableExistsNow(table) || !OpenColumns(row, table, key, columns.split(';')))
        return {};
    QByteArrayList blobs;
    for (int field = 0; field < row.FieldCount(); ++field)
        blobs.append(row.Field(field).AsBytes());
    return blobs;
}

TBlob ReadBlob(TDateLoc& db, const QString& table, const TColumnValue& key, const QString& column) {
    const auto blobs = ReadBlobs(db, table, key, column);
    // `front` always exists here, because `split` gives at least one name even for a text without
    // ";".
    return blobs ? TBlob(blobs->front()) : std::nullopt;
}

TBlob SalveazaInStreamCampDinComanda(TDateLoc& db, int codUnic, const QString& column) {
    return ReadBlob(db, "Comenzi", {"CodUnic", codUnic}, column);
}

TBlob SalveazaInStreamCampDinComandaEx2(TDateLoc& db, const QString& filesTable, int codUnic,
                                        const QString& column) {
    return ReadBlob(db, filesTable, {"CodUnic", codUnic}, column);
}

TBlob SalveazaInStreamCampDinOferte2(TDateLoc& db, const QString& filesTable,
                                     const QString& idUnicOferta, const QString& column) {
    if (!db.TableExistsNow(filesTable))
        return {};
    const TColumnValue key{"IDUnicOferta", idUnicOferta};
    const QString offers = NumeTabelOferteDinOferte2(filesTable);
    TQuery row(db.ucDL);
    if (!OpenColumns(row, filesTable, key, {column, "CaleFisier"})) {
        // The offer exists but has no row for its files yet. One is made, and the answer is empty
        // bytes, which callers can tell from the "nothing" of an unknown offer.
        if (!RowExists(db.ucDL, offers, key))
            return {};
        TTableRows(db, filesTable).Insert({key}).Run(db.ucDL);
        return QByteArray();
    }

    const QByteArray stored = row.Field(0).AsBytes();
    const QString path = row.Field(1).AsString();
    // Only `Fisier` can lie on a disk; other columns are answered as stored.
    if (!TSameName()(column, "Fisier") || !HoldsPath(path))
        return stored;
    if (QFileInfo(path).isFile())
        return ReadWholeFile(path);
    // With the bytes in the database and the path out of reach, "?" replaces the path in both
    // tables, so later reads skip the disk.
    if (!stored.isEmpty()) // else the path is all there is, and another computer may reach it
        for (const QString& table : {filesTable, offers})
            TTableRows(db, table).Update({{"CaleFisier", "?"}}, key).Run(db.ucDL);
    return stored;
}

// The month chooses the table, so an ID is looked for in that month only.
TBlob SalveazaInStreamCampDinMiscari(TDateLoc& db, const QDateTime& month, const QString& id) {
    return ReadBlob(db, NumeTabelMiscari(month), {"ID", id}, "Tabel");
}

TBlob SalveazaInStreamCampDinLogo(TDateLoc& db, int nrUnic, const QString& column) {
    return ReadBlob(db, "Logo", {"NrUnic", nrUnic}, column);
}

TBlob SalveazaInStreamCampDinUserSettings(TDateLoc& db, const QString& user,
                                          const QString& column) {
    return ReadBlob(db, "UserSettings", {"UserName", user}, column);
}

TBlob SalveazaInStreamCampDinUsersList(TDateLoc& db, const QString& user, const QString& column) {
    return ReadBlob(db, "UsersList", {"UserName", user}, column);
}

std::optional<TFiltreUtilizator> SalveazaInStreamFiltreDinUsersList(TDateLoc& db) {
    TQuery row(db.ucDL);
    if (!OpenColumns(row, "UsersList", {"UserName", db.UserName()},
                     {"cdsFiltreOferte", "FiltruObligOferte", "cdsFiltreComenzi",
                      "FiltruObligComenzi", "cdsFiltreComenziEx", "FiltruObligComenziEx"}))
        return {};
    // A list's two columns are neighbours in the SELECT, so its pair starts at 0, 2 or 4. A new
    // column must keep that order.
    const auto at = [&](int field) {
        return TFiltreLista{row.Field(field).AsBytes(), row.Field(field + 1).AsString()};
    };
    return TFiltreUtilizator{at(0), at(2), at(4)};
}

// The bytes 1 and 16 become `E'\\x0110'`, `x'0110'` or `0x0110`. The doubled backslash is read as
// one inside `E''`. MySQL has no bare `0x`, hence `''` for no bytes.
QString PregatesteStreamPentruSalvareInSQL(const QByteArray& bytes, TDialect dialect) {
    const QString digits = BytesInHex(bytes);
    if (dialect == TDialect::PostgreSql)
        return "E'\\\\x" + digits + '\'';
    if (dialect == TDialect::Sqlite)
        return "x'" + digits + '\'';
    return dialect == TDialect::MySql && bytes.isEmpty() ? "''" : "0x" + digits;
}

std::unique_ptr<TZDClientDataSet> CreazaCDS_RaspunsEMail() {
    using enum TFieldKind;
    auto table = std::make_unique<TZDClientDataSet>();
    table->FieldDefs() = {{"email", WideString, 100},
                          {"DataEmitere", DateTime},
                          {"TitulMesaj", WideMemo},
                          {"CorpMesaj", WideMemo},
                          {"FisiereAtasate", WideMemo}};
    table->CreateDataSet();
    return table;
}
