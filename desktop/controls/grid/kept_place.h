#pragma once

#include "desktop/controls/grid/grid.h"

#include <QScrollBar>

/// Scrolls a grid back to where it was, at the end of a scope that reads its rows anew. When the
/// current row has got another place, it is followed instead.
class TKeptPlace {
public:
    explicit TKeptPlace(TDBGrid& grid)
        : FGrid(grid), FLeft(grid.horizontalScrollBar()->value()),
          FTop(grid.verticalScrollBar()->value()), FRecNo(RecNo()) {}
    ~TKeptPlace() {
        FGrid.horizontalScrollBar()->setValue(FLeft);
        if (RecNo() == FRecNo)
            FGrid.verticalScrollBar()->setValue(FTop);
    }
    TKeptPlace(const TKeptPlace&) = delete;
    TKeptPlace& operator=(const TKeptPlace&) = delete;

private:
    int RecNo() const { return FGrid.DataSet()->Active() ? FGrid.DataSet()->RecNo() : 0; }

    TDBGrid& FGrid;
    int FLeft, FTop, FRecNo;
};
