#pragma once

#include "desktop/controls/grid/grid.h"
#include "desktop/controls/grid/internal/cell_editor.h"

constexpr int StripWidth = 14; ///< at the left, where the current row is marked
constexpr int FetchedAhead = 200;

/// The cell that is open.
struct TDBGrid::TEditing {
    TCellEditor Editor;
    QVariant Before; ///< an unchanged value isn't stored
    int RecNo;
    QString FieldName;
    bool IsRefused = false; ///< the user is about to read why
};

/// The title that the mouse holds.
struct TDBGrid::TDrag {
    int Column;
    bool ChangesWidth;
    int From; ///< x of the press
    int Width = 0;
    int To = -1; ///< the column that it would stand before; −1 while it is only pressed
};

inline QRect EditButtonRectangle(const QRect& cell) {
    return cell.adjusted(cell.width() - std::min(cell.height(), cell.width()), 0, 0, 0);
}

/// A server may fill a flag that isn't set with a blank.
inline bool IsChecked(const QString& flag) {
    return !flag.trimmed().isEmpty();
}

/// Where a click turns the check box of a cell.
inline QRect CheckBoxRectangle(const QRect& cell) {
    return {cell.center().x() - cell.height() / 2, cell.top(), cell.height(), cell.height()};
}
