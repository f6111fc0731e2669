#pragma once

#include "desktop/controls/filter/grid_filter.h"
#include "platform/data/query.h"
#include "tracking/client-core/connection/connection.h"

class QComboBox;

/// The operation log, a year at a time; the server filters it.
class TLogPage : public QWidget {
    Q_OBJECT
public:
    explicit TLogPage(TOVConnection& connection);

    void ShowYears(); ///< those whose log is there, back from this one
    void SaveLayout();

protected:
    void showEvent(QShowEvent* event) override; ///< reads the log at first

private:
    void DeschideLog();

    TOVConnection& FConnection;
    TQuery uqLog;
    TCondition FFilter;
    QComboBox* cbxAnLog;
    TDBGridFilter* dbgfLog;
};
