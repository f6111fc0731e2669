#include "apps/monitor/common/controls.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/export/export.h"
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/inputs/combo_box.h"
#include "tracking/client-core/view/watched_workstations.h"

#include <QAction>
#include <QLabel>
#include <QVBoxLayout>

QAction* AddCommand(QWidget& grid, const QString& text, const std::function<void()>& command) {
    return grid.addAction(text, &grid, [&grid, command] { Attempt(&grid, command); });
}

void ShowHint(QWidget& area, const QString& romanian) {
    auto* hint = area.findChild<QLabel*>("Hint", Qt::FindDirectChildrenOnly);
    if (!hint) {
        hint = new QLabel;
        hint->setObjectName("Hint");
        hint->setAlignment(Qt::AlignCenter);
        hint->setWordWrap(true);
        hint->setAttribute(Qt::WA_TransparentForMouseEvents);
        QPalette muted = hint->palette();
        muted.setColor(hint->foregroundRole(), Look().MutedText);
        muted.setColor(QPalette::Text, Look().MutedText);
        hint->setPalette(muted);
        (new QVBoxLayout(&area))->addWidget(hint);
    }
    hint->setText(romanian);
    TraduceControale(*hint);
}

void NameWorkstations(TZDComboBox& numbers, const TPosturiWatch& workstations) {
    numbers.SetExt_TraduceLocal([&workstations](int, const QString& number) {
        const QString& name = workstations.PostNr(number.toInt()).Denumire;
        return name.isEmpty() ? number : number + " – " + name;
    });
    numbers.updateGeometry();
}

void ExportGrid(TDBGrid& grid) {
    TDataSet& rows = *grid.DataSet();
    if (!rows.Active())
        return;
    QStringList shown;
    for (int i = 0; i < int(grid.Columns().size()); ++i) {
        const TGridColumn& column = grid.Columns()[size_t(i)];
        rows.FieldByName(column.FieldName).SetDisplayLabel(grid.TitleOf(i));
        if (column.Visible)
            shown.append(column.FieldName);
    }
    ExportaDataSetInExcel(&grid, rows, {}, {.ProposedFields = shown, .OfferDoubleHeader = true});
}
