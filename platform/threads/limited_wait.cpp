/*
 * Runs the work in a detached thread; one shared flag decides between its change and the caller's
 * giving up.
 */
#include "platform/threads/limited_wait.h"

#include <atomic>
#include <future>
#include <memory>
#include <thread>

bool FinishesWithin(std::chrono::milliseconds time,
                    std::function<void(const std::function<bool()>& mayChange)> work) {
    const auto isDecided = std::make_shared<std::atomic_flag>();
    const auto isFirst = [isDecided] { return !isDecided->test_and_set(); };
    std::packaged_task<void()> task([isFirst, work = std::move(work)] { work(isFirst); });
    std::future<void> end = task.get_future();
    std::thread(std::move(task)).detach();
    // If the work has taken the flag first, the caller waits on past its time.
    if (end.wait_for(time) == std::future_status::timeout && isFirst())
        return false;
    end.get();
    return true;
}
