/*
 * Runs link lists, which are texts with one function call on each line, against bars of sample
 * windows and compares the articles and messages that come out with expected text. Most tests
 * change a catalogue row or load a script first, then call Outcome with a list and a bar; some
 * call the Links methods directly, as often as needed, and read the sum afterwards with Outcome()
 * or Column. Articles come first in the outcome and messages after them. Quantities are for two
 * windows, so a list that asks for one piece gives 2. The last two tests work on the text of lists
 * alone.
 */
#include "engine/model/panel.h"
#include "engine/operations/change/operations.h"
#include "engine/rules/tests/link_bench.h"
#include "foundation/data/editing.h"

namespace {

using LinkLists = LinkBench;

TEST_F(LinkLists, PassOverCommentsAndEndAtAConditionThatFails) {
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    const char* list = " // BucPerArt(C, 1)\r\n\r\n  \nBucPerArt(A, 1)\n+ifCCV(X)\nBucPerArt(B, 1)";
    // The comment line and the blank lines count for nothing, A is added, and the condition fails
    // for this bar, so B below it is not reached. A line that cannot be read or names an unknown
    // function behaves differently: it leaves a message and the list goes on, which is why B
    // appears in the other two outcomes.
    Expect(bar, {{list, "A 2"},
                 {"BucPerArt(A, 2\nBucPerArt(B, 1)",
                  "B 2; Bar - Eroare de sintaxă în legături: BucPerArt(A, 2"},
                 {"Gone(1)\nBucPerArt(B, 1)", "B 2; Nu există funcția Gone"}});
    // The return value tells the caller that a condition ended the list. With swSeVerificaLegaturi
    // set, the same list runs past the failed condition and adds B as well.
    EXPECT_FALSE(Links.PrelucreazaLegaturiProfile(list, Caller(), bar));
    Links.swSeVerificaLegaturi = true;
    EXPECT_EQ(Outcome(list, bar), "A 2; B 2");
    EXPECT_EQ(Links.Items(list), Links.Items(list));
}

// Worked by hand for two frames of 1000 by 1200, whose steel is 100 mm shorter than its bars:
//   steel   2 × (2 × 0.9 + 2 × 1.1) = 8 m, with 5 % 8.4 m, at 1.45       12.18
//   screws  2 × (2 × 3 + 2 × 4) = 28, at 0.012                            0.336
//   fitting 8 steels at 1.2 minutes, and 0.5 for each screw: 23.6 at 0.3  7.08
TEST_F(LinkLists, NestThreeDeep) {
    // Gives the screw a list of its own, so that the steel brings screws and each screw brings
    // labour: 28 screws at 0.5 minutes are the 14 of M30, and 8 steels at 1.2 are the 9.6 of M08.
    Change("SR.4x16", {{"Functii", "MT(M30)"}});
    TOchi& frame = RootOf(Window("fixed"));
    Links.SetswSeCalculezaPretTotal(true);
    // The four sides are run one after another without clearing, because the expected figures are
    // the sum over the whole frame.
    for (const auto side : {ppSus, ppDr, ppJos, ppSt})
        Links.PrelucreazaLegaturiProfile("Otel(OZ.30x28)", Caller(), Side(frame, side));
    EXPECT_EQ(Outcome(), "OZ.30x28 8.4; SR.4x16 28; M08 9.6; M30 14");
    EXPECT_NEAR(Links.PretTotal, 19.596, 1e-9);
    EXPECT_NEAR(Links.PretTotalCat["Labour"], 7.08, 1e-9);
    // The weight is taken from the net 8 m of steel, not from the 8.4 m that are charged; the 28
    // screws add 0.028 kg.
    EXPECT_NEAR(Links.GreutateTotalaKg, 8 * 0.98 + 0.028, 1e-9);
    EXPECT_EQ(Column({"Categorie", "PretCuTaxe"}, &Sums).filter("Steel"),
              QStringList("Steel 12.18"));
}

TEST_F(LinkLists, ThatNameThemselvesAreCutOff) {
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    // B's own list names B twice, so nesting without a limit would double at every level. The
    // expected 404 is 101 × 2 × 2: once the nesting has been cut off, the remaining calls on the
    // way back still add B but open no further list.
    const char* twice = "BucPerArt(B, 1)\nBucPerArt(B, 1)";
    Change("B", {{"Functii", twice}});
    // Each of the 101 lists adds it twice, for two pieces; and so again the next time.
    const char* outcome = "B 404; B: se apelează el pe el (apel recursiv); "
                          "Bar: se apelează el pe el (apel recursiv)";
    Expect(bar, {{twice, outcome}, {twice, outcome}});
}

TEST_F(LinkLists, GiveTheContextBackWhenTheyRaise) {
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    // The colour refers to a field that does not exist, so the exception starts in the list of G,
    // one level below the list that is run. Both levels have to put the context back on the way
    // out; the null pointer and the ordinary result of the next list show that nothing of the
    // failed run stays behind.
    Change("G", {{"Functii", "ProfilExp(ClrFld:Missing)"}});
    EXPECT_THROW(Outcome("mlPerml(G, 0)", bar), Exception);
    EXPECT_EQ(Links.Context.IOchi, nullptr);
    EXPECT_EQ(Outcome("BucPerArt(B, 1)", bar), "B 2");
}

TEST_F(LinkLists, TellScriptsWhereTheyStand) {
    Script(
        R"(procedure Say; begin WarnMsg := Val.CallerCode + ' ' + FloatToStr(Val.CallerQty) + ' ' +
                  FloatToStr(Val.PrLength) + ' ' + IntToStr(Val.Left) + ' ' + Val.OpeningType + ' ' +
                  Val.FrameCode + ' ' + Val.SashCode end;
              procedure Nest; begin ExecFunc('mlPerml', 'G', 24); Say end;)");
    Change("B", {{"Functii", "Say"}});
    Change("G", {{"Functii", "Say"}});
    TFereastraUsa& window = Window("tilt-and-turn");
    TProfileLinks bar = Side(SashOf(window), ppSus);
    // This is the caller that Say reports when it stands in the bar's own list. Inside the list of
    // an added article, the caller is that article with its quantity, as in B 6 from 3 × 2.
    bar.CodApelant = "P";
    // Nest takes 24 off the bar, so G is 924 - 24 = 900 long, and 2 × 0.9 gives 1.8. The list of G
    // sees the length 900, and the Say after it sees 924 again, so the values of the outer list
    // must be restored after a nested one. The space at the end of each message is followed by an
    // empty SashCode.
    Expect(bar,
           {{"BucPerArt(B, 3)\nSay", "B 6; B 6 924 1124 OBD B70.101 ; P 2 924 1124 OBD B70.101 "},
            {"Nest", "G 1.8; G 2 900 1124 OBD B70.101 ; P 2 924 1124 OBD B70.101 "}});
    // Clears what the lists above wrote, since the direct call below adds to whatever is there. A
    // hardware call carries no bar length, hence the 0, and does fill in SashCode.
    Forget();
    Links.PrelucreazaLegaturiFeronerie(
        "Say", Caller(),
        {.Ochi = &RootOf(window), .PozitiePr = ppSt, .Cant = 1, .CodApelant = "H"});
    EXPECT_EQ(Outcome(), "H 1 0 1084 OBD B70.101 B70.201"); // the rebate
}

TEST_F(LinkLists, TakeAScriptsArticles) {
    Script(R"(procedure Plain; begin OV_AddItem('A', 2) end;
              procedure Named; begin OV_AddItem('B', 1); OV_AddItem('B', 1, 0, '', '', '', '', 7, 'Own') end;
              procedure Cut; begin OV_AddCutItem('K', 1500, 2, 1, 45, 90, 0, 'Anthracite') end;
              procedure Unpriced; begin OV_AddItem('B', 1); OV_AddItem('N', 1) end;
              procedure Blocks; begin BlockSaveMsg := 'No'; Val.SquareRemark := 'Seen' end;)");
    // Puts N among the articles without giving it a price. It is still written, with price 0 and
    // no name, and leaves the single message that Node.Count() finds further down.
    Engine.AddRows("B70Profile.cds", "Cod_Mag: N\nUM: buc\nCategorieConsum: Parts");
    TFereastraUsa& window = Window("fixed");
    const TProfileLinks bar = Side(RootOf(window), ppSus);
    // Outcome is called here only to run the list; the rows it wrote are then read with their
    // names and prices.
    const auto rows = [&](const QString& list) {
        Outcome(list, bar);
        return Column({"Cod_Mag", "Denumire", "Cantitate", "PretCuTaxe"}).join("; ");
    };
    EXPECT_EQ(rows("Plain"), "A Part A 4.4 2");
    // The second call has its own price and name, so it must not be merged with the plain B and
    // gets a row under the code B_1. In the next case, 1500 mm × 2 pieces × 2 windows make 6 m.
    EXPECT_EQ(rows("Named"), "B Part B 2 2; B_1 Own 2 7");
    EXPECT_EQ(rows("Cut"), "K-25 Cover, Anthracite 6 5");
    EXPECT_EQ(rows("Unpriced"), "B Part B 2 2; N  2 0");
    EXPECT_EQ(Node.Count(), 1);
    EXPECT_EQ(Outcome("Blocks", bar), "No");
    EXPECT_EQ(window.FMsgBlockSave, TStringList{"No"});
    EXPECT_EQ(RootOf(window).FObsOchi, "Seen");
}

TEST_F(LinkLists, TakeTheNumbersThatScriptsWrite) {
    Script("procedure Add; begin ExecFunc('BucPerArt', 'B', FloatToStr(2.5)) end;"); // "2,5"
    // The comma in the number must be read as a decimal sign and not as the start of another
    // argument: 2.5 × 2 = 5.
    EXPECT_EQ(Outcome("Add", Side(RootOf(Window("fixed")), ppSus)), "B 5");
}

TEST_F(LinkLists, ABentBarNeedsItsLabourButNotWhatHangsOnIt) {
    TProfileLinks bar = Side(RootOf(Window("round")), ppSus);
    // Marks the list as the bar's own. The missing bending labour is reported for such a list, but
    // not for the list of G, which hangs on the bar and has no such labour either.
    bar.CodApelant = bar.Profil.Cod;
    Change("G", {{"Functii", "BucPerArt(B, 1)"}});
    Engine.AddRows("Manopera.cds", "Cod_Mag: M86\nCategorieConsum: Labour");
    const QString gasket = Outcome("mlPerml(G, 0)\nMT(M86)", bar);
    EXPECT_TRUE(gasket.startsWith("B 2; G ")) << qPrintable(gasket);
    EXPECT_FALSE(gasket.contains("curbat")) << qPrintable(gasket);
    EXPECT_EQ(Outcome("BucPerArt(B, 1)", bar),
              "B 2; Profilul \"Bar\" este curbat și nu are definită manopera de curbare!");
}

TEST_F(LinkLists, QuestionsWriteNoConsumption) {
    const QString adds = "begin ExecFunc('MT', 'M01'); OV_AddItem('B', 1); ";
    // Both functions try to add articles before they answer. The last check of the test, an empty
    // outcome, shows that asking them wrote nothing.
    Script("function IfGlassAbove(Kg: Double): Boolean; " + adds +
           "if Kg < 0 then ErrorMsg := 'Odd'; Result := Val.WeightGr > Kg * 1000 end;"
           "function NoDeburringWelding: Boolean; " +
           adds + "Result := Val.Up = 999 end;");
    TFereastraUsa& window = Window("tilt-and-turn");
    TScriptValues values;
    values.WeightGr = 5000;
    const auto holds = [&](const QString& list) {
        return Links.PrelucreazaLegaturiPlusIF(list,
                                               {&RootOf(window), &RootOf(window), ppSt, &values});
    };
    // With a weight of 5000, the limit 4 gives 5000 > 4000 and holds, while 6 gives 5000 > 6000
    // and does not. The negative limit sets ErrorMsg, which must end the question with an
    // exception instead of an answer.
    EXPECT_TRUE(holds("BucPerArt(B, 1)\n+ifCCV(int)\nIfGlassAbove(4)"));
    EXPECT_FALSE(holds("IfGlassAbove(6)"));
    EXPECT_FALSE(holds("+ifNotCCV(int)"));
    EXPECT_THROW(holds("IfGlassAbove(-1)"), EDoNotSendException);
    EXPECT_FALSE(Links.FunctieNoDeburringWelding(window, &Node));
    EXPECT_TRUE(Links.FunctieAddGlassToOVTarkon(RootOf(window), &Node));
    EXPECT_EQ(Outcome(), "");
}

TEST_F(LinkLists, AskScriptsForColourCodesAndSupplyTerms) {
    // Code changes PrBaseColorCode after it has built its result. The article keeps the code X01
    // and its colour name, so what a script writes into that value does not reach the row. Term
    // adds to a supply term that starts at 0, which gives 30.
    Script(R"(function Code: String;
              begin Result := 'X' + Val.PrBaseColorCode; Val.PrBaseColorCode := '22' end;
              procedure Term; begin Val.SupplyTerm := Val.SupplyTerm + 30 end;)");
    Change("K", {{"FunctieCodCuloare", "Code"}, {"FunctieTermenAprovizionare", "Term"}});
    Outcome("mlPermlCul(K, 0)", Side(RootOf(Window("fixed")), ppSus));
    EXPECT_EQ(Column({"Cod_Mag", "Culoare", "TermenAprovizionare"}),
              QStringList("K-X01 Golden oak 30"));
}

TEST_F(LinkLists, OfTheSampleCatalogueRunWithoutMessages) {
    TOperations operations(Engine); // some of its hardware has a window built anew
    Engine.Operations.Set(&operations);
    Links.swCuMontaj = true;
    for (const char* series : {SamplePvcSeries, SampleAluminiumSeries}) {
        Order = NewOrder(Engine, {.Series = series});
        TFereastraUsa& window = Window("glazing-bars");
        auto& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
        Tab.SeteazaSerie(series);
        // Joins the distinct lists of a column into one text, so that a single call runs them in
        // turn.
        const auto listsOf = [](TDataSet* table, const QString& column = "Functii") {
            const QStringList lists = IncarcaValoriDistincte(*table, column).Lines();
            return lists.join('\n');
        };
        const TLinkTables tables{Tab.cdsProfile, Tab.cdsProfilePreturi, Tab.cdsCulori};
        TOchi& sash = SashOf(window);
        Links.PrelucreazaLegaturiProfile(listsOf(Tab.cdsProfile), Caller(), Side(sash, ppSt));
        Links.PrelucreazaLegaturiImbinari(listsOf(Tab.cdsImbinariColt), Caller(), tables,
                                          *sash.FormaNereg()->Latura());
        Links.PrelucreazaLegaturiScurgere(listsOf(Tab.cdsScurgere), Caller(), tables, window, 1);
        Links.PrelucreazaLegaturiOptiuniSel(listsOf(Tab.cdsOptiuniSel), Caller(), tables, window);
        Links.PrelucreazaLegaturiMontajFer(listsOf(Tab.cdsMontaj, "FunctiiFereastra"), Caller(),
                                           {Tab.cdsArticoleMontaj}, window);
        Links.PrelucreazaLegaturiMontajPanou(listsOf(Tab.cdsMontaj, "FunctiiPanou"), Caller(),
                                             {Tab.cdsArticoleMontaj}, panel);
        Links.PrelucreazaLegaturiGeam(listsOf(Tab.cdsTipuriUmplutura), Caller(),
                                      {Tab.cdsUmpluturi, &sash, 1, 1});
        for (TZDClientDataSet* bars : {Tab.cdsSprIntPr, Tab.cdsSprAplPr})
            Links.PrelucreazaLegaturiSprosuri(listsOf(bars), Caller(),
                                              {.Table = bars, .Ochi = &sash, .Cant = 1});
        EXPECT_EQ(Node.Count(), 0) << qPrintable(Outcome());
        // An empty Node alone would also pass if no list had run, so some articles that the lists
        // must bring are asked for by code.
        EXPECT_THAT(Column({"Cod_Mag"}), testing::IsSupersetOf({"MT.FOAM", "M26", "M30", "MSp01"}));
        Forget();
    }
}

TEST(LinkTexts, ReplaceOnlyWholeArguments) {
    QString list = "mlPerml( X , 10)\nmlPerml(XA, X)\nX";
    // Two arguments match. XA only begins with the code and the bare X in the last line is outside
    // any brackets, so both stay, and so do the spaces around a replaced argument.
    EXPECT_EQ(ModificaCodInLegaturi(list, "X", "XX"), 2);
    EXPECT_EQ(list, "mlPerml( XX , 10)\nmlPerml(XA, XX)\nX");
}

TEST(LinkTexts, NameTheirProfiles) {
    QStringList codes;
    // Each letter from A to F is a profile code, while X, P, Q, St and the nested function names
    // must be left out. The last two items lack arguments or a bracket and add nothing.
    for (const char* item : {"OtelCcv(Otel2(A, 0, B, 900), C)", "IfRama(X, Otel3, St, D, 0)",
                             "ifCCV_LmC(P, Q, E, 5)", "mlPerml(F, 0)", "IfRama(X)", "Otel("})
        AdaugaProfileDinFunctieDebitareFaraExecutie(item, codes);
    EXPECT_EQ(codes.join(""), "ABCDEF");
}

} // namespace
