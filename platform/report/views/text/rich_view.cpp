/*
 * Supplies a flowing view with the paragraphs of an RTF or plain document. BeginReport reads the
 * designed document once, GetData makes the shown paragraphs from a field, a changed document or
 * the expanded design, SetLateNumber fills in page numbers, and LayOut breaks the result into
 * lines. FDesigned stands for Document just as long as that equals FDesignedDocument. The shown
 * paragraphs are replaced as a whole and not altered in place, because FShown may share them with
 * FDesigned.
 */
#include "platform/report/views/text/rich_view.h"

#include "platform/data/field.h"
#include "platform/report/views/text/expression_text.h"
#include "platform/report/views/text/rtf_reader.h"

namespace {

/// The runs of the letters from one place up to another.
std::vector<TTextRun> RunsBetween(const TParagraph& paragraph, qsizetype from, qsizetype to) {
    // Places count through the joined text of the runs. Of "Hello " and "[x]!", 6 to 9 gives "[x]"
    // in the second run's style.
    std::vector<TTextRun> runs;
    qsizetype start = 0;
    for (const TTextRun& run : paragraph.Runs) {
        const qsizetype first = std::max(from, start), end = std::min(to, start + run.Text.size());
        if (first < end) {
            runs.push_back(run);
            runs.back().Text = run.Text.sliced(first - start, end - first);
        }
        start += run.Text.size();
    }
    return runs;
}

void AppendRuns(TParagraph& paragraph, const std::vector<TTextRun>& runs) {
    paragraph.Runs.insert(paragraph.Runs.end(), runs.begin(), runs.end());
}

/// A document goes on in the last paragraph, which takes its form if it has no text yet.
void AppendDocument(TParagraphs& paragraphs, const TParagraphs& document) {
    // The steps below need a first paragraph in the document; the caller sees to it that the other
    // list has one.
    if (document.empty())
        return;
    if (paragraphs.back().Text().isEmpty())
        paragraphs.back() = document.front();
    else
        AppendRuns(paragraphs.back(), document.front().Runs);
    paragraphs.insert(paragraphs.end(), document.begin() + 1, document.end());
}

} // namespace

TParagraphs TRichView::ParagraphsOf(const QString& document) const {
    if (IsRtf(document))
        return ReadRtf(document);
    TParagraphs paragraphs;
    // Plain text is one paragraph whose '\n' characters break its lines, so '\r' is dropped. An
    // empty document gives no paragraph at all.
    if (!document.isEmpty())
        paragraphs.push_back({{{QString(document).remove('\r'), TTextStyle::Of(Font)}}});
    return paragraphs;
}

QString TRichView::SourceText() const {
    QStringList texts;
    for (const TParagraph& paragraph : ParagraphsOf(Document))
        texts.append(paragraph.Text());
    return texts.join("\r\n");
}

void TRichView::BeginReport() {
    FDesignedDocument = Document;
    // Until GetData runs, the view shows the design with its expressions unevaluated.
    FShown = FDesigned = std::make_shared<TParagraphs>(ParagraphsOf(Document));
}

void TRichView::AddExpanded(const TParagraph& paragraph, IViewData& data,
                            TParagraphs& expanded) const {
    // Each paragraph is searched alone, so an expression can't reach over a paragraph's end,
    // though it may run through several runs.
    const TExpressionText text(paragraph.Text(), ExpressionDelimiters);
    expanded.push_back(paragraph);
    if (text.Parts().empty())
        return;
    // The paragraph's form stays; its runs are put together again from the text between the
    // expressions and their values.
    expanded.back().Runs.clear();
    qsizetype done = 0;
    for (const TExpressionText::TPart& part : text.Parts()) {
        // An RTF value may have added paragraphs, so the text after it goes on in the last of
        // them.
        AppendRuns(expanded.back(), RunsBetween(paragraph, done, part.Start));
        done = part.End;
        // A page number isn't known yet; its character holds the place until SetLateNumber.
        const QChar late = LateNumberOf(part);
        QString value = !late.isNull() ? late
                                       : FormatReportValue(data.Evaluate(part.Expression),
                                                           part.Format.value_or(TDisplayFormat()),
                                                           data.Locale());
        // The value takes the style of the opening bracket, whatever styles follow inside the
        // expression.
        const TTextStyle style = RunsBetween(paragraph, part.Start, part.End).front().Style;
        if (IsRtf(value))
            AppendDocument(expanded, ReadRtf(value));
        else
            expanded.back().Runs.push_back({value.remove('\r'), style});
    }
    AppendRuns(expanded.back(), RunsBetween(paragraph, done, text.Text().size()));
}

void TRichView::GetData(IViewData& data) {
    TParagraphs shown;
    if (const TField* field = BoundField(data)) {
        // Bytes become characters one to one, which is the form that ReadRtf expects.
        const bool isBinary = !IsTextKind(field->Kind()) && IsBlobKind(field->Kind());
        shown = ParagraphsOf(isBinary ? QString::fromLatin1(field->AsBytes()) : field->AsString());
    } else if (Document != FDesignedDocument || !AllowExpressions || !FDesigned) {
        // A document that a script has changed is shown as it stands, with any brackets in it left
        // as text. The same goes for a view that BeginReport hasn't prepared.
        shown = ParagraphsOf(Document);
    } else {
        for (const TParagraph& paragraph : *FDesigned)
            AddExpanded(paragraph, data, shown);
    }
    FShown = std::make_shared<TParagraphs>(std::move(shown));
}

void TRichView::SetLateNumber(TLateNumber number, int value) {
    const auto holdsIt = [&](const TParagraph& paragraph) {
        return paragraph.Text().contains(QChar(number));
    };
    // Without the character there is nothing to replace, and the paragraphs and a kept layout can
    // stay.
    if (!FShown || std::ranges::none_of(*FShown, holdsIt))
        return;
    TParagraphs numbered = *FShown;
    for (TParagraph& paragraph : numbered) {
        for (TTextRun& run : paragraph.Runs)
            run.Text.replace(QChar(number), QString::number(value));
    }
    FShown = std::make_shared<TParagraphs>(std::move(numbered));
    // The layout kept by a division still has the placeholder in it.
    ForgetLines();
}

TTextLines TRichView::LayOut(double width) const {
    return FShown ? LayOutText(*FShown, {width}) : TTextLines();
}

void AddRichClass(TReportClasses& classes) {
    using T = TRichView;
    // RichEdit.Data and RichEdit.Text are two forms of the same Document. The bytes pass through
    // Latin-1, so a character up to 0xFF is one byte both ways.
    classes.Add<T>("TfrxRichView", "TfrxStretcheable")
        .Computed(
            "RichEdit.Data", [](const T& view) { return view.Document.toLatin1(); },
            [](T& view, const QByteArray& file) { view.Document = QString::fromLatin1(file); })
        .Alias("RichEdit", "RichEdit.Data")
        .Property("RichEdit.Text", &T::Document)
        .Alias("RichEdit.Lines.Text", "RichEdit.Text")
        .Property("GapX", &T::GapX)
        .Property("GapY", &T::GapY)
        .Property("AllowExpressions", &T::AllowExpressions)
        .Property("ExpressionDelimiters", &T::ExpressionDelimiters);
}
