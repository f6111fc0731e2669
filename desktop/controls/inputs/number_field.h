#pragma once

#include <QSpinBox>
#include <QWheelEvent>

/// The wheel scrolls the page that the field stands in, and changes no number in passing.
class TNumberField : public QSpinBox {
public:
    TNumberField() { setFocusPolicy(Qt::StrongFocus); } // or Page Down would change it then

protected:
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }
};
