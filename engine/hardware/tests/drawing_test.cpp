/*
 * Checks how the text of an article's drawing, and a script that places such articles on a sash,
 * turn into lines, arcs, colours and lengths. Both fixtures draw through a canvas into a DXF
 * drawing in memory, and the tests read back its entities and limits or the state of the canvas.
 * Draw and Run empty that drawing first, but the article, the view and the sash keep what a test
 * has set, so later steps build on earlier ones. DXF counts Y upward, so the limits are negative.
 */
#include "engine/hardware/article_drawing.h"
#include "engine/hardware/scripted_drawing.h"
#include "foundation/drawing/canvas.h"
#include "foundation/drawing/dxf.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"

#include <QPainter>

#include <gtest/gtest.h>
#include <numbers>

namespace {

/// Records what is drawn; a millimetre is a pixel.
class HardwareDrawing : public testing::Test {
protected:
    void Draw(const QString& text) {
        drawing.Clear();
        article.sDesen = text;
        DeseneazaArticolFeronerie(view, article);
    }

    /// The lines that were drawn, as "x1,y1 x2,y2;".
    QString Lines() const {
        // Y is turned downward again by subtracting from 0, as a unary minus would make -0 of 0
        // and change the text.
        QString text;
        for (const TDXFEntity& entity : drawing.Entities())
            if (const auto* line = std::get_if<TDXFLine>(&entity.Shape))
                text += QString("%1,%2 %3,%4;")
                            .arg(line->P1.X)
                            .arg(0 - line->P1.Y)
                            .arg(line->P2.X)
                            .arg(0 - line->P2.Y);
        return text;
    }

    TOVDXF drawing;
    TVCLCanvasEml canvas{drawing};
    THardwareView view{.Suprafata = canvas, .DPI = 25.4};
    // C1 in a text stands for Cuplare1, so "line(0, 0, 2 * 5, c1)" ends at 100 + 10, 200 + 30.
    TParamDesenArtFeronerieDinSet article{.sDesen = {}, .PosP = {100, 200}, .Cuplare1 = 30};
};

class ScriptedDrawing : public HardwareDrawing {
protected:
    ScriptedDrawing() {
        using enum TFieldKind;
        articles.FieldDefs() = {
            {"Cod_Mag", String, 9}, {"Latime", Float}, {"Inaltime", Float}, {"Desen", Memo}};
        scripts.FieldDefs() = {
            {"MinX", Int32}, {"MaxX", Int32}, {"MinY", Int32}, {"MaxY", Int32}, {"Desen", Memo}};
        articles.CreateDataSet();
        scripts.CreateDataSet();
        Add(articles, {"bar", 8, 6, "MoveTo(OW, 0)\n // no\nLineTo(FW, OrigHeight + gap)"});
    }

    static void Add(TDataSet& table, const QVariantList& values) {
        table.Append();
        for (int i = 0; i < values.size(); ++i)
            table.Field(i).SetValue(values[i]);
        table.Post();
    }

    // Without a script, the rows of scripts that suit the sash are run. The drawer outlives a run,
    // and a name that one script sets is still known to the next.
    bool Run(const QString& script = {}) {
        drawing.Clear();
        return TDesenSetFeronerie(drawer).DeseneazaSetFeronerie(sash, scripts, articles, script);
    }

    TClientDataSet articles, scripts;
    TDesenArtFeronerie drawer;
    TScriptedSash sash{
        .Suprafata = canvas, .DPI = 25.4, .Dep = {10, 20}, .LatFalt = 500, .InaltFalt = 900};
};

} // namespace

TEST_F(HardwareDrawing, PointsAreFlippedTurnedAndMirrored) {
    // Flip 1 mirrors X, 2 mirrors Y, and 4 swaps the axes after that: for 5, (10, 30) becomes
    // (-10, 30) and then (30, -10), which ends at 130,190.
    const std::pair<int, QString> flips[] = {{0, "110,230"}, {1, "90,230"},  {2, "110,170"},
                                             {4, "130,210"}, {5, "130,190"}, {6, "70,210"}};
    for (const auto& [flip, end] : flips) {
        article.Flip = TFlipTypes::fromInt(flip);
        Draw("line(0, 0, 2 * 5, c1)");
        EXPECT_EQ(Lines(), "100,200 " + end + ";") << flip;
    }
    article.Flip = {};
    article.End2.ULat = 90;
    view.FromInside = false;
    view.WidthOglindire = 1000;
    // The second line has no prefix and keeps the s2 of the first, so it is turned by 90 too; "1:"
    // returns to the first end. From outside X becomes 1000 - X, so 100 lies at 900.
    Draw("s2:Line(0, 0, 10, 0)\nLine(0, 0, 20, 0)\n1:Line(0, 0, 30, 0)");
    EXPECT_EQ(Lines(), "900,200 900,210;900,200 900,220;900,200 870,200;");
}

