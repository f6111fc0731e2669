#pragma once

#include "foundation/drawing/canvas.h"
#include "foundation/text/texts.h"

#include <optional>
#include <span>

// What the three drawing languages of the hardware have in common: a text has one command on a
// line, and a line that can't be understood is passed over.

/// A row of a language's table.
template <class TInterpreter>
struct TFunctie {
    const char* Nume;
    int Arguments;
    void (TInterpreter::*Func)(const QStringList&);
    bool TakesMore = false; ///< arguments
};

/// Trimmed, without the comments.
QStringList CommandLines(const QString& text);

template <class TInterpreter>
void RunCommand(TInterpreter& interpreter, std::span<const TFunctie<TInterpreter>> commands,
                const QString& line) {
    const TNumeSiParametri call = ExtrageNumeSiParametri(line);
    const qsizetype count = call.Parametri.size();
    for (const TFunctie<TInterpreter>& command : commands)
        if (call.Nume.compare(QLatin1String(command.Nume), Qt::CaseInsensitive) == 0 &&
            (count == command.Arguments || (command.TakesMore && count > command.Arguments)))
            (interpreter.*command.Func)(call.Parametri);
}

using TNamedValues = QList<std::pair<QString, double>>;

/// The names are put in one after the other. 0 when the expression has no value.
double ExpressionValue(const QString& expression, const TNamedValues& values);

/// The six colours that every command knows by name.
std::optional<QColor> BasicColour(const QString& name);

/// "CLEAR" and "SOLID"; any other name changes nothing.
void SetBrushStyle(TVCLCanvasEml& surface, const QString& name);

/// From the arguments size, name, colour and style, all but the colour; an empty one changes
/// nothing. Raises EConvertError when the size is no whole number.
void SetFontFace(TVCLCanvasEml& surface, const QStringList& arguments);

/// A thin black pen and a white brush.
void ResetPenAndBrush(TVCLCanvasEml& surface);

QPoint NearestPixel(const TPointD& point);

/// Two corners of a rectangle, the farther sides one pixel further out so that they are covered.
std::pair<TPointD, TPointD> CoveringCorners(TPointD a, TPointD b);
