#include "samples/catalogue/packing/packing.h"

#include "engine/catalogue/columns/columns.h"
#include "foundation/cache/arhiva_ov.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "samples/catalogue/packing/table_text.h"

#include <QBuffer>
#include <QDirIterator>

namespace {

constexpr int ArchiveVersion = 17;

QByteArray PacketOf(const TFieldDefs& columns, const QString& text, const QString& folder) {
    TClientDataSet table;
    table.FieldDefs() = columns;
    table.SetLogChanges(false);
    table.CreateDataSet();
    AppendRowsOfText(table, text, folder);
    return table.SaveToBytes();
}

void PackTables(TArhivaOV& archive, const QDir& folder, const QString& prefix = {}) {
    for (const QFileInfo& file : folder.entryInfoList({"*.table"}, QDir::Files, QDir::Name)) {
        const QString name = prefix + file.completeBaseName() + ".cds";
        const TFieldDefs columns = CatalogueColumns(name);
        if (columns.Count() == 0)
            throw EFormatError(file.filePath() + ": a catalogue has no such table");
        try {
            const QString text = QString::fromUtf8(ReadWholeFile(file.filePath()));
            archive.AddFile(name, PacketOf(columns, text, folder.path()));
        } catch (const EFormatError& error) {
            throw EFormatError(file.filePath() + ":" + error.Message());
        }
    }
}

void PackEmptyTables(TArhivaOV& archive, TTableGroup group, const QString& seriesCode = {}) {
    for (int number = 0; number < TableKindCount; ++number) {
        const auto kind = TTabelBazaDate(number);
        const QString name = TableFileName(kind, seriesCode);
        if (GroupOfTable(kind) == group && archive.IndexOf(name) < 0)
            archive.AddFile(name, PacketOf(CatalogueColumns(kind), {}, {}));
    }
}

void PackFiles(TArhivaOV& archive, const QDir& folder) {
    QStringList files;
    for (QDirIterator all(folder.path(), QDir::Files, QDirIterator::Subdirectories); all.hasNext();)
        files << all.next();
    files.sort();
    for (const QString& file : files)
        archive.AddFile(folder.relativeFilePath(file), ReadWholeFile(file));
}

} // namespace

void PackCatalogue(const QString& folder, const QString& archiveFile) {
    const QDir source(QDir(folder).absolutePath());
    if (!source.exists("general"))
        throw EFileError(source.filePath("general") + ": no such folder");
    TArhivaOV archive(ArchiveVersion);
    PackTables(archive, source.filePath("general"));
    PackEmptyTables(archive, TTableGroup::General);
    const QDir series(source.filePath("series"));
    for (const QString& code : series.entryList(QDir::Dirs | QDir::NoDotAndDotDot, QDir::Name)) {
        PackTables(archive, series.filePath(code), code);
        PackEmptyTables(archive, TTableGroup::Series, code);
    }
    PackTables(archive, source.filePath("changes"));
    PackTables(archive, source.filePath("translation"), "Translation\\");
    PackTables(archive, source.filePath("translation/names"), "Translation\\Date\\");
    PackFiles(archive, source.filePath("files"));

    QBuffer bytes;
    bytes.open(QIODevice::ReadWrite);
    archive.SaveMemoryArchive(&bytes);
    ReplaceFile(archiveFile, bytes.data());
}
