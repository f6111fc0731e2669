/*
 * Breaks paragraphs into lines and paints them. LayOutText gives each paragraph to a
 * TParagraphLayout, which measures its letters, finds where lines end, gathers letters of one run
 * into pieces and stacks the lines below those already there. The widths come from TFontMeasures,
 * which keeps them in ems, so one measurement serves every size. DrawTextLine paints with the same
 * reference font, scaled, so that the drawn letters match the measured places.
 */
#include "platform/report/views/text/text_layout.h"

#include "platform/report/views/view.h"

#include <QFontDatabase>
#include <QFontMetricsF>
#include <QPainter>
#include <QRegularExpression>

#include <map>
#include <span>

namespace {

/// Fonts are measured and drawn at this size and scaled, which leaves out all fitting to pixels.
constexpr int ReferenceEm = 128;
constexpr double DefaultTabDistance = 48;

QFont ReferenceFont(const QString& installedFamily, int style) {
    QFont font(installedFamily);
    font.setPixelSize(ReferenceEm);
    font.setBold(style & TReportFont::Bold);
    font.setItalic(style & TReportFont::Italic);
    // Kerning and shaping are off so that a text is as wide as the sum of its letters, which is
    // how lines are measured.
    font.setKerning(false);
    font.setHintingPreference(QFont::PreferNoHinting);
    font.setStyleStrategy(QFont::PreferNoShaping);
    return font;
}

/// The measures of a font, in ems.
class TFontMeasures {
public:
    static TFontMeasures& Of(const TTextStyle& style) {
        // Each thread has its own cache and needs no lock. Entries of a map don't move, so the
        // returned reference stays good while others are added.
        thread_local std::map<std::pair<QString, int>, TFontMeasures> known;
        // Underline and strike-out don't change the widths, so they are left out of the key.
        const int face = style.Style & (TReportFont::Bold | TReportFont::Italic);
        return known.try_emplace({style.Family, face}, style.Family, face).first->second;
    }

    TFontMeasures(const QString& family, int face) : FFamily(InstalledFamily(family)), FFace(face) {
        const QFontMetricsF metrics(Font());
        Ascent = metrics.ascent() / ReferenceEm;
        // The font's leading, unless negative, counts as part of the descent.
        Descent = (metrics.descent() + std::max(metrics.leading(), 0.0)) / ReferenceEm;
        // A negative advance means not measured yet.
        FLatin.fill(-1);
    }

    QFont Font() const { return ReferenceFont(FFamily, FFace); }
    double Advance(char32_t character) {
        double& advance = character < FLatin.size()
                              ? FLatin[character]
                              : FOthers.try_emplace(character, -1).first->second;
        if (advance < 0) {
            const QString text = QString::fromUcs4(&character, 1);
            // The placeholder of a page number is as wide as one digit, as its value isn't known
            // yet.
            advance = QFontMetricsF(Font()).horizontalAdvance(IsLateNumber(text[0]) ? "0" : text) /
                      ReferenceEm;
        }
        return advance;
    }

    double Ascent = 0, Descent = 0;

private:
    QString FFamily;
    int FFace;
    // Characters below 0x250 are found by index; the rest go into the map.
    std::array<double, 0x250> FLatin;
    std::map<char32_t, double> FOthers;
};

/// Breaks one paragraph into lines.
class TParagraphLayout {
public:
    // Keeps references to both arguments and pointers to the runs, so it must not outlive them.
    TParagraphLayout(const TParagraph& paragraph, const TTextLayoutOptions& options)
        : FParagraph(paragraph), FOptions(options) {
        for (const TTextRun& run : paragraph.Runs)
            Measure(run);
    }

