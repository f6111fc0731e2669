/*
 * Turns an RTF document into paragraphs of styled runs in a single pass. Read tells braces,
 * controls and letters apart; ReadControl takes a control word with its number, and Obey offers it
 * to the setters in turn until one accepts it. What a group limits is in FState, which OpenGroup
 * saves and CloseGroup restores; fonts, colours, the code page and the paragraph under way belong
 * to the whole document. Characters of the text pass through AddByte, which decodes them, to Add,
 * which stores them where the current target says.
 */
#include "platform/report/views/text/rtf_reader.h"

#include "platform/base/code_pages.h"
#include "platform/report/views/picture_view.h"

#include <QSet>

namespace {

// A twip is 1/1440 inch and a unit 1/96 inch, so an indent of 720 twips becomes 48 units.
constexpr double TwipsPerUnit = 15;
// Deeper groups are counted but their states aren't saved, which bounds the memory that a damaged
// document can take.
constexpr size_t MaxRtfDepth = 200;
constexpr size_t MaxRtfTabs = 64;
constexpr int SymbolCharset = 2;

/// 0 where the document's own counts.
int CodePageOfCharset(int charset) {
    static const QHash<int, int> CodePages = {{161, 1253}, {162, 1254}, {186, 1257},
                                              {204, 1251}, {222, 874},  {238, 1250}};
    return CodePages.value(charset);
}

// Serves for one document: Read moves the paragraphs out. The text is a view and must outlive the
// reader.
class TRtfReader {
public:
    explicit TRtfReader(QStringView document) : FText(document) {}

    TParagraphs Read() {
        // A closed group falls through to the last test, which is why '}' is excluded there again.
        // Line breaks of the file are no text and are dropped.
        while (FAt < FText.size()) {
            const QChar character = FText[FAt++];
            if (character == u'{')
                OpenGroup();
            else if (character == u'}' && !CloseGroup())
                break;
            else if (character == u'\\')
                ReadControl();
            else if (character != u'}' && (character >= u' ' || character == u'\t'))
                AddByte(character);
        }
        // The last paragraph may lack its "par". With no runs waiting, no empty paragraph is
        // added.
        if (!FRuns.empty())
            EndParagraph();
        return std::move(FParagraphs);
    }

private:
    // Where characters go: into the text, the font names, the colour table, a picture's digits, or
    // nowhere.
    enum class TTarget { Text, Fonts, Colours, Picture, Nothing };
    struct TFontEntry {
        QString Name;
        int Charset = 0;
    };
    // A group starts with a copy of its outer state, so its changes end with it. The Em of 16 is
    // 12 points.
    struct TState {
        TTarget Target = TTarget::Text;
        TTextStyle Style = {.Em = 16};
        TParagraph Form;
        int Font = -1;          ///< the default one
        int FallbackLength = 1; ///< of the characters that follow a Unicode one
        bool IsHidden = false;
    };

    void OpenGroup() {
        // Past the limit no state is saved, so changes made in such a group last until the nearest
        // saved one closes.
        if (FOuter.size() < MaxRtfDepth)
            FOuter.push_back(FState);
        else
            ++FUnkeptGroups;
    }

    /// False at the document's end.
    bool CloseGroup() {
        // The fallback characters of a Unicode one don't reach beyond its group.
        FFallbackLeft = 0;
        // The groups without a saved state are the innermost, so they close first.
        if (FUnkeptGroups > 0) {
            --FUnkeptGroups;
            return true;
        }
        // The first saved state belongs to the brace around the whole document; closing that ends
        // the reading.
        if (FOuter.size() <= 1)
            return false;
        // A picture is complete when its own group closes. A group nested inside it returns to the
        // Picture target and adds nothing. The state is restored first, so the picture gets the
        // style of the text around it.
        const bool wasPicture = FState.Target == TTarget::Picture;
        FState = std::move(FOuter.back());
        FOuter.pop_back();
        if (wasPicture && FState.Target == TTarget::Text)
            AddPicture();
        return true;
    }

    void ReadControl() {
        const auto isAt = [&](char from, char to) {
            return FAt < FText.size() && FText[FAt] >= QChar(from) && FText[FAt] <= QChar(to);
        };
        // A control is letters, an optional signed number and one space that belongs to it: "\fs24
        // A" gives "fs", 24 and then the text "A".
        const qsizetype start = FAt;
        while (isAt('a', 'z') || isAt('A', 'Z'))
            ++FAt;
        if (FAt == start) {
            if (FAt < FText.size())
                ReadSymbol(FText[FAt++]);
            return;
        }
        const QString word = FText.sliced(start, FAt - start).toString();
        const qsizetype digits = FAt;
        FAt += isAt('-', '-');
        while (isAt('0', '9'))
            ++FAt;
        // Without a number a word counts as 1, so "\b" switches on and "\b0" off. Digits that
        // overflow an int read as 0.
        const int number = FAt == digits ? 1
                                         : std::clamp(FText.sliced(digits, FAt - digits).toInt(),
                                                      -1'000'000, 100'000'000);
        FAt += isAt(' ', ' ');
        // This comes before the test of the target, because raw bytes must be passed over in
        // unwanted groups too; a brace among them would upset the nesting.
        if (word == "bin")
            ReadBinary(number);
        else if (FState.Target != TTarget::Nothing)
            Obey(word, number);
    }

