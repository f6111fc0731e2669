#pragma once

#include "desktop/controls/export/export.h"

#include <optional>

struct TColoaneExport {
    QStringList Fields;
    bool DBF = false;
    bool DoubleHeader = false;
};

/// Asks for the columns to export, and remembers them; none when the user has cancelled.
std::optional<TColoaneExport> AlegeColoaneExport(QWidget* parent, TDataSet& dataSet,
                                                 const TOptiuniExport& options);
