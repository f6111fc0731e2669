#include "foundation/cache/arhiva_ov.h"

#include "foundation/cache/internal/archive_format.h"
#include "foundation/cache/internal/zlib_stream.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"

#include <QBuffer>
#include <QDir>
#include <QSaveFile>

namespace {

QString PathKey(const QString& path) {
    return CleanRelativePath(path).toCaseFolded();
}

/// The last error of a file or stream, with the file's name.
QString ErrorText(const QIODevice& device) {
    const auto* file = qobject_cast<const QFileDevice*>(&device);
    return (file ? file->fileName() + ": " : QString()) + device.errorString();
}

void Write(QIODevice& target, const QByteArray& bytes) {
    if (target.write(bytes) != bytes.size())
        throw EFileError(ErrorText(target));
}

void Copy(QIODevice& source, QIODevice& target, qint64 size) {
    constexpr qint64 portion = 1 << 20;
    while (size > 0) {
        const QByteArray bytes = source.read(qMin(size, portion));
        if (bytes.isEmpty())
            throw EFileError(ErrorText(source));
        Write(target, bytes);
        size -= bytes.size();
    }
}

} // namespace

void TArhivaOV::LoadFromFile(const QString& fileName) {
    const TFileState state = StateOf(fileName); // before reading, so that no later change is missed
    QFile file(fileName);
    if (!file.open(QIODevice::ReadOnly))
        throw EFileError(ErrorText(file));
    try {
        LoadFromStream(file);
    } catch (const EFormatError& error) {
        throw EFormatError(fileName + ": " + error.Message());
    }
    FFileName = fileName;
    FFileState = state;
}

void TArhivaOV::LoadFromStream(QIODevice& stream) {
    const TArchiveHeader header = ReadHeader(stream);
    if (FRequestedVer != 0 && header.Version != FRequestedVer)
        throw EFormatError("Versiune de arhiva necunoscuta.");
    QByteArray bytes;
    if (stream.seek(header.BlockStart))
        bytes = stream.read(header.BlockSize);
    if (bytes.size() != header.BlockSize)
        throw EFormatError(stream.errorString());
    const bool checksumOk = ArchiveChecksum(bytes) == header.Checksum;
    SetBlock(BlockFromBytes(std::move(bytes), header.BlockStart));
    FChecksumOk = checksumOk;
    FBazaDefecta = FBazaDefecta || !checksumOk;
    FVersion = header.Version;
    FFileName.clear();
}

void TArhivaOV::SetBlock(TArchiveBlock block) {
    FIndex = std::move(block.Index);
    FMemory = std::move(block.Memory);
    FIndexByPath.clear();
    for (int i = 0; i < Count(); ++i)
        FIndexByPath.emplace(PathKey(FIndex[size_t(i)].Path), i);
    FModified = false;
}

TArhivaOV::TFileState TArhivaOV::StateOf(const QString& fileName) {
    const QFileInfo file(fileName);
    return {file.lastModified(), file.size()};
}

bool TArhivaOV::FileChanged() const {
    return !FFileName.isEmpty() && StateOf(FFileName) != FFileState;
}

int TArhivaOV::IndexOf(const QString& path) const {
    const auto found = FIndexByPath.find(PathKey(path));
    return found == FIndexByPath.end() ? -1 : found->second;
}

std::unique_ptr<QIODevice> TArhivaOV::OpenContent(const TArhFileInfo& entry) const {
    std::unique_ptr<QIODevice> content;
    if (entry.InMemory) {
        auto memory = std::make_unique<QBuffer>();
        memory->setData(FMemory);
        content = std::move(memory);
    } else {
        if (FFileName.isEmpty() || FileChanged())
            throw EFileError(entry.Path + ": its archive is no longer there as it was opened");
        content = std::make_unique<QFile>(FFileName);
    }
    if (!content->open(QIODevice::ReadOnly) || !content->seek(entry.Offset))
        throw EFileError(ErrorText(*content));
    return content;
}

std::optional<QByteArray> TArhivaOV::ExtractFile(int index, TStringList* errors) {
    if (index < 0 || index >= Count())
        return std::nullopt;
    const TArhFileInfo& entry = FileInfo(index);
    const std::unique_ptr<QIODevice> content = OpenContent(entry);
    try {
        return Inflate(*content, entry.CompressedSize, entry.Size);
    } catch (const EFormatError& error) {
        MarcheazaBazaCaDefecta();
        if (errors) {
            errors->Add(entry.Path + ": " + error.Message());
            return std::nullopt;
        }
        if (!FFileName.isEmpty())
            ReplaceFile(QFileInfo(FFileName).dir().filePath(MarcajReloadBD), {});
        throw EFormatError("Error decompressing " + entry.Path + "\r\n" + error.Message());
    }
}

