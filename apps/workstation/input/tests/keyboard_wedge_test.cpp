#include "apps/workstation/input/keyboard_wedge.h"

#include <gtest/gtest.h>

namespace {

/// Types a text as a scanner does; "\n" is Enter. Returns the codes that it ends, each with a "|".
QString Type(TKeyboardWedge& wedge, const QString& text, quint64& time, int step = 5) {
    QString codes;
    for (const QChar character : text) {
        const bool isUpper = character.isUpper();
        const int key = character == '\n' ? int(Qt::Key_Return) : character.toUpper().unicode();
        if (isUpper)
            wedge.Press(Qt::Key_Shift, Qt::ShiftModifier, time);
        for (const QString& code :
             wedge.Press(key, isUpper ? Qt::ShiftModifier : Qt::NoModifier, time))
            codes += code + '|';
        time += quint64(step);
    }
    return codes;
}

} // namespace

TEST(KeyboardWedge, PutsCodesTogether) {
    TKeyboardWedge wedge;
    quint64 time = 1000;
    EXPECT_EQ(Type(wedge, "ABc-12.3,+\n", time), "ABc-12.3,+|");
    // Without Enter a code ends with the pause, however late its keys are handled.
    EXPECT_EQ(Type(wedge, "111", time), "");
    time += TKeyboardWedge::Pause;
    EXPECT_EQ(Type(wedge, "222", time), "111|");
    time += TKeyboardWedge::Pause;
    EXPECT_EQ(Type(wedge, "333\n", time), "222|333|");
    EXPECT_FALSE(wedge.IsReading());
    EXPECT_EQ(Type(wedge, "444", time), "");
    EXPECT_EQ(wedge.Take(), "444");
    EXPECT_EQ(Type(wedge, "\n", time), "|"); // nothing was read
    // A slow scanner's keys belong together.
    EXPECT_EQ(Type(wedge, "5555\n", time, TKeyboardWedge::Pause - 1), "5555|");
}

TEST(KeyboardWedge, ReadsOnWhenTheClockOfTheKeysBeginsAnew) {
    TKeyboardWedge wedge;
    quint64 time = 0xFFFF'FFFFull - 7;
    EXPECT_EQ(Type(wedge, "12", time), "");
    time = 2;
    EXPECT_EQ(Type(wedge, "34\n", time), "1234|");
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
