/*
 * Checks how scripts, expressions and the host's callbacks steer a report, by preparing small
 * reports and comparing printed texts, script variables or error messages. Each test gets a new
 * fixture, but within a test one report is often loaded or prepared again, so a run mustn't carry
 * its leftovers into the next. The last test registers a view class of its own and follows it from
 * its data through measuring to the pixels of an exported image.
 */
#include "platform/report/output/image_output.h"
#include "platform/report/tests/report_fixture.h"

#include <QPainter>

namespace {

using ReportScript = TReportTest;

// The log shows the order: the script's main block, OnStartReport, then for each row the filled
// text, the measured height and the position after printing. Row 1 is 32 high. From row 2 on the
// smaller font makes it 22, so CurY goes 32, 54, 76. The handler "Missing" has no procedure, and
// the report is prepared all the same.
TEST_F(ReportScript, EventsComeInOrderAndWhatTheySetStays) {
    const QString pages = Page(R"(<TfrxMasterData Name="M" Height="17" RowCount="3" Stretched="True"
            OnBeforePrint="Before" OnAfterCalcHeight="Measured" OnAfterPrint="After">
        <TfrxMemoView Name="V" Width="99" Height="17" StretchMode="smActualHeight" Text="[Line]&#10;x"
            OnBeforePrint="Missing" OnAfterData="Filled"/></TfrxMasterData>)");
    const QString script = R"(var Log: String;
        procedure Start(Sender: TfrxComponent); begin Log := Log + 'start ' end;
        procedure Before(Sender: TfrxComponent); begin if <Line> = 2 then V.Font.Size := 6 end;
        procedure Filled(Sender: TfrxComponent); begin Log := Log + TfrxMemoView(Sender).Memo[0] + ':' end;
        procedure Measured(Sender: TfrxComponent); begin Log := Log + FloatToStr(M.Height) + '@' end;
        procedure After(Sender: TfrxComponent); begin Log := Log + FloatToStr(Engine.CurY) + ' '; V.Left := V.Left + 5 end;
        begin Log := 'main ' end.)";
    ASSERT_TRUE(Prepare(pages, script, "OnStartReport='Start'"));
    // The second round must log the same, so the font and position that the script changed have to
    // start again as designed.
    for (int run = 0; run < 2; ++run, Report.Prepare()) {
        EXPECT_EQ(Report.ScriptVariable("Log"), QVariant("main start 1:32@32 2:22@54 3:22@76 "));
        // Each row moves the view by 5 after it is printed, so the third row stands at 10. The
        // move after that row doesn't reach what is already printed.
        EXPECT_EQ(Find("3\nx").Box.left(), 10);
    }
    EXPECT_TRUE(Report.ScriptVariable("Nothing").isNull());
}

// Page 1 holds the header, a row and two gaps of 20 units each, which fills its 80. The first pass
// sets M.Child at the second row, and this stays for the final pass. There the first row has a
// child too, which opens page 2 while the dataset is still on record 1. Hence the "-" before the
// second row, and the 1 in both headers. Passes is 2, as only the first pass counts its two
// headers.
TEST_F(ReportScript, ItSteersBandsAndPasses) {
    AddTable("T", {"N"}, {{1}, {2}});
    Prepare(Page(Band("PageHeader", 0, R"([T."N"]:[TotalPages]:[Passes])", "OnAfterPrint='Count'") +
                     Band("MasterData", 10, "row", "Name='M' DataSetName='T' OnAfterPrint='Fill'") +
                     Band("Child", 20, "-", "Name='Gap'"),
                 80),
            R"(var Passes: Integer;
            procedure Count(Sender: TfrxComponent); begin if not Engine.FinalPass then Inc(Passes) end;
            procedure Fill(Sender: TfrxComponent);
            begin
              if M.DataSet.RecNo = 0 then while Engine.FreeSpace > 19 do Engine.ShowBand(Gap) else M.Child := Gap
            end;
            begin end.)",
            "EngineOptions.DoublePass='True'");
    EXPECT_EQ(Texts(), QString("1:2:2 row - - | 1:2:2 - row -"));
    // RecNo counts from 0, so the cursor has stayed on the last of the two records.
    EXPECT_EQ(Tables["T"].RecNo(), 1);
}

