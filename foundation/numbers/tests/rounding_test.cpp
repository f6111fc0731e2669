/*
 * Pins down the roundings with tables of decimal cases, a comparison with whole-number arithmetic
 * on random values, and a few range limits. The tables dwell on halves, on values whose binary
 * form lies just beside one, and on sizes at which a double has no fraction left. The interval
 * checks are tested here too.
 */
#include "foundation/numbers/intervals.h"
#include "foundation/numbers/rounding.h"
#include "platform/base/errors.h"

#include <gtest/gtest.h>
#include <random>

TEST(Rounding, AtADigit) {
    const struct {
        double Value;
        int Digit;
        double Result;
    } cases[] = {
        {1.005, -2, 1.01},
        {2.675, -2, 2.68},
        {-2.675, -2, -2.68},
        {1.0449, -1, 1.0},
        {1.45, 0, 2},
        {2.44, 0, 2},
        {254.44999999999982, 0, 255},
        {254.449999999, 0, 254},
        {-2.5, 0, -3},
        {0.1 + 0.7, -1, 0.8},
        {144, 2, 100},
        {145, 2, 200},
        {-0.01, 0, 0},
        {8.1 * 0.5, -2, 4.05},
        {1e20, -3, 1e20},
        {123456789.4, 0, 123456789},
        {-1e100, -10, -1e100},
        {2500000000000.45, 0, 2500000000001},
        {9007199254740993.0, 0, 9007199254740993.0},
    };
    // 254.44999999999982 becomes 2544.4999999999982 in tenths, which is within noise of a half:
    // 2545, then 255. 254.449999999 is too far from it: 2544, then 254.
    for (const auto& c : cases)
        EXPECT_EQ(RotunjesteLaCifra(c.Value, c.Digit), c.Result) << c.Value << " at " << c.Digit;
    EXPECT_THROW(RotunjesteLaCifra(1.0, 38), Exception);
}

TEST(Rounding, HalvesToTheEvenNeighbourAtADigit) {
    const struct {
        double Value;
        int Digit;
        double Result;
    } cases[] = {{2.5, 0, 2},       {3.5, 0, 4},         {0.25, -1, 0.2},    {1.015, -2, 1.02},
                 {2.675, -2, 2.68}, {-1.005, -2, -1.00}, {1.0051, -2, 1.01}, {250, 2, 200}};
    // 1.015 is 101.5 hundredths but for noise, and goes to the even 102; 1.0051 is 100.51, no
    // half, and goes to 101.
    for (const auto& c : cases)
        EXPECT_EQ(RotunjesteLaCifraBancar(c.Value, c.Digit), c.Result) << c.Value;
    EXPECT_THROW(RotunjesteLaCifraBancar(1, -21), Exception);
}

// Every decimal number rounds as it does in whole-number arithmetic.
TEST(Rounding, AgreesWithDecimalArithmetic) {
    // The fixed seed gives the same numbers on each run, so a failure can be repeated.
    std::mt19937 random(7);
    std::uniform_int_distribution<qint64> numbers(-2'000'000'000'000, 2'000'000'000'000);
    for (int i = 0; i < 200'000; ++i) {
        // The shift varies the size, from limits of 2,000,000,000,000 down to about 3,725, so that
        // small numbers are tested as well.
        const qint64 number = numbers(random) >> (i % 30); // in ten-thousandths
        // Drops one digit, halves away from zero. Applied twice it repeats the two steps of the
        // rounding: 14446 gives 1445, then 145, where a single step would give 144.
        const auto rounded = [](qint64 n) { return (std::abs(n) + 5) / 10 * (n < 0 ? -1 : 1); };
        ASSERT_EQ(RotunjesteLaCifra(double(number) / 10000, -2),
                  double(rounded(rounded(number))) / 100)
            << number;
    }
}

TEST(Rounding, ToWholeNumbers) {
    const struct {
        double Value;
        qint64 HalfUp;
        qint64 Bankers;
        double Up;
        qint64 Truncated;
    } cases[] = {
        {2.5, 3, 2, 3, 2},  {3.5, 4, 4, 4, 3},          {-2.5, -3, -2, -2, -2},
        {2.45, 3, 2, 3, 2}, {0.1 * 3 * 10, 3, 3, 3, 3}, {(0.7 + 0.1) * 10, 8, 8, 8, 8},
        {0, 0, 0, 0, 0},    {2.0001, 2, 2, 3, 2},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(RotunjesteLaIntreg(c.Value), c.HalfUp) << c.Value;
        EXPECT_EQ(RotunjesteLaIntregBancar(c.Value), c.Bankers) << c.Value;
        EXPECT_EQ(ClampedInt(c.Value), c.Bankers) << c.Value;
        // 0.1 * 3 * 10 lies slightly above 3, and a plain ceil would give 4. In the same way (0.7
        // + 0.1) * 10 lies below 8, and plain truncation would give 7.
        EXPECT_EQ(RotunjesteInSus(c.Value), c.Up) << c.Value;
        EXPECT_EQ(TrunchiazaPrecis(c.Value), c.Truncated) << c.Value;
    }
    EXPECT_THROW(TrunchiazaPrecis(-1e100), Exception);
    EXPECT_EQ(ClampedInt(-1e100), -1'000'000'000);
    EXPECT_EQ(ClampedInt(std::nan("")), 0);
}

TEST(Rounding, Comparisons) {
    // Both become 1.2, so neither is less.
    EXPECT_FALSE(MaiMicRotunjit(1.23, 1.21, -1));
    EXPECT_TRUE(MaiMicRotunjit(1.23, 1.35, -1));
    EXPECT_TRUE(ValoareInInterval(2, 1, 2));
    EXPECT_FALSE(ValoareInInterval(2, 0, 1));
    EXPECT_TRUE(ValoareInInterval(2, 0, 0));
    EXPECT_FALSE(ValoriInIntervale(5, 0, 0, 2, 3, 4));
}
