#pragma once

#include <QtCore/qtestsupport_core.h>

#include <functional>

/// How long a test waits for what has to come, in milliseconds. Only a test that fails waits it
/// out, so it is far more than a busy machine needs.
constexpr int TestPatience = 60'000;

/// Handles events until the condition holds; false when it never does.
[[nodiscard]] inline bool Eventually(const std::function<bool()>& condition) {
    return QTest::qWaitFor(condition, TestPatience);
}
