/*
 * Turns the records of a metafile into changes of a device context and into painting. The
 * constructor works out from the header how the recorded device's pixels fall on the target; after
 * that Play offers each record to one handler after another. Mapping records only change numbers
 * in the context, from which ToDevice builds the transformation anew whenever it is needed. Clips
 * and the current path are kept in target coordinates instead, so a later change of mapping
 * doesn't move them. Saving and restoring a state copies the whole context, clip included, but not
 * the current path.
 */
#include "platform/metafile/internal/player.h"

#include "platform/base/errors.h"
#include "platform/metafile/internal/emf_format.h"

#include <QPainter>

#include <cmath>

namespace {

// Each saved state is a full copy of the context, so a file of nothing but saves would otherwise
// eat up memory.
constexpr size_t MaxSaved = 4096;

QTransform ReadTransform(const TEmfRecord& record) {
    return {record.Float(8),  record.Float(12), record.Float(16),
            record.Float(20), record.Float(24), record.Float(28)};
}

QPainterPath RectPath(const QRectF& rect) {
    QPainterPath path;
    path.addRect(rect);
    return path;
}

/// All but the path.
QPainterPath Outside(const QPainterPath& path) {
    // The huge rectangle covers the path too, and under the default odd-even rule what is covered
    // twice becomes a hole.
    QPainterPath outside = RectPath(path.boundingRect().united(QRectF(-1e6, -1e6, 2e6, 2e6)));
    outside.addPath(path);
    return outside;
}

} // namespace

QRect FrameOf(const TEmfRecord& header) {
    const QRectF frame = header.Rect(24); // in hundredths of a millimetre
    const QPointF pixels = header.Point(72);
    const QPointF mm = header.Point(80);
    // Must come before the divisions below, and keeps zero sizes out of the scale.
    if (frame.isEmpty() || pixels.x() <= 0 || pixels.y() <= 0 || mm.x() <= 0 || mm.y() <= 0)
        throw EFormatError("Damaged metafile: it tells no size.");
    // A device of 1920 pixels on 480 mm has 0.04 pixels to a hundredth of a millimetre, so a frame
    // 10000 wide becomes 400 pixels.
    const double scaleX = pixels.x() / mm.x() / 100;
    const double scaleY = pixels.y() / mm.y() / 100;
    // Clamped while still a double, because converting one that doesn't fit into an int is
    // undefined.
    const auto bounded = [](double value) { return int(std::clamp(std::round(value), -1e9, 1e9)); };
    // At least one pixel each way, since the constructor divides by both sizes.
    return QRect(bounded(frame.x() * scaleX), bounded(frame.y() * scaleY),
                 std::max(bounded(frame.width() * scaleX), 1),
                 std::max(bounded(frame.height() * scaleY), 1));
}

// The divisions here run before the header is checked; in floating point a zero does no harm, and
// FrameOf then raises the error.
TEmfPlayer::TEmfPlayer(QPainter& painter, const TEmfRecord& header, const QRectF& target)
    : FPainter(painter), FPixelsPerMm(header.Int(72) / double(header.Int(80)),
                                      header.Int(76) / double(header.Int(84))) {
    const QRect frame = FrameOf(header);
    // Each call acts before the earlier ones, so read them from the last: take off the frame's
    // origin, scale, move to the target. With a frame at 50 and 200 wide, and a target at 10 and
    // 100 wide, 150 becomes (150 - 50) / 2 + 10 = 60.
    FDeviceToTarget.translate(target.x(), target.y());
    FDeviceToTarget.scale(target.width() / frame.width(), target.height() / frame.height());
    FDeviceToTarget.translate(-frame.x(), -frame.y());
}

// The chain stops at the first handler that answers true, so a handler must claim its records even
// when they change nothing. A record that none claims is passed over.
void TEmfPlayer::Play(const TEmfRecord& record) {
    PlayMapping(record) || PlayState(record) || PlayObject(record) || PlayClip(record) ||
        PlayPath(record) || PlayLines(record) || PlayFigure(record) || PlayText(record) ||
        PlayPicture(record);
}

