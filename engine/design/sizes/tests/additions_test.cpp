/*
 * Checks what bars added around a window's frame do to its total size, how they meet at the
 * corners and how they depend on accessories. The fixture holds a window of 1000 by 800 in a model
 * engine. A test fills the lists of its sides, calls Recalculeaza and then reads lengths, angles
 * and corner points. The last two tests fill the older lists of the four sides instead, which have
 * a calculation of their own.
 */
#include "engine/design/layout/additions_layout.h"
#include "engine/design/parts/view.h"
#include "engine/design/tests/window_of_outline.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/testing/model_engine.h"

#include <numbers>

class Additions : public testing::Test {
protected:
    // The list itself makes the bar, so that it has the kind asked for, and then takes ownership;
    // the reference returned is to the bar as the list holds it.
    static TProfilSupLatura& AddBar(TProfileSupLatura* list, double width,
                                    TTipProfilSupLatura kind = TTipProfilSupLatura::Profil) {
        auto bar = list->NewBar(kind);
        bar->FProfil.C_Total = width;
        return *list->Add(std::move(bar), true);
    }

    static TProfilSup OldBar(double width) {
        TProfilSup bar;
        bar.Profil.C_Total = width;
        bar.swVizibil = true;
        return bar;
    }

    // The order of these fields matters: the window is built with the engine, and FAll refers to
    // lists inside the window, so each needs the one above it.
    TModelEngine FEngine;
    std::unique_ptr<TFereastraUsa> FWindow = WindowOfOutline(FEngine, RectangleOutline(1000, 800));
    TProfileSupPeLaturi& FAll = FWindow->PrSup();
};

TEST_F(Additions, OutwardsTheyMakeTheWindowLargerAlsoInACopy) {
    AddBar(FAll.St(), 30);
    AddBar(FAll.St(), 15);
    // An invisible bar takes no room: the left side counts 30 + 15 = 45, not 145.
    AddBar(FAll.St(), 100).FVizibil = false;
    AddBar(FAll.Sus(), 60);
    Recalculeaza(FAll);
    EXPECT_NEAR(FWindow->TotalWidth(), 1045, 1e-9);
    EXPECT_NEAR(FWindow->TotalHeight(), 860, 1e-9);
    EXPECT_THAT(PointInWindow(*FWindow, {145, 160}), IsAt(100, 100));
    FEngine.VarDefO().SetTipVedereIntExt(wsFromOutside);
    // Seen from outside, the left bars stand at the right and the frame begins at 0, so 145 is
    // mirrored to 1000 - 145 = 855.
    EXPECT_THAT(PointInWindow(*FWindow, {145, 160}), IsAt(855, 100));

    for (const bool inwards : {false, true}) {
        SetSpreInterior(FAll, inwards);
        const auto copy = WindowOfOutline(FEngine, RectangleOutline(1000, 800));
        // The copy must take over the direction as well as the bars: outwards the 45 are added to
        // the 1000, inwards they lie within it and are reported as the inner total of the left
        // side.
        CopiazaProfileSupLatura(copy->PrSup(), *FWindow->FormaNereg(), false);
        EXPECT_NEAR(copy->TotalWidth(), inwards ? 1000 : 1045, 1e-9);
        EXPECT_EQ(copy->PrSup().FC_TotalIntSt, inwards ? 45 : 0);
    }
}