    void AddTo(TTextLines& lines) {
        // The space before moves the line's Top. A view measures from its first line's Top, so
        // above its first line this space takes no room.
        double top = (lines.empty() ? 0 : lines.back().Bottom) + FParagraph.SpaceBefore;
        size_t start = 0;
        // The loop runs at least once, so an empty paragraph gives one line, too.
        do {
            const double left = FParagraph.LeftIndent + (start == 0 ? FParagraph.FirstIndent : 0);
            const size_t end = EndOfLine(start, left);
            lines.push_back(LineOf(start, end, left));
            SetHeight(lines.back(), top);
            top = lines.back().Bottom;
            start = end;
        } while (start < FLetters.size());
        // Marks the paragraph's end in the source, so that the sources of the lines joined
        // together give back the text.
        lines.back().Source += '\n';
        // The space after belongs to the last line's height, and the next paragraph starts below
        // it.
        lines.back().Bottom += FParagraph.SpaceAfter;
    }

private:
    // One for each UTF-16 unit, so the indexes agree with the places in the text.
    struct TLetter {
        QChar Character;
        double Advance;
        const TTextRun* Run;
    };

    void Measure(const TTextRun& run) {
        TFontMeasures& font = TFontMeasures::Of(run.Style);
        FLetters.reserve(FLetters.size() + size_t(run.Text.size()));
        for (qsizetype at = 0; at < run.Text.size(); ++at) {
            const QChar character = run.Text[at];
            // Of a surrogate pair the first half gets the whole width and the second none. Control
            // characters have none either; a tab gets its width in EndOfLine.
            double advance = 0;
            if (!run.Picture.isNull())
                advance = run.PictureSize.width();
            else if (character.isHighSurrogate() && at + 1 < run.Text.size() &&
                     run.Text[at + 1].isLowSurrogate())
                advance = font.Advance(QChar::surrogateToUcs4(character, run.Text[at + 1])) *
                          run.Style.ShownEm();
            else if (character >= u' ' && !character.isSurrogate())
                advance = font.Advance(character.unicode()) * run.Style.ShownEm();
            FLetters.push_back({character, advance, &run});
        }
    }

    double Right() const { return FOptions.Width - FParagraph.RightIndent; }

    double TabAdvance(size_t tab, double x) const {
        // The first stop in the list that lies beyond x is taken, so the order of the list counts.
        const auto stop =
            std::ranges::find_if(FParagraph.Tabs, [&](const TTabStop& s) { return s.Place > x; });
        const bool hasStop = stop != FParagraph.Tabs.end();
        // The left indent acts as a stop for a hanging line: with an indent of 48 and a first line
        // at 24, the tab advances by 24.
        if (x < FParagraph.LeftIndent && (!hasStop || stop->Place > FParagraph.LeftIndent))
            return FParagraph.LeftIndent - x;
        // Without a stop, the tab goes to the next multiple of 48: from 60 it advances by 36 to
        // 96.
        if (!hasStop)
            return DefaultTabDistance - std::fmod(std::max(x, 0.0), DefaultTabDistance);
        // The text up to the next tab or line break is set against the stop. For a right stop at
        // 200, x at 50 and a text of 60, the tab takes 90 and the text ends at 200.
        double following = 0;
        for (size_t at = tab + 1; at < FLetters.size() && FLetters[at].Character >= u' '; ++at)
            following += FLetters[at].Advance;
        return std::max(stop->Place - x - following * AlignedPart(stop->Align), 0.0);
    }

    /// Behind the last letter of the line; sets the advances of its tabs.
    size_t EndOfLine(size_t start, double x) {
        // While this equals the start, the line has no place to break at yet.
        size_t lastBreak = start;
        for (size_t at = start; at < FLetters.size(); ++at) {
            TLetter& letter = FLetters[at];
            if (letter.Character == u'\n')
                return at + 1;
            if (letter.Character == u'\t')
                letter.Advance = TabAdvance(at, x);
            x += letter.Advance;
            const bool isBlank = letter.Character <= u' ';
            // Blanks may hang over the edge. A letter without width doesn't wrap, which keeps
            // surrogate pairs together, and the first letter of a line stays, so each line takes
            // at least one.
            if (FOptions.Wraps && !isBlank && letter.Advance > 0 && at > start &&
                x > Right() + FOptions.Slack)
                return lastBreak > start ? lastBreak : at;
            // A line may break after a hyphen that follows a letter, as in "well-known", but not
            // after the minus of "-5".
            const bool joinsWords =
                letter.Character == u'-' && at > start && FLetters[at - 1].Character.isLetter();
            if (isBlank || joinsWords)
                lastBreak = at + 1;
        }
        return FLetters.size();
    }

