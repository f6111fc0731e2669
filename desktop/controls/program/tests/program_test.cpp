/*
 * Drives the dialogs and the key chord with simulated keys and reads the results through their
 * public methods. Private fields are found by object name, so renaming edtParola or edtPort breaks
 * these tests.
 */
#include "desktop/controls/program/connection_box.h"
#include "desktop/controls/program/login_dialog.h"
#include "desktop/controls/program/sql_chord.h"
#include "foundation/text/string_list.h"
#include "platform/testing/print.h"

#include <QComboBox>
#include <QLineEdit>
#include <QTest>
#include <QWindow>

#include <gtest/gtest.h>

namespace {

constexpr auto All = Qt::ControlModifier | Qt::AltModifier | Qt::ShiftModifier;

TEST(SQLChord, OpensAfterBothKeysInARow) {
    QLineEdit window; // the field with the focus doesn't get in the way
    int opened = 0;
    TSQLChord chord(window, [&] { ++opened; });
    window.show();
    const auto press = [&](Qt::Key key, Qt::KeyboardModifiers modifiers) {
        // The keys go to the window's handle, the one object that the chord listens to. The handle
        // exists only after show().
        QTest::keyClick(window.windowHandle(), key, modifiers);
    };
    const Qt::KeyboardModifiers pad = All | Qt::KeypadModifier;
    // None of these may open: Insert without a minus, the minus of the main keys, another key in
    // between, and Insert with Ctrl alone.
    press(Qt::Key_Insert, All);
    press(Qt::Key_Minus, All); // not that of the numeric pad
    press(Qt::Key_Insert, All);
    press(Qt::Key_Minus, pad);
    press(Qt::Key_A, All);
    press(Qt::Key_Insert, All);
    press(Qt::Key_Minus, pad);
    press(Qt::Key_Insert, Qt::ControlModifier);
    EXPECT_EQ(opened, 0);
    press(Qt::Key_Minus, pad);
    press(Qt::Key_Insert, All);
    EXPECT_EQ(opened, 1);
    // The first Insert has used up the minus, so a second one does nothing.
    press(Qt::Key_Insert, All);
    EXPECT_EQ(opened, 1);
}

TEST(Login, KeysLeadFromTheNameToThePasswordAndOn) {
    TFormLogin dialog({"English", "Română"}, "Română");
    dialog.show();
    // focusWidget() is null until a window of the program is active, and the keys below are sent
    // to it.
    ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
    const auto press = [](Qt::Key key) { QTest::keyClick(QApplication::focusWidget(), key); };
    QTest::keyClicks(QApplication::focusWidget(), "ana");
    press(Qt::Key_Return);
    QTest::keyClicks(QApplication::focusWidget(), "secret");
    // Up and Down go to the name and back. The text stays "secret", so moving the focus doesn't
    // change what was typed.
    press(Qt::Key_Up);
    press(Qt::Key_Down);
    EXPECT_TRUE(dialog.isVisible());
    // In the password field Enter is left to the dialog, whose default button accepts it.
    press(Qt::Key_Return);
    EXPECT_EQ(dialog.result(), QDialog::Accepted);
    EXPECT_EQ(dialog.UserName(), "ana");
    EXPECT_EQ(dialog.Password(), "secret");

    dialog.show(); // after a wrong password
    EXPECT_EQ(dialog.UserName(), "ana");
    EXPECT_EQ(dialog.Password(), "");
}

TEST(ConnectionBox, KeepsAPasswordThatItNeverShows) {
    const TServerAddress address{"PostgreSQL", "plant", "orvanta", "ana", "secret", "7,8,5432", 3};
    TConnectionBox box;
    box.SetAddress(address);
    // The whole address comes back, password included, although the field stays empty as checked
    // below.
    EXPECT_TRUE(box.Address() == address);
    auto& password = *box.findChild<QLineEdit*>("edtParola");
    EXPECT_EQ(password.text(), "");
    QTest::keyClicks(&password, "new");
    EXPECT_EQ(box.Address().Password, "new");
    password.selectAll();
    QTest::keyClick(&password, Qt::Key_Delete); // typed and taken back: none
    EXPECT_EQ(box.Address().Password, "");
}

TEST(ConnectionBox, AChangedAddressOfPostgreSqlGetsItsPort) {
    TConnectionBox box;
    box.SetAddress({"PostgreSQL", "plant", "orvanta", "ana", "", "0"});
    EXPECT_EQ(box.Address().PortList, "0");
    // Once the field is changed, an empty list or a last port of 0 becomes 5432: "7,8,0" gives
    // "7,8,5432". Another last number stays, as in "7,6000". The untouched "0" above came back as
    // it was.
    for (const auto& [typed, saved] :
         {std::pair("", "5432"), {"7,8,0", "7,8,5432"}, {"7,6000", "7,6000"}}) {
        box.findChild<QLineEdit*>("edtPort")->setText(typed);
        EXPECT_EQ(box.Address().PortList, saved);
    }
}

} // namespace
