/*
 * Writes prepared pages as one HTML text whose elements stand at absolute places, with a report
 * unit taken as one CSS pixel. Each page becomes a section, and its shown views follow in their
 * given order, so a later one covers an earlier one. HtmlView chooses the form: flowing text
 * becomes a box with spans in it, a plain view a styled div, and other views a PNG embedded in the
 * page. The helpers return pieces of text and share no state; an empty piece means that there is
 * nothing to show.
 */
#include "platform/report/output/html_output.h"

#include "platform/report/views/text/flowing_view.h"

#include <QBuffer>
#include <QPainter>
#include <QRegularExpression>

namespace {

// QString::number writes a decimal point in any locale, as CSS needs: 12.345 units would otherwise
// come out with a comma on some systems and spoil the whole declaration.
QString CssLength(double units) {
    return QString::number(units, 'f', 2) + "px";
}

QString CssPlace(const QRectF& box) {
    return "left:" + CssLength(box.left()) + ";top:" + CssLength(box.top()) +
           ";width:" + CssLength(box.width()) + ";height:" + CssLength(box.height()) + ';';
}

QString CssFont(const TTextStyle& style) {
    // The family's name goes between single quotes inside a double-quoted attribute, so either
    // quote in it would end the style too early.
    static const QRegularExpression Unsafe(R"([^\w -])");
    QString css = "font:";
    if (style.Style & TReportFont::Italic)
        css += "italic ";
    if (style.Style & TReportFont::Bold)
        css += "bold ";
    css += CssLength(style.ShownEm()) + "/1 '" + InstalledFamily(style.Family).remove(Unsafe) +
           "',sans-serif;color:" + style.Color.name() + ';';
    if (style.Style & (TReportFont::Underline | TReportFont::StrikeOut)) {
        // The second half also closes the declaration: both flags give "underline line-through;",
        // underlining alone gives "underline ;".
        css += QString("text-decoration:") +
               (style.Style & TReportFont::Underline ? "underline " : "") +
               (style.Style & TReportFont::StrikeOut ? "line-through;" : ";");
    }
    if (style.Background.isValid())
        css += "background:" + style.Background.name() + ';';
    return css;
}

QString HtmlImage(const QImage& image, const QRectF& box) {
    // The buffer needs no opening: saving an image opens a closed device for writing.
    QBuffer png;
    image.save(&png, "png");
    return "<img alt=\"\" style=\"" + CssPlace(box) + "\" src=\"data:image/png;base64," +
           png.data().toBase64() + "\">";
}

// Paints the view at two image pixels per unit, or fewer when its longer side would exceed 4000
// pixels. A side of 100 units gives 200 pixels; one of 3000 units lowers the scale to 1.33 and
// gives 4000. The browser shrinks the picture back to the size of the box.
QString HtmlPaintedView(const TReportView& view, const QSizeF& pageSize) {
    constexpr double Sharpness = 2, LargestSide = 4000;
    // Lines are drawn partly outside the view's box, so the picture gets a rim that depends on the
    // pen's width. What lies beyond the page is cut off, and a view wholly outside yields no
    // element.
    const double rim = view.Frame.Pen().Width + 2;
    const QRectF box =
        view.Box().normalized().adjusted(-rim, -rim, rim, rim) & QRectF({}, pageSize);
    if (box.isEmpty())
        return {};
    const double scale = std::min(Sharpness, LargestSide / std::max(box.width(), box.height()));
    // A very thin box could round to zero pixels, and a painter can't begin on an image without
    // any.
    QImage image((box.size() * scale).toSize().expandedTo({1, 1}),
                 QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    // The painter itself isn't scaled, PaintView gets the scale instead; so the corner is moved in
    // image pixels, not in units.
    painter.translate(-box.topLeft() * scale);
    PaintView(painter, view, scale);
    painter.end();
    return HtmlImage(image, box);
}

QString HtmlBox(const TReportView& view) {
    // The order is that of Frame.Lines and of the bits in Frame.Sides: left is 1, right 2, top 4,
    // bottom 8. The styles below are indexed by TFrameStyle; CSS has no line of dashes and dots,
    // so those become dashed.
    static constexpr const char* Sides[] = {"left", "right", "top", "bottom"};
    static constexpr const char* Styles[] = {"solid",  "dashed", "dotted", "dashed",
                                             "dashed", "double", "dotted", "dotted"};
    QString css;
    if (const QColor back = ReportColour(view.Fill.BackColor);
        back.isValid() && view.Fill.Style != TFillStyle::Clear)
        css += "background:" + back.name() + ';';
    if (view.Frame.DropShadow)
        css += "box-shadow:" + (CssLength(view.Frame.ShadowWidth) + ' ').repeated(2) +
               ReportColour(view.Frame.ShadowColor).name() + ';';
    for (size_t side = 0; side < std::size(Sides); ++side) {
        const TFrameLine& line = view.Frame.Lines[side];
        // CSS divides the width of a double border among two strokes and the gap between them: a
        // line of 1 needs 3px for strokes of 1px.
        const double width = line.Style == TFrameStyle::Double ? 3 * line.Width : line.Width;
        if (view.Frame.Sides & (1 << side) && line.Color != NoReportColour)
            css += QString("border-%1:%2 %3 %4;")
                       .arg(Sides[side], CssLength(width), Styles[size_t(line.Style)],
                            ReportColour(line.Color).name());
    }
    // Neighbours share the line between them.
    return css.isEmpty()
               ? css
               : "<div style=\"" + CssPlace(view.Box().adjusted(0, 0, 1, 1)) + css + "\"></div>";
}

QString HtmlText(const TFlowingView& view, const THtmlOptions& options) {
    // A span is placed by its top, but a run by its baseline, which is taken to lie 0.85 em below
    // the top. With an em of 10 and the baseline at 20, the top is 11.5.
    constexpr double BaselineInEm = 0.85;
    const TFlowingView::TPlacedLines placed = view.PlacedLines();
    QString html;
    for (const TTextLine& line : placed.Lines) {
        for (const auto& [run, left, width] : line.Pieces) {
            // Places are relative to the view's box, because the enclosing div is positioned
            // there. A raised run has a smaller y.
            const QPointF start = placed.Corner - view.Box().topLeft() +
                                  QPointF(left, line.Baseline - run.Style.Rise());
            if (run.Picture.isNull()) {
                html += "<span style=\"left:" + CssLength(start.x()) +
                        ";top:" + CssLength(start.y() - BaselineInEm * run.Style.ShownEm()) + ';' +
                        CssFont(run.Style) + "\">" + run.Text.toHtmlEscaped() + "</span>";
            } else if (options.Pictures) {
                // A picture in the text stands on the baseline, so its height is subtracted to get
                // its top.
                html += HtmlImage(run.Picture,
                                  {start - QPointF(0, run.PictureSize.height()), run.PictureSize});
            }
        }
        html += '\n';
    }
    QString css = CssPlace(view.Box());
    // CSS turns clockwise for positive angles, hence the changed sign: 90 becomes rotate(-90deg).
    if (view.Rotation != 0)
        css += QString("transform:rotate(%1deg);").arg(-(view.Rotation % 360));
    else if (view.Clipped && placed.Overflows)
        css += "overflow:hidden;";
    return html.isEmpty() ? html : "<div style=\"" + css + "\">" + html + "</div>";
}

QString HtmlView(const TReportView& view, const QSizeF& pageSize, const THtmlOptions& options) {
    if (const auto* text = dynamic_cast<const TFlowingView*>(&view))
        return HtmlBox(view) + HtmlText(*text, options);
    // The exact type is compared, since a derived view may draw more than its frame and fill. A
    // picture that the options leave out still keeps its box.
    const bool isOnlyBox =
        typeid(view) == typeid(TReportView) || (view.IsPicture() && !options.Pictures);
    return isOnlyBox ? HtmlBox(view) : HtmlPaintedView(view, pageSize);
}

} // namespace

QByteArray ExportHtml(const TPreparedPages& pages, const THtmlOptions& options) {
    // The sections are positioned, which makes them the origin for the elements inside. With
    // border-box a border lies within the width that CssPlace gives, and white-space:pre keeps
    // repeated spaces.
    QString html =
        "<!DOCTYPE html>\n<html><head><meta charset=\"utf-8\"><title>" +
        options.Title.toHtmlEscaped() +
        "</title>\n<style>body{margin:0}"
        "section{position:relative;margin:auto;overflow:hidden;background:#fff;break-after:page}"
        "section *{position:absolute;box-sizing:border-box}"
        "span{white-space:pre;font-kerning:none}</style></head><body>\n";
    for (const TPreparedPage& page : pages) {
        html += "<section style=\"" + CssPlace({{}, page.Size}) + "\">\n";
        for (const auto& view : page.Views) {
            if (IsShown(*view, InExport))
                html += HtmlView(*view, page.Size, options);
        }
        html += "</section>\n";
    }
    return (html + "</body></html>\n").toUtf8();
}
