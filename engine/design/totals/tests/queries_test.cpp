/*
 * Tests the questions that can be put to a window: counts, areas, codes, hardware, opening
 * direction, price, weight and messages. The fixture holds the window under test in Window, and
 * the helpers Divide, PutSash, At and Opening shape it before the queries run. Tests made with
 * TEST_P run once for each parameter of their fixture, those with TEST_F once. Positions and sizes
 * are in mm and areas in m², which is why the expected figures are written as products of metres.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/items/order_items.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/structure/copies.h"
#include "engine/design/tests/window_builder.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/window_counts.h"
#include "engine/design/totals/window_results.h"
#include "engine/hardware/set_table.h"
#include "engine/model/order.h"

namespace {

// Fields that aren't named stay as Append leaves them, which the tests use: a row of hardware
// without Latura belongs to no particular side. The row is in the table only once it is posted.
void AppendRow(TDataSet& table, const QVariantMap& values) {
    table.Append();
    for (const auto& [name, value] : values.asKeyValueRange())
        table.FieldByName(name).SetValue(value);
    table.Post();
}

// A bar at a height of 500 cuts off a fanlight, and a Stulp at 500 splits the rest into an active
// sash 500 wide and an inactive one 700 wide. That makes the largest sash and the largest active
// sash two different ones.
TEST_P(WindowInBothForms, ADoubleSashUnderAFanlightIsCountedAndMeasured) {
    Divide(Opening(1), imORIZONTAL, 500);
    Divide(At(600, 1000), imVERTICAL, 500, BarOfType("Stulp", 30, 10));
    const TRama* active = PutSash(At(200, 1000));
    const TRama* wide = PutSash(At(900, 1000), {.TipDeschidere = mdOD, .Activ = false});
    Divide(*wide->Ochi(), imVERTICAL, 850);

    // The fanlight, the active sash and the two halves of the divided wide sash.
    EXPECT_EQ(NrMaxUmplutura(*Window), 4);
    EXPECT_EQ((std::array{NrMontanti(*Window), NrMontantO(*Window), NrMontantV(*Window, 0),
                          NrMontantV(*Window, 2), NrStulp(*Window), NrCerceveleInactive(*Window),
                          NrProfileUnghi(*Window), NrBolte(*Window)}),
              (std::array{2, 1, 0, 1, 1, 1, 0, 0}));
    // The fixed area is the fanlight over the full width of 1.2 m, and the sashes share the 1.0 m
    // below it.
    EXPECT_NEAR(SuprafataOchiuriFixeMP(*Window), 1.2 * 0.5, 1e-9);
    EXPECT_NEAR(SuprafataOchiuriCuCerceveaFerMP(*Window), 1.2 * 1.0, 1e-9);
    EXPECT_EQ(SuprafataOchiuriCuCerceveaUsaMP(*Window), 0);
    EXPECT_EQ(CcvCeaMaiMare(*Window), wide);
    EXPECT_EQ(CcvCeaMaiMareSiActiva(*Window), active);
    // With both sashes open only the frame's 70 on either side is lost, which leaves 1060. With
    // the active one alone, its 500 loses 70 at the frame and 30 at the Stulp, which leaves 400.
    EXPECT_NEAR(LatimeGolTrecere(*Window), 1200 - 2 * 70, 0.01);
    EXPECT_NEAR(LatimeGolTrecereActiv(*Window), 500 - 70 - 30, 0.01);
    EXPECT_EQ(CodBandou(*Window) + '|' + CodStulp(*Window) + '|' + CodCercevea(*Window),
              "BANDOU|STULP|CERCEVEA");
}

TEST_P(WindowInBothForms, ASashWithoutADripBarLeavesNoComma) {
    Divide(Opening(1), imVERTICAL, 600);
    PutSash(At(200, 700))->FProfilLacrimar.Cod = "L1";
    PutSash(At(900, 700));
    EXPECT_EQ(CodLacrimar(*Window), "L1");
}

// A profile, its steel and its bead have separate identifiers. Only that of the profile may lead
// to the glass, or a lookup by one of the others would find an opening it wasn't meant for.
TEST_P(WindowInBothForms, GlassIsFoundByItsBarButNotByThatBarsSteelOrBead) {
    Divide(Opening(1), imVERTICAL, 600);
    const TOchi& right = At(900, 700);
    const TProfil& bar = right.ProfilDr();
    EXPECT_EQ(OchiCuGeamDimPeste0mmDupaIDProfil(*Window, bar.IDUnicProfil), &right);
    EXPECT_EQ(OchiCuGeamDimPeste0mmDupaIDProfil(*Window, bar.IDUnicProfilOtel), nullptr);
    EXPECT_EQ(OchiCuGeamDimPeste0mmDupaIDProfil(*Window, bar.IDUnicProfilBagheta), nullptr);
}

TEST_P(WindowInBothForms, GlassOfOneNameMakesOneLineOfTheSummary) {
    Divide(Opening(1), imVERTICAL, 600);
    std::vector<TSuprafataTermopan> lines;
    CompleteazaSuprafataSiPerimetruGeam(*Window, lines, 3);
    ASSERT_EQ(lines.size(), 1u);
    // Each pane is 490 by 1360, so two panes in 3 pieces have 3.9984 m² and an edge of 22.2 m. The
    // number of pieces passed in multiplies both figures.
    EXPECT_NEAR(lines[0].SuprafataMP, 3 * 2 * 0.49 * 1.36, 1e-9);
    EXPECT_NEAR(lines[0].PerimetruML, 3 * 4 * (0.49 + 1.36), 1e-9);
    // What isn't glass counts as visible profile: 1.8 m² less both panes is 0.4672, for one piece.
    EXPECT_NEAR(SuprafataProfilVizibilMP(*Window), 1.8 - 2 * 0.49 * 1.36, 1e-9);
}

TEST_F(WindowBuilder, BentAndSlantedBarsAreCounted) {
    Make(RoundTopOutline());
    PutSash(Opening(1));
    EXPECT_EQ(NrProfileCurbate(*Window), 2);
    // The same shape gives different answers for the two ways of counting, which is why
    // NrTotalFormeNereg hands the way of counting to this function.
    EXPECT_TRUE(AreIntradevarFormeNereg(*Window, mnfuToate));
    EXPECT_FALSE(AreIntradevarFormeNereg(*Window, mnfuInclusInComanda));

    Make(TriangleOutline());
    Divide(Opening(1), imVERTICAL, 400);
    EXPECT_EQ(NrProfileUnghi(*Window), 4);
}

// Sides are named only once the names differ; while all sides share one name, that name stands
// alone.
TEST_F(WindowBuilder, FrameProfilesThatDifferAreNamedWithTheirSides) {
    for (TLatura* side : Window->FormaNereg()->Laturi())
        side->FProfil.Denumire = "Narrow";
    EXPECT_EQ(DenumireTocCuPozitii(*Window), "Narrow");
    Window->FormaNereg()->LaturaSus()->FProfil.Denumire = "Wide";
    // A Prag at the bottom leaves the list of frame profiles, so neither line names that side, and
    // CodPrag answers for it instead.
    Window->FormaNereg()->LaturaJos()->FProfil = BarOfType("Prag", 20, 10);
    EXPECT_EQ(DenumireTocCuPozitii(*Window), "Sus, Wide\r\nSt, Dr, Narrow");
    EXPECT_EQ(CodToc(*Window) + '|' + CodPrag(*Window), "BAR|PRAG");
}

TEST_F(WindowBuilder, HardwareIsListedWithoutMovingItsSet) {
    PutSash(Opening(1));
    TDataSet& set = *(Opening(1).FcdsSetFer = CreazaCdsSetFer());
    // The three rows of one article add up to 4.1 and are listed as 4. As they share a name, it
    // appears just once among the articles of the offer.
    for (const double quantity : {2.5, 1.6, 0.0})
        AppendRow(set, {{"Cod", "H1"},
                        {"Denumire", "hinge"},
                        {"TipArticol", "BalamaUsa"},
                        {"Cantitate", quantity},
                        {"AfisatPeOferta", "X"}});
    AppendRow(set, {{"Cod", "L1"},
                    {"Denumire", "Lock"},
                    {"Cantitate", 1},
                    {"Latura", "St"},
                    {"AfisatPeOferta", "X"}});
    // The cursor is put on a middle row, so that a query that left it at the start or the end
    // would show in the last check.
    set.SetRecNo(2);

    EXPECT_EQ(CreazaLista_CodDenCant_BalamaleUsa(*Window).Cant, TStringList{"4"});
    EXPECT_EQ(ArticoleFeronerieAfisatePeOferta(*Window), "Lock\r\nhinge");
    const TRama& sash = *Opening(1).FRama;
    // The codes are separated by line breaks, and one match is enough. The lock's row names the
    // left side, so the right profile of the same sash has no match.
    EXPECT_TRUE(ProfilDupaIDAreFeronerieCuArticol(*Window, sash.ProfilSt().IDUnicProfil, "X\nL1"));
    EXPECT_FALSE(ProfilDupaIDAreFeronerieCuArticol(*Window, sash.ProfilDr().IDUnicProfil, "L1"));
    EXPECT_EQ(set.RecNo(), 2);
}

TEST_P(WindowInBothForms, ADoorOpensTheWayOfItsLowestSash) {
    Window->FTip = "Usa";
    Window->FCreataCaFiindCuDeschidereExterior = true;
    EXPECT_TRUE(EsteCuDeshidereExt(*Window) && ProfileInversateIntExt(*Window));
    // Before there is a sash, the mark on the left profile decides over the way the window was
    // created.
    Opening(1).PProfilSt()->IntExt = 'I';
    EXPECT_FALSE(EsteCuDeshidereExt(*Window));

    Divide(Opening(1), imORIZONTAL, 500);
    // The sash of the fanlight opens outwards and decides only as long as it is the lowest. Once
    // there is a sash below it, that one's direction is the door's.
    PutSash(At(600, 200), {.TipDeschidere = mdBSUS, .DeschidereInt = false});
    EXPECT_TRUE(EsteUsaCuDeshidereExt(*Window));
    PutSash(At(600, 1000));
    EXPECT_FALSE(EsteUsaCuDeshidereExt(*Window));
    EXPECT_TRUE(ProfileInversateIntExt(*Window));
    // The inverted profiles follow the chosen kind of inversion and not the door's direction
    // alone, so the answer changes here without a change to any sash.
    Window->SetTipInversareTocIntExt(ttbDescExtInTocSiNuAreOchiFixNiciDescIntInToc);
    EXPECT_FALSE(ProfileInversateIntExt(*Window));
}

// The plain call answers with the kept joint, and only a second argument of true works it out
// again. The wish for joint 1 takes effect once the setting permits it and the joint is asked
// anew; until then 0 stays.
TEST_F(WindowBuilder, TheCornerJointIsKeptUntilItIsAskedAnew) {
    EXPECT_EQ(TipImbColt(*Window), 0);
    Window->SetTipImbColtDorita(1);
    EXPECT_EQ(TipImbColt(*Window, true), 0);
    Window->SetPermiteImbTehnoHFL(true);
    EXPECT_EQ(TipImbColt(*Window), 0);
    EXPECT_EQ(TipImbColt(*Window, true), 1);
}

TEST_F(WindowBuilder, PriceAndWeightComeFromItsOrder) {
    Engine.SetariOV().ConsumSiOferta_TVA = 19;
    Window->FVariabileAdausuri.push_back({true, "PretTamplarie", {}, {}, {}, 100});
    int days = -1;
    // Outside an order there is no discount, so only the tax of 19 percent is added, and without a
    // consumption table the weight is 0.
    EXPECT_NEAR(PretCuTVA(*Window), 119, 1e-9);
    EXPECT_EQ(GreutateInKgDinConsum(*Window, true, days), 0);

    TComandaCFU order(Engine, {});
    order.FDiscount = 10;
    // The window moves into the order, so from here on it must be reached through this reference
    // and no longer through Window.
    const TFereastraUsa& window =
        *order.FereastraUsaDupaPozitie(AdaugaFereastraUsa(order, std::move(Window)));
    // The supply time is the grams divided by 1000, so each row has its own and the longest one
    // shows which rows were read.
    const auto consume = [&](int position, const char* part, const char* category, int grams) {
        AppendRow(order.FConsumElement, {{"Pozitie", position},
                                         {"SubPozitie", part},
                                         {"Categorie", category},
                                         {"Cantitate", 1},
                                         {"Gramaj", grams},
                                         {"TermenAprovizionare", grams / 1000}});
    };
    consume(1, "F000", "Profiles", 1000);
    consume(1, "F000T001", "Glass", 20000);
    // Two rows that must not count: labour has no weight to build in, and the next row belongs to
    // another position. Their sizes of 300 and 4000 kg would show at once in the sum.
    consume(1, "F000", "Labour", 300000);
    consume(2, "F000", "Profiles", 4000000);
    EXPECT_NEAR(PretCuTVA(window), 100 * 0.9 * 1.19, 1e-9);
    EXPECT_EQ(GreutateInKgDinConsum(window, false, days), 1);
    // The profiles weigh 1 kg and the glass 20 kg, so 21 with glass and 1 without. The longest
    // time is 20 from the glass, not the 300 of the labour.
    EXPECT_EQ(GreutateInKgDinConsum(window, true, days), 21);
    EXPECT_EQ(days, 20);
}

TEST_F(WindowBuilder, MessagesAreKeptOnceAndThoseOfStrengthClearedAlone) {
    // The same four texts go to three lists. Empty texts and repeats are dropped everywhere, but
    // the errors keep Heavy and heavy apart, while the reports take them for one.
    for (const char* text : {"Heavy", "", "heavy", "Heavy"}) {
        Window->MsgErrAdd(text);
        Window->MsgErr_RezistentaAdd(text);
        Window->ReportsMsgAdd(text);
    }
    Window->ReportsMsg_RezistentaAdd("Weak");
    EXPECT_EQ(ReportsMsgComplet(*Window), "Heavy\r\nWeak");
    // Clearing empties only the lists of strength, for errors and reports alike: Weak is gone, and
    // the general texts remain.
    Msg_Rezistenta_Clear(*Window);
    EXPECT_EQ(MsgErrComplet(*Window), "Heavy\r\nheavy");
    EXPECT_EQ(MsgErrRezistentaComplet(*Window) + ReportsMsgComplet(*Window), "Heavy");
}

// The queries must cope with a window that has no frame or openings, answering with an empty text,
// 0 or false, and copying it must give a window that is just as empty.
TEST_F(WindowBuilder, AWindowWithoutAFrameAnswersNeutrally) {
    const TFereastraUsa blank(Engine);
    EXPECT_EQ(CodToc(blank) + CodCulAplIntToc(blank) + CodDenOtelToc(blank).Cod, "");
    EXPECT_EQ(SuprafataProfilVizibilMPTotal(blank) + LatimeGolTrecere(blank) + NrBolte(blank), 0);
    EXPECT_FALSE(AreSusJosStDrClare(blank) || TocInversatIntExt(blank) ||
                 AreOptiuneSel(blank, "a"));
    EXPECT_TRUE(CopiazaFereastraUsa(blank)->FOchiuri.empty());
}

} // namespace
