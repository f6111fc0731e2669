#pragma once

#include "foundation/pictures/pictures.h"

#include <QAbstractScrollArea>

/// A page at a zoom, to be dragged and scrolled.
class TPageView : public QAbstractScrollArea {
    Q_OBJECT
public:
    explicit TPageView(QWidget* parent = nullptr);

    /// The page as it is stored; what is no picture shows nothing. The view goes to its beginning.
    void ShowPage(const QByteArray& stream);
    bool IsEmpty() const { return FPicture.Image.isNull(); }

    void SetZoom(int percent);
    int Zoom() const { return FZoom; }
    int ZoomToFit(bool wholePage) const; ///< or only its width

    // A page longer than the view is gone through in steps that overlap a little.
    void First();
    void Prior();
    void Next();
    void Last();
    bool CanGoBack() const;
    bool CanGoOn() const;

    QSize sizeHint() const override { return {400, 500}; }

signals:
    void Scrolled();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void wheelEvent(QWheelEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;

private:
    QSize PageSize() const;
    void Prepare();
    void LayOut();

    QByteArray FStream;
    TPicture FPicture;
    QImage FShown;          ///< the picture, where a painter couldn't make it as small or as sharp
    double FPixelRatio = 1; ///< of the screen's pixels to those that windows are measured in
    int FZoom = 100;
    QPoint FGrabbed; ///< the page's own point under the mouse
};
