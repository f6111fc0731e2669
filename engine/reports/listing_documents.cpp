#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/design/names/display_names.h"
#include "engine/plans/glass/glass_plans.h"
#include "engine/reports/listing.h"
#include "platform/base/files.h"
#include "platform/report/output/html_output.h"
#include "platform/report/report.h"

#include <QFile>
#include <QScopeGuard>

namespace {

/// Empty for a format that there isn't.
QString FreeDocumentName(const TDocumentSaving& saving) {
    static const QStringList extensions = {"JPG", "PDF", "PNG", "EMF", "HTML"};
    const QString extension = extensions.value(int(saving.FormatDocument));
    for (int number = 1; !extension.isEmpty(); ++number) {
        const QString name = saving.sCaleSalvare + QString("(%1).").arg(number) + extension;
        if (!QFile::exists(name))
            return name;
    }
    return {};
}

TPdfOptions PdfOptionsOf(const TOVEngineBase& engine, const QString& title) {
    return {.Title = title,
            .Author = engine.VarOV().sUserName_Nume,
            .Creator = "Orvanta",
            .Producer = "Orvanta"};
}

QByteArray DocumentOf(const TPreparedPages& pages, const TDocumentSaving& saving,
                      const TPdfOptions& pdf) {
    const auto picture = [&](TImageFormat format) {
        return ExportImages(
                   pages,
                   {.Format = format, .Resolution = saving.DPI, .Separate = false, .Quality = 100})
            .value(0);
    };
    switch (saving.FormatDocument) {
    case fdJPEG:
        return picture(TImageFormat::Jpeg);
    case fdPNG:
        return picture(TImageFormat::Png);
    case fdEMF:
        return picture(TImageFormat::Emf);
    case fdHTML:
        return ExportHtml(pages, {.Title = pdf.Title, .Pictures = false});
    case fdPDF:
        break;
    }
    return ExportPdf(pages, pdf);
}

} // namespace

QString TListare::SalveazaRaportXInFormatX(const QString& numeRaport,
                                           const TDocumentSaving& saving) {
    if (CreazaTreeOferte)
        CreazaTreeOferte(saving.swPastreaza_ExclusLaListare);
    if (saving.OutStream)
        saving.OutStream->clear();
    if (numeRaport.isEmpty() || !SelecteazaRaport(numeRaport, true, true))
        return {};

    const auto emptyTables = qScopeGuard([this] {
        FOVEng.DateList().GolesteTabeleListare();
        FCreareTab.PanluxBaza().ClearAll();
    });
    const TListingResult built = CreazaTabeleRaportSelectat(
        {.swPastreaza_ExclusLaListare = true, .FiltruCodUnicElement = saving.FiltruCodUnicElement});
    if (built == TListingResult::Cancel || !GenereazaRaportSelectat().Prepared)
        return {};

    const auto lock = LockReports();
    const QString fileName = lock ? FreeDocumentName(saving) : QString();
    const QString title =
        ComandaSel ? numeRaport + ", " + DoarFisierComanda(*ComandaSel) : fileName;
    return !fileName.isEmpty() && WriteDocument(fileName, title, saving) ? fileName : QString();
}

bool TListare::WriteDocument(const QString& fileName, const QString& title,
                             const TDocumentSaving& saving) {
    const QByteArray document = DocumentOf(FReport->Pages(), saving, PdfOptionsOf(FOVEng, title));
    if (document.isEmpty()) // a picture of no pages
        return false;
    const auto write = [&] { ReplaceFile(fileName, document); };
    if (saving.OutStream)
        *saving.OutStream = document;
    else if (saving.FormatDocument == fdPNG)
        return WriteErrors.Attempt(write);
    else
        write();
    return true;
}

QString TListare::SaveDocToStream(TComandaCFU& order, const QString& numeRaport,
                                  const TDocumentSaving& saving) {
    const auto empty = qScopeGuard([this] { GolesteListaComenzi(); });
    SelectOnly(order);
    return SalveazaRaportXInFormatX(numeRaport, saving);
}

void TListare::SalveazaInStreamPDFLaListare() {
    if (StreamSavePDFLaListare)
        *StreamSavePDFLaListare = ExportPdf(FReport->Pages(), PdfOptionsOf(FOVEng, {}));
}

bool TListare::InverseazaVisibilityExportPrint() {
    bool hasChanged = false;
    for (TReportView* view : FReport->Template().All<TReportView>()) {
        if (bool(view->Visibility & InExport) != bool(view->Visibility & InPrint)) {
            view->Visibility ^= InExport | InPrint;
            hasChanged = true;
        }
    }
    return hasChanged;
}

void TListare::Print(QPagedPaintDevice& printer, const QString& printerName) {
    const QString name = printerName.trimmed();
    const bool makesPdf =
        name.isEmpty() || name.compare("Microsoft Print to PDF", Qt::CaseInsensitive) == 0;
    const auto lock = LockReports();
    if (!lock)
        return;
    if (!makesPdf || !InverseazaVisibilityExportPrint())
        return PrintPages(FReport->Pages(), printer);
    {
        const auto switchBack = qScopeGuard([this] { InverseazaVisibilityExportPrint(); });
        if (PreparePages())
            PrintPages(FReport->Pages(), printer);
    }
    PreparePages();
}
