#pragma once

#include <QString>

/// Puts together what a scanner types that stands in for a keyboard. The keys' own times count, in
/// ms, so that codes stay apart which were typed while the program was busy.
class TKeyboardWedge {
public:
    /// Longer than between two keys of a code, shorter than between two codes.
    static constexpr int Pause = 100; // ms

    void Press(int key, Qt::KeyboardModifiers modifiers, quint64 time);
    QString Take() { return std::exchange(FCode, {}); } ///< after Enter, or after a pause

    bool IsReading() const { return !FCode.isEmpty(); }
    /// Whether a pause has ended the code, so that a key of that time begins the next one.
    bool HasEndedBefore(quint64 time) const;
    bool IsTooQuickForFingers() const;

    /// The character that a key adds to a code; null for a key that adds none.
    static QChar Character(int key, Qt::KeyboardModifiers modifiers);

private:
    QString FCode;
    // The clock of the keys may have 32 bits only, and begin anew.
    quint32 FFirstTime = 0;
    quint32 FLastTime = 0;
};
