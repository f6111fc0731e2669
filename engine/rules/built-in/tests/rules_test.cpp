// Each list runs for two pieces. The sizes follow from the sample profiles: a sash stands 38 mm
// inside the frame's outline, glass 51 mm inside a frame's and 63 mm inside a sash's.

#include "engine/core/tables/listing_tables.h"
#include "engine/model/panel.h"
#include "engine/records/accessory.h"
#include "engine/rules/built-in/rule.h"
#include "engine/rules/tests/link_bench.h"

#include <random>

namespace {

using BuiltInRules = LinkBench;

// Runs lists of rule calls on bars of sample windows and compares the outcome as text. Side and
// Mullion give the bar, and Expect takes pairs of a list and what it must yield: article codes
// with their quantities, a message, or an empty string for neither. Where prices, names or other
// entry points matter, a case runs the list itself and reads chosen columns. Change, Script and
// Engine.AddRows alter the sample data and so must come before the list that depends on them. The
// last case feeds random arguments to the whole set of rules.
TEST_F(BuiltInRules, SayWhatIsWrongWithTheirArguments) {
    // Rule names are found whatever their case, and a message about a missing article repeats the
    // spelling of the list, as with bucperart. ifCCV_LmCActiv reports under the name ifCCV_LmC.
    // The last two lines pin down that these rules stay silent without arguments.
    Expect(Side(RootOf(Window("fixed")), ppSus),
           {{"BucPerArt(A)", "Bar - Funcția BucPerArt necesită 2 parametrii !"},
            {"mlPerml(G)", "Bar - Funcția mlPerml necesită 2 sau 3 parametrii !"},
            {"Picuratori(1)", "Bar - Funcția Picuratori necesită 3, 4 sau 5 parametrii !"},
            {"MT()", "Bar - Funcția MT necesită 1 sau 2 parametrii !"},
            {"OtelCcv(S1)", "Bar - Funcția OtelCcv necesită minim 2 parametrii !"},
            {"Otel2(S1, 0, S2)", "Bar - Funcția Otel2 necesită nr. par de parametri !"},
            {"Otel2(S1, 10x0)", "Bar - Parametrul 2 din Otel2 trebuie să fie număr întreg !"},
            {"ifCCV_LmCActiv(P, G, x)",
             "Bar - Parametrul 3 din ifCCV_LmC trebuie să fie număr întreg !"},
            {"BucPerArtCulFix(K, 22, x)",
             "Bar - Parametrul 3 din BucPerArtCulFix trebuie să fie număr real cu punct !"},
            {"bucperart(Z, 1)", "Bar (bucperart) - Nu există articolul cu codul: Z"},
            {"BucPerml(A, 0)", "Expresie eronată la \"Bar (BucPerml)\" : / 0"},
            {"mlPerml(G, X)", "Bar - Parametrul 'X' nu este definit pt. mlPerml !"},
            {"MLObj(doors, M01)", "Bar: MLObj(doors?"},
            {"AccExp(A, 1)", "Bar: Funcția AccExp se poate folosi doar la accesorii."},
            {"MM()", ""},
            {"DibluPerLPanou()", ""}});
}

TEST_F(BuiltInRules, CountPiecesWithOrWithoutTheirLoss) {
    // A carries a loss of ten per cent, which tells the rules apart: BucPerArt gives 2 × 1.5 = 3
    // and BucPerBuc 3 × 1.1 = 3.3. BucPerml rounds up for each bar, so 1000 / 300 becomes 4 and
    // two bars take 8, while BucPermlReal keeps 2.5 and gives 5. Around the glass, KgPerPer has
    // 3.992 × 10 × 2 × 1.1 = 87.824, which gPerPer rounds up to 88. A deduction of 4000 exceeds
    // the 3992 mm and leaves nothing.
    Expect(Side(RootOf(Window("fixed")), ppSus), // 1000 by 1200
           {{"BucPerArt(A, 1.5)", "A 3"},
            {"BucPerBuc(A, 1.5)", "A 3.3"},
            {"BucPerml(A, 300)", "A 8"},
            {"BucPerml(A, 250)", "A 8"},
            {"BucPermlReal(A, 400)", "A 5"},
            {"DibluPerLFer(B, 300)", "B 28"},
            {"DibluPerLFer(B, 1100)", "B 12"},
            {"VolumPerPFer(A, 2200)", "A 4.4"},
            {"BucPerMPFer(A, 10)", "A 24"},
            {"gPerPer(A, 10)", "A 88"}, // 3992 mm around the glass
            {"KgPerPer(A, 10)", "A 87.824"},
            {"mlPerPer(G, 92)", "G 7.8"},
            {"mlPerPer(G, 4000)", ""},
            {"Obiect(perimeter, A, 0.5)", "A 4.4"},
            {"Obiect(sashes, A)", "A 0"}});
}

TEST_F(BuiltInRules, MeasureGlass) {
    TOchi& opening = RootOf(Window("fixed")); // 898 by 1098
    // Glass lists have an entry point of their own, so Expect does not serve here and the lambda
    // calls Forget itself before each run.
    const auto outcome = [&](const QString& list) {
        Forget();
        Links.PrelucreazaLegaturiGeam(list, Caller(), {Tab.cdsUmpluturi, &opening, 2, 3});
        return Column({"Cod_Mag", "Cantitate", "NrBuc"}).join(';');
    };
    // The pane is 0.898 × 1.098 = 0.986004 square metres. Cantitate takes it twice and adds ten
    // per cent, 2.169209, while NrBuc takes it three times without loss, 2.958012; these are the 2
    // and the 3 handed over above.
    EXPECT_EQ(outcome("BucPerMP(F4, 1)"), "F4 2.169209 2.958012");
    // No loss is added here: 1.972008 × 2.5 = 4.93002.
    EXPECT_EQ(outcome("mlPermp(SP12, 2.5)"), "SP12 4.93002 2");
    EXPECT_EQ(outcome("MG(M13)"), "M13 7.888032 1.972008");
}

TEST_F(BuiltInRules, PriceWhatComesWithThemWhereTheyStand) {
    // From here on G brings one B for each unit of its own quantity, so B must follow whatever
    // amount G gets.
    Change("G", {{"Functii", "BucPerArt(B, 1)"}});
    TOchi& opening = RootOf(Window("fixed")); // 3992 mm around its glass
    // The middle figure is the spacer's thickness, and the 16 in the second list has to match it.
    opening.FTermopan.Denumire = "4-16-4 LowE";
    const auto prices = [&](const QString& list) {
        Outcome(list, Side(opening, ppSus));
        return Column({"Cod_Mag", "Cantitate", "PretCuTaxe"}).join("; ");
    };
    // 3.992 m × 2 = 7.984 for G, and B has the same. The prices stay at 2 and 1 in both lists
    // although the quantities differ, so PretCuTaxe is a price for one unit.
    EXPECT_EQ(prices("KgPerPer(G, 1)"), "B 7.984 2; G 7.984 1");
    EXPECT_EQ(prices("mlPermlDistTerm(0, 16, G)"), "B 2 2; G 2 1");
}

TEST_F(BuiltInRules, FollowTheSpacersOfTheGlassUnit) {
    TOchi& opening = RootOf(Window("fixed"));
    // Two spacers of 12 make the rules count twice: (1000 - 100) mm × 2 pieces × 2 spacers = 3.6
    // m, and 2 × 2 × 2 = 8 pieces, or 8.8 with the loss of A. If no profile is given for 12, the
    // message names the thickness once for each spacer.
    opening.FTermopan.Denumire = "4-12-4-12-4 LowE";
    Expect(Side(opening, ppSus),
           {{"mlPermlDistTerm(100, 16, S1, 12, G)", "G 3.6"},
            {"BucPerBucDistTerm(2, 12, A)", "A 8.8"},
            {"mlPermlDistTerm(0, 16, G, 12)", "Bar (mlPermlDistTerm): Nu este definit profilul "
                                              "pentru distanțier de termopan de grosime 12, 12"}});
}

TEST_F(BuiltInRules, MeasureBarsOnTheirSides) {
    TOchi& frame = RootOf(Window("tilt-and-turn"));
    // The deduction is taken once from the bar, not at both ends: (1000 - 20.5) × 2 = 1.959 m.
    // c_otel stands for 100 mm here, hence 1.8. Taking off the whole length gives no article and
    // no message, and a side that is not named gives nothing either.
    Expect(Side(frame, ppSus), {{"mlPerml(G, 20.5)", "G 1.959"},
                                {"mlPerml(G, c_otel, All)", "G 1.8"},
                                {"mlPerml(G, 0, SusJos)", "G 2"},
                                {"mlPerml(G, 0, StDr)", ""},
                                {"mlPerml(G, 1000)", ""},
                                {"ifJosmlPerml(G, 20)", ""},
                                {"TijaCremon(G, 50)", "G 4.096"},
                                {"ifRamaBucPerArt(B70.101, A, 2)", "A 4"},
                                {"ifRamaBucPerArt2(X, Y, A, 2)", ""}});
    TOchi& sash = *frame.Rama()->Ochi();
    // The sash bar is 1000 - 2 × 38 = 924 mm long, so taking off 24 leaves 900 and two pieces make
    // 1.8 m. Taking off 925 would go below zero and is reported, in contrast to mlPerml above,
    // where exactly nothing was left.
    Expect(Side(sash, ppJos), {{"ifJosmlPerml(G, 24)", "G 1.8"},
                               {"ifJosmlPermlMobil(G, 24)", ""},
                               {"ifJosmlPerml(G, 925)",
                                "Bar (ifJosmlPerml(G, 925)) takes off more than the bar is long"},
                               {"ifCcvIntSiRama(K, 925)",
                                "Bar (ifCcvIntSiRama(K, 925)) takes off more than the bar is long"},
                               {"ifCcvIntSiRama(K, 24)", "K-01 1.8"},
                               {"ifCcvRama1(K, 24)", ""},
                               {"ifCcvCFSiRama(G, 24)", ""}});
    // The opening is changed in place, so the sash taken from it before now counts as mdCF. That
    // is what ifCcvCFSiRama asks for; the list above gave nothing for the same bar. With a colour
    // as the fourth argument, K comes as K-25 instead of K-01.
    frame.FModDeschidere = mdCF;
    Expect(Side(sash, ppJos), {{"ifCcvCFSiRama(G, 24, 13)", "G 1.8"},
                               {"ifCcvCFSiRama(G, 24, 24)", ""},
                               {"ifCcvCFSiRama(K, 24, 3, Anthracite)", "K-25 1.8"}});
}

// The active leaf gives (602 - 2) × 2 = 1.2 m. The inactive one gives 1.264, which is 632 mm a
// piece and so 32 more. ifCCV_LmC and ifCCV_LmC2 add both leaves, 1.2 + 1.264 = 2.464, and a sash
// code that is not in the window yields nothing.
TEST_F(BuiltInRules, GiveEachSashAlongTheBottomItsBar) {
    // Each leaf has 602 mm of light; the inactive one's bar runs over the French mullion.
    Expect(Side(RootOf(Window("double-sash")), ppJos),
           {{"ifCCV_LmCActiv(B70.201, G, 2)", "G 1.2"},
            {"ifCCV_LmCInactiv(X, jos:B70.201, G, 2)", "G 1.264"},
            {"ifCCV_LmC(B70.201, K, 2)", "K-01 2.464"},
            {"ifCCV_LmC2(X, B70.201, G, 2)", "G 2.464"},
            {"ifCCV_LmC(B70.205, G, 2)", ""}});
}

TEST_F(BuiltInRules, AskForTheColourCodeOfASashBarThatHasNoColour) {
    // The script must be in place before G names its function. Its result becomes the suffix of
    // the code, G-X, for ifCCV_LmCActiv, while ifCCV_LmC2 leaves G as it is.
    Script("function Code: String; begin Result := 'X' end;");
    Change("G", {{"FunctieCodCuloare", "Code"}});
    TOchi& leaf = *Window("double-sash").FRame.at(1)->FParinteOchi;
    Expect(Side(leaf, ppJos), {{"ifCCV_LmCActiv(B70.201, G, 2)", "G-X 1.2"},
                               {"ifCCV_LmC2(X, B70.201, G, 2)", "G 2.464"}});
}

TEST_F(BuiltInRules, CoverWhatAnotherProfileLiesAgainst) {
    TOchi& extended = RootOf(Window("extensions"));
    // The left side has a neighbour, so its whole 1200 mm are covered, 2.4 m for two pieces. With
    // B70.601 among the further arguments the same side gives nothing.
    Expect(Side(extended, ppSt),
           {{"mlPermlPrCompensare(G)", "G 2.4"}, {"mlPermlPrCompensare(G, X, B70.601)", ""}});
    Expect(Side(extended, ppSus), {{"mlPermlPrCompensare(G)", ""}});
    // In a panel it is the door's right side that is covered, with 2.1 m a piece, and the left one
    // stays bare. DibluPerLPanou keeps its article even when the count comes to 0.
    TOchi& door = RootOf(*static_cast<TPanou&>(AddGalleryItem(*Order, "panel")).FereastraUsa(0));
    Expect(Side(door, ppDr),
           {{"mlPermlPrCompensare(G)", "G 4.2"}, {"DibluPerLPanou(B, 100000)", "B 0"}});
    Expect(Side(door, ppSt), {{"mlPermlPrCompensare(G)", ""}});
}

TEST_F(BuiltInRules, TakeTheProfilesColourItsPriceAndItsPaint) {
    Order = NewOrder(Engine, {.Colour = {"Anthracite", {}, {}, {}}});
    TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    // K now brings B as its paint: 2 m × 0.25 × 2 = 1. The rules by length and ProfilExp add it,
    // the two by pieces below do not.
    Change("K", {{"CodVopsire", "B"}, {"PerimetruVopsire", 0.25}, {"CantitateVopsire", 2}});
    const auto rows = [&](const QString& list) {
        Outcome(list, bar);
        return Column({"Cod_Mag", "Denumire", "Cantitate", "PretCuTaxe"}).join("; ");
    };
    // The order's colour decides the suffix, the name and the price: K costs 5 in Anthracite and 3
    // in White. mlPermlAlb takes White whatever the order says, and BucPerArtCulFix takes the
    // colour code from its second argument.
    const QString coloured = "B-25 Part B, Anthracite 1 2; K-25 Cover, Anthracite 2 5";
    EXPECT_EQ(rows("mlPermlCul(K, 0)"), coloured);
    EXPECT_EQ(rows("ProfilExp(K, parent, L/1000)"), coloured);
    EXPECT_EQ(rows("mlPermlAlb(K, 0)"), "B-01 Part B, White 1 2; K-01 Cover, White 2 3");
    EXPECT_EQ(rows("BucPerArtCul(K, 1)"), "K-25 Cover, Anthracite 2 5");
    EXPECT_EQ(rows("BucPerArtCulFix(K, 22, 1)"), "K-22 Cover, Golden oak 2 5");

    // With no pieces the rows are still written, with a quantity of 0, and the paint is among
    // them.
    bar.NrBuc = 0;
    EXPECT_EQ(Outcome("mlPermlCul(K, 0)", bar), "B-25 0; K-25 0");
    // An unknown colour must not lose the article: K comes without a suffix, and the colour is
    // reported beside it.
    bar.Profil.CulBaza.Culoare = "Gone";
    EXPECT_THAT(Outcome("mlPermlCul(K, 0)", bar).toStdString(),
                testing::HasSubstr("K 0; Bar (mlPermlCul) - Nu există culoarea Gone"));
}

TEST_F(BuiltInRules, FallBackOnASimilarColour) {
    // Red has the code 77 and names 22 as similar. K must therefore come as K-22 and not as K-77,
    // from both ways of colouring a profile.
    Engine.AddRows("B70Culori.cds", "Culoare: Red\nCodCuloare: 77\nCategorieCuloare: Rare\n"
                                    "CodSimilar: 22");
    TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    bar.Profil.CulBaza.Culoare = "Red";
    bar.Profil.CulBaza.CategorieCuloare = "Rare";
    Expect(bar, {{"mlPermlCul(K, 0)", "K-22 2"}, {"ProfilExp(K, Parent)", "K-22 2"}});
}

TEST_F(BuiltInRules, ComputeProfileExpressions) {
    TFereastraUsa& window = Window("mullion-and-sash"); // 1500 by 1400, the sash 700 wide
    // The third argument is the length in metres and the fourth a number of pieces: (1.5 - 0.01) ×
    // 3 × 2 = 8.94. For A the 7 plays no part, as 2 × 2 pieces with ten per cent loss make 4.4.
    // B1OBX is the sash's width of 700 and B1FIX the remaining 800. A second sash does not exist,
    // and B2OBX then cancels the article even inside L - B2OBX, where a zero would have given 3 m.
    Expect(Side(RootOf(window), ppJos),
           {{"ProfilExp(G, , L/1000-0.01, 3)", "G 8.94"},
            {"ProfilExp(G, , (Y+ReinfL+LightL)/1000)", "G 8.336"},
            {"ProfilExp(G, , angle1/90)", "G 1"},
            {"ProfilExp(A, , 7, 2)", "A 4.4"},
            {"ProfilExp(G, , B1OBX/1000)", "G 1.4"},
            {"ProfilExp(G, , B1FIX/1000)", "G 1.6"},
            {"ProfilExp(G, , B2OBX/1000)", ""},
            {"ProfilExp(G, , (L-B2OBX)/1000)", ""},
            {"ProfilExp(G, , 1, 1, St/Dr)", ""},
            {"ProfilExp(G, , 1, 1, , , , Thermo)", ""},
            {"ProfilExp(ClrFld:CodPicuratori)", "DC.W 2"},
            {"ProfilExp(G, , 1, 1.5)",
             "Bar - Parametrul \"1.5\" din ProfilExp trebuie să fie număr întreg !"},
            {"ProfilExp(G, , Q)", "Expresie eronată la \"Bar (ProfilExp(G, , Q))\" : Q"}});
    // FrameLightL is 592 mm here, which gives 1.184 m for two pieces.
    Expect(Side(SashOf(window), ppJos), {{"ProfilExp(G, , FrameLightL/1000)", "G 1.184"}});
}

TEST_F(BuiltInRules, ChooseSteel) {
    TFereastraUsa& window = Window("tilt-and-turn");
    // The reinforcement is cut 100 mm shorter than the bar, so 1000 gives 1.8 m. Otel2 goes by the
    // frame's longest side of 1200 and reaches S2 but not S3. The first length is still held
    // against the bar itself, which is why 1001 gives nothing. Otel3 looks at the bar's 1000 and
    // stays with S1.
    Expect(Side(RootOf(window), ppSus), // 1000 long, in a frame that is 1200 high
           {{"Otel(S1)", "S1 1.8"},
            {"Otel2(S1, 0, S2, 1200, S3, 1201)", "S2 1.8"},
            {"Otel2(S1, 1001)", ""},
            {"Otel3(SusJos, S1, 0, S2, 1200)", "S1 1.8"},
            {"Otel3(St, S1, 0)", ""},
            {"OtelCcv2(Sus, OBD, S1, 0)",
             "Bar: Funcția OtelCcv2 se poate folosi doar la cercevele."}});
    // The sash's left bar is 1200 - 2 × 38 = 1124 long and carries the handle, so OtelCcv takes
    // its second argument; the third would be for a handle on the right. A length of 1124 is met
    // exactly and picks S2. A is counted in pieces and comes as 2, without its loss.
    Expect(Side(SashOf(window), ppSt), // its handle's
           {{"OtelCcv(S1, S2, S3)", "S2 2.048"},
            {"OtelCcv(S1, A)", "A 2"},
            {"OtelCcv2(St, OS obd, S1, 0, S2, 1124)", "S2 2.048"},
            {"OtelCcv2(St, OS, S1, 0)", ""},
            {"OtelCcvUsa(S1, S2)", "S1 2.048"}});
    // The right bar has no handle, so the nested Otel2 decides: the sash's longest side, 1124,
    // reaches 1100 and picks S3.
    Expect(Side(SashOf(window), ppDr), {{"OtelCcv(Otel2(S1, 0, S3, 1100), S2)", "S3 2.048"}});

    TOchi& leaf = SashOf(Window("door"));
    // On this door the handle and the lock are both on the left, so both rules take their second
    // argument there and their first on the right.
    Expect(Side(leaf, ppSt), {{"OtelCcvUsa(B, A)", "A 2"}, {"OtelCcvButuc(B, A)", "A 2"}});
    Expect(Side(leaf, ppDr), {{"OtelCcvUsa(B, A)", "B 2"}, {"OtelCcvButuc(B, A)", "B 2"}});
    // The top is curved, so the rule does not apply. That is decided before the arguments are
    // looked at, hence no complaint about the empty Otel().
    Expect(Side(RootOf(Window("arched")), ppSus), {{"Otel(S1)", ""}, {"Otel()", ""}});

    TProfileLinks nearly = Side(RootOf(window), ppSus);
    // A length that misses the limit of 1000 by a rounding error must still count as reaching it;
    // a plain comparison would fall back to S1.
    nearly.Lungime -= 2e-13;
    Expect(nearly, {{"Otel3(Sus, S1, 0, S2, 1000)", "S2 1.8"}});

    TProfileLinks withOwn = Side(RootOf(window), ppSus);
    // A profile with a steel of its own refuses the rule's one, so the message comes instead of
    // S1.
    withOwn.Profil.CodOtel = "S3";
    Expect(withOwn, {{"Otel(S1)", "Profilul Bar are o armatură definită. Se vor ignora funcțiile "
                                  "de armatură."}});
}

TEST_F(BuiltInRules, AskConditions) {
    TFereastraUsa& door = Window("door");
    // What follows the condition is the name of another rule and its arguments, and conditions can
    // be nested, as IfRama with IfPosition shows. A semicolon parts alternatives, while in
    // B70.901&V2 both parts must hold. The rule behind a condition that holds is looked up, so
    // IfNotOption(WRAP, Gone) reports that Gone does not exist.
    Expect(Side(SashOf(door), ppJos), {{"IfPrag(BucPerArt, B, 1)", "B 2"},
                                       {"IfPrag(Otel, S1)", ""}, // too few arguments for it
                                       {"IfNotPrag(BucPerArt, B, 1)", ""},
                                       {"IfCodPrag(X;B70.901, BucPerArt, B, 1)", "B 2"},
                                       {"IfCodPrag(B70.901&V2, BucPerArt, B, 1)", ""},
                                       {"IfRama(B70.901, IfPosition, b, BucPerArt, B, 1)", "B 2"},
                                       {"IfPosition(V, BucPerArt, B, 1)", ""},
                                       {"IfSubSerie(Thermo; Standard, BucPerArt, B, 1)", "B 2"},
                                       {"IfNotDelivOnWnd(BucPerArt, B, 1)", "B 2"},
                                       {"IfOption(WRAP, BucPerArt, B, 1)", ""},
                                       {"IfNotOption(WRAP, Gone)", "Bar - Nu există funcția: Gone"},
                                       {"ifUsaPBucPerArt(A, 2)", "A 4"}});
    // A condition with a plus stands on a line of its own and governs the line after it. On the
    // frame's side IfRama(X) and IfNotRama(X) both give nothing, so the second is not simply the
    // reverse of the first.
    Expect(Side(RootOf(door), ppSt), {{"+ifCCV(INT)\nBucPerArt(B, 1)", "B 2"},
                                      {"+ifNotCCV(B70.205)\nBucPerArt(B, 1)", ""},
                                      {"+ifToc(Jos, prag)\nBucPerArt(B, 1)", "B 2"},
                                      {"+ifToc(Parent, B70.901)\nBucPerArt(B, 1)", ""},
                                      {"IfCcv(B70.205, BucPerArt, B, 1)", "B 2"},
                                      {"IfRama(X, BucPerArt, B, 1)", ""},
                                      {"IfNotRama(X, BucPerArt, B, 1)", ""}});

    TFereastraUsa& pair = Window("double-sash");
    Expect(Side(SashOf(pair), ppSus), {{"IfCodStulp(B70.351, BucPerArt, B, 1)", "B 2"},
                                       {"IfCodStulp(X, BucPerArt, B, 1)", ""},
                                       {"IfNotCodStulp(X, BucPerArt, B, 1)", ""}});
    // The mullion between the leaves ends on the top and on the bottom bar, so the condition holds
    // for both. The left bar is not touched by it, and there the negated rule runs.
    for (const TPozitieProfilSDSJ end : {ppSus, ppJos})
        Expect(Side(RootOf(pair), end), {{"IfStulp(BucPerArt, B, 1)", "B 2"}});
    Expect(Side(RootOf(pair), ppSt), {{"IfNotStulp(BucPerArt, B, 1)", "B 2"}});
}

TEST_F(BuiltInRules, ConnectMullionsByWhatTheirEndsMeet) {
    TFereastraUsa& cross = AddWindow(*Order, {1200, 1200});
    // A transom at half height and a mullion in each half make a cross, so each short mullion has
    // one end on the frame and one on the transom.
    const std::vector<TOchi*> halves = AddTransoms(RootOf(cross), {600});
    AddMullions(*halves[0], {600});
    AddMullions(*halves[1], {600});
    // The frame end takes A, 1 × 2 pieces = 2, and the transom end B, 2 × 2 = 4. With B70.101 as a
    // further argument B drops out.
    Expect(Mullion(*halves[0]), {{"LegaturaT(A, B, C, 1, 2, 3)", "A 2; B 4"},
                                 {"LegaturaT(A, B, C, 1, 2, 3, B70.101)", "A 2"}});
    // Both ends of the transom fall under the second pair of LegaturaT2: 2 × 2 ends × 2 pieces =
    // 8. A frame side is no mullion, and there even LegaturaT without arguments stays silent.
    Expect(Mullion(RootOf(cross)), {{"LegaturaT2(A, 1, B, 2, C, 3, , )", "B 8"}});
    Expect(Side(RootOf(cross), ppSus), {{"LegaturaT()", ""}});

    TOchi& triangle = RootOf(Window("triangle"));
    // The mullion stands square on one bar and meets a slanting one at its other end. The slanting
    // end takes the third article, 3 × 2 = 6.
    AddMullions(triangle, {500});
    Expect(Mullion(triangle), {{"LegaturaT(A, B, C, 1, 2, 3)", "A 2; C 6"},
                               {"LegaturaT2(A, 1, , , , , C, 3)", "A 2; C 6"},
                               {"MDebBnd1U(M01E, M01U)", "M01E 1.4; M01U 5"},
                               {"MFrezareBnd(M09, M09U, M11)", "M09 1.8; M09U 6"}});

    // The top slants from 0 to 400, while the two transoms lie level below it.
    TFereastraUsa& shaped =
        AddWindow(*Order, {.Width = 900,
                           .Height = 2100,
                           .Outline = {{{0, 0}}, {{900, 400}}, {{900, 2100}}, {{0, 2100}}}});
    const std::vector<TOchi*> rows = AddTransoms(RootOf(shaped), {800, 600});
    for (TOchi* row : rows)
        AddMullions(*row, {450});
    // The middle row's mullion runs from transom to transom, so both ends count as B, 2 × 2 × 2 =
    // 8, and the slanting top has no effect on it.
    Expect(Mullion(*rows[1]),
           {{"LegaturaT(A, B, C, 1, 2, 3)", "B 8"}, {"LegaturaT2(A, 1, , , B, 2, C, 3)", "B 8"}});
}

TEST_F(BuiltInRules, CountLabour) {
    // These rows set one minute a piece, so the quantities below show directly which kind of
    // labour was taken.
    Engine.AddRows("Manopera.cds", "CategorieConsum: Labour\nAplicare: buc\nMinute: 1\n"
                                   "| Cod_Mag |\n| M02 |\n| M93 |\n| M05 |\n| M89 |\n| M86 |");
    // All six kinds are asked for at once, and the outline decides which of them count: M02 and
    // M05 for the rectangle, M89 and M93 for the triangle, M83 and M86 for the round window.
    const char* byCorners = "MT(M02)\nMT(M93)\nMT(M05)\nMT(M89)\nMT(M86)\nMT(M83)";
    // The limits are inclusive: with 1200 the window 1200 high still takes M04, with 1199 it takes
    // M06, and MDebTC2_1U changes over in the same way at the bar's 1000. M11 costs four minutes,
    // so a perimeter of 4.4 m × 0.5 × 2 pieces × 4 = 17.6.
    Expect(Side(RootOf(Window("fixed")), ppSus), {{"MT(M17, 2)", "M17 6"},
                                                  {byCorners, "M02 2; M05 2"},
                                                  {"MSudura4(M04, M06, M07, 1200)", "M04 2.5"},
                                                  {"MSudura4(M04, M06, M07, 1199)", "M06 4"},
                                                  {"MDebTC2_1U(M01, M01E, M01U, 1000)", "M01 1.6"},
                                                  {"MDebTC2_1U(M01, M01E, M01U, 999)", "M01E 2.8"},
                                                  {"MRegNereg(M11, 2, M12, 1)", "M11 16"},
                                                  {"MLObj(perimeter, M11, 0.5)", "M11 17.6"}});
    Expect(Side(RootOf(Window("triangle")), ppJos),
           {{byCorners, "M89 2; M93 2"},
            {"MSudura4(M04, M06, M07, 2800)", "M06 2; M07 6"},
            {"MRegNereg(M11, 2, M12, 1)", "M12 1.2"}});
    Expect(Side(RootOf(Window("round")), ppSus), {{"MT(M86)\nMT(M83)", "M83 2; M86 2"}});
    // This reads the rows of the list just run: M83 is priced by the piece, M86 by the minute.
    EXPECT_EQ(Column({"UM", "PretCuTaxe"}), QStringList({"buc 35", "min 0.3"}));
}

TEST_F(BuiltInRules, WeighWhatTheItemHasConsumedSoFar) {
    // G weighs 500 g a metre, so the 2 m that the list adds first come to 1 kg.
    Change("G", {{"Gramaj", 500}});
    Script("procedure Weigh; begin WarnMsg := FloatToStr(Val.WindowWeightKg) end;");
    TFereastraUsa& window = Window("fixed");
    window.FNrBucati = 2;
    const TProfileLinks bar = Side(RootOf(window), ppSus);
    TDateList& tables = Engine.DateList();
    // The weight is summed from consumption tables, so the links must be pointed at them before
    // the list runs.
    Links.cdsCnsPart = &tables.cdsConsumPart;
    Links.cdsCnsElmPart = &tables.cdsConsumElmPart;
    Links.sSubPozitie = "F000";
    // The order inside the list counts: mlPerml has to come first, as the labour and the script
    // weigh what has been added by then.
    Links.PrelucreazaLegaturiProfile("mlPerml(G, 0)\nMLObj(weight, M11)\nWeigh", Caller(), bar);
    // The two windows weigh 1 kg, at 4 minutes a kilogram.
    EXPECT_EQ(Column({"Cod_Mag", "Cantitate"}, &tables.cdsConsumPart),
              QStringList({"G 2", "M11 4"}));
    ASSERT_EQ(Node.Count(), 1);
    // The script's WarnMsg ends up as the one child of the node and shows the weight it saw, 1 kg.
    EXPECT_EQ(Node.Child(0)->Text(), "1");
}

TEST_F(BuiltInRules, PlaceDrainsOnTheFrameAndItsTransoms) {
    TFereastraUsa& window = Window("divided"); // 1800 wide, with one transom: four drains each
    const auto outcome = [&](const QString& list) {
        Forget();
        Links.PrelucreazaLegaturiScurgere(list, Caller(), {Tab.cdsProfile, Tab.cdsProfilePreturi},
                                          window, 2);
        return Outcome();
    };
    // Four drains on each of two bars in two windows make 16. With T the labour falls from 8 to 4,
    // as the transom alone is left, and the dash leaves the drain article out. A margin of 2000
    // does not fit into 1800 and gives nothing.
    EXPECT_EQ(outcome("Picuratori(150, 600, M30)"), "DC.W 16; M30 8");
    EXPECT_EQ(outcome("Picuratori(150, 600, M30, -, T)"), "M30 4");
    EXPECT_EQ(outcome("Picuratori(2000, 600, M30)"), "");
}

TEST_F(BuiltInRules, BuildAnAccessoryFromItsParts) {
    TAccesoriu sill;
    sill.Denumire = "Outer sill 180";
    sill.X = 1210;
    // Locate puts the table on the sill's row, which FunctiiArticol reads in both calls below, so
    // it has to succeed first.
    ASSERT_TRUE(Tab.cdsAccesorii->Locate("Denumire", sill.Denumire));
    Links.PrelucreazaLegaturiAccesorii(
        Links.FunctiiArticol(*Tab.cdsAccesorii), Caller(),
        {.Table = Tab.cdsAccesorii, .Table2 = Tab.cdsAccesoriiComp, .PAcc = &sill, .Cant = 2});
    // Two sills take two caps each.
    EXPECT_EQ(Outcome(), "GLE.CAP 4; GLE.P180 2.7");

    const TArrayOfTAccesoriuDebitare pieces = Links.ArticoleDeDebitatDinAccExp(
        Links.FunctiiArticol(*Tab.cdsAccesorii), Caller(),
        {.Table = Tab.cdsAccesorii, .Table2 = Tab.cdsAccesoriiComp, .PAcc = &sill});
    // The cutting list holds the profile but not the caps. Its piece is 1250 mm, 40 more than X,
    // and is counted once because no quantity is passed here.
    ASSERT_EQ(pieces.size(), 1u);
    EXPECT_EQ(std::tuple(pieces[0].Cod, pieces[0].Lung, pieces[0].NrBuc, pieces[0].U1),
              std::tuple("GLE.P180", 1250, 1, 90));
}

TEST_F(BuiltInRules, SurviveOddArgumentsAnywhere) {
    // A lower bound, so that new rules do not break the test while a lost group of them does.
    EXPECT_GE(AllRules().size(), 104u);
    // The words mix empty text, the limits of int, NAN, a division by zero, a nested steel without
    // its closing bracket, real codes and names of rules and objects.
    const QStringList words{"",   "0",       "-1",  "1",   "2147483647", "0.5",    "NAN",
                            "A",  "K",       "G",   "M01", "parent",     "Otel2(", "B70.201",
                            "St", "plating", "1/0", "MT",  "ClrFld:Cod", "sashes", "-2147483648"};
    // The first bar is empty and the second has a table but no opening, so a rule that reaches for
    // either without asking fails here.
    const std::vector<TProfileLinks> bars{{},
                                          {.Table = Tab.cdsProfile, .NrTeu = 7, .NrBuc = 1},
                                          Side(SashOf(Window("double-sash")), ppJos),
                                          Side(RootOf(Window("round")), ppSus),
                                          Mullion(RootOf(Window("divided")))};
    Links.swCuMontaj = true;
    // The fixed seed gives the same arguments on each run, so a failure can be repeated.
    std::mt19937 random(1);
    for (const TRule& rule : AllRules()) {
        // round % 10 is the number of arguments, 0 to 9, and round / 10 picks the bar. The 150
        // rounds thus try each number of arguments three times on each of the five bars.
        for (int round = 0; round < 150; ++round) {
            QStringList arguments;
            for (int i = round % 10; i > 0; --i)
                arguments.append(words[qsizetype(random() % size_t(words.size()))]);
            const QString item = rule.Nume + "(" + arguments.join(',') + ")";
            try {
                Outcome(item, bars[size_t(round / 10) % bars.size()]);
            } catch (const Exception& error) { // only a column that the colours lack
                // The word ClrFld:Cod asks for a column named Cod, and an error that names it is
                // let through. Any other message fails the test.
                ASSERT_TRUE(error.Message().contains("'Cod'")) << qPrintable(item) << error.what();
            }
            const QString figures = Column({"Cantitate", "NrBuc", "PretCuTaxe"}).join(' ');
            ASSERT_FALSE(figures.contains("nan") || figures.contains("inf")) << qPrintable(item);
            // After each call, even one that ended in an exception, the context must be empty
            // again, or the next rule would see the bar of the one before.
            ASSERT_TRUE(!Links.Context.IOchi && !Links.Context.ITable && !Links.Context.INod &&
                        Links.Context.IFunctie.isEmpty());
        }
    }
}

} // namespace
