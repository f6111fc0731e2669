#include "foundation/text/string_list.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(StringList, TextKeepsEmptyLinesAndEndsEachLine) {
    TStringList list;
    list.SetText("a\r\n\nb\rc\n");
    EXPECT_EQ(list.Lines(), QStringList({"a", "", "b", "c"}));
    EXPECT_EQ(list.Text(), QString("a\r\n\r\nb\r\nc\r\n"));
    list.SetText("");
    EXPECT_TRUE(list.IsEmpty());
}

TEST(StringList, SortedListKeepsItsOrderAndItsRuleForDuplicates) {
    TStringList list{"b", "C", "a"};
    list.SetSorted(true);
    EXPECT_EQ(list.Add("B"), 1);
    EXPECT_EQ(list.Count(), 3);
    list.SetCaseSensitive(true);
    EXPECT_EQ(list.Add("B"), 0);
    EXPECT_EQ(list.Lines(), QStringList({"B", "C", "a", "b"}));
    EXPECT_EQ(list.IndexOf("c"), -1);
}

TEST(StringList, NamesAndValues) {
    TStringList list{"Limba=English", "no value", "=odd"};
    EXPECT_EQ(list.Value("LIMBA"), QString("English"));
    list.SetValue("limba", "a=b");
    EXPECT_EQ(list[0], QString("limba=a=b"));
    EXPECT_EQ(list.ValueFromIndex(0), QString("a=b"));
    EXPECT_EQ(list.IndexOfName("no value"), -1);
}
