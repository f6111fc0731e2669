#include "platform/report/tests/report_fixture.h"

#include <QRandomGenerator>

namespace {

class ReportLayout : public TReportTest {
protected:
    void AddItems() { AddTable("T", {"G", "N"}, {{1, 1}, {1, 2}, {2, 3}, {2, 4}, {2, 5}}); }
    static QString Rows(const QString& attributes = {}) {
        return Band("MasterData", 50, R"([T."N"])", "Name='M' DataSetName='T' " + attributes);
    }
    static QString Group(const QString& attributes = {}) {
        return Band("GroupHeader", 40, R"(G[T."G"])", R"(Condition='T."G"' )" + attributes);
    }
};

TEST_F(ReportLayout, BandsComeInTheirOrder) {
    AddItems();
    const QString header = Band("Header", 30, "H"), footer = Band("Footer", 70, "F");
    const QString pageSum = Band("PageFooter", 90, R"(=[SUM(<T."N">, M)])");
    const std::tuple<QString, int, const char*> cases[] = {
        {Band("ReportSummary", 80, "S[COUNT(M)]") + footer + Rows() + header +
             Band("ReportTitle", 20, "T") + Band("PageHeader", 10, "P"),
         100, "T P H 1 2 | P 3 4 5 F | P S5"},
        {Group() + Rows() +
             Band(
                 "GroupFooter", 60,
                 R"([T."N"]:[Line]/[Line#]:[SUM(T."N")]/[SUM(T."N",M,2)]/[AVG(T."N")]/[MAX(T."N")])"),
         999, "G1 1 2 2:2/2:3/3/1.5/2 G2 3 4 5 5:3/5:12/15/4/5"},
        {Band("Header", 30, "H", "ReprintOnNewPage='True'") + Group("ReprintOnNewPage='True'") +
             Rows(),
         120, "H G1 1 2 G2 3 | H G2 4 5"},
        {Group("StartNewPage='True' ResetPageNumbers='True'") + Rows() +
             Band("PageFooter", 90, "[Page],[Page#]/[TotalPages#]"),
         80, "G1 1 2 1,1/3 | G2 3 4 1,2/3 | 5 2,3/3"},
        // A row that moves with its group counts on the next page.
        {Group("KeepTogether='True'") + Rows() + pageSum, 140, "G1 1 2 =3 | G2 3 4 5 =12"},
        {Group("KeepTogether='True'") + Rows(), 60, "G1 1 2 | G2 3 4 | 5"},
        {Group() + Rows("KeepHeader='True'"), 80, "G1 1 2 | G2 3 4 5"},
        {Rows("KeepFooter='True'") + footer, 100, "1 2 3 4 | 5 F"},
        {Rows("Child='C' KeepChild='True' RowCount='2'") + Band("Child", 5, "c", "Name='C'"), 60,
         "1 c | 2 c"},
        {Rows(R"(Filter='<T."N"> mod 2 = 1')") + pageSum, 60, "1 3 =4 | 5 =5"},
        {Rows("Visible='False'") + Band("Footer", 70, "[COUNT(M)],[COUNT(M,1)]"), 99, "0,5"},
        {header + Rows("Filter='False'") + footer +
             Band("MasterData", 80, "[Line]", "RowCount='2'"),
         99, "1 2"},
        {Band("MasterData", 50, "[Page]", "RowCount='3'"), 40, "1 1 | 2"},
        {Band("MasterData", 50, R"([SUM(<T."N">,M,2)])", "Name='M' DataSetName='T'"), 999,
         "1 3 6 10 15"},
        {Rows() + Band("PageHeader", 0, "P", "PrintOnFirstPage='False'") +
             Band("PageFooter", 90, "f", "PrintOnLastPage='False'"),
         80, "1 2 3 f | P 4 5"}};
    for (const auto& [bands, height, expected] : cases) {
        Prepare(Page(bands, height));
        EXPECT_EQ(Texts(), QString(expected));
    }
}

TEST_F(ReportLayout, DetailsFollowTheirMasterAndOneWithoutAnyIsLeftOut) {
    AddItems();
    Tables["T"].SetIndexFieldNames("G");
    Tables["T"].SetMaster(&AddTable("O", {"G"}, {{1}, {7}, {2}, {9}}), "G", "G");
    const auto bands = [](const QString& attributes) {
        return Band("MasterData", 0, R"(O[O."G"])", "Name='M' DataSetName='O' " + attributes) +
               Band("Header", 10, "h") + Band("DetailData", 20, R"([T."N"])", "DataSetName='T'") +
               Band("Footer", 30, R"(=[SUM(<T."N">)])") + Band("PageFooter", 40, "#[COUNT(M)]");
    };
    Prepare(Page(bands({}), 240));
    EXPECT_EQ(Texts(), QString("O1 h 1 2 =3 O2 h 3 4 5 =12 #2"));
    Prepare(Page(bands("PrintIfDetailEmpty='True'")));
    EXPECT_EQ(Texts(), QString("O1 h 1 2 =3 O7 O2 h 3 4 5 =12 O9 #4"));

    // O7 fits on the first sheet, but its child doesn't.
    Prepare(Page(Band("MasterData", 0, R"(O[O."G"])", "DataSetName='O' Child='C'") +
                     Band("Child", 10, "c", "Name='C'") +
                     Band("DetailData", 20, R"([T."N"])", "DataSetName='T'"),
                 100));
    EXPECT_EQ(Texts(), QString("O1 c 1 2 | O2 c 3 4 5"));
}

TEST_F(ReportLayout, ARepeatedTextShowsOnceInEitherPass) {
    AddItems();
    Prepare(Page(R"(<TfrxMasterData DataSetName='T' Height='20'><TfrxMemoView Width='99' Height='20'
                 Text='same' SuppressRepeated='True'/></TfrxMasterData>)"),
            {}, "EngineOptions.DoublePass='True'");
    EXPECT_EQ(Texts().trimmed(), QString("same"));
}

TEST_F(ReportLayout, AMissingValueIsNoExtreme) {
    AddTable("T", {"G", "N"}, {{1, QVariant()}, {1, 5}, {1, QVariant()}, {1, 7}});
    Prepare(Page(Rows() + Band("Footer", 70, R"([MIN(<T."N">)]-[MAX(<T."N">)])")));
    EXPECT_EQ(Printed().back().Text, QString("5-7"));
}

TEST_F(ReportLayout, ColumnsOfPagesGoDownAndThoseOfBandsAcross) {
    AddItems();
    Prepare(Page(Band("PageHeader", 0, "P") + Band("ColumnHeader", 10, "C") + Rows() +
                     Band("ColumnFooter", 60, "=[COUNT(M)]"),
                 100, "Columns='2' ColumnPositions.Text='0&#13;&#10;100'"));
    EXPECT_EQ(Texts(), QString("P C 1 2 =2 C 3 4 =2 | P C 5 =1"));
    EXPECT_EQ(Find("3").Box.topLeft(), QPointF(377.953, 40));

    Prepare(
        Page(Rows("Columns='2' ColumnWidth='150' ColumnGap='10'") + Band("Footer", 70, "F"), 50));
    EXPECT_EQ(Texts(), QString("1 2 3 4 | 5 F"));
    EXPECT_EQ(Find("4").Box.topLeft(), QPointF(160, 20));
    EXPECT_EQ(Find("F").Box.topLeft(), QPointF(0, 20));

    Prepare(Page(Rows("Columns='2' ColumnWidth='150' Child='C'") +
                 Band("Child", 60, R"(c[T."N"])", "Name='C'")));
    EXPECT_EQ(Texts(), QString("1 c1 2 c2 3 c3 4 c4 5 c5"));
    EXPECT_EQ(Find("c2").Box.topLeft(), QPointF(150, 20));
    EXPECT_EQ(Find("3").Box.topLeft(), QPointF(0, 40));
}

TEST_F(ReportLayout, WhatIsKeptTogetherPassesOverColumnsThatATitleShortens) {
    AddTable("T", {"G", "N"}, {{1, 1}, {1, 2}, {1, 3}, {1, 4}});
    Prepare(Page(Band("ReportTitle", 0, "t") + Group("KeepTogether='True'") + Rows(), 100,
                 "Columns='2'"));
    EXPECT_EQ(Texts(), QString("t | G1 1 2 3 4"));
}

TEST_F(ReportLayout, ViewsStretchShiftAndAlign) {
    Prepare(Page(R"(<TfrxReportTitle Height="50" Width="500" Stretched="True">
        <TfrxMemoView Name="Grows" Width="100" Height="17" StretchMode="smActualHeight" Text="a&#10;b&#10;c"/>
        <TfrxMemoView Name="Below" Top="30" Width="30" Height="20"/>
        <TfrxMemoView Name="Covered" Left="30" Top="30" Width="30" Height="5" ShiftMode="smWhenOverlapped"/>
        <TfrxMemoView Name="Fixed" Left="60" Top="30" Width="30" Height="5" ShiftMode="smDontShift"/>
        <TfrxMemoView Name="Aside" Left="200" Top="30" Width="30" Height="5"/>
        <TfrxMemoView Name="Hidden" Left="100" Width="50" Height="10" Visible="False"/>
        <TfrxMemoView Name="Fills" Left="150" Width="50" Height="10" Align="baWidth" StretchMode="smMaxHeight"/>
        <TfrxMemoView Name="Right" Left="300" Width="40" Height="10" Align="baRight"/>
        </TfrxReportTitle>)" +
                 Band("ReportSummary", 99, "next")));
    EXPECT_EQ(Find("Grows").Box.height(), 3 * 15 + 2);
    EXPECT_EQ(Find("Below").Box.top(), 60);
    EXPECT_EQ(Find("Covered").Box.top(), 47);
    EXPECT_EQ(Find("Fixed").Box.top(), 30);
    EXPECT_EQ(Find("Aside").Box.top(), 30);
    EXPECT_EQ(Find("Fills").Box, QRectF(100, 0, 360, 80));
    EXPECT_EQ(Find("next").Box.top(), 80);
}

