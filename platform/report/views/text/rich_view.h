#pragma once

#include "platform/report/views/text/flowing_view.h"

/// An RTF document: the template's, which may hold expressions, or that of a field or a script. An
/// expression's value may be a document, too.
class TRichView : public TFlowingView {
public:
    QString Document; ///< RTF, or plain text

    QString SourceText() const override;
    void BeginReport() override;
    void GetData(IViewData& data) override;
    void SetLateNumber(TLateNumber number, int value) override;

protected:
    TTextLines LayOut(double width) const override;

private:
    TParagraphs ParagraphsOf(const QString& document) const;
    void AddExpanded(const TParagraph& paragraph, IViewData& data, TParagraphs& expanded) const;

    QString FDesignedDocument;
    std::shared_ptr<const TParagraphs> FDesigned;
    std::shared_ptr<const TParagraphs> FShown;
};

void AddRichClass(TReportClasses& classes);
