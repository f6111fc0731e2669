#pragma once

#include "desktop/controls/tableview/table_view.h"

/// The line below the rows, with summaries under their columns.
class TTableView::TFooter : public QWidget {
public:
    explicit TFooter(TTableView& view) : QWidget(&view), FView(view) {}

protected:
    void paintEvent(QPaintEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    TTableView& FView;
};
