#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/schema/tables.h"

#include <gtest/gtest.h>

namespace {

class FoundElement : public testing::TestWithParam<TDialect> {
protected:
    TSamplePlant Plant{GetParam()};
    const TSampleCodes& Codes = Plant.Codes;
    TFoundElement& Found = Plant.Found;
    const TOVTarkonTableNames& Names = Plant.OVConn.TblNames();
    const int Year = Plant.OVConn.DataDePeServer().date().year();
    TDbConnection Other; ///< of another program

    void SetUp() override {
        Other.SetSettings(Plant.Plant.Settings());
        Other.Open();
    }
    void MakeYear(int year) {
        for (const TTableDef& table : YearlyTables(Names)) {
            if (table.Name == Names.Profile)
                UpgradeTable(Other, table.Named(YearlyName(table.Name, year)));
        }
    }
    void Insert(int year, const QString& code) {
        Other.Execute("INSERT INTO " + YearlyName(Names.Profile, year) +
                          " (CodBare, IDUnicOferta, CodUnicElement) VALUES (:1, 'X', 1)",
                      {code});
    }
    /// The year and the barcode of the row.
    std::pair<int, QString> Find(const QString& code) {
        if (!Found.CautaCodBare(code))
            return {};
        return {Found.An(), Found.uqProfil().FieldByName("CodBare").AsString()};
    }
};

INSTANTIATE_TEST_SUITE_P(Servers, FoundElement,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

TEST_P(FoundElement, GlassUnitsKeepTheirOrderWhenOneIsRead) {
    Plant.Find(Codes.WindowInWork);
    Other.Execute("UPDATE " + YearlyName(Names.Termopane, Found.An()) +
                  " SET Post6Data='2026-01-02' WHERE NrTermopan=1");
    QStringList numbers;
    for (TQuery& units = Found.uqTermFer(); !units.Eof(); units.Next())
        numbers.append(units.FieldByName("NrTermopan").AsString());
    EXPECT_EQ(numbers.join(' '), "1 2 3");
}

TEST_P(FoundElement, EachKindOfBarcodeLeadsToItsRows) {
    struct TCase {
        const char* What;
        QString Code;
        QString Element; ///< table that has its row
        bool HasFrame, HasProfile;
    };
    const TCase cases[] = {
        {"window by its outer frame", Codes.WindowInWork, Names.Ferestre, true, false},
        {"window by a sash", Codes.Sash, Names.Ferestre, true, false},
        {"single profile", Codes.SingleProfile, Names.Ferestre, true, true},
        {"glass unit", Codes.Glass, Names.Termopane, false, false},
        {"accessory", Codes.Accessory, Names.Accesorii, false, false},
        {"long code with a known beginning", Codes.Sash + "0017", Names.Ferestre, true, false},
        {"unknown", "999999999999", "", false, false},
    };
    for (const TCase& one : cases) {
        SCOPED_TRACE(one.What);
        const bool isFound =
            Found.CautaCodBare(one.Code) && Found.CautaFerestreAccesoriiSauTermopane();
        EXPECT_EQ(isFound, !one.Element.isEmpty());
        EXPECT_EQ(Found.GasitFerAccTerm().section('_', 0, -2), one.Element);
        EXPECT_EQ(Found.GasitFerestre().isEmpty(), one.Element != Names.Ferestre);
        EXPECT_EQ(Found.uqFerAccTerm().Active(), isFound);
        EXPECT_EQ(Found.CautaRame(false), one.HasFrame);
        EXPECT_EQ(Found.CautaProfileUnice(), one.HasProfile);
    }
}

/// Each is written by another program, just after it was looked for in vain.
TEST_P(FoundElement, APieceIsFoundAsSoonAsItIsWrittenInWhateverYear) {
    const int oldest = Year - 10;
    for (int year = oldest + 1; year < Year; ++year)
        MakeYear(year);
    EXPECT_FALSE(Found.CautaCodBare("1234567"));
    MakeYear(oldest);

    struct TCase {
        QString Stored, Scanned = Stored;
    };
    const TCase cases[] = {
        {"1234567"},
        {"T5000001"},
        {"12AB345"},
        {"-ȘȚă 001"},
        {"700000000000", "7000000000000017"},
        {"710000000000", "710000000000\t017"},
        {"720000000000", "720000000000" + QString(100, 'x')},
        {"7300000000000017"},
        {"740000000000\t017"},
        {"75000000000000000017"},
    };
    int count = 0;
    for (const TCase& one : cases) {
        SCOPED_TRACE(one.Scanned.toStdString());
        const int year = oldest + count++;
        Insert(year, one.Scanned.left(12) + '0'); // sorts between a long code and its beginning
        EXPECT_FALSE(Found.CautaCodBare(one.Scanned));
        Insert(year, one.Stored);
        EXPECT_EQ(Find(one.Scanned), std::pair(year, one.Stored));
    }

    Other.Execute("DROP TABLE " + YearlyName(Names.Profile, oldest));
    EXPECT_FALSE(Found.CautaCodBare("1234567"));
    EXPECT_TRUE(Found.CautaCodBare("T5000001"));
}

TEST_P(FoundElement, TheWholeCodeCountsBeforeItsBeginningAndANewYearBeforeAnOld) {
    const QString whole = "7000000000000017", beginning = whole.left(12);
    for (const int year : {Year - 3, Year - 2, Year - 1})
        MakeYear(year);
    Insert(Year - 1, beginning);
    Insert(Year, beginning);
    EXPECT_EQ(Find(whole), std::pair(Year, beginning));
    Insert(Year - 3, whole);
    Insert(Year - 2, whole);
    EXPECT_EQ(Find(whole), std::pair(Year - 2, whole));

    Insert(Year, "1234567?");
    EXPECT_FALSE(Found.CautaCodBare("1234567😀"));
}

/// Collations disagree on whether a long code comes before or after its beginning.
TEST_P(FoundElement, PiecesAreFoundWhateverTheCollationOfTheirYear) {
    const bool isMySql = GetParam() == TDialect::MySql;
    const QStringList collations =
        isMySql ? QStringList{"utf8mb4_bin", "utf8mb4_unicode_ci", "utf8mb4_nopad_bin",
                              "latin2_czech_cs", "latin7_general_ci"}
                : QStringList{"\"C\"", "\"und-x-icu\""};
    int year = Year, number = 0;
    for (const QString& collation : collations) {
        MakeYear(--year);
        Other.Execute("ALTER TABLE " + YearlyName(Names.Profile, year) +
                      (isMySql ? " MODIFY CodBare" : " ALTER CodBare TYPE") +
                      " VARCHAR(20) COLLATE " + collation);
        for (const char* end : {"0017", "-017", "\t017", "\001017", "    "}) {
            for (const int length : {12, 16}) {
                const QString code = QString::number(700000000000 + ++number) + end;
                Insert(year, code.left(length));
                EXPECT_EQ(Find(code).first, year) << qPrintable(collation + ' ' + code) << length;
            }
        }
    }
}

} // namespace
