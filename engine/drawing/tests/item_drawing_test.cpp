/*
 * Checks drawings of whole items and panes by recording them and comparing strokes, texts and
 * offered edits with numbers worked out by hand. TRecording draws as it is constructed, so the
 * view, the selection and the options must be set before it. Most expectations rest on a few
 * measures that recur: frame bars 70 deep, a mullion reaching 40 to each side of its axis, and a
 * sash that begins 42 inside the frame's outer edge. Several tests run the same item from inside
 * and outside, or in two forms, and demand equal results.
 */
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/parts/selection.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/drawing/dimension_edits.h"
#include "engine/drawing/part_drawing.h"
#include "engine/drawing/pictures.h"
#include "engine/drawing/tests/recording.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/testing/neutral_rules.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSubsetOf;

namespace {

using ItemDrawing = TDrawingTest;

/// The texts of the first row below an item, and of the first beside it.
std::pair<QStringList, QStringList> ChainsOf(TObjComanda& item, TTipDesenCoteFU kind) {
    // The bounds are left, right, top, bottom. Stopping 70 beyond the item leaves out the rows
    // further away, which would count the same lengths twice.
    const TRecording drawn(item, {.DeseneazaCote = kind, .Color = false});
    const double width = item.TotalWidth(), height = item.TotalHeight();
    return {drawn.Texts({-100, width, height, height + 70}),
            drawn.Texts({width, width + 70, 0, height + 20})};
}

double SumOf(const QStringList& numbers) {
    double sum = 0;
    // Reads numbers in the default locale. A text that is no number counts as 0, so it shows up as
    // a wrong sum.
    for (const QString& number : numbers)
        sum += QLocale().toDouble(number);
    return sum;
}

} // namespace

TEST_F(ItemDrawing, FromOutsideEverythingLiesWhereTheMirrorOfTheInsideDoes) {
    for (const QString& name : GalleryNames())
        AddGalleryItem(*Order, name);
    // An item that is the same on both sides would pass even if nothing were mirrored.
    AddExtension(Window("mullion-and-sash"), ppSt, "B70.602"); // on one side only
    TPanou& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    AddExtension(*panel.FereastraUsa(1), ppDr, "B70.602");
    TProfileSupLatura& left = *panel.PrSup().St();
    // The panel's own list gets a bar by hand, with the profile borrowed from the extension just
    // added to its window. Recalculeaza must follow, to lay out the changed list.
    auto bar = left.NewBar(TTipProfilSupLatura::Profil);
    bar->FProfil = panel.FereastraUsa(1)->PrSup().Dr()->GetProfile(1)->FProfil;
    left.Add(std::move(bar), true);
    Recalculeaza(panel.PrSup());

    for (TObjComanda* item : Order->Obiecte()) {
        SCOPED_TRACE(item->FPozitie);
        TDrawingOptions options = OnlyLines;
        LookFrom(wsFromInside);
        // Given a width, Strokes returns the strokes mirrored within it, so the view from inside
        // serves as the expectation for the one from outside.
        const auto mirrored = TRecording(*item, options).Strokes(item->TotalWidth());
        LookFrom(wsFromOutside);
        // Keeps two empty drawings from passing as equal.
        EXPECT_GE(mirrored.size(), 8u);
        EXPECT_EQ(TRecording(*item, options).Strokes(), mirrored);
        // The exported drawing lacks only the sashes behind the frame.
        const TRecording exported(DrawItemAsDxf(*item, options));
        EXPECT_THAT(exported.Strokes(), IsSubsetOf(mirrored));
    }
}

