#pragma once

#include "desktop/controls/filter/grid_filter.h"
#include "platform/data/query.h"

class QComboBox;
class TOVConnection;

/// The operation log, a year at a time and the newest entries first; the server filters it. The
/// page is disabled until it knows the years.
class TLogPage : public QWidget {
    Q_OBJECT
public:
    explicit TLogPage(TOVConnection& connection); ///< which must outlive it

    void ShowYears(); ///< those whose log is there, back from this one
    void SaveLayout();

protected:
    void showEvent(QShowEvent* event) override; ///< reads the log at first
    void changeEvent(QEvent* event) override;

private:
    void Refresh();
    void DeschideLog(const TCondition& filter);
    void OpenWith(const TCondition& filter);

    TOVConnection& FConnection;
    TQuery uqLog;
    TCondition FFilter; ///< of the rows that are shown
    bool FIsOpening = false;
    QComboBox* cbxAnLog;
    TDBGridFilter* dbgfLog;
};
