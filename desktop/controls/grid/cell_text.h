#pragma once

#include "platform/data/field.h"
#include "platform/data/row_view.h"

#include <QColor>
#include <QRect>

#include <optional>

class QFontMetrics;
class QPainter;
struct TGridColumn;

/// A cell that a grid is painting. The row need not be the dataset's current one.
struct TGridCell {
    QRect Rectangle;
    const TGridColumn& Column;
    const TField& Field;
    TRowView Row;
    bool Selected;
    QColor Background;
};

/// What users read above a field's values: its label, in their language unless it has one of its
/// own.
QString TitluCamp(const TField& field);

/// What the cell says, on one line.
QString CellText(const TGridCell& cell);

/// Rounded to fewer decimals where it must be, else "###": no number is half read.
QString NumberThatFits(const QString& text, const QFontMetrics& metrics, int width);

struct TCellColours {
    std::optional<QColor> Font = {};
    std::optional<QColor> Brush = {};
};

/// Fills the cell and writes the text into it, on one line and shortened to fit.
void DeseneazaTextCelula(QPainter& painter, const TGridCell& cell, const QString& text,
                         const TCellColours& colours = {});

/// A bar over a part of the cell, from 0 to 1. The text shines through.
void DeseneazaBaraCelula(QPainter& painter, const TGridCell& cell, QColor colour, double part);
