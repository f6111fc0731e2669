#pragma once

#include <QObject>

#include <functional>

class QWidget;

/// What opens the free SQL window, for those who know: with Ctrl, Alt and Shift held, the numeric
/// pad's minus and then Insert. Any other key in between takes the minus back.
class TSQLChord : public QObject {
    Q_OBJECT
public:
    /// Listens to all keys of the window for as long as that lives.
    TSQLChord(QWidget& window, std::function<void()> open);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    QWidget& FWindow;
    std::function<void()> FOpen;
    bool swInitializeazaPornireSQl = false; ///< the minus came last
};
