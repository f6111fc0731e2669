/*
 * Turns what a QPainter draws into the records of an enhanced metafile, gathered in FFile. begin
 * writes the header and the mapping, updateState notes the transform, pen and brush and writes
 * other changes at once, the draw methods add their records, and end fills in the totals that the
 * header left open. Pens, brushes and fonts go through Select, which creates an object when it
 * differs from the current one of its kind. The painter's transform is applied here, so the file
 * holds mapped coordinates.
 */
#include "platform/metafile/internal/writer.h"

#include "platform/metafile/internal/dashes.h"
#include "platform/metafile/internal/dib.h"
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/raster_ops.h"
#include "platform/painting/hatching.h"

#include <QPainterPath>
#include <QPixmap>
#include <QTextLayout>
#include <QtEndian>

#include <cmath>

namespace {

/// Coordinates are kept in fractions of a pixel, so that the drawing stays sharp when it is
/// printed.
constexpr int UnitsPerPixel = 16;

QByteArray LittleEndian(qint32 number) {
    QByteArray bytes(4, Qt::Uninitialized);
    qToLittleEndian(number, bytes.data());
    return bytes;
}

/// The brush's picture: its own, or eight pixels of its pattern.
QImage Texture(const QBrush& brush) {
    if (brush.style() == Qt::TexturePattern)
        return brush.textureImage();
    QImage image(8, 8, QImage::Format_RGB32);
    // Patterns leave their gaps unpainted, and a new image has undefined pixels, so the white must
    // come first.
    image.fill(Qt::white);
    QPainter(&image).fillRect(image.rect(), brush);
    return image;
}

} // namespace

TNewRecord::TNewRecord(quint32 type) {
    // The 0 keeps the place of the record's size, which Bytes fills in.
    Add(type, 0);
}

void TNewRecord::AddNumber(qint32 number) {
    FBytes += LittleEndian(number);
}

TNewRecord& TNewRecord::AddColor(const QColor& color) {
    // Red takes the lowest byte: red 255, green 128 and blue 0 give 0x80FF.
    return Add(color.red() | color.green() << 8 | color.blue() << 16);
}

TNewRecord& TNewRecord::AddPoints(const QList<QPoint>& points) {
    for (const QPoint& point : points)
        Add(point.x(), point.y());
    return *this;
}

TNewRecord& TNewRecord::AddBytes(const QByteArray& bytes) {
    FBytes += bytes;
    // A record's length must be a multiple of 4: 10 bytes get 2 zeros, 12 get none.
    FBytes.append((4 - FBytes.size() % 4) % 4, '\0');
    return *this;
}

QByteArray TNewRecord::Bytes() const {
    // The size is put into a copy, so the record itself can still grow afterwards.
    return QByteArray(FBytes).replace(4, 4, LittleEndian(qint32(Size())));
}

// Since the engine claims the transforms of primitives and pixmaps, Qt hands over untransformed
// coordinates, and the draw methods must apply FTransform themselves.
TEmfWriter::TEmfWriter(const QSize& size, int dpi)
    : QPaintEngine(PrimitiveTransform | PatternTransform | PixmapTransform | PatternBrush |
                   PainterPaths | Antialiasing | RasterOpModes),
      FSize(size), FDpi(dpi) {}

void TEmfWriter::Write(const TNewRecord& record) {
    // The header's totals come from this array and this count, so records must not get into the
    // file by another way.
    FFile += record.Bytes();
    ++FRecordCount;
}