TEST_F(Additions, TheJointSaysWhichBarRunsThroughTheCorner) {
    const TProfilSupLatura& left = AddBar(FAll.St(), 30);
    const TProfilSupLatura& top = AddBar(FAll.Sus(), 40);
    // Joint, length of the left bar, length of the top bar, angle of the top bar. First the left
    // bar takes the corner, 800 + 40; then the top one does, 1000 + 30; last both reach its outer
    // point and are mitred at atan(40 / 30) = 53.13°.
    const std::tuple<TImbProfileSup, double, double, double> cases[] = {
        {ips1Complet, 840, 1000, 90},
        {ips2Complet, 800, 1030, 90},
        {ips12Complet, 840, 1030, 53.13}};
    for (const auto& [joint, leftLength, topLength, topAngle] : cases) {
        FAll.SetImb(TCorner::SusSt, joint);
        Recalculeaza(FAll);
        EXPECT_EQ(FAll.GetImb2(*FAll.St()), joint);
        EXPECT_NEAR(LungPr(*FAll.St(), 1), leftLength, 0.01);
        EXPECT_NEAR(LungPr(*FAll.Sus(), 1), topLength, 0.01);
        EXPECT_NEAR(Unghi1Pr(*FAll.Sus(), 1, false), topAngle, 0.01);
        // Whichever bar gets the corner, it is covered once: 30 x 840 + 40 x 1000 makes 0.0652 m²,
        // and so does 1.03 x 0.84 - 0.8.
        EXPECT_NEAR(SuprafataMPTotal(*FAll.St()) + SuprafataMPTotal(*FAll.Sus()), 1.03 * 0.84 - 0.8,
                    1e-9);
    }
    // The mitre of the last round is still in force and runs from the frame's corner to the outer
    // one.
    EXPECT_THAT(left.FP4, IsAt(0, 0));
    EXPECT_THAT(top.FP2, IsAt(-30, -40));
}

TEST_F(Additions, ABarThatMustBeCutSquareIsNeitherMitredNorWelded) {
    AddBar(FAll.St(), 30);
    TProfil& top = AddBar(FAll.Sus(), 30).FProfil;
    FAll.SetSudura(TCorner::SusSt, true);
    EXPECT_TRUE(FAll.GetSudura1(*FAll.Sus()));
    top.UnghiIntregSt = top.UnghiIntregDr = true;
    // SetImb returns the joint it really set, which need not be the one asked for; the weld made
    // earlier is dropped along with the mitre.
    EXPECT_EQ(FAll.SetImb(TCorner::SusSt, ips12Complet), ips1Complet);
    EXPECT_FALSE(FAll.Sudura(TCorner::SusSt));
}

TEST_F(Additions, OfBarsThatClaimTheSameRoomThoseOfOneSideGiveWay) {
    const std::array claims{&AddBar(FAll.St(), 30).FSuprDr, &AddBar(FAll.St(), 30).FSuprDr,
                            &AddBar(FAll.Sus(), 20).FSuprSt, &AddBar(FAll.Sus(), 20).FSuprSt};
    for (const bool topGivesWay : {false, true}) {
        // Set again in each round, as the correction overwrites them. A claim of 5 exceeds the two
        // bars on the other side, so the side that keeps its room ends with 2 for both bars, while
        // the one that gives way gets 0 for its first bar and 1 for its second.
        for (int* claim : claims)
            *claim = 5;
        FAll.Sus()->CorecteazaSuprapuneri(topGivesWay);
        EXPECT_EQ((std::array{*claims[0], *claims[1], *claims[2], *claims[3]}),
                  (topGivesWay ? std::array{2, 2, 0, 1} : std::array{0, 1, 2, 2}));
    }
}

TEST_F(Additions, OneBarRunsAlongAStraightRunOfSides) {
    const auto door =
        WindowOfOutline(FEngine, {{{0, 0}}, {{1000, 0}}, {{1000, 800}}, {{700, 800}}, {{0, 800}}});
    TProfileSupPeLaturi& all = door->PrSup();
    // The bottom is drawn as two sides in one line, 300 and 700 long. The bar has to span both, so
    // it is looked up by its identifier and not in the list it was added to.
    const int id = AddBar(all.Jos(), 30).FProfil.IDUnicProfil;
    Recalculeaza(all);
    EXPECT_NEAR(LungPr(*all.ProfileSupLaturaDupaID(id), all.IndexProfilDupaID(id)), 1000, 0.01);
    EXPECT_NEAR(door->TotalHeight(), 830, 1e-9);
}

