#include "platform/base/boot_deadline.h"

#include <ctime>

std::chrono::milliseconds TBootDeadline::SinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::milliseconds(time.tv_nsec / 1'000'000) +
           Slept;
}
