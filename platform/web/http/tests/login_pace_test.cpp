/*
 * Checks that wrong guesses use up an address's reserve while right logins, and other addresses,
 * are not slowed down.
 */
#include "platform/base/errors.h"
#include "platform/web/http/login_pace.h"

#include <gtest/gtest.h>

namespace {

TEST(LoginPace, SlowsDownOnlyTheAddressThatGuesses) {
    QStringList log;
    TLoginPace pace([&](const QString& text) { log += text; });
    const auto tryAtOnce = [&](const QString& address, bool isRight) {
        // With no patience, LogIn throws instead of sleeping, which ends the loop.
        const std::chrono::seconds noPatience(0);
        int tries = 0;
        try {
            for (; tries < 2000; ++tries)
                EXPECT_EQ(pace.LogIn(
                              address, [&] { return isRight; }, noPatience),
                          isRight);
        } catch (const EDoNotSendException&) { // its turn is still to come
        }
        return tries;
    };
    EXPECT_EQ(tryAtOnce("busy door", true), 2000);
    const int guesses = tryAtOnce("guesser", false);
    // Ten seconds of reserve at 100 ms each allow 100 guesses, plus a few for the time that passes
    // meanwhile.
    EXPECT_GE(guesses, 100);
    EXPECT_LT(guesses, 2000);
    EXPECT_EQ(log.count("Refused login from guesser"), guesses);
    EXPECT_EQ(tryAtOnce("busy door", true), 2000);
}

} // namespace