TEST_F(Additions, OnAnArchTheyAreBentAboutItsCentre) {
    const auto window = WindowOfOutline(FEngine, HalfCircleOutline());
    TProfileSupPeLaturi& all = window->PrSup();
    AddBar(all.Jos(), 265);
    AddBar(all.Sus(), 30); // which runs down to the other's outer edge
    Recalculeaza(all);
    const TProfileSupLatura& arch = *all.Sus();
    // The outer radius is 500 + 30. The ends reach 265 below the centre, and asin(265 / 530) = 30°
    // more on either side makes 180 + 60 = 240°. The angles at the ends are 90 + 30 for the same
    // reason.
    EXPECT_NEAR(LungPr(arch, 1), 530 * std::numbers::pi * 240 / 180, 0.01);
    EXPECT_NEAR(HBolta(arch, 1), 530 + 265, 0.01);
    EXPECT_NEAR(Unghi1Pr(arch, 1, true), 120, 0.01);
    EXPECT_NEAR(Unghi2Pr(arch, 1, true), 120, 0.01);
    EXPECT_NEAR(window->TotalWidth(), 1060, 0.01);
}

TEST_F(Additions, WhereSidesRunOnIntoEachOtherBarsEndOnTheLineThatHalvesTheCorner) {
    const auto round = WindowOfOutline(FEngine, {{{0, 500}, 500, 1}, {{1000, 500}, 500, 1}});
    const auto arched = WindowOfOutline(FEngine, RoundTopOutline());
    for (TFereastraUsa* window : {round.get(), arched.get()}) {
        TProfileSupPeLaturi& all = window->PrSup();
        AddBar(all.Sus(), 30);
        // A list that already holds a bar is passed over, so a side reached under two positions
        // gets no second one.
        for (const TPozitieProfilSDSJ position : {ppSt, ppDr, ppJos})
            if (TProfileSupLatura* list = all.ProfilSupDupaPozitie(position); list->Count() == 0)
                AddBar(list, 60);
        Recalculeaza(all);
        // The arch stays a half circle of radius 530 although its neighbours are 60 wide: the
        // different widths meet in a step on the common line, and neither bar is lengthened to the
        // other's edge.
        EXPECT_NEAR(LungPr(*all.Sus(), 1), 530 * std::numbers::pi, 0.01);
        EXPECT_NEAR(CoardaCerc(*all.Sus(), 1), 1060, 0.01);
    }
    EXPECT_NEAR(LungPr(*round->PrSup().Jos(), 1), 560 * std::numbers::pi, 0.01);
    EXPECT_NEAR(LungInteriorPr(*arched->PrSup().St(), 1), 1000, 0.01);
    EXPECT_THAT(arched->PrSup().Dr()->GetProfile(1)->FP2, IsAt(1060, 500));

    // At 174° the edges of a bar of 30 and one of 60 would cross 287 away.
    const double rise = 500 * std::tan(std::numbers::pi / 60);
    const auto gable = WindowOfOutline(
        FEngine, {{{0, rise}}, {{500, 0}}, {{1000, rise}}, {{1000, 800}}, {{0, 800}}});
    std::vector<TProfileSupLatura*> lists = gable->PrSup().Liste();
    AddBar(lists[0], 30);
    AddBar(lists[1], 60);
    Recalculeaza(gable->PrSup());
    // In a symmetrical gable the halving line is upright, at half of 1000.
    EXPECT_NEAR(lists[0]->GetProfile(1)->FP3.X, 500, 0.01);
    EXPECT_NEAR(lists[1]->GetProfile(1)->FP2.X, 500, 0.01);
}

TEST_F(Additions, InwardsTheyTakeFromTheLight) {
    for (TProfileSupLatura* list : FAll.Liste())
        AddBar(list, 30);
    // Running through at one end only, the top bar loses one width, 1000 - 30 = 970, on both
    // edges. Mitred at both ends it keeps 1000 outside and has 1000 - 2 x 30 = 940 inside.
    const std::tuple<TImbProfileSup, double, double> cases[] = {{ips1Complet, 970, 970},
                                                                {ips12Complet, 1000, 940}};
    for (const auto& [joint, outer, inner] : cases) {
        for (TProfileSupLatura* list : FAll.Liste())
            FAll.SetImb1(*list, joint);
        SetSpreInterior(FAll, true);
        Recalculeaza(FAll);
        EXPECT_NEAR(LungPr(*FAll.Sus(), 1), outer, 0.01);
        EXPECT_NEAR(LungInteriorPr(*FAll.Sus(), 1), inner, 0.01);
        EXPECT_NEAR(Unghi1Pr(*FAll.Sus(), 1, false), joint == ips12Complet ? 45 : 90, 0.01);
    }
}

