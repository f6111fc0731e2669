/*
 * Types values into the dimension boxes of a drawn window and clicks its bars, then checks the
 * window, the redrawn boxes and the undo steps. Drawing fills Edits with boxes; Box finds one
 * there, and ApplyEdit or EditProfile_OnClick changes the window and asks the host to draw again.
 * A box therefore exists just for what the last drawing showed, which is why the tests select a
 * part and draw before they look for its box. Steps holds the captions of the edits that can be
 * undone, so it also tells whether a refused edit left a trace.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/editing/drawing_edits.h"
#include "engine/editing/tests/host.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"

namespace {

class DrawingEdits : public TEditingHost {
protected:
    DrawingEdits() { Engine.SetariOV().SetariDiverse_cbxPermiteSchimbProfile = true; }

    // Returns the first match as a copy, because the next drawing fills the list anew. A missing
    // box throws, so a test fails with a message rather than reading past the end.
    TEditCota Box(const std::function<bool(const TEditCota&)>& isWanted) const {
        const auto found = std::ranges::find_if(Edits.Items(), isWanted);
        if (found == Edits.Items().end())
            throw Exception("The drawing has no such box.");
        return *found;
    }
    TEditCota Box(TEditKind kind) const {
        return Box([&](const TEditCota& edit) { return edit.Kind == kind; });
    }
    // The box comes from the latest drawing, so the window has to have been drawn since its last
    // change of selection.
    void Type(TEditKind kind, double value) { ApplyEdit(Window(), Box(kind), value); }

    void ChooseProfile(const QString& shown, const QString& chosen) {
        ProfileToChoose = chosen;
        EditProfile_OnClick(Window(),
                            Box([&](const TEditCota& edit) { return edit.Text == shown; }));
    }
};

} // namespace

TEST_F(DrawingEdits, EveryWindowTakesATypedSizeAndGoesBackOnUndo) {
    for (const QString& name : GalleryNames()) {
        if (name == "panel" || name == "round") // a circle can't be longer than wide
            continue;
        // The braces guarantee evaluation from left to right, so Open has selected the new window
        // before its height is read.
        const TPointD before{Open(name).TotalWidth(), Window().TotalHeight()};
        // One change shrinks the window and one enlarges it. The other dimension has to stay as it
        // was.
        for (const double change : {-39.2, 41.0}) {
            Type(TEditKind::TotalWidth, before.X + change);
            EXPECT_NEAR(Box(TEditKind::TotalWidth).Value, before.X + change, 0.01)
                << qPrintable(name);
            EXPECT_NEAR(Window().TotalHeight(), before.Y, 0.01) << qPrintable(name);
            Type(TEditKind::TotalHeight, before.Y + change);
            EXPECT_NEAR(Box(TEditKind::TotalHeight).Value, before.Y + change, 0.01)
                << qPrintable(name);
            // Two edits made two steps. Both are undone so that the second change starts from the
            // original size, which returns exactly because a copy is put back.
            Undo();
            Undo();
            EXPECT_EQ(Window().TotalWidth(), before.X) << qPrintable(name);
        }
    }
}

TEST_F(DrawingEdits, AWindowOfAPanelIsReplacedThere) {
    const TPanou& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    // With both hooks empty there is no undo copy and no redraw, so the engine has to test them
    // before a call, and the result is read from the panel instead of from a box.
    Engine.VarDefO().UndoRedo_RetineFerUsaSelPentruUndo = {}; // a host without these
    Engine.VarDefO().DesenPaintBoxRefresh = {};
    // The edit is made by hand for the second window, which need not be the selected one. Its
    // neighbour stays 2100 high.
    ApplyEdit(*panel.FereastraUsa(1), {.Kind = TEditKind::TotalHeight}, 1900);
    EXPECT_NEAR(panel.FereastraUsa(0)->TotalHeight(), 2100, 0.01);
    EXPECT_NEAR(panel.FereastraUsa(1)->TotalHeight(), 1900, 0.01);
}

TEST_F(DrawingEdits, AnEarlierFailureUndoesNoLaterEdit) {
    Open("fixed");
    Type(TEditKind::TotalHeight, 1); // less than its bars
    // Drops the captions left by the failed attempt, so that the last check sees the second edit
    // alone. That edit would vanish if the earlier failure still counted.
    Steps.clear();
    Type(TEditKind::TotalHeight, 1234.5);
    EXPECT_NEAR(Window().TotalHeight(), 1234.5, 0.01);
    EXPECT_EQ(Steps, QStringList{"1234.5"});
}

TEST_F(DrawingEdits, TheLightOfAnOpeningMovesItsMullion) {
    Open("mullion-and-sash");
    Click({1100, 700});
    const double light = Box(TEditKind::WidthOchiSel).Value;
    // The mullion stands at 700 in a window of 1500. Taking 100 from the light on its right moves
    // it to 800, while the outline stays.
    Type(TEditKind::WidthOchiSel, light - 100);
    EXPECT_NEAR(Box(TEditKind::WidthOchiSel).Value, light - 100, 0.01);
    EXPECT_NEAR(Part(0).FWidth, 800, 0.01);
    EXPECT_NEAR(Window().TotalWidth(), 1500, 0.01);
}

TEST_F(DrawingEdits, ASashWithinASashWidensTheWindow) {
    TFereastraUsa& window = Open("sash-in-sash");
    // Selects the innermost opening directly. Unlike Click this doesn't draw, so Draw has to
    // follow before the box can be found.
    SelecteazaOchi(window, window.FOchiuri.back()->FNrOchi);
    Draw();
    // No mullion can give way here, so the 40 goes outwards through both sashes: 1000 becomes
    // 1040.
    Type(TEditKind::WidthOchiSel, Box(TEditKind::WidthOchiSel).Value + 40);
    EXPECT_NEAR(Window().TotalWidth(), 1040, 0.01);
}

TEST_F(DrawingEdits, AHeightAboveTheFloorMovesTheTopOfItsOpening) {
    // Divides the height of 1200 into openings of 400, 300 and 500 from the top.
    AddTransoms(RootOf(Open("fixed")), {400, 300});
    // Several boxes share this kind. The positive CotaDiferenta picks those measured from the
    // floor, and the present value picks the one among them.
    const auto typeAboveFloor = [&](double was, double value) {
        ApplyEdit(Window(), Box([&](const TEditCota& edit) {
                      return edit.Kind == TEditKind::HeightOchiSel && edit.CotaDiferenta > 0 &&
                             std::abs(edit.Value - was) < 0.01;
                  }),
                  value);
    };
    Click({500, 550});
    // The top of the middle opening lies 1200 - 400 = 800 above the floor. At 850 that opening
    // grows from 300 to 350 and the lowest keeps its 500.
    typeAboveFloor(800, 850);
    EXPECT_NEAR(Window().OchiSelectat()->FHeight, 350, 0.01);
    EXPECT_NEAR(Window().FOchiuri.back()->FHeight, 500, 0.01);
    Click({500, 100});
    // Above the top opening there is no transom to move, so the window itself grows to 1260 and
    // the opening stays selected.
    typeAboveFloor(1200, 1260);
    EXPECT_NEAR(Window().TotalHeight(), 1260, 0.01);
    EXPECT_EQ(Window().OchiSelectat(), &Part(0));
}

TEST_F(DrawingEdits, AMullionFollowsItsEndsAndItsAngleUnlessItLeavesTheFrame) {
    AddMullions(RootOf(Open("fixed")), {300});
    Click({300, 500});
    const auto box = [&](TCotaBandouSelectat kind) {
        return Box([&](const TEditCota& edit) {
            return edit.Kind == TEditKind::CotaBandouSel && edit.CotaBandouSel == kind;
        });
    };
    ApplyEdit(Window(), box(tcbsLatBaza1P1), 420);
    EXPECT_EQ(box(tcbsLatBaza1P1).Value, 420);
    ApplyEdit(Window(), box(tcbsUnghi), 90);
    EXPECT_EQ(box(tcbsUnghi).Value, 90);

    const double width = Part(0).FWidth;
    // The first value would put the mullion outside the frame. The second is not a number, for
    // which every comparison with a limit is false, so it needs a check of its own. Neither may
    // leave a step or move the mullion.
    ApplyEdit(Window(), box(tcbsLatBaza2P1), 50000);
    ApplyEdit(Window(), box(tcbsLatBaza1P1), std::nan(""));
    EXPECT_EQ(Steps, (QStringList{"420", "90"}));
    EXPECT_EQ(Part(0).FWidth, width);
}

TEST_F(DrawingEdits, AHandleComesToTheTypedHeight) {
    LetHandlesSlide();
    Open("tilt-and-turn");
    Type(TEditKind::CotaManer, 520);
    EXPECT_EQ(Box(TEditKind::CotaManer).Value, 520);
    // The step bears the caption of the handle and not just the number, unlike the steps for
    // sizes.
    EXPECT_EQ(Steps, QStringList{"Mâner=520"});

    for (const double bulge : {0, 120, 550}) { // on a side that leans, and on ones arched too
        // The side from (0, 1200) back to (300, 0) leans by 300 over the full height, and bulge
        // arches it further.
        TFereastraUsa& window = AddWindow(
            *Order, {.Width = 1100,
                     .Height = 1200,
                     .Outline = {{{300, 0}}, {{1100, 0}}, {{1100, 1200}}, {{0, 1200}, bulge, 1}}});
        AddSash(RootOf(window), mdOD);
        Order->SetPozFereastraUsaSel(window.FPozitie);
        Draw();
        // Taken from the drawn height, since the place where the handle starts depends on the
        // shape of the side.
        const double higher = Box(TEditKind::CotaManer).Value + 250;
        Type(TEditKind::CotaManer, higher);
        EXPECT_NEAR(Box(TEditKind::CotaManer).Value, higher, 1) << bulge;
    }
}

TEST_F(DrawingEdits, AGlazingBarMovesAndIsShortenedWithinItsLight) {
    TOchi& opening = RootOf(Open("fixed"));
    AddGlazingBars(opening, 1, 2);
    // This reference and the one to the bar below are kept across the edits, which therefore have
    // to change the glazing bars in place.
    TSprosuri& bars = *opening.FSprosuri;
    SelecteazaRadacina(Window());
    // Selects the first horizontal bar by its index.
    bars.FNrSprosSel = int(std::ranges::find_if(bars.FItem, &TSpros::Oriz) - bars.FItem.begin());
    // Makes Draw show the opening with its glazing bars, which is where the boxes used below come
    // from.
    EditsGlazingBars = true;
    Draw();

    using enum TEditKind;
    for (const TEditKind kind : {SprosCota, SprosCota2Sp, SprosMarg1, SprosMarg2, SprosCota2}) {
        const double value = std::round(Box(kind).Value) + 25;
        Type(kind, value);
        EXPECT_NEAR(Box(kind).Value, value, 0.5) << int(kind);
        // One value is negative and one is larger than the light; after both, the box still shows
        // the value typed before.
        for (const double rubbish : {-5, 5000})
            Type(kind, rubbish);
        EXPECT_NEAR(Box(kind).Value, value, 0.5) << int(kind);
    }

    const TSpros& bar = bars.FItem[bars.FNrSprosSel]; // each of its ends takes 12
    const double margin1 = bar.Marg1, room = std::floor(bar.Capat2() - bar.Int1);
    // The two ends need 2 x 12 = 24, and room has lost its fraction. A margin of room - 24 would
    // leave less than 1 for the bar and is refused; room - 25 leaves at least 1 and is taken.
    Type(SprosMarg1, room - 24);
    EXPECT_EQ(bar.Marg1, margin1);
    // The same margin is typed twice. The flag is set the first time, when the margin changes, and
    // stays clear the second time.
    for (const bool isNew : {true, false}) {
        Window().FswReConsum = false;
        Type(SprosMarg1, room - 25);
        EXPECT_EQ(bar.Marg1, room - 25);
        EXPECT_EQ(Window().FswReConsum, isNew);
    }
    Type(SprosMarg1, margin1);

    EditMargButtonClick(Window(), Box(SprosMarg1));
    EXPECT_EQ(NrIntersectiiTeu(bars), 1);
    const double margin = Box(SprosMarg1).Value;
    // The first click has ended the bar at a crossing; clicking again leaves the margin where it
    // is.
    EditMargButtonClick(Window(), Box(SprosMarg1));
    EXPECT_EQ(Box(SprosMarg1).Value, margin);
}

TEST_F(DrawingEdits, AClickedBarGetsTheChosenProfileAndTheSashIsFittedToIt) {
    Open("mullion-and-sash");
    Click({1100, 700});
    // The user cancels, and no step may remain.
    ChooseProfile("B70.101", "");
    EXPECT_THAT(Steps, testing::IsEmpty());

    const double sash = Part(0).Rama()->Height();
    ProfileToChoose = "B70.105";
    // Names the bar through the top side of the left opening instead of through a box. Just the
    // top of the frame is replaced.
    EditProfile_OnClick(Window(), {.NrOchi = Part(0).FNrOchi,
                                   .Tag = Part(0).FormaNereg()->LaturaSus()->NrLatura()});
    EXPECT_EQ(Window().Toc()->ProfilSus().Cod, "B70.105");
    EXPECT_EQ(Window().Toc()->ProfilJos().Cod, "B70.101");
    // The new profile takes 10 more at the top and the bottom is unchanged, so the sash loses 10
    // in height.
    EXPECT_NEAR(Part(0).Rama()->Height(), sash - 10, 0.01);
    EXPECT_EQ(Steps, QStringList{"B70.105  Door frame 76"});

    Click({1100, 700});
    ChooseProfile("B70.301", "B70.305");
    EXPECT_EQ(CodBandou(Window()), "B70.305");
}

TEST_F(DrawingEdits, AnExtensionGoesWithTheFrameThatItNeeds) {
    // Allows the extension B70.602 on frames of B70.101 alone, so it can't stay on a side that
    // becomes B70.105.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag='B70.602'", {{"CoduriTocPermise", "B70.101"}});
    Open("extensions");
    ProfileToChoose = "B70.105";
    for (const TPozitieProfilSDSJ side : {ppSt, ppJos})
        EditProfile_OnClick(Window(), {.NrOchi = RootOf(Window()).FNrOchi,
                                       .Tag = Window().Toc()->LaturaPozitie(side)->NrLatura()});
    // The left side keeps its extension under the new frame profile, while the bottom one is
    // removed and named in the log. The total height stays 1200.
    EXPECT_EQ(Window().PrSup().St()->Count(), 1);
    EXPECT_EQ(Window().PrSup().Jos()->Count(), 0);
    EXPECT_NEAR(Window().TotalHeight(), 1200, 0.01);
    EXPECT_TRUE(Engine.Log().last().contains("B70.602"));
}
