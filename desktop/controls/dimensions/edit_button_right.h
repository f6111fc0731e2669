#pragma once

#include "desktop/controls/dimensions/edit_inch.h"

class QPushButton;

/// The box for a dimension on a drawing: a framed length or angle, with a small button on its
/// right. While that shows, each key and click brings the mouse pointer to it, wherever the box has
/// gone.
class TEditButtonRight : public QWidget {
    Q_OBJECT

public:
    explicit TEditButtonRight(QWidget* parent = nullptr);

    TEditInch& Edit() const { return *FEdit; }
    QString Text() const { return FEdit->Edit().text(); }

    // With AutoSizeWidth these make it as wide as its text, and at least as "000".
    void SetValueMM(double value);
    void SetDegreeValue(double value);
    bool AutoSizeWidth = false;

    bool ButtonVisible() const;
    void SetButtonVisible(bool visible);

    QPoint Center() const { return pos() + HalfSize(); }
    void SetCenter(const QPoint& point) { move(point - HalfSize()); }

signals:
    void KeyDown(int key); ///< as TEditFloat's
    void ButtonClick();

protected:
    void paintEvent(QPaintEvent*) override;
    void resizeEvent(QResizeEvent*) override { Realiniaza(); }

private:
    QPoint HalfSize() const { return {width() / 2, height() / 2}; }
    void AjusteazaLatimea();
    void Realiniaza();
    void BringPointerToButton();

    TEditInch* const FEdit;
    QPushButton* const FButton;
};
