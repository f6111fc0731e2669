#pragma once

#include "desktop/controls/inputs/combo_box.h"
#include "platform/data/query.h"

#include <QWidget>

class TDBGridFilter;
class TOVConnection;
class TVistelBaza;

/// A list of windows that depends on one choice, read when the user asks for it.
class TWindowListTab : public QWidget {
    Q_OBJECT
public:
    /// View and connection must outlive the tab. `name` is that of the grid, which keeps its layout
    /// under it.
    TWindowListTab(TOVConnection& connection, TVistelBaza& view, const char* label,
                   const QString& name);

    void Refresh(); ///< raises what the server raises
    void SaveLayout();
    int Choice() const { return FChoice->currentIndex(); }

protected:
    virtual void SetStatement(TQuery& query, int max) = 0;

    TOVConnection& FConnection;
    TZDComboBox* FChoice;

private:
    void ShowTitles();

    TVistelBaza& FView;
    TQuery FWindows;
    TDBGridFilter* FGrid;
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
    /// The workstation that is chosen at first, counted from 0.
    TFerestreNescanateTab(TOVConnection& connection, TVistelBaza& view, int choice);

protected:
    void SetStatement(TQuery& query, int max) override;
};
