/*
 * Gives scripts a canvas to draw on, with font, pen and brush, and the constants for colours and
 * styles. Scripts change these tools as plain data; their values are converted for the QPainter
 * only when a shape or text is drawn. MoveTo and LineTo share the canvas's pen position. Colours
 * are numbers with red in the lowest byte; a style is a set of bits for fonts and an index for
 * pens and brushes.
 */
#include "platform/script/graphics.h"

#include "platform/script/standard/standard.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

namespace Scripting {
namespace {

// Points become pixels at 96 to the inch: 12 points are 16 pixels.
constexpr double PixelsInAPoint = 96.0 / 72;
constexpr int LargestFont = 10000;

// clMaroon, 0x000080, gives red 128 without green or blue. Bits above the third byte are dropped,
// so clNone comes out as white.
QColor ColourOf(int bgr) {
    return {bgr & 0xFF, bgr >> 8 & 0xFF, bgr >> 16 & 0xFF};
}

QFont FontOf(const TScriptFont& own) {
    QFont font(own.Name);
    // The sign of Height does not matter here: -16 and 16 both give 16 pixels. Widening comes
    // before abs, because the lowest int has no positive counterpart, and 0 becomes 1, since Qt
    // accepts only pixel sizes above 0.
    font.setPixelSize(int(std::clamp<qint64>(std::abs(qint64(own.Height)), 1, LargestFont)));
    font.setBold(own.Style & 1);
    font.setItalic(own.Style & 2);
    font.setUnderline(own.Style & 4);
    font.setStrikeOut(own.Style & 8);
    return font;
}

template <class T, size_t N>
T StyleAt(const T (&styles)[N], int index) {
    // A negative index turns into a huge size_t, so one comparison covers both ends. An index
    // outside the table gets the first style.
    return styles[size_t(index) < N ? size_t(index) : 0];
}

/// The painter, with the canvas's pen and brush.
QPainter& PainterOf(TScriptCanvas& canvas) {
    // Both tables must keep the order of the ps and bs enumerations registered below, whose
    // numbers are the indexes here.
    static constexpr Qt::PenStyle pens[] = {Qt::SolidLine,   Qt::DashLine,       Qt::DotLine,
                                            Qt::DashDotLine, Qt::DashDotDotLine, Qt::NoPen};
    static constexpr Qt::BrushStyle brushes[] = {
        Qt::SolidPattern, Qt::NoBrush,      Qt::HorPattern,   Qt::VerPattern,
        Qt::FDiagPattern, Qt::BDiagPattern, Qt::CrossPattern, Qt::DiagCrossPattern};
    // Set anew for each shape, because the script may have changed its tools and TextOut leaves
    // the font's colour as the painter's pen.
    canvas.Painter.setPen(QPen(ColourOf(canvas.Pen.Color), std::clamp(canvas.Pen.Width, 0, 1000),
                               StyleAt(pens, canvas.Pen.Style)));
    canvas.Painter.setBrush(
        QBrush(ColourOf(canvas.Brush.Color), StyleAt(brushes, canvas.Brush.Style)));
    return canvas.Painter;
}

// Registers what fonts, pens and brushes have in common. Assign copies the whole struct.
template <class T>
TScriptClass<T> AddTool(TScriptLibrary& library, const QString& name) {
    return library.AddClass<T>(name, "TPersistent")
        .Method("constructor Create", [] { return std::make_unique<T>(); })
        .Method("procedure Assign(Source: TPersistent)", [](T& tool, T& source) { tool = source; })
        .Property("Color: TColor", &T::Color)
        .Property("Style: Integer", &T::Style,
                  [](T& tool, const TScriptValue& style) { tool.Style = SetOf(style); });
}

void AddGraphicsConstants(TScriptLibrary& library) {
    // The fs values are single bits, matching the tests in FontOf, so bold and italic together are
    // 3.
    constexpr std::pair<const char*, int> constants[] = {
        {"clBlack", 0x000000},  {"clMaroon", 0x000080},  {"clGreen", 0x008000},
        {"clOlive", 0x008080},  {"clNavy", 0x800000},    {"clPurple", 0x800080},
        {"clTeal", 0x808000},   {"clGray", 0x808080},    {"clSilver", 0xC0C0C0},
        {"clRed", 0x0000FF},    {"clLime", 0x00FF00},    {"clYellow", 0x00FFFF},
        {"clBlue", 0xFF0000},   {"clFuchsia", 0xFF00FF}, {"clAqua", 0xFFFF00},
        {"clWhite", 0xFFFFFF},  {"clLtGray", 0xC0C0C0},  {"clDkGray", 0x808080},
        {"clNone", 0x1FFFFFFF}, {"fsBold", 1},           {"fsItalic", 2},
        {"fsUnderline", 4},     {"fsStrikeOut", 8}};
    for (const auto& [name, value] : constants)
        library.AddConstant(name, value);
    library.AddEnumeration({"psSolid", "psDash", "psDot", "psDashDot", "psDashDotDot", "psClear"});
    library.AddEnumeration({"bsSolid", "bsClear", "bsHorizontal", "bsVertical", "bsFDiagonal",
                            "bsBDiagonal", "bsCross", "bsDiagCross"});
}

void AddCanvas(TScriptLibrary& library) {
    library.AddClass<QImage>("TGraphic", "TPersistent")
        .Property("Width: Integer", [](QImage& image) { return image.width(); })
        .Property("Height: Integer", [](QImage& image) { return image.height(); });
    library.AddClass<TScriptCanvas>("TCanvas", "TPersistent")
        .Property("Font: TFont", &TScriptCanvas::Font)
        .Property("Pen: TPen", &TScriptCanvas::Pen)
        .Property("Brush: TBrush", &TScriptCanvas::Brush)
        .Method("procedure MoveTo(X, Y: Integer)",
                [](TScriptCanvas& canvas, int x, int y) { canvas.PenPosition = QPointF(x, y); })
        .Method("procedure LineTo(X, Y: Integer)",
                [](TScriptCanvas& canvas, int x, int y) {
                    // The exchange yields the old position as the start and stores the end for the
                    // next line: after MoveTo(10, 10), LineTo(50, 10) draws from x 10 to 50, and
                    // the next LineTo begins at 50.
                    const QPointF end(x, y);
                    PainterOf(canvas).drawLine(std::exchange(canvas.PenPosition, end), end);
                })
        .Method("procedure Rectangle(X1, Y1, X2, Y2: Integer)",
                [](TScriptCanvas& canvas, int x1, int y1, int x2, int y2) {
                    PainterOf(canvas).drawRect(QRectF(QPointF(x1, y1), QPointF(x2, y2)));
                })
        .Method("procedure Ellipse(X1, Y1, X2, Y2: Integer)",
                [](TScriptCanvas& canvas, int x1, int y1, int x2, int y2) {
                    PainterOf(canvas).drawEllipse(QRectF(QPointF(x1, y1), QPointF(x2, y2)));
                })
        .Method("procedure TextOut(X, Y: Integer; Text: String)",
                [](TScriptCanvas& canvas, int x, int y, const QString& text) {
                    const QFont font = FontOf(canvas.Font);
                    canvas.Painter.setFont(font);
                    canvas.Painter.setPen(ColourOf(canvas.Font.Color));
                    // Qt places text by its baseline, while y is the top of the text here, so the
                    // ascent is added.
                    canvas.Painter.drawText(QPointF(x, y + QFontMetricsF(font).ascent()), text);
                })
        .Method("function TextWidth(Text: String): Integer",
                [](TScriptCanvas& canvas, const QString& text) {
                    return QFontMetrics(FontOf(canvas.Font)).horizontalAdvance(text);
                })
        .Method("function TextHeight(Text: String): Integer",
                [](TScriptCanvas& canvas, const QString&) {
                    return QFontMetrics(FontOf(canvas.Font)).height();
                })
        .Method("procedure Draw(X, Y: Integer; Graphic: TGraphic)",
                [](TScriptCanvas& canvas, int x, int y, QImage& image) {
                    canvas.Painter.drawImage(x, y, image);
                });
}

} // namespace

void AddGraphicsClasses(TScriptLibrary& library) {
    AddGraphicsConstants(library);
    AddTool<TScriptFont>(library, "TFont")
        .Property("Name: String", &TScriptFont::Name)
        .Property("Height: Integer", &TScriptFont::Height)
        .Property(
            "Size: Integer",
            [](TScriptFont& font) { return std::llround(-double(font.Height) / PixelsInAPoint); },
            [](TScriptFont& font, int size) {
                // Size is positive where Height is negative: 12 is stored as -16. Size 10 is
                // stored as -13, which is 9.75 points and reads back as 10. Clamping first keeps
                // the product within int.
                font.Height = -qRound(std::clamp(size, -LargestFont, LargestFont) * PixelsInAPoint);
            });
    AddTool<TScriptPen>(library, "TPen").Property("Width: Integer", &TScriptPen::Width);
    AddTool<TScriptBrush>(library, "TBrush");
    AddCanvas(library);
}

} // namespace Scripting
