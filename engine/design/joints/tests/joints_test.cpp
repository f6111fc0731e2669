/*
 * Checks how corners and mullions get their joints, and which mullions the welder may take. The
 * corner tests put rows into the joint table and read back the ids and allowances stored in the
 * profiles. The mullion tests write a profile with a numbered rule into the catalogue, divide a
 * window and run the logic that sets a kind of fixing at each end. The welder tests change the
 * settings in the engine's variables and compare where the chosen mullions stand. Settings stay in
 * the engine between the steps of a test, so the order of the steps matters.
 */
#include "engine/core/variables.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/joints/mullion_fixing.h"
#include "engine/design/joints/weldable_mullions.h"
#include "engine/design/tests/opening_fixture.h"
#include "foundation/cache/folder_cache.h"

namespace {

// Corners

class CornerJoints : public TOpeningTest {
protected:
    TZDClientDataSet Joints;

    // Without rows the table still opens with the joints that the test catalogue has, such as
    // T101R.
    void AddJoints(const QString& rows) {
        AddCatalogueRows(Engine.DateCache(), "B70ImbinariColt.cds", rows);
        Engine.DateCache().OpenTable(Joints, "B70ImbinariColt.cds");
    }

    static TProfil Bar(const QString& code, const QString& colourCategory = {}) {
        TProfil bar = HandMadeBar("Toc", 70, 50);
        bar.Cod = code;
        bar.CulBaza.CategorieCuloare = colourCategory;
        return bar;
    }
};

TEST_F(CornerJoints, TheMostParticularDefaultWinsUnlessOneWasChosen) {
    // A default needs the X under Implicit, so "chosen" is found only when it is already stored,
    // though it names both bars exactly. A match on the first bar's category outranks one on the
    // second bar. Of the two general rows "any1" wins although "any2" stands before it, so the
    // order of the rows doesn't decide.
    AddJoints("CodProfil1: A\nCodProfil2: B\n"
              "| IDUnicImbinare | CatCul1 | TipProfil1 | CatCul2 | TipProfil2 | Implicit |\n"
              "| any2           | ALL     | ALL        | ALL     | ALL        | X        |\n"
              "| any1           | ALL     | ALL        | ALL     | ALL        | X        |\n"
              "| second         | ALL     | ALL        | Color   | Toc        | X        |\n"
              "| first          | Color   | ALL        | ALL     | ALL        | X        |\n"
              "| chosen         | Color   | Toc        | Color   | Toc        |          |");
    const struct {
        const char *Category1, *Category2, *Stored, *Found;
    } cases[] = {{"Alb", "Alb", "-", "any1"},      {"Alb", "Color", "", "second"},
                 {"Color", "Color", "-", "first"}, {"Alb", "Alb", "chosen", "chosen"},
                 {"Alb", "Alb", "gone", "any1"},   {"color", "Alb", "-", "any1"}};
    for (const auto& [category1, category2, stored, found] : cases) {
        TProfil p1 = Bar("A", category1), p2 = Bar("B", category2);
        p1.IDUnicImbinareDr = stored;
        SeteazaImbinarileLaColturiP1P2(Joints, p1, p2);
        EXPECT_EQ(p1.IDUnicImbinareDr, found);
        EXPECT_EQ(p2.IDUnicImbinareSt, found);
    }
}

TEST_F(CornerJoints, EachBarGetsItsOwnAllowanceAlsoInATurnedFrame) {
    AddJoints("");
    for (const bool isTurned : {false, true}) {
        TProfil frame = Bar("B70.101"), threshold = Bar("B70.901");
        // Turning swaps the row that is found, from T101R to T101L, but the 20 still goes to the
        // frame and the 0 to the threshold.
        SeteazaImbinarileLaColturiP1P2(Joints, frame, threshold, {.InverseazaP1P2 = isTurned});
        EXPECT_EQ(frame.IDUnicImbinareDr, isTurned ? "T101L" : "T101R");
        EXPECT_EQ(std::pair(frame.CotaImbDr, threshold.CotaImbSt), std::pair(20.0, 0.0));
        EXPECT_TRUE(frame.UnghiIntregDr && threshold.PrindereMecSt);

        // No row fits this code. The earlier joint stays unless a reset is asked for, and the
        // reset leaves the allowance for drawing at 20.
        threshold.Cod = "Unknown";
        SeteazaImbinarileLaColturiP1P2(Joints, frame, threshold);
        EXPECT_EQ(frame.CotaImbDr, 20);
        SeteazaImbinarileLaColturiP1P2(Joints, frame, threshold, {.ReseteazaDacaNuGaseste = true});
        EXPECT_EQ(frame.IDUnicImbinareDr, "-");
        EXPECT_EQ(std::pair(frame.CotaImbDr, frame.CotaImbDrDesen), std::pair(0.0, 20.0));
    }
}

TEST_F(CornerJoints, BarsOfTwoWidthsInOneLineAreScrewedTogether) {
    AddJoints("");
    // The bottom consists of two bars in line, sides 2 and 3, which meet at X = 400.
    const auto shape =
        MakeOutline(Engine, {{{0, 0}}, {{900, 0}}, {{900, 900}}, {{400, 900}}, {{0, 900}}});
    TProfil threshold = Bar("B70.901");
    threshold.C_Total = 20;
    const TProfil frame = Bar("B70.101");
    SchimbaProfile(*shape, {frame, frame, threshold, frame});
    shape->CalculeazaPuncteInterioare();
    const auto joints = [&] {
        QStringList ids;
        for (const TLatura* side : shape->Laturi())
            ids << side->FProfil.IDUnicImbinareDr;
        return ids.join(',');
    };
    SeteazaImbinarileLaColturi(Joints, *shape, true, true);
    EXPECT_EQ(joints(), ",T101R,implicit coliniar,,");
    SeteazaImbinarileLaColturi(Joints, *shape, true, false);
    // With the last argument false, the corners after sides 0, 3 and 4 get a joint as well. The
    // other two keep what they had.
    EXPECT_EQ(joints(), "W101,T101R,implicit coliniar,W101,W101");
}

// Mullions

class MullionFixing : public TOpeningTest {
protected:
    /// The mullion's profile, with a fixing "K1", "K2" … for every kind and any further rows.
    void UseRule(int rule, const QString& fixings = {}) {
        // A new code for each call keeps the rows of an earlier rule from matching. Further rows
        // must have the same columns and indent, because they are appended to this table as text.
        Mullion.Cod = "M" + QString::number(++FProfileCount);
        Mullion.Varianta = "V";
        QString row =
            QString("Cod_Mag: %1\nVarianta: V\nRegulaPrindereBandou: %2\nPrindereBandou:\n"
                    "    | TipPrindere | Cod | Profile | CodInlocuireBnd |\n")
                .arg(Mullion.Cod)
                .arg(rule);
        // Kind 10 has no row here, and rule 10 still sets it.
        for (const int kind : {1, 2, 3, 4, 5, 6, 11})
            row += QString("    | %1 | K%1 | | |\n").arg(kind);
        AddCatalogueRows(Engine.DateCache(), "B70Profile.cds", row + fixings);
    }

