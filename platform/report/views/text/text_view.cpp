/*
 * Turns a text with expressions into lines to be shown, and back again. GetData first restores the
 * source text through ForgetData, expands it with ExpandedText and Shown, keeps the source in
 * FSource, and then deals with repeats, highlights and automatic width. LayOut splits the
 * resulting Text into paragraphs, where TTagReader makes styled runs if tags are allowed, and
 * passes them to LayOutText. FlowInto and SetLateNumber change Text afterwards, by moving lines to
 * another view or by putting a number in place of its mark. AddTextClasses binds template names to
 * members, and ReadList depends on those names.
 */
#include "platform/report/views/text/text_view.h"

#include "platform/report/template/element.h"

#include <QRegularExpression>

namespace {

// FormatOfItem casts the place of a name to TDisplayKind, so the order here must be that of the
// enumeration.
QStringList DisplayKindNames() {
    return {"fkText", "fkNumeric", "fkDateTime", "fkBoolean"};
}

TDisplayFormat FormatOfItem(const TTemplateElement& item) {
    int kind = 0;
    ReadPropertyChoice(item.Text("Kind"), DisplayKindNames(), kind);
    return {TDisplayKind(kind), item.Text("FormatStr"), item.Text("DecimalSeparator"),
            item.Text("ThousandSeparator")};
}

/// Follows <b>, <i>, <u>, <strike>, <sub>, <sup> and <font color=…> through a text's lines.
class TTagReader {
public:
    explicit TTagReader(const TTextStyle& plain) : FPlain(plain), FStyle(plain) {}

    // Each tag ends a run, and what follows the last tag makes one more, so even an empty line
    // yields a run, as TParagraph requires. "a<b>c</b>" gives "a", a bold "c" and an empty run.
    // FStyle outlives the call: a tag left open goes on in the next line.
    std::vector<TTextRun> RunsOf(const QString& line) {
        static const QRegularExpression Tag(
            R"(<(/?)(b|i|u|s|strike|sub|sup|font|br)(?:\s+color\s*=\s*["']?([#\w]+)[^<>]*|\s[^<>]*|/)?>)",
            QRegularExpression::CaseInsensitiveOption);
        std::vector<TTextRun> runs;
        qsizetype done = 0;
        for (const auto& tag : Tag.globalMatch(line)) {
            runs.push_back({line.sliced(done, tag.capturedStart() - done), FStyle});
            done = tag.capturedEnd();
            const QString name = tag.captured(2).toLower();
            // The break joins the run pushed just above, so it stays within the paragraph.
            if (name == "br")
                runs.back().Text += '\n';
            else
                Apply(name, tag.capturedLength(1) == 0, tag.captured(3));
        }
        runs.push_back({line.sliced(done), FStyle});
        return runs;
    }

private:
    void Apply(const QString& name, bool opens, const QString& colourName) {
        // A closing tag, or a colour that QColor doesn't know, brings back the plain colour.
        // "clRed" is looked up as "Red".
        if (name == "font") {
            QColor colour(colourName.startsWith("cl") ? colourName.mid(2) : colourName);
            FStyle.Color = opens && colour.isValid() ? colour : FPlain.Color;
        } else if (name == "sub" || name == "sup") {
            FStyle.Level = !opens ? 0 : name == "sup" ? 1 : -1;
        } else {
            // The first letter picks the bit: b 1, i 2, u 4, s or strike 8. Closing restores the
            // plain style's bit instead of clearing it, so a bold font is still bold after </b>.
            const int bit = 1 << QStringView(u"bius").indexOf(name[0]);
            FStyle.Style =
                opens ? FStyle.Style | bit : (FStyle.Style & ~bit) | (FPlain.Style & bit);
        }
    }

    TTextStyle FPlain, FStyle;
};

} // namespace

