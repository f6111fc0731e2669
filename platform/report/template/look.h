#pragma once

#include <QColor>
#include <QString>

#include <array>

// How things look, as templates store it and scripts change it.

/// Sizes in a report are pixels at 96 dpi.
constexpr double ReportUnitsPerMm = 3.77953;
constexpr double ReportUnitsPerCm = 37.7953;

// A stored colour is 0x00BBGGRR, none, or one of the system's (0xFF0000nn).
constexpr int NoReportColour = 0x1FFFFFFF;
/// Invalid for none.
QColor ReportColour(int stored);

struct TReportFont {
    enum { Bold = 1, Italic = 2, Underline = 4, StrikeOut = 8 };

    QString Name = QStringLiteral("Arial");
    double Height = -13; ///< minus the em size in report units; if positive, that of a whole line
    int Color = 0;
    int Style = 0;

    double Em() const;
    int Size() const; ///< in points
    void SetSize(int points);
    bool operator==(const TReportFont&) const = default;
};

enum class TFrameStyle { Solid, Dash, Dot, DashDot, DashDotDot, Double, AltDot, Square };

struct TFrameLine {
    double Width = 1;
    int Color = 0;
    TFrameStyle Style = TFrameStyle::Solid;
};

struct TReportFrame {
    enum { Left = 1, Right = 2, Top = 4, Bottom = 8, AllSides = 15 };

    int Sides = 0;
    std::array<TFrameLine, 4> Lines; ///< in the order of the sides' bits
    bool DropShadow = false;
    int ShadowColor = 0;
    double ShadowWidth = 4;

    const TFrameLine& Pen() const { return Lines[0]; } ///< of a figure, which has no sides
};

enum class TFillStyle {
    Solid,
    Clear,
    Horizontal,
    Vertical,
    ForwardDiagonal,
    BackwardDiagonal,
    Cross,
    DiagonalCross,
};

struct TReportFill {
    int BackColor = NoReportColour;
    int ForeColor = 0; ///< of a hatching
    TFillStyle Style = TFillStyle::Solid;
};
