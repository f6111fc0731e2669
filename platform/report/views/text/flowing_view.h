#pragma once

#include "platform/report/views/text/text_layout.h"
#include "platform/report/views/view.h"

#include <span>

enum class TVAlign { Top, Bottom, Center };

/// What plain and rich texts share: lines in a box, which stretch it and can be divided.
class TFlowingView : public TReportView {
public:
    double GapX = 2, GapY = 1;
    TVAlign VAlign = TVAlign::Top;
    int Rotation = 0; ///< in degrees, counter-clockwise
    bool Clipped = true;
    bool AllowExpressions = true;
    QString ExpressionDelimiters = QStringLiteral("[,]");

    /// The text with its expressions, as the template has it.
    virtual QString SourceText() const = 0;

    /// The lines that show, and the corner from which they count, before any rotation.
    struct TPlacedLines {
        TTextLines Lines;
        QPointF Corner;
        bool Overflows = false;
    };
    TPlacedLines PlacedLines() const;
    QString ShownText() const; ///< all of its lines, or of its part of a divided text

    double CalcHeight() override;
    std::unique_ptr<TReportView> SplitAt(double height) override;
    bool IsPicture() const override { return false; }

protected:
    virtual TTextLines LayOut(double width) const = 0;
    void DrawContent(const TViewCanvas& canvas) const override;

    QRectF TextBox() const; ///< inside the gaps, turned back when the text stands upright
    bool IsUpright() const { return std::abs(Rotation % 180) == 90; }
    size_t LinesThatFit(std::span<const TTextLine> lines, double height) const;
    void ForgetLines() { FWholeText.reset(); } ///< when the text has changed

private:
    std::span<const TTextLine> OwnLines(std::shared_ptr<const TTextLines>& holder) const;

    // The parts of a divided text share its lines.
    std::shared_ptr<const TTextLines> FWholeText;
    size_t FFirstLine = 0, FEndLine = SIZE_MAX;
};
