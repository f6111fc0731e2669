#pragma once

#include "platform/settings/internal/ini_text.h"

#include <QByteArray>
#include <QDateTime>
#include <QString>

/// Who may read an INI file after a program wrote it.
enum class TIniReaders {
    AsBefore, ///< whoever could; its owner only, when it is new
    Owner,    ///< for files with secrets; also a group that was let in by hand (mode 640)
    Everyone
};

/// An INI file; each write is in the file when the call returns. Several programs may write the
/// same file at once. Names of files, sections and keys compare without regard to letter case, and
/// what was written by hand between them stays. For one thread at a time.
class TIniFile {
public:
    /// Reads the file. A missing one is empty; one that can't be read raises EFileError.
    explicit TIniFile(const QString& fileName, TIniReaders readers = TIniReaders::AsBefore);
    virtual ~TIniFile() = default;

    const QString& FileName() const { return FFileName; }

    // What is missing, or isn't a value of that type, reads as `missing`.
    QString ReadString(const QString& section, const QString& key,
                       const QString& missing = {}) const;
    int ReadInteger(const QString& section, const QString& key, int missing) const;
    double ReadFloat(const QString& section, const QString& key, double missing) const;
    bool ReadBool(const QString& section, const QString& key, bool missing) const;
    QDateTime ReadDateTime(const QString& section, const QString& key,
                           const QDateTime& missing = {}) const;
    QByteArray ReadBinary(const QString& section, const QString& key) const;

    // Raise EFileError when the file can't be written.
    void WriteString(const QString& section, const QString& key, const QString& value);
    void WriteInteger(const QString& section, const QString& key, int value);
    void WriteFloat(const QString& section, const QString& key, double value);
    void WriteBool(const QString& section, const QString& key, bool value);
    void WriteDateTime(const QString& section, const QString& key, const QDateTime& value);
    void WriteBinary(const QString& section, const QString& key, const QByteArray& value);
    void DeleteKey(const QString& section, const QString& key);
    void EraseSection(const QString& section);

    bool ValueExists(const QString& section, const QString& key) const;
    QStringList ReadSections() const;                      ///< the names of the sections
    QStringList ReadSection(const QString& section) const; ///< the names of its keys

protected:
    /// Brings the changes not written yet into the file as it stands now, and reads it anew.
    void Write();
    virtual void Change(const TIniChange& change);

    TIniText FText;
    std::vector<TIniChange> FChanges; ///< not written yet

private:
    QString FFileName;
    TIniReaders FReaders;
};

/// An INI file whose changes stay in memory until UpdateFile. What other programs wrote meanwhile
/// stays, except for the values changed here.
class TMemIniFile : public TIniFile {
public:
    using TIniFile::TIniFile;

    void UpdateFile() { Write(); } ///< raises EFileError when the file can't be written

private:
    void Change(const TIniChange& change) override;
};

/// Opens an INI file, trying again for some five seconds while it can't be read.
TMemIniFile CreeazaIniCuReincercare(const QString& fileName);
