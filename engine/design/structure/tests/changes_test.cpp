/*
 * Builds a window through the shared `WindowBuilder` fixture, changes it through the engine's own
 * calls and checks what else must follow: sizes, additional profiles, accessories, hardware,
 * colours, glazing bars and copies. The tests share no state beyond the fixture's `Window` and
 * `Engine`; openings are looked up again in the current `Window`, so they are found in a copy too.
 * Order matters within a test, because accessories and hardware only appear once
 * `AjusteazaDupaCreareaCompleta` runs on the changed window. Expected numbers follow from a window
 * of 1200 by 1500.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/frame_additions.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/places.h"
#include "engine/design/sizes/arches.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/copies.h"
#include "engine/design/structure/window_profiles.h"
#include "engine/design/tests/window_builder.h"
#include "engine/design/totals/item_areas.h"
#include "engine/hardware/set_table.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/old_additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"

namespace {

// Puts a bar of this width on one side and recalculates the object that the side's list belongs
// to, so that sizes read afterwards include it. The list owns the bar; the reference is for
// changing it in place.
TProfilSupLatura& AddExtension(TProfileSupLatura& list, TTipProfilSupLatura kind, double width) {
    std::unique_ptr<TProfilSupLatura> bar = list.NewBar(kind);
    bar->FProfil = BarOfType("AdausToc", width, 0);
    TProfilSupLatura& added = *list.Add(std::move(bar), true);
    Recalculeaza(list.FParinteObj->PrSup());
    return added;
}

TEST_F(WindowBuilder, ARectangularWindowIsResizedInPlace) {
    Make(Rectangular);
    Divide(Opening(1), imVERTICAL, 600);
    Selecteaza(*Window, {600, 700}, false);
    Engine.VarDefO().swDesenVedereDinInterior = false;
    EXPECT_TRUE(SeteazaPozitieBandouSelectat(*Window, {800, 0}));
    // With the view from inside switched off, the 800 counts from the other edge: 1200 − 800 = 400
    // is left for the first part.
    EXPECT_EQ(Opening(2).FWidth, 400);

    // The same object must come back, since a rectangular window is not rebuilt. Doubling the
    // width from 1200 to 2400 carries the mullion along in proportion, from 400 to 800.
    EXPECT_EQ(&SetTotalWidthAndHeight(*Window, 2400, 1000), Window.get());
    EXPECT_EQ(Opening(3).Left(), 800);
    EXPECT_THAT(RightBottom(*Window, 0), IsAt(2400, 1000));
}

TEST_F(WindowBuilder, AnArchOrAMovedCornerChangesTheSize) {
    AddExtension(*Window->PrSup().Jos(), TTipProfilSupLatura::Profil, 30);
    // The point only has to lie within 10 of the corner at 0,0; the arch is then set on the side
    // that this selects, the top one.
    ASSERT_TRUE(SelecteazaPunctApropiat(*Window, {5, 5}, 10));
    SetBoltaLaturaSelectata(*Window, BoltaCompletaLaturaSelectataDinRaza(*Window, 1000));
    EXPECT_NEAR(Window->TotalHeight(), 200 + 1500 + 30, 0.01); // 1000 − √(1000² − 600²)
    EXPECT_NEAR(Lumina_Height(Opening(1)), 1700 - 2 * 70, 0.01);
    // The arch rises 200 above the ends of the top side, so these move down to 200 and the top of
    // the window stays at 0.
    EXPECT_THAT(LeftTop(*Window, 0), IsAt(0, 200));

    Make(Shaped);
    // Finds the corner at 1200,1500, which is 10 away. Moving it to 1600 widens only the bottom,
    // so the area is that of a trapezium: (1200 + 1600) / 2 × 1500.
    ASSERT_TRUE(SelecteazaPunctApropiat(*Window, {1200, 1490}, 20));
    SetXPunctLaturaSelectata(*Window, 1600);
    EXPECT_EQ(Window->TotalWidth(), 1600);
    EXPECT_NEAR(SuprafataTamplarieMP(*Window), 1.4 * 1.5, 1e-6);
}

// Sides count from 0 at the top and go clockwise, so 2 is the bottom one that was just made a
// threshold. The refusal leaves the arch at 0 and is reported once.
TEST_F(WindowBuilder, AThresholdStaysStraight) {
    Window->FormaNereg()->LaturaJos()->FProfil.TipProfil = "Prag";
    SetBoltaLatura(*Window, 2, 100);
    EXPECT_EQ(BoltaLatura(*Window, 2), 0);
    EXPECT_THAT(Engine.Log(), testing::ElementsAre("Pragul nu poate fi curbat!"));
}

TEST_F(WindowBuilder, EachLipCountsOnceAsAnAdditionalProfile) {
    Window->FormaNereg()->LaturaSt()->FProfil.C_Buza = 25;
    // Cleared first, so that the last check can tell whether replacing the lip marks the window as
    // changed, which it must not.
    Window->FswModificat = Window->FswReConsum = false;
    AdaugaAdausTocInLocDeBuzaToc(*Window);
    // The second call must find nothing left to do; otherwise the side would get two bars of 25.
    AdaugaAdausTocInLocDeBuzaToc(*Window);
    EXPECT_EQ(Window->PrSup().NrTotalProfile(), 1);
    EXPECT_EQ(Window->PrSup().St()->GetProfile(1)->FProfil.C_Total, 25);
    EXPECT_FALSE(Window->FswModificat || Window->FswReConsum);
}

// Only the left and top lists are filled, so the conversion has to cope with empty ones at the
// right and bottom. It must move the bars over, not copy them: the old list ends empty, and a
// second conversion finds nothing on that side.
TEST_F(WindowBuilder, OldAdditionalProfilesAreConvertedAlsoWhenOnlySomeSidesHaveThem) {
    for (const bool inwards : {false, true}) {
        Make(Shaped);
        TProfileSup4Laturi& old = *Window->FProfileSupOLD;
        old.FSt.FProfile = {{BarOfType("AdausToc", 30, 0), true, false}};
        old.FSus.FProfile = {{BarOfType("AdausToc", 50, 0), true, false}};
        old.FImbSusSt = ips1Complet; // the left one runs through
        old.FSpreInt = inwards;
        ConvertesteProfileSupOLD(*Window);

        ASSERT_EQ(Window->PrSup().NrTotalProfile(), 2);
        EXPECT_EQ(Window->PrSup().Imb(TCorner::SusSt), ips1Complet);
        EXPECT_EQ(Window->PrSup().SpreInterior(), inwards);
        // Inward bars lie within the 1200 and leave the width alone; outward ones add the 30 of
        // the left bar.
        EXPECT_NEAR(Window->TotalWidth(), inwards ? 1200 : 1230, 0.01);
        EXPECT_EQ(old.FSt.Count(), 0);
    }
}

TEST_F(WindowBuilder, ProfilesThatStandForDeletedAccessoriesGo) {
    TProfileSupLatura& top = *Window->PrSup().Sus();
    AddExtension(top, TTipProfilSupLatura::Acc, 100);
    AddExtension(top, TTipProfilSupLatura::Acc, 200);
    TAccesoriu shutter;
    // Only the third bar is named by an accessory. The bars of 100 and 200 have none and go, and
    // the remaining one becomes number 1, as profiles on a side are counted from 1.
    shutter.IDUnicProfilAdausToc =
        AddExtension(top, TTipProfilSupLatura::Acc, 300).FProfil.IDUnicProfil;
    Window->Accesorii().AddSimple(shutter);
    StergePrSupCaAccDacaAccNuMaiExista(*Window);
    ASSERT_EQ(top.Count(), 1);
    EXPECT_EQ(top.GetProfile(1)->FProfil.C_Total, 300);
}

// Stands in for the adder that the engine asks for when a glass needs an accessory. It writes
// straight into the window's list, so a test sees the result at once.
class TListAdder : public IAccessoryAdder {
public:
    explicit TListAdder(TAccesorii& list) : FList(list) {}

    TDataSet& Catalogue() override { return *FList.FOVEng.TabConsDeb().cdsAccesorii; }
    QString AddForGlass(const TOchi& opening, double cantitate) override {
        TAccesoriu accessory;
        // Read from the row on which the catalogue stands, so the caller must have found the
        // accessory there before it calls this.
        accessory.CodOrig = Catalogue().FieldByName("Cod_Mag").AsString();
        accessory.NrOchi1 = opening.FNrOchi;
        accessory.Cantitate = cantitate;
        // Made from the opening's number, so two openings get different links. The same link goes
        // back to the caller, and it is what ties the glass to its accessory.
        accessory.IDAccLegatDeTermopan = "link" + QString::number(opening.FNrOchi);
        FList.AddSimple(accessory);
        return accessory.IDAccLegatDeTermopan;
    }
    // Nothing is left to do here, since each accessory was already put in the list when it was
    // added.
    void Apply() override {}

private:
    // Not owned: the list must outlive the adder.
    TAccesorii& FList;
};

TEST_F(WindowBuilder, AGlassKeepsItsAccessoryForAsLongAsItIsThere) {
    Engine.AddRows("Accesorii.cds", "Cod_Mag: BLIND\nDenumire: Blind in the glass");
    Engine.VarDefO().GetAccessoryAdder = [](TAccesorii& list) {
        return std::make_unique<TListAdder>(list);
    };
    // Set before the division, so that both new openings take over the glass together with its
    // accessory code.
    Opening(1).FTermopan.CodAcc = "BLIND";
    Divide(Opening(1), imVERTICAL, 600);
    AjusteazaDupaCreareaCompleta(*Window);
    SetNrBucati(*Window, 3);
    // Refers to the window's own list, so the later checks see what the second adjustment removes.
    const std::vector<TAccesoriu>& accessories = Window->Accesorii().FAccesorii;
    ASSERT_EQ(accessories.size(), 2u);
    EXPECT_EQ(accessories[0].Cantitate, 3);

    // Without the code the link has lost its reason, and the next adjustment must drop that
    // accessory alone; the one of opening 3 stays.
    Opening(2).FTermopan.CodAcc.clear();
    AjusteazaDupaCreareaCompleta(*Window);
    ASSERT_EQ(accessories.size(), 1u);
    EXPECT_EQ(accessories[0].NrOchi1, 3);
}

TEST_F(WindowBuilder, HardwareThatWaitsIsFittedWhenTheWindowIsComplete) {
    Engine.VarDefO().swIntroduceRamaFaraSetFero = true;
    PutSash(Opening(1),
            {.TipDeschidere = mdOBD, .Feronerie = {"OBD", "Fereastra", "Zavora", "Standard"}});
    // While the window is still being changed, the adjustment must leave the sash without a set;
    // the same call fits it once the flag is off.
    Window->InCursDeModificare = true;
    AjusteazaDupaCreareaCompleta(*Window);
    EXPECT_FALSE(Opening(1).FcdsSetFer);

    Window->InCursDeModificare = false;
    Window->FCuloareFeronerieImplicita = "White";
    AjusteazaDupaCreareaCompleta(*Window);
    EXPECT_NE(DenumireManer(*Window), "");
    EXPECT_EQ(Fero_Desc(*Window, false), "OBD");
    SetCuloareFeronerieImplicita_IntrodSetSef(*Window, "Brown");
    EXPECT_EQ(CuloareFeronerieImplicitaSauExistenta(*Window), "Brown");

    // With this choice the new colour cannot be applied, and the colour kept on the window must
    // stay the one that the fitted hardware has.
    Opening(1).FFeronerie[3] = "None";
    SetCuloareFeronerieImplicita_IntrodSetSef(*Window, "White");
    EXPECT_EQ(Window->FCuloareFeronerieImplicita, "Brown");
    // Forces the set to be made again from the same choice, which now fails with an exception
    // instead of passing silently.
    Opening(1).FRama->FSetFeroTrebuieRefacut = true;
    EXPECT_THAT(
        [&] { AjusteazaDupaCreareaCompleta(*Window); },
        testing::ThrowsMessage<Exception>(testing::EndsWith(": Cerceveaua nu poate fi pusă")));
}

TEST_P(WindowInBothForms, CladdingReachesEveryBarThatIsCut) {
    Divide(Opening(1), imVERTICAL, 600);
    const TRama& sash = *PutSash(Opening(2));
    TCuloare cladding;
    cladding.Culoare = "Grey";
    SchimbaCuloarePlacare(*Window, cladding);
    Set_CuloarePlcObs(*Window, "matt", "Grey");
    // No bar is clad in red, so this must change nothing. Applying the same grey again must not
    // wipe out the "matt" either.
    Set_CuloarePlcObs(*Window, "gloss", "Red");
    SchimbaCuloarePlacare(*Window, cladding);
    for (const TProfil& bar :
         {Window->ProfilToc(), sash.ProfilJos(), Window->Bandouri()[0].Profil()})
        EXPECT_EQ(bar.CulPlcExt.Culoare + bar.CuloarePlcObs, "Greymatt");
    // Openings keep copies of the bars around them, and shaped ones may have a further inner
    // outline with its own; a colour set only on the originals would leave these behind.
    for (const TOchi* opening : Window->FOchiuri) {
        std::vector<const TProfil*> copies = opening->ProfileLaturi();
        if (opening->FFormaNC_Int) {
            for (const TLatura* side : opening->FFormaNC_Int->Laturi())
                copies.push_back(&side->FProfil);
        }
        for (const TProfil* bar : copies)
            EXPECT_EQ(bar->CulPlcExt.Culoare, "Grey");
    }
}

TEST_F(WindowBuilder, TheDrainageIsOneOfTheSeries) {
    SeteazaScurgere(*Window, "?", "Hidden");
    SeteazaScurgere(*Window, "?", "Sideways");
    // The code comes from the series and not from the "?" that was passed. A name that the series
    // does not have leaves the earlier choice in place.
    EXPECT_EQ(Window->FCodTipScurgere + Window->FTipScurgere, "HHidden");
}

TEST_P(WindowInBothForms, GlazingBarsAreAlignedAcrossOpenings) {
    Divide(Opening(1), imVERTICAL, 600);
    PutSash(At(900, 700));
    for (const TPointD bar : {TPointD{300, 500}, {900, 800}})
        ASSERT_TRUE(AddSprosuri(At(bar.X, bar.Y), {}).AddSpros(bar.Y, true));
    ASSERT_TRUE(SelecteazaSprosuriPtAliniere(*Window, {300, 500}));
    // A bar that is already selected is not taken a second time.
    EXPECT_FALSE(SelecteazaSprosuriPtAliniere(*Window, {300, 500}));
    ASSERT_TRUE(SelecteazaSprosuriPtAliniere(*Window, {900, 800}));
    AliniazaSprosuri(*Window);

    // Copied after the alignment, so the checks also show that bars and their outlines survive
    // copying.
    Window = CopiazaFereastraUsa(*Window);
    const TSprosuri& moved = *At(300, 500).FSprosuri;
    // The left bar has moved from 500 to the level of the right one, 800. Its measure starts at
    // the light, 70 below the top; the light ends 40 before the mullion's axis.
    EXPECT_NEAR(moved.FItem.at(0).CotaT, 800 - 70, 0.01);
    EXPECT_NEAR(moved.FormaC_Total()->Right(), 600 - 40, 0.01);
}

TEST_F(WindowBuilder, ACopyHasItsOwnPartsAndKeepsCodesOnlyWhenAsked) {
    PutSash(Opening(1))->FAreFaltSubStulp = true;
    Opening(1).FcdsSetFer = CreazaCdsSetFer();
    // One empty record is enough to show that the copy has a set with the same contents.
    Opening(1).FcdsSetFer->Append();
    Opening(1).FcdsSetFer->Post();
    AddExtension(*Window->PrSup().St(), TTipProfilSupLatura::Profil, 30).FProfil.CodUnicElement = 5;
    Window->FCodUnicElement = 6;
    Window->Accesorii().AddSimple({});
    Window->Accesorii().SeteazaCodUnicElement(0, 7);

    for (const bool keeps : {false, true}) {
        const auto copy = CopiazaFereastraUsa(*Window, {.PastreazaCoduriUnice = keeps});
        EXPECT_EQ(copy->PrSup().St()->GetProfile(1)->FProfil.CodUnicElement, keeps ? 5 : 0);
        EXPECT_EQ(copy->FCodUnicElement, keeps ? 6 : 0);
        EXPECT_EQ(copy->Accesorii().PAccesoriu(0)->CodUnicElement, keeps ? 7 : 0);
        EXPECT_NEAR(copy->TotalWidth(), 1230, 0.01);
        // The last number given to a profile is carried over whether or not the codes are kept.
        EXPECT_EQ(copy->FUltimulIDUnicProfil, Window->FUltimulIDUnicProfil);
        EXPECT_EQ(copy->FOchiuri[0]->FcdsSetFer->RecordCount(), 1);
        const TRama& sash = *copy->FRame.at(1);
        EXPECT_TRUE(sash.FAreFaltSubStulp);
        // The hinge side is a pointer into the outline, so in the copy it must point to the copy's
        // own right side and not to that of the source.
        EXPECT_EQ(sash.FormaNereg()->FLaturaBalamaleCcv, sash.FormaNereg()->LaturaDr());
    }
}

TEST_F(WindowBuilder, ACopyOfAPanelHasItsWindowsCouplingsAndAccessories) {
    TComandaCFU order(Engine);
    TPanou& panel = *order.PanouDupaPozitie(AdaugaPanou(order, TNewPanel{}));
    TAccesoriu screen;
    screen.NrOchi1 = 1;
    Window->Accesorii().AddSimple(screen);
    // The panel takes the window over and `Window` is empty until the next `Make`, so this
    // reference is the way to reach it from here on.
    const TFereastraUsa& first =
        *panel.FereastraUsaDupaPozitie(AdaugaFereastraUsa(panel, std::move(Window)));
    Make(Shaped);
    AdaugaFereastraUsa(panel, std::move(Window));
    AdaugaProfilLegatura(panel, 1500, ppVERTICAL, BarOfType("Imbinare", 20, 0));
    // The second window starts after the first and the coupling: 1200 + 20 = 1220, which makes
    // 1220 + 1200 = 2420 in total.
    SetLeft(*panel.FereastraUsa(1), 0, 1220);
    order.SetswReConsum(false);

    std::unique_ptr<TPanou> copy = CopiazaPanou(panel, false);
    // Copying only reads, so the order must not be marked for a new calculation.
    EXPECT_FALSE(order.swReConsum());
    const TPanou& added = *order.PanouDupaPozitie(AdaugaPanou(order, std::move(copy)));
    EXPECT_EQ(added.TotalWidth(), 2420);
    EXPECT_EQ(added.ProfileLegatura()[0]->FLeft, 1200);
    EXPECT_EQ(PAccesoriiLegate(*added.FereastraUsa(0)).size(), 1u);
    EXPECT_EQ(PAccesoriiLegate(*added.FereastraUsa(1)).size(), 0u);

    // Once the window is in an order, its accessories are kept there. A copy gets them only when
    // it is asked to fetch them.
    EXPECT_EQ(CopiazaFereastraUsa(first)->Accesorii().Count(), 0);
    EXPECT_EQ(CopiazaFereastraUsa(first, {.AdaugaAccesoriiDinComanda = true})->Accesorii().Count(),
              1);
}

} // namespace
