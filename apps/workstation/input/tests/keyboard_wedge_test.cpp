#include "apps/workstation/input/keyboard_wedge.h"

#include <gtest/gtest.h>

namespace {

/// Answers the time of the last key.
quint64 Type(TKeyboardWedge& wedge, const QString& text, quint64 time, int step) {
    for (const QChar character : text) {
        time = quint32(time + quint64(step));
        wedge.Press(character.toUpper().unicode(),
                    character.isUpper() ? Qt::ShiftModifier : Qt::NoModifier, time);
    }
    return time;
}

} // namespace

TEST(KeyboardWedge, ACodeEndsWithAPause) {
    // The clock of the keys begins anew within the second code.
    for (const quint64 begin : {1000ull, 0xFFFF'FFFFull - 7}) {
        TKeyboardWedge wedge;
        const quint64 time = Type(wedge, "ABc-12.3,+", begin, 5);
        EXPECT_FALSE(wedge.HasEndedBefore(time + TKeyboardWedge::Pause - 1));
        EXPECT_TRUE(wedge.HasEndedBefore(time + TKeyboardWedge::Pause));
        EXPECT_TRUE(wedge.IsTooQuickForFingers());
        EXPECT_EQ(wedge.Take(), "ABc-12.3,+");
        EXPECT_FALSE(wedge.IsReading());
    }
}

TEST(KeyboardWedge, FingersAreSlowerThanScanners) {
    const struct {
        const char* Text;
        int Step;
        bool IsScanner;
    } cases[] = {{"DOC1", 30, true}, {"geamul", 70, false}, {"ci", 10, false}};
    for (const auto& [text, step, isScanner] : cases) {
        TKeyboardWedge wedge;
        Type(wedge, text, 1000, step);
        EXPECT_EQ(wedge.IsTooQuickForFingers(), isScanner) << text;
    }
}

TEST(KeyboardWedge, TakesOnlyKeysOfCodes) {
    const struct {
        int Key;
        Qt::KeyboardModifiers Modifiers;
        const char* Character;
    } keys[] = {
        {Qt::Key_A, Qt::NoModifier, "a"},     {Qt::Key_A, Qt::ShiftModifier, "A"},
        {Qt::Key_A, Qt::ControlModifier, ""}, {Qt::Key_7, Qt::NoModifier, "7"},
        {Qt::Key_7, Qt::KeypadModifier, ""},  {Qt::Key_Plus, Qt::ShiftModifier, "+"},
        {Qt::Key_Space, Qt::NoModifier, ""},  {Qt::Key_F1, Qt::NoModifier, ""},
        {Qt::Key_Slash, Qt::NoModifier, ""},
    };
    for (const auto& [key, modifiers, character] : keys) {
        const QChar typed = TKeyboardWedge::Character(key, modifiers);
        EXPECT_EQ(typed.isNull() ? QString() : QString(typed), character) << key;
    }
}
