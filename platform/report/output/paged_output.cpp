/*
 * Selects pages by a list of numbers and paints them on a paged device, a printer or a PDF writer.
 * PrintPages sets the sheet for each page before starting it, and paints it at the device's
 * resolution. ExportPdf runs the same path into a buffer, and then appends an update with the
 * document's information to the finished bytes.
 */
#include "platform/report/output/paged_output.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"

#include <QBuffer>
#include <QPainter>
#include <QPdfWriter>
#include <QRegularExpression>

namespace {

/// Fine enough for drawings that are made in whole pixels.
constexpr int PdfResolution = 600;

/// A wide page is printed on an upright sheet that is turned, unless the paper in the printer is
/// wide itself: labels would be printed across two of them.
void SetSheet(QPagedPaintDevice& printer, const QSizeF& units) {
    const QSizeF mm = (units / ReportUnitsPerMm).expandedTo({1, 1});
    // Read before the size is set below. A turned sheet is stored upright, so the next wide page
    // finds upright paper again: 297 x 210 mm on such paper becomes a sheet of 210 x 297 with
    // landscape orientation.
    const QSizeF paper = printer.pageLayout().pageSize().size(QPageSize::Millimeter);
    const bool isLandscape = mm.width() > mm.height() && paper.width() <= paper.height();
    printer.setPageMargins({});
    printer.setPageSize(QPageSize(isLandscape ? mm.transposed() : mm, QPageSize::Millimeter, {},
                                  QPageSize::ExactMatch));
    printer.setPageOrientation(isLandscape ? QPageLayout::Landscape : QPageLayout::Portrait);
}

// Writes UTF-16 in hexadecimal after a byte order mark, so brackets and backslashes need no
// escaping: "A" gives <FEFF0041>. Characters beyond 16 bits pass as their two surrogates.
QByteArray PdfText(const QString& text) {
    QByteArray digits = "<FEFF";
    for (const QChar character : text)
        digits += QByteArray::number(character.unicode(), 16).rightJustified(4, '0');
    return digits + '>';
}

/// Qt writes no author, subject or producer of ours: a later version of the file's information,
/// appended as the format allows, has them.
void AppendPdfInformation(QByteArray& file, const TPdfOptions& options) {
    // The slice runs to the end of the file and so includes startxref too. Latin-1 maps any byte
    // to one character, whatever the file holds.
    const QString trailer = QString::fromLatin1(file.mid(file.lastIndexOf("trailer")));
    // Takes the first number after the key: "/Info 12 0 R" gives 12.
    const auto numberAfter = [&](const QString& key) {
        return QRegularExpression(key + R"(\s+(\d+))").match(trailer).captured(1).toLatin1();
    };
    const QByteArray object = numberAfter("/Info");
    // The table below needs the offset where the object starts, so it is taken before anything is
    // appended.
    const qsizetype objectPlace = file.size();
    // The object keeps the number of the one that Qt wrote, and thereby replaces it for a reader
    // that follows the newest table.
    file += object + " 0 obj\n<<\n/Title " + PdfText(options.Title) + "\n/Author " +
            PdfText(options.Author) + "\n/Subject " + PdfText(options.Subject) + "\n/Creator " +
            PdfText(options.Creator) + "\n/Producer " + PdfText(options.Producer) +
            "\n/CreationDate (D:" +
            QDateTime::currentDateTimeUtc().toString("yyyyMMddHHmmss").toLatin1() +
            "Z)\n>>\nendobj\n";
    const qsizetype tablePlace = file.size();
    // An entry of the table must be exactly 20 bytes long, hence the padded offset and the space
    // before the line's end. The number of objects doesn't grow, so Size is repeated; Prev leads
    // to the earlier table for the objects that aren't listed here.
    file += "xref\n0 1\n0000000000 65535 f \n" + object + " 1\n" +
            QByteArray::number(objectPlace).rightJustified(10, '0') +
            " 00000 n \ntrailer\n<<\n/Size " + numberAfter("/Size") + "\n/Info " + object +
            " 0 R\n/Root " + numberAfter("/Root") + " 0 R\n/Prev " + numberAfter("startxref") +
            "\n>>\nstartxref\n" + QByteArray::number(tablePlace) + "\n%%EOF\n";
}

} // namespace

TPreparedPages SelectPages(const TPreparedPages& pages, const QString& list) {
    // Spaces and empty parts are dropped, so a list of commas alone also means all pages.
    const QStringList items = QString(list).remove(' ').split(',', Qt::SkipEmptyParts);
    std::vector<bool> isChosen(pages.size(), items.isEmpty());
    for (const QString& item : items) {
        // Nine digits fit into an unsigned int. Of 8 pages, "7" gives 7 to 7 and "5-" gives 5 to
        // 8.
        const auto range = QRegularExpression(R"(^(\d{1,9})(-(\d{0,9}))?$)").match(item);
        if (!range.hasMatch())
            throw EConvertError(ErrorText("%s is no list of pages", {list}));
        const size_t first = range.captured(1).toUInt();
        const size_t last = range.captured(2).isEmpty()   ? first
                            : range.captured(3).isEmpty() ? pages.size()
                                                          : range.captured(3).toUInt();
        // Numbers outside the report are cut off: of 8 pages, "0-3" gives 1 to 3 and "5-12" gives
        // 5 to 8. A reversed range such as "6-4" chooses nothing.
        for (size_t page = std::max<size_t>(first, 1); page <= std::min(last, pages.size()); ++page)
            isChosen[page - 1] = true;
    }
    // Going through the marks keeps the report's order and takes a page once: "3,1,3" gives 1 and
    // 3.
    TPreparedPages chosen;
    for (size_t page = 0; page < pages.size(); ++page) {
        if (isChosen[page])
            chosen.push_back(pages[page]);
    }
    return chosen;
}

void PrintPages(const TPreparedPages& pages, QPagedPaintDevice& printer, TViewVisibility where) {
    QPainter painter;
    for (const TPreparedPage& page : pages) {
        // The size applies to the page that is started next, so it comes before begin and newPage.
        // The painter begins with the first page; an empty list starts no print job.
        SetSheet(printer, page.Size);
        if (!(painter.isActive() ? printer.newPage() : painter.begin(&printer)))
            throw Exception(ErrorText("The printer doesn't take the page"));
        // A printer counts from the corner of what it can print on.
        const QPageLayout layout = printer.pageLayout();
        // The shift of the page before is removed first, or the shifts would add up.
        painter.resetTransform();
        painter.translate(-layout.paintRectPixels(printer.logicalDpiX()).topLeft());
        PaintPage(painter, page, printer.logicalDpiX() / 96.0, where);
    }
    if (painter.isActive() && !painter.end())
        throw Exception(ErrorText("The printer doesn't take the page"));
}

QByteArray ExportPdf(const TPreparedPages& pages, const TPdfOptions& options) {
    QBuffer buffer;
    buffer.open(QIODevice::WriteOnly);
    {
        // The writer's scope ends before the buffer is read, so the document is complete by then.
        QPdfWriter writer(&buffer);
        writer.setResolution(PdfResolution);
        // PrintPages doesn't touch the device without pages, which would leave no PDF at all; one
        // empty page of 210 x 297 mm is printed instead.
        const TPreparedPages blank = {{QSizeF(210, 297) * ReportUnitsPerMm, {}}};
        PrintPages(pages.empty() ? blank : pages, writer, InExport);
    }
    QByteArray file = buffer.data();
    AppendPdfInformation(file, options);
    return file;
}
