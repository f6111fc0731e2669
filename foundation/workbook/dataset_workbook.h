#pragma once

#include <QByteArray>
#include <QStringList>

class TDataSet;

struct TOptiuniWorkbook {
    QStringList Fields = {};   ///< in their order; all when empty, and unknown ones are left out
    bool DoubleHeader = false; ///< the fields' display labels below their names
    bool LabelsOnly = false;   ///< the display labels in place of the names
    QString Title = {};
    bool Protect = false;             ///< against changes by mistake: there is no password
    QStringList UnlockedColumns = {}; ///< fields that may be changed in a protected sheet
};

/// The rows of an open dataset, in their order, as an Excel workbook (.xlsx) of one sheet. The
/// current row stays. Raises Exception when a sheet has no room for them.
QByteArray ScrieDataSetInExcel(TDataSet& dataSet, const TOptiuniWorkbook& options = {});
