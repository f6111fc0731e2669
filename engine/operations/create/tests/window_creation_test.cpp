/*
 * Creates windows, doors, panels and couplings and checks what they take from the order, the
 * series, the catalogue and the user's settings. Start sets up a fresh creation of 1000 x 2000,
 * the test alters it, and Make or Refusal then runs it and leaves its message in the fixture. Rows
 * are changed before the Start that is to see them. Nearly all windows go into the fixture's
 * order, so positions count up within a test.
 */
#include "engine/core/settings/settings.h"
#include "engine/operations/create/panel_creation.h"
#include "engine/operations/create/window_creation.h"
#include "platform/distance-meter/distance_meter.h"
#include "samples/gallery/tests/designing.h"

namespace {

class WindowCreation : public TDesignTest {
protected:
    // emplace destroys the creation of an earlier Start, so nothing that was set on it carries
    // over.
    TCreareFerUsa& Start(TTipCreareFerUsa kind = tcfuFereastra, TPanou* panel = nullptr) {
        Creation.emplace(Engine);
        Creation->SetariInitiale(*Order, panel, kind);
        Creation->FDimX = 1000;
        Creation->FDimY = 2000;
        return *Creation;
    }
    // Throws on a refusal, so that tests can use the window without checking for null, and can
    // also expect the exception.
    TFereastraUsa& Make() {
        TFereastraUsa* window = Creation->CreazaFereastraUsa(Message);
        if (!window)
            throw Exception(QString("Refused with %1").arg(int(Message.Tip)));
        return *window;
    }
    // Besides giving the reason, a refusal must leave the order as it was, so the last position is
    // compared too.
    TTipMesajCreareFerUsa Refusal() {
        const int before = Order->UltimaPozitie();
        EXPECT_EQ(Creation->CreazaFereastraUsa(Message), nullptr);
        EXPECT_EQ(Order->UltimaPozitie(), before);
        return Message.Tip;
    }

