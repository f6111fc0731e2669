#pragma once

#include "foundation/cache/arhiva_ov.h"

// How an archive stands in its file:
//
//     0  signature, 5 bytes, and the version, 1 byte
//     6  checksum of the block, 4 bytes; where the block begins and its size, 8 bytes each
//    26  the contents that stay in the file, one after the other
//        the block, scrambled: the index, then the contents that are held in memory
//
// Numbers are little-endian. Contents are in zlib's stream format.

struct TArchiveHeader {
    int Version = 0;
    quint32 Checksum = 0;
    qint64 BlockStart = 0;
    qint64 BlockSize = 0;

    static constexpr qint64 Size = 26;
};

/// An archive's index, with the contents that are held in memory.
struct TArchiveBlock {
    std::vector<TArhFileInfo> Index;
    QByteArray Memory;
};

// Reading raises EFormatError when something can't be right; its text doesn't name the file.

TArchiveHeader ReadHeader(QIODevice& source);
QByteArray HeaderToBytes(const TArchiveHeader& header);

/// `contentsEnd` is where the contents in the file end.
TArchiveBlock BlockFromBytes(QByteArray bytes, qint64 contentsEnd);
QByteArray BlockToBytes(const TArchiveBlock& block);

quint32 ArchiveChecksum(const QByteArray& blockBytes);
