#pragma once

#include "foundation/drawing/dxf_entities.h"

#include <QStringList>

class QTransform;
class TVCLCanvasEml;

/// Bounds in a drawing whose Y grows upwards.
struct TRectDXF {
    double Left = 0;
    double Top = 0;
    double Right = 0;
    double Bottom = 0;

    void Clear() { *this = {}; }
    double Width() const { return Right - Left; }
    double Height() const { return Top - Bottom; }
    bool operator==(const TRectDXF&) const = default;
};

/// A drawing of lines, circles, arcs, texts and polylines, as CAD programs exchange it. Those of
/// profiles and of sections through windows are in millimetres.
class TOVDXF {
public:
    void Clear() { FEntities.clear(); }
    int Count() const { return int(FEntities.size()); }
    const std::vector<TDXFEntity>& Entities() const { return FEntities; }
    void Add(TDXFEntity entity) { FEntities.push_back(std::move(entity)); }

    TRectDXF GetLimits() const; ///< all zero for an empty drawing

    /// Draws millimetres at a scale and resolution, so that the document's point (originX, originY)
    /// comes to the pixel (x, y).
    void Draw(TVCLCanvasEml& surface, double dpi, int x, int y, double originX, double originY,
              double scale) const;

    void Translate(double dx, double dy);
    void MirrorCenterX(); ///< left and right change places; the limits stay
    void MirrorCenterY();
    /// Carries out commands in order: "X" and "Y" change that coordinate's sign, "D" swaps the two,
    /// "T12.5,-3" moves. Raises Exception for any other one.
    void Transform(const QStringList& commands);

    /// Moves all of the source to here, transformed.
    void CutPasteEntities(TOVDXF& source, const QStringList& commands = {});
    /// Adds the drawing of a file, transformed. Raises EFormatError when it is damaged. Blocks are
    /// taken apart, ellipses and splines become polylines; other kinds of entity, and what stands
    /// on the drawing's paper, are passed over.
    void AddFromStream(const QByteArray& file, const QStringList& commands = {});
    QByteArray SaveToBytes() const;

private:
    void Apply(const QTransform& transform);

    std::vector<TDXFEntity> FEntities;
};
