/*
 * Checks both outcomes of the limited wait: work that is given up, and work that ends or raises in
 * time.
 */
#include "platform/threads/limited_wait.h"

#include <future>
#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(LimitedWait, WhatWasGivenUpChangesNothingLater) {
    std::promise<void> shareIsBack;
    std::promise<bool> isChanged;
    EXPECT_FALSE(FinishesWithin(1ms, [&](const std::function<bool()>& mayChange) {
        // Held here until the caller has given up, so mayChange is asked too late and must refuse.
        shareIsBack.get_future().wait();
        isChanged.set_value(mayChange());
    }));
    shareIsBack.set_value();
    EXPECT_FALSE(isChanged.get_future().get());
}

TEST(LimitedWait, TellsWhatTheWorkRaises) {
    EXPECT_TRUE(FinishesWithin(1h, [](const auto& mayChange) { EXPECT_TRUE(mayChange()); }));
    EXPECT_THROW(FinishesWithin(1h, [](const auto&) { throw std::runtime_error("full"); }),
                 std::runtime_error);
}
