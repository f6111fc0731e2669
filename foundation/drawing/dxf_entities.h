#pragma once

#include "foundation/geometry/points.h"

#include <QColor>
#include <QString>

#include <variant>
#include <vector>

// What a DXF drawing is made of. Y grows upwards, and angles are degrees, counter-clockwise.

struct TDXFLine {
    TPointD P1;
    TPointD P2;
};

struct TDXFCircle {
    TPointD Centre;
    double Radius = 0;
};

/// Runs counter-clockwise from the first angle to the second.
struct TDXFArc {
    TPointD Centre;
    double Radius = 0;
    double StartAngle = 0;
    double EndAngle = 0;
};

struct TDXFText {
    enum THAlign { Left, Centre, Right };
    enum TVAlign { Baseline, Bottom, Middle, Top };

    TPointD Position;
    double Height = 0; ///< of a capital letter
    double Angle = 0;
    QString Text;
    THAlign HAlign = Left;
    TVAlign VAlign = Baseline;
};

struct TDXFPolyline {
    struct TVertex {
        TPointD P;
        /// Of the arc to the next vertex: the tangent of a quarter of its angle, positive when it
        /// runs counter-clockwise. 0 for a straight line.
        double Bulge = 0;
    };

    std::vector<TVertex> Vertices;
    bool Closed = false;
};

using TDXFShape = std::variant<TDXFLine, TDXFCircle, TDXFArc, TDXFText, TDXFPolyline>;

struct TDXFEntity {
    TDXFShape Shape;
    QColor Colour; ///< invalid: the usual one, black on paper
};
