/*
 * Keeps laid-out text lines in a box: finds their height, divides them at a given height, and
 * places and draws them. The methods get their lines from OwnLines, which takes the layout kept by
 * a division or else makes a new one with LayOut. After SplitAt both parts share that layout and
 * differ in the range from FFirstLine to FEndLine, so a line keeps its place in the whole text.
 */
#include "platform/report/views/text/flowing_view.h"

#include <QPainter>

namespace {

double HeightOfLines(std::span<const TTextLine> lines) {
    return lines.empty() ? 0 : lines.back().Bottom - lines.front().Top;
}

} // namespace

QRectF TFlowingView::TextBox() const {
    // A text turned by a quarter gets a box with its sides swapped about the same centre: 30 by
    // 100 gives 96 by 28 inside the default gaps.
    QRectF box({}, IsUpright() ? Box().size().transposed() : Box().size());
    box.moveCenter(Box().center());
    return box.adjusted(GapX, GapY, -GapX, -GapY);
}

std::span<const TTextLine> TFlowingView::OwnLines(std::shared_ptr<const TTextLines>& holder) const {
    // The caller's holder keeps a new layout alive, since the returned span points into it.
    holder = FWholeText ? FWholeText : std::make_shared<TTextLines>(LayOut(TextBox().width()));
    const size_t end = std::min(FEndLine, holder->size());
    return std::span(*holder).first(end).subspan(std::min(FFirstLine, end));
}

size_t TFlowingView::LinesThatFit(std::span<const TTextLine> lines, double height) const {
    size_t count = 0;
    // The 0.01 absorbs rounding, so that lines which fill the height exactly still fit.
    while (count < lines.size() &&
           HeightOfLines(lines.first(count + 1)) + 2 * GapY <= height + 0.01)
        ++count;
    return count;
}

QString TFlowingView::ShownText() const {
    std::shared_ptr<const TTextLines> holder;
    QString text;
    for (const TTextLine& line : OwnLines(holder))
        text += line.Source;
    return text.endsWith('\n') && FEndLine >= holder->size() ? text.chopped(1) : text;
}

double TFlowingView::CalcHeight() {
    if (Rotation != 0)
        return Height;
    std::shared_ptr<const TTextLines> holder;
    const auto lines = OwnLines(holder);
    return lines.empty() ? 0 : HeightOfLines(lines) + 2 * GapY;
}

std::unique_ptr<TReportView> TFlowingView::SplitAt(double height) {
    if (Rotation != 0)
        return {};
    // With FWholeText as the holder, the layout is stored before the clone is made.
    const auto lines = OwnLines(FWholeText);
    const size_t count = LinesThatFit(lines, height);
    if (count == 0 && !lines.empty())
        return {};
    VAlign = TVAlign::Top;
    auto rest = CloneOf(*this);
    FEndLine = rest->FFirstLine = FFirstLine + count;
    const bool stretches = StretchMode != TStretchMode::DontStretch;
    const double shown = rest->CalcHeight();
    // With five lines of 20, a Height of 100 and a cut at 58, two lines stay. The rest needs 62
    // and gets it if it stretches; otherwise it gets 60, what the two lines leave of the Height.
    rest->Height = stretches
                       ? std::max(shown, Height - height)
                       : std::max(Height - height,
                                  std::min(shown, Height - HeightOfLines(lines.first(count))));
    return rest;
}

TFlowingView::TPlacedLines TFlowingView::PlacedLines() const {
    std::shared_ptr<const TTextLines> holder;
    const auto lines = OwnLines(holder);
    if (lines.empty())
        return {};
    const QRectF box = TextBox();
    const double room = box.height() - HeightOfLines(lines);
    // Of too many lines the first ones show; a single one that is too high stays aligned.
    const double above =
        (lines.size() > 1 ? std::max(room, 0.0) : room) * (VAlign == TVAlign::Bottom   ? 1
                                                           : VAlign == TVAlign::Center ? 0.5
                                                                                       : 0);
    // Lines of a later part don't begin at 0, so the first one's Top is taken off.
    TPlacedLines placed{{}, {box.left(), box.top() + above - lines.front().Top}};
    for (const TTextLine& line : lines) {
        const double bottom = box.bottom() + GapY - placed.Corner.y();
        // A line goes once the middle between its top and its baseline is below the box; the first
        // one stays regardless.
        if (Clipped && (line.Top + line.Baseline) / 2 >= bottom && !placed.Lines.empty())
            break;
        placed.Lines.push_back(line);
        placed.Overflows |= line.Baseline > bottom || line.Width() > box.width() + GapX;
    }
    return placed;
}

void TFlowingView::DrawContent(const TViewCanvas& canvas) const {
    const TPlacedLines placed = PlacedLines();
    if (Clipped && placed.Overflows)
        canvas.Painter.setClipRect(Box(), Qt::IntersectClip);
    if (Rotation != 0) {
        canvas.Painter.translate(Box().center());
        // QPainter turns clockwise, hence the minus. The clip was set before, so it follows the
        // unturned box.
        canvas.Painter.rotate(-(Rotation % 360));
        canvas.Painter.translate(-Box().center());
    }
    for (const TTextLine& line : placed.Lines)
        DrawTextLine(canvas.Painter, line, placed.Corner);
}