    std::optional<TCreareFerUsa> Creation;
    TMesajCreareFerUsa Message;
};

TEST_F(WindowCreation, EachKindGetsItsFrameAndThreshold) {
    // The bars come as left, right, bottom and top. Both kinds of door have the threshold B70.901
    // at the bottom, and it carries no reinforcement.
    const std::pair<TTipCreareFerUsa, QString> kinds[] = {
        {tcfuFereastra, "B70.101/OZ.30x28 B70.101/OZ.30x28 B70.101/OZ.30x28 B70.101/OZ.30x28"},
        {tcfuUsa, "B70.105/OZ.30x38 B70.105/OZ.30x38 B70.901 B70.105/OZ.30x38"},
        {tcfuUsaBalcon, "B70.101/OZ.30x28 B70.101/OZ.30x28 B70.901 B70.101/OZ.30x28"}};
    for (const auto& [kind, bars] : kinds) {
        Start(kind);
        const TFereastraUsa& window = Make();
        EXPECT_EQ(BarsOf(RootOf(window)), bars);
        // The name stored in the window must lead back to the kind from which it was made.
        EXPECT_EQ(TipCreareFerUsa(window.FTip), kind);
    }
    // The door was the second one made, hence position 2. Its right bar meets the frame at one end
    // and the threshold at the other, so the two joints differ.
    const TOchi& door = RootOf(*Order->FereastraUsaDupaPozitie(2));
    EXPECT_EQ(door.ProfilDr().IDUnicImbinareSt, "W105");
    EXPECT_EQ(door.ProfilDr().IDUnicImbinareDr, "T105R");
    EXPECT_THROW(TipCreareFerUsa("Panou"), Exception);
}

TEST_F(WindowCreation, TakesWhatTheOrderAndTheUserSay) {
    Engine.ChangeRows("B70OptiuniSel.cds", "Cod = 'WRAP'", {{"ImplicitBifat", "X"}});
    // The order has to be replaced before Start, which hands it to the creation.
    Order =
        NewOrder(Engine, {.Colour = {"White", "", "Golden oak", ""}, .Glass = "4-12-4-12-4 LowE"});
    TCreareFerUsa& creation = Start();
    creation.FCotaScazuta = 20;
    creation.FDestinatie = "Kitchen";
    creation.SetNrBuc(3);
    const TFereastraUsa& window = Make();

    // The 20 comes off at both ends: 1000 - 2 x 20 = 960 and 2000 - 2 x 20 = 1960.
    EXPECT_EQ(SizesIn(RootOf(window)), "960x1960");
    EXPECT_EQ(window.FNrBucati, 3);
    EXPECT_EQ(window.FAmplasare, "Kitchen");
    EXPECT_EQ(window.FCuloare.AplExt, "Golden oak");
    EXPECT_EQ(window.FCuloareFeronerieImplicita, "White");
    EXPECT_EQ(RootOf(window).FTermopan, Order->FTermopanImplicit);
    EXPECT_EQ(window.FCodTipScurgere, "F");
    EXPECT_EQ(window.FOptiuniSel.Lines(), QStringList{"WRAP"});
}

TEST_F(WindowCreation, AnotherSeriesBringsItsOwnDefaultsAndPrices) {
    Order = NewOrder(Engine, {.Colour = {"Golden oak", "", "", ""}});
    Engine.ChangeRows("Serii.cds", "Serie = 'Vultur 65'", {{"Adausuri", "PretTamplarie = 7"}});
    Start().SetSerie(SampleAluminiumSeries);
    // The apostrophe would end a quoted text early if the name got into a condition as it is.
    // After the throw the series chosen before must still be in force, which the window below
    // proves.
    EXPECT_THROW(Creation->SetSerie("O'Nobody"), Exception);
    const TFereastraUsa& window = Make();

    EXPECT_EQ(window.ProfilToc().Cod, "V65.101");
    EXPECT_EQ(window.FSubSerieProfile, "Standard");
    // The order's Golden oak is not taken over, as the other series comes with its own colour.
    EXPECT_EQ(window.FCuloare.Baza, "White");
    EXPECT_EQ(window.FAdausuri, "PretTamplarie = 7");
}

TEST_F(WindowCreation, ASeriesWithoutSettingsReadsNoOthersRow) {
    // First the series loses its settings, then the rows that remain all get the mark. If the
    // creation read a row of some other series, the window would have the mark too.
    Engine.ChangeRows("SetariSeriiProfile.cds", "SerieProfile = 'Vultur 65'",
                      {{"SerieProfile", "Gone"}});
    Engine.ChangeRows("SetariSeriiProfile.cds", "SerieProfile <> ''",
                      {{"PermiteImbTehnoHFL", "X"}});
    Start().SetSerie(SampleAluminiumSeries);
    const TFereastraUsa& window = Make();
    EXPECT_FALSE(window.FPermiteImbTehnoHFL);
    EXPECT_EQ(window.ProfilToc().TipProfil, "Toc");
}

TEST_F(WindowCreation, RefusesWithTheFirstReason) {
    // Both sizes are zero, but the width is looked at first.
    Start().FDimX = 0, Creation->FDimY = 0;
    EXPECT_EQ(Refusal(), mcfuX0);
    // Taking 20 off at both ends of 40 leaves no height, so it counts as zero.
    Start().FDimY = 40, Creation->FCotaScazuta = 20;
    EXPECT_EQ(Refusal(), mcfuY0);
    // Comparisons with NaN are false, so a mere test for "zero or less" would let it pass.
    Start().FDimX = NAN;
    EXPECT_EQ(Refusal(), mcfuX0);

    Order->SetswSeFolosesteCodifElemente(true);
    AddWindow(*Order, {.Width = 500, .Height = 500, .Code = "A1"});
    // Codes are compared without the blanks around them: a lone blank counts as empty, and " A1 "
    // is the same as the A1 already in the order.
    Start().FCodificare = " ";
    EXPECT_EQ(Refusal(), mcfuCodObjVid);
    Start().FCodificare = " A1 ";
    EXPECT_EQ(Refusal(), mcfuCodObjNonunic);
    EXPECT_EQ(Message.sMesaj, "Codificarea nu este unică!");
    // Switched off again, since the creations below give no code and would be refused for that
    // first.
    Order->SetswSeFolosesteCodifElemente(false);

    // The joint no longer names the door frame, so frame and threshold don't go together.
    Engine.ChangeRows("B70ImbinariColt.cds", "IDUnicImbinare = 'T105L'", {{"CodProfil1", "Other"}});
    Start(tcfuUsa);
    EXPECT_EQ(Refusal(), mcfuTocPragIncomp);
    // With B70.105 as the only accepted code the threshold B70.901 drops out as well, and the door
    // finds an empty list.
    Engine.ChangeRows("SetariSeriiProfile.cds", "SubSerie = 'Standard'",
                      {{"CoduriProfileAcceptate", "B70.105"}});
    Start(tcfuUsa);
    EXPECT_EQ(Refusal(), mcfuDataSetEmpty);
    Start();
    EXPECT_EQ(Make().ProfilToc().Cod, "B70.105") << "a window needs no threshold";
}

TEST_F(WindowCreation, WarnsBeyondTheLimitsOfItsFrame) {
    // Exactly 4000 is still within the limit. Beyond it the window is made all the same, as this
    // is a warning and no refusal.
    Start().FDimX = 4000;
    Make();
    EXPECT_EQ(Message.TipOptional, mocfuNu);
    Creation->FDimX = 4001;
    Make();
    EXPECT_EQ(Message.sMesajOptional, "Valoare maximă 4000");
    // The width is still 4001, so both limits are exceeded, and the message names the height.
    Creation->FDimY = 3001;
    Make();
    EXPECT_EQ(Message.TipOptional, mocfuYMax);
}

TEST_F(WindowCreation, MakesEveryOutlineAtTheSizeAsked) {
    for (const TTipCreareFerUsa kind : {tcfuFereastra, tcfuUsa}) {
        TCreareFerUsa& creation = Start(kind);
        for (int nr = 0; nr < creation.NrFormeNereg(); ++nr) {
            if (creation.FormeNereg(nr)->NrLaturi() == 2)
                continue; // no arch grows beyond a half circle
            creation.SetNrFormaAleasa(nr);
            EXPECT_EQ(SizesIn(RootOf(Make())), "1000x2000") << nr;
        }
        // Valid numbers end at NrFormeNereg() - 1. This one is accepted here and fails when the
        // window is made.
        creation.SetNrFormaAleasa(creation.NrFormeNereg());
        EXPECT_THROW(Make(), Exception);
    }
}

TEST_F(WindowCreation, AChosenFrameSurvivesAChangeOfColourAndMayRefuseAFoil) {
    // Takes from this frame the permission for a foil on the inside; B70.101 keeps it.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.105'", {{"PermiteCulAplInt", ""}});
    TCreareFerUsa& creation = Start();
    creation.FInSetariInitiale = false;
    ASSERT_TRUE(creation.cdsToc().Locate("Cod_Mag", "B70.105"));
    creation.SetCuloare({"White", "Golden oak", "Anthracite", ""});
    // The inner foil is left out while the chosen frame forbids it, and the outer one stays.
    EXPECT_EQ(creation.Culoare(), (TCuloareSimplu{"White", "", "Anthracite", ""}));
    EXPECT_EQ(Make().ProfilToc().CodOtel, "OZ.30x38");

    // The foil asked for was remembered, so it comes back with a frame that permits it.
    creation.cdsToc().Locate("Cod_Mag", "B70.101");
    EXPECT_EQ(creation.Culoare().AplInt, "Golden oak");
}

TEST_F(WindowCreation, RemembersAChoiceAsTheDefault) {
    Start().cdsToc().Locate("Cod_Mag", "B70.105");
    Creation->RetineProfilImplicit();
    // This window comes from another creation, so the choice must have been stored outside the
    // first.
    EXPECT_EQ(AddWindow(*Order, {900, 900}).ProfilToc().Cod, "B70.105");
    // The default belongs to one sub-series, so Thermo still starts with its own.
    Start().SetSubSerie("Thermo");
    EXPECT_EQ(Make().ProfilToc().Cod, "B70.101");
}

TEST_F(WindowCreation, EachSideMayHaveItsOwnFrame) {
    // A right bar of B70.105 meets B70.101 at both ends, once as the first partner and once as the
    // second, so each order needs a joint.
    Engine.AddRows("B70ImbinariColt.cds", R"(Implicit: X
CatCul1: ALL
TipProfil1: ALL
CatCul2: ALL
TipProfil2: ALL
| IDUnicImbinare | CodProfil1 | CodProfil2 |
| A              | B70.101    | B70.105    |
| B              | B70.105    | B70.101    |)");
    Start().SetswProfileDif(true);
    // The first point picks the right side, the second the top. Going on to another side must not
    // undo the profile chosen for the one before.
    Creation->SelecteazaLaturaFN({100, 50});
    Creation->cdsToc().Locate("Cod_Mag", "B70.105");
    Creation->SelecteazaLaturaFN({50, 0});
    EXPECT_EQ(BarsOf(RootOf(Make())),
              "B70.101/OZ.30x28 B70.105/OZ.30x38 B70.101/OZ.30x28 B70.101/OZ.30x28");

    Engine.AddRows("B70SeturiPrToc.cds", R"(SubSerie: Standard
CodSt: B70.101
CodDr: B70.101
CodSus: B70.101
CodJos: B70.105
CodArmaturaSt: OZ.30x28
CodArmaturaJos: OZ.30x38
| Denumire  | Implicit | Usa |
| Wide sill | X        |     |
| For doors |          | X   |)");
    // The first entry is empty and stands for no set. The set for doors isn't offered to a window.
    EXPECT_EQ(Start().CompleteazaSeturiPrToc().Lines(), (QStringList{"", "Wide sill"}));
    const QString ofSet = "B70.101 B70.101 B70.105/OZ.30x38 B70.101/OZ.30x28";
    EXPECT_EQ(BarsOf(RootOf(Make())), ofSet);
    // The points run from 0 to 9 for a size of 900, so they give the shape and not the measure.
    // The sloping side takes the profile of the top.
    const TFrameDesign ownOutline{
        .Width = 900, .Height = 900, .Outline = {{{0, 2}}, {{9, 0}}, {{9, 9}}, {{0, 9}}}};
    EXPECT_EQ(BarsOf(RootOf(AddWindow(*Order, ownOutline))), ofSet);
    // Without a set the sides share one profile again.
    Creation->SetSetPrToc({});
    EXPECT_FALSE(Creation->swProfileDif());
}

TEST_F(WindowCreation, TheMeterGivesTheSizeLessTheClearance) {
    int calls = 0;
    Start().SetOnSizeChange_Extern([&](double, double) { ++calls; });
    // Of the three messages only the one with exactly two values is taken, hence one call. The
    // clearance of 20 then gives 2000 - 20 = 1980 and 1500 - 20 = 1480.
    Creation->TelemetruOnReceive({700});
    Creation->TelemetruOnReceive({2000, 1500});
    Creation->TelemetruOnReceive({700, 700, 700});
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(SizesIn(RootOf(Make())), "1980x1480");
}

TEST_F(WindowCreation, TheMeterForgetsACreationThatIsGone) {
    TSetariOV& settings = Engine.SetariOV();
    // The name is saved and read back so that the settings provide a meter, which the rest of the
    // test needs.
    settings.ConectareDate_cboxTelemetruLaser = "Meter";
    settings.SalveazaSetariLocale();
    settings.CitesteSetariLocale();
    ASSERT_NE(settings.Telemetru(), nullptr);
    Start().SetOnSizeChange_Extern([](double, double) {});
    // This short-lived creation never attached itself, so its end must not detach the one that
    // did.
    TCreareFerUsa{Engine}.SetOnSizeChange_Extern({});
    EXPECT_TRUE(settings.Telemetru()->OnReceive);
    // A handler left behind would call into a destroyed object at the next measurement.
    Creation.reset();
    EXPECT_FALSE(settings.Telemetru()->OnReceive);
}

// Panels

TEST_F(WindowCreation, AWindowInAPanelFollowsThePanel) {
    // While codes are in use, a panel without one is refused, and the same creation succeeds once
    // it has a code.
    Order->SetswSeFolosesteCodifElemente(true);
    TCrearePanou creation(*Order);
    TMesajCrearePanou message;
    EXPECT_EQ(creation.CreazaPanou(message), nullptr);
    EXPECT_EQ(message.Tip, TTipMesajCrearePanou::mcfuCodObjVid);
    creation.FCodificare = "P1";
    creation.FDestinatie = "Balcony";
    creation.SetCuloareBaza("Anthracite");
    creation.SetSubSerie("Thermo");
    TPanou* panel = creation.CreazaPanou(message);
    ASSERT_NE(panel, nullptr);

    // With this setting off, the five pieces asked for below become one.
    Engine.SetariOV().SetariDiverse_cbxPermiteFerMultipleInPanou = false;
    Start(tcfuFereastra, panel).SetNrBuc(5);
    const TFereastraUsa& window = Make();
    EXPECT_EQ(window.FPozitie, 1001);
    EXPECT_EQ(window.FNrBucati, 1);
    // Place and colour were never set on the window's own creation; they come from the panel.
    EXPECT_EQ(window.FAmplasare, "Balcony");
    EXPECT_EQ(window.FCuloare.Baza, "Anthracite");
    EXPECT_EQ(window.FTermopanImplicit.Denumire, "4-12-4-12-4 LowE");

    // The window is selected, not the panel, and the panel around it is still found as the one to
    // receive more.
    Order->SetPozObjSelUnic(1001);
    EXPECT_EQ(ReceivingPanel(*Order), panel);
}

TEST_F(WindowCreation, ACouplingIsOfferedUpToItsGreatestLength) {
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.501'", {{"InaltimeMax", 2100}});
    TPanou& panel = AddPanel(*Order);
    TCreareProfilLeg creation(Engine);
    creation.Initializeaza(panel, ppVERTICAL);
    EXPECT_EQ(creation.CreazaProfil(), nullptr) << "without a window it has no length";

    AddWindow(panel, {900, 2100});
    EXPECT_EQ(AddCoupling(panel, ppVERTICAL).FProfil.Cod, "B70.501");
    ASSERT_TRUE(creation.cdsProfilLeg().Locate("Cod_Mag", "B70.505"));
    // Half a millimetre beyond the greatest length of 2100 is tolerated: at 2100.5 the coupling
    // B70.501 is still offered, at 2100.6 no longer. The chosen B70.505 survives the change of
    // length.
    creation.SetLungime(2100.5);
    EXPECT_EQ(creation.CreazaProfil()->FProfil.Cod, "B70.505");
    EXPECT_TRUE(creation.cdsProfilLeg().Locate("Cod_Mag", "B70.501"));
    creation.SetLungime(2100.6);
    EXPECT_FALSE(creation.cdsProfilLeg().Locate("Cod_Mag", "B70.501"));
}

} // namespace
