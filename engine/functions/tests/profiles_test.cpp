/*
 * Checks how a profile's record is filled from its table row and colour tables, how the lists
 * offered for frames, sashes and mullions are narrowed, and how steel is found for a profile.
 * Three fixtures extend the sample series, one for each of these areas. Most tests change
 * catalogue rows first and fetch a dataset afterwards, so that the code under test sees the
 * change. The list tests look at two results, the rows that remain and the row left current,
 * because the current row is the proposed choice.
 */
#include "engine/core/settings/settings.h"
#include "engine/functions/profiles/profile_lists.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/functions/tests/sample_series.h"
#include "engine/testing/neutral_rules.h"

namespace {

class ProfileRows : public TSampleSeriesTest {
protected:
    // The profile comes in by value, so a test can start from an earlier record without altering
    // it. Since Messages is passed along, a colour that is missing is reported here and does not
    // raise.
    TProfil Fill(const QString& code, const TCuloareSimplu& colour, TProfil profile = {},
                 TPozitieProfilSDSJ side = ppNu) {
        const auto row = Profiles(code);
        TBazaDateCDS& tables = Tables();
        ExtrageProfilDinTabel(Engine, profile,
                              {*row, tables.cdsCulori, tables.cdsCuloriApl, tables.cdsCuloriPlc},
                              {SamplePvcSeries, colour, "Silver", "matt", side}, {&Messages, "F1"});
        return profile;
    }

    const TCuloareSimplu White{"White", {}, {}, {}};
};

class ProfileLists : public TSampleSeriesTest {
protected:
    // The category goes into the filter that the tests check, so it can also carry text with
    // apostrophes.
    TAlegereProfil Window(const QString& itemType, const QString& category = "Alb") {
        return {.Profile = *Tables().cdsProfile,
                .SetariSeriiPr = *Tables().cdsSetariSeriiProfile,
                .TipFerUsa = itemType,
                .CatCul = category,
                .InSetariInitiale = true};
    }
    static QString CodeOf(const TDataSet& list) { return TCurrentRow(list).Text("Cod_Mag"); }
};

class Steel : public TSampleSeriesTest {
protected:
    // Stands in for the user's scripts. A call without parameters answers true, which is not a
    // list of steels, and other names return their parameters as lines.
    struct TScripts : TNeutralRules {
        bool ExistaFunctieScript(const QString& name) override { return name != "Missing"; }
        QVariant FunctieArmaturaSel(const QString& name, const QStringList& parameters,
                                    const QString&, const TCuloareSimplu&) override {
            // The answer contains the same call again, so expanding it blindly would repeat
            // without end.
            if (name == "Itself")
                return "OZ.40x50\r\nItself()";
            // Each answer holds two new calls with longer parameters. No call is ever repeated, so
            // remembering the calls already made would not stop the expansion; it needs a limit of
            // another kind.
            if (name == "Endless")
                return QString("Endless(%1a)\r\nEndless(%1b)").arg(parameters.value(0));
            return parameters.isEmpty() ? QVariant(true) : parameters.join("\r\n");
        }
    } Scripts;

    // The scripts must be set and the entries stored before the list is completed, and the steel
    // table needs its columns before it can take rows.
    std::unique_ptr<TClientDataSet> ListFor(const QString& entries, const QString& itemType) {
        Engine.Rules.Set(&Scripts);
        ChangeProfile("B70.101", {{"Armaturi", entries}});
        auto steels = std::make_unique<TClientDataSet>();
        SelProfil_CreazaTabelOtel(*steels);
        const auto profiles = Profiles("B70.101"); // one cursor serves as both
        SelProfil_CompleteazaTabelOtel(Engine, *steels, {*profiles, *profiles, {}, itemType});
        return steels;
    }
};

} // namespace

