/*
 * Builds the popup menus of titles, cells and the footer and carries out what is chosen in them. A
 * choice about columns, summaries or options changes a copy of the present state and hands it to a
 * setter such as SetColumnView, SetColumns or SetOptions. Filters typed in a title's menu or taken
 * from a cell go through SetFilter, which merges them into the kept list, and on to SetFilters,
 * which tells the dataset. Menus are made anew each time they are opened, so their check marks are
 * set once and not kept up to date.
 */
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/tableview/internal/footer.h"
#include "desktop/controls/tableview/internal/summary.h"

#include <QContextMenuEvent>
#include <QLineEdit>
#include <QMenu>
#include <QWidgetAction>

namespace {

// The action keeps its own copy of turn, since it runs long after the caller's function object has
// gone. Setters may raise, and Qt doesn't support exceptions that leave a slot, so the call goes
// through Attempt.
void AddSwitch(QMenu& menu, const QString& caption, bool isOn, const std::function<void()>& turn) {
    QAction* action = menu.addAction(caption, [turn] { Attempt(nullptr, turn); });
    action->setCheckable(true);
    action->setChecked(isOn);
}

} // namespace

void TTableView::contextMenuEvent(QContextMenuEvent* event) {
    if (!DataSet() || !DataSet()->Active())
        return;
    // The column under the mouse matters for titles alone: filtering in the cell menu goes by the
    // selected field instead.
    const int column = ColumnAt(event->pos().x());
    if (event->pos().y() >= LinesRectangle().top())
        ShowCellMenu(event->globalPos());
    else if (column >= 0)
        ShowTitleMenu(Columns()[size_t(column)].FieldName, event->globalPos());
}

void TTableView::ShowTitleMenu(const QString& fieldName, const QPoint& place) {
    auto* menu = new QMenu(this);
    // popup() returns at once, so the menu must outlive this method and is deleted when it closes.
    menu->setAttribute(Qt::WA_DeleteOnClose);
    AddSearchField(*menu, fieldName);
    TColumnView view = ColumnView(fieldName);
    const bool isGrouped = view.GroupIndex >= 0;
    int last = -1;
    // GroupFields goes by GroupIndex, so the loop ends with the highest place in use. With places
    // 0 and 2 taken the new column gets 3, where counting the columns would give 2 a second time.
    // With none taken, last stays −1 and the column gets 0.
    for (const QString& name : GroupFields())
        last = ColumnView(name).GroupIndex;
    view.GroupIndex = isGrouped ? -1 : last + 1;
    menu->addAction(Tradus(isGrouped ? "Anulează gruparea" : "Grupează după această coloană"), this,
                    [=, this] { Attempt(this, [&] { SetColumnView(fieldName, view); }); });
    AddSummaryMenus(*menu, fieldName);
    menu->addSeparator();
    AddViewMenus(*menu);
    menu->popup(place);
}

/// Rows whose text contains what is typed there, in any letter case.
void TTableView::AddSearchField(QMenu& menu, const QString& fieldName) {
    const TField& field = DataSet()->FieldByName(fieldName);
    if (!IsTextKind(field.Kind()))
        return;
    auto* search = new QLineEdit;
    search->setPlaceholderText(Tradus("Filtrează"));
    auto* action = new QWidgetAction(&menu);
    action->setDefaultWidget(search);
    menu.addAction(action);
    // The field takes the focus as the menu opens, so that typing goes into it at once.
    connect(&menu, &QMenu::aboutToShow, search, qOverload<>(&QWidget::setFocus));
    connect(search, &QLineEdit::returnPressed, this, [=, this, &menu, title = TitluCamp(field)] {
        // The text is read before the menu closes, because closing disposes of the menu and this
        // field with it.
        const QString text = search->text().trimmed();
        menu.close();
        Attempt(this, [&] {
            // Blank text makes an empty condition, by which SetFilter ends the filter of this
            // column.
            SetFilter({fieldName, title + ": …" + text + "…",
                       text.isEmpty() ? TCondition()
                                      : TCondition(fieldName, TComparison::Contains, text)});
        });
    });
}