    void Apply() {
        // The table is opened anew on each run, after UseRule has added its rows.
        TZDClientDataSet profiles;
        Engine.DateCache().OpenTable(profiles, "B70Profile.cds");
        AplicaLogica_PrindereBandou(*Window, profiles);
    }

    const TProfil& Fixed(int index = 0) const { return Window->Bandouri().at(index).Profil(); }
    std::pair<int, int> Kinds(int index = 0) const {
        return {Fixed(index).TipPrindere1, Fixed(index).TipPrindere2};
    }

    void MakeDoor(const QString& thresholdCode, bool shaped = true) {
        TProfil& bottom = *Make(2000, 2000, shaped).PProfilJos();
        // Both types are set: the search for mullions reads TipProfilConsDeb, while the count of
        // welding heads reads TipProfil.
        bottom.TipProfil = bottom.TipProfilConsDeb = "Prag";
        bottom.Cod = thresholdCode;
    }

    /// Where the mullions that the welder takes stand: "V500", "H700".
    QString Welded() const {
        const TBandouriSudabile found = CautaBandouriSudabileConformSetariCNC(*Window);
        QStringList places;
        for (const TBandouSelectat& entry : found.Vert)
            places << 'V' + QString::number(LineOf(entry).P1.X);
        for (const TBandouSelectat& entry : found.Oriz)
            places << 'H' + QString::number(LineOf(entry).P1.Y);
        // The sort goes by text, so "V1500" comes before "V500".
        places.sort();
        return places.join(' ');
    }

private:
    const TImpartLat& LineOf(const TBandouSelectat& entry) const {
        // The mullion must have a line of its own, as the pointer is followed unchecked. PImpLat()
        // can be null, so the callers use shaped windows.
        return *TBandouSort{Window->FOchiuri[entry.IndexOchi], entry.IndexBandou}.PImpLat();
    }

