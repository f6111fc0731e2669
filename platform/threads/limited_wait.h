#pragma once

#include <chrono>
#include <functional>

/// Does what may hang for minutes, such as a write to a share whose computer is off, in a thread of
/// its own, and waits for it only so long. False when it hasn't come to its end by then; otherwise
/// what it raises is raised here. Right before it changes anything, `work` has to ask `mayChange`,
/// and to leave it when nobody waits any longer. It may outlive the caller.
bool FinishesWithin(std::chrono::milliseconds time,
                    std::function<void(const std::function<bool()>& mayChange)> work);
