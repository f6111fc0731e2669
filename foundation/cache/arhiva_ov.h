#pragma once

#include "foundation/text/string_list.h"

#include <QDateTime>
#include <QIODevice>

#include <optional>
#include <unordered_map>
#include <vector>

/// An entry of an archive.
struct TArhFileInfo {
    QString SubPath; ///< empty, or ends with "\"
    QString FileName;
    qint64 Size = 0; ///< uncompressed
    QDateTime Date;
    qint64 Offset = 0; ///< in the memory block, or in the file
    qint64 CompressedSize = 0;
    bool InMemory = false;
};

/// An archive of design data: many small files that can be changed, held in memory, and large ones
/// that stay in the archive file and are only read. Used by one thread at a time.
class TArhivaOV {
public:
    /// The version that an archive must have; 0 takes any.
    explicit TArhivaOV(int requestedVer = 0);
    ~TArhivaOV();

    // Opening raises EFileError when the file can't be read, and EFormatError when it is no
    // archive, is damaged or of another version.
    void LoadFromFile(const QString& fileName);
    void LoadFromStream(QIODevice& stream);
    const QString& FileName() const { return FFileName; }
    int Version() const { return FVersion; }

    int Count() const { return int(FIndex.size()); }
    const TArhFileInfo& FileInfo(int index) const { return FIndex[size_t(index)]; }
    /// −1 when missing. Letter case and the kind of separator make no difference.
    int IndexOf(const QString& path) const;

    /// The entry's content; none when it doesn't have the size that the index tells. An entry that
    /// can't be decompressed marks the archive damaged: the error goes into the list, or, without
    /// one, is raised, and a marker beside the archive asks for the design data to be fetched
    /// again.
    std::optional<QByteArray> ExtractFile(int index, TStringList* errors = nullptr);
    void ExtractAll(const QString& folder, TStringList* errors = nullptr);
    /// Whether every entry can be read; with a list all that can't are told.
    bool TestAll(TStringList* errors = nullptr);
    /// Whether the index and the memory block are as they were written.
    bool TestCRC() const { return FChecksumOk; }

    /// Adds or replaces an entry in memory; SaveMemoryArchive writes it. Raises EFileError for an
    /// entry that isn't held in memory.
    void AddFile(const QString& path, const QByteArray& content, const QDateTime& date,
                 bool uncompressed = false);
    void DeleteFile(int index);
    bool Modified() const { return FModified; }
    /// Writes the archive to its file, or to a stream. A damaged one is never written.
    void SaveMemoryArchive(QIODevice* target = nullptr);

    /// For good: nothing makes a damaged archive sound again.
    void MarcheazaBazaCaDefecta() { FBazaDefecta = true; }
    bool BazaDefecta() const { return FBazaDefecta; }

private:
    QString FFileName;
    int FRequestedVer;
    int FVersion;
    std::vector<TArhFileInfo> FIndex;
    std::unordered_map<QString, int> FIndexByPath;
    QByteArray FMemory;
    bool FChecksumOk = true;
    bool FModified = false;
    bool FBazaDefecta = false;
};
