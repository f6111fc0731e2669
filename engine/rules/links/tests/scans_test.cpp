/*
 * Compares scans of a link list with real runs of the same list. Cuts and Steels report the bars
 * and steels that a list would add, while Outcome adds them, and for each bar both must agree. The
 * other tests fix what surrounds a scan: the order of steels, the end of circular lists, the
 * series left open, and the script state that is kept or undone. A scan may run script functions
 * to learn whether a list goes on, yet it must leave no articles, messages or changes to the
 * order.
 */
#include "engine/model/accessories.h"
#include "engine/rules/tests/link_bench.h"

namespace {

class LinkScans : public LinkBench {
protected:
    std::vector<TProfileLinks> StraightBars() {
        std::vector<TProfileLinks> bars;
        for (const char* name : {"double-sash", "door", "extensions", "tilt-and-turn"})
            for (const TRama* frame : Window(name).FRame)
                for (const auto side : {ppSus, ppDr, ppJos, ppSt})
                    bars.push_back(Side(*frame->Ochi(), side));
        // Gives the last sash another opening mode, so that the list with ifCcvCFSiRama has a bar
        // to match. This needs the last frame of the last window to sit in an opening, because its
        // parent is followed without a check.
        bars.back().Ochi->FParinteRama->FParinteOchi->FModDeschidere = mdCF;
        return bars;
    }

