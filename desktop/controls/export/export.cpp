/*
 * Exports a dataset to a workbook or a dBase file, from the choice of a file name to the finished
 * file. When interactive, it asks for the file, then for the columns, and last whether an existing
 * file may be replaced; giving up at any of these ends it before anything is exported. The choice
 * of columns also decides the format, and so the extension. Without interaction the given name is
 * used and no question is put.
 */
#include "desktop/controls/export/export.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/export/internal/column_dialog.h"
#include "desktop/controls/export/internal/dbf_export.h"
#include "foundation/translation/messages.h"
#include "foundation/workbook/dataset_workbook.h"
#include "platform/base/files.h"
#include "platform/data/dataset.h"

#include <QApplication>
#include <QFileDialog>
#include <QMessageBox>
#include <QPushButton>

// Read by AlegeColoaneExport each time it runs, so a change takes effect at the next export.
QString FolderSetariExport;

namespace {

// Restores the cursor in its destructor, so it also comes back when the export raises an error.
class TWaitCursor {
public:
    TWaitCursor() { QApplication::setOverrideCursor(Qt::WaitCursor); }
    ~TWaitCursor() { QApplication::restoreOverrideCursor(); }
};

/// Empty when the user has cancelled.
QString AskFileName(QWidget* parent, const QString& proposed) {
    QFileDialog dialog(parent, {}, {}, "Excel (*.xls *.xlsx)"); // in the folder that was used last
    dialog.selectFile(proposed);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.setOption(QFileDialog::DontConfirmOverwrite); // its name may change yet
    dialog.setDefaultSuffix("xlsx");
    dialog.setWindowTitle(Tradus("Exportă în format Excel"));
    if (dialog.exec() != QDialog::Accepted)
        return {};
    // An empty answer here is treated like a cancelled dialog by the caller.
    const QString chosen = dialog.selectedFiles().value(0);
    dialog.setDirectory(QFileInfo(chosen).path()); // a desktop's own dialog doesn't remember it
    return chosen;
}

QString WithExtension(const QString& fileName, const QString& extension) {
    return fileName.endsWith(extension, Qt::CaseInsensitive) ? fileName : fileName + extension;
}

// Answers true without a question when there is no such file. Cancel is the default button, and
// closing the box by other means than the replace button also counts as no.
bool MayReplace(QWidget* parent, const QString& fileName) {
    if (!QFileInfo::exists(fileName))
        return true;
    QMessageBox box(
        QMessageBox::Question, Tradus("Exportă în format Excel"),
        FormatText(Tradus("Fișierul %s există. Îl înlocuiți?"), {QFileInfo(fileName).fileName()}),
        QMessageBox::NoButton, parent);
    const QPushButton* replace = box.addButton(Tradus("Înlocuiește"), QMessageBox::AcceptRole);
    box.setDefaultButton(box.addButton(Tradus("Anulează"), QMessageBox::RejectRole));
    box.exec();
    return box.clickedButton() == replace;
}

} // namespace

bool ExportaDataSetInExcel(QWidget* parent, TDataSet& dataSet, const QString& fileName,
                           const TOptiuniExport& options) {
    // A closed dataset has nothing to export. That counts as done, not as given up, and no dialog
    // opens.
    if (!dataSet.Active())
        return true;
    const QString chosen = options.Interactive ? AskFileName(parent, fileName) : fileName;
    if (chosen.isEmpty())
        return false;
    // Without interaction this stays as it is: no fields named, no dBase file and no double
    // header.
    TColoaneExport columns;
    if (options.Interactive) {
        const auto answer = AlegeColoaneExport(parent, dataSet, options);
        if (!answer || answer->Fields.isEmpty())
            return false;
        columns = *answer;
    }
    // The name first gets ".xlsx" if it lacks it, and for dBase those five characters are
    // exchanged: "comenzi" becomes "comenzi.xlsx" and then "comenzi.dbf".
    QString target = WithExtension(chosen, ".xlsx");
    if (columns.DBF)
        target = target.chopped(5) + ".dbf";
    // Asked only now, because the extension depends on the chosen format and the question must be
    // about the file that will really be written.
    if (options.Interactive && !MayReplace(parent, target))
        return false;
    // Starts after the last dialog, so that the user never has to answer under a wait cursor.
    const TWaitCursor waiting;
    if (columns.DBF)
        ExportaDataSetInDbf(dataSet, columns.Fields, target);
    else
        ReplaceFile(target,
                    ScrieDataSetInExcel(dataSet, {.Fields = columns.Fields,
                                                  .DoubleHeader = columns.DoubleHeader,
                                                  .Protect = options.Protect,
                                                  .UnlockedColumns = options.UnlockedColumns}));
    return true;
}
