// How the time of a search by key grows with a table that isn't ordered by that key, against a
// plain walk over the same rows.

#include "platform/data/client_dataset.h"

#include <QElapsedTimer>

#include <cstdio>

namespace {

QString CodeOfRow(int row) {
    return QString("ART.%1").arg(row * 7919 % 1000003);
}

double MicrosecondsEach(int rows, int searches, const std::function<bool(const QString&)>& find) {
    QElapsedTimer timer;
    timer.start();
    for (int i = 0; i < searches; ++i) {
        if (!find(CodeOfRow(int(i * 104729LL % rows))))
            throw Exception("A row wasn't found");
    }
    return double(timer.nsecsElapsed()) / 1000 / searches;
}

} // namespace

int main() {
    for (const int rows : {200, 2000, 20000, 200000}) {
        TClientDataSet table;
        table.FieldDefs().Add("Cod_Mag", TFieldKind::WideString, 30);
        table.CreateDataSet();
        for (int row = 0; row < rows; ++row) {
            table.Append();
            table.Field(0).SetValue(CodeOfRow(row));
            table.Post();
        }
        const double located = MicrosecondsEach(
            rows, 100000, [&](const QString& code) { return table.Locate("Cod_Mag", code); });
        const double walked = MicrosecondsEach(rows, 100, [&](const QString& code) {
            int row = 0;
            while (row < rows && table.RowAt(row).AsString(0) != code)
                ++row;
            return row < rows;
        });
        std::printf("%6d rows: %5.1f µs a search, %.4f of a walk\n", rows, located,
                    located / walked);
    }
}