    static QStringList Described(const TArrayOfTCodOtelDXF& steels) {
        QStringList lines;
        // A star marks the chosen steel of the profile, and the drawing function follows the code
        // directly, as in "S1DXF(2)|P".
        for (const TCodOtelDXF& steel : steels)
            lines.append(steel.Cod + (steel.EsteOtelAles ? "*" : "") + steel.FunctieDXF);
        return lines;
    }
};

TEST_F(LinkScans, FindTheBarsThatARunAdds) {
    const std::vector<TProfileLinks> bars = StraightBars();
    for (const char* list :
         {"mlPerml(G, 20.5, SusSt)", "mlPermlCul(K, 10)", "mlPermlAlb(K, 10, Jos)",
          "mlPermlPrCompensare(G)", "ProfilExp(K, Anthracite, IntL/1000, 2)",
          "ifCCV_LmC(B70.201, K, 2)", "ifCCV_LmCActiv(B70.205, G, 2)",
          "ifCCV_LmCInactiv(B70.201, G, 2)", "ifCCV_LmC2(X, B70.201, G, 2)",
          "ifCCV_LmC4(X, Y, Z, B70.205, G, 2)", "ifCcvCFSiRama(K, 5, 12, parent)",
          "IfPrag(mlPerml, G, 0)", "mlPerml(G, C_OTEL)", "IfSalesAreas(Int, mlPerml, G, 0)",
          "IfCcv(B70.201;B70.205, IfNotStulp, mlPerml, G, 0)", "+ifCCV(B70.205)\nmlPerml(G, 0)"}) {
        int found = 0;
        for (const TProfileLinks& bar : bars) {
            // Sums the cuts by code and colour, because a run writes one row for them. A cut is in
            // millimetres for one window and a row in metres for two, so one cut of 900 gives 0.9
            // × 1 × 2 = 1.8. Seven digits hide the rounding noise of the sum.
            QMap<QString, double> metres;
            for (const TProfilLung& cut : Cuts(list, bar))
                metres[cut.Profil.Cod + " " + cut.CodCuloare] += cut.Lungime / 1000 * cut.NrBuc * 2;
            QStringList scanned;
            for (const QString& code : metres.keys())
                scanned.append(code + " " + QString::number(metres[code], 'g', 7));
            Outcome(list, bar);
            EXPECT_EQ(Column({"CodSimplu", "CodCuloare", "Cantitate"}), scanned) << list;
            found += int(scanned.size());
        }
        // Where a condition fails for a bar, both sides are empty and agree trivially. The count
        // makes sure that each list added something on at least one bar.
        EXPECT_GT(found, 0) << list;
    }
}

TEST_F(LinkScans, FindTheSteelThatARunAdds) {
    const std::vector<TProfileLinks> bars = StraightBars();
    for (const char* list :
         {"Otel(S1)", "Otel2(S1, 900, S2, 1300)", "Otel3(StJos, S1, 0, S2, 1200)",
          "OtelCcv(Otel3(Sus, S1, 0), S2, S3, G)", "OtelCcv2(St Dr, OD OBD, S1, 0, S2, 1300)",
          "OtelCcvButuc(S1, S2)", "OtelCcvUsa(S1, Otel2(S2, 0, S3, 1800))",
          "IfNotPosition(H, Otel, S1)"}) {
        int found = 0;
        for (const TProfileLinks& bar : bars) {
            const QStringList scanned = Described(Steels(list, bar));
            Outcome(list, bar);
            EXPECT_EQ(Column({"Cod_Mag"}), scanned) << list;
            found += int(scanned.size());
        }
        EXPECT_GT(found, 0) << list;
    }
}

TEST_F(LinkScans, OrderSteelsAndFindTheirDrawings) {
    // S2 and S3 name each other, so a scan that followed their lists without a limit would not
    // end. It stops when it meets S2 again, which gives "S2 S3 S2".
    Change("S2", {{"Functii", "Otel(S3)"}});
    Change("S3", {{"Functii", "Otel(S2)"}});
    Change("C", {{"Armaturi", "OZ.30x28"}});
    TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    bar.Profil.CodOtel = "G";
    const auto steels = [&](const QString& list, const TSteelScanOptions& options) {
        return Described(Steels(list, bar, options)).join(' ');
    };
    // The chosen steel of the profile comes first unless the list puts it elsewhere with OtelAles,
    // as in the next case. With false in the options it is left out. Of two DXF suffixes the last
    // one counts, and the text from the options is added to it after a bar sign.
    EXPECT_EQ(steels("Otel(S1)", {}), "G* S1");
    EXPECT_EQ(steels("Otel(S1)\nOtelAles\nOtel(A)", {}), "S1 G* A");
    EXPECT_EQ(steels("Otel2(A, 0, S1, 900)>DXF(1)>DXF(2)", {"P", false}), "S1DXF(2)|P");
    EXPECT_EQ(steels("Otel(OZ.30x28)", {{}, false}), "OZ.30x28DXF(,-20,9)");
    EXPECT_EQ(steels("Otel(S2)", {{}, false}), "S2 S3 S2");
}

TEST_F(LinkScans, OfWhatHasNoProfileLeaveTheSeriesOpen) {
    TProfileLinks pane = Side(RootOf(Window("fixed")), ppSus);
    // Without a profile there is no series to look the colour up in. The positive condition then
    // fails and the negated one holds, and the tables must stay on the series that was open
    // before.
    pane.Profil = {};
    EXPECT_TRUE(Cuts("IfAdditionalBaseColor(Int, White, mlPerml, G, 0)", pane).empty());
    EXPECT_EQ(Cuts("IfNotAdditionalBaseColor(Int, White, mlPerml, G, 0)", pane).size(), 1u);
    EXPECT_EQ(Tab.SerieProfile(), SamplePvcSeries);
}

TEST_F(LinkScans, FindWhatAGlazingBarBringsWithIt) {
    Engine.AddRows("SprosuriInterioareProfile.cds", R"(
Tip_Profil: SprosInt
| Cod_Mag | C_Total |
| SR      | 8       |)");
    // Reopens the tables so that the row just added can be found. The height 8 in the result shows
    // that the profile was read from the glazing bar table, and the length is 800 - 10 = 790.
    Tab.RedeschideTabele();
    const TArrayOfTProfilLung found = Links.ProfileDinMLPerML([&] {
        Links.PrelucreazaLegaturiSprosuri("mlPerml(SR, 10)", Caller(),
                                          {.Table = Tab.cdsSprIntPr, .Lungime = 800});
    });
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(std::tuple(found[0].Profil.Cod, found[0].Lungime, found[0].Profil.C_Total),
              std::tuple("SR", 790, 8));
}

TEST_F(LinkScans, AskAFunctionWhetherTheListGoesOnAndChangeNothing) {
    // Counts answers true only on its first call, as seen both by the script variable and by the
    // persistent value. It also adds A, whose list deletes an accessory, and shows a message, so
    // any effect that a scan let through would be noticed.
    Script(R"(var Calls: Integer;
              procedure Deletes; begin OV_DeleteAccessory('VENT') end;
              function Counts: Boolean;
              begin
                ExecFunc('BucPerArt', 'A', 1);
                OV_SetPersistentVal('n', VarToStr(OV_GetPersistentVal('n')) + 'x');
                Inc(Calls);
                if Calls = 1 then ShowMessage('Mind the vent');
                Result := (OV_GetPersistentVal('n') = 'x') and (Calls = 1)
              end;)");
    Change("A", {{"Functii", "Deletes"}});
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    Order->FAccesorii->FAccesorii.emplace_back().CodInitial = "VENT";
    for (int i = 0; i < 2; ++i) {
        // Takes the script state back at the end of each round, so the second scan gets the first
        // answer again. The scans for steel below give the same answer twice without such a guard
        // around them.
        const TScriptFunctii::TUndo undo(Links.ScriptFunc());
        EXPECT_EQ(Cuts("Counts\nmlPerml(G, 0)", bar).size(), 1u);
    }
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(Steels("Counts\nOtel(S1)", bar).size(), 1u);
    EXPECT_EQ(Order->FAccesorii->Count(), 1);
    EXPECT_EQ(Engine.Log().size(), 0);
    // Only the real run shows its message, deletes the accessory and keeps the values. The next
    // run therefore gets false from Counts and stops after A.
    EXPECT_EQ(Outcome("Counts\nmlPerml(G, 0)", bar), "A 2; G 2");
    EXPECT_EQ(Engine.Log().size(), 1);
    EXPECT_EQ(Order->FAccesorii->Count(), 0);
    EXPECT_EQ(Outcome("Counts\nmlPerml(G, 0)", bar), "A 2") << "the values were kept";
}

TEST_F(LinkScans, AFunctionSeesWhatThoseBeforeItHavePrepared) {
    Engine.WriteFile("ScriptFunctii_Debitare.txt", "Bars");
    Script(R"(var Less: Integer;
              procedure Prepare; begin Less := 20 end;
              function IsPrepared: Boolean; begin Result := Less = 20 end;
              procedure Bars; begin OV_AddCutItem('K', Val.PrLength - Less) end;)");
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    EXPECT_EQ(Cuts("Prepare\nIsPrepared\nmlPerml(G, 0)", bar).size(), 1u);
    // This list does not call Prepare. The cut of 1000 - 20 = 980 shows that the script variable
    // set during the scan above is still there, since no undo stands around it.
    const TArrayOfTProfilLung cuts = Cuts("IsPrepared\nBars", bar);
    ASSERT_EQ(cuts.size(), 1u);
    EXPECT_EQ(cuts[0].Lungime, 980);
}

TEST_F(LinkScans, TakeBarsFromScriptsAndWriteNothing) {
    Engine.WriteFile("ScriptFunctii_Debitare.txt", "Bars");
    Engine.WriteFile("ScriptFunctii_Otel.txt", "OtelOwn");
    Script(R"(procedure Bars;
              begin
                OV_AddCutItem('K', Val.PrLength - 1, 1, 3, 45, 90, 0, 'White');
                ProfilExp('G', '', 'L/2000', 2);
                ExecFunc('BucPerArt', 'B', 1);
              end;
              procedure OtelOwn; begin OV_AddCutItem('S3', 0); ExecFunc('Otel', 'S1') end;)");
    const TProfileLinks bar = Side(RootOf(Window("fixed")), ppSus);
    QStringList cuts;
    for (const TProfilLung& cut : Cuts("Bars\nmlPerml(G, 0)>POS(A, BasePr, 12.5, P)", bar))
        cuts.append(QString("%1%2 %3 %4 %5 %6")
                        .arg(cut.Profil.Cod, cut.CodCuloare)
                        .arg(cut.Lungime)
                        .arg(cut.NrBuc)
                        .arg(cut.U1)
                        .arg(cut.C_Dif));
    // The cut from the script takes 3, its number of pieces to cut, and not the 1 for consumption.
    // L/2000 gives 0.5 m for the bar of 1000. An angle that was not given is -1, and the 12.5 of
    // POS arrives with its sign turned.
    EXPECT_EQ(cuts, QStringList({"K01 999 3 45 0", "G 500 2 -1 0", "G 1000 1 -1 -12.5"}));
    // Only the steel that the script adds as a cut item is found; the one it asks for through
    // ExecFunc is not.
    EXPECT_EQ(Described(Steels("OtelOwn", bar)), QStringList("S3"));
    EXPECT_EQ(Outcome(), "");
}

} // namespace