bool TEmfWriter::begin(QPaintDevice*) {
    FFile.clear();
    FRecordCount = 0;
    // The new file has no objects yet. Remembered ones would make Select skip their creation and
    // leave the drawing without them.
    std::fill(std::begin(FCurrent), std::end(FCurrent), TCurrent());
    FRop2 = Emf::CopyPen;

    // For the header's frame: 96 pixels at 96 dpi are one inch, 2540 hundredths of a millimetre.
    const auto hundredthsOfMm = [this](int pixels) { return qRound(pixels * 2540.0 / FDpi); };
    TNewRecord header(Emf::Header);
    // This box includes its last row and column, hence the -1; the frame after it is the full
    // size.
    header.Add(0, 0, FSize.width() - 1, FSize.height() - 1);
    header.Add(0, 0, hundredthsOfMm(FSize.width()), hundredthsOfMm(FSize.height()));
    header.Add(Emf::Signature, 0x10000);
    header.Add(0, 0, 0); // length, records and handles, told at the end
    header.Add(0, 0, 0); // no description, no palette
    // The device: 100 inches both ways, so that nothing is rounded.
    header.Add(100 * FDpi, 100 * FDpi, 2540, 2540);
    // The last two numbers are the device's size again, in micrometres: 2540 mm are 2540000.
    header.Add(0, 0, 0, 2540000, 2540000);
    Write(header);

    // The window is 16 times as large as the viewport, which makes a logical unit a sixteenth of a
    // pixel. The mode comes first, because the fixed modes ignore both extents.
    Write(TNewRecord(Emf::SetMapMode).Add(Emf::MapAnisotropic));
    Write(TNewRecord(Emf::SetWindowExt)
              .Add(FSize.width() * UnitsPerPixel, FSize.height() * UnitsPerPixel));
    Write(TNewRecord(Emf::SetViewportExt).Add(FSize.width(), FSize.height()));
    Write(TNewRecord(Emf::SetBkMode).Add(Emf::BkTransparent));
    // Matches drawTextItem, whose positions lie on the baseline.
    Write(TNewRecord(Emf::SetTextAlign).Add(Emf::AlignBaseline));
    return true;
}

bool TEmfWriter::end() {
    // The last number repeats the record's length: 8 bytes of type and size and three numbers of
    // 4.
    Write(TNewRecord(Emf::EndOfFile).Add(0, 16, 20));
    // One handle of each kind is in use, and one more while it changes.
    const int handleCount = 1 + 2 * int(std::size(FCurrent));
    // Overwrites the three zeros of begin, which follow 8 bytes of type and size, 32 of the two
    // boxes and 8 of the line with the signature. The last record is already written, so the
    // totals include it.
    FFile.replace(48, 12,
                  LittleEndian(qint32(FFile.size())) + LittleEndian(qint32(FRecordCount)) +
                      LittleEndian(handleCount));
    return true;
}

// The mean factor from the painter's units to those of the file: at a painter scale of 2, a length
// of 1 becomes 32.
double TEmfWriter::Scale() const {
    return std::sqrt(std::abs(FTransform.determinant())) * UnitsPerPixel;
}

void TEmfWriter::updateState(const QPaintEngineState& state) {
    const DirtyFlags dirty = state.state();
    // Has to come before the clip, which WriteClip maps with FTransform.
    if (dirty & DirtyTransform)
        FTransform = state.transform();
    if (dirty & DirtyPen)
        FPen = state.pen();
    if (dirty & DirtyBrush)
        FBrush = state.brush();
    // The origin is in pixels of the device, so it isn't multiplied by UnitsPerPixel.
    if (dirty & DirtyBrushOrigin)
        Write(TNewRecord(Emf::SetBrushOrg).Add(state.brushOrigin().x(), state.brushOrigin().y()));
    if (dirty & (DirtyClipPath | DirtyClipRegion | DirtyClipEnabled))
        WriteClip(*state.painter());
    if (dirty & DirtyCompositionMode) {
        // The place in the table plus 1 is the format's number. A mode that isn't in the table is
        // written as a plain copy.
        const auto* mode =
            std::find(std::begin(Rop2Modes), std::end(Rop2Modes), state.compositionMode());
        const int rop2 =
            mode == std::end(Rop2Modes) ? int(Emf::CopyPen) : int(mode - Rop2Modes) + 1;
        if (rop2 != FRop2)
            Write(TNewRecord(Emf::SetRop2).Add(rop2));
        // Kept for drawImage as well, which derives the operation for pictures from it.
        FRop2 = rop2;
    }
}

// Sets the painter's whole clip anew instead of narrowing the one in the file, so DrawPath can
// also call it to get rid of a clip of its own.
void TEmfWriter::WriteClip(const QPainter& painter) {
    Write(TNewRecord(Emf::ExtSelectClipRegion).Add(0, Emf::RegionCopy)); // everything
    if (!painter.hasClipping())
        return;
    // The painter gives its clip in its own coordinates, so it takes the same mapping as a drawn
    // path.
    WritePath(
        (FTransform * QTransform::fromScale(UnitsPerPixel, UnitsPerPixel)).map(painter.clipPath()));
    Write(TNewRecord(Emf::SelectClipPath).Add(Emf::RegionCopy));
}