TEST_F(Additions, ALaterBarJoinsTheCornerAsTheFirstOneDoes) {
    for (const TImbProfileSup joint : {ips1Complet, ips2Complet, ips12Complet}) {
        for (TProfileSupLatura* list : FAll.Liste())
            DeleteAll(*list);
        AddBar(FAll.St(), 30);
        AddBar(FAll.Sus(), 30);
        // The joint is set while each side has a single bar, and the bars of 60 that come later
        // must take it over. Both sides are then 30 + 60 = 90 wide, which gives the 1.09 by 0.89
        // below for every joint.
        FAll.SetImb(TCorner::SusSt, joint);
        AddBar(FAll.St(), 60);
        AddBar(FAll.Sus(), 60);
        Recalculeaza(FAll);
        EXPECT_EQ(FAll.Imb(TCorner::SusSt), joint);
        EXPECT_NEAR(SuprafataMPTotal(*FAll.St()) + SuprafataMPTotal(*FAll.Sus()), 1.09 * 0.89 - 0.8,
                    1e-9);
    }
}

TEST_F(Additions, AnAccessorysBarGoesOnlyAfterTheAccessory) {
    TAccesoriu grille;
    grille.TipSelectieOchi = "Tocul ferestrei";
    grille.PozitieFataDeFer = "Sus";
    AddBar(FAll.St(), 30);
    // This identifier ties the accessory to its bar. As long as an accessory carries it, the
    // Delete below refuses.
    grille.IDUnicProfilAdausToc =
        AddBar(FAll.Sus(), 80, TTipProfilSupLatura::Acc).FProfil.IDUnicProfil;
    FWindow->Accesorii().AddSimple(grille);
    Recalculeaza(FAll);
    EXPECT_NEAR(LungPr(*FAll.Sus(), 1), 1000, 0.01); // as wide as the frame, though it runs through

    EXPECT_FALSE(Delete(*FAll.Sus(), 1, false));
    FWindow->Accesorii().Clear();
    EXPECT_TRUE(Delete(*FAll.Sus(), 1, false));
    EXPECT_EQ(FWindow->TotalHeight(), 800);
}

TEST_F(Additions, OldListsKeepTheWindowsTotalSize) {
    TProfileSup4Laturi& old = *FWindow->FProfileSupOLD;
    old.FSus.Add(OldBar(60), false);
    old.FSus.Add(OldBar(20), false);
    EXPECT_EQ(FWindow->TotalHeight(), 880);
    // An empty bar in place of the one of 60 leaves only the 20.
    old.FSus.SetProfile(0, {});
    EXPECT_EQ(FWindow->TotalHeight(), 820);
    old.SetSpreInt(true);
    old.FSus.Clear();
    EXPECT_EQ(FWindow->TotalHeight(), 800);
}

TEST_F(Additions, OldBarsEndWhereTheirSideDoes) {
    // The top slopes, so the right side is 500 high.
    const auto window =
        WindowOfOutline(FEngine, {{{0, 0}}, {{1000, 300}}, {{1000, 800}}, {{0, 800}}});
    TProfileSup4Laturi& old = *window->FProfileSupOLD;
    for (TProfileSup* list : old.Liste())
        list->Add(OldBar(50), false);
    old.SetImb(TCorner::JosSt, ips12Complet);
    old.RecalculeazaCoteProfileSup();
    // The sloping top got a bar like the other sides, but the calculation takes it out again.
    EXPECT_EQ(old.FSus.Count(), 0);
    EXPECT_EQ(old.FDr.Lung(0), 500 + 50);
    EXPECT_EQ(old.FJos.Lung(0), 1000 + 50);
    EXPECT_EQ(old.FSt.Lung(0), 800 + 50);
    EXPECT_EQ(old.FSt.Unghi1(), 45);

    // With two bars on the left against one below, the mitre is not kept and the calculation puts
    // the first joint in its place.
    old.FSt.Add(OldBar(10), false);
    old.RecalculeazaCoteProfileSup();
    EXPECT_EQ(old.FImbJosSt, ips1Complet);
}
