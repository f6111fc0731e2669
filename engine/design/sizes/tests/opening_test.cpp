/*
 * Checks how the openings of a window are numbered, how they find neighbours, sashes and hardware,
 * and how they share out a new size. Make builds the window, Divide splits an opening and Hang
 * puts a sash into one; Root and Child then lead to the parts. The resizing tests compare the
 * children's places as text, each written as left,top and width x height.
 */
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/design/sizes/frame_changes.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/design/tests/opening_fixture.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/model_state.h"

using Opening = TOpeningTest;
using Resizing = TOpeningTest;

TEST_F(Opening, AFramesBarsReserveBlocksOfIdentifiers) {
    const TRama& frame = *Make(1000, 1200, false).FParinteRama;
    EXPECT_EQ(frame.ProfilSt().IDUnicProfil, 1);
    // Each side has 64 numbers to itself, so the profile that comes after the four sides starts at
    // 1 + 4 x 64 = 257.
    EXPECT_EQ(frame.ProfilSus().IDUnicProfil, 65);
    EXPECT_EQ(frame.FProfilLacrimar.IDUnicProfil, 257);
    EXPECT_EQ(frame.FPlanCcv, 1);

    TRama& sash = *Hang(Root());
    EXPECT_EQ(sash.FPlanCcv, 2);
    const int reserved = sash.FProfilLacrimar.IDUnicProfil;
    // The profile is taken from a bar numbered 65, but the sash must keep the number reserved for
    // it, or two bars would share one.
    SetProfilLacrimar(sash, frame.ProfilSus());
    EXPECT_EQ(sash.FProfilLacrimar.IDUnicProfil, reserved);
    EXPECT_EQ(sash.FProfilLacrimar.IDUnicProfilBagheta, 0);
}

TEST_F(Opening, KeepsItsNumberWhenAnotherHasTheNewOne) {
    Divide(Make(1000, 1200), imVERTICAL, {500});
    // 3 belongs to the other child, so the request is dropped silently. 12 is free, and the
    // window's highest number rises with it.
    Child(0).SetNrOchi(3);
    EXPECT_EQ(Child(0).FNrOchi, 2);
    Child(0).SetNrOchi(12);
    EXPECT_EQ(Window->FNrUltimuluiOchi, 12);
}

TEST_F(Opening, FindsItsNeighboursAndTheSashInACorner) {
    Divide(Make(2000, 2000), imVERTICAL, {1000});
    Divide(Child(0), imORIZONTAL, {1000});
    Divide(Child(1), imORIZONTAL, {1200});
    TOchi& topLeft = *Child(0).OchiChildPozitie(ppSus);
    TOchi& bottomRight = *Child(1).OchiChildPozitie(ppJos);
    EXPECT_THAT(TopLeft(bottomRight), IsAt(1000, 1200));
    // The left column is split at 1000, the right one at 1200. A neighbour is found at a corner
    // only where the edges line up: the tops at 0 and the bottoms at 2000 do, 1000 and 1200 do
    // not.
    EXPECT_EQ(topLeft.OchiDrSus(), Child(1).OchiChildPozitie(ppSus));
    EXPECT_EQ(topLeft.OchiDrJos(), nullptr);
    EXPECT_EQ(bottomRight.OchiStJos(), Child(0).OchiChildPozitie(ppJos));
    EXPECT_EQ(bottomRight.OchiStSus(), nullptr);
    EXPECT_EQ(ParinteOchiCelMaiMareCuLaturaComunaDupaPoz(topLeft, ppDr), &Child(0));

    TRama* sash = Hang(bottomRight);
    EXPECT_EQ(RamaColtJosDr(Root()), sash);
    EXPECT_EQ(RamaColtSusDr(Root()), nullptr);
    EXPECT_TRUE(sash->EsteInRama(Window->Toc()));
    EXPECT_FALSE(Window->Toc()->EsteInRama(Window->Toc()));
    EXPECT_TRUE(EOchiInCcv(*sash->Ochi()) && EOchiInclusInOchiul(*sash->Ochi(), &Child(1)));
    EXPECT_EQ(LaturaCcvDupaLaturaToc(*sash, *bottomRight.FFormaNereg->LaturaJos()),
              sash->LaturaPozitie(ppJos));
    // The hinges are on the mullion, also for whoever shares that bar on the same hand.
    EXPECT_TRUE(AreBalamalePeLatura(Child(1), ppSt));
    EXPECT_TRUE(AreManerPeLatura(Root(), ppDr));
    EXPECT_FALSE(AreBalamalePeLatura(topLeft, ppSt));

    // The 7 are added to the sash and again to the frame around it, hence 14.
    AdaugaLaGramajulRamelorParinte(*sash->Ochi(), 7);
    EXPECT_EQ(sash->FGramaj + Window->Toc()->FGramaj, 14);

    EXPECT_EQ(Make({{{500, 0}, 500, 1}, {{500, 1000}, 500, 1}}).OchiDrSus(), nullptr) << "a circle";
}