TEST_F(ItemDrawing, EveryWayOfOpeningHasItsOwnSymbolAndIsMirrored) {
    TFereastraUsa& window = Window("mullion-and-sash");
    std::set<std::set<TRecording::TStroke>> seen;
    // Walks through the enumeration by number, so a mode added after mdPVTVD is not tested until
    // the end of the loop is moved.
    for (int mode = int(mdFIX); mode <= int(mdPVTVD); ++mode) {
        SCOPED_TRACE(mode);
        THandMadeWindow made(Engine);
        ASSERT_TRUE(made.Divide(made.Make(2000, 1400, false), imVERTICAL, {900}));
        made.Hang(*made.Root().Ochiuri()[0])->FParinteOchi->FModDeschidere = TModDeschidere(mode);
        // The gallery's window is used again in each round with just its mode changed, while the
        // other window is made anew.
        window.Cercevele()[0]->FParinteOchi->FModDeschidere = TModDeschidere(mode);
        for (TFereastraUsa* drawn : {made.Window.get(), &window}) {
            LookFrom(wsFromInside);
            const auto mirrored = TRecording(*drawn, OnlyLines).Strokes(drawn->Width());
            LookFrom(wsFromOutside);
            EXPECT_EQ(TRecording(*drawn, OnlyLines).Strokes(), mirrored);
        }
        // insert reports false if an earlier mode gave the same strokes. At this point the view is
        // still the one from outside, set last in the loop above.
        EXPECT_TRUE(seen.insert(TRecording(*made.Window, OnlyLines).Strokes()).second);
    }
}

TEST_F(ItemDrawing, BothFormsOfARectangleShowTheBarsAndTheSymbolWorkedByHand) {
    std::vector<std::set<TRecording::TStroke>> forms;
    for (const bool shaped : {false, true}) {
        THandMadeWindow made(Engine);
        ASSERT_TRUE(made.Divide(made.Make(1800, 1484, shaped), imVERTICAL, {1054}));
        ASSERT_TRUE(made.Hang(*made.Root().Ochiuri()[0], mdOBS)); // 1000 by 1400, from (42, 42)
        const TRecording drawn(*made.Window, OnlyLines);
        // The frame's joint ends 70 in, and the mullion's edge lies at 1054 + 40 = 1094, between
        // 70 and 1484 - 70 = 1414. The sash reaches from 42 to 1042 and from 42 to 1442, so its
        // middles are 542 and 742: the turning lines meet at (1042, 742) and the tilting lines at
        // (542, 42).
        const std::vector<TPointD> expected[] = {
            {{0, 0}, {70, 70}},       {{1094, 70}, {1094, 1414}}, {{42, 42}, {120, 120}},
            {{42, 42}, {1042, 742}},  {{1042, 742}, {42, 1442}},  {{42, 1442}, {542, 42}},
            {{542, 42}, {1042, 1442}}};
        for (const auto& stroke : expected)
            EXPECT_TRUE(drawn.Has(stroke)) << shaped << ' ' << &stroke - expected;
        forms.push_back(drawn.Strokes());
    }
    std::vector<TRecording::TStroke> inOneOnly;
    // Needs sorted ranges, which std::set provides. What is left over appears in one form only,
    // and the failure message lists it.
    std::ranges::set_symmetric_difference(forms[0], forms[1], std::back_inserter(inOneOnly));
    EXPECT_THAT(inOneOnly, IsEmpty());
}

TEST_F(ItemDrawing, AnArchIsExportedAsArcs) {
    const TRecording drawn(DrawItemAsDxf(*WindowOfOutline(Engine, RoundTopOutline())));
    // An arc is recorded by its start, its middle and its end. About (500, 500) the outer radius
    // is 500 and the inner one 500 - 70 = 430, which puts the inner arc's top at 70.
    EXPECT_TRUE(drawn.Has({{0, 500}, {500, 0}, {1000, 500}}));
    EXPECT_TRUE(drawn.Has({{70, 500}, {500, 70}, {930, 500}}));
}

TEST_F(ItemDrawing, ChainsAddUpToTheTotalFromEitherSide) {
    for (const QString& name : GalleryNames()) {
        TObjComanda& item = AddGalleryItem(*Order, name);
        for (const TTipViewSide side : {wsFromInside, wsFromOutside}) {
            LookFrom(side);
            const auto [below, beside] = ChainsOf(item, TTipDesenCoteFU::Complet);
            // The tolerance allows for rounding in the printed numbers, which are what is added
            // up.
            EXPECT_NEAR(SumOf(below), item.TotalWidth(), 0.1) << qPrintable(name);
            EXPECT_NEAR(SumOf(beside), item.TotalHeight(), 0.1) << qPrintable(name);
        }
    }
}

