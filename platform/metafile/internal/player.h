#pragma once

#include "platform/metafile/internal/device_context.h"
#include "platform/metafile/internal/record.h"

#include <unordered_map>

class QPainter;

/// The drawing's place, in pixels of the device that it was recorded for. Raises EFormatError when
/// the header tells none.
QRect FrameOf(const TEmfRecord& header);

/// Carries out the records of a metafile on a painter, whose state the caller has saved.
class TEmfPlayer {
public:
    TEmfPlayer(QPainter& painter, const TEmfRecord& header, const QRectF& target);

    void Play(const TEmfRecord& record);

private:
    // Each answers whether the record was one of its kind.
    bool PlayMapping(const TEmfRecord& record);
    bool PlayState(const TEmfRecord& record);
    bool PlayObject(const TEmfRecord& record);
    bool PlayClip(const TEmfRecord& record);
    bool PlayPath(const TEmfRecord& record);
    bool PlayLines(const TEmfRecord& record);
    bool PlayFigure(const TEmfRecord& record);
    bool PlayText(const TEmfRecord& record);
    bool PlayPicture(const TEmfRecord& record);

    QTransform ToDevice() const; ///< from logical units to the recorded device's pixels
    QTransform ToTarget() const { return ToDevice() * FDeviceToTarget; }
    void SetWorld(const QTransform& world);

    void Select(quint32 handle);

    // Painting. In a path bracket the lines and figures become part of the path instead.
    enum TParts { Outline = 1, Interior = 2, Both = 3 };
    void Draw(const QPainterPath& path, int parts); ///< in logical units
    void DrawOnTarget(const QPainterPath& path, int parts);
    /// Goes on from the current position to the end of the path.
    void DrawOn(const QPainterPath& path);
    QPainterPath ArcPath(const TEmfRecord& record, bool joined) const;
    QPen TargetPen() const;
    QBrush TargetBrush(const QBrush& brush) const;
    void ApplyClip();

    void DrawPicture(const QImage& picture, const QRectF& source, const QRectF& destination,
                     quint32 operation);
    void DrawString(const QString& text, QPointF reference, const std::vector<double>& advances);

    QPainter& FPainter;
    QTransform FDeviceToTarget;
    QSizeF FPixelsPerMm;

    TDeviceContext FContext;
    std::vector<TDeviceContext> FSaved;
    std::unordered_map<quint32, TEmfObject> FObjects;
    bool FInPath = false;
    bool FNewFigure = true;
    QPainterPath FPath; ///< in target coordinates
};