TEST_F(Opening, ASashUnderAnArchWithShortSidesRunsOnToTheTransom) {
    Engine.VarDefO().swIntroduceRamaFaraSetFero = true;
    for (const double below : {30, 60}) { // where the arch begins
        Divide(Make(RoundTopOutline()), imORIZONTAL, {500 + below});
        TRama& sash = *Hang(Child(0), mdBJOS);
        EXPECT_THAT((TPointD{sash.Left(), sash.Top()}), IsAt(42, 42));
        EXPECT_THAT((TPointD{sash.Right(), sash.Bottom()}), IsAt(958, 500 + below - 12));
        // The sash's arch has a radius of 500 - 42 = 458, the glass 63 less, 395. With the transom
        // 30 below the start of the arch, the glass ends 45 above that start (30 - 12 - 63), so it
        // is 395 - 45 = 350 high and less than a half circle.
        const double glass = 458 - 63;
        EXPECT_NEAR(DeterminaDimensiuniCotaGeam(*sash.Ochi()).Y, glass + below - 12 - 63, 0.01);
    }
}

TEST_F(Opening, ALeafWithoutAPartnerIsTheActiveOne) {
    Make(1000, 1200).FActiv = false;
    // Asking for the active leaf also sets the flag that was cleared above.
    EXPECT_EQ(Root().OchiActivOricare(), &Root());
    EXPECT_TRUE(Root().FActiv);
}

TEST_F(Opening, ThreeAlikeBarsCountOnlyWithTheTopAmongThem) {
    for (const auto& [odd, expected] :
         {std::pair{ppJos, true}, {ppDr, true}, {ppSt, true}, {ppSus, false}}) {
        Make(1000, 1200).PProfilLatura(odd)->CulBaza.CategorieCuloare = "Other";
        EXPECT_FALSE(ToateLaturileAuAcelasiProfil(Root()));
        EXPECT_EQ(TreiLaturiAuAcelasiProfil(Root()), expected);
    }
    Make(1000, 1200).PProfilJos()->Cod = "Prag";
    // The bottom bar is the odd one here, so a mechanical joint at its corner does not touch the
    // welds between the three alike. The left bar's other end is at the top, between two of them.
    Root().PProfilSt()->PrindereMecSt = true; // at the bottom
    EXPECT_TRUE(EsteDreptunghi_TreiLaturiAuAcelasiProfilSiSeSudeaza(Root()));
    Root().PProfilSt()->PrindereMecDr = true;
    EXPECT_FALSE(EsteDreptunghi_TreiLaturiAuAcelasiProfilSiSeSudeaza(Root()));
}

TEST_F(Resizing, TheNeighbourGivesWhatItCan) {
    Divide(Make(1000, 1200, false), imVERTICAL, {500});
    EXPECT_TRUE(ChangeWidth(Child(0), 600));
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 600x1200;600,0 400x1200");
    // 891 would leave the neighbour 109. Nothing moves then, although the answer is still true.
    EXPECT_TRUE(ChangeWidth(Child(0), 891)); // 110 are the least
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 600x1200;600,0 400x1200");
    // Too small a width is treated differently: it is raised to the least, and the neighbour gets
    // the other 890.
    ChangeWidth(Child(1), 1);
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 890x1200;890,0 110x1200");
    EXPECT_THAT(Root().FDimImpartire, testing::ElementsAre(890, 110));
    ChangeHeight(Child(1), 1500); // no neighbour that way, so the window grows
    EXPECT_EQ(Window->FHeight, 1500);
}

TEST_F(Resizing, EqualLightsStayEqualAndOthersKeepTheirShare) {
    Divide(Make(1200, 1000, false), imVERTICAL, {410, 790}); // lights of 300
    SeteazaWidth(Root(), 1500);
    // The outer children hold 110 besides their light, the middle one 80. The 300 more are split
    // so that each light grows from 300 to 400. Children of 400 each have unequal lights, so below
    // they are scaled by 1500 / 1200 instead.
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 510x1000;510,0 480x1000;990,0 510x1000");

    Divide(Make(1200, 1000, false), imVERTICAL, {400, 800});
    SeteazaWidth(Root(), 1500);
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 500x1000;500,0 500x1000;1000,0 500x1000");
}

TEST_F(Resizing, AFixedHeightStaysAndASashAndItsBarsFollow) {
    Divide(Make(1000, 1600, false), imORIZONTAL, {400});
    Child(0).SetFixHeight(true);
    TOchi& light = *Hang(Child(1))->Ochi();
    AddSprosuri(light, {}).AddSpros(412 + 78 + 495, true); // half way down 990

    SeteazaHeight(Root(), 1800);
    RecalculeazaSprosurile(Root());
    EXPECT_EQ(PlacesOfChildren(Root()), "0,0 1000x400;0,400 1000x1400");
    EXPECT_EQ(light.Top(), 412);
    EXPECT_EQ(light.Bottom(), 1758);
    // The glass was 1558 - 412 - 2 x 78 = 990 high and is now 1758 - 412 - 2 x 78 = 1190; the bar
    // stays half way down.
    EXPECT_DOUBLE_EQ(light.FSprosuri->FItem.at(0).CotaT, 595);
}

TEST_F(Resizing, ChildrenShareANewSizeInWholeMillimetres) {
    Divide(Make(1000, 1000, false), imORIZONTAL, {333.3});
    SeteazaTopHeight(Root(), 10, 1001);
    // 333.3 x 1.001 is rounded to 334 and the second child takes the remaining 667, so the sum
    // stays 1001 without a gap.
    EXPECT_EQ(PlacesOfChildren(Root()), "0,10 1000x334;0,344 1000x667");
}