TEST_F(ItemDrawing, ChainsRunThroughMullionsCornersAndAdditionalProfiles) {
    using enum TTipDesenCoteFU;
    // Texts below the item come before the slash, those beside it after. The trapezoid shows the
    // difference between the kinds: Complet splits its height at the corner into 400 and 1100,
    // Simplu gives 1500. With Nu both lists are empty and the slash remains.
    const std::tuple<const char*, TTipDesenCoteFU, QString> cases[] = {
        {"divided", Simplu, "600 600 600 / 400 1100"},
        {"trapezoid", Complet, "900 / 400 1100"},
        {"trapezoid", Simplu, "900 / 1500"},
        {"extensions", Complet, "30 1000 30 / 1200 60"},
        {"panel", Simplu, "850 10 1200 / 1300 800"},
        {"divided", Nu, " / "}};
    for (const auto& [name, kind, expected] : cases) {
        const auto [below, beside] = ChainsOf(AddGalleryItem(*Order, name), kind);
        EXPECT_EQ(below.join(' ') + " / " + beside.join(' '), expected) << name;
    }
}

TEST_F(ItemDrawing, GlassIsNamedAsAskedAndALongNameIsBroken) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1000});
    // Just the pane made by the mullion gets a glass of its own; the other keeps the window's
    // FTermopanImplicit and so is named only when all are asked for. The long name comes out as
    // two texts, broken after the plus sign.
    AddMullions(RootOf(window), {300})[0]->FTermopan.Denumire = "Obscure 4+Laminated 8";
    const auto names = [&](TShowGlassNames which) {
        TDrawingOptions options = OnlyLines;
        options.swAfisToateTipU = which;
        return TRecording(window, options).Texts();
    };
    EXPECT_THAT(names(TShowGlassNames::None), IsEmpty());
    EXPECT_THAT(names(TShowGlassNames::JustDifferent), ElementsAre("Obscure 4+", "Laminated 8"));
    EXPECT_THAT(names(TShowGlassNames::All),
                ElementsAre("Obscure 4+", "Laminated 8", window.FTermopanImplicit.Denumire));
}

TEST_F(ItemDrawing, AHandlesHeightIsShownOnceAndMeasuredToWhatIsAsked) {
    THandMadeWindow made(Engine);
    // 1084 by 1484 less 42 on all sides leaves a sash of 1000 by 1400.
    TRama* sash = made.Hang(made.Make(1084, 1484));
    SeteazaInaltimeManerInSetFortat(*sash, 500); // the rebate lies 20 in the sash, and that 42 up
    // The handle comes from the set's drawing in one round and from the plain one in the other;
    // both must offer the same edit, and offer it once.
    for (const int fromSet : {0, 1}) {
        // The same handle is measured from three lines: 500 from the rebate, 500 + 20 = 520 from
        // the sash's edge, and 520 + 42 = 562 from the bottom of the window.
        for (const auto& [kind, value] :
             {std::pair(dcmFaltCcv, 500), {dcmMargineCcv, 520}, {dcmDeJos, 562}}) {
            TListaEditCote edits;
            TRecording(
                *made.Window,
                {.DesenFeronerieDinSet = fromSet, .TipDesenCotaManer = kind, .EditCote = &edits});
            ASSERT_EQ(std::ranges::count(edits.Items(), TEditKind::CotaManer, &TEditCota::Kind), 1);
            EXPECT_EQ(edits.Find(TEditKind::CotaManer)->Value, value);
            // CotaDiferenta is what the shown value has over the stored 500: 0, 20 or 62.
            EXPECT_NEAR(edits.Find(TEditKind::CotaManer)->CotaDiferenta, value - 500, 1e-6);
        }
    }
}

