#pragma once

#include <QColor>
#include <QFont>
#include <QImage>
#include <QPen>
#include <QPolygonF>

class QPainter;
class TOVDXF;

enum TPenStyle { psSolid, psDash, psDot, psDashDot, psDashDotDot, psClear };
/// How a drawn pixel joins what is below: pmCopy replaces it, pmNot inverts it.
enum TPenMode { pmCopy, pmNot, pmWhite };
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
enum TFontStyle { fsBold = 1, fsItalic = 2, fsUnderline = 4, fsStrikeOut = 8 };
Q_DECLARE_FLAGS(TFontStyles, TFontStyle)
Q_DECLARE_OPERATORS_FOR_FLAGS(TFontStyles)
enum TTextAlign { taLeft, taRight };

class TVCLPenEml {
public:
    QColor GetColor() const { return FColor; }
    void SetColor(const QColor& color) { FColor = color; }
    int GetWidth() const { return FWidth; } ///< pixels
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

class TVCLBrushEml {
public:
    QColor GetColor() const { return FColor; }
    void SetColor(const QColor& color); ///< a clear brush becomes solid
    TBrushStyle GetStyle() const { return FStyle; }
    void SetStyle(TBrushStyle style) { FStyle = style; }

private:
    QColor FColor = Qt::white;
    TBrushStyle FStyle = bsSolid;
};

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
    void SetColor(const QColor& color) { FColor = color; }

private:
    QString FName = "Arial";
    int FSize = 10;
    TFontStyles FStyle;
    QColor FColor = Qt::black;
};

/// The surface of every drawing: paints on a screen, picture, printer or metafile, or records the
/// same calls into a DXF document. Coordinates are pixels, Y grows downwards. Several surfaces may
/// paint through one painter; each keeps its own pen, brush and font.
class TVCLCanvasEml {
public:
    /// Without a resolution it takes the device's.
    explicit TVCLCanvasEml(QPainter& painter, int dpi = 0);
    /// Records into the document instead of painting; one pixel becomes one unit.
    explicit TVCLCanvasEml(TOVDXF& document, int dpi = 96);
    ~TVCLCanvasEml();
    TVCLCanvasEml(const TVCLCanvasEml&) = delete;
    TVCLCanvasEml& operator=(const TVCLCanvasEml&) = delete;

    TVCLPenEml RARAze;     ///< the pen
    TVCLBrushEml RAREziva; ///< the brush
    TVCLFontEml DAROzer;   ///< the font

    QPainter* Painter() const { return FPainter; } ///< null while recording
    bool RecordsDXF() const { return FDocument; }

    int CanvasDPI() const { return FDpi; }
    void SetCanvasDPI(int dpi) { FDpi = dpi; }
    double FontScale = 1; ///< zoom of a preview
    /// The font size for a drawing zoomed by FontScale; printers (above 96 DPI) need no zoom.
    double FontSizeMul(double size) const;

    // Lines, drawn with the pen
    void MoveTo(double x, double y);
    void LineTo(double x, double y);
    void LinieIngrosata(double x, double y); ///< like LineTo
    void Line(double x1, double y1, double x2, double y2);
    void Line(const QPointF& p1, const QPointF& p2) { Line(p1.x(), p1.y(), p2.x(), p2.y()); }
    void SetPixel(int x, int y, const QColor& color);
    /// Part of the ellipse in the box, counter-clockwise on the screen from the direction of the
    /// start point to that of the end point. A DXF document gets the circle's exact centre and
    /// radius.
    void Arc(const QRect& box, const QPoint& start, const QPoint& end, const QPointF& centre,
             double radius);

    // Figures, outlined with the pen and filled with the brush. The right and bottom edge of a box
    // lie outside the figure.
    void Rectangle(int x1, int y1, int x2, int y2);
    void Ellipse(int x1, int y1, int x2, int y2);
    void Circle(double x, double y, double radius);
    void Chord(const QRect& box, const QPoint& start, const QPoint& end, const QPointF& centre,
               double radius);
    void Polygon(const QPolygon& points);
    void PolygonF(const QPolygonF& points);
    void FillRect(const QRect& rectangle); ///< without outline

    // Texts. A solid brush gives them a background.
    void TextOut(int x, int y, const QString& text); ///< from the top left corner, or the top right
    void SetTextAlign(TTextAlign align) { FTextAlign = align; }
    void CanvasTextRect(const QRect& rectangle, int x, int y, const QString& text); ///< clipped
    /// Reads upwards. The point is the text's lower left corner, or its middle.
    void AfiseazaTextRotit90(int x, int y, const QString& text, bool centred = false);
    int TextWidth(const QString& text) const;
    int TextHeight(const QString& text) const;

    // A picture as brush, until it is reset
    void SetBrushBitmap(const QImage& bitmap, const QString& name);
    void SetLastBrushBitmap(); ///< the one before the reset again
    void ResetBrushBitmap();
    const QImage& LastBrushBitmap() const { return FLastBrushBitmap; }
    const QString& LastBrushBitmapName() const { return FLastBrushBitmapName; }

private:
    QPainter* FPainter = nullptr;
    TOVDXF* FDocument = nullptr;
    int FDpi;
    QPointF FPosition;
    TTextAlign FTextAlign = taLeft;
    QImage FLastBrushBitmap;
    QString FLastBrushBitmapName;
    bool FUsesBrushBitmap = false;
};
