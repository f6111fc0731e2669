/*
 * Checks the input controls from outside: widgets are built without a window, fed with key events,
 * signals or rows, and asked for what they show and store. The data-bound ones work on small
 * in-memory tables, and the date tests also change the default locale.
 */
#include "desktop/controls/inputs/check_list_box.h"
#include "desktop/controls/inputs/date_edit.h"
#include "desktop/controls/inputs/db_combo_box.h"
#include "desktop/controls/inputs/db_memo.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QCoreApplication>
#include <QKeyEvent>

#include <gmock/gmock.h>

namespace {

QString KindOfReads(int, const QString& code) {
    return code == "1" ? "Ferestre" : code == "2" ? "Rame" : QString();
}

// The event is handled before this returns, and needs neither a window nor the focus.
void Press(QWidget& widget, int key, Qt::KeyboardModifiers modifiers = {}) {
    QKeyEvent press(QEvent::KeyPress, key, modifiers);
    QCoreApplication::sendEvent(&widget, &press);
}

TEST(ComboBox, ItemsKeepTheirCodesWhileUsersReadTexts) {
    TZDComboBox comboBox;
    comboBox.addItems({"0", "1", "2"});
    comboBox.setCurrentIndex(1);
    EXPECT_EQ(comboBox.TextTradus(), "1");
    comboBox.SetExt_TraduceLocal(KindOfReads);
    EXPECT_EQ(comboBox.TextTradus(), "Ferestre");
    EXPECT_EQ(comboBox.currentText(), "1");
}

TEST(ComboBox, ArrowsChangeNothingWhileItIsClosed) {
    TZDComboBox comboBox;
    comboBox.addItems({"a", "b"});
    Press(comboBox, Qt::Key_Down);
    EXPECT_EQ(comboBox.currentText(), "a");
}

TEST(ComboBox, ItsListIsAsWideAsItsTextsOrAsAsked) {
    TZDComboBox comboBox;
    const QString text(30, 'm');
    comboBox.addItems({"a", text});
    comboBox.showPopup();
    // Strictly wider, since the list needs room beside the text too.
    EXPECT_GT(comboBox.ItemWidth, comboBox.fontMetrics().horizontalAdvance(text));
    comboBox.hidePopup();
    comboBox.SetDropDownFixedWidth(120);
    comboBox.showPopup();
    EXPECT_EQ(comboBox.ItemWidth, 120);
    comboBox.hidePopup();
}

TEST(ComboBox, StaysHighlightedAfterAChoiceWhereThatIsAskedFor) {
    TZDComboBox comboBox;
    comboBox.addItems({"a", "b"});
    const QImage plain = comboBox.grab().toImage();
    comboBox.SetShowFocusRectAfterChange(true);
    EXPECT_EQ(comboBox.grab().toImage(), plain) << "nothing was chosen yet";
    // Stands for a choice by the user, which setCurrentIndex() would not. Item 0 is already
    // current, so the text stays and only the highlight can make the pictures differ.
    emit comboBox.activated(0);
    EXPECT_NE(comboBox.grab().toImage(), plain);
    comboBox.SetShowFocusRectAfterChange(false);
    EXPECT_EQ(comboBox.grab().toImage(), plain);
}

TEST(DbComboBox, ShowsAndStoresTheCurrentRowsCode) {
    auto table = std::make_unique<TClientDataSet>();
    table->FieldDefs() = {{"TipCitiri", TFieldKind::WideString, 5}};
    table->CreateDataSet();
    // "2" has an item in the box below, "7" has none.
    for (const char* code : {"2", "7"}) {
        table->Append();
        table->Field(0).SetValue(code);
        table->Post();
    }
    table->First();

    TZDDBComboBox comboBox;
    comboBox.addItems({"0", "1", "2"});
    comboBox.SetExt_TraduceLocal(KindOfReads);
    // The name is in other case than in the table, and must be found all the same.
    comboBox.SetDataField(table.get(), "tipcitiri");
    EXPECT_EQ(comboBox.TextTradus(), "Rame");
    table->Next();
    EXPECT_EQ(comboBox.currentIndex(), -1);
    // This alone stores nothing; the signal on the next line does.
    comboBox.setCurrentIndex(1);
    emit comboBox.activated(1);
    EXPECT_EQ(table->Field(0).AsString(), "1");
    table->Cancel();
    // The row is back to "7", which no item matches.
    EXPECT_EQ(comboBox.currentIndex(), -1);
    table.reset();
    // The destroyed table ends the link, and without a field nothing can be edited.
    EXPECT_FALSE(comboBox.isEnabled());
}

TEST(DbMemo, WhatIsTypedIsInTheFieldAtOnce) {
    TClientDataSet table;
    table.FieldDefs() = {{"TexteDefect", TFieldKind::WideMemo}};
    table.CreateDataSet();
    TDBMemo memo;
    memo.SetDataField(&table, "TexteDefect");
    // The table has no row yet.
    EXPECT_TRUE(memo.isReadOnly());
    table.Append();
    table.Field(0).SetValue("a\r\nb");
    table.Post();
    EXPECT_EQ(memo.toPlainText(), "a\nb");
    // Showing the row must not count as typing, or it would be in editing already.
    EXPECT_FALSE(table.IsEditing());
    memo.insertPlainText("x");
    memo.insertPlainText("y");
    // The cursor starts in front of "a". Had storing "x" set the text anew, the cursor would be
    // back at the start and the result "yxa".
    EXPECT_EQ(table.Field(0).AsString(), "xya\r\nb");
    table.Cancel();
    EXPECT_EQ(memo.toPlainText(), "a\nb");
}

TEST(TypedDate, IsReadAsPeopleWriteIt) {
    const int year = QDate::currentDate().year();
    const struct {
        const char* Text;
        QDate Date;
    } cases[] = {
        {"3.12.2024", {2024, 12, 3}},  {"3/12/24", {2024, 12, 3}}, {"03122024", {2024, 12, 3}},
        {"2024-12-03", {2024, 12, 3}}, {" 3-12 ", {year, 12, 3}},  {"", {}},
    };
    for (const auto& [text, date] : cases)
        EXPECT_EQ(DateFromTypedText(text).date(), date) << text;
    EXPECT_EQ(DateFromTypedText("3.12.2024 7:05", true),
              QDateTime(QDate(2024, 12, 3), QTime(7, 5)));
    // In turn: a day that doesn't exist, no number at all, an hour that is checked although no
    // time is asked for, a number too many, and a time without a colon.
    for (const char* text : {"31.2.2024", "x", "3.12.2024 25:00", "1.2.3.4", "3.12 7"})
        EXPECT_THROW(DateFromTypedText(text), EConvertError) << text;
}

TEST(TypedDate, IsReadAsEachRegionWritesIt) {
    const QLocale before;
    // Day and month could both be either, so a region that swaps them gives 12 March instead of an
    // error. There are no seconds, as the field shows none.
    const QDateTime time({2026, 12, 3}, {10, 30});
    TDateEdit field(true);
    for (const QLocale& region :
         QLocale::matchingLocales(QLocale::AnyLanguage, QLocale::AnyScript, QLocale::AnyCountry)) {
        QLocale::setDefault(region);
        field.SetValue(time);
        EXPECT_EQ(field.Value(), time) << qPrintable(region.name() + ' ' + field.text());
    }
    QLocale::setDefault(QLocale("en_US"));
    // The month comes first only in the text with "/"; the other two stay day first even in this
    // region.
    for (const char* text : {"12/3/2026", "3.12.2026", "03122026"})
        EXPECT_EQ(DateFromTypedText(text).date(), time.date()) << text;
    // The default locale is shared by the whole process, so later tests would see the last one.
    QLocale::setDefault(before);
}

TEST(CheckListBox, AnswersTheSourceTextsOfTheTickedItems) {
    TZDCheckListBox list;
    list.AddItem(" 1 ", true);
    list.AddItem("2", false);
    list.AddItem("3", true);
    EXPECT_EQ(list.ItemTextToShow(0), "1");
    // Shown texts are trimmed, but the answer is the source text with its blanks.
    EXPECT_THAT(list.CheckedItemsText(), testing::ElementsAre(" 1 ", "3"));
    list.SetExt_TraduceLocal(KindOfReads);
    // KindOfReads() knows only "1", so the translator must get the trimmed text.
    EXPECT_EQ(list.ItemTextToShow(0), "Ferestre");
    list.SetAllChecked(false);
    EXPECT_TRUE(list.CheckedItemsText().isEmpty());
}

} // namespace
