#pragma once

#include <QBrush>
#include <QColor>
#include <QPainterPath>
#include <QTransform>

#include <variant>
#include <vector>

struct TEmfPen {
    Qt::PenStyle Style = Qt::SolidLine; ///< or NoPen, or CustomDashLine
    QBrush Brush = Qt::black;
    double Width = 0; ///< logical units; 0 is one pixel
    Qt::PenCapStyle Cap = Qt::RoundCap;
    Qt::PenJoinStyle Join = Qt::RoundJoin;

    enum TDashUnit { Pixels, Widths, LogicalUnits };
    std::vector<double> Dashes; ///< of a CustomDashLine: drawn, left out, drawn …
    TDashUnit DashUnit = Pixels;
};

struct TEmfFont {
    QString Name = "Arial";
    double Height = 0; ///< logical units: of the whole line, or negative of the letters; 0: usual
    double Width = 0;  ///< average of the letters; 0: as the font has it
    double Angle = 0;  ///< degrees, counter-clockwise
    int Weight = 400;
    bool Italic = false;
    bool Underline = false;
    bool StrikeOut = false;
};

using TEmfObject = std::variant<std::monostate, TEmfPen, QBrush, TEmfFont>;

/// What SaveDC keeps.
struct TDeviceContext {
    // From logical units to pixels of the device that the file was recorded for
    int MapMode = 1;
    QPointF WindowOrigin, ViewportOrigin;
    QSizeF WindowExtent{1, 1}, ViewportExtent{1, 1};
    QTransform World;

    TEmfPen Pen;
    QBrush Brush = Qt::white;
    TEmfFont Font;
    QColor TextColor = Qt::black;
    QColor BkColor = Qt::white;
    bool Opaque = true;
    Qt::FillRule FillRule = Qt::OddEvenFill;
    int Rop2 = 13;
    quint32 TextAlign = 0;
    double MiterLimit = 10;
    bool ClockwiseArcs = false;
    QPointF BrushOrigin; ///< pixels
    QPointF Position;    ///< logical units

    /// Painted is what lies within all of them, in target coordinates.
    QList<QPainterPath> Clip;
};
