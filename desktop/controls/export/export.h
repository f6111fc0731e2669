#pragma once

#include <QStringList>

class QWidget;
class TDataSet;

/// The folder of the file that remembers which columns were exported; the program's own when empty.
extern QString FolderSetariExport;

struct TOptiuniExport {
    /// Fields that are chosen every time, separated by ";". "*": all that weren't chosen before.
    QString DefaultFields = {};
    QStringList ProposedFields = {}; ///< chosen until the user has made a choice
    bool AllFieldsFixed = false;     ///< all fields, without a choice
    bool HideDBF = false;            ///< no dBase files
    bool ForceDBF = false;           ///< with HideDBF: always a dBase file
    bool OfferDoubleHeader = false;
    bool Interactive = true; ///< the user chooses the file and the columns
    bool Protect = false;
    QStringList UnlockedColumns = {}; ///< of a protected sheet
};

/// Exports the rows of an open dataset, in their order, to an Excel workbook or a dBase file, and
/// remembers the choice of columns under the dataset's name. The current row stays. Answers false
/// when the user gives up. Errors are raised, and leave no half-written file.
bool ExportaDataSetInExcel(QWidget* parent, TDataSet& dataSet, const QString& fileName = {},
                           const TOptiuniExport& options = {});
