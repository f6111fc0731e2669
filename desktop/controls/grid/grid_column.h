#pragma once

#include "desktop/controls/inputs/combo_box.h"

#include <QStringList>

#include <optional>

/// A column of a grid, as a plain value.
struct TGridColumn {
    QString FieldName;
    QString Title = {}; ///< empty: the field's display label
    int Width = 0;      ///< 0: the first one
    bool Visible = true;
    bool ReadOnly = false;
    bool CheckBox = false;          ///< for a field that says yes with "X"
    bool EditButton = false;        ///< changed only by what TDBGrid::OnEditButtonClick opens
    QStringList PickList = {};      ///< the values to choose from
    TItemTranslator ShownText = {}; ///< what users read for a value
    std::optional<Qt::AlignmentFlag> Alignment = {}; ///< unset: numbers right, all else left
    int FirstWidth = 0; ///< until the user chooses another; 0: as the field needs

    bool Is(const QString& fieldName) const {
        return FieldName.compare(fieldName, Qt::CaseInsensitive) == 0;
    }
};
