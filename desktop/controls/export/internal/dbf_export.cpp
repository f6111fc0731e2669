/*
 * Writes a dBase file through a separate program. The chosen fields are copied into a dataset of
 * their own, saved as a *.cds file in a temporary folder and converted there; the results are then
 * put in their place. Column names are shortened by NumeDBase, both for the copy and for the
 * converter's arguments. Since the target is touched only after the converter has succeeded, a
 * failure there leaves an older file as it was.
 */
#include "desktop/controls/export/internal/dbf_export.h"

#include "desktop/controls/base/form_controls.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/client_dataset.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>
#include <QTemporaryDir>

namespace {

// Field i of the target takes its values from source field indexes[i]. Rows are read by number,
// which leaves the current row of the source alone.
void Copy(TDataSet& source, const QStringList& fields, TClientDataSet& target) {
    const QStringList names = NumeDBase(fields);
    std::vector<int> indexes;
    for (int i = 0; i < fields.size(); ++i) {
        const TField& field = source.FieldByName(fields[i]);
        TFieldDef& def = target.FieldDefs().Add(names[i], field.Kind(), field.Size());
        def.Precision = field.Precision();
        indexes.push_back(field.Index());
    }
    // The fields must be defined before this, as the dataset is created from them.
    target.CreateDataSet();
    target.SetLogChanges(false);
    // The source may have loaded only part of its rows; without this the loop would end at those.
    source.FetchRows(std::numeric_limits<qsizetype>::max());
    for (int row = 0; row < source.RowCount(); ++row) {
        target.Append();
        for (size_t i = 0; i < indexes.size(); ++i)
            target.Field(int(i)).SetValue(source.RowAt(row).Value(indexes[i]));
        target.Post();
    }
}

void RunConverter(const QString& cdsFile, const QStringList& names) {
    const QString program = QCoreApplication::applicationDirPath() + "/cds2dbf";
    QProcess process;
    process.start(program, {cdsFile, names.join(',')});
    if (!process.waitForStarted())
        throw Exception(FormatText(Tradus("Programul %s nu poate fi pornit"), {program}));
    // Waits ten minutes at most. Running out of time, a crash and an exit code other than 0 are
    // all reported alike, with whatever the program wrote to its error output.
    const bool isFinished = process.waitForFinished(10 * 60 * 1000);
    if (!isFinished || process.exitStatus() != QProcess::NormalExit || process.exitCode() != 0)
        throw Exception(Tradus("Exportul în dBase nu a reușit") + '\n' +
                        QString::fromLocal8Bit(process.readAllStandardError()).trimmed());
}

} // namespace

// Cuts each name to ten capitals, and on a clash puts a number over its end, counting up until the
// name is free. "DenumireProfil" gives DENUMIREPR; "DenumireProdus" gives the same, so it becomes
// DENUMIREP1. From 10 on the number takes two places, so the length never passes ten.
QStringList NumeDBase(const QStringList& fieldNames) {
    QStringList names;
    for (const QString& fieldName : fieldNames) {
        const QString full = fieldName.left(10).toUpper();
        QString name = full;
        for (int i = 1; names.contains(name); ++i) {
            const QString number = QString::number(i);
            name = full.left(10 - number.size()) + number;
        }
        names += name;
    }
    return names;
}

void ExportaDataSetInDbf(TDataSet& dataSet, const QStringList& fields, const QString& fileName) {
    // Removes itself with its contents when the function ends, also by an exception.
    const QTemporaryDir folder;
    const QString name = folder.filePath(QFileInfo(fileName).completeBaseName());
    TClientDataSet copy;
    Copy(dataSet, fields, copy);
    copy.SaveToFile(name + ".cds");
    RunConverter(name + ".cds", NumeDBase(fields));
    // There is a memo file only if the converter made one. It is put in place before the table, so
    // a failure here doesn't leave a new table without its memos.
    if (QFileInfo::exists(name + ".dbt")) {
        const QFileInfo target(fileName);
        ReplaceFile(target.path() + '/' + target.completeBaseName() + ".dbt",
                    ReadWholeFile(name + ".dbt"));
    }
    ReplaceFile(fileName, ReadWholeFile(name + ".dbf"));
}