bool TTextView::ReadList(const TTemplateElement& list) {
    if (list.Is("Formats")) {
        Formats.clear();
        for (const TTemplateElement& item : list.Children)
            Formats.append(FormatOfItem(item));
        return true;
    }
    if (!list.Is("Highlights"))
        return false;
    Highlights.clear();
    for (const TTemplateElement& item : list.Children) {
        // The view's own Highlight is lent out, reset to defaults, so that SetProperty can fill it
        // under the registered names: "Condition" becomes "Highlight.Condition". The exchange
        // below takes the result and puts the own one back before the next item.
        const TTextHighlight own = std::exchange(Highlight, {});
        for (const auto& [name, value] : item.Attributes)
            SetProperty("Highlight." + name, value);
        Highlights.append(std::exchange(Highlight, own));
    }
    return true;
}

// An empty Text gives no paragraphs, and a line break at the very end adds none: "a\n" is one
// paragraph. One tag reader serves them all, to carry open tags across.
TParagraphs TTextView::Paragraphs(const TTextStyle& style) const {
    TParagraphs paragraphs;
    TTagReader tags(style);
    for (qsizetype start = 0; start < Text.size();) {
        qsizetype end = start;
        while (end < Text.size() && Text[end] != u'\r' && Text[end] != u'\n')
            ++end;
        const QString line = Text.mid(start, end - start);
        TParagraph& paragraph = paragraphs.emplace_back();
        paragraph.Align = HAlign;
        paragraph.FirstIndent = ParagraphGap;
        if (AllowHTMLTags)
            paragraph.Runs = tags.RunsOf(line);
        else
            paragraph.Runs.push_back({line, style});
        // "\r\n" is a single break. Without the 2, its "\n" would add an empty paragraph.
        start = end + (QStringView(Text).sliced(end).startsWith(u"\r\n") ? 2 : 1);
    }
    return paragraphs;
}

TTextLines TTextView::LayOut(double width) const {
    TTextStyle style = TTextStyle::Of(Font);
    TTextLayoutOptions options{width, WordWrap && !AutoWidth, LineSpacing, 0.5};
    // Views that stretch or pass lines on keep their font size; the fitting below is for fixed
    // boxes.
    if (StretchMode != TStretchMode::DontStretch || !FlowTo.Name.isEmpty())
        return LayOutText(Paragraphs(style), options);

    // Fixed boxes were fitted to letters of whole pixels, which are often narrower. Rather than
    // lose its last line, a text uses the gap, and gets a little smaller if that is enough.
    constexpr double LeastScale = 0.94;
    options.Slack = std::clamp(GapX, 0.5, 2.0);
    // A last line counts as lost once its baseline lies below the box and its gap. A single line
    // never does, as shrinking couldn't save a line.
    const auto losesLine = [&](const TTextLines& lines) {
        return lines.size() > 1 && lines.back().Baseline > TextBox().height() + GapY;
    };
    TTextLines lines = LayOutText(Paragraphs(style), options);
    if (!losesLine(lines))
        return lines;
    *options.LineSpacing += style.Em * (1 - LeastScale);
    // The spacing has just grown by what the em loses here, so lines stay equally far apart: 13 +
    // 2 before, 12.22 + 2.78 after. Smaller letters can thus help by needing fewer lines, which is
    // what is checked next.
    style.Em *= LeastScale;
    TTextLines smaller = LayOutText(Paragraphs(style), options);
    const bool helps = smaller.size() < lines.size() && smaller.back().Top < TextBox().height();
    return helps ? smaller : lines;
}

// Lays the text out in a width too large to wrap at, then adds the indent and both gaps to the
// longest line. A line of 40 with no indent and a GapX of 2 needs 45.
double TTextView::CalcWidth() const {
    constexpr double Unbounded = 1e6;
    double width = 0;
    for (const TTextLine& line : LayOut(Unbounded))
        width = std::max(width, line.Width());
    return width + ParagraphGap + 2 * GapX + 1;
}

QString TTextView::Shown(const TExpressionText::TPart& part, size_t index, IViewData& data) {
    // A late number isn't known yet: its mark stays in the text until SetLateNumber replaces it,
    // and FValue keeps its former value.
    if (const QChar late = LateNumberOf(part); !late.isNull())
        return late;
    FValue = data.Evaluate(part.Expression);
    if (HideZeros && FValue.IsNumber() && FValue.AsReal() == 0)
        return {};
    // The expression's own format comes first, then the one at its place in Formats, then
    // DisplayFormat. With two Formats, the third expression (index 2) gets DisplayFormat.
    const TDisplayFormat& format = part.Format                      ? *part.Format
                                   : index < size_t(Formats.size()) ? Formats.at(qsizetype(index))
                                                                    : DisplayFormat;
    return FormatReportValue(FValue, format, data.Locale());
}

