/*
 * Packs one file into a ZIP archive in memory and reads the first file of such an archive, through
 * libzip. Both ways use SourceOf, which wraps bytes as a source, and Open, which puts an archive
 * over it. Owning pointers release the libzip objects when Fail throws. A source doesn't copy the
 * bytes it wraps, so the caller's content has to outlive it.
 */
#include "foundation/files/zip.h"

#include "platform/base/errors.h"

#include <memory>
#include <zip.h>

namespace {

[[noreturn]] void Fail(const char* reason) {
    throw EFormatError(QString("ZIP archive: %1").arg(QString::fromUtf8(reason)));
}

[[noreturn]] void Fail(zip_error_t& error) {
    // The text belongs to the error, so it is copied before zip_error_fini frees it.
    const QByteArray reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    Fail(reason);
}

using TArchive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using TSource = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;

/// An archive over the source, which stays usable after it.
TArchive Open(const TSource& source, int flags) {
    zip_error_t error;
    zip_error_init(&error);
    // An archive that opens takes over one reference to the source, and this extra one leaves the
    // caller its own. A failed opening takes none, so it is given back below.
    zip_source_keep(source.get());
    TArchive archive(zip_open_from_source(source.get(), flags, &error), zip_discard);
    if (!archive) {
        zip_source_free(source.get());
        Fail(error);
    }
    return archive;
}

TSource SourceOf(const QByteArray& content) {
    zip_error_t error;
    zip_error_init(&error);
    TSource source(zip_source_buffer_create(content.constData(), content.size(), 0, &error),
                   zip_source_free);
    if (!source)
        Fail(error);
    return source;
}

QByteArray ReadAll(zip_file_t* file, quint64 size) {
    QByteArray content(qsizetype(size), Qt::Uninitialized);
    const zip_int64_t count = zip_fread(file, content.data(), size);
    // Only the end of the data tells whether they are whole.
    char more;
    // A shorter file gives a smaller count, a longer one a further byte, and a wrong checksum -1
    // at the end; only 0 means that the content is complete.
    if (count != content.size() || zip_fread(file, &more, 1) != 0)
        Fail("the file in it is damaged");
    return content;
}

/// The library's own, 9, takes twice as long for a twentieth less.
constexpr zip_uint32_t CompressionLevel = 6;
constexpr zip_uint16_t NoDate = 1 << 5 | 1; // 1 January 1980

} // namespace

QByteArray ArhiveazaStreamZip(const QByteArray& content, const QString& name) {
    const TSource target = SourceOf({});
    TArchive archive = Open(target, ZIP_CREATE | ZIP_TRUNCATE);
    TSource file(zip_source_buffer(archive.get(), content.constData(), content.size(), 0),
                 zip_source_free);
    if (!file || zip_file_add(archive.get(), name.toUtf8(), file.get(), ZIP_FL_ENC_UTF_8) < 0)
        Fail(zip_strerror(archive.get()));
    file.release(); // the archive's now
    if (zip_set_file_compression(archive.get(), 0, ZIP_CM_DEFLATE, CompressionLevel) != 0)
        Fail(zip_strerror(archive.get()));
    // No date, so that the same content is always packed into the same bytes.
    if (zip_file_set_dostime(archive.get(), 0, 0, NoDate, 0) != 0)
        Fail(zip_strerror(archive.get()));
    // The content is read and packed only here, so it has to live until now. Success frees the
    // archive, hence the release below; after a failure the pointer still has to discard it.
    if (zip_close(archive.get()) != 0)
        Fail(zip_strerror(archive.get()));
    archive.release();

    zip_stat_t size;
    if (zip_source_stat(target.get(), &size) != 0 || zip_source_open(target.get()) != 0)
        Fail("can't be read back");
    QByteArray packed(qsizetype(size.size), Qt::Uninitialized);
    const zip_int64_t count = zip_source_read(target.get(), packed.data(), size.size);
    zip_source_close(target.get());
    if (count != packed.size())
        Fail("can't be read back");
    return packed;
}

std::optional<TFisierZip> CitestePrimulFisierDinZip(const QByteArray& archive, qint64 mostBytes) {
    // Empty input counts as no file and doesn't get as far as libzip.
    if (archive.isEmpty())
        return {};
    // The temporary source ends with this statement, but the archive keeps a reference of its own.
    const TArchive zip = Open(SourceOf(archive), ZIP_RDONLY);
    if (zip_get_num_entries(zip.get(), 0) == 0)
        return {};
    zip_stat_t first;
    if (zip_stat_index(zip.get(), 0, 0, &first) != 0)
        Fail(zip_strerror(zip.get()));
    // The size is only what the archive claims, so it is checked before ReadAll reserves that much
    // memory.
    if (first.size > quint64(mostBytes))
        Fail("the file in it is too large");
    const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> file(zip_fopen_index(zip.get(), 0, 0),
                                                                  zip_fclose);
    if (!file)
        Fail(zip_strerror(zip.get()));
    return TFisierZip{QString::fromUtf8(first.name), ReadAll(file.get(), first.size)};
}

QByteArray DezarhiveazaStreamZip(const QByteArray& archive, qint64 mostBytes) {
    const std::optional<TFisierZip> file = CitestePrimulFisierDinZip(archive, mostBytes);
    // No file and an empty file look the same here; CitestePrimulFisierDinZip tells them apart.
    return file ? file->Content : QByteArray();
}
