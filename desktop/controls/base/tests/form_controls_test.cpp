/*
 * Pins down four helpers that set the focus, a combo box or a check box from code. Each test
 * builds its widgets on the stack, calls the helper and compares the state of the widget. The last
 * three also count or forbid signals, since it matters to callers which of these changes are
 * heard.
 */
#include "desktop/controls/base/form_controls.h"
#include "platform/testing/print.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QVBoxLayout>

#include <gtest/gtest.h>

// The child widgets are declared after their parents and so destroyed before them; otherwise the
// parent would delete objects that stand on the stack.
TEST(FormControls, OnlyWhatCanBeSeenAndUsedGetsTheFocus) {
    QWidget window;
    QVBoxLayout layout(&window);
    QLineEdit first;
    QWidget panel;
    QLineEdit inPanel(&panel);
    QLineEdit disabled;
    disabled.setEnabled(false);
    for (QWidget* widget :
         {static_cast<QWidget*>(&first), &panel, static_cast<QWidget*>(&disabled)})
        layout.addWidget(widget);
    window.show();
    first.setFocus();

    panel.hide();
    // The edit itself was never hidden, just its panel, so visibility has to be judged through the
    // parents.
    SetFocusDacaPosibil(&inPanel);
    SetFocusDacaPosibil(&disabled);
    EXPECT_EQ(window.focusWidget(), &first);
    panel.show();
    SetFocusDacaPosibil(&inPanel);
    EXPECT_EQ(window.focusWidget(), &inPanel);
}

TEST(FormControls, ATextIsSelectedInACombo) {
    QComboBox comboBox;
    int told = 0;
    QObject::connect(&comboBox, &QComboBox::activated, [&] { ++told; });
    // Even an empty combo, where nothing can be selected, reports one activation.
    SelecteazaTextInCombo(comboBox, "a");
    EXPECT_EQ(told, 1);
    comboBox.addItems({"Romana", "English"});
    SelecteazaTextInCombo(comboBox, "ENGLISH");
    EXPECT_EQ(comboBox.currentText(), "English");
    // A missing text falls back to the first item, and the case of letters doesn't count.
    SelecteazaTextInCombo(comboBox, "Deutsch");
    EXPECT_EQ(comboBox.currentText(), "Romana");
    EXPECT_EQ(told, 3);
}

TEST(FormControls, ATextThatIsMissingInAComboStandsThereAsAHint) {
    QComboBox comboBox;
    QObject::connect(&comboBox, &QComboBox::currentIndexChanged, [] { ADD_FAILURE(); });
    EXPECT_FALSE(SelecteazaTextInComboCuHint(comboBox, "3", 0));
    {
        // Filling an empty combo makes item 0 current, which would signal and trip the failure
        // above.
        const QSignalBlocker blocker(comboBox);
        comboBox.addItems({"1", "2"});
    }
    EXPECT_FALSE(SelecteazaTextInComboCuHint(comboBox, "3", -1));
    EXPECT_EQ(comboBox.placeholderText(), "3");
    // The result tells whether an item is selected in the end: fallback 0 exists now, but not in
    // the empty combo.
    EXPECT_TRUE(SelecteazaTextInComboCuHint(comboBox, "3", 0));
    EXPECT_TRUE(SelecteazaTextInComboCuHint(comboBox, "2", -1));
    EXPECT_EQ(comboBox.currentIndex(), 1);
    EXPECT_EQ(comboBox.placeholderText(), "");
}

TEST(FormControls, ABoxIsCheckedWithoutItsEvent) {
    QCheckBox box;
    int told = 0;
    QObject::connect(&box, &QCheckBox::toggled, [&] { ++told; });
    SeteazaCheckedFaraEveniment(box, true);
    EXPECT_TRUE(box.isChecked());
    EXPECT_EQ(told, 0);
    // A real click must still signal, so the helper may not leave signals blocked.
    box.click();
    EXPECT_EQ(told, 1);
}
