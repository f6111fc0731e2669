// Datasets in memory against bare containers of the standard library that do the same work.

#include "platform/data/client_dataset.h"

#include <QElapsedTimer>

#include <algorithm>
#include <cstdio>
#include <malloc.h>
#include <map>
#include <random>

namespace {

constexpr int RowCount = 200000;

struct TRow {
    int Id;
    QString Code;
    double Length;
};

/// The best of several runs, in nanoseconds for each of the operations.
template <class TRun>
double Measure(int operations, const TRun& run) {
    double best = 1e18;
    for (int i = 0; i < 5; ++i) {
        QElapsedTimer timer;
        timer.start();
        run();
        best = std::min(best, double(timer.nsecsElapsed()) / operations);
    }
    return best;
}

void Report(const char* what, double own, double bare) {
    std::printf("%-46s %7.1f ns  bare %7.1f ns  ratio %.2f\n", what, own, bare, own / bare);
}

int Checked = 0; ///< keeps the compiler from leaving work out

std::vector<TRow> MakeRows() {
    std::vector<TRow> rows;
    for (int i = 0; i < RowCount; ++i)
        rows.push_back({i,
                        QString("P%1-%2").arg(i * 7919 % RowCount, 6, 10, QChar('0')).arg(i % 10),
                        double(i * 7919 % 6000)});
    return rows;
}

void Fill(TClientDataSet& table, const std::vector<TRow>& rows) {
    table.FieldDefs() = {{"Id", TFieldKind::Int32},
                         {"Cod", TFieldKind::WideString, 20},
                         {"Lungime", TFieldKind::Float}};
    table.CreateDataSet();
    table.SetLogChanges(false);
    TField& id = table.FieldByName("Id");
    TField& code = table.FieldByName("Cod");
    TField& length = table.FieldByName("Lungime");
    for (const TRow& row : rows) {
        table.Append();
        id.SetValue(row.Id);
        code.SetValue(row.Code);
        length.SetValue(row.Length);
        table.Post();
    }
}

void FindKeys(TClientDataSet& table, const std::vector<TRow>& rows) {
    std::vector<TRow> wanted = rows;
    std::shuffle(wanted.begin(), wanted.end(), std::mt19937(1));
    std::map<int, TRow> byId;
    std::map<QString, TRow> byCode;
    for (const TRow& row : rows) {
        byId[row.Id] = row;
        byCode[row.Code] = row;
    }
    table.SetIndexFieldNames("Id");
    Report("FindKey by a number",
           Measure(RowCount,
                   [&] {
                       for (const TRow& row : wanted)
                           Checked += table.FindKey({row.Id});
                   }),
           Measure(RowCount, [&] {
               for (const TRow& row : wanted)
                   Checked += byId.find(row.Id) != byId.end();
           }));
    table.SetIndexFieldNames("Cod");
    Report("FindKey by a text",
           Measure(RowCount,
                   [&] {
                       for (const TRow& row : wanted)
                           Checked += table.FindKey({row.Code});
                   }),
           Measure(RowCount, [&] {
               for (const TRow& row : wanted)
                   Checked += byCode.find(row.Code) != byCode.end();
           }));
    table.SetIndexFieldNames({});
}

template <class TTest>
void Walk(TClientDataSet& table, const std::vector<TRow>& rows, const QString& filter,
          const TTest& passes) {
    Report(qPrintable("Walk where " + filter),
           Measure(RowCount,
                   [&] {
                       table.SetFiltered(false);
                       table.SetFilter(filter);
                       table.SetFiltered(true);
                       for (table.First(); !table.Eof(); table.Next())
                           ++Checked;
                   }),
           Measure(RowCount, [&] {
               for (const TRow& row : rows)
                   Checked += passes(row);
           }));
    table.SetFiltered(false);
}

void Append(const std::vector<TRow>& rows) {
    Report("Append to an ordered table",
           Measure(RowCount,
                   [&] {
                       TClientDataSet table;
                       Fill(table, {});
                       table.SetIndexFieldNames("Lungime;Id");
                       for (const TRow& row : rows) {
                           table.Append();
                           table.Field(0).SetValue(row.Id);
                           table.Field(1).SetValue(row.Code);
                           table.Field(2).SetValue(row.Length);
                           table.Post();
                       }
                   }),
           Measure(RowCount, [&] {
               std::map<std::pair<double, int>, TRow> ordered;
               for (const TRow& row : rows)
                   ordered[{row.Length, row.Id}] = row;
           }));
}

void Order(TClientDataSet& table, const std::vector<TRow>& rows) {
    Report("Order by a text",
           Measure(RowCount,
                   [&] {
                       table.SetIndexFieldNames({});
                       table.Edit(); // forgets the order
                       table.Post();
                       table.SetIndexFieldNames("Cod");
                   }),
           Measure(RowCount, [&] {
               std::vector<const TRow*> ordered;
               for (const TRow& row : rows)
                   ordered.push_back(&row);
               std::sort(ordered.begin(), ordered.end(),
                         [](const TRow* a, const TRow* b) { return a->Code < b->Code; });
               Checked += ordered[0]->Id;
           }));
}

void Load(const TClientDataSet& table, const std::vector<TRow>& rows) {
    const QByteArray packet = table.SaveToBytes();
    const size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    TClientDataSet loaded;
    loaded.LoadFromBytes(packet);
    const size_t used = mallinfo2().uordblks + mallinfo2().hblkhd - before;
    std::printf("Memory of a loaded table: %.2f times its packet\n",
                double(used) / double(packet.size()));
    Report(
        "Load a packet", Measure(RowCount, [&] { loaded.LoadFromBytes(packet); }),
        Measure(RowCount, [&] {
            std::vector<TRow> copies;
            for (const TRow& row : rows)
                copies.push_back({row.Id, QString(row.Code.data(), row.Code.size()), row.Length});
            Checked += copies[5].Id;
        }));
}

} // namespace

int main() {
    const std::vector<TRow> rows = MakeRows();
    TClientDataSet table;
    Fill(table, rows);
    FindKeys(table, rows);
    Walk(table, rows, "Lungime > 3000", [](const TRow& row) { return row.Length > 3000; });
    Walk(table, rows, "Cod = 'P000777-1'", [](const TRow& row) { return row.Code == "P000777-1"; });
    Walk(table, rows, "Cod LIKE '%-3' AND Id < 100000",
         [](const TRow& row) { return row.Code.endsWith("-3") && row.Id < 100000; });
    Append(rows);
    Order(table, rows);
    Load(table, rows);
    return Checked == 0;
}