TEST_F(ProfileRows, FillARecordAndLeaveItsIdentifiers) {
    // These three values tell what a refill keeps: the identifier and the steel's code survive,
    // while TipPrindere1 is set back to 0.
    TProfil old;
    old.IDUnicProfil = 41;
    old.CodOtel = "Kept";
    old.TipPrindere1 = 2;
    const TProfil mullion = Fill("B70.301", {"White", "", "Golden oak", "Anthracite"}, old);
    EXPECT_EQ(mullion.Marca, "Brădet");
    EXPECT_EQ(mullion.TipProfilConsDeb, "Bandou");
    EXPECT_EQ((QList{mullion.C_Total, mullion.C_Int, mullion.C_GeamBaza, mullion.C_Bandou2,
                     mullion.C_Otel1}),
              (QList<double>{42, 22, 27, -3, 10}));
    // The Anthracite foil for the rebate is dropped without a message, and the empty inner face
    // stays empty.
    EXPECT_EQ(mullion.GetCulori(), (TCuloareSimplu{"White", "", "Golden oak", ""}));
    EXPECT_EQ(mullion.CulAplExt.CategoriePret, "Folie");
    EXPECT_FALSE(mullion.ArePlacareExt()); // the series has no claddings
    EXPECT_EQ(mullion.IDUnicProfil, 41);
    EXPECT_EQ(mullion.CodOtel, "Kept");
    EXPECT_EQ(mullion.TipPrindere1, 0);
    EXPECT_FALSE(Messages.HasChildren());
}

TEST_F(ProfileRows, BottomGapSquareCutsAndCladding) {
    Engine.AddRows("B70CuloriPlc.cds", "Culoare: Silver\nCodCuloare: S1");
    // C_LuftJos replaces the usual gap at the bottom side alone: 3 for ppJos, but still 12 for
    // ppSt and for B70.105, which was not given a value of its own.
    ChangeProfile("B70.101", {{"C_LuftJos", 3}, {"UnghiDebitareMin", 90}});
    const TProfil bottom = Fill("B70.101", White, {}, ppJos);
    EXPECT_EQ(bottom.C_Luft, 3);
    EXPECT_TRUE(bottom.UnghiIntregStDr());
    EXPECT_EQ(bottom.CulPlcExt.CodCuloare, "S1");
    EXPECT_EQ(Fill("B70.101", White, {}, ppSt).C_Luft, 12);
    EXPECT_EQ(Fill("B70.105", White, {}, ppJos).C_Luft, 12);

    // Starting from a record that already has White and a cladding shows that a profile without a
    // colour category clears the old colours and does not merely skip them.
    ChangeProfile("B70.101", {{"CategorieCuloare", ""}});
    const TProfil plain = Fill("B70.101", White, bottom);
    EXPECT_EQ(plain.CulBaza, TCuloareBaza());
    EXPECT_EQ(plain.CuloarePlcObs, "");
}

TEST_F(ProfileRows, AListedTotalWidthSurvivesInAnyLocale) {
    ChangeProfile("B70.101", {{"ListaC_Total", "66, 70.5,76"}});
    // Romanian writes decimals with a comma, which is the separator in this list. 70.5 must still
    // be read and written with a point.
    QLocale::setDefault(QLocale(QLocale::Romanian));
    const auto row = Profiles("B70.101");
    EXPECT_EQ(ListaCotaTotal(*row), "66\r\n70.5\r\n76");
    EXPECT_EQ(C_TotalDinListaCotaTotal(70.5, *row), 70.5);
    // A width that is not listed falls back to the first one, 66, and not to the nearest.
    EXPECT_EQ(C_TotalDinListaCotaTotal(70, *row), 66);
    // The default locale belongs to the whole process, so it is put back for the tests that
    // follow.
    QLocale::setDefault(QLocale::system());
}

TEST_F(ProfileRows, TheBaseColourDecidesWhichFoilsAreTaken) {
    // The profile has to allow a foil in the rebate as well; otherwise the F expected under rules
    // 1 and 2 could not appear.
    ChangeProfile("B70.101", {{"PermiteCulAplFlt", "X"}});
    const QString oak = "Golden oak";
    // The position in the array is the rule. Under rule 5 one face may have foil, and with oak
    // offered on both the inner one wins.
    const char* const taken[] = {"", "IEF", "IEF", "IE", "IE", "I", "I", "E"};
    for (int rule = 0; rule <= 7; ++rule) {
        Engine.ChangeRows("B70Culori.cds", "Culoare='White'", {{"TipCuloriApl", rule}});
        const TProfil frame = Fill("B70.101", {"White", oak, oak, oak});
        const auto faces = [](bool inner, bool outer, bool rebate) {
            return std::string(inner ? "I" : "") + (outer ? "E" : "") + (rebate ? "F" : "");
        };
        const TCuloareSimplu got = frame.GetCulori();
        EXPECT_EQ(faces(got.AplInt == oak, got.AplExt == oak, got.AplFlt == oak), taken[rule]);
        // The record's permissions must agree with the foils it kept, so both are held against the
        // same entry.
        EXPECT_EQ(faces(frame.PermiteCulAplInt, frame.PermiteCulAplExt, frame.PermiteCulAplFlt),
                  taken[rule]);
    }
    Engine.ChangeRows("B70Culori.cds", "Culoare='White'", {{"TipCuloriApl", 8}});
    EXPECT_THROW(Fill("B70.101", White), Exception);
}

