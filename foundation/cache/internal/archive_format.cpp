/*
 * Turns an archive's header and block into bytes and back, refusing on reading what can't be
 * right. A reader takes the header first, which tells where the block lies, and passes the block's
 * bytes to BlockFromBytes. A writer needs the block's bytes first, because the header holds their
 * size and checksum. Neither reading function compares the checksum; that is left to the caller.
 */
#include "foundation/cache/internal/archive_format.h"

#include "platform/base/errors.h"
#include "platform/base/paths.h"

#include <QDataStream>
#include <QTimeZone>
#include <QtEndian>

#include <zlib.h>

namespace {

constexpr char Signature[] = "OVARH";
constexpr qint64 MaxBlockSize = qint64(1) << 30;
// Inflate adds one byte to the size and counts the room in a uInt, so this limit must stay well
// below 4 GiB.
constexpr qint64 MaxEntrySize = qint64(1) << 29;

/// The mask of eight bytes, in the order of their significance.
quint64 MaskOf(quint64 position) {
    // Without the + 1, position 0 would give a mask of zero and leave the first eight bytes
    // readable. Any change to these steps makes existing archives unreadable.
    quint64 mask = (position + 1) * 0x9E3779B97F4A7C15u;
    mask = (mask ^ (mask >> 30)) * 0xBF58476D1CE4E5B9u;
    mask = (mask ^ (mask >> 27)) * 0x94D049BB133111EBu;
    return mask ^ (mask >> 31);
}

/// Keeps file names and texts from being read in the file by chance; doing it twice undoes it.
void Scramble(QByteArray& bytes) {
    char* at = bytes.data();
    quint64 position = 0;
    for (qsizetype left = bytes.size() / 8; left > 0; --left, at += 8)
        qToLittleEndian(qFromLittleEndian<quint64>(at) ^ MaskOf(position++), at);
    // The rest is masked byte by byte, lowest first, as the little-endian groups are. Of 13 bytes,
    // eight take MaskOf(0) and five the low bytes of MaskOf(1).
    const quint64 mask = MaskOf(position);
    for (qsizetype i = 0; i < bytes.size() % 8; ++i)
        at[i] ^= char(mask >> (8 * i));
}

void SetByteOrder(QDataStream& stream) {
    stream.setByteOrder(QDataStream::LittleEndian);
    // Fixed, so that a newer Qt doesn't change how the fields are written.
    stream.setVersion(QDataStream::Qt_6_4);
}

TArhFileInfo ReadEntry(QDataStream& stream) {
    TArhFileInfo entry;
    QByteArray path;
    qint64 date = 0;
    // The order and types must match WriteEntry. A short read shows only in the stream's status,
    // which BlockFromBytes checks.
    stream >> path >> entry.Size >> date >> entry.Offset >> entry.CompressedSize >> entry.InMemory;
    entry.Path = QString::fromUtf8(path);
    entry.Date = QDateTime::fromMSecsSinceEpoch(date, QTimeZone::utc());
    return entry;
}

void WriteEntry(QDataStream& stream, const TArhFileInfo& entry) {
    stream << entry.Path.toUtf8() << entry.Size << entry.Date.toMSecsSinceEpoch() << entry.Offset
           << entry.CompressedSize << entry.InMemory;
}

/// What entries of one kind have to lie in. They don't overlap, so together they fit as well.
struct TExtent {
    qint64 From, To;
    qint64 Left = To - From;

    bool Take(const TArhFileInfo& entry) {
        // The size is checked before it is subtracted, so nothing overflows. In 26 to 126, an
        // entry of 30 bytes at 100 is refused because 100 > 96; after one of 60 bytes, a second of
        // 60 is refused because 40 are left.
        if (entry.Offset < From || entry.CompressedSize < 0 || entry.CompressedSize > Left ||
            entry.Offset > To - entry.CompressedSize)
            return false;
        Left -= entry.CompressedSize;
        return true;
    }
};

} // namespace

