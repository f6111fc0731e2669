#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/tableview/internal/footer.h"
#include "desktop/controls/tableview/internal/summary.h"
#include "platform/data/condition.h"

#include <QContextMenuEvent>
#include <QMenu>

void TTableView::contextMenuEvent(QContextMenuEvent* event) {
    if (!DataSet() || !DataSet()->Active())
        return;
    const int column = ColumnAt(event->pos().x());
    if (event->pos().y() >= LinesRectangle().top())
        ShowCellMenu(event->globalPos());
    else if (column >= 0)
        ShowTitleMenu(Columns()[size_t(column)].FieldName, event->globalPos());
}

void TTableView::ShowTitleMenu(const QString& fieldName, const QPoint& place) {
    const TColumnView view = ColumnView(fieldName);
    const auto change = [this, fieldName](const TColumnView& changed) {
        Attempt(this, [&] { SetColumnView(fieldName, changed); });
    };
    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    const bool isGrouped = view.GroupIndex >= 0;
    menu->addAction(Tradus(isGrouped ? "Anulează gruparea" : "Grupează după această coloană"), this,
                    [this, change, view, isGrouped] {
                        TColumnView changed = view;
                        changed.GroupIndex = isGrouped ? -1 : int(GroupFields().size());
                        change(changed);
                    });
    const struct {
        const char* Caption;
        TSummaryKind TColumnView::*Kind;
    } places[] = {{"Total general", &TColumnView::Footer},
                  {"Total sub grup", &TColumnView::GroupFooter},
                  {"Total lângă numele grupului", &TColumnView::GroupRow}};
    for (const auto& [caption, member] : places) {
        QMenu* kinds = menu->addMenu(Tradus(caption));
        for (const TSummaryKind kind : SummaryKinds(DataSet()->FieldByName(fieldName))) {
            QAction* action = kinds->addAction(SummaryName(kind), this, [=, this, member = member] {
                TColumnView changed = view;
                changed.*member = kind;
                change(changed);
                ShowSummaries(changed);
            });
            action->setCheckable(true);
            action->setChecked(view.*member == kind);
        }
    }
    menu->popup(place);
}

/// A summary that was chosen is seen.
void TTableView::ShowSummaries(const TColumnView& view) {
    TViewOptions options = FOptions;
    options.Footer |= view.Footer != TSummaryKind::None;
    options.GroupFooters |= view.GroupFooter != TSummaryKind::None;
    SetOptions(options);
}

void TTableView::ShowCellMenu(const QPoint& place) {
    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->addAction(Tradus("Filtrează după această valoare"), this,
                    [this] { Attempt(this, [this] { FilterByCell(); }); });
    menu->addAction(Tradus("Anulează filtrul"), this,
                    [this] { Attempt(this, [this] { DataSet()->SetFiltered(false); }); });
    if (!actions().isEmpty())
        menu->addSeparator();
    menu->addActions(actions());
    menu->popup(place);
}

/// One value beside the others that were chosen before.
void TTableView::FilterByCell() {
    TDataSet& dataSet = *DataSet();
    const TField* field = dataSet.FindField(SelectedFieldName());
    if (!field || dataSet.IsEmpty() || !CanOrder(field->Def()))
        return;
    QString filter = TCondition(field->Name(), TComparison::Equal, field->Value()).Filter();
    if (dataSet.Filtered() && !dataSet.Filter().isEmpty())
        filter = '(' + dataSet.Filter() + ") AND (" + filter + ')';
    dataSet.SetFilter(filter);
    dataSet.SetFiltered(true);
}

void TTableView::TFooter::contextMenuEvent(QContextMenuEvent* event) {
    const int column = FView.ColumnAt(event->pos().x());
    if (column >= 0 && FView.DataSet() && FView.DataSet()->Active())
        FView.ShowTitleMenu(FView.Columns()[size_t(column)].FieldName, event->globalPos());
}
