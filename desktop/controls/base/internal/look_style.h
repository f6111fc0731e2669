/*
 * Declares the proxy style that sizes and paints the widgets. Qt calls these overrides itself
 * during layout and painting, and each passes on what it has no answer for.
 */
#pragma once

#include <QProxyStyle>

/// Flat surfaces with one line around them, in the colours and measures of Look().
class TLookStyle : public QProxyStyle {
    Q_OBJECT
public:
    TLookStyle();

    int pixelMetric(PixelMetric metric, const QStyleOption* option,
                    const QWidget* widget) const override;
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* answer) const override;
    // Never smaller than the base's answer; push buttons and menu entries also get wider.
    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& size,
                           const QWidget* widget) const override;
    void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                       const QWidget* widget) const override;
    // Covers scroll bars and combo boxes that can't be edited.
    void drawComplexControl(ComplexControl control, const QStyleOptionComplex* option,
                            QPainter* painter, const QWidget* widget) const override;
};
