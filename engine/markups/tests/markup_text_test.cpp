/*
 * Checks how price texts are computed, which errors they give, and how values get into scripts.
 * The fixture computes each text at 2 decimals for the sub-series "S2", into a list that already
 * holds a marker entry, so a test can tell whether the list was replaced. The tests of scripts
 * need no fixture, since the method they call is static.
 */
#include "engine/markups/markup_text.h"
#include "foundation/text/string_list.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

class MarkupText : public testing::Test {
protected:
    // Answers the entries after the run. Err() belongs to the last run only, so tests read it
    // after this call.
    TArrayOfTVariabila Compute(const QString& text, bool ignoreErrors = false) {
        TArrayOfTVariabila entries(1);
        entries[0].Den = "untouched";
        Markups.EvalueazaExpAdausuri(text, 2, ignoreErrors, "S2", entries);
        return entries;
    }

    // Stands before Markups, which keeps a reference to it: members are destroyed in reverse
    // order, so the texts outlive their user.
    TOVTrsStringsV2 Texts;
    TCalculareAdausuriText Markups{Texts};
};

// Compares the last entry of each text. Rounding shows in the third case, where 0.33 * 300 is 99
// and not 100; the sub-series "S2" picks 20 in the fifth, and 20 + 4 makes 24.
TEST_F(MarkupText, PutsRoundedValuesInPlaceOfEarlierNames) {
    const struct {
        const char* Text;
        const char* Formula;
        double Value;
    } cases[] = {
        {"A = 2; B = A * 3%", "2 * 3/100", 0.06},
        {"X = -5\r\nY = X + 1", "(-5) + 1", -4},
        {"A = 1/3; B = A * 300", "0.33 * 300", 99},
        {"A = 1e3", "1e3", 1000},
        {"A = 4; C = SubSeries(S1, 10, S2, 20, 5) + A", "SubSeries(S1, 10, S2, 20, 5) + 4", 24},
        {"a = 1; A = 2; B = IF(LESS(a, A), 7, 8)", "IF(LESS(1, 2), 7, 8)", 7},
    };
    for (const auto& [text, formula, value] : cases) {
        const TVariabila last = Compute(text).back();
        EXPECT_EQ(Markups.Err(), "") << text;
        EXPECT_EQ(last.ExpCifre, formula);
        EXPECT_DOUBLE_EQ(last.Val, value) << text;
    }
}

// The comment leaves no entry, so four remain: A, the "-" with its ignored words, the "|" and B.
TEST_F(MarkupText, KeepsSeparatorsAndNamesToShowButNoComments) {
    const auto entries = Compute("// prices\n A \"Net price\" = 1 ;- sums\n|\nB=A");
    ASSERT_EQ(entries.size(), 4u);
    EXPECT_EQ(entries[0].DenLung, "Net price");
    EXPECT_EQ(entries[0].Exp, "1");
    EXPECT_FALSE(entries[1].EsteVariabila || entries[2].EsteVariabila);
    EXPECT_EQ(entries[3].DenLung, "B");
}

// Each text breaks one rule. A variable declared after its use counts as unknown, and a failed
// evaluation shows the formula with the values already put in.
TEST_F(MarkupText, AnErrorLeavesTheEntriesAlone) {
    const std::pair<const char*, const char*> cases[] = {
        {"  ", "Adaus inexistent !"},
        {"1A = 3", "Variabila trebuie să înceapă cu o literă sau '_'"},
        {"A 3", "Lipsește '='"},
        {"A \"net = 3", "Lipsește '\"'. Denumirea nu poate fi definită!"},
        {"A B = 3", "Eroare"},
        {"A = 1; A = 1", "Această variabilă a mai fost declarată! (A)"},
        {"B = A + 1; A = 1", "Variabilă \"A\" inexistentă sau necalculată!\r\n(B = A + 1)"},
        {"A = 0; B = 1 / A", "Expresie eronată: 1 / 0"},
    };
    for (const auto& [text, error] : cases) {
        EXPECT_EQ(Compute(text).at(0).Den, "untouched") << text;
        EXPECT_EQ(Markups.Err(), error);
    }
}

// B names an unknown variable and stays 0. C can't be evaluated, but its 0 is passed on, so D
// becomes 0 + 5.
TEST_F(MarkupText, WithErrorsIgnoredWhatCanBeComputedIs) {
    const auto entries = Compute("B = Profile + 1; C = 1 / 0; D = C + 5", true);
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[0].Val, 0);
    EXPECT_EQ(entries[2].Val, 5);
}

TEST_F(MarkupText, AnEditorLearnsThePlaceOfAnErrorInItsOwnText) {
    TClientDataSet categories;
    categories.FieldDefs() = {{"Cod", TFieldKind::WideString, 20},
                              {"Denumire", TFieldKind::WideString, 20}};
    categories.CreateDataSet();
    categories.Append();
    categories.FieldByName("Cod").SetValue("Geam");
    // The ";" in the name would end the declaration early if it weren't replaced.
    categories.FieldByName("Denumire").SetValue("Glass; panels");
    categories.Post();
    testing::MockFunction<void(int, int)> onError;
    // "Otel" begins at the 19th character of the second text and has 4 characters. The mock
    // expects exactly one call, so the first check, which is without error, must not make any.
    EXPECT_CALL(onError, Call(19 + 2, 4));
    Markups.VerificaAdausuri("A = Geam + Extra", 2, categories, "Extra = 1\r\n",
                             onError.AsStdFunction());
    EXPECT_EQ(Markups.Err(), "");
    Markups.VerificaAdausuri("A = Geam; B = A + Otel", 2, categories, {}, onError.AsStdFunction());
}

// "RABAT" matches in spite of its case. PRICEVAR_Other isn't in the text and keeps its 3, and the
// line after "Begin" is code and stays as it is.
TEST(PriceVariables, TakeTheirValuesInTheHeadOfAScriptOnly) {
    TStringList script{"var PriceVar_Rabat: Double = 0;", "const PRICEVAR_Other = 3;", " Begin",
                       "PRICEVAR_Rabat := 1;"};
    TCalculareAdausuriText::PreiaPriceVarScript(script, "A = 1; RABAT = 15%\r\nB = 2");
    EXPECT_EQ(script.Lines(),
              QStringList({"var PriceVar_Rabat: Double = 15/100;", "const PRICEVAR_Other = 3;",
                           " Begin", "PRICEVAR_Rabat := 1;"}));
}

// A call that isn't part of the formula language has to raise an exception instead of being
// written into the script.
TEST(PriceVariables, NeverBringCodeIntoAScript) {
    TStringList script{"var PRICEVAR_Rabat: Double = 0;"};
    EXPECT_THROW(TCalculareAdausuriText::PreiaPriceVarScript(script, "Rabat = DeleteFile('x')"),
                 Exception);
}

} // namespace