    void ReadBinary(int count) {
        // A negative count would make mid() take all the rest, and a count that is too large stops
        // at the end of the text.
        const QStringView bytes = FText.mid(FAt, std::max(count, 0));
        if (FState.Target == TTarget::Picture)
            FPictureDigits += bytes.toLatin1().toHex();
        FAt += bytes.size();
    }

    void ReadSymbol(QChar symbol) {
        switch (symbol.unicode()) {
        case '\'':
            // Two hexadecimal digits give one byte: "\'e9" is 0xE9, which code page 1252 shows as
            // é. If the text ends here, FAt may pass its end, and the loop in Read stops.
            AddByte(QChar(FText.mid(FAt, 2).toUShort(nullptr, 16)));
            FAt += 2;
            return;
        case '*':
            // What a reader may pass over; only a picture is wanted of it.
            if (!FText.sliced(FAt).startsWith(u"\\shppict"))
                FState.Target = TTarget::Nothing;
            return;
        case '~':
            return Add(QChar(QChar::Nbsp));
        case '_':
            return Add(u'-');
        case '\r':
        case '\n':
            // A backslash before a line break ends the paragraph.
            return Obey("par", 1);
        case '\\':
        case '{':
        case '}':
            return AddByte(symbol);
        }
    }

    void Obey(const QString& word, int number) {
        static const QHash<QString, char16_t> Characters = {
            {"tab", u'\t'},      {"cell", u'\t'},     {"line", u'\n'},   {"bullet", u'•'},
            {"endash", u'–'},    {"emdash", u'—'},    {"lquote", u'‘'},  {"rquote", u'’'},
            {"ldblquote", u'“'}, {"rdblquote", u'”'}, {"enspace", u' '}, {"emspace", u' '}};
        // A value of 0 means that the word isn't in the table. A table cell's end becomes a tab,
        // for which "row" sets the stops.
        if (const char16_t character = Characters.value(word)) {
            Add(character);
        } else if (word == "u") {
            FFallbackLeft = 0;
            Add(QChar(ushort(number)));
            FFallbackLeft = FState.FallbackLength;
        } else if (word == "par" || word == "row" || word == "sect" || word == "page") {
            // The cells' right edges become tab stops before EndParagraph copies the form, so the
            // second cell's text starts at the first edge.
            if (word == "row")
                FState.Form.Tabs = FCellEdges;
            // A backslash at a line's end gets here even in an unwanted group, which must not end
            // a paragraph of the text.
            if (FState.Target == TTarget::Text)
                EndParagraph();
        } else if (!SetTarget(word) && !SetLetters(word, number) && !SetForm(word, number)) {
            SetTables(word, number);
        }
    }

    bool SetTarget(const QString& word) {
        // These words silence the rest of their group, since ReadControl obeys no more words there
        // until it closes. "fldinst" is listed but not a field's result, which is therefore read
        // as text.
        static const QSet<QString> Unwanted = {
            "stylesheet", "info",    "header",    "headerl", "headerr",    "headerf",
            "footer",     "footerl", "footerr",   "footerf", "nonshppict", "footnote",
            "fldinst",    "objdata", "listtable", "pntxta",  "pntxtb"};
        if (word == "fonttbl") {
            FState.Target = TTarget::Fonts;
        } else if (word == "colortbl") {
            FState.Target = TTarget::Colours;
        } else if (word == "pict") {
            FState.Target = TTarget::Picture;
            // Each picture starts with no digits, no size and full scale, so nothing of the one
            // before carries over.
            FPictureDigits.clear();
            FPictureSize = {};
            FPictureScale = {1, 1};
        } else if (Unwanted.contains(word)) {
            FState.Target = TTarget::Nothing;
        } else {
            return false;
        }
        return true;
    }

