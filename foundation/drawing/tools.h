#pragma once

#include "foundation/records/colours.h"

#include <QColor>
#include <QFont>

/// A colour to draw with, also from its stored form 0x00BBGGRR. Of the system's colours that can be
/// stored instead, the window's text is black and any other one white.
class TCuloareDesen : public QColor {
public:
    TCuloareDesen(const QColor& colour) : QColor(colour) {}
    TCuloareDesen(Qt::GlobalColor colour) : QColor(colour) {}
    TCuloareDesen(TColor colour);
};

enum TPenStyle { psSolid, psDash, psDot, psDashDot, psDashDotDot, psClear };
/// How a line joins what is below: it covers it, inverts it, or is white whatever its colour.
enum TPenMode { pmCopy, pmNot, pmWhite };

class TVCLPenEml {
public:
    QColor GetColor() const { return FColor; }
    void SetColor(const TCuloareDesen& colour) { FColor = colour; }
    int GetWidth() const { return FWidth; } ///< pixels; 0 draws one, too
    void SetWidth(int width) { FWidth = width; }
    TPenStyle GetStyle() const { return FStyle; }
    void SetStyle(TPenStyle style) { FStyle = style; }
    TPenMode GetMode() const { return FMode; }
    void SetMode(TPenMode mode) { FMode = mode; }

private:
    QColor FColor = Qt::black;
    int FWidth = 1;
    TPenStyle FStyle = psSolid;
    TPenMode FMode = pmCopy;
};

enum TBrushStyle {
    bsSolid,
    bsClear,
    bsHorizontal,
    bsVertical,
    bsFDiagonal,
    bsBDiagonal,
    bsCross,
    bsDiagCross
};

class TVCLBrushEml {
public:
    QColor GetColor() const { return FColor; }
    void SetColor(const TCuloareDesen& colour); ///< a clear brush becomes solid
    TBrushStyle GetStyle() const { return FStyle; }
    void SetStyle(TBrushStyle style) { FStyle = style; }

private:
    QColor FColor = Qt::white;
    TBrushStyle FStyle = bsSolid;
};

enum TFontStyle { fsBold = 1, fsItalic = 2, fsUnderline = 4, fsStrikeOut = 8 };
Q_DECLARE_FLAGS(TFontStyles, TFontStyle)
Q_DECLARE_OPERATORS_FOR_FLAGS(TFontStyles)

class TVCLFontEml {
public:
    void Assign(const QFont& font); ///< all but the colour
    QString GetName() const { return FName; }
    void SetName(const QString& name) { FName = name; }
    int GetSize() const { return FSize; } ///< points
    void SetSize(int size) { FSize = size; }
    TFontStyles GetStyle() const { return FStyle; }
    void SetStyle(TFontStyles style) { FStyle = style; }
    QColor GetColor() const { return FColor; }
    void SetColor(const TCuloareDesen& colour) { FColor = colour; }

private:
    QString FName = "Arial";
    int FSize = 10;
    TFontStyles FStyle;
    QColor FColor = Qt::black;
};
