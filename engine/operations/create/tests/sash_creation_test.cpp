/*
 * Puts sashes into openings and checks the hardware, the bars and the neighbouring leaf that come
 * with them. AddSash is the short way and throws when a sash is refused; TCreareCercevea shows the
 * steps, and its PuneCerceveaua reports a refusal by returning false, with the reason in the
 * engine's log. Both need an opening to work on, so the fixture selects the root of each new
 * window. Several tests change catalogue rows between two steps, and their order matters, since a
 * sash that is already in place keeps the hardware it was given.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/operations/create/sash_creation.h"
#include "samples/gallery/tests/designing.h"

#include <QRegularExpression>

namespace {

class SashCreation : public TDesignTest {
protected:
    /// Of a new window, and selected.
    TOchi& Opening(const TFrameDesign& frame = {1000, 1200}) {
        TFereastraUsa& window = AddWindow(*Order, frame);
        SelecteazaRadacina(window);
        return RootOf(window);
    }
    // The French mullion stands in the middle, 700 of 1400, so that both leaves are equally wide
    // and can be compared.
    std::vector<TOchi*> Pair() { return AddFrenchMullion(Opening({1400, 1200}), 700); }
};

TEST_F(SashCreation, TheSetFollowsTheWayOfOpeningTheSizeAndTheColour) {
    struct TCase {
        TFrameDesign Frame;
        TModDeschidere Mode;
        const char* Hardware;
    };
    const TCase cases[] = {
        {{1000, 1200}, mdOBD, "ZB.080 ZB.TOP ZC.130 ZG.1200 ZH.W ZK.T ZP.W ZS.1400"},
        {{700, 1500}, mdOBS, "ZB.080 ZB.TOP ZC.130 ZG.1600 ZH.W ZK.T ZM.400 ZP.W ZS.0800"},
        {{600, 800}, mdOS, "ZB.080 ZB.TURN ZG.0800 ZH.W ZP.W"},
        {{1200, 600}, mdBJOS, "ZB.TILT ZB.TILT ZH.W ZK.S ZR.250 ZT.0800"},
        {{1000, 2100, "Usa"}, mdOD, "ZD.W ZJ.W ZJ.W ZJ.W ZL.2400 ZY.4550"}};
    for (const TCase& each : cases) {
        TOchi& opening = Opening(each.Frame);
        AddSash(opening, each.Mode);
        // Codes that begin with ZE are cut out together with the blank behind them, so that the
        // others stay separated by single blanks. The table above leaves them out as well.
        EXPECT_EQ(HardwareOf(opening).remove(QRegularExpression("ZE\\S+ ")), each.Hardware);
    }

    // Colour and glass belong to the order, so a new one is needed. ZH and ZP now end in B where
    // the cases above have W. The list may hold further parts, which don't matter here.
    Order = NewOrder(Engine, {.Colour = {"Golden oak", "", "", ""}, .Glass = "4-12-4-12-4 LowE"});
    TOchi& heavy = Opening({1500, 2300});
    AddSash(heavy, mdOBD);
    EXPECT_THAT(HardwareOf(heavy).split(' '), testing::IsSupersetOf({"ZB.130", "ZH.B", "ZP.B"}));
    EXPECT_THAT(Engine.Log(), testing::IsEmpty());
}

TEST_F(SashCreation, ASashInAPanelIsCladLikeItsFrame) {
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    TOchi& opening = RootOf(AddWindow(AddPanel(*Order), {1000, 1200}));
    const QString cladding = opening.ProfilSus().CulPlcExt.Culoare;
    // Without this check the comparison below would also hold if neither the frame nor the sash
    // had any cladding.
    EXPECT_NE(cladding, "");
    EXPECT_EQ(AddSash(opening, mdOD).ProfilSus().CulPlcExt.Culoare, cladding);
}

TEST_F(SashCreation, ASashThatNoHardwareFitsIsTakenOutAgain) {
    Engine.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie = false;
    TOchi& opening = Opening({1800, 1200});
    // The refusal is no exception here: the result is false, the opening is empty again and the
    // log tells why.
    EXPECT_FALSE(TCreareCercevea(*opening.FParinteFereastraUsa, mdOBD).PuneCerceveaua());
    EXPECT_FALSE(opening.EOchiCuCcv());
    EXPECT_THAT(Engine.Log(), testing::Not(testing::IsEmpty()));

    TCreareCercevea sliding(*opening.FParinteFereastraUsa, mdCBD);
    // A way of opening without default hardware is reported by the constructor, before anything is
    // placed.
    EXPECT_EQ(Engine.Log().last(), "Nu este definită feronerie implicită!");
    // With no opening selected there is nowhere to put the sash, and that throws instead of
    // returning false.
    DeselecteazaOchi(*opening.FParinteFereastraUsa);
    EXPECT_THROW(sliding.PuneCerceveaua(), Exception);
}

TEST_F(SashCreation, ASashWhoseCornerLiesOutsideTheWindowIsRefused) {
    // The mullion, whose place counts from the right here, hides what the left part has of the
    // right slope. So nothing cuts the sash off there.
    const TFrameDesign gable{
        .Width = 1250,
        .Height = 950,
        .Outline = {{{0, 650}}, {{625, 0}}, {{1250, 650}}, {{1250, 950}}, {{0, 950}}}};
    // Counted from the right, 590 puts the mullion at 1250 - 590 = 660 and 583 puts it at 667. The
    // left part thus reaches 35 or 42 mm beyond the peak at 625, and the limit lies between the
    // two.
    EXPECT_NO_THROW(AddSash(*AddMullions(Opening(gable), {590})[0], mdOD));
    EXPECT_THROW(AddSash(*AddMullions(Opening(gable), {583})[0], mdOD), Exception);
}

TEST_F(SashCreation, ARefusedSashLeavesTheHardwareOfTheOneAroundIt) {
    TOchi& opening = Opening();
    TOchi& inside = AddSash(opening, mdOBD);
    const QString hardware = HardwareOf(opening);
    // The outer sash already has its hardware, so this new code would show up if its set were
    // worked out again. The next two lines prepare the refusal of the inner sash.
    Engine.ChangeRows("B70Feronerie.cds", "Cod_Mag = 'ZB.TOP'", {{"Cod_Mag", "ZB.130"}});
    Engine.ChangeRows("B70Feronerie.cds", "Cod_Mag = 'XY'", {{"MinX", 800}});
    Engine.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie = false;
    EXPECT_THROW(AddSash(inside, mdOBD), Exception);
    EXPECT_FALSE(inside.EOchiCuCcv());
    EXPECT_EQ(HardwareOf(opening), hardware);
}

TEST_F(SashCreation, WhereASeriesOnlyOpensOutwardAMullionsNeighbourIsRefusedWithTheReason) {
    // The condition matches each row of type Cercevea, so the series has no sash of that type
    // left.
    Engine.ChangeRows("B70Profile.cds", "Tip_Profil = 'Cercevea'", {{"Tip_Profil", "CerceveaExt"}});
    TOchi& beside = *AddMullions(Opening({1400, 1200}), {700})[0];
    // A mullion bounds this opening on one side, and the refusal is about that. The opening must
    // be selected by its number, as the creation is given only the window.
    SetOchiSel(*beside.FParinteFereastraUsa, beside.FNrOchi);
    EXPECT_FALSE(TCreareCercevea(*beside.FParinteFereastraUsa, mdOBD).PuneCerceveaua());
    EXPECT_TRUE(
        Engine.Log().last().endsWith("Cerceveaua nu poate fi pusă (Brădet 70_DescExtDoarInToc)"));
}

TEST_F(SashCreation, TheSecondLeafComesWithTheFirst) {
    // The leaf that gets the sash, its way of opening, and the one expected of the other leaf. OBD
    // and OD both bring OS, and OBS brings OD.
    const std::tuple<int, TModDeschidere, TModDeschidere> cases[] = {
        {1, mdOBD, mdOS}, {0, mdOBS, mdOD}, {1, mdOD, mdOS}};
    for (const auto& [first, mode, second] : cases) {
        const std::vector<TOchi*> leaves = Pair();
        AddSash(*leaves[first], mode);
        const TOchi& passive = *leaves[1 - first];
        // An assertion, because the lines below read what only a leaf with a sash has.
        ASSERT_TRUE(passive.EOchiCuCcv());
        EXPECT_EQ(passive.FModDeschidere, second);
        EXPECT_TRUE(leaves[first]->FActiv && passive.Inactiv());
        EXPECT_EQ(passive.FFeronerie[3], "Passive");
        // The leaves are alike, but the passive one's rebate lies on the French mullion.
        EXPECT_NEAR(FaltWidth(passive), FaltWidth(*leaves[first]) + 36, 0.01);
        EXPECT_THAT(HardwareOf(*leaves[first]).split(' '), testing::Contains("ZF.1200"));
    }
    EXPECT_THAT(Engine.Log(), testing::IsEmpty());

    // An ordinary mullion at the same place makes no pair, so the neighbour stays empty.
    const std::vector<TOchi*> apart = AddMullions(Opening({1400, 1200}), {700});
    AddSash(*apart[1], mdOBD);
    EXPECT_FALSE(apart[0]->EOchiCuCcv());
}

TEST_F(SashCreation, TheSecondLeafMayCarryTheMullionInItsOwnBar) {
    // Two rows have to work together: the French mullion's row carries the mark, and the sash
    // profile's row names the code of the bar that replaces it.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.351'", {{"Diverse", "CerceveaInversor=X"}});
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.201'",
                      {{"Diverse", "CerceveaInversor=B70.205"}});
    const std::vector<TOchi*> leaves = Pair();
    AddSash(*leaves[1], mdOBD);
    // Only the bar of the passive leaf that lies at the mullion changes. This leaf is the left
    // one, so it is its right bar; its left bar and the active leaf keep B70.201.
    EXPECT_EQ(leaves[0]->Rama()->ProfilDr().Cod, "B70.205");
    EXPECT_EQ(leaves[0]->Rama()->ProfilDr().CodOtel, "OZ.40x50");
    EXPECT_EQ(leaves[0]->Rama()->ProfilSt().Cod, "B70.201");
    EXPECT_EQ(leaves[1]->Rama()->ProfilSt().Cod, "B70.201");
}

TEST_F(SashCreation, AnOutwardDoorHasItsOwnSashAndTheOtherHand) {
    TOchi& opening = Opening({1000, 2100, "Usa"});
    EXPECT_EQ(AddSash(opening, mdOD, false).ProfilSus().Cod, "B70.206");
    EXPECT_FALSE(opening.FDeschidereInterior);
    // The sash was asked for with OD, yet the hardware is that of OS, since outward opening swaps
    // the hand.
    EXPECT_EQ(opening.FFeronerie, (TFeronerie{"OS", "Usa", "Zavora", "Multipoint"}));

    // With the frame marked "I" the wish to open outward is ignored without an error, and the hand
    // stays as asked.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.105'", {{"IntExt", "I"}});
    TCreareCercevea inwardOnly(*Opening({1000, 2100, "Usa"}).FParinteFereastraUsa, mdOD);
    inwardOnly.SetswDeschidereInterior(false);
    EXPECT_TRUE(inwardOnly.swDeschidereInterior());
    ASSERT_TRUE(inwardOnly.PuneCerceveaua());
    EXPECT_EQ(inwardOnly.OchiS().FFeronerie[0], "OD");
}

TEST_F(SashCreation, AProfileSetNamesEachBar) {
    // The lines above the small table hold for both of its rows. They differ in the way of opening
    // and in the bottom bar, and Broken names a profile that doesn't exist.
    Engine.AddRows("B70SeturiPrCcv.cds", R"(SubSerie: Standard
Implicit: X
CodSt: B70.201
CodDr: B70.201
CodArmaturaDr: OZ.30x28S
CodSus: B70.201
| Denumire | Deschidere | CodJos  |
| Tall     | OBD        | B70.205 |
| Broken   | OBS        | Missing |)");
    TOchi& opening = Opening({900, 2000, "UsaBalcon"});
    // OBS leads to Broken. Its missing bar makes the whole sash fail; no default profile takes its
    // place.
    EXPECT_FALSE(TCreareCercevea(*opening.FParinteFereastraUsa, mdOBS).PuneCerceveaua());
    EXPECT_FALSE(opening.EOchiCuCcv());
    // The bars come as left, right, bottom and top. The set names a reinforcement for the right
    // one only, and the others take the one that goes with their profile.
    EXPECT_EQ(BarsOf(AddSash(opening, mdOBD)),
              "B70.201/OZ.30x28 B70.201/OZ.30x28S B70.205/OZ.40x50 B70.201/OZ.30x28");
}

TEST_F(SashCreation, APrescribedDripProfileIsFittedOrMissed) {
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.201'",
                      {{"CodLacrimar", "B70.801"}, {"CatCulLacrimar", "Alb"}});
    TOchi& opening = Opening();
    AddSash(opening, mdOBD);
    EXPECT_EQ(opening.Rama()->FProfilLacrimar.Cod, "B70.801");

    // The line break within the code appears as ", " in the message, which keeps the log entry on
    // one line. Constructing the object is enough to have it reported.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.201'", {{"CodLacrimar", "A\r\nB"}});
    EXPECT_TRUE(TCreareCercevea(*opening.FParinteFereastraUsa, mdOBD).swLacrimarInexistent());
    EXPECT_THAT(Engine.Log().last().toStdString(),
                testing::EndsWith(
                    "B70.201, White: Lăcrimarul \"A, B\" categorie culoare \"Alb\" nu există!"));
}

TEST_F(SashCreation, ReplacesWhatWasInTheOpening) {
    TOchi& opening = Opening();
    AddMullions(opening, {500});
    AddSash(opening, mdOBD);
    TCreareCercevea creation(*opening.FParinteFereastraUsa, mdOS);
    // No hardware of this description exists, so the call returns false, and the sash can still be
    // placed afterwards.
    EXPECT_FALSE(creation.SeteazaFeronerieDacaExista("Fereastra", "Zavora", "Gold"));
    // The two tables handed over belong to the very opening whose sash is being replaced.
    EXPECT_TRUE(creation.PuneCerceveaua({opening.FcdsSetFer.get(), opening.FcdsSetFerOrig.get()}));
    EXPECT_EQ(opening.FModDeschidere, mdOS);
    // The root and the opening inside the new sash. Those beside the mullion and inside the first
    // sash are gone.
    EXPECT_EQ(opening.FParinteFereastraUsa->FOchiuri.size(), 2u);
}

} // namespace