// Does nothing if an equal object is current. Each kind has two handles that take turns, kind 0
// has 1 and 2, kind 1 has 3 and 4: the new object is created and selected under the free one
// before the old one is deleted, because an object must not be deleted while it is selected.
void TEmfWriter::Select(TObjectKind kind, quint32 type, const TNewRecord& creation) {
    TCurrent& current = FCurrent[kind];
    if (current.Creation == creation.Bytes())
        return;
    const quint32 firstHandle = 1 + 2 * quint32(kind);
    const quint32 old = current.Handle;
    current = {creation.Bytes(), old == firstHandle ? firstHandle + 1 : firstHandle};
    // The first 8 bytes, type and size, are dropped, as the new record has its own. The handle is
    // put in only here: as part of the creation it would make equal objects look different.
    Write(TNewRecord(type).Add(current.Handle).AddBytes(current.Creation.mid(8)));
    Write(TNewRecord(Emf::SelectObject).Add(current.Handle));
    if (old != 0)
        Write(TNewRecord(Emf::DeleteObject).Add(old));
}

// The width in file units. A cosmetic pen ignores the transform and is at least a pixel, 16 units,
// wide; another pen of width 2 at a painter scale of 3 gets 96.
double TEmfWriter::PenWidth() const {
    const double width =
        FPen.isCosmetic() ? std::max(FPen.widthF(), 1.0) * UnitsPerPixel : FPen.widthF() * Scale();
    return std::max(width, 1.0);
}

// Style and cap are passed in because WriteLines needs a solid pen with flat ends whatever FPen
// says. Colour, width and join still come from FPen.
void TEmfWriter::SelectPen(Qt::PenStyle style, Qt::PenCapStyle capStyle) {
    TNewRecord creation(Emf::ExtCreatePen);
    // These four say that the pen has no picture.
    creation.Add(0, 0, 0, 0);
    if (style == Qt::NoPen) {
        creation.Add(Emf::PenNull, 0, 0, 0, 0, 0);
    } else {
        // Round is 0 in the format, for caps as for the joins below.
        const int cap = capStyle == Qt::FlatCap     ? Emf::CapFlat
                        : capStyle == Qt::SquareCap ? Emf::CapSquare
                                                    : 0;
        const int join = FPen.joinStyle() == Qt::RoundJoin   ? 0
                         : FPen.joinStyle() == Qt::BevelJoin ? Emf::JoinBevel
                                                             : Emf::JoinMiter;
        creation.Add(Emf::PenGeometric | cap | join | Emf::PenSolid, qRound(PenWidth()),
                     Emf::BrushSolid);
        creation.AddColor(FPen.color()).Add(0, 0);
    }
    Select(Pen, Emf::ExtCreatePen, creation);
}

// All sorts of brushes share one kind in Select, so a picture replaces a plain colour and the
// other way round.
void TEmfWriter::SelectBrush(const QBrush& brush) {
    if (brush.style() == Qt::NoBrush) {
        Select(Brush, Emf::CreateBrush, TNewRecord(Emf::CreateBrush).Add(Emf::BrushNull, 0, 0));
    } else if (brush.style() == Qt::SolidPattern) {
        Select(Brush, Emf::CreateBrush,
               TNewRecord(Emf::CreateBrush).Add(Emf::BrushSolid).AddColor(brush.color()).Add(0));
    } else {
        const TDib dib = WriteDib(Texture(brush));
        TNewRecord creation(Emf::CreateDIBPatternBrush);
        // The offsets count the handle that Select puts in later: type and size take 8 bytes, the
        // handle 4 and these five numbers 20, so the picture's info starts at 32.
        creation.Add(0, 32, dib.Info.size(), 32 + dib.Info.size(), dib.Bits.size());
        creation.AddBytes(dib.Info).AddBytes(dib.Bits);
        Select(Brush, Emf::CreateDIBPatternBrush, creation);
    }
}

