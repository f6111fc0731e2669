#pragma once

#include <QTabWidget>

class TElementGrid;
class TVistelBaza;

/// What the current order has besides windows, a page for each kind that the user wants to see.
class TElementPages : public QTabWidget {
    Q_OBJECT
public:
    /// The view must outlive the pages.
    explicit TElementPages(TVistelBaza& view, QWidget* parent = nullptr);

    void ShowChosenLists(); ///< after the view was told which ones; without any it hides itself
    void ShowElements();    ///< after they were read
    const std::vector<TElementGrid*>& Grids() const { return FGrids; }

signals:
    void DocumentsAsked(); ///< of the selected accessory

private:
    TVistelBaza& FView;
    std::vector<TElementGrid*> FGrids;
};
