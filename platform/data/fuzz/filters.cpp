// Understands filters and runs them.

#include "platform/data/client_dataset.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static TClientDataSet table;
    // The table outlives the call and is filled for the first input only: one row of nulls and one
    // with a value in each field, so filters meet both.
    if (!table.Active()) {
        table.FieldDefs() = {{"a", TFieldKind::Int32},
                             {"b", TFieldKind::String, 10},
                             {"c", TFieldKind::WideMemo},
                             {"d", TFieldKind::DateTime}};
        table.CreateDataSet();
        table.Append();
        table.Post();
        table.Append();
        table.FieldByName("a").SetValue(5);
        table.FieldByName("b").SetValue("Toc");
        table.FieldByName("c").SetValue("Ușă");
        table.FieldByName("d").SetValue(QDateTime(QDate(2024, 2, 29), QTime(12, 0)));
        table.Post();
        table.SetFiltered(true);
    }
    try {
        // EDatabaseError is the expected answer to a text that makes no sense; another exception
        // leaves the function and ends the run.
        table.SetFilter(QString::fromUtf8(reinterpret_cast<const char*>(data), qsizetype(size)));
    } catch (const EDatabaseError&) {
    }
    return 0;
}
