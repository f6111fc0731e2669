// cut_bars FILE: prints how many bars a job takes. The file holds plain numbers: how many pieces
// there are, the length of a bar, and each piece's length.

#include "engine/calc/optimisers/search/bench/plain_jobs.h"

#include <fstream>

int main(int argc, char** argv) {
    std::ifstream file(argc == 2 ? argv[1] : "");
    int count = 0;
    double barLength = 0;
    file >> count >> barLength;
    std::vector<double> lengths;
    for (double length = 0; std::ssize(lengths) < count && file >> length && length > 0;)
        lengths.push_back(length);
    if (!file || std::ssize(lengths) != count || barLength < 1 || barLength > INT_MAX)
        return PrintCount({}, "Usage: cut_bars FILE, which holds: count, bar length, the lengths");
    return PrintCount(BarsFor(int(barLength), lengths), "A piece is longer than the bar.");
}