void TEmfWriter::drawPolygon(const QPointF* points, int count, PolygonDrawMode mode) {
    QPainterPath path;
    path.addPolygon(QPolygonF(QList<QPointF>(points, points + count)));
    path.setFillRule(mode == OddEvenMode ? Qt::OddEvenFill : Qt::WindingFill);
    if (mode != PolylineMode)
        path.closeSubpath();
    // An open line must not be filled, even if the painter has a brush set.
    DrawPath(path, mode == PolylineMode ? Qt::NoBrush : FBrush);
}

void TEmfWriter::drawPath(const QPainterPath& path) {
    DrawPath(path, FBrush);
}

// Writes what readers handle well in place of what they don't: hatches and dashes become separate
// lines, and a picture brush gets a plain fill below it. FPen is exchanged for some of these steps
// and must be put back, since the outline comes last.
void TEmfWriter::DrawPath(const QPainterPath& path, const QBrush& brush) {
    const bool dashed = FPen.style() != Qt::SolidLine && FPen.style() != Qt::NoPen;
    const bool outlined = FPen.style() == Qt::SolidLine;
    bool filled = brush.style() != Qt::NoBrush;
    if (path.isEmpty())
        return;
    const QPainterPath mapped =
        (FTransform * QTransform::fromScale(UnitsPerPixel, UnitsPerPixel)).map(path);

    // Many readers fill with the colour of a hatched brush, which hides what is below.
    if (IsHatched(brush)) {
        QList<QPolygonF> lines;
        for (const QLineF& line : HatchLines(brush, mapped.boundingRect(), 8 * UnitsPerPixel))
            lines << QPolygonF({line.p1(), line.p2()});
        // The shape becomes a clip within the present one, and the hatch lines run across its
        // whole bounding box. WriteClip below then brings back the painter's clip.
        WritePath(mapped);
        Write(TNewRecord(Emf::SelectClipPath).Add(Emf::RegionAnd));
        // WriteLines draws with FPen, so that takes the brush's colour for the moment. Width 0
        // makes it cosmetic, one pixel wide at any scale.
        const QPen pen = std::exchange(FPen, QPen(brush.color(), 0));
        WriteLines(lines);
        FPen = pen;
        WriteClip(*painter());
        filled = false;
    } else if (filled && brush.style() != Qt::SolidPattern) {
        // Readers without such brushes fill again with the colour before.
        const QImage colour =
            Texture(brush).scaled(1, 1, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
        // Scaled down to one pixel, the picture gives its mean colour. Without a pen the inner
        // call only fills, and its plain brush keeps it from getting to this branch again.
        const QPen pen = std::exchange(FPen, Qt::NoPen);
        DrawPath(path, colour.pixelColor(0, 0));
        FPen = pen;
    }
    // A dashed pen with a brush gets FillPath, which draws no outline; its dashes follow below, on
    // top of the fill.
    if (outlined || filled) {
        SelectPen(FPen.style(), FPen.capStyle());
        SelectBrush(filled ? brush : Qt::NoBrush);
        WritePath(mapped);
        Write(TNewRecord(outlined && filled ? Emf::StrokeAndFillPath
                         : filled           ? Emf::FillPath
                                            : Emf::StrokePath)
                  .AddBounds());
    }
    if (dashed) { // many readers draw dashed pens solid
        QList<qreal> pattern = FPen.dashPattern();
        // Qt counts dashes in pen widths: at a width of 32 units, a dash of 3 becomes 96.
        for (qreal& length : pattern)
            length *= PenWidth();
        WriteLines(Dashes(mapped, pattern));
    }
}

// Puts all lines into one record: the bounds, the numbers of lines and points, the count of each
// line and then the points of all. Flat ends keep dashes from growing into their gaps.
void TEmfWriter::WriteLines(const QList<QPolygonF>& lines) {
    SelectPen(Qt::SolidLine, Qt::FlatCap);
    QList<QPoint> points;
    TNewRecord record(Emf::PolyPolyline);
    for (const QPolygonF& line : lines)
        points += line.toPolygon();
    record.AddBounds().Add(lines.size(), points.size());
    for (const QPolygonF& line : lines)
        record.Add(line.size());
    Write(record.AddPoints(points));
}

// Expects file units and only defines the path. The caller must follow with a record that uses it,
// such as FillPath or SelectClipPath.
void TEmfWriter::WritePath(const QPainterPath& path) {
    Write(TNewRecord(Emf::SetPolyFillMode)
              .Add(path.fillRule() == Qt::OddEvenFill ? Emf::FillAlternate : Emf::FillWinding));
    Write(TNewRecord(Emf::BeginPath));
    QPoint start;
    for (int i = 0; i < path.elementCount();) {
        const QPainterPath::Element element = path.elementAt(i);
        if (element.isMoveTo()) {
            start = QPointF(element).toPoint();
            Write(TNewRecord(Emf::MoveTo).AddPoints({start}));
            ++i;
            continue;
        }
        // A run of lines, or of curves, each of three points.
        const int step = element.isLineTo() ? 1 : 3;
        QList<QPoint> points;
        // Qt stores a curve as three elements, of which only the first has the curve's type. Steps
        // of 3 land on those first ones, so two curves in a row become one record of 6 points.
        for (; i < path.elementCount() && path.elementAt(i).type == element.type; i += step)
            for (int j = 0; j < step; ++j)
                points << QPointF(path.elementAt(i + j)).toPoint();
        Write(TNewRecord(element.isLineTo() ? Emf::PolylineTo : Emf::PolyBezierTo)
                  .AddBounds()
                  .Add(points.size())
                  .AddPoints(points));
        const bool figureEnds = i == path.elementCount() || path.elementAt(i).isMoveTo();
        // Qt marks a closed figure just by a line back to its start, so equal ends after rounding
        // count as closed. CloseFigure then joins the two ends, where a pen would otherwise put
        // caps.
        if (figureEnds && points.last() == start)
            Write(TNewRecord(Emf::CloseFigure));
    }
    Write(TNewRecord(Emf::EndPath));
}

// Writes the characters with a step for each, so that a reader with another font can keep the
// line's width.
void TEmfWriter::drawTextItem(const QPointF& position, const QTextItem& item) {
    const QFont font = item.font();
    const QString text = item.text();
    // A font set in points has no pixel size, and the resolution gives it: 18 points at 96 dpi are
    // 24 pixels.
    const double pixelSize =
        font.pixelSize() > 0 ? font.pixelSize() : font.pointSizeF() * FDpi / 72;
    const double scaleX = std::hypot(FTransform.m11(), FTransform.m12()) * UnitsPerPixel;
    const double scaleY = std::hypot(FTransform.m21(), FTransform.m22()) * UnitsPerPixel;
    // The format counts tenths of a degree counter-clockwise, while Qt's angles grow clockwise: a
    // quarter turn gives -900.
    const int angle =
        qRound(-10 * qRadiansToDegrees(std::atan2(FTransform.m12(), FTransform.m11())));

    // Underlines are drawn as lines.
    constexpr int AnyCharset = 1 << 24;
    TNewRecord creation(Emf::CreateFont);
    // A negative height means the size of the letters and not of the line. It is kept from 0,
    // which would ask for a default size.
    creation.Add(-std::max(qRound(pixelSize * scaleY), 1), 0, angle, angle, font.weight(),
                 int(font.italic()) | AnyCharset, 0);
    QByteArray name;
    // The field has room for 32 characters, and the last must stay zero to end the name.
    for (const QChar c : font.family().left(31))
        name += LittleEndian(c.unicode()).left(2);
    creation.AddBytes(name.leftJustified(64, '\0'));
    // Seven numbers and 64 bytes of name make 92 so far; zeros fill the description up to 320.
    creation.AddBytes(QByteArray(320 - 92, '\0'));
    Select(Font, Emf::CreateFont, creation);

    QTextLayout layout(text, font, paintDevice());
    layout.beginLayout();
    const QTextLine line = layout.createLine();
    layout.endLayout();
    QByteArray characters, advances;
    int last = 0;
    for (int i = 0; i < text.size(); ++i) {
        characters += LittleEndian(text[i].unicode()).left(2);
        // Rounding the places and not the steps keeps errors from adding up: 10.4, 20.8 and 31.2
        // give steps of 10, 11 and 10. The cursor runs backwards in right-to-left text, hence the
        // abs below.
        const int next = qRound(line.cursorToX(i + 1) * scaleX);
        advances += LittleEndian(std::abs(next - last));
        last = next;
    }

    Write(TNewRecord(Emf::SetTextColor).AddColor(FPen.color()));
    constexpr int TextAt = 76;
    // The steps start after the padded text: 5 characters take 10 bytes, padded to 12, so the
    // steps are at 88.
    const qsizetype advancesAt = TextAt + (characters.size() + 3) / 4 * 4;
    Write(TNewRecord(Emf::ExtTextOutW)
              .AddBounds()
              .Add(2, 0, 0)
              .AddPoints({(FTransform.map(position) * UnitsPerPixel).toPoint()})
              .Add(text.size(), TextAt, 0, 0, 0, -1, -1, advancesAt)
              .AddBytes(characters)
              .AddBytes(advances));
}

void TEmfWriter::drawPixmap(const QRectF& target, const QPixmap& pixmap, const QRectF& source) {
    drawImage(target, pixmap.toImage(), source, Qt::AutoColor);
}

void TEmfWriter::drawImage(const QRectF& target, const QImage& image, const QRectF& source,
                           Qt::ImageConversionFlags) {
    QImage part = source == image.rect() ? image : image.copy(source.toAlignedRect());
    if (part.isNull())
        return;
    // The records below place a picture in an upright box, so a turned or sheared one is
    // transformed here. Its empty corners become transparent, which needs a format with alpha.
    if (FTransform.type() > QTransform::TxScale) {
        const QTransform toSize =
            QTransform::fromScale(target.width() / part.width(), target.height() / part.height());
        // Leaves out the shift, because the box below gives the place.
        const QTransform turn(FTransform.m11(), FTransform.m12(), FTransform.m21(),
                              FTransform.m22(), 0, 0);
        part = part.convertToFormat(QImage::Format_ARGB32_Premultiplied)
                   .transformed(toSize * turn, Qt::SmoothTransformation);
    }
    const QRectF box = FTransform.mapRect(target);
    const QPoint topLeft = (box.topLeft() * UnitsPerPixel).toPoint();
    // Both corners are rounded before the subtraction, so pictures that touch share the same edge
    // and leave no gap.
    const QPoint size = (box.bottomRight() * UnitsPerPixel).toPoint() - topLeft;
    const bool seeThrough = IsSeeThrough(part);
    const TDib dib = WriteDib(part, seeThrough);
    if (seeThrough) {
        // The bytes before the picture's info: type, size and the numbers added below, 27 of 4
        // bytes each. It must change along with them, as the offsets count from the record's
        // start.
        constexpr int HeadSize = 108;
        constexpr int BlendWithAlpha = 0x01FF0000;
        Write(TNewRecord(Emf::AlphaBlend)
                  .AddBounds()
                  .AddPoints({topLeft, size})
                  .Add(BlendWithAlpha, 0, 0)
                  .Add(0x3F800000, 0, 0, 0x3F800000, 0, 0) // the picture itself isn't transformed
                  .Add(0xFFFFFF, 0, HeadSize, dib.Info.size(), HeadSize + dib.Info.size(),
                       dib.Bits.size())
                  .Add(part.width(), part.height())
                  .AddBytes(dib.Info)
                  .AddBytes(dib.Bits));
        return;
    }
    // As above, but with 20 numbers before the info.
    constexpr int HeadSize = 80;
    // The four bits of the cases tell the result for each pairing of source and destination. Times
    // 0x11 they fill both halves of a byte, so the brush makes no difference: for 7 the cases are
    // 6 and the byte is 0x66, which is the exclusive or.
    const quint32 cases = quint32(FRop2 - 1);
    const quint32 operation = FRop2 == Emf::CopyPen ? Emf::SourceCopy : (cases * 0x11) << 16;
    Write(TNewRecord(Emf::StretchDIBits)
              .AddBounds()
              .AddPoints({topLeft})
              .Add(0, 0, part.width(), part.height())
              .Add(HeadSize, dib.Info.size(), HeadSize + dib.Info.size(), dib.Bits.size())
              .Add(0, operation)
              .AddPoints({size})
              .AddBytes(dib.Info)
              .AddBytes(dib.Bits));
}
