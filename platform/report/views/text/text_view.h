#pragma once

#include "platform/report/views/text/expression_text.h"
#include "platform/report/views/text/flowing_view.h"

/// Another look for a text, while a condition holds.
struct TTextHighlight {
    QString Condition;
    TReportFont Font;
    TReportFill Fill;
    bool ApplyFont = true, ApplyFill = true;
    bool Visible = true;
};

/// A text with expressions.
class TTextView : public TFlowingView {
public:
    QString Text; ///< from GetData to ForgetData, and on a sheet, with values for its expressions
    THAlign HAlign = THAlign::Left;
    double LineSpacing = 2;
    double ParagraphGap = 0; ///< the indent of a paragraph's first line
    bool WordWrap = true;
    bool AutoWidth = false;
    bool AllowHTMLTags = false;
    bool HideZeros = false;
    bool SuppressRepeated = false;
    TComponentName FlowTo; ///< the text that takes what doesn't fit
    TDisplayFormat DisplayFormat;
    QList<TDisplayFormat> Formats; ///< one for each expression in turn
    TTextHighlight Highlight;
    QList<TTextHighlight> Highlights; ///< the first that holds counts

    /// Of its last expression.
    const TScriptValue& Value() const { return FValue; }
    bool HasData() const { return FSource != nullptr; }
    /// The next text shows even if it repeats the last one.
    void ForgetPreviousText() { FPreviousText.clear(); }
    double CalcWidth() const;
    /// Hands the lines that don't fit to the other, whose own text they replace.
    void FlowInto(TTextView& other);

    QString SourceText() const override { return Text; }
    bool ReadList(const TTemplateElement& list) override;
    void BeginReport() override { FDesignedText = Text; }
    void GetData(IViewData& data) override;
    void ForgetData() override;
    void SetLateNumber(TLateNumber number, int value) override;

protected:
    TTextLines LayOut(double width) const override;

private:
    struct TSource {
        QString Text;
        TReportFont Font;
        TReportFill Fill;
        bool Visible;
        bool IsHighlighted = false;
    };

    TParagraphs Paragraphs(const TTextStyle& style) const;
    QString ExpandedText(IViewData& data);
    QString Shown(const TExpressionText::TPart& part, size_t index, IViewData& data);
    void ApplyHighlight(IViewData& data);

    QString FDesignedText;
    std::shared_ptr<const TExpressionText> FParsed;
    std::shared_ptr<TSource> FSource; ///< what GetData replaced
    TScriptValue FValue;
    QString FPreviousText;
    bool FHasFlowedText = false;
};

void AddTextClasses(TReportClasses& classes);
