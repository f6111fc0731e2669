#pragma once

#include "platform/data/client_dataset.h"

#include <QTabWidget>

class TDBMemo;
class TElementGrid;
class TVistelBaza;
class TWindowTiles;
class TZDDBImage;

/// The windows of the current order: drawn side by side, or as a list with the selected one's
/// picture.
class TWindowPages : public QTabWidget {
    Q_OBJECT
public:
    /// The view must outlive the pages.
    explicit TWindowPages(TVistelBaza& view, QWidget* parent = nullptr);

    void ShowWindows(int highestNrCrt);
    const std::vector<TElementGrid*>& Grids() const { return FGrids; }

    QSize sizeHint() const override; ///< for one row of drawn windows

signals:
    void DocumentsAsked();

private:
    QWidget* MakeDrawings();
    QWidget* MakeList();
    void ShowPicture();

    TVistelBaza& FView;
    std::vector<TElementGrid*> FGrids;
    TWindowTiles* dgDesenFer;
    QWidget* FNoWindows; ///< stands in their place
    TZDDBImage* Img1;
    TDBMemo* FLocatiiTrecute;
    TClientDataSet FImagine; ///< one row with the selected window's picture
    TSubscription FSubscription;
};
