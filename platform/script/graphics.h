#pragma once

#include <QPointF>
#include <QString>

class QPainter;

// What scripts know as TFont, TPen, TBrush and TCanvas. Colours are 0x00BBGGRR.

struct TScriptFont {
    QString Name = QStringLiteral("Arial");
    int Height = -13; ///< minus the em size in pixels at 96 dpi
    int Color = 0;
    int Style = 0; ///< 1 bold, 2 italic, 4 underlined, 8 struck out
};

struct TScriptPen {
    int Color = 0;
    int Width = 1;
    int Style = 0; ///< solid, dash, dot, dash-dot, dash-dot-dot, clear
};

struct TScriptBrush {
    int Color = 0xFFFFFF;
    int Style = 0; ///< solid, clear, horizontal, vertical, two diagonals, cross, diagonal cross
};

struct TScriptCanvas {
    QPainter& Painter;
    TScriptFont Font = {};
    TScriptPen Pen = {};
    TScriptBrush Brush = {};
    QPointF PenPosition = {};
};
