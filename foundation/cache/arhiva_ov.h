#pragma once

#include "foundation/text/string_list.h"

#include <QDateTime>
#include <QIODevice>

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

struct TArchiveBlock;

/// An entry of an archive.
struct TArhFileInfo {
    QString Path;    ///< sub-path and file name, such as "Images/Termopan/4.jpg"
    qint64 Size = 0; ///< uncompressed
    QDateTime Date;
    qint64 Offset = 0; ///< in memory, or in the archive file
    qint64 CompressedSize = 0;
    bool InMemory = false;
    bool StaysInFile = false; ///< leaves memory when the archive is saved
};

enum class TArhOption {
    Uncompressed = 1,
    StaysInFile = 2, ///< for large files: once saved, they are only read, from the archive file
};
Q_DECLARE_FLAGS(TArhOptions, TArhOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TArhOptions)

/// An archive of design data: files that can change, held in memory, and large ones that stay in
/// the archive file. Paths have either separator and any letter case. Used by one thread at a time.
class TArhivaOV {
public:
    /// An empty archive. The version is the one that a loaded archive must have; 0 takes any.
    explicit TArhivaOV(int requestedVer = 0)
        : FRequestedVer(requestedVer), FVersion(requestedVer) {}

    // Loading raises EFileError when the file can't be read, and EFormatError when it is no
    // archive, is damaged or of another version.
    void LoadFromFile(const QString& fileName);
    void LoadFromStream(QIODevice& stream); ///< only the contents held in memory can be read then
    const QString& FileName() const { return FFileName; }
    int Version() const { return FVersion; }
    /// Whether another program has written the file since it was loaded.
    bool FileChanged() const;

    int Count() const { return int(FIndex.size()); }
    const TArhFileInfo& FileInfo(int index) const { return FIndex[size_t(index)]; }
    int IndexOf(const QString& path) const; ///< −1 when missing

    /// The entry's content; none when it hasn't the size that the index tells. One that can't be
    /// decompressed marks the archive damaged. Its error goes into the list; without a list it is
    /// raised, and a marker beside the archive asks for the design data to be fetched again.
    std::optional<QByteArray> ExtractFile(int index, TStringList* errors = nullptr);
    /// Writes every entry below a folder, and answers whether all could be read.
    bool ExtractAll(const QString& folder, TStringList* errors = nullptr);
    bool TestAll(TStringList* errors = nullptr);
    /// Whether the index and the contents in memory were loaded as they had been written.
    bool TestCRC() const { return FChecksumOk; }

    /// Adds or replaces an entry. Raises EFileError for one that stays in the file.
    void AddFile(const QString& path, const QByteArray& content, TArhOptions options = {});
    void DeleteFile(int index);
    bool Modified() const { return FModified; }
    /// Writes the archive to its file, or a whole copy into a stream. Does nothing when damaged.
    void SaveMemoryArchive(QIODevice* target = nullptr);

    /// The file beside a damaged archive that asks for the design data to be fetched again.
    static constexpr char MarcajReloadBD[] = "ReloadDB";
    /// A damaged archive can still be read entry by entry. It never becomes sound again.
    void MarcheazaBazaCaDefecta() { FBazaDefecta = true; }
    bool BazaDefecta() const { return FBazaDefecta; }

private:
    struct TFileState {
        QDateTime Date;
        qint64 Size = 0;
        bool operator==(const TFileState&) const = default;
    };
    static TFileState StateOf(const QString& fileName);
    std::unique_ptr<QIODevice> OpenContent(const TArhFileInfo& entry) const;
    TArchiveBlock WriteTo(QIODevice& target) const;
    void SetBlock(TArchiveBlock block);

    int FRequestedVer;
    int FVersion;
    QString FFileName;
    TFileState FFileState; ///< when it was loaded or saved
    std::vector<TArhFileInfo> FIndex;
    std::unordered_map<QString, int> FIndexByPath;
    QByteArray FMemory; ///< contents that were replaced stay until the archive is saved
    bool FModified = false;
    bool FChecksumOk = true;
    bool FBazaDefecta = false;
};
