/*
 * Watches for two key presses in a row and calls FOpen on the second. The only state is whether
 * the last key that counted was the pad's minus.
 */
#include "desktop/controls/program/sql_chord.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QWidget>
#include <QWindow>

TSQLChord::TSQLChord(QWidget& window, std::function<void()> open)
    : QObject(&window), FWindow(window), FOpen(std::move(open)) {
    // A filter on the application sees the events of all objects, which is why eventFilter
    // compares the object with the window's handle.
    QCoreApplication::instance()->installEventFilter(this);
}

/// The window itself gets each key once, before the control that has the focus.
bool TSQLChord::eventFilter(QObject* object, QEvent* event) {
    if (event->type() != QEvent::KeyPress || object != FWindow.windowHandle())
        return false;
    const auto& key = *static_cast<QKeyEvent*>(event);
    const QList<int> held{Qt::Key_Control, Qt::Key_Alt, Qt::Key_AltGr, Qt::Key_Shift, Qt::Key_Meta};
    // Pressing a modifier again between the two keys doesn't take the minus back.
    if (held.contains(key.key()))
        return false;
    const Qt::KeyboardModifiers all = Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;
    const bool isChord = (key.modifiers() & all) == all;
    const bool wasMinus = swInitializeazaPornireSQl;
    swInitializeazaPornireSQl =
        isChord && key.key() == Qt::Key_Minus && key.modifiers() & Qt::KeypadModifier;
    if (!isChord || !wasMinus || key.key() != Qt::Key_Insert)
        return false;
    FOpen();
    return true;
}
