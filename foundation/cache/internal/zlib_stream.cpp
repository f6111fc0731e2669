/*
 * Packs content into a zlib stream in one call, and unpacks it piece by piece from a device into a
 * buffer of known size. A wrong size gives no result, while damaged or missing bytes raise
 * EFormatError.
 */
#include "foundation/cache/internal/zlib_stream.h"

#include "platform/base/errors.h"

#include <zlib.h>

QByteArray Deflate(const QByteArray& content, bool uncompressed) {
    // The worst case for this size, so the buffer can't turn out too small; compress2 then puts
    // the real size here.
    uLongf size = compressBound(uLong(content.size()));
    QByteArray result(qsizetype(size), Qt::Uninitialized);
    const int level = uncompressed ? Z_NO_COMPRESSION : Z_DEFAULT_COMPRESSION;
    if (compress2(reinterpret_cast<Bytef*>(result.data()), &size,
                  reinterpret_cast<const Bytef*>(content.data()), uLong(content.size()),
                  level) != Z_OK)
        throw std::bad_alloc();
    result.resize(qsizetype(size));
    return result;
}

namespace {

// Frees zlib's state on every way out of Inflate, exceptions included.
struct TInflater {
    z_stream Stream{};
    TInflater() {
        if (inflateInit(&Stream) != Z_OK)
            throw std::bad_alloc();
    }
    ~TInflater() { inflateEnd(&Stream); }
};

} // namespace

std::optional<QByteArray> Inflate(QIODevice& source, qint64 storedSize, qint64 expectedSize) {
    constexpr qint64 maxRatio = 1032; // the most that the format can pack
    // Refused before any memory is taken: 1,000,000 bytes need at least 968 stored ones.
    if (expectedSize / maxRatio > storedSize)
        return std::nullopt;

    TInflater inflater;
    z_stream& stream = inflater.Stream;
    QByteArray result(expectedSize + 1,
                      Qt::Uninitialized); // one more shows content that is too long
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    QByteArray input;
    int state = Z_OK;
    while (state != Z_STREAM_END) {
        if (stream.avail_in == 0) {
            // At most 64 KiB at a time and never beyond the entry's own bytes, as another entry
            // may follow.
            input = source.read(qMin<qint64>(storedSize, 1 << 16));
            storedSize -= input.size();
            stream.next_in = reinterpret_cast<Bytef*>(input.data());
            stream.avail_in = uInt(input.size());
            if (input.isEmpty())
                throw EFormatError("the content is cut off");
        }
        state = inflate(&stream, Z_NO_FLUSH);
        if (state != Z_OK && state != Z_STREAM_END)
            throw EFormatError(stream.msg ? stream.msg : "the content is damaged");
        // The spare byte was used, so the content is longer than expected.
        if (stream.avail_out == 0)
            return std::nullopt;
    }
    if (qint64(stream.total_out) != expectedSize)
        return std::nullopt;
    result.chop(1);
    return result;
}
