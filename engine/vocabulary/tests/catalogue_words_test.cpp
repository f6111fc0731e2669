#include "engine/vocabulary/calls.h"
#include "engine/vocabulary/hardware_types.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/profile_filters.h"
#include "engine/vocabulary/short_names.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

#include <gtest/gtest.h>

TEST(ExtensionPieces, MakeUpALengthWithinItsLimits) {
    const struct {
        QList<double> Pieces;
        double Min, Max;
        QList<double> Chosen;
    } cases[] = {
        {{300, 200, 100}, 250, 1e9, {300}},
        {{300, 200, 100}, 150, 1e9, {200}},
        {{300, 200, 100}, 50, 1e9, {100}},
        {{300, 200, 100}, 450, 1e9, {300, 200}},
        {{300, 200}, 350, 400, {200, 200}},
        {{300}, 700, 800, {300}},
        {{}, 100, 200, {}},
        {{300, 0}, 700, 800, {0}},                           // never gets longer
        {{20, 18, 16, 14, 12, 10, 8, 6}, 2001, 2001.5, {6}}, // countless ways to miss it
    };
    for (const auto& c : cases) {
        TArrayOfTPrelungire pieces;
        for (const double length : c.Pieces)
            pieces.push_back({"P", length});
        QList<double> chosen;
        for (const TPrelungire& piece : AlegePrelungiri(pieces, c.Min, c.Max))
            chosen.append(piece.Lung);
        EXPECT_EQ(chosen, c.Chosen) << c.Min;
    }
}

TEST(ProfileFilters, KeepTheirExactTexts) {
    EXPECT_EQ(RO_FiltruToc("T"), "(T='Toc')");
    EXPECT_EQ(RO_FiltruPrag("T"), "(T='Prag' OR T='PragAuto' OR T='PragNul')");
    EXPECT_EQ(RO_FiltruLacrimar("T"), "((T='Lacrimar'))");
    EXPECT_EQ(RO_FiltruStulp("T"), "((T='Stulp') OR (T='TipStulp'))");
    EXPECT_TRUE(
        RO_FiltruImbinareComplet("T").endsWith("(T='TipImbinare')OR (T='ElementImbinare'))"));
}

TEST(ProfileFilters, OffersAreListedOnceInGroups) {
    EXPECT_EQ(FiltruCoduriUniceOferta({}), "");
    EXPECT_EQ(FiltruCoduriUniceOferta({7, 17, 7}), "CodUnicOferta IN (7,17)");
    QList<int> codes(1000);
    std::iota(codes.begin(), codes.end(), 1);
    EXPECT_TRUE(FiltruCoduriUniceOferta(codes).endsWith(",998) OR CodUnicOferta IN (999,1000)"));
}

TEST(ShortNames, ByPositionOrCode) {
    const struct {
        int Position;
        const char *Plain, *Coded;
    } cases[] = {{7, "F7", "A12"},
                 {3000, "P3", "A12"},
                 {3005, "P3-F5", "A12-F5"},
                 {-1, "Popescu", "Popescu"}};
    for (const auto& c : cases) {
        EXPECT_EQ(ObiectComandaCodObj(c.Position, "F", "Popescu", ""), c.Plain);
        EXPECT_EQ(ObiectComandaCodObj(c.Position, "F", "Popescu", "A12"), c.Coded);
    }
}

TEST(Calls, PositionIsReadUpToItsFirstWrongParameter) {
    const TOVTrsStringsV2 rs;
    const struct {
        const char* Call;
        TPozitionareProfil Position;
        const char* Error = "";
    } cases[] = {
        {"POS(center, parentpr, 5)", {ccpCentrat, scpParentPr, -5}},
        {">POS(B, BasePr, -12.5, K1 )", {ccpB, scpBasePr, 12.5, "K1"}},
        {"POS(A)", {ccpA}},
        {"DXF(A)", {}},
        {"POS(a, BasePr)", {}, "Parametrul 1"},
        {"POS(A, X, 5)", {ccpA}, "Parametrul 2"},
        {"POS(A, BasePr, 5mm, K1)", {ccpA, scpBasePr}, "Parametrul 3"},
        {"POS(A", {}, "sintaxă"},
    };
    for (const auto& c : cases) {
        TStringTreeNode errors("");
        EXPECT_EQ(ExtrageDateDinFunctiePOS(rs, c.Call, {&errors, "X"}), c.Position) << c.Call;
        ASSERT_EQ(errors.Count(), *c.Error ? 1 : 0) << c.Call;
        EXPECT_TRUE(!*c.Error || errors.Child(0)->Text().contains(c.Error)) << c.Call;
    }
}

TEST(Calls, ALetterCountsOnlyByItself) {
    for (const char* formula : {"2*X+10", "x", "MAX(1,x)"})
        EXPECT_TRUE(GasitXYPtAcc(formula, 'X')) << formula;
    for (const char* formula : {"MAX", "X1", "2X", ""})
        EXPECT_FALSE(GasitXYPtAcc(formula, 'X')) << formula;
}

TEST(Kinds, UnknownTextsFallBack) {
    EXPECT_EQ(TipProfilSimplu("CerceveaInversor"), TTipProfilSimplu::Ccv);
    EXPECT_EQ(TipProfilSimplu("CerceveaBandou"), TTipProfilSimplu::Nedeterminat);
    EXPECT_EQ(StrToInaltimeMontaj("8 - 20m"), inm8_20m);
    EXPECT_EQ(StrToInaltimeMontaj("8-20m"), inm20_100m);
    EXPECT_EQ(TipImbColtCaText(TOVTrsStringsV2(), 255), "");
}
