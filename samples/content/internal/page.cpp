/*
 * Lays out a work sheet from top to bottom at fixed pixel positions. FY is the next free height:
 * the Add methods and Take use it and then move it down, so the calls have to come in the order of
 * the page. Font, pen and brush are shared canvas state, and AddRow relies on what AddTable has
 * set.
 */
#include "samples/content/internal/page.h"

#include "samples/content/drawings/barcode.h"

namespace sample {

namespace {

constexpr int Left = 45, Right = 750, Bottom = 1085, RowHeight = 19;
const QColor TitleColour(39, 68, 92), ShadeColour(232, 238, 243), RuleColour(190, 200, 208);

} // namespace

// Resets the text to black and the brush to clear, so another text colour or a fill has to be set
// after this call.
void TPage::SetFont(int size, bool bold) {
    FCanvas.DAROzer.SetSize(size);
    FCanvas.DAROzer.SetStyle(bold ? fsBold : TFontStyles());
    FCanvas.DAROzer.SetColor(Qt::black);
    FCanvas.RAREziva.SetStyle(bsClear);
}

void TPage::AddHeading(const QString& title, const QString& subtitle, const QString& barcode) {
    SetFont(20, true);
    FCanvas.DAROzer.SetColor(TitleColour);
    FCanvas.TextOut(Left, FY, title);
    SetFont(12, true);
    FCanvas.TextOut(Left, FY + 36, subtitle);

    const std::vector<bool> stripes = BarcodeStripes(barcode);
    constexpr int stripe = 2, height = 38;
    // Ends at the right margin: 101 stripes take 202 pixels and begin at 548.
    const int left = Right - int(stripes.size()) * stripe;
    FCanvas.RAREziva.SetColor(Qt::black);
    for (size_t i = 0; i < stripes.size(); ++i)
        if (stripes[i])
            FCanvas.FillRect({left + int(i) * stripe, FY, stripe, height});
    SetFont(10);
    FCanvas.TextOut(left, FY + height + 2, barcode);
    FY += 68;
    FCanvas.RARAze.SetColor(TitleColour);
    FCanvas.RARAze.SetWidth(2);
    FCanvas.Line(Left, FY, Right, FY);
    FCanvas.RARAze.SetWidth(1);
    FY += 10;
}

void TPage::AddFacts(const QList<std::pair<QString, QString>>& facts) {
    constexpr int valueAt = 95;
    for (qsizetype i = 0; i < facts.size(); ++i) {
        const int x = i % 2 == 0 ? Left : (Left + Right) / 2;
        SetFont(9);
        FCanvas.DAROzer.SetColor(Qt::darkGray);
        FCanvas.TextOut(x, FY + 1, facts[i].first);
        SetFont(10, true);
        FCanvas.TextOut(x + valueAt, FY, facts[i].second);
        // Moves down after a fact on the right or after the last one, so seven facts take four
        // rows just as eight do.
        if (i % 2 == 1 || i + 1 == facts.size())
            FY += RowHeight;
    }
    FY += 8;
}

void TPage::AddRow(const std::vector<TPageColumn>& columns, const QStringList& values) {
    int x = Left;
    for (size_t i = 0; i < columns.size(); ++i) {
        const TPageColumn& column = columns[i];
        const QString& value = values[qsizetype(i)];
        // Numbers end 6 pixels before the column does: a text of 40 pixels in a column of 100
        // begins at 54. The row needs a value for each column.
        const int indent = column.IsNumber ? column.Width - FCanvas.TextWidth(value) - 6 : 4;
        FCanvas.TextOut(x + indent, FY + 2, value);
        x += column.Width;
    }
    FY += RowHeight;
    FCanvas.Line(Left, FY, Right, FY);
}

void TPage::AddTable(const QString& title, const std::vector<TPageColumn>& columns,
                     const std::vector<QStringList>& rows) {
    // Without rows the title is left out too, so callers can pass an empty list.
    if (rows.empty())
        return;
    SetFont(11, true);
    FCanvas.DAROzer.SetColor(TitleColour);
    FCanvas.TextOut(Left, FY, title);
    FY += 20;
    FCanvas.RAREziva.SetColor(ShadeColour);
    FCanvas.FillRect({Left, FY, Right - Left, RowHeight});
    FCanvas.RARAze.SetColor(RuleColour);
    SetFont(9, true);
    QStringList titles;
    for (const TPageColumn& column : columns)
        titles.append(column.Title);
    AddRow(columns, titles);
    SetFont(9);
    // A row has to end at Bottom or above, so the last one can begin at 1066; rows beyond that
    // aren't drawn.
    for (const QStringList& row : rows)
        if (FY + RowHeight <= Bottom)
            AddRow(columns, row);
    FY += 12;
}

QRectF TPage::Take(int height) {
    const QRectF room(Left, FY, Right - Left, height);
    // Leaves 10 pixels between the drawing and what comes next.
    FY += height + 10;
    return room;
}

} // namespace sample
