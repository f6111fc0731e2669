#include "foundation/translation/messages.h"
#include "platform/testing/print.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/found/found_element.h"

#include <gtest/gtest.h>

namespace {

class FoundElement : public testing::TestWithParam<TDialect> {
protected:
    FoundElement() : FPlant(GetParam()), FConnection(TSettingsScope::User, FTexts) {
        const TConnectionSettings& settings = FPlant.Settings();
        FConnection.Address = {ProviderName(settings.Dialect),
                               settings.Host,
                               settings.Database,
                               settings.User,
                               settings.Password,
                               QString::number(settings.Port)};
        FConnection.Connect();
    }
    int Year() { return FConnection.DataDePeServer().date().year(); }

    TTestPlant FPlant;
    TOVTrsStringsV2 FTexts;
    TOVConnection FConnection;
};

INSTANTIATE_TEST_SUITE_P(Servers, FoundElement,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& server) {
                             return ProviderName(server.param).toStdString();
                         });

TEST_P(FoundElement, EachKindOfBarcodeLeadsToItsRows) {
    const TSampleCodes& codes = FPlant.Codes();
    const TOVTarkonTableNames& names = FConnection.TblNames();
    struct TCase {
        const char* What;
        QString Code;
        QString Element; ///< table that has its row
        bool HasFrame, HasProfile;
    };
    const TCase cases[] = {
        {"window by its outer frame", codes.WindowInWork, names.Ferestre, true, false},
        {"window by a sash", codes.Sash, names.Ferestre, true, false},
        {"single profile", codes.SingleProfile, names.Ferestre, true, true},
        {"glass unit", codes.Glass, names.Termopane, false, false},
        {"accessory", codes.Accessory, names.Accesorii, false, false},
        {"long code with a known beginning", codes.WindowInWork + "0017", names.Ferestre, true,
         false},
        {"unknown", "999999999999", "", false, false},
    };
    TFoundElement found(FConnection);
    for (const TCase& one : cases) {
        SCOPED_TRACE(one.What);
        const bool isFound =
            found.CautaCodBare(one.Code) && found.CautaFerestreAccesoriiSauTermopane();
        EXPECT_EQ(isFound, !one.Element.isEmpty());
        EXPECT_EQ(found.GasitFerAccTerm().section('_', 0, -2), one.Element);
        EXPECT_EQ(found.GasitFerestre().isEmpty(), one.Element != names.Ferestre);
        EXPECT_EQ(found.uqFerAccTerm().Active(), isFound);
        EXPECT_EQ(found.CautaRame(false), one.HasFrame);
        EXPECT_EQ(found.CautaProfileUnice(), one.HasProfile);
    }
}

} // namespace