TEST_F(ReportScript, Values) {
    AddTable("T", {"N", "Text", "Empty"}, {{0, "[1+1]", QVariant()}});
    // Both values hold brackets, to show that text from the host is printed as it is and not
    // expanded again.
    Report.Host.OnGetValue = [](const QString& name) {
        return name == "Of host"  ? "[Page]"
               : name == "Letter" ? QVariant(R"({\rtf1 {\b [x]}\par two})")
                                  : QVariant();
    };
    // Each case has the memo's attributes, statements for the script's main block and the text
    // expected. A null field prints as nothing but counts as 0 in a sum. A string put into
    // Report.Variables is an expression, hence its doubled quotes, while Set takes a value.
    // Brackets that come from data stay plain text, even when the script joins them to an
    // expression.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {R"(Text='[IIF(<T."N"> = 0, 0, 1 / <T."N">)]')", "", "0"},
        {R"(Text='([T."Empty"])[<T."Empty"> + 2]')", "", "()2"},
        {R"(Text='[IIF([Seven] in [[T."N"], 7], [Page#] + 1, 0)]')", "", "2"},
        {R"(Text='[T."N"]' HideZeros='True')", "", ""},
        {R"(Text='[T."Text"] [Of host] [<Of host>]')", "", "[1+1] [Page] [Page]"},
        {"Text='[Twice] [Open]'", "", "14 "},
        {"Text='[Twice] [Open]'", "Set('Seven', 1); Report.Variables['Open'] := '''it''''s'''",
         "2 it's"},
        {"Text='[Open]'", R"(Set('Open', <T."Text">))", "[1+1]"},
        {"", R"(V.Text := '[T."N"] ' + <T."Text">)", "0 [1+1]"},
        {"", R"(V.Lines.Add('[T."' + 'N' + '"]'))", "0"},
        {"Text='[%1+1%] [3]' ExpressionDelimiters='[%,%]'", "", "2 [3]"},
        {"Text='a&lt;b>b&lt;/b> &lt; c' AllowHTMLTags='True'", "", "ab < c"},
        {"Text='[1.5]' DisplayFormat.Kind='fkNumeric' DisplayFormat.FormatStr='%2.2f'",
         "V.DisplayFormat.DecimalSeparator := ','", "1,50"},
        {R"(Text='[Absent."X"]')", "", ""}};
    const QString variables =
        "<Variables><item Name=' All'/><item Name='Seven' Value='7;'/>"
        "<item Name='Twice' Value='&lt;Seven> * 2'/><item Name='Open'/></Variables>";
    for (const auto& [attributes, statements, expected] : cases) {
        Prepare(variables + Page(QString("<TfrxMemoView Name='V' Width='500' Height='20' %1/>")
                                     .arg(attributes)),
                QString("begin %1 end.").arg(statements));
        EXPECT_EQ(Texts(), QString(expected));
    }
    // The last case names a dataset that the host doesn't have: it prints nothing and leaves a
    // warning.
    EXPECT_EQ(Report.Warnings().size(), 1);

    // Formatting splits the field's name, and the expression must be found all the same. The
    // host's letter is RTF itself: its paragraphs are kept, and its [x] isn't expanded.
    const QByteArray document = R"({\rtf1 [T."{\b Te}xt"]\par [Letter]!})";
    // The document's length takes four bytes, the lowest first. Only that one is filled in, so the
    // document must stay below 256 bytes.
    const QByteArray packed =
        "\x08RichEdit\x0A" + QByteArray(1, char(document.size())) + QByteArray(3, 0) + document;
    Prepare(Page("<TfrxRichView Width='500' Height='99' PropData='" + packed.toHex() + "'/>"));
    EXPECT_EQ(Texts(), QString("[1+1]\n[x]\ntwo!"));
}

// The host's value wins over the view of the same name, in a function's argument as well, while a
// dot after the name reaches the view: its width is 500. A variable of the script wins over both.
TEST_F(ReportScript, ABareNameIsAVariableBeforeItIsAnObject) {
    Report.Host.OnGetValue = [](const QString& name) {
        return name == "Client" ? QVariant("Ana") : QVariant();
    };
    const QString page = Page("<TfrxMemoView Name='Client' Width='500' Height='20' "
                              "Text='[Client] [LowerCase(Client)] [Client.Width] [&lt;Client>]'/>");
    Prepare(page);
    EXPECT_EQ(Texts(), QString("Ana ana 500 Ana"));
    Prepare(Page("<TfrxMemoView Name='Client' Width='500' Height='20' Text='[Client]'/>"),
            "var Client: String; begin Client := 'own' end.");
    EXPECT_EQ(Texts(), QString("own"));
}

TEST_F(ReportScript, WhatWouldNeverEndEndsInAMessage) {
    // Lowered so that the endless loops below are stopped soon.
    Runtime.Limits.Steps = 1'000'000;
    AddTable("T", {"N"}, {{1}});
    const QString row = Band("MasterData", 0, "x", "Name='M' RowCount='1' OnAfterPrint='After'");
    const auto after = [](const QString& statements) {
        return "procedure After(Sender: TfrxComponent); begin " + statements + " end; begin end.";
    };
    // A page called own whose only content is a subreport that leads to the page called other.
    const auto subreport = [](const QString& own, const QString& other) {
        return Page("<TfrxMasterData RowCount='1'><TfrxSubreport Page='" + other +
                        "'/></TfrxMasterData>",
                    99, "Name='" + own + "'");
    };
    // The first case also shows that a script can't swallow the step limit with its own except. In
    // a circle of subreports the message names the page that is entered again: A leads to B, B to
    // C and C back to B, so it is B. Positions in a script count lines and columns from 1.
    const std::tuple<QString, QString, const char*> cases[] = {
        {Page(row), after("while True do try except end"), "too many steps"},
        {Page(row + Band("Child", 9, "", "Name='C'")), after("while True do Engine.ShowBand(C)"),
         "too many steps"},
        {Page(row), after("while True do Engine.NewPage"), "doesn't come to an end"},
        {Page(row), after("Engine.ShowBand(M)"), "M is printed within itself"},
        {Page(Band("ReportTitle", 0, "", "Child='C'") + Band("Child", 9, "", "Name='C' Child='C'")),
         "", "C is printed within itself"},
        {subreport("A", "B") + subreport("B", "C") + subreport("C", "B"), "",
         "B is printed within itself"},
        {subreport("A", "A"), "", "A is printed within itself"},
        {"<Variables><item Name='A' Value='A'/></Variables>" + Page(Band("ReportTitle", 0, "[A]")),
         "", "made of itself"},
        {Page(row), "begin\n  Nonsense\nend.", "at 2:3: Undeclared identifier"},
        {Page(R"(<TfrxMemoView Name="Price" Text='[T."Missing"]'/>)"), "", "Price: "}};
    for (const auto& [pages, script, message] : cases) {
        EXPECT_THAT(ErrorOf(pages, script).toStdString(), testing::HasSubstr(message));
        // A failed run leaves no pages, not even those finished before the error.
        EXPECT_TRUE(Report.Pages().empty());
    }
}

