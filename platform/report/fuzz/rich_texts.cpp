// Reads RTF documents and breaks them into lines.

#include "platform/report/views/text/rtf_reader.h"

#include <QGuiApplication>

// Feeds fuzzer input to the RTF reader and the line layout, after making one offscreen application
// for the whole run.
extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    new QGuiApplication(*argc, *argv);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Latin-1 gives one character per byte, so any input becomes a document.
    const QString document =
        QString::fromLatin1(reinterpret_cast<const char*>(data), qsizetype(size));
    LayOutText(ReadRtf(document), {200});
    return 0;
}
