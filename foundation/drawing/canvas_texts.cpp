#include "foundation/drawing/canvas.h"
#include "foundation/drawing/dxf.h"

#include <QFontMetricsF>
#include <QPainter>

QFont TVCLCanvasEml::Font() const {
    QFont font(DAROzer.GetName());
    font.setPixelSize(std::max(qRound(DAROzer.GetSize() * FDpi / 72.0), 1));
    font.setBold(DAROzer.GetStyle() & fsBold);
    font.setItalic(DAROzer.GetStyle() & fsItalic);
    font.setUnderline(DAROzer.GetStyle() & fsUnderline);
    font.setStrikeOut(DAROzer.GetStyle() & fsStrikeOut);
    return font;
}

int TVCLCanvasEml::TextWidth(const QString& text) const {
    return qRound(QFontMetricsF(Font()).horizontalAdvance(text));
}

int TVCLCanvasEml::TextHeight(const QString&) const {
    return qRound(QFontMetricsF(Font()).height());
}

/// At an angle, the top left corner is that of the text before it is turned about it.
void TVCLCanvasEml::DrawString(const QPointF& topLeft, const QString& text, double angle) {
    const QFont font = Font();
    const QFontMetricsF metrics(font);
    if (FDocument) {
        const QPointF start = QTransform::fromTranslate(topLeft.x(), topLeft.y())
                                  .rotate(-angle)
                                  .map(QPointF(0, metrics.ascent()));
        const QColor colour = DAROzer.GetColor();
        FDocument->Add({TDXFText{{start.x(), -start.y()}, metrics.capHeight(), angle, text},
                        colour == Qt::black ? QColor() : colour});
        return;
    }
    FPainter->save();
    FPainter->translate(topLeft);
    FPainter->rotate(-angle);
    if (RAREziva.GetStyle() == bsSolid && !FUsesBrushBitmap)
        FPainter->fillRect(0, 0, TextWidth(text), TextHeight(text), RAREziva.GetColor());
    FPainter->setFont(font);
    FPainter->setPen(DAROzer.GetColor());
    FPainter->drawText(QPointF(0, metrics.ascent()), text);
    FPainter->restore();
}

void TVCLCanvasEml::TextOut(int x, int y, const QString& text) {
    DrawString(QPointF(FTextAlign == taRight ? x - TextWidth(text) : x, y), text, 0);
}

void TVCLCanvasEml::CanvasTextRect(const QRect& rectangle, int x, int y, const QString& text) {
    if (FDocument) {
        TextOut(x, y, text);
        return;
    }
    if (RAREziva.GetStyle() == bsSolid)
        FillRect(rectangle);
    FPainter->save();
    FPainter->setClipRect(rectangle, Qt::IntersectClip);
    TextOut(x, y, text);
    FPainter->restore();
}

void TVCLCanvasEml::AfiseazaTextRotit90(int x, int y, const QString& text, bool centred) {
    const QPointF middle(TextHeight(text) / 2.0, -TextWidth(text) / 2.0);
    DrawString(centred ? QPointF(x, y) - middle : QPointF(x, y), text, 90);
}
