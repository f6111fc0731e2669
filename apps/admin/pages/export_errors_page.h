#pragma once

#include "desktop/controls/filter/grid_filter.h"
#include "platform/data/query.h"
#include "tracking/client-core/connection/connection.h"

/// Orders that the outside system refused. Setting their state back to 0 sends them again.
class TExportErrorsPage : public QWidget {
    Q_OBJECT
public:
    explicit TExportErrorsPage(TOVConnection& connection);

    void ShowOrders();
    void Post();
    void SaveLayout();
    TDBGrid& Grid() const { return dbgfErrExportWndCode->DBGrid(); }

private:
    void CopyIntoNextRow();

    TOVConnection& FConnection;
    TQuery uqErrExportWndCode;
    TDBGridFilter* dbgfErrExportWndCode;
};
