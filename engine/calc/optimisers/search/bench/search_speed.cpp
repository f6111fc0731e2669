// How long the two searches take for a large job, and how near they come to its bare length or
// area.

#include "engine/calc/optimisers/search/bench/plain_jobs.h"

#include <QRandomGenerator>

#include <cmath>

namespace {

void Measure(const char* what, double leastCount,
             const std::function<std::optional<int>()>& search) {
    QElapsedTimer timer;
    timer.start();
    const int count = search().value();
    std::printf("%-28s %5lld ms, %d against at least %.0f\n", what, timer.elapsed(), count,
                std::ceil(leastCount));
}

} // namespace

int main() {
    QRandomGenerator random(1);
    std::vector<double> lengths(1000);
    double length = 0;
    for (double& piece : lengths)
        length += piece = random.bounded(4000, 22000) / 10.0;
    Measure("1000 pieces on bars", length / 6500, [&] { return BarsFor(6500, lengths); });

    std::vector<QSize> panes(200);
    double area = 0;
    for (QSize& pane : panes) {
        pane = {random.bounded(300, 1300), random.bounded(400, 1900)};
        area += pane.width() * pane.height();
    }
    Measure("200 panes on sheets", area / (3210 * 2250), [&] {
        return SheetsFor({3210, 2250}, panes);
    });
}
