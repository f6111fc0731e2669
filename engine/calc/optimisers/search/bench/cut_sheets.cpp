// cut_sheets FILE: prints how many sheets a job takes. The file holds plain numbers: how many panes
// there are, the width and height of a sheet, and each pane's width and height.

#include "engine/calc/optimisers/search/bench/plain_jobs.h"

#include <fstream>

int main(int argc, char** argv) {
    std::ifstream file(argc == 2 ? argv[1] : "");
    const auto read = [&](QSize& size) {
        return file >> size.rwidth() >> size.rheight() && !size.isEmpty();
    };
    int count = 0;
    QSize sheet;
    std::vector<QSize> panes;
    const bool hasHead = file >> count && read(sheet);
    for (QSize pane; std::ssize(panes) < count && read(pane);)
        panes.push_back(pane);
    if (!hasHead || std::ssize(panes) != count)
        return PrintCount({}, "Usage: cut_sheets FILE, which holds: count, the sheet's width and "
                              "height, each pane's width and height");
    return PrintCount(SheetsFor(sheet, panes), "A pane is larger than the sheet.");
}
