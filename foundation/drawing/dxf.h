#pragma once

#include <QColor>
#include <QPointF>
#include <QStringList>

#include <variant>
#include <vector>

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

struct TDXFLine {
    QPointF P1, P2;
};

struct TDXFCircle {
    QPointF Centre;
    double Radius = 0;
};

/// Runs counter-clockwise from the first angle to the second, in degrees.
struct TDXFArc {
    QPointF Centre;
    double Radius = 0;
    double StartAngle = 0;
    double EndAngle = 0;
};

struct TDXFText {
    enum THAlign { Left, Centre, Right };
    enum TVAlign { Baseline, Bottom, Middle, Top };

    QPointF Position;
    double Height = 0; ///< of a capital letter
    double Angle = 0;  ///< degrees, counter-clockwise
    QString Text;
    THAlign HAlign = Left;
    TVAlign VAlign = Baseline;
};

struct TDXFPolyline {
    struct TVertex {
        QPointF P;
        /// Of the arc to the next vertex: the tangent of a quarter of its angle, positive when it
        /// runs counter-clockwise; 0 for a straight line.
        double Bulge = 0;
    };

    std::vector<TVertex> Vertices;
    bool Closed = false;
};

struct TDXFEntity {
    std::variant<TDXFLine, TDXFCircle, TDXFArc, TDXFText, TDXFPolyline> Shape;
    QColor Color; ///< invalid: the layer's own, drawn black
};

/// A drawing of lines, circles, arcs, texts and polylines, as CAD programs exchange it. Profile
/// sections are in millimetres. Y grows upwards.
class TOVDXF {
public:
    void Clear() { FEntities.clear(); }
    int Count() const { return int(FEntities.size()); }
    const std::vector<TDXFEntity>& Entities() const { return FEntities; }
    void Add(TDXFEntity entity) { FEntities.push_back(std::move(entity)); }

    TRectDXF GetLimits() const; ///< all zero for an empty drawing

    /// Draws the millimetres of the document at the scale and resolution, its point (originX,
    /// originY) at the pixel (x, y).
    void Draw(TVCLCanvasEml& surface, double dpi, int x, int y, double originX, double originY,
              double scale) const;

    void Translate(double dx, double dy);
    void MirrorCenterX(); ///< left and right change places; the limits stay
    void MirrorCenterY();
    /// Applies commands in order: "X" and "Y" mirror that coordinate at 0, "D" swaps X and Y,
    /// "T12.5,-3" moves. Raises Exception for another one.
    void Transform(const QStringList& commands);

    /// Moves all entities of the source to here, transformed.
    void CutPasteEntities(TOVDXF& source, const QStringList& commands = {});
    /// Adds the drawing of a file, transformed. Raises EFormatError when it is damaged; entities of
    /// other kinds are passed over.
    void AddFromStream(const QByteArray& file, const QStringList& commands = {});
    QByteArray SaveToBytes() const;

private:
    std::vector<TDXFEntity> FEntities;
};