QString TTextView::ExpandedText(IViewData& data) {
    if (!AllowExpressions || FHasFlowedText)
        return Text;
    // A bound field stands in when there is no text, as in Orders."Total". FDesignedText is
    // checked too, so that a text emptied during the report stays empty.
    if (Text.isEmpty() && FDesignedText.isEmpty() && !DataField.isEmpty() && !DataSetName.isEmpty())
        return Shown({0, 0, DataSetName + ".\"" + DataField + '"', {}}, 0, data);
    // The parsed text is reused from record to record, as ForgetData brings back the same source,
    // and is rebuilt when Text differs.
    if (!FParsed || FParsed->Text() != Text) {
        FParsed = std::make_shared<TExpressionText>(
            TExpressionText(Text, ExpressionDelimiters).TrustedIn(FDesignedText, data));
    }
    if (FParsed->Parts().empty())
        return Text;
    // An expression may run a script that changes the text.
    const auto parsed = FParsed;
    return parsed->Expanded(
        [&](const auto& part, size_t index) { return Shown(part, index, data); });
}

// The own Highlight is tried first, then the list, up to the first whose condition holds; an empty
// condition never does. Visible is taken from it whatever its Apply flags say.
void TTextView::ApplyHighlight(IViewData& data) {
    const auto apply = [&](const TTextHighlight& highlight) {
        if (highlight.Condition.isEmpty() ||
            !data.Evaluate(highlight.Condition).OrEmpty().AsBoolean(data.Locale()))
            return false;
        if (highlight.ApplyFont)
            Font = highlight.Font;
        if (highlight.ApplyFill && highlight.Fill.BackColor != NoReportColour)
            Fill = highlight.Fill;
        Visible = highlight.Visible;
        return true;
    };
    // This copy keeps the source alive for the flag, even if evaluating a condition resets
    // FSource.
    const auto source = FSource;
    source->IsHighlighted =
        apply(Highlight) || std::ranges::any_of(std::as_const(Highlights), apply);
}

void TTextView::GetData(IViewData& data) {
    ForgetData();
    const QString expanded = ExpandedText(data);
    // Taken after the expansion, so changes that scripts made to the text or its look meanwhile
    // belong to the source.
    FSource = std::make_shared<TSource>(TSource{Text, Font, Fill, Visible});
    Text = expanded;
    // The full text is remembered before it is cleared, so "A", "A", "A", "B" shows as "A", "",
    // "", "B".
    if (SuppressRepeated && Text == std::exchange(FPreviousText, Text))
        Text.clear();
    ApplyHighlight(data);
    if (AutoWidth && Rotation == 0) {
        const double width = CalcWidth();
        // Keeps the aligned edge in place: going from 100 to 60 wide, a right-aligned text moves
        // by 40 and a centred one by 20.
        Left += (Width - width) * AlignedPart(HAlign);
        Width = width;
    }
}

// Taking FSource out makes a second call harmless. The look is restored only after a highlight;
// otherwise changes made to it since GetData stay.
void TTextView::ForgetData() {
    const auto source = std::exchange(FSource, {});
    if (!source)
        return;
    Text = source->Text;
    if (source->IsHighlighted) {
        Font = source->Font;
        Fill = source->Fill;
        Visible = source->Visible;
    }
}

// Line sources include their blanks and breaks, so joining them gives back the text. If three of
// five lines fit, the other view gets the last two; if all fit, its text becomes empty.
void TTextView::FlowInto(TTextView& other) {
    const TTextLines lines = LayOut(TextBox().width());
    const size_t fitting = LinesThatFit(lines, Height);
    QString kept, rest;
    for (size_t line = 0; line < lines.size(); ++line)
        (line < fitting ? kept : rest) += lines[line].Source;
    if (!rest.isEmpty())
        Text = kept;
    // Must come before the new text is set, or a later ForgetData would overwrite that with the
    // old source. The flag then makes ExpandedText return the text as it is.
    other.ForgetData();
    other.Text = rest;
    other.FHasFlowedText = true;
}

