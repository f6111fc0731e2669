#pragma once

#include "desktop/controls/filter/grid_filter.h"
#include "platform/data/query.h"

class TOVConnection;

/// Orders that the outside system refused. Setting their state back to 0 sends them again.
class TExportErrorsPage : public QWidget {
    Q_OBJECT
public:
    explicit TExportErrorsPage(TOVConnection& connection);

    void Post();
    void SaveLayout();

protected:
    void changeEvent(QEvent* event) override;

private:
    TDBGrid& Grid() const { return dbgfErrExportWndCode->DBGrid(); }
    void ShowOrders();
    void CopyIntoNextRow();

    TOVConnection& FConnection;
    TQuery uqErrExportWndCode;
    TSubscription FStoresState;
    TDBGridFilter* dbgfErrExportWndCode;
};
