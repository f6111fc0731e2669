/*
 * Tests the host that runs accessory scripts, both for articles and for drawings. A run leaves a
 * record in the accessory's cache, and a later request may be answered by replaying that record,
 * so many tests execute the same text twice and compare the two. The fixture collects the articles
 * handed to its callbacks and paints into an image whose pixels are then checked. The request and
 * the accessory live as long as the test, so each step starts from what the one before has left.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/model/accessories.h"
#include "engine/rules/script-hosts/accessory_script.h"
#include "engine/rules/tests/script_engine.h"
#include "foundation/drawing/canvas.h"

#include <QBuffer>
#include <QPainter>

namespace {

// Holds one window with a single accessory, which Entry returns, and a request that points to it.
// Tests alter both directly and then call Run or Draw.
class AccessoryScript : public testing::Test {
protected:
    AccessoryScript() {
        TAccesoriu blind;
        blind.X = 1010;
        blind.Y = 500;
        blind.ScriptParams = {{"SlatPitch", 20}};
        Window->Accesorii().FAccesorii.push_back(blind);
        Request.Accesorii = &Window->Accesorii();
        // The second text is a common unit. Its Gap is what a script gets through "uses
        // 'commonunit'", as the test of the parameters does.
        Request.Script = {TTipScriptAcc::ConsumDeb,
                          {},
                          "const Gap = 10; begin end.",
                          QDateTime({2026, 1, 1}, {12, 0})};
        Request.ProcSetIgnoraScript = [this](bool ignores) { Ignores = ignores; };
        Host.AddItem = [this](const TAccessoryItem& item) {
            return Note(item.Cod, item.Cantitate);
        };
        Host.AddCutItem = [this](const TAccessoryCutItem& item) {
            return Note(item.Cod + item.OptiPtConsum, item.Lungime);
        };
        Picture.fill(Qt::white);
    }

    // Keeps nothing while the host has asked for scripts to be ignored, so Added shows only what
    // really counts. The fixed return value of 2 makes the callback's contribution predictable.
    double Note(const QString& code, double amount) {
        if (!Ignores)
            Added << code + ' ' + QString::number(amount);
        return 2;
    }
    TAccesoriu& Entry() { return Window->Accesorii().FAccesorii[0]; }
    // Clears only the list of articles. Flags such as swPtDebug stay as an earlier step set them.
    TAccessoryRunResult Run(const QString& text) {
        Added.clear();
        Request.Script.Text = text;
        return Host.Execute(Request);
    }
    // The drawing is closed while painter and canvas still exist, and the font is copied out
    // because the canvas ends with this method. Picture is not wiped, so a second drawing goes
    // over the first.
    TAccessoryRunResult Draw(const QString& statements, TTipScriptAcc kind = TTipScriptAcc::Desen) {
        QPainter painter(&Picture);
        TVCLCanvasEml canvas(painter, 96);
        Host.InitDrawing(&canvas,
                         {.DepX = 15, .DepY = 5, .Border = 5, .MaxDrawW = 400, .MaxDrawH = 400});
        Request.Script.Kind = kind;
        const TAccessoryRunResult result = Run("begin " + statements + " end.");
        Host.CloseDrawing();
        Font = canvas.DAROzer;
        return result;
    }
    /// At a point of the drawing, in pixels.
    QColor At(int x, int y) const { return Picture.pixelColor(x + 20, y + 10); }

    // Window and Host are built from Engine, so it has to be declared before them and is destroyed
    // after them.
    TScriptEngine Engine;
    std::unique_ptr<TFereastraUsa> Window = WindowOfOutline(Engine, RectangleOutline(1000, 1200));
    TScriptAccesorii Host{Engine};
    TAccessoryRun Request;
    QStringList Added;
    bool Ignores = false;
    QImage Picture{450, 450, QImage::Format_RGB32};
    TVCLFontEml Font; ///< as the last drawing left it
};

TEST_F(AccessoryScript, AddsEachArticleOnceFromARunAndFromItsRecord) {
    TDataSet& catalogue = *Engine.TabConsDeb().cdsAccesorii;
    ASSERT_TRUE(catalogue.Locate("Cod_Mag", "JAL"));
    // The first pass runs the script, the second replays its record, and both must deliver the
    // same articles and price. The 25 equals the accessory's Y of 500 divided by the SlatPitch of
    // 20.
    for (bool runs : {true, false}) {
        const TAccessoryRunResult result = Run(catalogue.FieldByName("ScriptConsDeb").AsString());
        EXPECT_EQ(result.ErrorMsg, "");
        EXPECT_EQ(result.swScriptRecalculat, runs);
        EXPECT_THAT(Added, testing::ElementsAre("JAL.RAIL 1000", "JAL.SLAT 25"));
        EXPECT_EQ(Entry().CacheConsumDeb.OutFinalPrice, 4);
    }
}

// The changes add up, since none is undone, and each is judged against the last record. X first
// moves by 0.0005, which is ignored; the next 0.002 brings it to 1010.0025 and causes a run. A
// script dated later than before runs again, one dated earlier does not.
TEST_F(AccessoryScript, RunsAgainOnlyForAChangeThatCounts) {
    QDateTime& date = Request.Script.DataModifScript;
    const std::pair<std::function<void()>, bool> changes[] = {
        {[&] { Entry().X += 0.0005; }, false},
        {[&] { Entry().X += 0.002; }, true},
        {[&] { Entry().U1 += 0.005; }, false},
        {[&] { Entry().U2 += 0.02; }, true},
        {[&] { Entry().Culoare = "Oak"; }, true},
        {[&] { Entry().LivrarePeFer = true; }, true},
        {[&] { Window->FSerieProfile = "Other"; }, true},
        {[&] { date = date.addSecs(1); }, true},
        {[&] { date = date.addDays(-1); }, false},
        {[&] {
             // The list names a table and its time. An old time for a table that does not exist is
             // ignored, but once the name becomes Accesorii the same old time forces a run.
             Entry().CacheConsumDeb.OutUsedScriptTablesList =
                 "\r\nGone.cds\r\n'2001-01-01 00:00:00'";
         },
         false},
        {[&] { Entry().CacheConsumDeb.OutUsedScriptTablesList.replace("Gone", "Accesorii"); },
         true}};
    const QString text = "begin OV_OpenTable('Accesorii.cds'); WarningMsg := 'mind' end.";
    Run(text);
    EXPECT_TRUE(
        Entry().CacheConsumDeb.OutUsedScriptTablesList.startsWith("\r\nAccesorii.cds\r\n'2"));
    for (int row = 0; const auto& [change, runs] : changes) {
        change();
        const TAccessoryRunResult result = Run(text);
        EXPECT_EQ(result.swScriptRecalculat, runs) << row++;
        EXPECT_EQ(result.WarningMsg, "mind");
    }
    // However often the text ran, it was compiled once; a newer script date alone does not compile
    // it again.
    EXPECT_EQ(Engine.ScriptFunctions().Runtime().CompileCount(), 1);
}

// Each failure is tried forced and then unforced. The second request meets the record of the first
// and must report the same error, with no article handed on although OV_AddItem came before the
// failure. The host must also have switched ignoring off again.
TEST_F(AccessoryScript, AFailedRunIsNeverReplayedAsASuccess) {
    const std::pair<QString, QString> failures[] = {
        {"RaiseException('no')", "Script Exception (TScriptAccesorii): no"},
        {"ErrorMsg := 'too wide'", "too wide"},
        {"Oops", "Undeclared identifier: 'Oops'"}};
    for (const auto& [statement, error] : failures) {
        ASSERT_EQ(Run("begin end.").ErrorMsg, "");
        for (bool isForced : {true, false}) {
            Request.swPtDebug = isForced;
            EXPECT_EQ(Run("begin OV_AddItem('A', 1); " + statement + " end.").ErrorMsg, error);
            EXPECT_EQ(Entry().CacheConsumDeb.OutErrorMsg, error);
            EXPECT_TRUE(Added.isEmpty());
            EXPECT_FALSE(Ignores);
        }
    }
    Request.swPtDebug = true;
    Request.Script.CommonUnit = "begin Oops end.";
    EXPECT_EQ(Run("begin end.").ErrorUnit, "CommonUnit");
}

// Values that do not fit the declared type are converted: "abc" becomes 0, "no" becomes True and
// Null an empty text. Width is replaced by the accessory's own 1010. Afterwards Count returns as
// Gap, 10, and Slats as the result of the script's function, 10 * 2 = 20. Length keeps its 5 and
// does not hide the built-in function.
TEST_F(AccessoryScript, ParametersAreAdjustedAndTakenBack) {
    Entry().ScriptParams = {{"Count", "abc"}, {"Motor", "no"},
                            {"Width", 1},     {"Note", QVariant::fromValue(nullptr)},
                            {"Length", 5},    {"Slats", 0}};
    Request.Script.Kind = TTipScriptAcc::Descriere;
    const TAccessoryRunResult result = Run(R"(uses 'commonunit';
        var Count: Integer; Motor: Boolean; Note: String;
        function Slats: Integer; begin Result := Count * 2 end;
        begin
          Description := Format('%d %s %g %g %d', [Count, VarToStr(Motor), Width, ParentHeight, Length(Note)]);
          Count := Gap; UgValue := 1.1
        end.)");
    EXPECT_EQ(result.ErrorMsg, "");
    EXPECT_EQ(Entry().CacheDescriere.OutDescription(Engine.TrsEng().LangASCIIName()),
              "0 True 1010 1200 0");
    EXPECT_EQ(Entry().CacheDescriere.OutU_Value, 1.1);
    EXPECT_EQ(Entry().ScriptParam("Count"), 10);
    EXPECT_EQ(Entry().ScriptParam("Slats"), 20);
    EXPECT_EQ(Entry().ScriptParam("Length"), 5);
}

TEST_F(AccessoryScript, NoRunSeesTheGlobalsOfTheOneBefore) {
    // Forced, because a replay of the first record would give 3 as well and prove nothing.
    Request.swPtDebug = true;
    for (int i = 0; i < 2; ++i) {
        Run("var Sum: Double; begin Sum := Sum + 3; FinalPrice := Sum end.");
        EXPECT_EQ(Entry().CacheConsumDeb.OutFinalPrice, 3);
    }
}

// The constant's 0 is replaced by the formula, so the price is 2 * 4 = 8. A text that calls a
// function is refused with an error that names the constant.
TEST_F(AccessoryScript, APriceVariableIsPastedOnlyWhenItIsAFormula) {
    const QString text = "const\nPRICEVAR_Extra = 0;\nbegin FinalPrice := PRICEVAR_Extra end.";
    Request.swPtDebug = true;
    Request.TextAdausuri = "Extra = 2 * 4";
    Run(text);
    EXPECT_EQ(Entry().CacheConsumDeb.OutFinalPrice, 8);
    Request.TextAdausuri = "Extra = OV_AddItem('A', 1)";
    EXPECT_TRUE(Run(text).ErrorMsg.contains("PRICEVAR_Extra"));
}

TEST_F(AccessoryScript, ADamagedRecordIsSkippedAndReported) {
    Run("begin end.");
    // The first entry has a quantity that is no number and the second too few values. Both are
    // reported, while the intact entries after them are still replayed. The X in "DX 900" comes
    // from the last value, true.
    Entry().CacheConsumDeb.OutScriptCache = {
        {"OV_ADDITEM", {"A", "many", "", "", ""}},
        {"OV_ADDCUTITEM", {"B", 1}},
        {"OV_FUTURE", {}},
        {"OV_ADDITEM", {"C", 3, "", "", ""}},
        {"OV_ADDCUTITEM", {"D", 900, 1, 0, "", 90, 90, "", "", "", true}}};
    const QString warning = Run("begin end.").WarningMsg;
    EXPECT_THAT(Added, testing::ElementsAre("C 3", "DX 900"));
    EXPECT_TRUE(warning.contains("OV_ADDITEM: ") && warning.contains("OV_ADDCUTITEM: "));
}

// The box of 200 by 100 is doubled to fill the 400 pixels available, so its lower right corner
// lies at 400, 200, where the black outline is. Once the script sets Scale, the zoom no longer
// follows from the area.
TEST_F(AccessoryScript, ADrawingFillsItsAreaOrFollowsItsScale) {
    const QString box = "OV_Brush('red'); OV_Rectangle(0, 0, 200, 100);";
    EXPECT_EQ(Draw(box).ErrorMsg, "");
    EXPECT_EQ(Host.CacheZoom(), 2);
    EXPECT_EQ(At(398, 198), QColor(Qt::red));
    EXPECT_EQ(At(400, 200), QColor(Qt::black));
    EXPECT_EQ(At(402, 100), QColor(Qt::white));

    Entry().X = 100;
    Entry().Y = 50;
    Draw(box + "Scale := 4");
    EXPECT_EQ(Host.CacheZoom(), 1);

    Entry().ResetCache();
    // An article added while drawing is not handed on.
    Draw("OV_Line(0, 0, 0.05, 100); OV_AddItem('A', 1)");
    EXPECT_TRUE(Added.isEmpty());
}

// Three calls fail, one brush and two images, and each leaves a warning without stopping the
// script. This kind of drawing is mirrored, so the red rectangle from 0 to 100 appears on the
// right and the image from 100 to 200 on the left. At zoom 2 the font size 9 becomes 18, and the
// empty font name gives Arial.
TEST_F(AccessoryScript, AMissingOrDamagedPictureCostsOnlyItsOwnCall) {
    QImage oak(4, 4, QImage::Format_RGB32);
    oak.fill(Qt::darkGreen);
    QBuffer file;
    oak.save(&file, "PNG");
    Engine.DateCache().SaveFile("Images\\Oak.png", file.data());
    Engine.DateCache().SaveFile("Images\\Torn.png", file.data().left(50));

    const TAccessoryRunResult result = Draw(
        "OV_Brush('Bitmap', 'Oak.png'); OV_Rectangle(0, 0, 200, 100);"
        "OV_Brush('Bitmap', 'Torn.png'); OV_Brush('red'); OV_Rectangle(0, 100, 100, 200);"
        "OV_DrawImage(0, 0, 200, 200, 'Gone.png'); OV_DrawImage(0, 0, 200, 200, 'Torn.png');"
        "OV_DrawImage(100, 100, 200, 200, 'Oak.png', False); OV_Font(9, '', 'Red', 'boldItalic')",
        TTipScriptAcc::DesenVExt);
    EXPECT_EQ(result.ErrorMsg, "");
    EXPECT_EQ(result.WarningMsg.count("OV_BRUSH: ") + result.WarningMsg.count("OV_DRAWIMAGE: "), 3);
    EXPECT_EQ(At(300, 100), QColor(Qt::darkGreen));
    EXPECT_EQ(At(300, 300), QColor(Qt::red));
    for (int x : {0, 199})
        EXPECT_EQ(At(x, 300), QColor(Qt::darkGreen));
    EXPECT_EQ(Font.GetSize(), 18);
    EXPECT_EQ(Font.GetName(), "Arial");
    EXPECT_EQ(Font.GetColor(), QColor(Qt::red));
    EXPECT_EQ(Font.GetStyle(), TFontStyles({fsBold, fsItalic}));
}

// Articles outside a side's section come once for each side, so A appears twice, with B only for
// the inner side and C only for the outer. The side's name is accepted in either letter case.
TEST_F(AccessoryScript, TheSecondSideGoesOnFromWhereTheFirstEnded) {
    Request.Filtru = TTipFiltruDesenAcc::IntExt;
    Run("begin OV_AddItem('A', 1); OV_Side('int'); OV_AddItem('B', 1); OV_Side('EXT'); "
        "OV_AddItem('C', 1) end.");
    EXPECT_THAT(Added, testing::ElementsAre("A 1", "B 1", "A 1", "C 1"));
}

// With a width of 100 each x becomes 100 - x, and the rectangle's edges swap to stay in order: 10
// and 30 give 70 and 90. The polygon is closed by repeating its first point. The second drawing
// would turn everything back if the record were mirrored again.
TEST_F(AccessoryScript, FromOutsideTheRecordIsMirroredOnce) {
    const QString text = "OV_Polygon(0, 0, 100, 0, 100, 50); OV_Rectangle(10, 1, 30, 2); "
                         "OV_TextOut(5, 6, VarToStr(ViewFromInside))";
    Draw(text, TTipScriptAcc::DesenVExt);
    Draw(text, TTipScriptAcc::DesenVExt);
    const TScriptCacheCalls& calls = Entry().CacheDesenVExt.OutScriptCache;
    EXPECT_EQ(calls[0].Params.first(8), (QVariantList{100, 0, 0, 0, 0, 50, 100, 0}));
    EXPECT_EQ(calls[1].Params, (QVariantList{70, 1, 90, 2}));
    EXPECT_EQ(calls[2].Params, (QVariantList{95, 6, "False"}));
}

// The circle around 30 with radius 30 ends at 60, so 65 is still white; enlarged, it would be
// covered. The last check shows that text does not fill its background with the blue brush.
TEST_F(AccessoryScript, WithoutAnAccessoryItDrawsAtOnceAndUnscaled) {
    Request.Accesorii = nullptr;
    Request.ScriptParams = {{"Size", 30}};
    EXPECT_EQ(Draw("OV_Brush(16711680); OV_Circle(Size, Size, Size); OV_TextOut(100, 100, 'text')")
                  .ErrorMsg,
              "");
    EXPECT_EQ(At(30, 30), QColor(Qt::blue));
    EXPECT_EQ(At(65, 30), QColor(Qt::white));
    EXPECT_EQ(At(101, 101), QColor(Qt::white));
}

} // namespace