    TTextLine LineOf(size_t start, size_t end, double x) const {
        TTextLine line;
        std::span letters(FLetters.data() + start, end - start);
        line.Source.reserve(qsizetype(letters.size()) + 1);
        for (const TLetter& letter : letters)
            line.Source += letter.Character;
        // Taken before the blanks are cut off, as '\n' is one of them. Such a line isn't
        // justified.
        const bool isLast = end == FLetters.size() || line.Source.endsWith('\n');
        while (!letters.empty() && letters.back().Character <= u' ')
            letters = letters.first(letters.size() - 1);

        // What the letters leave of the width; it is negative when they stick out.
        double room = Right() - x;
        for (const TLetter& letter : letters)
            room -= letter.Advance;
        const auto blanks = std::ranges::count(letters, QChar(u' '), &TLetter::Character);
        const bool isJustified = FParagraph.Align == THAlign::Block && !isLast && blanks > 0;
        x += room * AlignedPart(FParagraph.Align);

        const TTextRun* open = nullptr;
        for (const TLetter& letter : letters) {
            const bool isWidened = isJustified && letter.Character == u' ';
            // With a room of 30 and three blanks, each blank grows by 10.
            const double advance = letter.Advance + (isWidened ? room / double(blanks) : 0);
            if (letter.Character >= u' ') {
                if (letter.Run != open) {
                    // The run is copied for its style and picture; its text is then collected
                    // letter by letter.
                    line.Pieces.push_back({*letter.Run, x, 0});
                    line.Pieces.back().Run.Text.clear();
                }
                line.Pieces.back().Run.Text += letter.Character;
                line.Pieces.back().Width += advance;
            }
            // After a tab or a widened blank a new piece begins at its own place, since drawing a
            // text in one go would use the font's own widths.
            open = letter.Character < u' ' || isWidened ? nullptr : letter.Run;
            x += advance;
        }
        return line;
    }

    void SetHeight(TTextLine& line, double top) const {
        double ascent = 0, descent = 0, em = 0;
        const auto include = [&](const TTextRun& run) {
            const TFontMeasures& font = TFontMeasures::Of(run.Style);
            // A picture stands on the baseline, so its height counts as ascent.
            ascent = std::max({ascent, font.Ascent * run.Style.Em, run.PictureSize.height()});
            descent = std::max(descent, font.Descent * run.Style.Em);
            em = std::max(em, run.Style.Em);
        };
        for (const TLinePiece& piece : line.Pieces)
            include(piece.Run);
        // A line with nothing to show is as high as the paragraph's last run would make it.
        if (line.Pieces.empty() && !FParagraph.Runs.empty())
            include(FParagraph.Runs.back());
        // A set line spacing is added to the largest em, and the paragraph's own factor is then
        // ignored.
        const double height = FOptions.LineSpacing ? em + *FOptions.LineSpacing
                                                   : (ascent + descent) * FParagraph.LineFactor;
        line.Top = top;
        line.Baseline = top + ascent;
        line.Bottom = top + std::max(height, 1.0);
    }

