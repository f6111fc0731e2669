// Reads packets of both forms. What was read must survive saving and reading again.

#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"

#include <cstdlib>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    TClientDataSet table;
    // Both tables need the same code page, or the copy could read the texts differently.
    table.SetCodePage(1250);
    try {
        table.LoadFromBytes(QByteArray(reinterpret_cast<const char*>(data), qsizetype(size)));
    } catch (const EFormatError&) {
        return 0;
    }
    // The limit keeps inputs with many rows quick.
    for (int row = 0; row < table.RowCount() && row < 20; ++row) {
        for (int field = 0; field < table.FieldCount(); ++field)
            table.Field(field).DisplayText(table.RowAt(row));
    }
    const QByteArray saved = table.SaveToBytes();
    TClientDataSet copy;
    copy.SetCodePage(1250);
    // Stands outside the try blocks: what was just saved has to load, so an exception here ends
    // the run.
    copy.LoadFromBytes(saved);
    if (copy.RowCount() != table.RowCount() || copy.SaveToBytes() != saved)
        std::abort();
    try {
        copy.LoadFromBytes(table.SaveToBytes(TPacketFormat::Xml));
    } catch (const EFormatError&) {
        return 0; // some columns have no XML form
    }
    // After the XML form only the number of rows is compared, not the bytes.
    if (copy.RowCount() != table.RowCount())
        std::abort();
    return 0;
}
