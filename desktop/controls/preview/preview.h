#pragma once

#include <QWidget>

class QAbstractButton;
class QSlider;
class TPageView;

/// A page with what is needed to go through it.
class TFormPreviewImg : public QWidget {
    Q_OBJECT
public:
    explicit TFormPreviewImg(int zoom);

    void LoadImage(const QByteArray& stream); ///< an empty one shows nothing
    void PgUp();
    void PgDown();

signals:
    void ZoomChanged(int percent);

private:
    void ShowWhereItIs();

    TPageView* FPage;
    QSlider* TrackBar1;
    QAbstractButton* FFirst;
    QAbstractButton* FPrior;
    QAbstractButton* FNext;
    QAbstractButton* FLast;
};
