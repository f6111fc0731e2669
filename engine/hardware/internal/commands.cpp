/*
 * Holds the steps that the hardware drawing languages share: cutting a text into command lines,
 * evaluating arguments, and setting colours, fonts and pixel positions. The functions keep no
 * state of their own; the style setters act directly on the canvas they are given. Unknown names
 * and formulas without a value change nothing or count as 0, so a faulty line doesn't stop a
 * drawing.
 */
#include "engine/hardware/internal/commands.h"

#include "foundation/formulas/formulas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"

QStringList CommandLines(const QString& text) {
    QStringList lines;
    // Trimming comes first so that indented comments are recognised. A "//" further along a line
    // stays part of it.
    for (const QString& raw : CreeazaListaDinText(text))
        if (const QString line = raw.trimmed(); !line.isEmpty() && !line.startsWith("//"))
            lines.append(line);
    return lines;
}

double ExpressionValue(const QString& expression, const TNamedValues& values) {
    TNamedValues used;
    for (const auto& value : values)
        if (expression.contains(value.first, Qt::CaseInsensitive))
            used.append(value);
    // A missing, infinite or undefined result becomes 0, so callers can calculate with it
    // unchecked.
    const double result = EvalueazaFormulaCuVariabile(expression, used).value_or(0);
    return std::isfinite(result) ? result : 0;
}

std::optional<QColor> BasicColour(const QString& name) {
    static constexpr std::pair<const char*, QRgb> colours[] = {
        {"BLACK", 0x000000}, {"WHITE", 0xFFFFFF},  {"RED", 0xFF0000},
        {"GREEN", 0x008000}, {"SILVER", 0xC0C0C0}, {"MAROON", 0x800000}};
    for (const auto& [known, rgb] : colours)
        if (name.compare(QLatin1String(known), Qt::CaseInsensitive) == 0)
            return QColor(rgb);
    return {};
}

void SetBrushStyle(TVCLCanvasEml& surface, const QString& name) {
    if (name.compare("CLEAR", Qt::CaseInsensitive) == 0)
        surface.RAREziva.SetStyle(bsClear);
    else if (name.compare("SOLID", Qt::CaseInsensitive) == 0)
        surface.RAREziva.SetStyle(bsSolid);
}

void SetFontFace(TVCLCanvasEml& surface, const QStringList& arguments) {
    static constexpr std::pair<const char*, TFontStyle> styleWords[] = {{"BOLD", fsBold},
                                                                        {"ITALIC", fsItalic},
                                                                        {"UNDERLINE", fsUnderline},
                                                                        {"STRIKEOUT", fsStrikeOut}};
    constexpr int largestSize = 1000;

    // A size of 0 becomes 1 and 5000 becomes 1000.
    if (!arguments[0].isEmpty())
        surface.DAROzer.SetSize(std::clamp(TextInIntegerDef(arguments[0]), 1, largestSize));
    if (!arguments[1].isEmpty())
        surface.DAROzer.SetName(arguments[1]);
    if (arguments[3].isEmpty())
        return;
    // Starts empty, so a text with none of the words removes all styles, while "bold italic" sets
    // both.
    TFontStyles styles;
    for (const auto& [word, style] : styleWords)
        styles.setFlag(style, arguments[3].contains(QLatin1String(word), Qt::CaseInsensitive));
    surface.DAROzer.SetStyle(styles);
}

void ResetPenAndBrush(TVCLCanvasEml& surface) {
    surface.RARAze = {};
    surface.RAREziva = {};
}

QPoint NearestPixel(const TPointD& point) {
    return {ClampedInt(point.X), ClampedInt(point.Y)};
}

std::pair<TPointD, TPointD> CoveringCorners(TPointD a, TPointD b) {
    // The farther side may belong to either point: (10, 20) and (5, 30) become (11, 20) and (5,
    // 31). Two equal points still cover one pixel.
    TPointD& right = a.X > b.X ? a : b;
    TPointD& lower = a.Y > b.Y ? a : b;
    right.X += 1;
    lower.Y += 1;
    return {a, b};
}