TEST_F(HardwareDrawing, LinesThatDrawNothing) {
    for (const char* text :
         {"// Line(0,0,1,1)", "2:3:S1:Line(0,0,1,1)", "Line(0,0,1)", "Line(0,0,1,1",
          "Spline(0,0,1,1)", "TextOut(0,0,0,0,a:b)", "RectangleIfPositive(-1,0,0,5,5)",
          "SetLength(5)", ":::", "Polygon(1,2)"}) {
        Draw(text);
        EXPECT_EQ(drawing.Count(), 0) << text;
    }
    // One fitting kind among the prefixes is enough, and a first argument of 0 still draws, while
    // -1 above does not.
    Draw("2:1:RectangleIfPositive(0,0,0,5,5)");
    EXPECT_GT(drawing.Count(), 0);
}

TEST_F(HardwareDrawing, AFlexibleArticleBendsAlongItsArch) {
    article.End1 = {0, {100, 700}, 500};
    // 250π is a quarter of the circle of radius 500 about (100, 700): bent, the line ends at (600,
    // 700), and straight at 100 + 785.
    const QString line = QString("Line(0, 0, %1, 0)").arg(250 * std::numbers::pi, 0, 'f');
    Draw("S1:flex:" + line + "\nS1:" + line);
    EXPECT_EQ(Lines(), "100,200 600,700;100,200 885,200;");

    // 400 along this arch is 0.8 radians, where it has dropped by 500 · (1 − cos 0.8), about 152.
    // Joining the bent corners alone would lose the top at 200.
    Draw("S1:flex:Rectangle(-400, 0, 400, 10)");
    EXPECT_NEAR(drawing.GetLimits().Top, -200, 0.1); // its chord would lie 150 lower
}

TEST_F(HardwareDrawing, ArcsOfAPolygonKeepTheirSideWhenMirrored) {
    for (const QString marker : {"H20", "r20"})
        for (const int flip : {0, 1}) {
            // Mirroring reverses the direction between two points, so the side of the arc must be
            // reversed with it, or it would hang below. On a chord of 40 both markers give a half
            // circle, from 200 up to 180.
            article.Flip = TFlipTypes::fromInt(flip);
            Draw("Polygon(-20, 0, " + marker + ", 20, 0)");
            EXPECT_NEAR(drawing.GetLimits().Top, -180, 0.1);
            EXPECT_NEAR(drawing.GetLimits().Bottom, -200, 0.1);
        }
    // A marker behind the last point bends the closing edge. That edge runs back from 20 to -20,
    // so a negative height bulges upward here.
    Draw("Polygon(-20, 0, 20, 0, H-5)");
    EXPECT_NEAR(drawing.GetLimits().Top, -195, 0.1);
}

TEST_F(HardwareDrawing, ColoursFadeAndAMarkedArticleHasItsOwn) {
    view.Transparenta = 2;
    // Half of the way to white is added: 0 becomes 128 and 128 becomes 192. Pen(BLUE) leaves the
    // green of the line before it.
    Draw("Brush(255)\nPen(green)\nPen(BLUE)");
    EXPECT_EQ(canvas.RAREziva.GetColor(), QColor(255, 128, 128));
    EXPECT_EQ(canvas.RARAze.GetColor(), QColor(128, 192, 128));

    view.Transparenta = 0;
    Draw("Brush(Blue)\nBrush(clear)");
    EXPECT_EQ(canvas.RAREziva.GetColor(), QColor(0, 0, 255));
    EXPECT_EQ(canvas.RAREziva.GetStyle(), bsClear);

    article.ArticolMarcat = true;
    // The mark overrides the brush of the text and adds a cross reaching 14 to each side of PosP.
    Draw("Brush(Blue)");
    EXPECT_EQ(canvas.RAREziva.GetColor(), QColor(0, 255, 0));
    EXPECT_EQ(Lines(), "86,186 114,214;114,186 86,214;");
}

TEST_F(HardwareDrawing, TextsTellTheLengthAndLeaveTheFontsName) {
    article.LungDinDesen = 829.6;
    // A bare comma would end the argument, hence its escape. Only the first placeholder is filled,
    // with 829.6 rounded.
    Draw("TextOut(0, 0, 0, 0, L=[LENGTH]&#44; [LENGTH])");
    EXPECT_EQ(std::get<TDXFText>(drawing.Entities().at(0).Shape).Text, "L=830, [LENGTH]");
    EXPECT_THROW(Draw("Font(big, Courier, , )"), EConvertError);
    EXPECT_EQ(canvas.DAROzer.GetName(), "Arial");
}

