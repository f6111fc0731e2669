/*
 * Fills hardware sets for sashes of known size and compares the articles, their places and the
 * messages with values worked out by hand. The helpers build a window with one sash, list the used
 * codes as one text and read columns of a row, while AddSet adds a tilt-and-turn set for tests
 * that need special rows. Settings, rules and catalogue rows have to be changed before the filling
 * that is meant to see them. Several tests refill twice, because a refill starts from the set that
 * the last one left, and a result that drifts shows only then.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-choice/set_edits.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/hardware-sets/table_walks.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/tests/opening_fixture.h"
#include "engine/testing/neutral_rules.h"

using testing::HasSubstr;

namespace {

class SashHardware : public TOpeningTest {
protected:
    /// A window that is all one sash with this rebate.
    TRama* Sash(double width, double height, const QString& set = "Standard", bool shaped = true) {
        // The rebate begins 62 inside the window on both sides, hence 124: a sash of 960 needs a
        // window of 1084, and its rebate runs from 62 to 1022.
        return Hang(Make(width + 124, height + 124, shaped), mdOBS, set);
    }

    /// The codes that are used, in alphabetical order; "2*" before one that is there twice.
    static QString Articles(const TOchi& opening) {
        // Quantities are summed by code, so two rows of one each and one row of two both read as
        // "2*". The map also gives the alphabetical order.
        std::map<QString, double> quantities;
        ForEachSetRow(opening.FcdsSetFer.get(), [&](const TCurrentRow& row) {
            quantities[row.Text("Cod")] += row.Real("Cantitate");
        });
        QStringList used;
        // Rows may stay in the set with a quantity of 0; they are not in use and are left out.
        for (const auto& [code, quantity] : quantities)
            if (quantity > 0)
                used += (quantity == 1 ? "" : QString::number(quantity) + "*") + code;
        return used.join(' ');
    }
    QString Articles() const { return Articles(Root()); }

    TDataSet& RowOf(const QString& code) const {
        // A missing code fails the test but doesn't stop it. What is returned is the set itself,
        // standing on the row, so the next search or walk moves it away.
        EXPECT_TRUE(Root().FcdsSetFer->Locate("Cod", code)) << code.toStdString();
        return *Root().FcdsSetFer;
    }

    QString Of(const QString& code, const QString& columns) const {
        QStringList values;
        for (const QString& column : columns.split(' ')) {
            const TField& field = RowOf(code).FieldByName(column);
            values += IsTextKind(field.Kind()) ? field.AsString()
                                               : QString::number(field.AsFloat(), 'g', 6);
        }
        return values.join(' ');
    }

    /// A tilt-and-turn set "Own" of these rows.
    void AddSet(const QString& rows) {
        Engine.AddRows("B70Feronerie.cds",
                       "Deschidere: OBX\nFU: Fereastra\nMarca: Zavora\nSetF: Own\nCant: 1\n" +
                           rows);
        // The window goes, so a test has to build a new one after adding its set.
        Window.reset();
    }

    // What "Standard" gives for a rebate of 960 by 1360, in the order in which Articles() lists
    // it.
    const QString standardSet = "ZB.080 ZB.TOP ZC.130 ZG.1600 ZH.W ZK.T ZM.400 ZP.W ZS.1400";
};

} // namespace

TEST_F(SashHardware, ASashOf1000By1400WorkedByHand) {
    // A shaped window and a plain one must come to the same numbers.
    for (const bool shaped : {false, true}) {
        SCOPED_TRACE(shaped);
        const TRama& sash =
            *Sash(960, 1360, "Standard", shaped); // its rebate: (62, 62) to (1022, 1422)
        EXPECT_EQ(Articles(), standardSet);
        EXPECT_EQ(Of("ZC.130", "PozProfilRO PozProfil2RO BlocList"), "Dr Sus ZK.S,1,942,62;");
        // The gear stands on the bottom corner and is cut below the corner drive.
        EXPECT_EQ(Of("ZG.1600", "PunctX PunctY LungTaiere1 BlocList"),
                  "1022 1422 1230 ZK.S,4,1022,1122;ZK.S,4,1022,422;");
        // Cut in the same way along the width: 960 - 130 = 830.
        EXPECT_EQ(Of("ZS.1400", "PunctX LungTaiere1 BlocList"), "62 830 ZK.S,1,622,62;");
        // The middle of the rebate's height is at 62 + 680 = 742, and the article begins 200 above
        // it.
        EXPECT_EQ(Of("ZM.400", "PozProfilRO PunctY BlocList"), "St 542 ZK.S,3,62,742;");
        EXPECT_EQ(CantitateTipArtFeroInSet(Root(), "Blocator", ppDr), 3);
        EXPECT_EQ(CantitateTipArtFeroInSet(Root(), "Blocator", ppNu), 6);

        // The handle is 600 above the rebate's bottom at 1422, so at 822 in the drawing. From the
        // bottom of the window, at 1484, that makes 662, and cmMargineCcv counts 20 more than the
        // rebate does.
        EXPECT_THAT(sash.FPCotaManerDinDesen, IsAt(912, 822));
        EXPECT_EQ(InaltimeManer(sash, cmFaltCcv), 600);
        EXPECT_EQ(InaltimeManer(sash, cmMargineCcv), 620);
        EXPECT_EQ(InaltimeManer(sash, cmDeJos), 662);
        EXPECT_EQ(CotaManerDeSusSt(sash), 822);
        EXPECT_EQ(CoduriManereCcvActiva(sash), "ZH.W");
        EXPECT_TRUE(Root().FFerAreManer && AreCremonSiManer(sash));

        // A refill without any change has to give back the same rows with the same values, so the
        // saved sets are compared byte by byte.
        const QByteArray before = Root().FcdsSetFer->SaveToBytes(TPacketFormat::Xml);
        EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
        EXPECT_EQ(Root().FcdsSetFer->SaveToBytes(TPacketFormat::Xml), before);
    }
    EXPECT_EQ(Messages(), "");
}

TEST_F(SashHardware, AUsersChangesSurviveARefill) {
    Sash(960, 1360, "Standard", false);
    ChangeCurrentRow(RowOf("ZK.T"), {{"Cantitate", 3}});
    RowOf("ZP.W").Delete();
    EXPECT_EQ(SchimbaArticolFeronerie(Root(), "ZH.W", "ZH.K", true), 1);
    // The quantity and the deleted row were changed directly in the data set, so the flag that
    // tells the refill to keep such changes is set by hand.
    Root().SetAuFostSchimbariManualeInCdsSetFer(true);
    // The second round starts from a set that was itself refilled, and the changes must not be
    // lost or applied twice.
    for (int refill = 0; refill < 2; ++refill) {
        EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
        EXPECT_EQ(Articles(), "ZB.080 ZB.TOP ZC.130 ZG.1600 ZH.K 3*ZK.T ZM.400 ZS.1400");
    }
    EXPECT_EQ(Messages(), "");

    // The same articles, but the gear is no longer cut.
    SetHeight(*Window, 1600 + 124);
    EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
    EXPECT_TRUE(RowOf("ZG.1600").FieldByName("LungTaiere1").IsNull());

    // With another gear only the handle is kept.
    SetHeight(*Window, 1800);
    // A window of 1800 has a rebate of 1676, which takes ZG.2000. ZK.T is back to one and the
    // deleted ZP.W is there again, and the user is told of the loss.
    EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
    EXPECT_EQ(Articles(), "ZB.080 ZB.TOP ZC.130 ZG.2000 ZH.K ZK.T ZM.400 ZP.W ZS.1400");
    EXPECT_THAT(Messages().toStdString(),
                HasSubstr("Modificările manuale la setul de feronerie s-au pierdut"));
}

TEST_F(SashHardware, SwappingBackUsesTheOldRowAgain) {
    Sash(960, 1360);
    const int rows = Root().FcdsSetFer->RecordCount();
    SchimbaArticolFeronerie(Root(), "ZH.W", "ZH.K", false);
    EXPECT_TRUE(SetFerEsteSchimbat(Root()));
    SchimbaArticolFeronerie(Root(), "ZH.K", "ZH.W", false);
    // After both swaps there is no additional row left over, and the set no longer counts as
    // changed.
    EXPECT_EQ(Root().FcdsSetFer->RecordCount(), rows);
    EXPECT_FALSE(SetFerEsteSchimbat(Root()));

    EXPECT_EQ(SchimbaArticolFeronerie(Root(), "ZH.W", "unknown", true), 0);
    EXPECT_EQ(SchimbaArticolFeronerie(Root(), "ZB.080", "ZB.130", true), 0);
    // The brown handle's twin in the sash's colour is the one that is there.
    Engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag = 'ZH.B'",
                      {{"CoduriLaSchimbCuloare", "ZH.W"}});
    // With ZH.W named as its twin, asking for ZH.B leaves the white handle in place, and the
    // answer is 0 as for an unknown code.
    EXPECT_EQ(SchimbaArticolFeronerie(Root(), "ZH.W", "ZH.B", true), 0);
    EXPECT_EQ(Articles(), standardSet);
}

TEST_F(SashHardware, DoorHingesThatWereChosenKeepTheirPlacesInAnotherSet) {
    Hang(Make(1000, 2100), mdOS, "Multipoint", true, "Usa");
    // An answer of 0 doesn't mean here that nothing happened: the next line finds three ZJ.B and
    // no ZJ.W.
    EXPECT_EQ(SchimbaArticolFeronerie(Root(), "ZJ.W", "ZJ.B", false), 0);
    EXPECT_EQ(Articles(), "ZD.W 3*ZJ.B ZL.2400 ZY.4550");
    EXPECT_TRUE(AreBalamaleUsaPeLatura(Root(), ppSt) && AreButucPeLatura(Root(), ppDr));

    Engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag = 'ZJ.B'", {{"Culoare", ""}});
    Engine.ChangeRows("B70Feronerie.cds", "Cod_Mag = 'ZJ.B'", {{"Cod_Mag", "ZP.B"}});
    // The doubled ZY.4550 proves that the refill reads the changed catalogue, while the three ZJ.B
    // stay although the set no longer has a row with that code.
    Engine.ChangeRows("B70Feronerie.cds", "Cod_Mag = 'ZY.4550'", {{"Cant", 2}});
    EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
    EXPECT_EQ(Articles(), "ZD.W 3*ZJ.B ZL.2400 2*ZY.4550");
}

TEST_F(SashHardware, ALowerHandleTakesAShorterGearAndExtensions) {
    TRama& sash = *Sash(960, 1360);
    // Counted from cmMargineCcv, which is 20 more than from the rebate, so 420 asks for 400.
    SeteazaInaltimeManerInSet(sash, 420, cmMargineCcv);
    for (int refill = 0; refill < 2; ++refill) {
        EXPECT_EQ(InaltimeManerDinSet(sash), 400);
        EXPECT_EQ(InaltimeManerCerutaDinSet(sash), 400);
        // At least 160 are missing above a gear for 801 to 1200, which keeps 1360 - 130 - 200.
        EXPECT_EQ(Articles(), "ZB.080 ZB.TOP ZC.130 ZE.0200 ZG.1200 ZH.W ZK.T ZM.400 ZP.W ZS.1400");
        // The extension begins where the corner drive ends, at 62 + 130 = 192.
        EXPECT_EQ(Of("ZE.0200", "PunctY") + " " + Of("ZG.1200", "LungTaiere1"), "192 1030");
        // No height is passed here, yet the next round expects 400 again, so the height once asked
        // for has to outlast a refill.
        ReintroduceSeturiFeronerie(Root());
    }
}

TEST_F(SashHardware, AHandleThatNobodyPlacedStaysHalfWayUp) {
    struct : TNeutralRules {
        bool PrelucreazaLegaturiPlusIF(const QString& links,
                                       const TConditionContext& context) override {
            // "+Right" holds just for the right side; any other condition text counts as
            // fulfilled.
            return !links.contains("+Right") || context.Values->PrPosition == int(ppDr);
        }
    } rules;
    Engine.Rules.Set(&rules);
    // For up to 1300, and then with extensions on both sides of the handle.
    AddSet(
        "| Cod_Mag | Culoare | MaxX | MinY | MaxY | Functii | PrelungiriCremon | MaxPrelungire |\n"
        "| XY | | 2000 | | 2500 | | | |\n| ZH.W | White | | | | | | |\n"
        "| ZT.0800 | | 2000 | 800 | 1300 | +Right() | ZE.0200 | 400 |\n");
    const TRama& sash = *Sash(960, 1360, "Own", false);
    // A change by the user that has to come through both the refill and the choice of extensions.
    ChangeCurrentRow(RowOf("ZH.W"), {{"Cantitate", 2}});
    Root().SetAuFostSchimbariManualeInCdsSetFer(true);
    EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
    EXPECT_EQ(Articles(), "2*ZE.0200 2*ZH.W ZT.0800");
    // Half of 1360. Nobody asked for this height, so at a rebate of 1600 the handle moves on to
    // 800 instead of staying at 680, and the requested height remains 0.
    EXPECT_EQ(InaltimeManerDinSet(sash), 680);
    SetHeight(*Window, 1600 + 124);
    EXPECT_TRUE(ReintroduceSeturiFeronerie(Root()));
    EXPECT_EQ(InaltimeManerDinSet(sash), 800);
    EXPECT_EQ(InaltimeManerCerutaDinSet(sash), 0);
}

TEST_F(SashHardware, AGearWithoutAHeightHasItsHandleInTheMiddle) {
    for (const bool shaped : {true, false}) {
        const TRama& sash = *Hang(Make(884, 724, shaped), mdBJOS);
        EXPECT_EQ(sash.FPozLaturaManer, ppSus);
        // The handle is on the top side, so its height is measured along the width: 884 - 124 =
        // 760, half of which is 380, and in the drawing that is 62 + 380 = 442.
        EXPECT_EQ(InaltimeManer(sash, cmFaltCcv), 380);
        EXPECT_THAT(sash.FPCotaManerDinDesen, IsAt(442, 172));
        EXPECT_EQ(CoteManerDeJos(*Window), "662"); // its rebate begins 62 below the window's top
    }
}

TEST_F(SashHardware, TheLightestClassThatCarriesTheGlassIsTaken) {
    const auto withGlass = [&](int kgPerSqm) { // of 1.113 m²
        // Sash() has already filled the set before the weight is given, so it is filled once more
        // afterwards. The first 13 characters are the two codes that depend on the weight class;
        // after a refusal both the opening's set and its articles must be empty.
        Sash(960, 1360)->Ochi()->FTermopan.Gramaj = kgPerSqm * 1000;
        return IntroduceSetFeronerie(Root()) ? Articles().left(13)
                                             : "refused " + Root().OpeningSet() + Articles();
    };
    // 71 kg on 1.113 m² make 79.0 kg, which the class for 80 still carries, and 72 make 80.1,
    // which needs the one for 130. Glass without a weight gets the lightest class and a message.
    // At 120 the 133.6 kg are too much for both.
    EXPECT_EQ(withGlass(71), "ZB.080 ZB.TOP");
    EXPECT_EQ(withGlass(72), "ZB.130 ZB.TOP");
    EXPECT_EQ(withGlass(0), "ZB.080 ZB.TOP");
    EXPECT_THAT(Root().FMesajeIntroducereSetFeronerie.toStdString(), HasSubstr("nu are greutate"));
    EXPECT_EQ(withGlass(120), "refused ");
    EXPECT_THAT(Root().FMesajeIntroducereSetFeronerie.toStdString(),
                HasSubstr("toate au fost excluse"));
    // With this setting the 133.6 kg are no longer refused: the class for 130 is taken and its
    // limit is told.
    Engine.SetariOV().SetariDiverse_cbxFortareDiagramaGreutate = true;
    EXPECT_EQ(withGlass(120), "ZB.130 ZB.TOP");
    EXPECT_THAT(Root().FMesajeIntroducereSetFeronerie.toStdString(), HasSubstr("(130 Kg)"));
}

TEST_F(SashHardware, ASashThatLosesItsDivisionTakesTheHingesForItsOwnGlass) {
    TOchi& inside = *Sash(960, 1360)->Ochi(); // 1.113 m² of glass
    // Over the whole area this glass weighs 1.113 * 75 = 83.5 kg, more than the 80 of ZB.080.
    SchimbaTermopan(inside, Glass("Heavy", 75));
    // The second round works on the window that the first has left, so the opening has to be fully
    // restored in between.
    for (const bool grouped : {false, true}) {
        TImpartLat transom = Line({0, 700}, {1, 700});
        transom.IDGrupa = grouped ? GenereazaIDGrupaBandou(*Window) : 0;
        ASSERT_TRUE(Divide(grouped ? Root() : inside, {transom}, grouped));
        // With one of the two parts at 10 kg per m² the sash is well below 80 kg, and the lighter
        // hinges are enough.
        SchimbaTermopan(*inside.Ochiuri()[1], Glass("Light", 10));
        EXPECT_EQ(Articles().left(6), "ZB.080");

        // A grouped transom also divides the root, so it is taken away there before the opening
        // inside the sash is emptied.
        if (grouped)
            StergeBandouGrupatLaOchiNr(*Window, Root().FNrOchi, {transom});
        // Emptying acts on the selected opening, so the selection has to come first.
        SelecteazaOchi(*Window, inside.FNrOchi);
        GolesteOchiulSelectat(*Window);
        AjusteazaDupaCreareaCompleta(*Window);
        // The undivided opening has the heavy glass over its full area again, and the hinges must
        // have followed to ZB.130.
        EXPECT_EQ(inside.DenTermopan() + ' ' + Articles().left(6), "Heavy ZB.130") << grouped;
    }
}

TEST_F(SashHardware, ASashTooHeavyForEveryGearIsRefused) {
    AddSet("| Cod_Mag | Culoare | MaxX | MaxY | GreutateMax |\n| XY | | 2000 | 2000 | |\n"
           "| ZG.1600 | | | | 80 |\n| ZH.W | White | | | |\n");
    for (const int kgPerSqm : {71, 72}) { // of 1.113 m²
        Sash(960, 1360, "Own")->Ochi()->FTermopan.Gramaj = kgPerSqm * 1000;
        // The one gear of this set carries 80 kg: 79.0 pass and 80.1 don't. The refusal then takes
        // the whole set away, the handle included, though that has no limit of its own.
        EXPECT_EQ(ReintroduceSeturiFeronerie(Root()), kgPerSqm == 71);
        EXPECT_EQ(Articles(), kgPerSqm == 71 ? "ZG.1600 ZH.W" : "");
    }
    EXPECT_THAT(Root().FMesajeIntroducereSetFeronerie.toStdString(),
                HasSubstr("toate au fost excluse"));
}

TEST_F(SashHardware, ARefusedFixedSashIsNotTriedAgain) {
    Engine.AddRows("ArticoleFeronerie.cds", "Cod_Mag: CLIP\nCerceveleAcceptate: OTHER");
    // The set is in range for the sash, but its article accepts just the frame "OTHER", and the
    // setting below turns off the forcing of such a case.
    Engine.AddRows("B70Feronerie.cds", "Deschidere: CF\nFU: Fereastra\nMarca: Zavora\nSetF: Own\n"
                                       "Cant: 1\n| Cod_Mag | MaxX | MaxY |\n| XY | 2000 | 2000 |\n"
                                       "| CLIP | | |\n");
    Engine.SetariOV().SetariDiverse_cbxForteazaCcvSauTocAcceptat = false;
    Sash(960, 1360);
    for (const bool isUpdate : {false, true}) {
        // Given anew in both rounds, because a refusal empties the opening's set.
        Root().FFeronerie = {"CF", "Fereastra", "Zavora", "Own"};
        Engine.VarDefO().swSeActualizeazaFerUsa = isUpdate;
        // While swSeActualizeazaFerUsa is on, the answer is true even though the sash ends without
        // a set and without articles, so true alone doesn't prove that it has hardware.
        EXPECT_EQ(IntroduceSetFeronerieCuReincercareCotaManer(Root()), isUpdate);
        EXPECT_EQ(Root().OpeningSet() + Articles(), "");
    }
}

TEST_F(SashHardware, AWeightDiagramDecidesBySize) {
    Engine.AddRows("ArticoleFeronerie.cds",
                   "Cod_Mag: LIGHT\nDiagramaGreutate:\n"
                   "    | KgPerMP | X0 | Y0 | X1   | Y1   | X2 | Y2   |\n"
                   "    | 10      | 0  | 0  | 3000 | 0    | 0  | 3000 |\n"
                   "    | 30      | 0  | 0  | 2000 | 2000 | 0  | 2000 |\n");
    AddSet("| Cod_Mag | MaxX | MaxY | GreutateMax | VerifDiagGreutate |\n| XY | 2000 | 2000 | | "
           "|\n| ZH.W | | | | |\n"
           "| ZB.130 | | | 130 | |\n| ZB.TOP | | | 80 | |\n| LIGHT | | | 80 | X |\n");
    Engine.ChangeRows("B70Feronerie.cds", "SetF = 'Own' AND Cod_Mag = 'ZH.W'",
                      {{"Culoare", "White"}});
    // The area for 30 kg per m² covers points whose Y is at least their X, so 600 by 1000 lies in
    // it. Turned round, 1000 by 600 is only in the area for 10, and LIGHT gives way to ZB.130;
    // ZB.TOP, with the same limit of 80, goes with it.
    Sash(600, 1000, "Own");
    EXPECT_EQ(Articles(), "LIGHT ZB.TOP ZH.W");
    Sash(1000, 600, "Own");
    EXPECT_EQ(Articles(), "ZB.130 ZH.W");
}

TEST_F(SashHardware, ASashOutsideTheRangeIsForcedIntoItOrRefused) {
    // The limit itself is still inside, so nothing is told.
    EXPECT_TRUE(Sash(1400, 1360));
    EXPECT_EQ(Messages(), "");
    EXPECT_TRUE(Sash(1401, 1360));
    EXPECT_EQ(Articles(), standardSet);
    EXPECT_THAT(Messages().toStdString(), HasSubstr("(diferență 2mm).\r\nFalț nou = 1399x1360"));
    Engine.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie = false;
    // The log still holds the message about the forced sash, so the test counts what is added: a
    // refusal is told once.
    const qsizetype told = Engine.Log().size();
    EXPECT_FALSE(Sash(1401, 1360));
    EXPECT_EQ(Engine.Log().size(), told + 1);
}

TEST_F(SashHardware, AHandlesSideThatNoGearFitsIsReported) {
    // This set has a range and a handle but no gear at all.
    AddSet("| Cod_Mag | Culoare | MaxX | MaxY |\n| XY | | 2000 | 2500 |\n| ZH.W | White | | |\n");
    const struct {
        TModDeschidere Mode;
        const char* Set;
        bool HasGear, IsReported;
    } cases[] = {{mdOBD, "Standard", false, true}, // its handle is on the left
                 {mdOBS, "Standard", true, false},
                 {mdOBD, "Own", false, false}};
    for (const auto& [mode, set, hasGear, isReported] : cases) {
        // The slope leaves 400 on the left and 1200 on the right, before the rebate is taken off.
        // With the handle on the left no gear of "Standard" fits, although the sash as a whole is
        // in range.
        const TRama* sash =
            Hang(Make({{{0, 800}}, {{1000, 0}}, {{1000, 1200}}, {{0, 1200}}}), mode, set);
        ASSERT_TRUE(sash);
        // In the third case the gear is missing as well, but the set has none to offer, so the
        // size isn't to blame and nothing is reported.
        EXPECT_EQ(LocateCremonSauBroasca(*sash) != nullptr, hasGear);
        EXPECT_EQ(Root().FMesajeIntroducereSetFeronerie.contains("este în afara domeniului!"),
                  isReported)
            << set;
    }
}

TEST_F(SashHardware, WhatTheCatalogueLacksIsNamed) {
    // The name contains a quote and words of a filter. It has to be taken as plain text: it then
    // matches no set, and the message repeats it as it is.
    EXPECT_FALSE(Sash(960, 1360, "x' OR SetF <> '"));
    EXPECT_THAT(Messages().toStdString(),
                HasSubstr("Nu există feroneria: 'OBS', 'Fereastra', 'Zavora', 'x' OR"));

    Make(1084, 1484);
    // The colours are tried in turn: the catalogue can't serve Gold here, so Brown is taken. With
    // Gold alone the sash is refused.
    Window->FCuloareFeronerieImplicita = "Gold, Brown";
    Hang(Root());
    EXPECT_EQ(CuloareFeronerieAleasa(Root()) + AlegeCuloareFeronerieDinSet(Root()), "BrownBrown");
    Window->FCuloareFeronerieImplicita = "Gold";
    EXPECT_FALSE(Hang(Root()));
    EXPECT_THAT(Messages().toStdString(), HasSubstr("de culoarea \"Gold\""));
}

TEST_F(SashHardware, RowsGoByHandParentsSidesAndConditions) {
    struct : TNeutralRules {
        bool PrelucreazaLegaturiPlusIF(const QString& links,
                                       const TConditionContext& context) override {
            if (links.contains("Broken"))
                throw Exception("broken rule");
            // Needs the gear's code as well as the length, although the row of ZG.1600 comes last
            // in the table below.
            return !links.contains("+Wide") || (context.Values->RabbeteLength > 900 &&
                                                context.Values->ActiveEspagCode == "ZG.1600");
        }
    } rules;
    Engine.Rules.Set(&rules);
    AddSet("| Cod_Mag | Culoare | StDr | ParentID | ChildParentsIDs | Functii | Latura | MaxX | "
           "MaxY |\n"
           "| XY      |       |   |   |      |         |     | 2000 | 2000 |\n"
           "| XY      |       |   |   |      |         | Sus | 1000 |      |\n"
           "| ZH.W    | White |   |   |      |         |     |      |      |\n"
           "| ZS.1400 |       |   | 7 |      | +Wide() |     |      |      |\n"
           "| ZB.TOP  |       |   |   | 9    |         |     |      |      |\n"
           "| ZK.T    |       |   | 9 | 5, 7 |         |     |      |      |\n"
           "| ZB.080  |       | S |   |      |         |     |      |      |\n"
           "| ZB.130  |       | D |   |      |         |     |      |      |\n"
           "| ZG.1600 |       |   |   |      |         |     |      |      |\n");
    // The range for the whole sash allows 2000, but the one for the top side ends at 1000, so 1001
    // is refused.
    EXPECT_FALSE(Sash(1001, 1360, "Own"));
    Sash(900, 1360, "Own");
    // At 900 the condition of ZS.1400 fails. ZK.T hangs on it through 7, and ZB.TOP on ZK.T
    // through 9, so all three are missing. ZB.130 is out because it is meant for the other hand.
    EXPECT_EQ(Articles(), "ZB.080 ZG.1600 ZH.W");
    Sash(901, 1360, "Own");
    // One millimetre more brings ZS.1400 and with it the chain, even though ZB.TOP stands before
    // the row it depends on.
    EXPECT_EQ(Articles(), "ZB.080 ZB.TOP ZG.1600 ZH.W ZK.T ZS.1400");

    Engine.ChangeRows("B70Feronerie.cds", "SetF = 'Own' AND Cod_Mag = 'ZK.T'",
                      {{"Functii", "+Broken()"}});
    // An exception from a rule becomes the answer false and a message, and the sash keeps the set
    // that it had.
    EXPECT_FALSE(IntroduceSetFeronerie(Root()));
    EXPECT_EQ(Engine.Log().last(), "broken rule");
    EXPECT_EQ(Articles(), "ZB.080 ZB.TOP ZG.1600 ZH.W ZK.T ZS.1400");
}

TEST_F(SashHardware, HardwareThatDoesNotFitLeavesAllAsItWas) {
    TRama& sash = *Sash(960, 1360);
    SeteazaInaltimeManerInSet(sash, 400);
    ChangeCurrentRow(RowOf("ZK.T"), {{"Cantitate", 3}});
    const QString articles = Articles();
    const TFormaNereg& shape = *sash.FormaNereg();
    // A copy, to be compared once the change has been taken back.
    const TPointD tip = shape.FPuncte.Oscilant;

    // There is no such set, so the way to open, the sides of hinges and handle and the shape's
    // points must all be as before.
    SetFeronerie(Root(), {"BJOS", "Fereastra", "Zavora", "None"});
    EXPECT_EQ(Root().FModDeschidere, mdOBS);
    EXPECT_EQ(Articles(), articles);
    EXPECT_EQ(shape.FLaturaBalamaleCcv, shape.LaturaSt());
    EXPECT_EQ(shape.FLaturaManerCcv, shape.LaturaDr());
    EXPECT_EQ(Root().FFormaNereg->FLaturaBalamaleOchiCuCcv, Root().FFormaNereg->LaturaSt());
    EXPECT_EQ(shape.FPuncte.Oscilant, tip);

    SetFeronerie(Root(), {"OBD", "Fereastra", "Zavora", "Standard"});
    // Opened from the other side, the sash keeps the three ZK.T and the handle at 400, which is
    // now on the left at 1422 - 400 = 1022.
    EXPECT_EQ(Articles(), articles);
    EXPECT_THAT(sash.FPCotaManerDinDesen, IsAt(172, 1022));
    SetFeronerie(Root(), {"OS", "Fereastra", "Zavora", "Standard"});
    // A sash that just turns has no use for the tilting parts, so the changed ZK.T goes too.
    EXPECT_EQ(Articles(), "ZB.080 ZB.TURN ZG.1600 ZH.W ZP.W");
}

TEST_F(SashHardware, TheActiveLeafHoldsTheArticlesOfBoth) {
    // The passive leaf's gear stands beside the mullion.
    Engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag = 'ZF.1200'",
                      {{"TocuriAcceptate", Mullion.Cod}});
    for (const bool shaped : {false, true}) {
        Mullion.TipProfil = Mullion.TipProfilConsDeb = "Stulp";
        Divide(Make(1400, 1200, shaped), imVERTICAL, {700});
        // The passive leaf is hung first, and its articles move to the active one when that gets
        // its set.
        const TRama* passive = Hang(Child(0), mdOS, "Passive", false);
        ASSERT_TRUE(passive && Hang(Child(1), mdOBD, "French"));
        EXPECT_EQ(Articles(Child(0)), "");
        EXPECT_EQ(Articles(Child(1)),
                  "2*ZB.080 ZB.TOP ZB.TURN ZC.130 ZF.1200 ZG.1200 ZH.W ZK.T 2*ZP.W ZS.0800");
        // The height of the passive leaf's rebate, 1200 - 124, as the active leaf sees it.
        EXPECT_EQ(CalculeazaDimFalt(Child(1)).Inactiv.St, 1076);
        // Asked about the passive leaf, the count must look in the active leaf's set, because its
        // own is empty.
        EXPECT_EQ(CantitateArtFeroInSet(Child(0), "ZF.1200"), 1);
        EXPECT_EQ(InaltimeManerDinSet(*passive), 400);
        EXPECT_EQ(DenumiriManere(*passive), "");
    }
    EXPECT_EQ(Messages(), "");
}

TEST_F(SashHardware, AnArticleWidensTheAirGapForAsLongAsItIsThere) {
    Engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag = 'ZM.400'", {{"C_LuftMinCerut", 15}});
    const TRama& sash = *Sash(960, 1360);
    // ZM.400 is on the left, so just that side gets the 3 that its demand of 15 calls for.
    EXPECT_EQ(sash.ProfilSt().C_LuftSupCcvUser, 3);
    EXPECT_EQ(sash.ProfilDr().C_LuftSupCcvUser, 0);
    // The flag is read and cleared at once, so that the last check sees a new request and not this
    // one.
    EXPECT_TRUE(std::exchange(Window->FEsteNecesaraRecreareaFerestrei, false));
    // This set has no ZM.400, so the widening has to be taken back.
    SetFeronerie(Root(), {"OS", "Fereastra", "Zavora", "Standard"});
    EXPECT_EQ(sash.ProfilSt().C_LuftSupCcvUser, 0);
    EXPECT_TRUE(Window->FEsteNecesaraRecreareaFerestrei);
}

TEST_F(SashHardware, ATransomBesideTheHandleIsNoticed) {
    TDetaliiCremon gear;
    gear.Evitare1Bandou = 60;
    gear.Evitare2Bandou = -40;
    for (const bool shaped : {false, true}) {
        TRama& sash = *Sash(960, 1360, "Standard", shaped);
        Divide(*sash.Ochi(), imORIZONTAL, {458}); // its edges: 480 and 520
        // The handle is too close from 480 - 60 = 420 to 520 + 40 = 560; the values lie a tenth on
        // either side of both limits.
        for (const auto& [y, hit] : {std::pair{419.9, false},
                                     {420.1, true},
                                     {559.9, true},
                                     {560.1, false},
                                     {1442.0, false}})
            EXPECT_EQ(VerificaMullionTooCloseToTheHandle(sash, {1000, y}, gear), hit)
                << y << " " << shaped;
    }
}