TEST_F(ProfileRows, AMissingFoilIsReportedOrRaised) {
    const TCuloareSimplu pink{"White", "Pink", {}, {}};
    TProfil frame = Fill("B70.101", pink);
    ASSERT_EQ(Messages.Count(), 1);
    EXPECT_EQ(Messages.Child(0)->Text(), "F1 - Nu există culoarea aplicată \"Pink\"!");
    // The same missing foil raises here because no place for reports is passed.
    EXPECT_THROW(
        ExtrageCuloriPrDinTabel(
            Engine, {*Profiles("B70.101"), Tables().cdsCulori, Tables().cdsCuloriApl}, pink, frame),
        Exception);
}

TEST_F(ProfileRows, ADripBarTakesTheOuterColour) {
    const auto colourOf = [&](const QString& carrier, const QString& carrierCategory) {
        TProfil bar;
        // The bar's row is of the category Alb. A carrier of that category hands over its colour;
        // for one of the category Color the answer is White, until the carrier's colour names an
        // outer colour, which then wins.
        ExtrageProfilLacrimarDinTabel(
            Engine, bar, {*Profiles("B70.101"), Tables().cdsCulori, Tables().cdsCuloriApl},
            {SamplePvcSeries, {carrier, {}, {}, {}}}, carrierCategory);
        return bar.CulBaza.Culoare;
    };
    EXPECT_EQ(colourOf("Anthracite", "Color"), "White"); // the row is of the category Alb
    EXPECT_EQ(colourOf("Anthracite", "Alb"), "Anthracite");
    Engine.ChangeRows("B70Culori.cds", "Culoare='Anthracite'", {{"CuloareExt", "Golden oak"}});
    EXPECT_EQ(colourOf("Anthracite", "Color"), "Golden oak");
}

TEST_F(ProfileLists, ASubSeriesAcceptsProfilesThatExist) {
    const auto rows = SmallTable("Cod_Mag Varianta", {{"A1"}, {"B2", "01"}, {"B2", "02"}, {"O'K"}});
    // Codes with a variant get a condition of their own, and plain codes are gathered in one list.
    EXPECT_EQ(CreazaFiltruExSubSerie(*rows, "A1\r\nB2,01\r\n// C3"),
              "(Cod_Mag='B2'AND Varianta='01'OR Cod_Mag IN ('A1'))");
    // A list that names no existing profile must hide everything, whereas the blank list below
    // sets no limit. Returning an empty filter in both cases would show all the profiles.
    EXPECT_EQ(CreazaFiltruExSubSerie(*rows, "C3\r\nB2, 03"), "(0=1)");
    EXPECT_EQ(CreazaFiltruExSubSerie(*rows, " \r\n"), "");
    // The filter is also run, which proves that the apostrophe in O'K is quoted in a form the
    // dataset accepts.
    rows->SetFilter(CreazaFiltruExSubSerie(*rows, "O'K\nB2 , 02"));
    rows->SetFiltered(true);
    EXPECT_EQ(RowsAsText(*rows), (QStringList{"B2|02", "O'K|"}));
    // An entry without a variant accepts any variant, so A1 passes with 7, while "B2, 01" turns
    // down 02.
    EXPECT_TRUE(ProfilSubSerie({" A1 ", "B2, 01"}, "A1", "7"));
    EXPECT_FALSE(ProfilSubSerie({" A1 ", "B2, 01"}, "B2", "02"));
}

TEST_F(ProfileLists, TheCurrentProfileComesBeforeSimilarOnesAndTheDefault) {
    using enum TFieldKind;
    const auto all = TableForTests(
        {{"Cod_Mag", WideString, 9},
         {"Varianta", WideString, 9},
         {"VariantaImplicita", Boolean},
         {"CoduriSimilare", WideMemo}},
        {{"P1", "V1"}, {"P1", "V2", true}, {"A,B"}, {"Old", "", false, "Gone\r\nP1, V1"}});
    TClientDataSet list;
    // The clone shares the rows of all but has its own filter and position, so Old is hidden in
    // the list and can still be found in the full table.
    list.CloneCursor(*all);
    list.SetFilter("Cod_Mag <> 'Old'");
    list.SetFiltered(true);
    const auto row = [&](const QString& byDefault, const QString& current) {
        return SeteazaProfilulImplicit(*all, list, byDefault, current) ? list.RecNo() : 0;
    };
    // A comma divides code and variant, so one inside a code is written as an entity.
    EXPECT_EQ(row("A&#44;B", ""), 3);
    // Without a variant the row marked VariantaImplicita is preferred, hence row 2 and not row 1.
    EXPECT_EQ(row("A&#44;B", "P1"), 2);
    // Old is not in the list, so its similar codes are tried in order: Gone does not exist, and
    // "P1, V1" gives row 1 before the default, row 3, is considered.
    EXPECT_EQ(row("A&#44;B", "Old"), 1);
    EXPECT_EQ(row("P1 , V1", "Gone"), 1);
    EXPECT_EQ(row("Old", ""), 1);
    EXPECT_EQ(row("Gone", ""), 0);
    EXPECT_EQ(row("", ""), 0);
}

