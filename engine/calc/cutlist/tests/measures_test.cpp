#include "engine/calc/cutlist/measures/bar_parts.h"
#include "engine/calc/cutlist/measures/fixing_points.h"
#include "engine/core/tables/working_tables.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

TDimProfilLaAdaugare LongPiece(double length, double angle = 90) {
    TDimProfilLaAdaugare piece;
    piece.SetLungimi(length);
    piece.LungPOrig = length;
    piece.UnghiA = piece.UnghiB = angle;
    return piece;
}

std::vector<double> LengthsOfParts(const std::vector<TDimProfilLaAdaugare>& parts) {
    std::vector<double> lengths;
    for (const TDimProfilLaAdaugare& part : parts)
        lengths.push_back(part.LungP);
    return lengths;
}

TOffcutStock StockWith(int offcut, int shortestUseful) {
    return {[=](const TBarKind&) { return offcut; },
            [=](const TBarKind&) { return shortestUseful; }};
}

TEST(BarParts, DividesLongPieces) {
    const TSaw trims{.PierdereLaInceput = 10, .PierdereLaSfarsit = 10};
    const struct {
        TTipImpartPrInDebLaBara Mode;
        double Length;
        TSaw Saw;
        int Offcut, ShortestUseful;
        std::vector<double> Parts;
    } cases[] = {
        {tipNu, 7000, {}, 0, 0, {7000}},
        {tipEgal, 7000, {}, 0, 0, {3500, 3500}},
        {tipEgal, 12000, {}, 0, 0, {4000, 4000, 4000}}, // the blade takes 10 of each bar
        {tipEgal, 7000, {.PierdereLaInceput = 6000}, 0, 0, {7000}},
        {tipBara, 11960, trims, 0, 0, {6000, 5960}},
        {tipBara, 11990, trims, 0, 0, {6000, 5990}},
        {tipBara, 5990, trims, 0, 0, {5990}},
        {tipBara, 7000, {}, 2000, 0, {2000, 5000}},
        {tipBara, 7000, {}, 6000, 0, {6000, 1000}}, // a whole bar is no offcut
        {tipBara, 13000, {}, 0, 1500, {5500, 6000, 1500}},
        {tipBara, 12000, {}, 0, 1500, {6000, 6000}},
        {tipBara, 12001, {}, 0, 0, {5951, 6000, 50}}, // 1 mm can't be cut
    };
    for (const auto& c : cases) {
        TBarDivider divider(c.Saw, StockWith(c.Offcut, c.ShortestUseful));
        EXPECT_EQ(LengthsOfParts(divider.Divide(LongPiece(c.Length), c.Mode, {"P", "Alb", 6000})),
                  c.Parts)
            << c.Length;
    }
    EXPECT_EQ(TBarDivider(trims).NrBucatiPeBare(LongPiece(11960.0000004), true, {"P", "", 6000}),
              2);
    // 6000 less twice 5 √2 is 5985.86.
    EXPECT_EQ(TBarDivider().NrBucatiPeBare(LongPiece(5985, NotchedEnd), false, {"P", "", 6000}), 1);
    EXPECT_EQ(TBarDivider().NrBucatiPeBare(LongPiece(5986, NotchedEnd), false, {"P", "", 6000}), 2);
}

TEST(BarParts, CutsPartsSquareTowardsEachOther) {
    TDimProfilLaAdaugare piece = LongPiece(7000, 45);
    piece.SetCorners(60, 60);
    piece.C_OtelA = piece.C_OtelB = 40;
    piece.ImbinareA = piece.ImbinareB = {"T", "Screwed"};
    const auto parts = TBarDivider().Divide(piece, tipEgal, {"P", "Alb", 6500});
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(std::tuple(parts[0].UnghiA, parts[0].UnghiB, parts[1].UnghiA, parts[1].UnghiB),
              std::tuple(45, 90, 90, 45));
    EXPECT_EQ(parts[0].ImbinareA.CodPrindere + parts[0].ImbinareB.CodPrindere, "T");
    EXPECT_DOUBLE_EQ(parts[1].LungPInterior, 3440);
    EXPECT_EQ(std::tuple(parts[1].LungO, parts[1].C_OtelA, parts[1].C_DifA),
              std::tuple(3460, 3540, -3500));

    piece.SetLungimi(6030);
    EXPECT_EQ(TBarDivider().Divide(piece, tipBara, {"P", "Alb", 6000})[1].LungO, 10);
    piece.C_OtelB = 60;
    EXPECT_EQ(TBarDivider().Divide(piece, tipBara, {"P", "Alb", 6000})[1].LungO, 0);

    piece.SetLungimi(7000);
    piece.LungPTotal += 60;
    EXPECT_EQ(TBarDivider().Divide(piece, tipEgal, {"P", "Alb", 6500}).size(), 1u);
}

TEST(BarParts, UsesUpOneOffcutForEachColour) {
    TBarDivider divider({}, StockWith(2000, 500));
    const TBarKind white{"P", "Alb", 6000};
    divider.Divide(LongPiece(1000), tipBara, white);
    EXPECT_EQ(divider.LungRestDinStoc(white), 995);
    EXPECT_EQ(divider.LungRestDinStoc({"P", "Maro", 6000}), 2000);
    divider.Divide(LongPiece(600), tipBara, white);
    EXPECT_EQ(divider.LungRestDinStoc(white), 0);
    divider.Divide(LongPiece(7000), tipBara, white);
    EXPECT_EQ(divider.LungRestDinStoc(white), 4995);
}

TEST(FixingPoints, StayInOrderAndAreNotRepeated) {
    TArrayOfLegT points;
    for (const auto& [place, angle] : {std::pair(50, 90), {10, 90}, {30, 90}, {50, 90}, {50, 60}})
        AdaugaLegT(points, {double(place), 0, double(angle), {}, tltBandou});
    EXPECT_EQ(LegTInText(points), "10,0,90,;30,0,90,;50,0,60,;50,0,90,;");
}

} // namespace
