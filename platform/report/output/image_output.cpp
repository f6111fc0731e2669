/*
 * Turns prepared pages into image files held in memory. ExportImages cuts the pages into groups,
 * and a TPageStack lays its group out from top to bottom, measures it in pixels and gives the
 * file's bytes. The constructor fixes the scale and the area, which both the bitmap and the
 * metafile then paint through PaintOn.
 */
#include "platform/report/output/image_output.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/metafile/metafile_device.h"

#include <QBuffer>
#include <QImageWriter>
#include <QPainter>

#include <span>

namespace {

/// Pages that make one picture.
class TPageStack {
public:
    // A resolution of 96 makes one pixel of a unit, 300 makes 3.125. Pages and options are
    // borrowed, so they have to outlive the stack.
    TPageStack(std::span<const TPreparedPage> pages, const TImageOptions& options)
        : FPages(pages), FOptions(options), FResolution(std::clamp(options.Resolution, 1, 9600)),
          FScale(FResolution / 96.0) {
        QSizeF size(0, 0);
        // The stack is as wide as its widest page and as high as the pages together.
        for (const TPreparedPage& page : pages)
            size = {std::max(size.width(), page.Size.width()), size.height() + page.Size.height()};
        FArea = QRect(0, 0, std::max(Pixels(size.width()), 1), std::max(Pixels(size.height()), 1));
        // Tested before Bitmap claims memory for the pixels.
        if (std::max(FArea.width(), FArea.height()) > LargestImageSide)
            throw Exception(ErrorText("The report is too long for a picture: save it as PDF"));
        if (const QRect painted = PaintedArea() & FArea; options.Crop && !painted.isEmpty())
            FArea = painted;
    }

    QByteArray File() const { return FOptions.Format == TImageFormat::Emf ? Metafile() : Bitmap(); }

private:
    int Pixels(double units) const {
        // Converting a double that an int can't hold is undefined, so the value is limited first.
        return int(std::clamp(std::nearbyint(units * FScale), -1e8, 1e8));
    }

    /// With the page's top.
    void ForEachPage(const std::function<void(const TPreparedPage&, int top)>& visit) const {
        // Tops are sums of rounded heights: pages start on whole pixels, and measuring and
        // painting agree about where.
        int top = 0;
        for (const TPreparedPage& page : FPages) {
            visit(page, top);
            top += Pixels(page.Size.height());
        }
    }

    QRect PaintedArea() const {
        QRect area;
        ForEachPage([&](const TPreparedPage& page, int top) {
            for (const auto& view : page.Views) {
                const QRectF box = view->Box().normalized();
                // A QRect made of two points includes both: a box from 0 to 10 at scale 1 covers
                // 11 pixels, which leaves room for the line on its far edge. The page's background
                // isn't counted, or it could stretch the cropped area.
                if (IsShown(*view, InExport) && view->Name != PageBackgroundName)
                    area |= QRect(QPoint(Pixels(box.left()), Pixels(box.top()) + top),
                                  QPoint(Pixels(box.right()), Pixels(box.bottom()) + top));
            }
        });
        return area;
    }

    void PaintOn(QPaintDevice& device) const {
        QPainter painter(&device);
        ForEachPage([&](const TPreparedPage& page, int top) {
            // This replaces the transform of the page before instead of adding to it. With an area
            // that starts at (20, 30), a page whose top is 1000 moves by (-20, 970).
            painter.setWorldTransform(QTransform::fromTranslate(-FArea.left(), top - FArea.top()));
            PaintPage(painter, page, FScale, InExport);
        });
    }

    QByteArray Metafile() const {
        TMetafileDevice device(FArea.size(), FResolution);
        PaintOn(device);
        return device.File();
    }

    QByteArray Bitmap() const {
        QImage image(FArea.size(), QImage::Format_RGB32);
        // An image that gets no memory is null; painting is skipped, and the writer below refuses
        // it, which raises the error.
        if (!image.isNull()) {
            // An inch is 0.0254 metres: 96 dots per inch are stored as 3780 per metre.
            image.setDotsPerMeterX(qRound(FResolution / 0.0254));
            image.setDotsPerMeterY(image.dotsPerMeterX());
            image.fill(Qt::white);
            PaintOn(image);
        }
        if (FOptions.Monochrome)
            image.convertTo(QImage::Format_Mono, Qt::ThresholdDither);

        const bool isPng = FOptions.Format == TImageFormat::Png;
        QBuffer buffer;
        QImageWriter writer(&buffer, isPng ? "png" : "jpeg");
        // The division rounds up so that Qt's way back, times 9 and divided by 91, meets the same
        // level: 7 gives 71 and again 7, while 70 would give 6.
        if (isPng) // Qt spreads the levels over 0 to 91
            writer.setCompression((std::clamp(FOptions.CompressionLevel, 0, 9) * 91 + 8) / 9);
        else
            writer.setQuality(FOptions.Quality);
        if (!writer.write(image))
            throw Exception(
                ErrorText("The picture of the report can't be made: %s", {writer.errorString()}));
        return buffer.data();
    }

    std::span<const TPreparedPage> FPages;
    const TImageOptions& FOptions;
    int FResolution;
    double FScale;
    QRect FArea;
};

} // namespace

QList<QByteArray> ExportImages(const TPreparedPages& pages, const TImageOptions& options) {
    QList<QByteArray> files;
    // Without pages the step may be 0, but then the loop doesn't run and the list is empty.
    const size_t pagesPerFile = options.Separate ? 1 : pages.size();
    for (size_t first = 0; first < pages.size(); first += pagesPerFile)
        files.append(TPageStack(std::span(pages).subspan(first, pagesPerFile), options).File());
    return files;
}