    const TParagraph& FParagraph;
    const TTextLayoutOptions& FOptions;
    std::vector<TLetter> FLetters;
};

void DrawTextPiece(QPainter& painter, const TLinePiece& piece, const QPointF& start) {
    const TTextStyle& style = piece.Run.Style;
    const double em = style.ShownEm();
    const auto rule = [&](double below) {
        painter.fillRect(QRectF(start.x(), start.y() + below * em, piece.Width, em / 15),
                         style.Color);
    };
    // The lines through or under the text are painted in the unscaled system, so the transform is
    // put back before them.
    const QTransform before = painter.worldTransform();
    painter.translate(start);
    painter.scale(em / ReferenceEm, em / ReferenceEm);
    painter.setFont(TFontMeasures::Of(style).Font());
    painter.setPen(style.Color);
    painter.drawText(QPointF(), piece.Run.Text);
    painter.setWorldTransform(before);
    // Both are painted here because the reference font has neither. At an em of 30 the underline
    // starts 3 below the baseline and is 2 thick. It spans the piece's width, widened blanks
    // included.
    if (style.Style & TReportFont::Underline)
        rule(0.1);
    if (style.Style & TReportFont::StrikeOut)
        rule(-0.3);
}

} // namespace

QStringList HAlignNames() {
    return {"haLeft", "haRight", "haCenter", "haBlock"};
}

double AlignedPart(THAlign align) {
    // The share of the spare room that goes to the left of the text. Block gets 0, as its room
    // goes into the blanks.
    return align == THAlign::Right ? 1 : align == THAlign::Center ? 0.5 : 0;
}

TTextStyle TTextStyle::Of(const TReportFont& font) {
    const QColor colour = ReportColour(font.Color);
    return {font.Name, font.Em(), font.Style, colour.isValid() ? colour : Qt::black};
}

QString TParagraph::Text() const {
    QString text;
    for (const TTextRun& run : Runs)
        text += run.Text;
    return text;
}

double TTextLine::Width() const {
    // From the first piece's left to the last one's right, so indents and trailing blanks don't
    // count.
    return Pieces.empty() ? 0 : Pieces.back().Left + Pieces.back().Width - Pieces.front().Left;
}

QString InstalledFamily(const QString& family) {
    if (QFontDatabase::hasFamily(family))
        return family;
    // Every system has these four, or fonts of their widths; its own choice is often much wider.
    static constexpr std::pair<const char*, const char*> Likenesses[] = {
        {"narrow|condensed", "Arial Narrow"},
        {"courier|mono|consol|fixed|terminal|draft|cpi", "Courier New"},
        {"times|roman|georgia|garamond|cambria|antiqua|palatino|bookman|(?<!sans )serif",
         "Times New Roman"}};
    // The first match wins. "MS Sans Serif" passes the last pattern because of its lookbehind and
    // becomes Arial.
    for (const auto& [pattern, likeness] : Likenesses) {
        if (family.contains(QRegularExpression(pattern, QRegularExpression::CaseInsensitiveOption)))
            return likeness;
    }
    return "Arial";
}

TTextLines LayOutText(const TParagraphs& paragraphs, const TTextLayoutOptions& options) {
    TTextLines lines;
    for (const TParagraph& paragraph : paragraphs)
        TParagraphLayout(paragraph, options).AddTo(lines);
    return lines;
}

void DrawTextLine(QPainter& painter, const TTextLine& line, const QPointF& textCorner) {
    for (const TLinePiece& piece : line.Pieces) {
        const TTextRun& run = piece.Run;
        // The baseline is shared by the pieces; Rise() shifts a single one up or down from it.
        const QPointF start = textCorner + QPointF(piece.Left, line.Baseline - run.Style.Rise());
        if (run.Style.Background.isValid()) {
            // The background takes the whole height of the line, so pieces of different sizes get
            // an even band. It is painted before the letters.
            painter.fillRect(
                QRectF(start.x(), textCorner.y() + line.Top, piece.Width, line.Bottom - line.Top),
                run.Style.Background);
        }
        if (run.Picture.isNull())
            DrawTextPiece(painter, piece, start);
        else
            painter.drawImage({start - QPointF(0, run.PictureSize.height()), run.PictureSize},
                              run.Picture);
    }
}