TArchiveHeader ReadHeader(QIODevice& source) {
    const QByteArray bytes = source.read(TArchiveHeader::Size);
    if (bytes.size() != TArchiveHeader::Size || !bytes.startsWith(Signature))
        throw EFormatError("it is not a data archive");
    TArchiveHeader header;
    QDataStream stream(bytes.mid(qsizetype(strlen(Signature))));
    SetByteOrder(stream);
    quint8 version = 0;
    stream >> version >> header.Checksum >> header.BlockStart >> header.BlockSize;
    header.Version = version;
    const qint64 fileSize = source.size();
    // Subtracting avoids an overflow of start plus size. In a file of 1000 bytes with the block at
    // 900, a size of 101 is refused.
    if (header.BlockStart < TArchiveHeader::Size || header.BlockStart > fileSize ||
        header.BlockSize < 0 || header.BlockSize > fileSize - header.BlockStart)
        throw EFormatError("it is cut off");
    if (header.BlockSize > MaxBlockSize)
        throw EFormatError("its index is too large");
    return header;
}

QByteArray HeaderToBytes(const TArchiveHeader& header) {
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    SetByteOrder(stream);
    stream.writeRawData(Signature, int(strlen(Signature)));
    stream << quint8(header.Version) << header.Checksum << header.BlockStart << header.BlockSize;
    return bytes;
}

TArchiveBlock BlockFromBytes(QByteArray bytes, qint64 contentsEnd) {
    // An entry with an empty path: 4 bytes for its length, four numbers of 8, and 1 for the flag.
    constexpr int minEntrySize = 37;
    Scramble(bytes);
    QDataStream stream(&bytes, QIODevice::ReadOnly);
    SetByteOrder(stream);
    quint32 count = 0;
    stream >> count;
    // Checked before reserving, so a damaged count can't ask for huge memory: 100 bytes allow at
    // most 2 entries.
    if (count > quint64(bytes.size()) / minEntrySize)
        throw EFormatError("its index is damaged");
    TArchiveBlock block;
    block.Index.reserve(count);
    while (block.Index.size() < count && stream.status() == QDataStream::Ok)
        block.Index.push_back(ReadEntry(stream));
    if (stream.status() != QDataStream::Ok)
        throw EFormatError("its index is damaged");
    const qint64 indexSize = stream.device()->pos();
    // What follows the index becomes Memory, so offsets of entries in memory count from its start,
    // and those of the others from the start of the file.
    bytes.remove(0, indexSize);
    block.Memory = std::move(bytes);

    TExtent memory{0, block.Memory.size()}, file{TArchiveHeader::Size, contentsEnd};
    for (TArhFileInfo& entry : block.Index) {
        entry.Path = CleanRelativePath(entry.Path);
        if (entry.Path.isEmpty() || entry.Size < 0 || entry.Size > MaxEntrySize ||
            !(entry.InMemory ? memory : file).Take(entry))
            throw EFormatError("its index is damaged");
        // Not stored in the file but derived from where the content lies.
        entry.StaysInFile = !entry.InMemory;
    }
    return block;
}

QByteArray BlockToBytes(const TArchiveBlock& block) {
    for (const TArhFileInfo& entry : block.Index) {
        // The same limits as on reading, so that no archive is written that couldn't be opened
        // again.
        if (entry.Size > MaxEntrySize)
            throw EFormatError(entry.Path + " is too large for an archive");
    }
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    SetByteOrder(stream);
    stream << quint32(block.Index.size());
    for (const TArhFileInfo& entry : block.Index)
        WriteEntry(stream, entry);
    bytes += block.Memory;
    if (bytes.size() > MaxBlockSize)
        throw EFormatError("The files of the archive are too large to be held in memory");
    Scramble(bytes);
    return bytes;
}

quint32 ArchiveChecksum(const QByteArray& blockBytes) {
    return quint32(
        crc32_z(0, reinterpret_cast<const Bytef*>(blockBytes.data()), size_t(blockBytes.size())));
}
