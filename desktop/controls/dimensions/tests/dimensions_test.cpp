/*
 * Tests the number boxes by typing real key clicks into them and reading back both the text and
 * the number it stands for. The plain TEditFloat is tried first: which keys it lets in, when Enter
 * is passed on, and how a written value is rounded and shown in millimetres, inches or degrees.
 * The last two tests go through the composite boxes built around it, for the unit button and for
 * the width that follows the text.
 */
#include "desktop/controls/dimensions/edit_button_right.h"
#include "platform/testing/print.h"

#include <QSignalSpy>
#include <QTest>
#include <QToolButton>

#include <gtest/gtest.h>

namespace {

// Selecting everything first makes the first accepted key replace the old text, so one box can
// serve several cases in a row.
void TypeOver(TEditFloat& edit, const QString& keys) {
    edit.selectAll();
    QTest::keyClicks(&edit, keys);
}

// The box shows the decimal point of the locale; turning it into "." lets the expectations hold
// under any locale.
QString WithPoint(const TEditFloat& edit) {
    return edit.text().replace(QLocale().decimalPoint(), ".");
}

} // namespace

TEST(EditFloat, TakesTheKeysThatCanLeadToAnEntry) {
    const struct {
        const char* Keys;
        int Decimals;
        bool Imperial;
        const char* Text;
        // Always in millimetres, also for imperial entries: 12 3/8 inch is 12.375 × 25.4 =
        // 314.325. An unfinished or impossible formula, such as "1200+" or "5/0", counts as 0.
        double Value;
    } cases[] = {
        {"1200+35", 0, false, "1200+35", 1235},  {"1200+", 0, false, "1200+", 0},
        {"12.7", 0, false, "127", 127},          {"12,75", 1, false, "12.7", 12.7},
        {"1.5*2.5", 1, false, "1.5*2.5", 3.75},  {"1.2.3", 5, false, "1.23", 1.23},
        {"*7x(**2", 0, false, "7*2", 14},        {"5/0", 0, false, "5/0", 0},
        {"12.3/8", 2, true, "12 3/8", 314.325},  {"3/8", 2, true, "3/8", 9.525},
        {"/ 1  2//4 +", 2, true, "1 2/4", 38.1},
    };
    for (const auto& each : cases) {
        TEditFloat edit;
        edit.SetMaxNumberOfDigits(each.Decimals);
        edit.SetSistemImperial(each.Imperial);
        TypeOver(edit, each.Keys);
        EXPECT_EQ(WithPoint(edit), each.Text) << each.Keys;
        EXPECT_NEAR(edit.NumericValue(), each.Value, 1e-6) << each.Keys;
    }
}

TEST(EditFloat, EnterPassesOnlyWithANumberInRange) {
    TEditFloat edit;
    edit.MinValue = 100;
    edit.MaxValue = 3000;
    for (const auto& [keys, passes] :
         {std::pair("50", false), {"1200+", false}, {"5/0", false}, {"100", true}, {"500", true}}) {
        TypeOver(edit, keys);
        // A number below MinValue can still be typed, since "50" may grow into "500". The lower
        // limit holds back Enter, not the keys.
        EXPECT_EQ(edit.text(), keys);
        const QSignalSpy heard(&edit, &TEditFloat::KeyDown), done(&edit, &QLineEdit::returnPressed);
        QTest::keyClick(&edit, Qt::Key_Enter);
        EXPECT_EQ(heard.count(), passes) << keys;
        EXPECT_EQ(done.count(), passes) << keys;
    }
    // The upper limit does act on the keys: the last digit would make 3001, above 3000, so it is
    // refused and "300" stays.
    TypeOver(edit, "3001");
    EXPECT_EQ(edit.text(), "300");
}

TEST(EditFloat, ShowsWhatIsWrittenRoundedAndInItsUnit) {
    TEditFloat edit;
    const QSignalSpy changes(&edit, &QLineEdit::textChanged);
    edit.SetMaxNumberOfDigits(0);
    edit.SetNumericValue(12.5);
    EXPECT_EQ(edit.text(), "12");

    edit.SetMaxNumberOfDigits(2);
    edit.SetNumericValue(1000);
    // 1000 mm is 39.37 inches, shown as the nearest eighth, 39 3/8.
    edit.SetSistemImperial(true);
    EXPECT_EQ(edit.text(), "39 3/8");
    edit.SetDegreeValue(22.5);
    EXPECT_EQ(WithPoint(edit), "22.5°");
    EXPECT_EQ(edit.NumericValue(), 22.5);

    edit.SetNumericValue(1000);
    // The length comes back from the rounded fraction: 39.375 × 25.4 = 1000.125, hence 1000.12 and
    // not 1000.
    edit.SetSistemImperial(false);
    EXPECT_EQ(WithPoint(edit), "1000.12");
    // Values written by the program must not look like typing to whoever listens to textChanged.
    EXPECT_EQ(changes.count(), 0);
}

TEST(EditInch, ItsButtonSwitchesTheUnitAndKeepsTheLength) {
    TEditInch edit;
    edit.SetButtonKeyboardVisible(false);
    edit.SetValueMM(254);
    edit.show();
    auto* unit = edit.findChild<QToolButton*>("btn");
    QTest::mouseClick(unit, Qt::LeftButton);
    EXPECT_EQ(unit->text(), "inch");
    EXPECT_EQ(edit.Edit().text(), "10");
    EXPECT_EQ(edit.ValueMM(), 254);
    EXPECT_EQ(edit.Edit().width(), 70 - 25);

    QTest::mouseClick(&edit.Edit(), Qt::LeftButton);
    EXPECT_EQ(edit.Edit().selectedText(), "10");
}

TEST(EditButtonRight, GrowsWithItsTextFromThreeDigitsOn) {
    TEditButtonRight box;
    box.AutoSizeWidth = true;
    // The comma sets the value first and then answers the width that results from it.
    const auto widthFor = [&](double value) { return box.SetValueMM(value), box.width(); };
    EXPECT_EQ(widthFor(1), widthFor(100));
    EXPECT_LT(widthFor(100), widthFor(10000));
    const int withButton = widthFor(1);
    box.SetButtonVisible(false);
    EXPECT_EQ(widthFor(1), withButton - 10);
}
