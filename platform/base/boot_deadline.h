#pragma once

#include <chrono>

/// A deadline that also comes while the computer sleeps: QTimer and QDeadlineTimer stand still
/// then.
class TBootDeadline {
public:
    TBootDeadline() = default; ///< never comes
    explicit TBootDeadline(std::chrono::milliseconds remaining) : FEnd(SinceBoot() + remaining) {}

    bool HasExpired() const { return SinceBoot() >= FEnd; }

    inline static std::chrono::milliseconds Slept{0}; ///< more than the clock knows, for tests

private:
    static std::chrono::milliseconds SinceBoot();

    std::chrono::milliseconds FEnd = std::chrono::milliseconds::max();
};