void TTableView::AddSummaryMenus(QMenu& menu, const QString& fieldName) {
    const TColumnView view = ColumnView(fieldName);
    // Pointers to members let one loop serve the three places. The footer has no flag for
    // ordering, since a total of all rows can't tell groups apart.
    const struct {
        const char* Caption;
        TSummaryKind TColumnView::*Kind;
        bool TColumnView::*OrdersGroups;
    } places[] = {
        {"Total general", &TColumnView::Footer, nullptr},
        {"Total sub grup", &TColumnView::GroupFooter, &TColumnView::SortByGroupFooterSummary},
        {"Total lângă numele grupului", &TColumnView::GroupRow, &TColumnView::SortByGroupSummary},
    };
    for (const auto& place : places) {
        QMenu* kinds = menu.addMenu(Tradus(place.Caption));
        for (const TSummaryKind kind : SummaryKinds(DataSet()->FieldByName(fieldName))) {
            AddSwitch(*kinds, SummaryName(kind), view.*place.Kind == kind, [=, this] {
                TColumnView changed = view;
                changed.*place.Kind = kind;
                // SetColumnView comes first: if it raises, the options stay as they were.
                SetColumnView(fieldName, changed);
                ShowSummaries(changed);
            });
        }
        // Groups can be ordered by a summary only where one is chosen, so the switch is left out
        // for None.
        if (!place.OrdersGroups || view.*place.Kind == TSummaryKind::None)
            continue;
        kinds->addSeparator();
        const bool orders = view.*place.OrdersGroups;
        AddSwitch(*kinds, Tradus("Ordonează grupurile după acest total"), orders, [=, this] {
            // One summary at most orders the groups, so both flags are cleared in all columns
            // before the chosen one is set. Turning the switch off sets it to false and leaves
            // none. The whole set is handed over together, so no state with two orders is ever
            // applied.
            QHash<QString, TColumnView> views = FViews;
            for (TColumnView& other : views)
                other.SortByGroupFooterSummary = other.SortByGroupSummary = false;
            // The keys of FViews are in upper case; any other spelling would add a second entry
            // for the same column.
            views[fieldName.toUpper()].*place.OrdersGroups = !orders;
            SetColumnViews(views);
        });
    }
}

/// What is seen. The last column stays, since its title leads here.
void TTableView::AddViewMenus(QMenu& menu) {
    QMenu* columns = menu.addMenu(Tradus("Coloane"));
    for (size_t i = 0; i < Columns().size(); ++i) {
        AddSwitch(*columns, TitleOf(int(i)), Columns()[i].Visible,
                  [this, name = Columns()[i].FieldName] {
                      // The columns are read when the choice is made and found by name, so the
                      // action doesn't depend on their positions at the time the menu was built.
                      // The exclusive or flips the named column and leaves the others alone.
                      std::vector<TGridColumn> changed = Columns();
                      for (TGridColumn& column : changed)
                          column.Visible ^= column.Is(name);
                      // With visibility 0, 0, 1, a choice of the third column would give 0, 0, 0,
                      // and such a change is dropped.
                      if (std::ranges::any_of(changed, &TGridColumn::Visible))
                          SetColumns(std::move(changed));
                  });
    }
    for (const auto& [caption, option] : {std::pair("Rândul cu totaluri", &TViewOptions::Footer),
                                          {"Bara de grupare", &TViewOptions::GroupByBox}}) {
        AddSwitch(menu, Tradus(caption), FOptions.*option, [this, option = option] {
            TViewOptions options = FOptions;
            options.*option = !(options.*option);
            SetOptions(options);
        });
    }
}

/// A summary that was chosen is seen.
void TTableView::ShowSummaries(const TColumnView& view) {
    // Options are only turned on here. Choosing None for a column leaves the line in place, as
    // other columns may have summaries there. A summary beside the group's name needs no option.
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
                    [this] { Attempt(this, [this] { SetFilters({}); }); });
    if (!actions().isEmpty())
        menu->addSeparator();
    // The widget's actions are lent to the menu, not owned by it, and so outlive it.
    menu->addActions(actions());
    menu->popup(place);
}

// Filters

void TTableView::FilterByCell() {
    const TField* field = DataSet()->FindField(SelectedFieldName());
    // An empty dataset has no value to compare with, and fields that can't be ordered aren't
    // filtered by value either.
    if (!field || DataSet()->IsEmpty() || !CanOrder(field->Def()))
        return;
    // The text shows the value as it is displayed, while the condition compares the value itself.
    SetFilter({field->Name(), TitluCamp(*field) + " = " + field->DisplayText(),
               TCondition(field->Name(), TComparison::Equal, field->Value())});
}

void TTableView::SetFilter(const TFilter& filter) {
    std::vector<TFilter> filters = FFilters;
    // An earlier filter kept under the same field name gives way to the new one, which goes to the
    // end of the list.
    std::erase_if(filters, [&](const TFilter& old) { return old.FieldName == filter.FieldName; });
    if (!filter.Condition.IsEmpty())
        filters.push_back(filter);
    SetFilters(std::move(filters));
}

// Rows must meet all the conditions together. FFilters is replaced after the dataset has taken the
// filter, so if that raises, the list still holds the former filters. The box is refreshed last
// because it names what FFilters holds.
void TTableView::SetFilters(std::vector<TFilter> filters) {
    std::vector<TCondition> conditions;
    for (const TFilter& filter : filters)
        conditions.push_back(filter.Condition);
    DataSet()->SetFilter(TCondition::All(std::move(conditions)).Filter());
    DataSet()->SetFiltered(!filters.empty());
    FFilters = std::move(filters);
    ShowGroupByBox();
}

void TTableView::TFooter::contextMenuEvent(QContextMenuEvent* event) {
    // The footer's x is used as the grid's own, so both must start at the same left edge, as
    // painting the footer also supposes.
    const int column = FView.ColumnAt(event->pos().x());
    if (column >= 0 && FView.DataSet() && FView.DataSet()->Active())
        FView.ShowTitleMenu(FView.Columns()[size_t(column)].FieldName, event->globalPos());
}