    int FProfileCount = 0;
};

TEST_F(MullionFixing, TheTwoHalvesOfACrossGetTheirKindsInTurn) {
    const struct {
        int Rule, OnFrame, First, Second;
    } cases[] = {{1, 1, 1, 2},  {2, 1, 1, 2},  {3, 1, 2, 2},     {4, 1, 1, 2},  {5, 1, 1, 1},
                 {6, 1, 1, 2},  {7, 1, 2, 2},  {8, 1, 1, 1},     {9, 1, 2, 1},  {11, 1, 1, 2},
                 {12, 1, 2, 2}, {20, 1, 6, 5}, {10, 10, 10, 10}, {13, 0, 0, 0}, {0, 0, 0, 0}};
    for (const auto& [rule, onFrame, first, second] : cases) {
        UseRule(rule);
        for (const bool shaped : {true, false}) {
            SCOPED_TRACE(testing::Message() << "rule " << rule << ", shaped " << shaped);
            Divide(Make(2000, 1400, shaped), imORIZONTAL, {700});
            Divide(Child(0), imVERTICAL, {1000});
            // At 79 from the mullion above, the two halves of 40 still overlap by 1, so they count
            // as one cross.
            Divide(Child(1), imVERTICAL, {1079});
            Apply();
            const auto kindsIn = [&](int child, int atCross) {
                // Either child may be the upper one. The upper mullion touches the frame with its
                // first end and the cross with its second, and the lower one the other way round.
                const bool isUpper = Child(child).Top() < 1;
                return isUpper ? std::pair(onFrame, atCross) : std::pair(atCross, onFrame);
            };
            // The level bar was made first and reaches the frame at both ends.
            EXPECT_EQ(Kinds(0), std::pair(onFrame, onFrame));
            EXPECT_EQ(Kinds(1), kindsIn(0, first));
            EXPECT_EQ(Kinds(2), kindsIn(1, second));
            EXPECT_EQ(Fixed().UltimaRegulaPrindereBandou, rule);
        }
    }
}

TEST_F(MullionFixing, MullionsTwoWidthsApartAreNoCross) {
    UseRule(1);
    for (const bool shaped : {true, false}) {
        Divide(Make(2000, 1400, shaped), imORIZONTAL, {700});
        Divide(Child(0), imVERTICAL, {1000});
        // At 80 the halves of 40 only touch, and both ends get the ordinary kind 1.
        Divide(Child(1), imVERTICAL, {1080});
        Apply();
        EXPECT_EQ(Kinds(2), std::pair(1, 1));
    }
}

TEST_F(MullionFixing, AFootOnAThresholdOfAnotherProfileHasItsOwnKind) {
    const struct {
        // "Toc" is the frame's own code. Under rules 1 and 8 a threshold with that code gets the
        // same kind as the frame, but rule 20 gives it 5. Rule 99 treats every end alike here.
        int Rule;
        const char* Threshold;
        int Foot;
    } cases[] = {{1, "TH", 4}, {1, "Toc", 1}, {3, "TH", 2},   {8, "TH", 4}, {8, "Toc", 1},
                 {9, "TH", 2}, {20, "TH", 4}, {20, "Toc", 5}, {99, "TH", 1}};
    for (const auto& [rule, threshold, foot] : cases) {
        UseRule(rule);
        MakeDoor(threshold);
        Divide(Root(), imVERTICAL, {800});
        Apply();
        EXPECT_EQ(Kinds(), std::pair(1, foot)) << rule << threshold;
    }
}

TEST_F(MullionFixing, ASlantedCutHasItsOwnKindInTheRulesThatLook) {
    // Rule 3 gives the end under a slope the ordinary kind 1, but a free diagonal gets 0.
    for (const auto& [rule, underSlope, diagonal] : {std::tuple{1, 3, 3}, {3, 1, 0}, {12, 3, 3}}) {
        UseRule(rule);
        Divide(Make({{{0, 0}}, {{2000, 600}}, {{2000, 1500}}, {{0, 1500}}}), imVERTICAL, {800});
        Apply();
        // The first kind belongs to the end where the line starts, so the expected pair turns with
        // P1.
        const bool startsAtTop = Window->Bandouri()[0].PImpLat()->P1.Y < 1000;
        EXPECT_EQ(Kinds(), startsAtTop ? std::pair(underSlope, 1) : std::pair(1, underSlope));
        Divide(Make(2000, 1500), {Line({500, 0}, {1500, 1500})});
        Apply();
        EXPECT_EQ(Kinds(), std::pair(diagonal, diagonal));
    }
}

TEST_F(MullionFixing, ARowThatNamesTheBarComesBeforeTheGeneralOne) {
    FrameBar.Varianta = "White";
    // Rule 1 finds the bar's code whatever its case, and rule 20 only with the same case. A code
    // with a variant, "Toc;White", is understood by rule 7 but not by rule 8. Without a match the
    // general row K1 applies, and a match wins although it stands later in the table.
    const std::tuple<int, const char*, const char*> cases[] = {{1, "X, toc", "Own"},
                                                               {20, "X, toc", "K1"},
                                                               {20, "X, Toc", "Own"},
                                                               {7, "Toc;White", "Own"},
                                                               {8, "Toc;White", "K1"}};
    for (const auto& [rule, bars, fixing] : cases) {
        UseRule(rule, QString("    | 1 | Own | %1 | |").arg(bars));
        Divide(Make(2000, 1400), imVERTICAL, {800});
        Apply();
        EXPECT_EQ(Fixed().CodPrindere2, fixing) << rule << bars;
    }
}

TEST_F(MullionFixing, OneShortMullionWithoutHingesIsWeldedByHand) {
    // The added row replaces the mullion's code with W. The blank line ends that profile and
    // starts the record of W, which brings its steel.
    UseRule(5, "    | 3 | Weld | Toc | W |\n\nCod_Mag: W\nVarianta: V\nArmaturi: STEEL");
    Divide(Make(2100, 1400, false), imVERTICAL, {700, 1400});
    ASSERT_TRUE(Hang(Child(0), mdOBD));
    Apply();
    // The sash in the first pane hangs beside this mullion, so the second one is welded instead.
    EXPECT_EQ(Kinds(0), std::pair(1, 1));
    EXPECT_EQ(Kinds(1), std::pair(3, 3));
    EXPECT_EQ(Fixed(1).Cod + Fixed(1).CodOtel + Fixed(1).CodPrindere2, "WSTEELWeld");
    // The pane beside the mullion must show the new code too.
    EXPECT_EQ(Child(2).ProfilSt().Cod, "W");

    Divide(Make(2100, 1400), imVERTICAL, {700, 1400});
    Apply();
    // Without a sash the first one is taken, and still only one of the two.
    EXPECT_EQ(std::pair(Kinds(0).first, Kinds(1).first), std::pair(3, 1));
    // A height of 1501 is no longer short.
    Divide(Make(2100, 1501), imVERTICAL, {700});
    Apply();
    EXPECT_EQ(Kinds(), std::pair(1, 1));

    Engine.VarOV().swIntreabaDacaSeSudeazaBandouri = true; // nobody is there to agree
    Divide(Make(2100, 1400), imVERTICAL, {700});
    Apply();
    EXPECT_EQ(Kinds(), std::pair(1, 1));
    EXPECT_FALSE(Engine.VarOV().swIntreabaDacaSeSudeazaBandouri);
}

TEST_F(MullionFixing, TheWelderTakesWhatItsSettingsAllow) {
    using TSet = std::function<void(TSetariSuduraX&)>;
    // Eight heads serve two mullions. The one at 1500 stands only 400 from the right side of the
    // 1900, so a least distance of 500 leaves V500. Limits are inclusive: a longest frame of 1400
    // still lets the height of 1400 pass. Pairs of codes are compared with their case. Seven heads
    // serve only one mullion, and the rule that wants all of a direction then drops it too.
    const std::pair<TSet, const char*> cases[] = {
        {[](auto&) {}, "V1500 V500"},
        {[](auto& s) { s.NrCapete_SuduraX = 5; }, ""},
        {[](auto& s) { s.DimRamaMax_SuduraX = 1400; }, "V1500 V500"},
        {[](auto& s) { s.DimRamaMax_SuduraX = 1399; }, ""},
        {[](auto& s) { s.DimRamaMin_SuduraX = 1401; }, ""},
        {[](auto& s) { s.DimRamaMaxLatInalt_SuduraX = 1500; }, ""},
        {[](auto& s) { s.DimMinAxAxTocBnd_SuduraX = 500; }, "V500"},
        {[](auto& s) { s.DoarBndCuWeld_SuduraX = true; }, ""},
        {[](auto& s) { s.PerechiBndToc_SuduraX = {"Bandou, Toc"}; }, "V1500 V500"},
        {[](auto& s) { s.PerechiBndToc_SuduraX = {"Bandou, toc"}; }, ""},
        {[](auto& s) { s.ToateBndAceeasiDirSauNu_SuduraX = true; }, "V1500 V500"},
        {[](auto& s) { s.NrCapete_SuduraX = 7, s.ToateBndSudAceeasiDirSauNu_SuduraX = true; }, ""},
        {[](auto& s) { s.ToateBndSauNu_SuduraX = true; }, ""},
    };
    Divide(Make(1900, 1400), imVERTICAL, {500, 1500});
    Divide(Child(1), imORIZONTAL, {700}); // between the two, so not across the frame
    TSetariSuduraX& welder = Engine.VarOV();
    for (int row = 0; const auto& [set, expected] : cases) {
        // Each row starts from the defaults. The heads must be set after the reset, which would
        // undo them.
        welder.Reset_SetariCNC_Sudura();
        welder.NrCapete_SuduraX = 8;
        set(welder);
        EXPECT_EQ(Welded(), expected) << row;
        ++row;
    }
}

TEST_F(MullionFixing, TheLaterOfTooManyStayAndAWeldedThresholdTakesHeads) {
    TSetariSuduraX& welder = Engine.VarOV();
    welder.NrCapete_SuduraX = 8;
    MakeDoor("TH");
    Divide(Root(), imORIZONTAL, {700, 1400});
    const double last = Root().FFormaNereg->FDimImpartLat.back().P1.Y;
    // Of two pairs of heads the welded threshold takes one, so only the later mullion stays.
    EXPECT_EQ(Welded(), 'H' + QString::number(last));
    // A mechanical joint at one end is enough to free the heads, and both mullions fit.
    Root().PProfilJos()->PrindereMecSt = true;
    EXPECT_EQ(Welded(), "H1400 H700");
    // The two stand 700 apart, which is now too close.
    welder.DimMinAxAxBndBnd_SuduraX = 701;
    EXPECT_EQ(Welded(), 'H' + QString::number(last));
}

TEST_F(MullionFixing, TheSeriesOwnWelderCountsOnlyDuringTheRun) {
    UseRule(20);
    // Six heads leave one mullion. The second setting lets it be welded although its foot stands
    // on a threshold.
    Engine.ChangeRows("SetariOptiPtConsum.cds", "Serie LIKE 'Br%'",
                      {{"NrCapete_SuduraX", 6}, {"BndSiDoarPeOParte_SuduraX", "X"}});
    for (const bool shaped : {true, false}) {
        MakeDoor("TH", shaped);
        Divide(Root(), imVERTICAL, {800});
        AplicaLogica_PrindereBandouCuSetariDinBazaDate(*Window);
        // The top is welded, kind 11, while the foot keeps the threshold's kind 4.
        EXPECT_EQ(Kinds(), std::pair(11, 4));
        // The 4 from before the run is back, and with it no mullion could be welded.
        EXPECT_EQ(Engine.VarOV().NrCapete_SuduraX, 4);
    }
    Engine.ChangeRows("SetariOptiPtConsum.cds", "Serie LIKE 'Br%'",
                      {{"DimMinAxAxTocBnd_SuduraX", 801}});
    AplicaLogica_PrindereBandouCuSetariDinBazaDate(*Window);
    EXPECT_EQ(Kinds(), std::pair(1, 4));
}

} // namespace
