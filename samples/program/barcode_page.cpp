/*
 * Lays titled groups of codes out on A4 pages, three to a row, and writes them as a PDF.
 * SaveBarcodePage feeds a single page object, whose current height and column decide where the
 * next title or code goes and when a new page starts.
 */
#include "samples/program/barcode_page.h"

#include "samples/content/drawings/barcode.h"

#include <QPageSize>
#include <QPainter>
#include <QPdfWriter>

namespace {

constexpr int Columns = 3;
constexpr QMarginsF Margins(12, 12, 12, 12); // millimetres, as everything here
constexpr double CellHeight = 24, BarHeight = 12, TitleHeight = 12;

class TPage {
public:
    explicit TPage(const QString& fileName) : FFile(fileName) {
        FFile.setPageSize(QPageSize(QPageSize::A4));
        FFile.setPageMargins(Margins, QPageLayout::Millimeter);
        FFile.setResolution(600);
        // Page size, margins and resolution are set before this, as the first page takes them when
        // painting begins.
        FPainter.begin(&FFile);
        // From here on a unit is a millimetre, about 23.6 dots at this resolution.
        FPainter.scale(FFile.resolution() / 25.4, FFile.resolution() / 25.4);
        FSize = FFile.pageLayout().paintRect(QPageLayout::Millimeter).size();
    }

    void AddTitle(const QString& title) {
        StartRow();
        // Asks for a row of codes as well, so that a title can't stand alone at the foot of a
        // page.
        MakeRoom(TitleHeight + CellHeight);
        DrawText({0, FY, FSize.width(), TitleHeight - 2}, 5, true, title);
        FY += TitleHeight;
    }

    void AddCode(const TCodeToScan& code) {
        if (FColumn == Columns)
            StartRow();
        // Checked at the start of a row alone, so a row isn't torn over two pages.
        if (FColumn == 0)
            MakeRoom(CellHeight);
        const double width = FSize.width() / Columns;
        const double x = FColumn++ * width;
        DrawText({x, FY, width, 4}, 3, false, code.Text);
        // The 8 mm left free keep the bars apart from those of the next column, as a scanner
        // needs.
        DrawBars({x, FY + 4.5, width - 8, BarHeight}, code.Code);
        DrawText({x, FY + 5 + BarHeight, width, 4}, 3, true, code.Code);
    }

private:
    void StartRow() {
        if (FColumn > 0)
            FY += CellHeight;
        FColumn = 0;
    }

    void MakeRoom(double height) {
        if (FY + height <= FSize.height())
            return;
        FFile.newPage();
        FY = 0;
    }

    void DrawText(const QRectF& box, double size, bool bold, const QString& text) {
        // Fonts have no sizes below a pixel: a tenth of a millimetre stands for one here.
        FPainter.save();
        FPainter.scale(0.1, 0.1);
        QFont font("Liberation Sans");
        font.setPixelSize(int(size * 10));
        font.setBold(bold);
        FPainter.setFont(font);
        FPainter.drawText(QRectF(box.topLeft() * 10, box.size() * 10),
                          Qt::AlignLeft | Qt::AlignVCenter, text);
        FPainter.restore();
    }

    void DrawBars(const QRectF& box, const QString& code) {
        const std::vector<bool> stripes = sample::BarcodeStripes(code);
        // A stripe is 0.33 mm wide at most. In the 54 mm of a cell, a code of 200 stripes narrows
        // to 0.27.
        const double width = std::min(box.width() / double(stripes.size()), 0.33);
        for (size_t i = 0; i < stripes.size(); ++i)
            if (stripes[i])
                FPainter.fillRect(
                    QRectF(box.left() + double(i) * width, box.top(), width, box.height()),
                    Qt::black);
    }

    QPdfWriter FFile;
    // Declared after the file, so it is destroyed first and ends painting while the writer still
    // exists.
    QPainter FPainter;
    QSizeF FSize;
    double FY = 0;
    int FColumn = 0;
};

} // namespace

void SaveBarcodePage(const QString& fileName, const TCodeGroups& groups) {
    TPage page(fileName);
    for (const auto& [title, codes] : groups) {
        page.AddTitle(title);
        for (const TCodeToScan& code : codes)
            page.AddCode(code);
    }
}
