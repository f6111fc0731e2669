#pragma once

#include "foundation/drawing/canvas.h"

#include <QStringList>

namespace sample {

constexpr QSize PageSize(794, 1123); ///< A4 at 96 DPI

/// A column of a table on a page.
struct TPageColumn {
    QString Title;
    int Width;
    bool IsNumber = false;
};

/// A work sheet: a heading with a barcode, and below it whatever is added.
class TPage {
public:
    explicit TPage(TVCLCanvasEml& canvas) : FCanvas(canvas) {}

    void AddHeading(const QString& title, const QString& subtitle, const QString& barcode);
    /// Pairs of a name and a value, in two columns.
    void AddFacts(const QList<std::pair<QString, QString>>& facts);
    void AddTable(const QString& title, const std::vector<TPageColumn>& columns,
                  const std::vector<QStringList>& rows);
    /// Room for a drawing over the whole width.
    QRectF Take(int height);

private:
    void SetFont(int size, bool bold = false);
    void AddRow(const std::vector<TPageColumn>& columns, const QStringList& values);

    TVCLCanvasEml& FCanvas;
    int FY = 40;
};

} // namespace sample
