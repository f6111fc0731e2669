/*
 * Moves what older installations kept in .cds files into the database. One entry walks back
 * through the periods and makes the tables that have a file; the other copies a single file into a
 * list's table and that of its order files. For lists of a year the two meet, because a newly made
 * list is filled from its file at once. A copied file is deleted, so one that is still there holds
 * rows not yet taken over.
 */
#include "engine/designdb/schema/local_files.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/statements.h"
#include "foundation/data/field_values.h"
#include "foundation/design-tables/tables.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"

#include <QFileInfo>

namespace {

// A batch is written at 5000 rows or once its blobs pass 10 MiB (10 * 1024 * 1024 bytes),
// whichever comes first.
constexpr int BatchRows = 5000;
constexpr qsizetype BatchBytes = 10485760;

QString LocalFileOf(TDateLoc& db, const QString& table) {
    return PathBelowFolder(db.FOVEng.VarOV().Path.sDateLocalePath, table + ".cds");
}

bool HasLocalFile(TDateLoc& db, const QString& table) {
    return QFileInfo(LocalFileOf(db, table)).isFile();
}

/// Back from now, until a whole year has none.
void CreateMonthsWithFiles(TDateLoc& db, const TTableDef& table,
                           QString (*nameOf)(const QDateTime&), QDateTime month) {
    // A month with a file sets the count back to 0, so gaps of up to 11 months are crossed. From
    // March 2024 to a file of May 2023, ten months are missed and the search goes on.
    for (int missing = 0; missing < 12; month = month.addMonths(-1)) {
        missing = HasLocalFile(db, nameOf(month)) ? 0 : missing + 1;
        if (missing == 0)
            CreateTableIfMissing(db, table.Named(nameOf(month)));
    }
}

QVariant ValueFromFile(const TDataSet& file, const TFieldDef& column) {
    const auto is = [&](const char* name) { return TSameName()(column.Name, name); };
    // Where CaleFisier names a file on disk, its contents are stored; otherwise the column is read
    // like others.
    if (const QString path = is("Fisier") ? CitesteCampString(file, "CaleFisier") : QString();
        QFileInfo(path).isFile())
        return ReadWholeFile(path);
    if (is("CreatIn"))
        return CitesteCampString(file, "IDUnicOferta").left(8).toInt();
    if (is("IncheiereExec"))
        return CitesteCampVariant(file, "DataIncheiereExec").toDateTime().toString("yyyyMM");
    const QVariant value = CitesteCampVariant(file, column.Name);
    // A null text is stored as an empty one and a null CodUnic as 0; other nulls stay null.
    if (value.isNull() && IsTextKind(column.Kind))
        return QString("");
    return value.isNull() && is("CodUnic") ? 0 : value;
}

void CopyRowsOfFile(TDateLoc& db, TDataSet& file, const QString& table) {
    const TFieldDefs columns = db.ucDL.Columns(table);
    const TTableRows target(db.Dialect(), table, columns);
    std::vector<TRowValues> batch;
    qsizetype bytes = 0;
    for (file.First(); !file.Eof(); file.Next()) {
        TRowValues& row = batch.emplace_back();
        for (const TFieldDef& column : columns) {
            row.append({column.Name, ValueFromFile(file, column)});
            if (column.Kind == TFieldKind::Blob)
                bytes += row.back().Value.toByteArray().size();
        }
        // Tested after the row was added, so a batch can pass the byte limit by the blobs of one
        // row.
        if (batch.size() >= BatchRows || bytes > BatchBytes) {
            target.InsertAll(db.ucDL, std::exchange(batch, {}));
            bytes = 0;
        }
    }
    target.InsertAll(db.ucDL, batch);
}

} // namespace

void CreeazaTabeleDinFisiereLocale(TDateLoc& db, const QDateTime& now) {
    // Unlike the months, the years end at the first one without a file. The file is looked for
    // before the tables are made, since making them may copy and delete it.
    for (QDateTime year = now; HasLocalFile(db, NumeTabelOferte(year)); year = year.addYears(-1))
        SeteazaTabelOferte(db, year, true);
    for (QDateTime year = now; HasLocalFile(db, NumeTabelComenziEx(year)); year = year.addYears(-1))
        SeteazaTabelComenziEx(db, year, true);
    for (int nr = 1; nr <= 10; ++nr) {
        if (HasLocalFile(db, NumeTabelStocProfile(nr)))
            CreateTableIfMissing(db, TabelStocProfile().Named(NumeTabelStocProfile(nr)));
        if (HasLocalFile(db, NumeTabelSetariBarlux(nr)))
            CreateTableIfMissing(db, TabelSetariBarlux().Named(NumeTabelSetariBarlux(nr)));
    }
    CreateMonthsWithFiles(db, TabelMiscari(), NumeTabelMiscari, now);
    CreateMonthsWithFiles(db, TabelOptimizari(), NumeTabelOptimizari, now);
}

void UmpleSQLDinCDS(TDateLoc& db, const QString& table, const QString& filesTable) {
    if (db.FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf || !HasLocalFile(db, table))
        return;
    const QString fileName = LocalFileOf(db, table);
    db.FOVEng.AfiseazaMesajStare(table + " -> " + ProviderName(db.Dialect()));
    try {
        TClientDataSet file;
        file.LoadFromFile(fileName);
        TTransaction transaction(db.ucDL);
        CopyRowsOfFile(db, file, table);
        CopyRowsOfFile(db, file, filesTable);
        transaction.Commit();
        // Must come after the commit: until then the rows exist for good only in the file.
        QFile::remove(fileName);
    } catch (const Exception& error) {
        db.FOVEng.ShowMessage(error.Message() + "\r\n\r\n" + fileName);
    }
}
