#pragma once

#include <functional>
#include <gtest/gtest.h>
#include <thread>
#include <vector>

/// Does the same in several threads at once, each with a number from 0, and waits for all. An error
/// fails the test; left to its thread it would end the program, and with it all tests that follow.
inline void AtOnce(int threads, const std::function<void(int)>& work) {
    std::vector<std::thread> all;
    for (int number = 0; number < threads; ++number) {
        all.emplace_back([&work, number] {
            try {
                work(number);
            } catch (const std::exception& error) {
                ADD_FAILURE() << "thread " << number << ": " << error.what();
            }
        });
    }
    for (std::thread& thread : all)
        thread.join();
}
