#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/schema/upgrade.h"

#include <gtest/gtest.h>

namespace {

class FoundElement : public testing::TestWithParam<TDialect> {
protected:
    TSamplePlant Plant{GetParam()};
    const TSampleCodes& Codes = Plant.Codes;
    TFoundElement& Found = Plant.Found;
    const TOVTarkonTableNames& Names = Plant.OVConn.TblNames();
};

INSTANTIATE_TEST_SUITE_P(Servers, FoundElement,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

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

/// Closed years are left out of the look-up by what they hold.
TEST_P(FoundElement, OldPiecesAreFoundWhereTheirTablesAre) {
    Plant.Find(Codes.WindowOfLastYear);
    TDbConnection& db = Plant.OVConn.ucDL();
    const int lastYear = Found.An();
    const auto insert = [&](int year, const QString& code) {
        db.Execute("INSERT INTO " + YearlyName(Names.Profile, year) +
                       " (CodBare, IDUnicOferta, CodUnicElement) VALUES (:1, 'X', 1)",
                   {code});
    };
    const auto code = [](int year, const char* number) { return QString::number(year) + number; };
    for (const int year : {lastYear - 1, lastYear - 2, lastYear - 3}) {
        EnsureTrackingPeriod(db, Plant.Plant.Settings().Database, QDate(year, 1, 1));
        insert(year, code(year, "100"));
        insert(year, code(year, "900"));
    }
    const std::pair<int, QString> unusual[] = {{lastYear - 2, "T5000001"},
                                               {lastYear - 2, "1-A00001"},
                                               {lastYear - 2, "AB00001"},
                                               {lastYear - 3, "X000001"}};
    for (const auto& [year, text] : unusual)
        insert(year, text);
    TFoundElement later(Plant.OVConn);
    for (const auto& [year, text] : unusual)
        EXPECT_TRUE(later.CautaCodBare(text)) << text.toStdString();
    for (const int year : {lastYear - 1, lastYear - 2, lastYear - 3}) {
        EXPECT_TRUE(later.CautaCodBare(code(year, "900"))) << year;
        EXPECT_EQ(later.An(), year);
        EXPECT_FALSE(later.CautaCodBare(code(year, "500")));
    }

    db.Execute("DROP TABLE " + YearlyName(Names.Profile, lastYear));
    EXPECT_FALSE(Found.CautaCodBare(Codes.WindowOfLastYear));
    EXPECT_TRUE(Found.CautaCodBare(code(lastYear - 3, "100")));
}

} // namespace
