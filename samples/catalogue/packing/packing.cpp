/*
 * Turns a folder of text tables and plain files into one archive. Each table's text becomes rows
 * of a dataset with the columns that its name calls for, and the saved dataset goes into the
 * archive under that name. Tables without a text file are then filled in without rows, and the
 * plain files follow. The archive is built in memory and written last, so a refusal on the way
 * leaves an existing archive file as it was.
 */
#include "samples/catalogue/packing/packing.h"

#include "engine/catalogue/columns/columns.h"
#include "foundation/cache/arhiva_ov.h"
#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "samples/catalogue/packing/table_text.h"

#include <QBuffer>
#include <QDirIterator>

namespace {

constexpr int ArchiveVersion = 17;

// Decoding puts U+FFFD where bytes aren't UTF-8, so the first one marks the mistake. Line and
// column count from 1; on the first line lastIndexOf gives -1, which makes the column wrong + 1.
QString TextOfFile(const QString& fileName) {
    const QString text = QString::fromUtf8(ReadWholeFile(fileName));
    const qsizetype wrong = text.indexOf(QChar::ReplacementCharacter);
    if (wrong < 0)
        return text;
    const QStringView before = QStringView(text).left(wrong);
    throw EFormatError(fileName + QString(":%1:%2: the file isn't saved as UTF-8")
                                      .arg(before.count(u'\n') + 1)
                                      .arg(wrong - before.lastIndexOf(u'\n')));
}

/// Codes that are variables of the price additions, whose texts are 8-bit: one that these can't
/// hold would never be found there, and each price would be 0.
void CheckVariables(const QString& name, const TClientDataSet& table) {
    if (name != TableFileName(tabCatAdausuri) && name != TableFileName(tabValoriGlobale))
        return;
    const int column = table.FieldByName("Cod").Index();
    for (int row = 0; row < table.RowCount(); ++row) {
        const QString code = table.RowAt(row).AsString(column);
        // A code passes when it comes back unchanged from the 8-bit code page. The message begins
        // with a blank because PackTables puts the file name and a colon before it.
        if (DecodeText(EncodeText(code, InstalledCodePage), InstalledCodePage) != code)
            throw EFormatError(QString(" row %1, Cod: price additions can't name \"%2\"; write it "
                                       "without special letters")
                                   .arg(row + 1)
                                   .arg(code));
    }
}

QByteArray PacketOf(const QString& name, const TFieldDefs& columns, const QString& text,
                    const QString& folder) {
    TClientDataSet table;
    table.FieldDefs() = columns;
    table.SetLogChanges(false);
    table.CreateDataSet();
    AppendRowsOfText(table, text, folder);
    CheckVariables(name, table);
    return table.SaveToBytes();
}

// A folder that doesn't exist lists no files, so one that is left out adds nothing. The prefix
// makes the archive name: "B70" and Profile.table give B70Profile.cds.
void PackTables(TArhivaOV& archive, const QDir& folder, const QString& prefix = {}) {
    for (const QFileInfo& file : folder.entryInfoList({"*.table"}, QDir::Files, QDir::Name)) {
        const QString name = prefix + file.completeBaseName() + ".cds";
        const TFieldDefs columns = CatalogueColumns(name);
        if (columns.Count() == 0)
            throw EFormatError(file.filePath() + ": a catalogue has no such table");
        const QString text = TextOfFile(file.filePath());
        try {
            // Pictures that the rows name are looked up from the table's own folder.
            archive.AddFile(name, PacketOf(name, columns, text, folder.path()));
        } catch (const EFormatError& error) {
            // The messages from below know the line or row but not the file, which is added here.
            throw EFormatError(file.filePath() + ":" + error.Message());
        }
    }
}

// Must run after PackTables for the same group: it adds just the names that the archive doesn't
// hold yet.
void PackEmptyTables(TArhivaOV& archive, TTableGroup group, const QString& seriesCode = {}) {
    for (int number = 0; number < TableKindCount; ++number) {
        const auto kind = TTabelBazaDate(number);
        const QString name = TableFileName(kind, seriesCode);
        if (GroupOfTable(kind) == group && archive.IndexOf(name) < 0)
            archive.AddFile(name, PacketOf(name, CatalogueColumns(kind), {}, {}));
    }
}

void PackFiles(TArhivaOV& archive, const QDir& folder) {
    QStringList files;
    for (QDirIterator all(folder.path(), QDir::Files, QDirIterator::Subdirectories); all.hasNext();)
        files << all.next();
    // QDirIterator promises no order; sorting makes the archive's order depend on the names alone.
    files.sort();
    for (const QString& file : files) {
        if (file.endsWith(".txt", Qt::CaseInsensitive))
            TextOfFile(file); // or a script would compare with garbled texts
        archive.AddFile(folder.relativeFilePath(file), ReadWholeFile(file));
    }
}

} // namespace

void PackCatalogue(const QString& folder, const QString& archiveFile) {
    // The absolute path gives the same names in the archive whether the folder is given as
    // relative, absolute or with a slash at its end.
    const QDir source(QDir(folder).absolutePath());
    for (const char* needed :
         {"general/SetariDate.table", "general/OV_Ver.table", "general/Valuta.table"})
        if (!source.exists(needed))
            throw EFileError(source.filePath(needed) + ": no such file; each catalogue needs it");
    TArhivaOV archive(ArchiveVersion);
    PackTables(archive, source.filePath("general"));
    PackEmptyTables(archive, TTableGroup::General);
    const QDir series(source.filePath("series"));
    // Each folder below "series" is a series, and its name is the code that begins the names of
    // its tables.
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
