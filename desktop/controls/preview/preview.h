#pragma once

#include <QWidget>

class QAbstractButton;
class QSlider;
class TPageView;

/// A page with what is needed to go through it.
class TFormPreviewImg : public QWidget {
    Q_OBJECT
public:
    /// Without a zoom, pages have their own size, or less where they would be too wide.
    explicit TFormPreviewImg(int zoom = 0);

    void LoadImage(const QByteArray& stream); ///< an empty one shows nothing
    void PgUp();
    void PgDown();

signals:
    void ZoomChanged(int percent); ///< by the user

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void FitUnlessZoomed();
    void ShowWhereItIs();

    TPageView* FPage;
    QSlider* TrackBar1;
    QAbstractButton* FFirst;
    QAbstractButton* FPrior;
    QAbstractButton* FNext;
    QAbstractButton* FLast;
    bool FHasZoom;
};
