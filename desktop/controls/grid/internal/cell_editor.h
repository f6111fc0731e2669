#pragma once

#include "desktop/controls/grid/grid_column.h"
#include "platform/data/field.h"

/// What opens over a cell to change it.
struct TCellEditor {
    QWidget* Widget;
    std::function<QVariant()> Value; ///< raises EConvertError when the text is no such value
    std::function<void(const QString&)> SetText;
};

/// With the current row's value, and all of it selected.
TCellEditor MakeCellEditor(const TGridColumn& column, const TField& field, QWidget* parent);
