#pragma once

#include <QStringList>

/// Puts together what a scanner types that stands in for a keyboard. A code ends with Enter, or
/// with a pause. The keys' own times count, so that codes stay apart which were typed while the
/// program was busy.
class TKeyboardWedge {
public:
    /// Longer than between two keys of a code, shorter than between two codes.
    static constexpr int Pause = 100; // ms

    /// Takes a key, with the time in ms at which it was pressed. Returns the codes that it ends:
    /// one before it, when there was a pause, and one that it ends as Enter. The latter may be
    /// empty.
    QStringList Press(int key, Qt::KeyboardModifiers modifiers, quint64 time);

    bool IsReading() const { return !FCode.isEmpty(); }
    QString Take() { return std::exchange(FCode, {}); } ///< after a pause without a key

    /// The character that a key adds to a code; null for a key that adds none.
    static QChar Character(int key, Qt::KeyboardModifiers modifiers);

private:
    QString FCode;
    quint32 FLastTime = 0;
};