// Without a callback the dialog is skipped, and its controls keep their designed values.
TEST_F(ReportScript, DialogsAreShownByTheHostOrSkipped) {
    const QString pages = "<TfrxDialogPage Name='D'><TfrxEditControl Name='E' Text='none'/>"
                          "<TfrxButtonControl Name='B' OnClick='Click'/></TfrxDialogPage>" +
                          Page(Band("ReportTitle", 0, "[E.Text]"));
    const QString script =
        "procedure Click(Sender: TfrxComponent); begin E.Text := UpperCase(E.Text) end; begin end.";
    ASSERT_TRUE(Prepare(pages, script));
    EXPECT_EQ(Texts(), QString("none"));
    // Plays the user: it types into the edit and clicks the button, whose script handler then
    // reads the typed text. True lets the report go on. False, further down, makes Prepare return
    // false without an error.
    Report.Host.OnDialog = [&](TDialogPage& dialog) {
        dialog.FindObject("E")->SetProperty("Text", "typed");
        Report.RunEvent(*dialog.FindObject("B"), "OnClick");
        return true;
    };
    ASSERT_TRUE(Report.Prepare());
    EXPECT_EQ(Texts(), QString("TYPED"));
    Report.Host.OnDialog = [](TDialogPage&) { return false; };
    EXPECT_FALSE(Report.Prepare());
}

/// A host's view: a black bar of so many millimetres, at a scale.
class TBarView : public TReportView {
public:
    double Scale = 0.02;

    // The length is kept here because the view is drawn when the dataset may be gone.
    void GetData(IViewData& data) override { FLength = BoundField(data)->AsFloat(); }
    // Keeps the height as well as returning it, since drawing uses FDrawn. The view must be
    // measured before it is drawn.
    double CalcHeight() override { return FDrawn = FLength * Scale * ReportUnitsPerMm; }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        const TDevicePixels pixels(canvas);
        canvas.Painter.fillRect(pixels.Of({Left, Top, Width, FDrawn}), Qt::black);
    }

private:
    double FLength = 0, FDrawn = 0;
};

class HostViews : public TReportTest {
protected:
    HostViews() : TReportTest(Classes()) {}
    // Static, because it runs before the base class is constructed.
    static TReportClasses Classes() {
        TReportClasses classes = StandardReportClasses();
        classes.Add<TBarView>("TBar", "TfrxStretcheable").Property("ImageScale", &TBarView::Scale);
        return classes;
    }
};

// The scale is written with a decimal comma and doubled by the script to 0.02, so a length of 2000
// makes a bar of 40 mm.
TEST_F(HostViews, AreMeasuredInABandThatDoesntStretchAndDrawnWithoutTheirData) {
    AddTable("T", {"Length"}, {{2000}});
    Prepare(Page("<TfrxMasterData DataSetName='T' Height='200'><TBar Name='Bar' Width='9' "
                 "Height='9' DataSetName='T' "
                 "DataField='Length' ImageScale='0,01'/><TfrxChartView Left='50' Width='9' "
                 "Height='9'/></TfrxMasterData>",
                 200),
            "begin Bar.ImageScale := Bar.ImageScale * 2 end.");
    EXPECT_EQ(Report.Warnings().size(), 1);
    // A copy of the pages. The template and the tables are then taken away, so the views have to
    // draw from what they keep themselves.
    const TPreparedPages pages = Report.Pages();
    Report.Load("<TfrxReport/>");
    Tables.clear();
    // 254 dots per inch are 10 per millimetre, so each black pixel counted downwards is a tenth:
    // 40 mm give 400.
    const QImage image = QImage::fromData(ExportImages(pages, {.Resolution = 254}).at(0));
    int tenths = 0;
    // Below the image pixelColor gives an invalid colour, which isn't black, so the loop ends
    // there at the latest.
    while (image.pixelColor(5, tenths) == Qt::black)
        ++tenths;
    EXPECT_EQ(tenths, 400);
}

} // namespace
