#include "platform/metafile/metafile.h"

#include "platform/base/errors.h"
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"

#include <QDeadlineTimer>
#include <QImage>
#include <QPaintEngine>
#include <QPainter>

#include <cmath>

namespace {

constexpr qint64 MaxPixels = 64'000'000;
constexpr double EnoughPixels = 16e6; // a page at 400 dpi
constexpr int MaxPlayTime = 30'000;   // ms; no honest drawing takes a tenth of it

template <typename TVisit>
void ForEachRecord(const QByteArray& file, TVisit visit) {
    for (qsizetype offset = 0;;) {
        const TEmfRecord record(file, offset);
        if (record.Type() == Emf::EndOfFile)
            return;
        visit(record);
        offset += record.Size();
    }
}

/// Whether the painter can join colours with what is below. Printers only say so.
bool JoinsColours(const QPainter& painter) {
    const QPaintEngine::Type type = painter.paintEngine()->type();
    return type == QPaintEngine::Raster || type == QPaintEngine::User;
}

bool UsesRasterOperations(const QByteArray& file) {
    bool uses = false;
    ForEachRecord(file, [&](const TEmfRecord& record) {
        switch (record.Type()) {
        case Emf::SetRop2:
            uses |= record.Int(8) != Emf::CopyPen;
            break;
        case Emf::BitBlt:
        case Emf::StretchBlt:
            uses |= record.UInt(40) != Emf::SourceCopy;
            break;
        case Emf::StretchDIBits:
            uses |= record.UInt(68) != Emf::SourceCopy;
            break;
        }
    });
    return uses;
}

} // namespace

TMetafile::TMetafile(const QByteArray& file) : FFile(file) {
    if (file.size() < 88 || TEmfRecord(file, 0).Type() != Emf::Header ||
        TEmfRecord(file, 0).UInt(40) != Emf::Signature)
        throw EFormatError("This isn't an enhanced metafile.");
    ForEachRecord(file, [](const TEmfRecord&) {});

    FSize = FrameOf(TEmfRecord(file, 0)).size();
}

QSize TMetafile::ImageSize() const {
    const double area = double(FSize.width()) * FSize.height();
    return area <= EnoughPixels ? FSize
                                : (FSize * std::sqrt(EnoughPixels / area)).expandedTo({1, 1});
}

void TMetafile::Play(QPainter& painter, const QRectF& target) const {
    if (target.isEmpty())
        return;
    if (!JoinsColours(painter) && UsesRasterOperations(FFile)) {
        const double area = target.width() * target.height();
        const double scale =
            std::min(std::sqrt(std::abs(painter.combinedTransform().determinant())),
                     std::sqrt(EnoughPixels / area));
        painter.drawImage(target, ToImage((target.size() * scale).toSize().expandedTo({1, 1})));
        return;
    }
    const QDeadlineTimer deadline(MaxPlayTime);
    painter.save();
    try {
        TEmfPlayer player(painter, TEmfRecord(FFile, 0), target);
        ForEachRecord(FFile, [&](const TEmfRecord& record) {
            if (deadline.hasExpired())
                throw EFormatError("This metafile takes too long to draw.");
            player.Play(record);
        });
    } catch (...) {
        painter.restore();
        throw;
    }
    painter.restore();
}

QImage TMetafile::ToImage(const QSize& size) const {
    if (size.isEmpty() || qint64(size.width()) * size.height() > MaxPixels)
        throw EFormatError(QString("A metafile can't be drawn on %1 × %2 pixels.")
                               .arg(size.width())
                               .arg(size.height()));
    QImage image(size, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    Play(painter, image.rect());
    return image;
}
