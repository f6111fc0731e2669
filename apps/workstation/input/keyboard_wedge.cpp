#include "apps/workstation/input/keyboard_wedge.h"

namespace {

constexpr int ShortestCode = 4;    ///< such as DOC1
constexpr int SlowestScanner = 40; ///< ms for a character

} // namespace

void TKeyboardWedge::Press(int key, Qt::KeyboardModifiers modifiers, quint64 time) {
    if (!IsReading())
        FFirstTime = quint32(time);
    FLastTime = quint32(time);
    if (const QChar character = Character(key, modifiers); !character.isNull())
        FCode += character;
}

bool TKeyboardWedge::HasEndedBefore(quint64 time) const {
    return IsReading() && quint32(time) - FLastTime >= quint32(Pause);
}

bool TKeyboardWedge::IsTooQuickForFingers() const {
    return FCode.size() >= ShortestCode && FLastTime - FFirstTime <= FCode.size() * SlowestScanner;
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
