#pragma once

#include <QWidget>

class QButtonGroup;

/// A column of large buttons with numbers, one of them down.
class TNumberButtons : public QWidget {
    Q_OBJECT
public:
    TNumberButtons(int first, int last);

    /// Without a signal. False when there is no such button.
    bool SetDown(int number);

signals:
    void Pressed(int number);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QButtonGroup* FGroup;
};