TEST_F(ReportLayout, SubreportsStandSideBySideOrStretchTheirBand) {
    const auto pages = [](const QString& attributes) {
        return Page("<TfrxReportTitle Height='10' Stretched='True'><TfrxSubreport Page='A' " +
                        attributes + "/><TfrxSubreport Left='200' Page='B' " + attributes +
                        "/></TfrxReportTitle>" + Band("ReportSummary", 50, "end"),
                    70) +
               Page(Band("MasterData", 0, "a[Line]", "RowCount='5'"), 70, "Name='A'") +
               Page(Band("MasterData", 0, "b[Line]", "RowCount='4'"), 70, "Name='B'");
    };
    for (const char* attributes : {"", "PrintOnParent='True'"}) {
        Prepare(pages(attributes));
        EXPECT_EQ(Texts().remove("  ").replace(" | ", "|").remove(' '),
                  QString("a1a2a3b1b2b3|a4a5b4end"))
            << attributes;
        EXPECT_EQ(Find("b4").Box.left(), 200);
        EXPECT_NEAR(Find("end").Box.top(), Find("a5").Box.bottom(), 1e-3);
    }
}

TEST_F(ReportLayout, PagesRepeatGrowAndContinue) {
    AddItems();
    Prepare(Page(Band("ReportTitle", 0, R"([T."N"])"), 99, "DataSetName='T'") +
            Page(Band("ReportTitle", 0, "more"), 99, "PrintOnPreviousPage='True'") +
            Page(Rows("Filter='False'"), 99, "PrintIfEmpty='False'") +
            Page(Rows(), 30, "EndlessHeight='True'"));
    EXPECT_EQ(Texts(), QString("1 | 2 | 3 | 4 | 5 more | 1 2 3 4 5"));
    ASSERT_EQ(Report.Pages().size(), 6u);
    EXPECT_NEAR(Report.Pages().back().Size.height(), 100, 1e-3);
}