TEST_F(ProfileLists, MullionsByPlaceWithTheirDefaults) {
    using enum TTipPrImplicitImpartire;
    const auto mullions = Profiles(), steels = Profiles();
    // Filtering and moving to the default would each scroll the list; its owner must be told once,
    // when both are done.
    int scrolls = 0;
    mullions->AfterScroll = [&](TDataSet&) { ++scrolls; };
    Impartire_SeteazaFiltruProfil(Engine, *mullions, *steels, Window("Fereastra"), {}, Stulp);
    EXPECT_EQ(ColumnOf(*mullions, "Cod_Mag"), "B70.301|B70.351");
    // The default is the second row of the list, so this would fail if the list were simply left
    // at its start.
    EXPECT_EQ(CodeOf(*mullions) + CodeOf(*steels), "B70.351OZ.30x12");
    EXPECT_EQ(scrolls, 1);
    Impartire_SeteazaFiltruProfil(Engine, *mullions, *steels, Window("Usa"), {.OchiInToc = false},
                                  Bandou);
    EXPECT_EQ(CodeOf(*mullions), "B70.305");
    Impartire_SeteazaFiltruProfil(Engine, *mullions, *steels, Window("Usa", "x' OR 'a'='a"), {},
                                  Bandou);
    EXPECT_TRUE(mullions->IsEmpty());
}

TEST_F(ProfileLists, SashesByItemTypeAndZone) {
    const auto sashes = Profiles(), dripBars = Profiles(), sashMullions = Profiles();
    sashes->SetFiltered(true);
    const auto offered = [&](const QString& itemType, bool inward, bool withoutHidden) {
        Ccv_SeteazaFiltruProfil(Engine, {*sashes, *dripBars, *sashMullions}, Window(itemType),
                                inward, withoutHidden);
        return ColumnOf(*sashes, "Cod_Mag");
    };
    EXPECT_EQ(offered("Fereastra", true, true), "B70.201");
    EXPECT_EQ(offered("Usa", false, true), "B70.206");
    // With hidden profiles included, B70.201 also comes back for doors, but B70.205 remains the
    // current row.
    EXPECT_EQ(offered("Usa", true, false), "B70.201|B70.205");
    EXPECT_EQ(CodeOf(*sashes), "B70.205");

    ChangeProfile("B70.201", {{"ZoneOf", "B"}});
    Engine.SetariOV().SetZoneOfertare("A");
    EXPECT_FALSE(ProfileExVizualizare(Engine, *Profiles("B70.205"), "UsaBalcon"));
    EXPECT_TRUE(ProfileExVizualizare(Engine, *Profiles("B70.205"), "Fereastra"));
    // True means that the profile is hidden. B70.201 was offered for windows above and is hidden
    // now because its zone, B, differs from the offer's zone, A.
    EXPECT_TRUE(ProfileExVizualizare(Engine, *Profiles("B70.201"), "Fereastra"));
}

TEST_F(ProfileLists, ASashPrescribesADripBarAboveSomeThresholds) {
    Engine.AddRows("B70Profile.cds", "Cod_Mag: L1\nTip_Profil: Lacrimar");
    const auto dripBars = Profiles();
    TProfil bottom;
    bottom.Cod = "B70.901";
    const auto answer = [&](const QString& bars, const QString& thresholds) {
        const auto sash = SmallTable("CodLacrimar Lacrimar_CoduriPrag", {{bars, thresholds}});
        return Ccv_SeteazaTabelLacrimarDupaCcv(
            Engine, *dripBars,
            {*Tables().cdsProfile, *Tables().cdsCulori, sash.get(), bottom, "White", "Usa"});
    };
    // L9 does not exist, so the next bar, L1, is taken. The threshold's code matches in spite of
    // its case.
    EXPECT_EQ(answer("L9\r\nL1", "b70.901"), TLacrimarPrescris::Gasit);
    EXPECT_EQ(CodeOf(*dripBars), "L1");
    // An empty list of thresholds covers any threshold, so the prescription applies and its bar is
    // missing. A list without this threshold means that nothing is prescribed.
    EXPECT_EQ(answer("L9", ""), TLacrimarPrescris::Lipsa);
    EXPECT_EQ(answer("L9", "Other"), TLacrimarPrescris::Nu);
    EXPECT_EQ(answer("", ""), TLacrimarPrescris::Nu);
}

