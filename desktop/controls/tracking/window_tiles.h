#pragma once

#include <QAbstractScrollArea>

class TVistelBaza;

/// The windows of the order that a view lists, each drawn on a tile. A click on a tile, or the
/// arrow keys, select its window in the view.
class TWindowTiles : public QAbstractScrollArea {
    Q_OBJECT
public:
    /// The view must outlive the tiles.
    TWindowTiles(TVistelBaza& view, const QSize& tileSize, QWidget* parent = nullptr);

    /// Called by what stands in the view's After_uqOferteAfterScroll.
    void ShowWindows(int highestNrCrt);

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    int ColumnCount() const; ///< at least one
    QRect TileRectangle(int nrCrt) const;
    void Select(int nrCrt);
    void ScrollTo(int nrCrt);
    void LayOut();

    TVistelBaza& FView;
    QSize FTileSize;
    int FHighestNrCrt = -1;
    std::pair<QString, int> FSelected; ///< the order, and the window's number in it
};
