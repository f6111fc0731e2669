// Reads templates, prepares them without data, and paints their first page.

#include "platform/report/output/html_output.h"
#include "platform/report/report.h"

#include <QGuiApplication>

// Runs fuzzer input through loading, preparing and HTML export, with hooks and limits that keep
// the run short and independent of files.
extern "C" int LLVMFuzzerInitialize(int* argc, char*** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    new QGuiApplication(*argc, *argv);
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Both are made once, kept until the process ends and shared by all inputs.
    static TScriptRuntime& runtime = *new TScriptRuntime;
    static TReport& report = *new TReport(runtime);
    runtime.Limits = {.Steps = 100'000, .Depth = 50, .Size = 10'000};
    // Without this hook pictures would be read from the disk.
    report.Host.OnReadFile = [](const QString&) { return QByteArray(); };
    // Gives names that the script hasn't set a value, so that they don't end the run as errors.
    report.Host.OnGetValue = [](const QString&) { return QVariant(1); };
    try {
        report.Load(QByteArray(reinterpret_cast<const char*>(data), qsizetype(size)));
        // Long reports are slow here, and show nothing that short ones don't.
        for (TReportBand* band : report.Template().All<TReportBand>()) {
            // Without a dataset name the band counts up to RowCount: 0 becomes 2 rows, 40 becomes
            // 5.
            band->DataSetName.clear();
            band->RowCount = std::clamp(band->RowCount, 2, 5);
            band->Height = std::min(band->Height, 3000.0);
        }
        for (TReportPage* page : report.Template().All<TReportPage>())
            page->PageCount = std::min(page->PageCount, 2);
        if (report.Prepare() && !report.Pages().empty())
            ExportHtml({report.Pages().front()});
    } catch (const EFormatError&) {
    } catch (const EReportError&) {
    }
    return 0;
}