TEST_F(ItemDrawing, TheSelectedOpeningOffersItsSizes) {
    THandMadeWindow made(Engine);
    ASSERT_TRUE(made.Divide(made.Make(800, 1500), imORIZONTAL, {600}));
    SelecteazaOchi(*made.Window, made.Root().Ochiuri()[0]->FNrOchi);
    TListaEditCote edits;
    TRecording(*made.Window, {.EditCote = &edits});

    QStringList offered;
    // Each entry reads value, difference, minimum.
    for (const TEditCota& edit : edits.Items())
        offered << QString("%1 %2 %3")
                       .arg(edit.Value)
                       .arg(qRound(edit.CotaDiferenta))
                       .arg(edit.CotaMinima);
    // Value less difference gives the size that is meant. The light's width is 800 - 2 * 70 = 660,
    // so its difference is -140. Its height is 600 - 70 - 40 = 490, with -110. In the fifth entry
    // 1500 - 900 leads back to the opening's 600.
    EXPECT_THAT(offered, ElementsAre("660 -140 0", "800 0 140", "490 -110 0", "600 0 110",
                                     "1500 900 110", "800 0 0", "1500 0 0"));
    // The edit lies at the middle of the width of 800, and 85 below the window's lower edge.
    EXPECT_EQ(edits.Find(TEditKind::TotalWidth)->Place, QPoint(400, 1500 + 85));
}

TEST_F(ItemDrawing, TheSelectedMullionIsMeasuredToTheCornersOfItsBars) {
    THandMadeWindow made(Engine);
    ASSERT_TRUE(made.Divide(made.Make(1000, 1200), imVERTICAL, {300}));
    SetBandouSelectat(*made.Window, {0, 0});
    Engine.VarDefO().swDesenEditareAvansata = true;
    TListaEditCote edits;
    TDrawingOptions options = OnlyLines;
    // `edits` is filled while the recording draws, so it has to be read after that.
    options.EditCote = &edits;
    const TRecording drawn(*made.Window, options);

    std::vector<int> values;
    for (const TEditCota& edit : edits.Items())
        values.push_back(qRound(edit.Value));
    // The order of the entries isn't part of the promise, only their number and values. 300 and
    // 700 are the distances from the mullion's axis to the frame's outer edges, and each is
    // offered twice.
    EXPECT_THAT(values, testing::UnorderedElementsAre(300, 700, 300, 700, 90));
    // The texts measure what lies between the bars: 300 - 70 - 40 = 190 and 700 - 70 - 40 = 590.
    EXPECT_THAT(drawn.Texts(), testing::UnorderedElementsAre("190", "590", "190", "590"));
}

TEST_F(ItemDrawing, AGlazingBarOffersTheGapsToItsNeighbours) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1032}); // a light of 900
    // Two bars divide the 900 evenly, so they stand at 300 and 600.
    AddGlazingBars(RootOf(window), 0, 2);
    SelecteazaRadacina(window);
    // Selects the first bar, from which the gaps are measured.
    RootOf(window).FSprosuri->FNrSprosSel = 0;
    TListaEditCote edits;
    TRecording([&](const TDrawingView& view) { DeseneazaOchiCuSprosuri(window, view, &edits); });
    // 300 lies before the first bar and 600 after it, across the whole light. No bar precedes it,
    // so SprosCota1Sp must be missing; the next one is 300 away, and the Tag names it by its
    // index, 1.
    EXPECT_EQ(edits.Find(TEditKind::SprosCota)->Value, 300);
    EXPECT_EQ(edits.Find(TEditKind::SprosCota2)->Value, 600);
    EXPECT_EQ(edits.Find(TEditKind::SprosCota1Sp), nullptr);
    EXPECT_EQ(edits.Find(TEditKind::SprosCota2Sp)->Value, 300);
    EXPECT_EQ(edits.Find(TEditKind::SprosCota2Sp)->Tag, 1);
}