    bool SetLetters(const QString& word, int number) {
        static const QHash<QString, int> Bits = {
            {"b", TReportFont::Bold},         {"i", TReportFont::Italic},
            {"ul", TReportFont::Underline},   {"uldb", TReportFont::Underline},
            {"uld", TReportFont::Underline},  {"ulw", TReportFont::Underline},
            {"ulth", TReportFont::Underline}, {"strike", TReportFont::StrikeOut}};
        TTextStyle& style = FState.Style;
        if (const int bit = Bits.value(word)) {
            // The number 0 clears the bit. The underline variants all share one bit, so they look
            // alike and any of them set to 0 ends it.
            style.Style = number ? style.Style | bit : style.Style & ~bit;
        } else if (word == "ulnone") {
            style.Style &= ~TReportFont::Underline;
        } else if (word == "plain") {
            // Takes the defaults of a new state, which also ends hidden text.
            style = TState().Style;
            FState.Font = -1;
            FState.IsHidden = false;
        } else if (word == "f") {
            FState.Font = number;
        } else if (word == "fs") {
            // The number counts half points: 24 is 12 points, or 16 units. The lower limit keeps
            // the size above zero.
            style.Em = std::clamp(number, 2, 2000) / 2.0 * 96 / 72;
        } else if (word == "cf") {
            // An empty entry or an unknown index means black for letters, but no background in the
            // branch below.
            style.Color = FColours.value(number).isValid() ? FColours[number] : Qt::black;
        } else if (word == "highlight" || word == "cb") {
            style.Background = FColours.value(number);
        } else if (word == "super" || word == "sub" || word == "nosupersub") {
            style.Level = word == "super" ? 1 : word == "sub" ? -1 : 0;
        } else if (word == "v") {
            FState.IsHidden = number != 0;
        } else if (word == "uc") {
            FState.FallbackLength = number;
        } else {
            return false;
        }
        return true;
    }

    bool SetForm(const QString& word, int number) {
        static const QHash<QString, double TParagraph::*> Distances = {
            {"li", &TParagraph::LeftIndent},
            {"ri", &TParagraph::RightIndent},
            {"fi", &TParagraph::FirstIndent},
            {"sb", &TParagraph::SpaceBefore},
            {"sa", &TParagraph::SpaceAfter}};
        // The position in this list is cast to THAlign, so both must keep the same order.
        static const QStringList Alignments = {"ql", "qr", "qc", "qj"};
        TParagraph& form = FState.Form;
        const double units = std::clamp(number / TwipsPerUnit, -2000.0, 2000.0);
        const auto addStop = [&](std::vector<TTabStop>& stops) {
            // The alignment holds for one stop and then returns to left: "\tqr\tx1440" sets a
            // right stop at 96 units.
            if (stops.size() < MaxRtfTabs)
                stops.push_back({units, std::exchange(FTabAlign, THAlign::Left)});
        };
        // The spaces, whose words begin with "s", can't be negative. The indents can, as a hanging
        // first line needs.
        if (const auto distance = Distances.value(word))
            form.*distance = word.startsWith('s') ? std::max(units, 0.0) : units;
        else if (const qsizetype align = Alignments.indexOf(word); align >= 0)
            form.Align = THAlign(align);
        else if (word == "pard")
            form = {};
        else if (word == "sl")
            FLineTwips = number;
        else if (word == "slmult" && number == 1 && FLineTwips > 0)
            form.LineFactor = std::clamp(FLineTwips / 240.0, 0.5, 10.0);
        else if (word == "tqr" || word == "tqdec" || word == "tqc")
            FTabAlign = word == "tqc" ? THAlign::Center : THAlign::Right;
        else if (word == "tx")
            addStop(form.Tabs);
        else if (word == "trowd")
            FCellEdges.clear();
        else if (word == "cellx")
            addStop(FCellEdges);
        else
            return false;
        return true;
    }

    void SetTables(const QString& word, int number) {
        const int part = std::clamp(number, 0, 255);
        // The three parts arrive one by one, and each keeps the other two. The first starts from
        // black; the ";" in Add then stores the colour.
        const QColor colour = FColour.isValid() ? FColour : Qt::black;
        // Code pages outside this list are read as 1252.
        if (word == "ansicpg")
            FCodePage = (number >= 1250 && number <= 1254) || number == 1257 || number == 874
                            ? number
                            : 1252;
        else if (word == "deff")
            FDefaultFont = number;
        else if (word == "fcharset")
            FFonts[FState.Font].Charset = number;
        else if (word == "red")
            FColour = QColor(part, colour.green(), colour.blue());
        else if (word == "green")
            FColour = QColor(colour.red(), part, colour.blue());
        else if (word == "blue")
            FColour = QColor(colour.red(), colour.green(), part);
        else if (word == "picwgoal")
            FPictureSize.setWidth(number / TwipsPerUnit);
        else if (word == "pichgoal")
            FPictureSize.setHeight(number / TwipsPerUnit);
        else if (word == "picscalex")
            FPictureScale.setWidth(number / 100.0);
        else if (word == "picscaley")
            FPictureScale.setHeight(number / 100.0);
    }

