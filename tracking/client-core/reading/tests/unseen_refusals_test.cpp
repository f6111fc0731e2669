#include "platform/testing/print.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/reading/unseen_refusals.h"

#include <QScopedValueRollback>

#include <gtest/gtest.h>

TEST(UnseenRefusals, AreToldUntilAnAnswerHasStayed) {
    constexpr int Never = 3'600'000;
    const struct {
        const char* Code;
        bool IsRefused;
        int TimeToRead; ///< 0: the answer is read before the next code comes
        const char* Told;
        bool IsTag = false; ///< a code for the window
    } codes[] = {
        {"00001111", true, Never, ""},
        {"00002222", true, Never, "…1111"},
        {"00003333", false, Never, "…1111 …2222"},
        {"00001111", false, 0, "…2222"}, // scanned again, and registered
        {"00004444", true, 0, ""},
        {"00005555", false, 0, ""},
        // Only what can be no badge is told whole.
        {"001200340101", true, Never, ""},
        {"T001200340102", true, Never, "001200340101"},
        {"770012003401", true, Never, "001200340101 T001200340102"},
        {"USER12345678", true, Never, "001200340101 T001200340102 …3401"},
        {"00005555", false, 0, "001200340101 T001200340102 …3401 …5678"},
        {"123456789012345678901", true, Never, ""}, // no label is that long
        {"00005555", false, 0, "…8901"},
        // Keywords are told with what they were for, also behind another worker's badge.
        {"001200340101", false, Never, ""},
        {"77000000", false, Never, ""},
        {"DEFECT1", true, Never, ""},
        {"001200340201", false, Never, "001200340101 DEFECT1"},
        {"DEFECT1", false, 0, "001200340101 DEFECT1"},
        {"770012003401", false, Never, ""},
        {"DEFECT1", true, Never, ""},
        {"00005555", false, 0, "…3401 DEFECT1"},
        // The first time the tag was missed.
        {"001200340101", false, Never, ""},
        {"WNDCODEOK", true, Never, ""},
        {"04A2B3C4D5E680", false, Never, "001200340101 WNDCODEOK", true},
        {"WNDCODEOK", false, Never, ""},
    };
    TUnseenRefusals refusals([](const QString& code) { return code.startsWith("77"); });
    for (const auto& [code, isRefused, timeToRead, told, isTag] : codes) {
        refusals.BeginCode();
        const QScopedValueRollback reader(TUnseenRefusals::TimeToRead, timeToRead);
        const bool isAboutElement = isTag || IsElementKeyword(code);
        EXPECT_EQ(refusals.EndCode(code, isAboutElement, isRefused).join(' '), told) << code;
    }
}