TEST_F(ItemDrawing, AnOlderScriptDrawsTheHardwareForBothHands) {
    std::vector<TRecording> drawn;
    for (const TModDeschidere mode : {mdOD, mdOS}) {
        TFereastraUsa& window = AddWindow(*Order, {1000, 1200});
        AddSash(RootOf(window), mode);
        RootOf(window).FFeronerie[3] = "Classic";
        TDrawingOptions options = OnlyLines;
        options.Feronerie = true;
        options.DesenFeronerieDinSet = 1;
        drawn.emplace_back(window, options);
        // The script's four rectangles, and nothing of the set.
        EXPECT_EQ(drawn.back().Document.Count(),
                  TRecording(window, OnlyLines).Document.Count() + 4);
    }
    // Finds the first polyline that starts within 40 of half the window's height of 1200. Y is
    // negative because it grows upward in a DXF document.
    const auto handleX = [](const TRecording& recording) {
        for (const TDXFEntity& entity : recording.Document.Entities())
            if (const auto* path = std::get_if<TDXFPolyline>(&entity.Shape))
                if (std::abs(path->Vertices[0].P.Y + 600) < 40)
                    return path->Vertices[0].P.X;
        // Lies in the middle of the window, so if no handle is found both expectations below fail.
        return 500.0;
    };
    // The handle must be near the left edge for mdOD and near the right one for mdOS.
    EXPECT_LT(handleX(drawn[0]), 120);
    EXPECT_GT(handleX(drawn[1]), 880);
}

TEST_F(ItemDrawing, AScriptedAccessoryIsDrawnFaceByFaceOverItsOpening) {
    // Stands in for the rules that run scripts: it draws nothing and notes the face and the area
    // of each call.
    struct TWatchingRules : TNeutralRules {
        QStringList Calls;
        void DrawAccessoryScript(TAccesorii&, int, const TAccessoryScript&,
                                 const TAccessoryCanvas& place) override {
            Calls << QString("%1 %2,%3 %4x%5")
                         .arg(place.Filtru == TTipFiltruDesenAcc::Int ? "inner" : "outer")
                         .arg(place.Area.x())
                         .arg(place.Area.y())
                         .arg(place.Area.width())
                         .arg(place.Area.height());
        }
    } rules;
    TFereastraUsa& window = AddWindow(*Order, {1500, 1000});
    TAccesoriu blind;
    blind.Denumire = "Venetian blind";
    blind.UM = "Script"; // in any letter case
    // Ties the blind to the pane of 600 that the mullion made, not to the whole window.
    blind.NrOchi1 = AddMullions(RootOf(window), {600})[0]->FNrOchi;
    window.Accesorii().AddSimple(blind);
    // Fills the cache for both scripts by hand. 300 by 500 at a scale of 0.5 stand for 600 by
    // 1000, which is the size of the opening.
    for (const TTipScriptAcc kind : {TTipScriptAcc::Desen, TTipScriptAcc::DesenVExt}) {
        TAccScriptCache& cache = window.Accesorii().PAccesoriu(0)->Cache(kind);
        cache.OutOffsetX = cache.OutOffsetY = 0;
        cache.OutScale = 0.5;
        cache.CacheWidth = float(cache.OutMaxDrawW = 300);
        cache.OutMaxDrawH = 500;
    }
    // The local rules are destroyed at the end of the test, so the usual ones have to be put back
    // before that.
    IRules& usual = Engine.Rules();
    Engine.Rules.Set(&rules);
    TRecording(window, OnlyLines);
    LookFrom(wsFromOutside);
    TRecording(window, OnlyLines);
    Engine.Rules.Set(&usual);
    // The face further from the viewer is drawn first, so the order turns round with the view.
    // From outside the opening lies on the other side, at 1500 - 600 = 900.
    EXPECT_THAT(rules.Calls, ElementsAre("outer 0,0 600x1000", "inner 0,0 600x1000",
                                         "inner 900,0 600x1000", "outer 900,0 600x1000"));
}

TEST_F(ItemDrawing, APaneIsMeasuredAsItsClosedFormSays) {
    // The glass lies 55 inside a triangle whose inscribed circle has the radius 300.
    const auto window = WindowOfOutline(Engine, TriangleOutline());
    // Sides of 900, 1200 and 1500 have an inscribed circle of (900 + 1200 - 1500) / 2 = 300.
    // Moving all sides in by 55 leaves a radius of 245, so the lengths shrink by 245 / 300 to 735,
    // 980 and 1225.
    const TRecording drawn(
        [&](const TDrawingView& view) { DeseneazaFormaNeregUmpl(*window, view, 1, true); });
    EXPECT_TRUE(drawn.Has({{0, 0}, {980, 735}}));
    EXPECT_THAT(drawn.Texts(), ElementsAre("1225", "53°", "980", "37°", "735", "980", "735"));
    // Comparing the texts inside the bounds with all texts shows that none lies at a negative
    // position.
    EXPECT_EQ(drawn.Texts({0, 2000, 0, 1000}), drawn.Texts()); // none is cut off at the corner
}