TEST_F(HardwareDrawing, TheLengthOwesNothingToTheArticleBefore) {
    article.LungDinDesen = 500;
    // Gives the drawing a length and a text size beforehand; if any of them leaked into the sum
    // below, it would exceed 30 - 4 = 26.
    Draw("TextOut(0, 0, 0, 0, wide)");
    article.sDesen = "// SetLength(1)\n2:setlength(C1 - 4 + Length + X + Y + TextW + TextH)";
    EXPECT_EQ(CalculeazaLungDinDesen(article), 26);
    article.sDesen = "Line(0, 0, 1, 1)";
    EXPECT_EQ(CalculeazaLungDinDesen(article), 30);
    article.Cuplare1 = 0;
    EXPECT_EQ(CalculeazaLungDinDesen(article), -100000);
}

TEST_F(HardwareDrawing, WildNumbersAreDrawnAndEnd) {
    QImage image(50, 50, QImage::Format_RGB32);
    QPainter painter(&image);
    TVCLCanvasEml surface(painter);
    // With a radius of 0.2, a huge flexible length would wind round its centre countless times, so
    // the bending has to be bounded.
    article.End1 = {33, article.PosP, 0.2};
    const QString huge = "99999999999*99999999999";
    for (const double scale : {0.0, 1.0})
        for (const QString text : {"Rectangle(-%1,0,%1,%1)", "S1:flex:Rectangle(0,0,%1,1/0)",
                                   "Polygon(0,0,H%1,0,0,R-%1,5,5,7)", "Polygon(0,0,H%1,9,9)",
                                   "Circle(0,0,%1)", "Font(99999,,,)\nTextOut(%1,0,1,1,x)",
                                   "Brush(99999999999)\nPen(-1)\nLine(0,0,%1,0)"}) {
            article.sDesen = text.arg(huge);
            EXPECT_NO_THROW(
                DeseneazaArticolFeronerie({.Suprafata = surface, .Scara = scale}, article));
        }
}

TEST_F(ScriptedDrawing, AScriptPlacesArticlesOnBothLeaves) {
    // gap is 900 / 100 = 9 and -1 takes the article's own size. Set cannot replace OrigHeight, so
    // the line ends 6 + 9 = 15 lower, not 108.
    EXPECT_TRUE(Run("Set(gap, RH / 100)\nSet(OrigHeight, 99)\nDraw(bar, RW, 0, -1, -1, )"));
    EXPECT_EQ(Lines(), "510,20 518,35;"); // MoveTo takes no name for its X

    EXPECT_FALSE(Run("Draw2(bar, 0, 0, 40, -1, od)\nSet(a, b, c)"));
    sash.DepX2 = 600;
    // gap is still 9: the flags turn (40, 15) into (15, -40), counted from (600, 120). The unknown
    // article is passed over.
    EXPECT_TRUE(Run("Draw2(bar, 0, 100, 40, -1, od)\nDraw(unknown, 0, 0, 0, 0, )"));
    EXPECT_EQ(Lines(), "600,120 615,80;");

    sash.swDeschidereOpusaX = true;
    Run("Draw(bar, 0, 0, 40, -1, )");
    EXPECT_EQ(Lines(), "511,20 471,35;");
}

TEST_F(ScriptedDrawing, TheRowsWhoseRangesHoldTheSashAreRun) {
    EXPECT_FALSE(Run());
    // Bounds of 0 and 0 leave a direction free, and both limits belong to the range: 900 and 500
    // fit, while 499 shuts out the sash's 500.
    Add(scripts, {0, 0, 300, 900, "Set(gap, 0)\nDraw(bar, 1, 0, 0, 0, )"});
    Add(scripts, {0, 499, 0, 0, "Draw(bar, 2, 0, 0, 0, )"});
    Add(scripts, {500, 600, 0, 0, "Draw(bar, 3, 0, 0, 0, )"});
    EXPECT_TRUE(Run());
    EXPECT_EQ(Lines(), "11,20 11,26;13,20 13,26;");
}

TEST_F(ScriptedDrawing, AnArcStaysTheSameHalfWhenMirrored) {
    // The arc is the upper half of a circle about (10 + 90, 20 + 80). Mirroring swaps the sense
    // from start to end, which would give the lower half if it were not made good.
    Add(articles, {"cap", 0, 0, "Arc(-50, -50, 50, 50, 50, 0, -50, 0)"});
    for (const QString flags : {"", "O"}) {
        Run("Draw(cap, 90, 80, 0, 0, " + flags + ")");
        EXPECT_NEAR(drawing.GetLimits().Top, -50, 1);
        EXPECT_NEAR(drawing.GetLimits().Bottom, -100, 1);
    }
}