// Does nothing without the mark of this number. An automatic width may grow here but not shrink. A
// text without "\n" in a box lower than two ems, 26 for an em of 13, is taken for a single line.
void TTextView::SetLateNumber(TLateNumber number, int value) {
    if (!Text.contains(QChar(number)))
        return;
    Text.replace(QChar(number), QString::number(value));
    ForgetLines();
    if (AutoWidth && Rotation == 0)
        Width = std::max(Width, CalcWidth());
    // The line was measured with one digit, and mustn't lose its end for a second one.
    if (!Text.contains('\n') && Height < 2 * Font.Em())
        WordWrap = Clipped = false;
}

void AddTextClasses(TReportClasses& classes) {
    using T = TTextView;
    classes.Add<T>("TfrxCustomMemoView", "TfrxStretcheable")
        .Property("Text", &T::Text)
        .Alias("Memo.Text", "Text")
        .Alias("Lines.Text", "Text")
        .Choice("HAlign", HAlignNames(), &T::HAlign)
        .Choice("VAlign", {"vaTop", "vaBottom", "vaCenter"}, &T::VAlign)
        .Property("GapX", &T::GapX)
        .Property("GapY", &T::GapY)
        .Property("LineSpacing", &T::LineSpacing)
        .Property("ParagraphGap", &T::ParagraphGap)
        .Property("Rotation", &T::Rotation)
        .Property("WordWrap", &T::WordWrap)
        .Property("Clipped", &T::Clipped)
        .Property("AutoWidth", &T::AutoWidth)
        .Property("AllowExpressions", &T::AllowExpressions)
        .Property("ExpressionDelimiters", &T::ExpressionDelimiters)
        .Property("AllowHTMLTags", &T::AllowHTMLTags)
        .Property("HideZeros", &T::HideZeros)
        .Property("SuppressRepeated", &T::SuppressRepeated)
        .Property("FlowTo", &T::FlowTo)
        .Choice("DisplayFormat.Kind", DisplayKindNames(), &T::DisplayFormat, &TDisplayFormat::Kind)
        .Property("DisplayFormat.FormatStr", &T::DisplayFormat, &TDisplayFormat::FormatStr)
        .Property("DisplayFormat.DecimalSeparator", &T::DisplayFormat,
                  &TDisplayFormat::DecimalSeparator)
        .Property("DisplayFormat.ThousandSeparator", &T::DisplayFormat,
                  &TDisplayFormat::ThousandSeparator)
        .Property("Highlight.Condition", &T::Highlight, &TTextHighlight::Condition)
        .Property("Highlight.ApplyFont", &T::Highlight, &TTextHighlight::ApplyFont)
        .Property("Highlight.ApplyFill", &T::Highlight, &TTextHighlight::ApplyFill)
        .Property("Highlight.Visible", &T::Highlight, &TTextHighlight::Visible)
        .Property("Highlight.Font.Name", &T::Highlight, &TTextHighlight::Font, &TReportFont::Name)
        .Property("Highlight.Font.Height", &T::Highlight, &TTextHighlight::Font,
                  &TReportFont::Height)
        .Property("Highlight.Font.Color", &T::Highlight, &TTextHighlight::Font, &TReportFont::Color)
        .Property("Highlight.Font.Style", &T::Highlight, &TTextHighlight::Font, &TReportFont::Style)
        .Property("Highlight.Fill.BackColor", &T::Highlight, &TTextHighlight::Fill,
                  &TReportFill::BackColor)
        .Alias("Highlight.Color", "Highlight.Fill.BackColor");
    classes.Add<T>("TfrxMemoView", "TfrxCustomMemoView");
    classes.Add<T>("TfrxSysMemoView", "TfrxCustomMemoView");
    // Shares the type and properties of the other memos, but with both gaps set to zero.
    classes.Add<T>("TfrxDMPMemoView", "TfrxCustomMemoView",
                   [](T& view) { view.GapX = view.GapY = 0; });
}