TEST_F(ItemDrawing, DegenerateShapesAreDrawnWithFiniteNumbersOrRefused) {
    const TOutline outlines[] = {
        {{{0, 0}}, {{800, 0}}, {{800, 0}}, {{800, 900}}, {{0, 900}}},  // a side of no length
        {{{0, 0}}, {{1000, 0}}, {{600, 0}}, {{600, 900}}, {{0, 900}}}, // a fold-back
        {{{0, 50}, 50, 1}, {{100, 50}, 50, 1}},                        // deeper than the radius
        {{{0, 50}, 50, 1}, {{100, 50}}, {{100, 900}}, {{0, 900}}},
        {{{0, 0}, 0.6, 1}, {{3000, 0}}, {{3000, 900}}, {{0, 900}}}, // hardly an arch
        {{{0, 0}, 2000, -1}, {{500, 0}}, {{500, 500}}, {{0, 500}}}, // bulging through itself
        {{{0, 0}}, {{900, 900}}, {{900, 0}}, {{0, 900}}},           // crossed
        {{{0, 0}}, {{1000, 0}}},
        {{{0, 0}, 10, 1}},
        RectangleOutline(0, 0),
        RectangleOutline(100, 100),
        RectangleOutline(1e9, 1e9)};
    TListaEditCote edits;
    // As many layers as possible are turned on, so that each of them meets the odd shapes.
    const TDrawingOptions everything{.DesenFeronerieDinSet = 1,
                                     .NrLaUmpluturi = true,
                                     .NrLaLaturi = true,
                                     .swAfisToateTipU = TShowGlassNames::All,
                                     .TipDesenCotaManer = dcmDeJos,
                                     .Selectie = true,
                                     .EditCote = &edits,
                                     .EditProfile = &edits};
    Engine.VarDefO().swDesenEditareAvansata = Engine.VarDefO().swDesenMiscareBandou = true;
    for (const TOutline& outline : outlines) {
        for (int step = 0; step < 3; ++step) { // plain, divided, with a sash
            SCOPED_TRACE(testing::Message() << &outline - outlines << ' ' << step);
            THandMadeWindow made(Engine);
            // Stands outside the try block, so making the shape itself must not throw; refusing is
            // allowed for dividing it and for hanging a sash.
            TOchi& root = made.Make(outline);
            try {
                // For an outline without width this asks for a division at 0. If Divide returns
                // false, the window is drawn without a selected mullion.
                if (step == 1 && made.Divide(root, imVERTICAL, {root.FWidth / 2}))
                    SetBandouSelectat(*made.Window, {0, 0});
                if (step == 2)
                    made.Hang(root);
            } catch (const Exception&) {
                // A refusal by exception counts as a pass for this step, and the next one starts
                // with a new window.
                continue;
            }
            // In the divided step the mullion is selected instead, to reach the drawing of its
            // dimensions.
            if (step != 1)
                SelecteazaRadacina(*made.Window);
            // Items, pane, rebate and glass go into one document, so a single search covers them
            // all.
            const TRecording drawn([&](const TDrawingView& view) {
                Deseneaza(*made.Window, view, everything);
                DeseneazaFormaNeregUmpl(*made.Window, view, 1, true);
                DeseneazaFormaFalt(*made.Window, view, root.FNrOchi);
                DeseneazaGeam(root, view, true);
            });
            // Numbers that aren't finite are written as words, in varying letter case, hence the
            // lower case before the search.
            const QByteArray file = drawn.Document.SaveToBytes().toLower();
            EXPECT_FALSE(file.contains("nan") || file.contains("inf"));
            // Pictures choose their own scale from the item's size, so this also runs ScaleToFit
            // on the extreme outlines.
            EXPECT_FALSE(
                CreazaImagineFereastraBMP(*made.Window, {.Size = {200, 200}}).Image.isNull());
        }
    }
}