bool TEmfPlayer::PlayMapping(const TEmfRecord& record) {
    // A zero leaves the old extent as it was, since ToDevice divides by the window's.
    const auto readExtent = [&](QSizeF& extent) {
        if (record.Int(8) != 0 && record.Int(12) != 0)
            extent = QSizeF(record.Int(8), record.Int(12));
    };
    // Multiplies by one number and divides by the next: 1000 with 1 and 2 becomes 500. Zero
    // multipliers are refused as well, for they would make the extent itself zero.
    const auto scaleExtent = [&](QSizeF& extent) {
        if (record.Int(8) != 0 && record.Int(12) != 0 && record.Int(16) != 0 && record.Int(20) != 0)
            extent = QSizeF(extent.width() * record.Int(8) / record.Int(12),
                            extent.height() * record.Int(16) / record.Int(20));
    };
    switch (record.Type()) {
    case Emf::SetMapMode:
        FContext.MapMode = record.Int(8);
        return true;
    case Emf::SetWindowOrg:
        FContext.WindowOrigin = record.Point(8);
        return true;
    case Emf::SetViewportOrg:
        FContext.ViewportOrigin = record.Point(8);
        return true;
    case Emf::SetWindowExt:
        readExtent(FContext.WindowExtent);
        return true;
    case Emf::SetViewportExt:
        readExtent(FContext.ViewportExtent);
        return true;
    case Emf::ScaleWindowExt:
        scaleExtent(FContext.WindowExtent);
        return true;
    case Emf::ScaleViewportExt:
        scaleExtent(FContext.ViewportExtent);
        return true;
    case Emf::SetWorldTransform:
        SetWorld(ReadTransform(record));
        return true;
    case Emf::ModifyWorldTransform:
        // In a product of QTransforms the left one acts first. With a world that doubles and a
        // record that moves by 10, mode 2 takes 1 to (1 + 10) * 2 = 22 and mode 3 takes it to 1 *
        // 2 + 10 = 12.
        switch (record.Int(32)) {
        case 1:
            FContext.World = {};
            break;
        case 2:
            SetWorld(ReadTransform(record) * FContext.World);
            break;
        case 3:
            SetWorld(FContext.World * ReadTransform(record));
            break;
        case 4:
            SetWorld(ReadTransform(record));
            break;
        }
        return true;
    }
    return false;
}

// Checks results as well as what was read, because repeated products can grow without end. The
// comparison is negated so that NaN fails it too, and the old world stays when it throws.
void TEmfPlayer::SetWorld(const QTransform& world) {
    for (const double value :
         {world.m11(), world.m12(), world.m21(), world.m22(), world.dx(), world.dy()})
        if (!(std::abs(value) < 1e9))
            throw EFormatError("Damaged metafile: impossible numbers in a transformation.");
    FContext.World = world;
}

QTransform TEmfPlayer::ToDevice() const {
    // The height is negative because y grows upwards in these modes. At 4 pixels to a millimetre,
    // tenths of a millimetre give 0.4, so 100 units are 40 pixels.
    const auto metric = [this](double unitsPerMm) {
        return QSizeF(FPixelsPerMm.width() / unitsPerMm, -FPixelsPerMm.height() / unitsPerMm);
    };
    QSizeF scale(1, 1);
    switch (FContext.MapMode) {
    case Emf::MapLoMetric:
        scale = metric(10);
        break;
    case Emf::MapHiMetric:
        scale = metric(100);
        break;
    case Emf::MapLoEnglish:
        scale = metric(100 / 25.4);
        break;
    case Emf::MapHiEnglish:
        scale = metric(1000 / 25.4);
        break;
    case Emf::MapTwips:
        scale = metric(1440 / 25.4);
        break;
    case Emf::MapIsotropic:
    case Emf::MapAnisotropic:
        scale = QSizeF(FContext.ViewportExtent.width() / FContext.WindowExtent.width(),
                       FContext.ViewportExtent.height() / FContext.WindowExtent.height());
        // One scale for both axes, the smaller, with each keeping its own sign: 2 and -3 become 2
        // and -2.
        if (FContext.MapMode == Emf::MapIsotropic) {
            const double smaller = std::min(std::abs(scale.width()), std::abs(scale.height()));
            scale = QSizeF(std::copysign(smaller, scale.width()),
                           std::copysign(smaller, scale.height()));
        }
        break;
    }
    // Applied from left to right: the world first, then the window's origin is taken off, the rest
    // scaled, and the viewport's origin added in device pixels.
    return FContext.World *
           QTransform::fromTranslate(-FContext.WindowOrigin.x(), -FContext.WindowOrigin.y()) *
           QTransform::fromScale(scale.width(), scale.height()) *
           QTransform::fromTranslate(FContext.ViewportOrigin.x(), FContext.ViewportOrigin.y());
}

bool TEmfPlayer::PlayState(const TEmfRecord& record) {
    switch (record.Type()) {
    case Emf::SetBkMode:
        FContext.Opaque = record.Int(8) == Emf::BkOpaque;
        return true;
    case Emf::SetBkColor:
        FContext.BkColor = record.Color(8);
        return true;
    case Emf::SetTextColor:
        FContext.TextColor = record.Color(8);
        return true;
    case Emf::SetTextAlign:
        FContext.TextAlign = record.UInt(8);
        return true;
    case Emf::SetPolyFillMode:
        FContext.FillRule = record.Int(8) == Emf::FillWinding ? Qt::WindingFill : Qt::OddEvenFill;
        return true;
    case Emf::SetRop2:
        // Kept within 1 to 16, so that the mode less one fits a table of 16.
        FContext.Rop2 = std::clamp(record.Int(8), 1, 16);
        return true;
    case Emf::SetMiterLimit:
        FContext.MiterLimit = std::max(record.Int(8), 1);
        return true;
    case Emf::SetArcDirection:
        FContext.ClockwiseArcs = record.Int(8) == 2;
        return true;
    case Emf::SetBrushOrg:
        FContext.BrushOrigin = record.Point(8);
        return true;
    case Emf::SaveDC:
        if (FSaved.size() >= MaxSaved)
            throw EFormatError("Damaged metafile: its states are nested too deep.");
        FSaved.push_back(FContext);
        return true;
    case Emf::RestoreDC: {
        // Counted back from now, or from the first one.
        const qint64 level = record.Int(8);
        // With three states saved, -1 gives index 2, the latest, and 1 gives index 0, the first.
        // Zero gives -1 and is ignored, like a level beyond the stack.
        const qint64 index = level < 0 ? qint64(FSaved.size()) + level : level - 1;
        if (index >= 0 && index < qint64(FSaved.size())) {
            FContext = FSaved[size_t(index)];
            // Drops the restored state together with those saved after it.
            FSaved.resize(size_t(index));
            // The painter knows nothing of the context, so its clip has to be set again.
            ApplyClip();
        }
        return true;
    }
    }
    return false;
}

