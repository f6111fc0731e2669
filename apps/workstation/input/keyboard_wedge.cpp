#include "apps/workstation/input/keyboard_wedge.h"

QStringList TKeyboardWedge::Press(int key, Qt::KeyboardModifiers modifiers, quint64 time) {
    QStringList codes;
    // The clock of the keys may have 32 bits only, and begin anew.
    if (IsReading() && quint32(time) - FLastTime >= quint32(Pause))
        codes.append(Take());
    FLastTime = quint32(time);
    if (key == Qt::Key_Return || key == Qt::Key_Enter)
        codes.append(Take());
    else if (const QChar character = Character(key, modifiers); !character.isNull())
        FCode += character;
    return codes;
}

QChar TKeyboardWedge::Character(int key, Qt::KeyboardModifiers modifiers) {
    if (modifiers & ~Qt::ShiftModifier)
        return {};
    if (key >= Qt::Key_A && key <= Qt::Key_Z)
        return modifiers & Qt::ShiftModifier ? QChar(key) : QChar(key).toLower();
    const bool isOther = (key >= Qt::Key_0 && key <= Qt::Key_9) || key == Qt::Key_Plus ||
                         key == Qt::Key_Comma || key == Qt::Key_Minus || key == Qt::Key_Period;
    return isOther ? QChar(key) : QChar();
}