TEST_F(ReportLayout, WhatDoesntFitFlowsOn) {
    Prepare(Page(
        R"(<TfrxReportTitle Height="40"><TfrxMemoView Width="99" Height="33" FlowTo="Rest" Text="a&#10;b&#10;[1+1]&#10;d"/></TfrxReportTitle>
        <TfrxReportSummary Top="50" Height="40"><TfrxMemoView Name="Rest" Width="99" Height="33"/></TfrxReportSummary>)"));
    EXPECT_EQ(Texts(), QString("a\nb 2\nd"));
}

TEST_F(ReportLayout, RandomRowsAndHeights) {
    for (quint32 seed = 0; seed < 150; ++seed) {
        SCOPED_TRACE(seed);
        QRandomGenerator random(seed);
        const auto flag = [&](const char* name) {
            return QString(" %1='%2' ").arg(name, random.bounded(2) ? "True" : "False");
        };
        QList<QVariantList> rows;
        QString allWords;
        QStringList numbers, sums;
        for (int row = 0, count = random.bounded(1, 40), group = 0, sum = 0; row < count; ++row) {
            QString words;
            for (int word = random.bounded(8) ? random.bounded(12) : random.bounded(300); word >= 0;
                 --word)
                words += QString(random.bounded(1, 9), QChar('a' + random.bounded(26))) +
                         (word ? " " : ".");
            rows.append({group, row, words});
            allWords += words;
            numbers << QString::number(row);
            sum += row;
            if (random.bounded(4) == 0 || row + 1 == count) {
                sums << QString::number(std::exchange(sum, 0));
                ++group;
            }
        }
        AddTable("T", {"G", "N", "Words"}, rows);
        const int height = random.bounded(200, 600), footer = random.bounded(20, 60);
        Prepare(Page(
            Band("ReportTitle", 0, "title") + Band("PageHeader", 5, "head") +
                Band("Header", 10, "columns", flag("ReprintOnNewPage")) +
                Group(flag("KeepTogether") + flag("ReprintOnNewPage") + flag("StartNewPage")) +
                QString(
                    R"(<TfrxMasterData Name="M" Top="50" Height="%1" DataSetName="T" Stretched="True" %2>
                <TfrxMemoView Name="Number" Width="40" Height="17" Text='[T."N"]'/>
                <TfrxMemoView Name="Words" Left="40" Width="140" Height="17" StretchMode="%3" Text='[T."Words"]'/>
                <TfrxShapeView Name="Below" Left="40" Top="17" Width="20" Height="12"/>
                </TfrxMasterData>
                <TfrxGroupFooter Top="60" Height="20"><TfrxMemoView Name="Sum" Width="99" Height="20" Text='[SUM(<T."N">,M)]'/></TfrxGroupFooter>
                <TfrxPageFooter Top="90" Height="%4"><TfrxMemoView Name="Foot" Width="200" Height="20" Text='[Page#]/[TotalPages#] [COUNT(M)]'/></TfrxPageFooter>)")
                    .arg(random.bounded(29, 70))
                    .arg(flag("AllowSplit") + flag("KeepHeader") + flag("KeepFooter"),
                         random.bounded(2) ? "smActualHeight" : "smMaxHeight")
                    .arg(footer),
            height));

        QMap<QString, QStringList> texts;
        int counted = 0;
        for (const TPrinted& printed : Printed()) {
            if (printed.Name == "Foot") {
                EXPECT_EQ(printed.Text.section(' ', 0, 0),
                          QString("%1/%2").arg(printed.Page + 1).arg(Report.Pages().size()));
                counted += printed.Text.section(' ', 1).toInt();
            } else {
                ASSERT_LE(printed.Box.bottom(), height - footer + 0.02) << qPrintable(printed.Name);
            }
            if (printed.Name != "Number" || !printed.Text.isEmpty())
                texts[printed.Name] << printed.Text;
        }
        ASSERT_EQ(texts["Number"], numbers);
        ASSERT_EQ(texts["Words"].join(""), allWords);
        ASSERT_EQ(texts["Sum"], sums);
        ASSERT_EQ(texts["Below"].size(), rows.size());
        ASSERT_EQ(counted, rows.size());
        ASSERT_EQ(size_t(texts["Foot"].size()), Report.Pages().size());
    }
}

} // namespace
