/*
 * Finds the picture file inside stored bytes, decodes it as an image or a metafile, and paints it
 * into a view's box. GetData picks the source for each record, a file link before a bound field,
 * then masks a colour and adapts the view's size; DrawContent only places the result. The original
 * bytes stay with the picture, so that the same file isn't decoded again for the next record.
 */
#include "platform/report/views/picture_view.h"

#include "platform/base/errors.h"
#include "platform/data/field.h"
#include "platform/metafile/metafile.h"
#include "platform/report/views/text/expression_text.h"

#include <QPainter>

namespace {

/// Passes over what templates and blob fields put before a picture's file.
QByteArray PictureFileIn(const QByteArray& data) {
    constexpr qsizetype LongestPrefix = 80;
    // The number is how far a signature lies from the file's start: " EMF" stands 40 bytes into
    // the header, so the file begins 40 bytes before it.
    static constexpr std::pair<QByteArrayView, int> Signatures[] = {
        {"\x89PNG", 0}, {"\xFF\xD8\xFF", 0}, {"GIF8", 0}, {" EMF", 40}, {"BM", 0}};
    // The earliest start wins, whatever the order of the table. With ten bytes before "GIF8", the
    // result begins at the eleventh.
    for (qsizetype start = 0; start < std::min(LongestPrefix, data.size()); ++start) {
        for (const auto& [signature, offset] : Signatures) {
            if (start + offset < data.size() &&
                QByteArrayView(data).sliced(start + offset).startsWith(signature))
                return data.mid(start);
        }
    }
    // Icons have no signature in the table, so they are known by their class name alone: a length
    // byte and five letters, six bytes in all.
    return data.startsWith("\x05TIcon") ? data.mid(6) : data;
}

} // namespace

// FData keeps the bytes as given, prefix included, because LoadPicture compares against them.
TReportPicture::TReportPicture(const QByteArray& data) : FData(data) {
    const QByteArray file = PictureFileIn(data);
    if (file.mid(40, 4) != " EMF") {
        // Bytes that can't be decoded give a null image, whose size is empty, and so IsEmpty
        // holds.
        FImage = QImage::fromData(file);
        return;
    }
    try {
        FMetafile = std::make_shared<TMetafile>(file);
    } catch (const EFormatError&) {
        // No picture, as for a damaged file of the other kinds.
    }
}

QSize TReportPicture::Size() const {
    return FMetafile ? FMetafile->Size() : FImage.size();
}

QImage TReportPicture::Image() const {
    // The longer side becomes 1500 pixels, also for small metafiles: 300 by 200 turns into 1500 by
    // 1000.
    return FMetafile ? FMetafile->ToImage(Size().scaled(1500, 1500, Qt::KeepAspectRatio)) : FImage;
}

TReportPicture TReportPicture::WithoutColour(const QColor& transparent) const {
    TReportPicture masked = *this;
    // Metafiles have no image here and stay as they are. A masked image has an alpha channel, so
    // masking it again for the next record changes nothing.
    if (FImage.isNull() || FImage.hasAlphaChannel())
        return masked;
    // The cast below needs 32-bit pixels. They are opaque after the conversion, as is the colour
    // from rgb(), so whole values can be compared.
    masked.FImage.convertTo(QImage::Format_ARGB32);
    for (int y = 0; y < FImage.height(); ++y) {
        QRgb* line = reinterpret_cast<QRgb*>(masked.FImage.scanLine(y));
        std::replace(line, line + FImage.width(), transparent.rgb(), qRgba(255, 255, 255, 0));
    }
    return masked;
}

void TReportPicture::Draw(QPainter& painter, const QRectF& target) const {
    if (FMetafile)
        FMetafile->Play(painter, target);
    else
        painter.drawImage(target, FImage);
}

void TPictureView::LoadPicture(const QByteArray& file) {
    if (file != Picture.Data())
        Picture = TReportPicture(file);
}

QByteArray TPictureView::FileOf(const TField& field) const {
    // A blob of text gives no bytes, which empties the picture.
    const bool isBinary = IsBlobKind(field.Kind()) && !IsTextKind(field.Kind());
    return isBinary ? field.AsBytes() : QByteArray();
}

void TPictureView::GetData(IViewData& data) {
    if (!FileLink.isEmpty()) {
        const QString link =
            TExpressionText(FileLink).TrustedIn(FDesignedLink, data).Expanded(data);
        // The exchange stores the new link while it compares the old one, so a repeated link reads
        // no file. A link that is empty from the start leaves the template's picture alone.
        if (link != std::exchange(FLoadedLink, link))
            LoadPicture(link.isEmpty() ? QByteArray() : data.ReadFile(link));
    } else if (const TField* field = BoundField(data)) {
        LoadPicture(FileOf(*field));
    }
    // Masking follows loading, since a newly loaded picture has its full colours again.
    if (Transparent)
        Picture = Picture.WithoutColour(ReportColour(TransparentColor));
    if (AutoSize && !Picture.IsEmpty()) {
        Width = Picture.Size().width();
        Height = Picture.Size().height();
    }
}

void TPictureView::DrawContent(const TViewCanvas& canvas) const {
    if (Picture.IsEmpty())
        return;
    // At its natural size, a pixel takes one report unit.
    QRectF target(Box().topLeft(), Picture.Size());
    if (Stretched) {
        // A picture of 200 by 100 in a box of 100 by 100 becomes 100 by 50 when the ratio is kept.
        target.setSize(target.size().scaled(Box().size(), KeepAspectRatio ? Qt::KeepAspectRatio
                                                                          : Qt::IgnoreAspectRatio));
    } else {
        // Only an unstretched picture can stick out of the box. Intersecting keeps a clip that is
        // already set.
        canvas.Painter.setClipRect(Box(), Qt::IntersectClip);
    }
    if (Center)
        target.moveCenter(Box().center());
    Picture.Draw(canvas.Painter, target);
}

void AddPictureClass(TReportClasses& classes) {
    using T = TPictureView;
    // Width and height follow from the data, so their setters ignore what a template stores.
    classes.Add<T>("TfrxPictureView", "TfrxView")
        .Computed(
            "Picture.Data", [](const T& view) { return view.Picture.Data(); }, &T::LoadPicture)
        .Computed(
            "Picture.Width", [](const T& view) { return view.Picture.Size().width(); },
            [](T&, int) {})
        .Computed(
            "Picture.Height", [](const T& view) { return view.Picture.Size().height(); },
            [](T&, int) {})
        .Property("FileLink", &T::FileLink)
        .Property("Stretched", &T::Stretched)
        .Property("KeepAspectRatio", &T::KeepAspectRatio)
        .Property("Center", &T::Center)
        .Property("AutoSize", &T::AutoSize)
        .Property("Transparent", &T::Transparent)
        .Property("TransparentColor", &T::TransparentColor);
}
