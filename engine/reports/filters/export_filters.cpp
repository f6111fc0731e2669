/*
 * Turns prepared pages into PNG or EMF pictures, or into a PDF held in memory. For pictures,
 * Export lets the dialog change the settings, selects the pages, has Start settle the target, and
 * passes the images one by one to SaveImage. A stream takes precedence over files. Errors while a
 * PNG file is written go through TWriteErrors, whose mode decides whether they reach the caller;
 * those of EMF files go straight up.
 */
#include "engine/reports/filters/export_filters.h"

#include "foundation/files/files.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QDir>
#include <QUuid>

bool TWriteErrors::Attempt(const std::function<void()>& write) {
    try {
        write();
        return true;
    } catch (const Exception& error) {
        // The bare throw passes on the same exception with its own type.
        if (Mode == TSilentMode::ReThrow)
            throw;
        // With message boxes asked for but no OnShow set, the text is collected in Errors instead
        // of being lost.
        if (Mode == TSilentMode::MessageBoxes && OnShow)
            OnShow(error.Message());
        else
            Errors << error.Message();
        return false;
    }
}

QString TfrxCustomImageExportZD::DefaultExt() const {
    return FFormat == TImageFormat::Png ? "png" : "emf";
}

QString TfrxCustomImageExportZD::FilterDesc() const {
    return DefaultExt().toUpper() + " file";
}

QString TfrxCustomImageExportZD::GetDescription() const {
    return DefaultExt().toUpper() + " export";
}

// A name already set is kept, and a slave export gets it even when empty, as Start makes up its
// own. Otherwise "offer.fr3" proposes "offer.png" for a PNG.
QString TfrxCustomImageExportZD::ProposedFileName(const QString& reportFile) const {
    if (!FileName.isEmpty() || SlaveExport)
        return FileName;
    return NumeFisierFaraExtensie(reportFile) + '.' + DefaultExt();
}

bool TfrxCustomImageExportZD::Start(const QString& reportFile) {
    if (SlaveExport) {
        // The temporary folder is shared, so without a report name a fresh UUID keeps two exports
        // from writing the same file.
        const QString name = reportFile.isEmpty()
                                 ? "fc" + QUuid::createUuid().toString(QUuid::Id128)
                                 : NumeFisierFaraExtensie(reportFile);
        FileName = QDir::temp().filePath(name + '.' + DefaultExt());
        SeparateFiles = false;
    }
    // Export has already chosen its pages by this flag, so the choice lasts for one run. Calling
    // Start before the selection would export the wrong pages.
    CurPage = false;
    // Only a bare name is moved into the default folder; a slave's name already has one.
    if (!FileName.isEmpty() && ExtrageCaleFisier(FileName).isEmpty() && !DefaultPath.isEmpty())
        FileName = QDir(DefaultPath).filePath(FileName);
    return !FileName.isEmpty() || Stream;
}

bool TfrxCustomImageExportZD::SaveImage(const QByteArray& image, int page) {
    if (Stream) {
        Stream->append(image);
        return true;
    }
    // With "out/plan.jpg" as a PNG, page 3 becomes "out/plan.3.png", or "out/plan.png" when
    // everything goes into one file.
    const QString stem = ExtrageCaleFisier(FileName) + NumeFisierFaraExtensie(FileName);
    const QString suffix = SeparateFiles ? '.' + QString::number(page) : QString();
    const auto write = [&] { ReplaceFile(stem + suffix + '.' + DefaultExt(), image); };
    if (FFormat == TImageFormat::Png)
        return WriteErrors.Attempt(write);
    write();
    return true;
}

bool TfrxCustomImageExportZD::Export(const TPreparedPages& pages, const QString& reportFile,
                                     int currentPage) {
    // Comes first, since the dialog may change the pages, the target and the options that are read
    // below.
    if (ShowModal && !ShowModal(*this, reportFile))
        return false;
    const TPreparedPages chosen =
        SelectPages(pages, CurPage ? QString::number(currentPage) : PageNumbers);
    if (!Start(reportFile))
        return false;

    const TImageOptions options{.Format = FFormat,
                                .Resolution = Resolution,
                                .Separate = SeparateFiles,
                                .Crop = CropImages,
                                .Monochrome = Monochrome,
                                .CompressionLevel = CompresionLevel};
    bool allWritten = true;
    int page = 0;
    // The number counts the images, not the report's pages: pages "3,5" saved separately end in 1
    // and 2. SaveImage runs for each image even after one has failed, so an error that doesn't
    // pass on costs only its own picture.
    for (const QByteArray& image : ExportImages(chosen, options))
        allWritten &= SaveImage(image, ++page);
    return allWritten;
}

QByteArray TfrxPDFExport::Export(const TPreparedPages& pages) const {
    // Called before the pages are written, so that the hook can pass on the filter's settings in
    // time.
    if (OnBeginExport)
        OnBeginExport(*this);
    return ExportPdf(pages, Options);
}