// Most cases only work out a path and how to join it; the second switch then changes the list. The
// clip is what all paths of the list have in common, and an empty list means no clip at all.
bool TEmfPlayer::PlayClip(const TEmfRecord& record) {
    QPainterPath path;
    int mode = Emf::RegionAnd;
    switch (record.Type()) {
    case Emf::IntersectClipRect:
        path = ToTarget().map(RectPath(record.Rect(8)));
        break;
    case Emf::ExcludeClipRect:
        path = ToTarget().map(RectPath(record.Rect(8)));
        mode = Emf::RegionDiff;
        break;
    case Emf::OffsetClipRegion: {
        // The difference of two mapped points leaves the scale and turn but drops the origins, as
        // a distance should.
        const QPointF offset = ToTarget().map(record.Point(8)) - ToTarget().map(QPointF());
        for (QPainterPath& clip : FContext.Clip)
            clip.translate(offset);
        ApplyClip();
        return true;
    }
    case Emf::SelectClipPath:
        path = FPath;
        path.setFillRule(FContext.FillRule);
        // Selecting the path as a clip uses it up, as drawing it does.
        FPath.clear();
        mode = record.Int(8);
        break;
    case Emf::ExtSelectClipRegion:
        mode = record.Int(12);
        if (record.UInt(8) > 0) {
            // Where rectangles overlap, the odd-even rule would cut holes.
            path.setFillRule(Qt::WindingFill);
            const quint32 count = record.UInt(24);
            record.Bytes(48, qsizetype(count) * 16);
            for (quint32 i = 0; i < count; ++i)
                path.addRect(record.Rect(48 + qsizetype(i) * 16));
            // These rectangles are already in device pixels, so the logical mapping must not be
            // applied.
            path = FDeviceToTarget.map(path);
        } else if (mode == Emf::RegionCopy) { // everything
            FContext.Clip.clear();
            ApplyClip();
            return true;
        }
        break;
    default:
        return false;
    }

    switch (mode) {
    case Emf::RegionAnd:
        FContext.Clip << path;
        break;
    case Emf::RegionDiff:
        FContext.Clip << Outside(path);
        break;
    case Emf::RegionCopy:
        FContext.Clip = {path};
        break;
    case Emf::RegionOr:
        // With an empty list everything shows already, and there is nothing to add.
        if (FContext.Clip.size() == 1) {
            FContext.Clip[0].setFillRule(Qt::WindingFill);
            FContext.Clip[0].addPath(path);
        }
        break;
    }
    ApplyClip();
    return true;
}

void TEmfPlayer::ApplyClip() {
    // QPainter can't take back a single clip path, so this returns to the state that the caller
    // saved and saves it again for the next time. Anything else set on the painter since then is
    // lost too.
    FPainter.restore();
    FPainter.save();
    for (const QPainterPath& path : FContext.Clip)
        FPainter.setClipPath(path, Qt::IntersectClip);
}

bool TEmfPlayer::PlayPath(const TEmfRecord& record) {
    // Takes the fill rule in force now, not the one at the time of building, and leaves the path
    // empty, so a second drawing record finds nothing.
    const auto draw = [this](int parts) {
        FPath.setFillRule(FContext.FillRule);
        DrawOnTarget(FPath, parts);
        FPath.clear();
    };
    switch (record.Type()) {
    case Emf::BeginPath:
        FPath.clear();
        FInPath = FNewFigure = true;
        return true;
    case Emf::EndPath:
        // The path itself stays for the fill, stroke or clip record that follows.
        FInPath = false;
        return true;
    case Emf::AbortPath:
        FPath.clear();
        FInPath = false;
        return true;
    case Emf::CloseFigure:
        FPath.closeSubpath();
        // What is drawn next must start a figure of its own rather than go on from the closed one.
        FNewFigure = true;
        return true;
    case Emf::FillPath:
        draw(Interior);
        return true;
    case Emf::StrokePath:
        draw(Outline);
        return true;
    case Emf::StrokeAndFillPath:
        draw(Both);
        return true;
    }
    return false;
}
