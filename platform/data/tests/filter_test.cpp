/*
 * Runs filter expressions against a small in-memory table and compares which rows pass. The
 * fixture creates the table and four rows anew for each test. A helper sets the filter, turns
 * filtering on and walks the cursor from first to last, joining the Nr values, so "134" means that
 * rows 1, 3 and 4 passed. Further tests cover refused filters and very long or deeply nested ones.
 */
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gmock/gmock.h>

namespace {

class Filter : public testing::Test {
protected:
    Filter() {
        FTable.SetCodePage(1250);
        FTable.FieldDefs() = {
            {"Nr", TFieldKind::Int32},
            {"Cod_Mag", TFieldKind::String, 20},
            {"Denumire", TFieldKind::WideString, 50},
            {"Lungime", TFieldKind::Float},
            {"Data", TFieldKind::DateTime},
            {"Activ", TFieldKind::Boolean},
            {"Tip geam", TFieldKind::WideMemo},
        };
        FTable.CreateDataSet();
        Add({1, "XY", "Toc alb", 1000, QDate(2024, 3, 1), true, "4-16-4"});
        Add({2, "F000T001S", "toc Negru", 1250.5, QDate(2024, 3, 2), false, "A_1"});
        // Rows 3 and 4 tell empty from null: row 3 has the length 0 and an empty memo, row 4 has
        // nulls there.
        Add({3, "F000", "Ușă d'Or", 0, {}, {}, ""});
        Add({4, {}, {}, {}, QDateTime(QDate(2023, 12, 31), QTime(10, 30)), true, {}});
    }

    // Values go by position, one for each field in the order of the definitions; an empty QVariant
    // leaves a null.
    void Add(const QVariantList& values) {
        FTable.Append();
        for (int i = 0; i < values.size(); ++i)
            FTable.Field(i).SetValue(values[i]);
        FTable.Post();
    }

    /// Numbers of the rows that pass.
    QString Passing(const QString& filter) {
        FTable.SetFilter(filter);
        FTable.SetFiltered(true);
        QString numbers;
        for (FTable.First(); !FTable.Eof(); FTable.Next())
            numbers += FTable.Field(0).AsString();
        return numbers;
    }

    TClientDataSet FTable;
};

} // namespace

TEST_F(Filter, ChoosesRows) {
    // Comparisons yield true or false, without the unknown of SQL. Row 4 has a null Lungime:
    // "Lungime > -1" is false for it, so NOT lets it pass, as does "Lungime <> 1000". CONTAINS
    // ignores case and accents, so 'USA' finds "Ușă", and takes % as a plain character.
    const struct {
        const char* Text;
        const char* Rows;
    } cases[] = {
        {"", "1234"},
        {"1=0", ""},
        {"(1=1)", "1234"},
        {"cod_mag = 'XY'", "1"},
        {"Cod_Mag <> 'XY'", "234"},
        {"Cod_Mag = 'xy'", ""},
        {"Denumire='Ușă d''Or'", "3"},
        {"Cod_Mag=''", "4"}, // a null text is an empty one
        {"(Cod_Mag IS NULL) OR (Cod_Mag='')", "4"},
        {"NOT(Denumire IS NULL) AND (Denumire <> '')", "123"},
        {"NOT Lungime IS NULL", "123"},
        {"Denumire is not null", "123"},
        {"Lungime=''", "4"},
        {"Lungime = NULL", "4"},
        {"Lungime <> 1000", "234"},
        {"Lungime < 1250.5", "13"},
        {"NOT (Lungime > -1)", "4"},
        {"1000 <= Lungime", "12"},
        {"((Lungime >= 1250.4999999999) and (Lungime <= 1.2505000000001E3))", "2"},
        {"Nr IN (1, 3,9)", "13"},
        {"Cod_Mag NOT IN ('XY','F000')", "24"},
        {"Nr BETWEEN 2 AND 3 AND Lungime > 0", "2"},
        {"(Nr=2 AND (Cod_Mag='F000' OR Cod_Mag LIKE 'F000T___' ))", ""},
        {"Cod_Mag LIKE 'F000T___S'", "2"},
        {"Cod_Mag LIKE 'F%' AND NOT Cod_Mag LIKE 'F000T%'", "3"},
        {"[Tip geam] LIKE '%A__%'", "2"},
        {"(LOWER(Denumire) LIKE '%toc%')", "12"},
        {"NOT(LOWER(Denumire) LIKE '%toc%')", "34"},
        {"Upper(Denumire) LIKE 'U%Ă%'", "3"},
        {"Cod_Mag='XY'OR Cod_Mag='F000'OR (Nr=4)", "134"},
        {"Activ=True", "14"},
        {"Activ AND Nr < 4", "1"},
        {"Data >= '2024-03-01'", "12"},
        {"Data > '2023-12-31 10:00:00' AND Data < '01.03.2024'", "4"},
        {"YEAR(Data) = 2023", "4"},
        {"Data > GETDATE()", ""},
        {"Lungime / 2 - 500 = 0", "1"},
        {"Nr * -1 < -3", "4"},
        {"SUBSTRING(Cod_Mag, 5, 1) = 'T'", "2"},
        {"CONTAINS(Denumire, 'USA')", "3"},
        {"CONTAINS(Denumire, 'TÓC') AND NOT CONTAINS(Denumire, '%')", "12"},
        {"Cod_Mag - 1 = 0", ""}, // not numbers
        {"Denumire + Cod_Mag = 'Toc albXY'", "1"},
    };
    for (const auto& [text, rows] : cases)
        EXPECT_EQ(Passing(text), rows) << text;
}

// While filtering is on, SetFilter checks the new text at once and on failure keeps the old text
// and its two rows. While it is off, the text is accepted unchecked and the error comes from
// SetFiltered, which then leaves filtering off.
TEST_F(Filter, OneThatMakesNoSenseIsRefusedAndTheOldOneStays) {
    EXPECT_EQ(Passing("Nr < 3"), "12");
    for (const char* text : {"Nr <", "Nr = 'two'", "Missing = 1", "(Nr = 1", "Nr = 1)", "Nr = 'a",
                             " AND Nr = 1", "Nr NOT 1", "Nr IN ()", "HALF(Nr) = 1", "Nr = 1 = 1"}) {
        EXPECT_THROW(FTable.SetFilter(text), EDatabaseError) << text;
        EXPECT_EQ(FTable.Filter(), "Nr < 3");
        EXPECT_EQ(FTable.RecordCount(), 2);
    }
    FTable.SetFiltered(false);
    FTable.SetFilter("Missing = 1");
    EXPECT_THROW(FTable.SetFiltered(true), EDatabaseError);
    EXPECT_FALSE(FTable.Filtered());
}

// A chain of 20000 terms must work, so its length may not turn into recursion depth. Nesting 100
// deep works too, but 100000 openings must end in an exception, not a crash.
TEST_F(Filter, LongOnesAndDeepOnesDoNotExhaustTheStack) {
    QStringList terms;
    for (int i = 0; i < 20000; ++i)
        terms += QString("(Nr = %1)").arg(i);
    EXPECT_EQ(Passing(terms.join(" OR ")), "1234");
    QString nested = "Nr = 1";
    for (int i = 0; i < 100; ++i)
        nested = QString("(%1) AND (Nr < 4)").arg(nested);
    EXPECT_EQ(Passing(nested), "1");
    for (const char* opening : {"(", "NOT ", "- ", "Upper(", "1+", "Nr*"})
        EXPECT_THROW(FTable.SetFilter(QString(opening).repeated(100000)), EDatabaseError);
}
