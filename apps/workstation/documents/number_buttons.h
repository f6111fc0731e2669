#pragma once

#include <QWidget>

class QButtonGroup;

/// Large buttons with numbers, one of them down.
class TNumberButtons : public QWidget {
    Q_OBJECT
public:
    TNumberButtons(int first, int last, int columns);

    /// Without a signal. False when there is no such button.
    bool SetDown(int number);

signals:
    void Pressed(int number);

private:
    QButtonGroup* FGroup;
};