TEST_F(Steel, IsCutInWholeSteps) {
    const auto length = [](double bar, int least, int step) {
        return LungimeOtelDupaPasArmatura(*SmallTable("#C_OtelMin #PasArmatura", {{least, step}}),
                                          bar);
    };
    // A bar shorter than the minimum gets no steel, which is written as length 0.
    EXPECT_EQ(length(1000, 1200, 400), 0);
    EXPECT_EQ(length(1250, 0, 400), 1200);
    // 1199.999999999 divided by 400 falls just short of 3. Rounding down without a tolerance would
    // lose a whole step and give 800.
    EXPECT_EQ(length(1199.999999999, 0, 400), 1200);
    // A step of 1 leaves the length alone and does not cut it to 1250.
    EXPECT_EQ(length(1250.5, 0, 1), 1250.5);
}

TEST_F(Steel, EntriesBecomeRows) {
    ChangeProfile("OZ.30x38", {{"ExVizualizareUsa", "X"}, {"Ix", 7}, {"Iy", 2}});
    // The empty first line offers the choice of no steel. The text "other" is not taken as a
    // drawing function, so that row shows DXF(,-20,9) instead.
    const QString entries = "\r\nOZ.30x28>other\r\nOZ.30x38, ix>DXF(X,1,2)";
    const auto steels = ListFor(entries, "Fereastra");
    EXPECT_EQ(TCurrentRow(*steels).Text("Denumire"), "Fără armătură");
    EXPECT_EQ(ColumnOf(*steels, "FunctieDXF"), "|DXF(,-20,9)|DXF(X,1,2)");
    steels->Last();
    // The mark "ix" puts the value of Ix, 7, in the place of Iy, which was 2.
    EXPECT_EQ(TCurrentRow(*steels).Real("Iy"), 7);
    EXPECT_EQ(ColumnOf(*ListFor(entries, "Usa"), "Cod_Mag"), "|OZ.30x28");
}

TEST_F(Steel, CallsAreReplacedInPlaceAndAlwaysEnd) {
    // Missing and None add nothing, Itself gives its steel once, and Endless stops without a row.
    // The last entry proves that the list is still read to its end after them.
    const auto steels = ListFor(
        "Missing(1)\nThese(OZ.30x12, OZ.40x28)\nNone()\nItself()\nEndless(x)\nOZ.30x28", "Usa");
    EXPECT_EQ(ColumnOf(*steels, "Cod_Mag"), "OZ.30x12|OZ.40x28|OZ.40x50|OZ.30x28");
}

TEST_F(Steel, TheChosenOneOrTheFirst) {
    const auto chosen = [&](const QString& entries, const QString& code) {
        const TOtelAles steel = CodOtelAlesSiFunctieDXF(
            Engine, *SmallTable("Cod_Mag Armaturi", {{"B70.101", entries}}), code);
        return steel.Cod + '|' + steel.FunctieDXF;
    };
    EXPECT_EQ(chosen("S1>F1\r\nS2>F2", ""), "S1|F1");
    EXPECT_EQ(chosen("S1>F1\r\nS2>F2", "S2"), "S2|F2");
    // A chosen steel that is not among the entries is kept, with the same function that it gets
    // when an entry names none.
    EXPECT_EQ(chosen("S1>F1\r\nS2>F2", "OZ.30x28"), "OZ.30x28|DXF(,-20,9)");
    EXPECT_EQ(chosen("S1, ix>F1\r\nS2,IX>F2", ""), "S1|F1");
    EXPECT_EQ(chosen("S1, ix>F1\r\nS2,IX>F2", "S2"), "S2|F2");
    // Without a choice the first line decides, and here it is the empty one, meaning no steel,
    // although S1 follows.
    EXPECT_EQ(chosen("\r\nS1>F1", ""), "|");
    EXPECT_EQ(chosen("", "S1"), "|");
}