    TFontEntry CurrentFont() const {
        // The default font is looked up when it is used, so "deff" may come after the state was
        // made. An unknown number gives an empty entry.
        return FFonts.value(FState.Font < 0 ? FDefaultFont : FState.Font);
    }

    TTextStyle CurrentStyle() const {
        TTextStyle style = FState.Style;
        // The letters of a symbol font are replaced by bullets, so its name must not reach the
        // style.
        if (const TFontEntry font = CurrentFont();
            !font.Name.isEmpty() && font.Charset != SymbolCharset)
            style.Family = font.Name.trimmed();
        return style;
    }

    void AddByte(QChar byte) {
        // Swallowed characters are counted before decoding, so an escaped byte counts as one just
        // like a plain letter.
        if (FFallbackLeft > 0) {
            --FFallbackLeft;
        } else if (byte.unicode() < 0x80 || byte.unicode() > 0xFF) {
            Add(byte);
        } else if (const int charset = CurrentFont().Charset; charset == SymbolCharset) {
            Add(u'•'); // what lists take from these fonts
        } else {
            // With charset 204 the byte 0xE0 is looked up in code page 1251 at 0x60, which is the
            // Cyrillic а. Below 0x80 these pages agree, so such bytes skip the lookup.
            const int codePage = CodePageOfCharset(charset);
            Add(UpperHalf(codePage ? codePage : FCodePage)[byte.unicode() - 0x80]);
        }
    }

    void Add(QChar character) {
        // The ";" that ends a font's name matches no branch and is dropped.
        if (FState.Target == TTarget::Fonts && character != u';') {
            FFonts[FState.Font].Name += character;
        } else if (FState.Target == TTarget::Colours && character == u';') {
            // A lone ";" stores an invalid colour, which keeps the indexes of the following ones
            // right.
            FColours.append(std::exchange(FColour, {}));
        } else if (FState.Target == TTarget::Picture) {
            FPictureDigits += character.toLatin1();
        } else if (FState.Target == TTarget::Text && !FState.IsHidden) {
            const TTextStyle style = CurrentStyle();
            // Letters of the same style join one run. A picture's run stays closed, as it stands
            // for exactly one character.
            if (FRuns.empty() || FRuns.back().Style != style || !FRuns.back().Picture.isNull())
                FRuns.push_back({{}, style});
            FRuns.back().Text += character;
        }
    }

    void AddPicture() {
        const QImage image = TReportPicture(QByteArray::fromHex(FPictureDigits)).Image();
        // The stated size wins over the image's own: a goal of 1440 twips at a scale of 50 is 48
        // units wide.
        const QSizeF size = FPictureSize.isEmpty() ? image.size() : FPictureSize;
        const QSizeF scaled(size.width() * FPictureScale.width(),
                            size.height() * FPictureScale.height());
        // The placeholder character gives the picture a place in the paragraph's text, which the
        // layout and the expressions count by. Data that gives no image leaves no trace.
        if (!image.isNull() && !scaled.isEmpty())
            FRuns.push_back({QChar(QChar::ObjectReplacementCharacter), CurrentStyle(), image,
                             scaled.boundedTo({5000, 5000})});
    }

    void EndParagraph() {
        // An empty paragraph keeps a run without text, because its line takes its height from that
        // run's style.
        if (FRuns.empty())
            FRuns.push_back({{}, CurrentStyle()});
        // The form is the one in force at the paragraph's end, and it goes on for the next one.
        FParagraphs.push_back(FState.Form);
        FParagraphs.back().Runs = std::exchange(FRuns, {});
    }

    QStringView FText;
    qsizetype FAt = 0;
    TState FState;
    // The states of the open groups, the innermost last.
    std::vector<TState> FOuter;
    qsizetype FUnkeptGroups = 0;

    int FCodePage = 1252;
    int FDefaultFont = 0;
    QHash<int, TFontEntry> FFonts;
    QList<QColor> FColours;

    // What is being put together
    int FFallbackLeft = 0;
    int FLineTwips = 0;
    QColor FColour;
    THAlign FTabAlign = THAlign::Left;
    std::vector<TTabStop> FCellEdges;
    QByteArray FPictureDigits;
    QSizeF FPictureSize, FPictureScale;
    std::vector<TTextRun> FRuns;
    TParagraphs FParagraphs;
};

} // namespace

bool IsRtf(QStringView text) {
    // White space before the brace is allowed here, and ReadRtf trims it as well, so that the
    // first character it reads is the brace.
    return text.trimmed().startsWith(u"{\\rtf");
}

TParagraphs ReadRtf(QStringView document) {
    return TRtfReader(document.trimmed()).Read();
}
