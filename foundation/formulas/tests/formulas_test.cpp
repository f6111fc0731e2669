/*
 * Pins down the formula language through its public functions: arithmetic, named functions,
 * SUBSERIES, variables and texts that are no formula. Most cases are pairs of a formula and its
 * value, where an empty optional means that the formula has none. Values are compared exactly, so
 * a case such as 0.1+0.2 passes only if the result is freed of binary rounding noise.
 */
#include "foundation/formulas/formulas.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

constexpr std::optional<double> none;

struct TCase {
    QString Formula;
    std::optional<double> Value;
};

} // namespace

TEST(Formulas, HaveAValueOrNone) {
    const TCase cases[] = {
        {" 1200 + 35 ", 1235},
        {"2+3*4-6/3/2", 13},
        {"-(2-5)*-2", -6},
        {"3--5", 8},
        {".5 + 1.5e1 + 2E-1", 15.7},
        {"0.1+0.2", 0.3},
        {"2*3/100", 0.06},
        {"1/0", none},
        {"0/0", none},
        {"1e308*10", none},
        {"", none},
        {"1,5", none},
        {"2 3", none},
        {"2X", none},
        {"(1+2", none},
        {"1+2)", none},
        {"1..2", none},
        {"5*", none},
        {"inf", none},
    };
    for (const TCase& c : cases)
        EXPECT_EQ(EvalueazaFormula(c.Formula), c.Value) << c.Formula.toStdString();
}

TEST(Formulas, Functions) {
    // Sums with weights of 1, 10 and 100 show which comparison was wrong: 101 means that the first
    // and third were true and the second false.
    const TCase cases[] = {
        {"If(less(2, 3), 10, 20)", 10},
        {"IF(ZERO(0), 7, 1/0)", 7},
        {"IF(1/0, 1, 2)", none},
        {"LESS(1/0, 2)", none},
        {"ZERO(0.1+0.2-0.3) + NOTZERO(5)", 2},
        {"EQUAL(2,2) + INEQUAL(2,2)*10 + GREATER(3,2)*100", 101},
        {"LESSOREQUAL(2,2) + GREATEROREQUAL(1,2)*10", 1},
        {"INT((0.7+0.1)*10) + INT(-2.5)", 6},
        {"FRAC(2.25) + ABS(-1)", 1.25},
        {"ROUND(2.45) + ROUND(1.005, 2)", 3.01},
        {"ROUNDUP(2.01) + ROUNDUP(1.201, 2)", 4.21},
        {"ROUNDDOWN(2.99) + ROUNDDOWN(1250, -2)", 1202},
        {"ABS(1, 2)", none},
        {"IF(1, 2)", none},
        {"ABS()", none},
        {"SIN(1)", none},
    };
    for (const TCase& c : cases)
        EXPECT_EQ(EvalueazaFormula(c.Formula), c.Value) << c.Formula.toStdString();
}

TEST(Formulas, SubSeriesPicksTheValueOfItsName) {
    // The names are plain text that may hold blanks, brackets and commas, and their case counts:
    // "s1" misses S1 and gets the last, unnamed value, ROUND(5,1) + 1 = 6. Without such a value an
    // unknown name gives none.
    const QString formula = "SubSeries(S1, 10, Ideal (a,b), 2*10, ROUND(5,1)) + 1";
    EXPECT_EQ(EvalueazaFormula(formula, "S1"), 11);
    EXPECT_EQ(EvalueazaFormula(formula, "Ideal (a,b)"), 21);
    EXPECT_EQ(EvalueazaFormula(formula, "s1"), 6);
    EXPECT_EQ(EvalueazaFormula("SUBSERIES(S1, 10)", "S2"), none);
    EXPECT_EQ(EvalueazaFormula("SUBSERIES(S1, 10", "S1"), none);
}

TEST(Formulas, Variables) {
    // Exact arithmetic would give 5.0008, so the expected 5 holds the rounding to its present
    // coarseness.
    EXPECT_EQ(EvalueazaFormulaXY("x*2 - Y", 1.0004, -3), 5);
    EXPECT_EQ(EvalueazaFormulaXY("Z", 1, 2), none);

    const auto valueOf = [](const QString& name) {
        return name == "B1OS" ? std::optional(-400.0) : none;
    };
    // The lookup knows the upper-case name alone, so b1os has to be converted before the call: 2 +
    // 4000 + 400.
    EXPECT_EQ(EvalueazaFormulaProfil("2-b1os*1e1+ABS(B1OS)", valueOf), 4402);
    EXPECT_EQ(EvalueazaFormulaProfil("B2OS", valueOf), none);

    // Replaces whole names in either case; RW inside rw2 and ARW has to stay.
    EXPECT_EQ(InlocuiesteVariabilaInFormula("RW+rw2-(rW)*ARW", "RW", -1.5),
              QString("-1.5+rw2-(-1.5)*ARW"));
    EXPECT_EQ(EvalueazaFormulaCuVariabile("10-rw-RW2/2", {{"RW", -1}, {"RW2", 4}}), 9);
}

// Hostile texts end soon, without a value.
TEST(Formulas, AnyTextEnds) {
    for (const QString part : {"(", "-", "IF(", "SUBSERIES(", "SUBSERIES(1)+", "1+", "9", "a", ","})
        EXPECT_EQ(EvalueazaFormula(part.repeated(300'000)), none) << part.toStdString();
    // A limit on nesting must still leave room for 100 brackets.
    EXPECT_EQ(EvalueazaFormula(QString("(").repeated(100) + "7" + QString(")").repeated(100)), 7);
}
