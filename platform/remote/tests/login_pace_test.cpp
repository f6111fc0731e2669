/*
 * Checks that 2000 turns taken by one address push its next turn over 190 seconds away, while an
 * address that gives each turn back may go at once.
 */
#include "platform/remote/login_pace.h"

#include <gtest/gtest.h>

namespace {

TEST(LoginPace, SlowsDownOnlyTheAddressThatGuesses) {
    TLoginPace pace;
    const auto start = TLoginPace::TClock::now();
    for (int guess = 0; guess < 2000; ++guess) {
        pace.TakeTurn("guesser");
        pace.TakeTurn("busy door");
        pace.GiveBack("busy door");
    }
    EXPECT_GT(pace.TakeTurn("guesser"), start + std::chrono::seconds(190));
    const auto turn = pace.TakeTurn("busy door");
    EXPECT_LE(turn, TLoginPace::TClock::now());
}

} // namespace
