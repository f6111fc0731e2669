/*
 * Gives typed access to an INI file that is held in memory as TIniText, and brings changes back to
 * the disk. Writers turn their value into text and pass it to the virtual Change, which writes at
 * once in TIniFile but queues in TMemIniFile until UpdateFile. Write locks the folder, reads the
 * file afresh and applies just the queued changes to it, so that what other programs wrote in the
 * meantime survives.
 */
#include "platform/settings/ini_file.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/base/folder_lock.h"
#include "platform/base/paths.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QThread>

namespace {

QString NameOnDisk(const QString& fileName) {
    const QFileInfo file(fileName);
    return PathBelowFolder(file.path(), file.fileName());
}

TIniText ReadIni(const QString& fileName) {
    const QFileInfo file(fileName);
    const QFileInfo folder(file.path());
    // Without the right to enter the folder, exists() is false even for a file that is there, and
    // it would pass for an empty one.
    if (folder.exists() && !folder.isExecutable())
        throw EFileError(folder.filePath() + ": no right to open the folder");
    return file.exists() ? TIniText(ReadWholeFile(fileName)) : TIniText();
}

} // namespace

TIniFile::TIniFile(const QString& fileName, TIniReaders readers)
    : FText(ReadIni(NameOnDisk(fileName))), FFileName(fileName), FReaders(readers) {}

QString TIniFile::ReadString(const QString& section, const QString& key,
                             const QString& missing) const {
    return FText.Value(section, key).value_or(missing);
}

int TIniFile::ReadInteger(const QString& section, const QString& key, int missing) const {
    bool isNumber = false;
    // An absent key gives an empty text, which toInt refuses as well, so both cases end in
    // `missing`.
    const int value = ReadString(section, key).toInt(&isNumber);
    return isNumber ? value : missing;
}

double TIniFile::ReadFloat(const QString& section, const QString& key, double missing) const {
    bool isNumber = false;
    // "1,5" reads as 1.5; "1.234,5" becomes "1.234.5", which is no number, and gives `missing`.
    const double value = ReadString(section, key).replace(',', '.').toDouble(&isNumber);
    return isNumber ? value : missing;
}

bool TIniFile::ReadBool(const QString& section, const QString& key, bool missing) const {
    const QString value = ReadString(section, key).toLower();
    if (value == "true" || value == "false")
        return value == "true";
    // `missing` travels as 1 or 0, so "abc" gives it back unchanged, while "2" is true.
    return ReadInteger(section, key, missing) != 0;
}

QDateTime TIniFile::ReadDateTime(const QString& section, const QString& key,
                                 const QDateTime& missing) const {
    const QDateTime value = QDateTime::fromString(ReadString(section, key), Qt::ISODateWithMs);
    return value.isValid() ? value : missing;
}

QByteArray TIniFile::ReadBinary(const QString& section, const QString& key) const {
    return QByteArray::fromHex(ReadString(section, key).toLatin1());
}

void TIniFile::WriteString(const QString& section, const QString& key, const QString& value) {
    Change({section, key, value});
}

void TIniFile::WriteInteger(const QString& section, const QString& key, int value) {
    WriteString(section, key, QString::number(value));
}

void TIniFile::WriteFloat(const QString& section, const QString& key, double value) {
    // The fewest digits that read back as the same double: 0.1 + 0.2 is written as
    // 0.30000000000000004.
    WriteString(section, key, QString::number(value, 'g', QLocale::FloatingPointShortest));
}

void TIniFile::WriteBool(const QString& section, const QString& key, bool value) {
    WriteString(section, key, value ? "1" : "0");
}

void TIniFile::WriteDateTime(const QString& section, const QString& key, const QDateTime& value) {
    WriteString(section, key, value.toString(Qt::ISODateWithMs));
}

void TIniFile::WriteBinary(const QString& section, const QString& key, const QByteArray& value) {
    WriteString(section, key, value.toHex());
}

void TIniFile::DeleteKey(const QString& section, const QString& key) {
    Change({section, key, {}});
}

void TIniFile::EraseSection(const QString& section) {
    // Empty braces are optionals without a value, not empty texts; without a key, Apply erases the
    // whole section.
    Change({section, {}, {}});
}

bool TIniFile::ValueExists(const QString& section, const QString& key) const {
    return FText.Value(section, key).has_value();
}

QStringList TIniFile::ReadSections() const {
    return FText.Sections();
}

QStringList TIniFile::ReadSection(const QString& section) const {
    return FText.Keys(section);
}

void TIniFile::Change(const TIniChange& change) {
    // Replaces the list instead of adding to it: a change whose write failed raised an error then,
    // and must not slip in with a later one.
    FChanges = {change};
    Write();
}

void TIniFile::Write() {
    if (FChanges.empty())
        return;
    const TFolderLock lock(QFileInfo(FFileName).absolutePath());
    // Looked up again under the lock, since another program may have created the file in other
    // letter case by now.
    const QString fileName = NameOnDisk(FFileName);
    TIniText text = ReadIni(fileName);
    bool isChanged = false;
    for (const TIniChange& change : FChanges)
        isChanged |= text.Apply(change);
    if (isChanged) {
        const bool isNew = !QFileInfo::exists(fileName);
        const bool isPrivate =
            FReaders == TIniReaders::AsBefore ? isNew : FReaders == TIniReaders::Owner;
        ReplaceFile(fileName, text.Content(), isPrivate);
        if (isNew && FReaders == TIniReaders::Everyone) // whatever the program's umask is
            QFile::setPermissions(fileName, QFile::permissions(fileName) | QFile::ReadGroup |
                                                QFile::ReadOther);
    }
    // Reached only when nothing was raised; after a failure the changes are still queued, and
    // UpdateFile can be called again. From here on, reads also see what others wrote.
    FText = text;
    FChanges.clear();
}

void TMemIniFile::Change(const TIniChange& change) {
    // The new value can be read at once. One equal to the value in memory isn't queued, and so
    // can't overwrite what another program wrote since.
    if (FText.Apply(change))
        FChanges.push_back(change);
}

TMemIniFile CreeazaIniCuReincercare(const QString& fileName) {
    // Eleven failures, each followed by 300 to 599 ms of sleep, make 3.3 to 6.6 seconds. The
    // twelfth try stands outside the loop, so that its error reaches the caller.
    for (int failures = 0; failures < 11; ++failures) {
        try {
            return TMemIniFile(fileName);
        } catch (const EFileError&) {
            QThread::msleep(QRandomGenerator::global()->bounded(300, 600));
        }
    }
    return TMemIniFile(fileName);
}
