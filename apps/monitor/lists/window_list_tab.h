#pragma once

#include "apps/monitor/common/tracking_tab.h"
#include "desktop/controls/inputs/combo_box.h"
#include "platform/data/query.h"

class TDBGridFilter;
class TOVConnection;
class TVistelBaza;
struct TSetariMonitor;

/// A list of windows that depends on one choice, read when the user asks for it.
class TWindowListTab : public TTrackingTab {
    Q_OBJECT
public:
    /// View and connection must outlive the tab. `name` ends those of its controls.
    TWindowListTab(TOVConnection& connection, TVistelBaza& view, const char* label,
                   const QString& name);

    void SaveLayout() override;

protected:
    void Read() override;
    void Retitle() override;
    virtual void SetStatement(TQuery& query, int max) = 0;
    int Choice() const { return FChoice->currentIndex(); }

    TOVConnection& FConnection;
    TVistelBaza& FView;
    TZDComboBox* FChoice;

private:
    bool HasNoWindows() const;
    void FitColumns();

    TQuery FWindows;
    TDBGridFilter* FGrid;
    int FChoiceRead = -1;
};

/// Windows in work with their glass units, and where both are.
class TFerestreCuTermopaneTab : public TWindowListTab {
public:
    TFerestreCuTermopaneTab(TOVConnection& connection, TVistelBaza& view);

protected:
    void SetStatement(TQuery& query, int max) override;
};

/// Windows that a workstation hasn't read yet.
class TFerestreNescanateTab : public TWindowListTab {
public:
    /// The settings keep which workstation is chosen, and must outlive the tab.
    TFerestreNescanateTab(TOVConnection& connection, TVistelBaza& view, TSetariMonitor& settings);

    void Activate() override;
    void SaveLayout() override;

protected:
    void SetStatement(TQuery& query, int max) override;

private:
    TSetariMonitor& FSettings;
};