bool TArhivaOV::ExtractAll(const QString& folder, TStringList* errors) {
    bool complete = true;
    for (int i = 0; i < Count(); ++i) {
        if (const std::optional<QByteArray> content = ExtractFile(i, errors))
            ReplaceFile(PathBelowFolder(folder, FileInfo(i).Path), *content);
        else
            complete = false;
    }
    return complete;
}

bool TArhivaOV::TestAll(TStringList* errors) {
    bool sound = true;
    for (int i = 0; i < Count(); ++i)
        sound = ExtractFile(i, errors).has_value() && sound;
    return sound;
}

void TArhivaOV::AddFile(const QString& path, const QByteArray& content, TArhOptions options) {
    const QString clean = CleanRelativePath(path);
    if (clean.isEmpty())
        throw EFileError(path + ": no name for a file of an archive");
    const int old = IndexOf(path);
    if (old >= 0 && !FileInfo(old).InMemory)
        throw EFileError(FileInfo(old).Path + " file is read-only");

    TArhFileInfo entry;
    entry.Path = old >= 0 ? FileInfo(old).Path : clean;
    entry.Size = content.size();
    entry.Date = QDateTime::currentDateTimeUtc();
    if (old >= 0) // a table that is open on it sees by the date that it has changed
        entry.Date = qMax(entry.Date, FileInfo(old).Date.addMSecs(1));
    entry.InMemory = true;
    entry.StaysInFile = options.testFlag(TArhOption::StaysInFile);
    const QByteArray packed = Deflate(content, options.testFlag(TArhOption::Uncompressed));
    entry.Offset = FMemory.size();
    entry.CompressedSize = packed.size();
    FMemory += packed;
    FModified = true;
    if (old >= 0) {
        FIndex[size_t(old)] = entry;
    } else {
        FIndexByPath.emplace(PathKey(clean), Count());
        FIndex.push_back(entry);
    }
}

void TArhivaOV::DeleteFile(int index) {
    TArchiveBlock block{std::move(FIndex), std::move(FMemory)};
    block.Index.erase(block.Index.begin() + index);
    SetBlock(std::move(block));
    FModified = true;
}

TArchiveBlock TArhivaOV::WriteTo(QIODevice& target) const {
    TArchiveBlock block{FIndex, {}};
    TArchiveHeader header;
    header.Version = FVersion;
    header.BlockStart = TArchiveHeader::Size;
    for (TArhFileInfo& entry : block.Index) {
        entry.InMemory = !entry.StaysInFile;
        if (entry.InMemory) {
            const qint64 offset = block.Memory.size();
            block.Memory.append(FMemory.constData() + entry.Offset, entry.CompressedSize);
            entry.Offset = offset;
        } else {
            entry.Offset = header.BlockStart;
            header.BlockStart += entry.CompressedSize;
        }
    }
    const QByteArray bytes = BlockToBytes(block);
    header.BlockSize = bytes.size();
    header.Checksum = ArchiveChecksum(bytes);

    Write(target, HeaderToBytes(header));
    for (const TArhFileInfo& entry : FIndex) {
        if (entry.StaysInFile)
            Copy(*OpenContent(entry), target, entry.CompressedSize);
    }
    Write(target, bytes);
    return block;
}

void TArhivaOV::SaveMemoryArchive(QIODevice* target) {
    if (FBazaDefecta)
        return;
    if (target) {
        WriteTo(*target);
        return;
    }
    if (FFileName.isEmpty() || !FModified)
        return;
    if (FileChanged())
        throw EFileError(FFileName + ": another program has changed it since it was opened");
    QSaveFile file(FFileName);
    if (!file.open(QIODevice::WriteOnly))
        throw EFileError(ErrorText(file));
    TArchiveBlock block = WriteTo(file);
    if (!file.flush() || !file.commit()) // commit() doesn't notice that its last write has failed
        throw EFileError(ErrorText(file));
    SetBlock(std::move(block));
    FFileState = StateOf(FFileName);
}
