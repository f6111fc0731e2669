/*
 * Turns UTF-8 text into a tree of elements in one pass. Parse chooses a reading method by the
 * characters at the front of FText, and each method cuts off what it has read. The open elements
 * stand in a vector, the innermost last, in place of recursion. FText and the keys of FNames point
 * into the caller's bytes, which must therefore outlive the parser. Damaged text raises
 * EFormatError, and the unfinished tree is freed on the way out.
 */
#include "foundation/xml/internal/xml_parser.h"

#include "platform/base/errors.h"

#include <algorithm>
#include <charconv>

namespace {

// Beyond any order file, and low enough that a hostile text exhausts neither stack nor memory.
constexpr size_t deepestLevel = 500;
// The limit for the sum that Count keeps: 1 for an attribute, 4 for an element, 4 for a name met
// for the first time. So 2,499,999 elements of one name without attributes just fit.
constexpr int mostAttributes = 10'000'000;
constexpr int elementSize = 4; // so many attributes take the memory of an element, or of a new name

[[noreturn]] void RaiseParseError() {
    throw EFormatError("Parse error");
}

[[noreturn]] void RaiseNoEnd(const TOVXMLNode& node) {
    throw EFormatError(QString("End of the node %1 not found").arg(node.Name()));
}

bool IsBlank(char c) {
    return c == ' ' || c == '\t' || c == '\r' || c == '\n';
}

constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

QString FromUtf8(std::string_view text) {
    const QString decoded = QString::fromUtf8(text.data(), qsizetype(text.size()));
    // At the start of a value the mark is a character like any other, which Qt drops.
    return text.starts_with(byteOrderMark) ? QChar(QChar::ByteOrderMark) + decoded : decoded;
}

} // namespace

std::unique_ptr<TOVXMLNode> TXMLParser::Parse() {
    std::unique_ptr<TOVXMLNode> root;
    TNodes open;
    if (FText.find('\0') != FText.npos)
        RaiseParseError();
    Take(byteOrderMark);
    while (true) {
        // Outside the root blanks mean nothing; inside an element they may be its text and are
        // left to ReadText.
        if (open.empty())
            SkipBlanks();
        if (FText.empty())
            break;
        // The order of the cases matters: the bare "<" of a start tag also begins the other forms,
        // so it comes last. A document type is taken only before the root, and a second root falls
        // through to the error.
        if (Take("<?"))
            TakeUntil("?>");
        else if (Take("<!--"))
            TakeUntil("-->");
        else if (!root && Take("<!DOCTYPE"))
            SkipDocumentType();
        else if (!open.empty() && Take("</"))
            ReadEndTag(open);
        else if (!open.empty() && (FText[0] != '<' || FText.starts_with("<![CDATA[")))
            ReadText(open);
        else if ((!root || !open.empty()) && Take("<"))
            ReadStartTag(root, open);
        else
            RaiseParseError();
    }
    if (!open.empty())
        RaiseNoEnd(*open.back());
    if (!root)
        RaiseParseError();
    return root;
}

void TXMLParser::ReadStartTag(std::unique_ptr<TOVXMLNode>& root, TNodes& open) {
    std::unique_ptr<TOVXMLNode> node(new TOVXMLNode);
    TOVXMLNode* const element = node.get();
    Count(elementSize);
    // The element joins the tree before its attributes are read. The pointer stays good, as moving
    // a unique_ptr doesn't move what it owns.
    element->FName = ReadName();
    (open.empty() ? root : open.back()->FChildren.emplace_back()) = std::move(node);
    ReadAttributes(*element);
    if (Take("/>"))
        return;
    // With 500 elements open, one more may only be of the closed form "<a/>". This also bounds the
    // recursion that later writes or frees the tree.
    if (!Take(">") || open.size() == deepestLevel)
        RaiseParseError();
    open.push_back(element);
}

void TXMLParser::ReadEndTag(TNodes& open) {
    TOVXMLNode& node = *open.back();
    if (ReadName() != node.FName)
        RaiseNoEnd(node);
    SkipBlanks();
    if (!Take(">"))
        RaiseParseError();
    // Only an element with children loses its blanks: "<a> </a>" keeps its one space, and text
    // with any other letter stays whole.
    if (!node.FChildren.empty() && QStringView(node.FText).trimmed().isEmpty())
        node.FText.clear(); // the blanks that lay the elements out
    open.pop_back();
}

void TXMLParser::ReadAttributes(TOVXMLNode& node) {
    using TAttribute = TOVXMLNode::TAttribute;
    std::vector<TAttribute>& attributes = node.FAttributes;
    // Stops at '>', '/' or the end of the text without taking it; ReadStartTag checks which one it
    // was.
    for (SkipBlanks(); !FText.empty() && FText[0] != '>' && FText[0] != '/'; SkipBlanks()) {
        Count(1);
        const QString name = ReadName();
        SkipBlanks();
        if (!Take("="))
            RaiseParseError();
        SkipBlanks();
        if (!FText.starts_with('"') && !FText.starts_with('\''))
            RaiseParseError();
        // Only the same kind of quote ends the value, so 'say "hi"' holds double quotes.
        const std::string_view quote = FText.substr(0, 1);
        FText.remove_prefix(1);
        const std::string_view value = TakeUntil(quote);
        // Looked for before decoding, so that &lt; remains allowed.
        if (value.find('<') != value.npos)
            RaiseParseError();
        attributes.push_back({name, Decoded(value)});
    }
    const auto isBefore = [](const TAttribute& a, const TAttribute& b) { return a.Name < b.Name; };
    // TOVXMLNode finds attributes by binary search and needs them in order. Text that has them so
    // already, as TXMLWriter leaves it, is spared the sorting.
    if (!std::is_sorted(attributes.begin(), attributes.end(), isBefore))
        std::sort(attributes.begin(), attributes.end(), isBefore);
    const auto isSame = [](const TAttribute& a, const TAttribute& b) { return a.Name == b.Name; };
    // Sorting has put equal names side by side, so comparing neighbours is enough.
    if (std::adjacent_find(attributes.begin(), attributes.end(), isSame) != attributes.end())
        RaiseParseError();
    attributes.shrink_to_fit();
}

void TXMLParser::ReadText(TNodes& open) {
    // Pieces are appended, so text on both sides of a comment, a CDATA section or a child becomes
    // one string.
    QString& text = open.back()->FText;
    if (Take("<![CDATA[")) {
        text += FromUtf8(TakeUntil("]]>"));
        return;
    }
    const std::string_view content = FText.substr(0, FText.find('<'));
    FText.remove_prefix(content.size());
    text += Decoded(content);
}

QString TXMLParser::ReadName() {
    const std::string_view name = FText.substr(0, FText.find_first_of(" \t\r\n=/><&\"'"));
    // Bytes are compared as unsigned, or those of letters beyond ASCII would count as control
    // characters.
    if (name.empty() || std::any_of(name.begin(), name.end(), [](uchar c) { return c < ' '; }))
        RaiseParseError();
    FText.remove_prefix(name.size());
    // A new name gets a null string here, which tells it from a known one. Later uses share the
    // same QString data and need no decoding.
    QString& known = FNames[QByteArrayView(name.data(), qsizetype(name.size()))];
    if (known.isNull()) {
        Count(elementSize);
        known = FromUtf8(name);
    }
    return known;
}

QString TXMLParser::Decoded(std::string_view text) {
    size_t entity = text.find('&');
    if (entity == text.npos)
        return FromUtf8(text);
    QString result;
    while (entity != text.npos) {
        result += FromUtf8(text.substr(0, entity));
        text.remove_prefix(entity + 1);
        // The semicolon must be among the 12 characters after '&', which leaves room for the
        // longest usual form, "#x10FFFF;".
        const size_t end = text.substr(0, 12).find(';');
        if (end == text.npos)
            RaiseParseError();
        AppendEntity(text.substr(0, end), result);
        text.remove_prefix(end + 1);
        entity = text.find('&');
    }
    return result + FromUtf8(text);
}

void TXMLParser::AppendEntity(std::string_view entity, QString& text) {
    static constexpr std::pair<std::string_view, char> named[] = {
        {"quot", '"'}, {"amp", '&'}, {"apos", '\''}, {"lt", '<'}, {"gt", '>'}};
    for (const auto& [name, character] : named) {
        if (entity == name) {
            text += QLatin1Char(character);
            return;
        }
    }
    const bool isHexadecimal = entity.starts_with("#x");
    // The '#' itself is checked only below. The minimum keeps substr within the text for the empty
    // entity "&;".
    const std::string_view digits =
        entity.substr(std::min<size_t>(isHexadecimal ? 2 : 1, entity.size()));
    uint32_t code = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), code,
                                              isHexadecimal ? 16 : 10);
    // from_chars stops at the first character that is no digit, so the end is compared too.
    // "#x1F6AA" gives 0x1F6AA, which becomes two UTF-16 units.
    if (!entity.starts_with('#') || error != std::errc() || end != digits.data() + digits.size() ||
        code == 0 || code > 0x10FFFF)
        RaiseParseError();
    const char32_t character = code;
    text += QString::fromUcs4(&character, 1);
}

void TXMLParser::SkipBlanks() {
    size_t count = 0;
    while (count < FText.size() && IsBlank(FText[count]))
        ++count;
    FText.remove_prefix(count);
}

// Takes nothing when the text differs, so the callers can try one form after another.
bool TXMLParser::Take(std::string_view expected) {
    if (!FText.starts_with(expected))
        return false;
    FText.remove_prefix(expected.size());
    return true;
}

std::string_view TXMLParser::TakeUntil(std::string_view end) {
    const size_t place = FText.find(end);
    if (place == FText.npos)
        RaiseParseError();
    const std::string_view taken = FText.substr(0, place);
    FText.remove_prefix(place + end.size());
    return taken;
}

void TXMLParser::SkipDocumentType() {
    const size_t end = FText.find_first_of("[>");
    if (end == FText.npos)
        RaiseParseError();
    // Without '[' the character just passed was the '>' that ends the declaration. Entities
    // declared within the brackets aren't kept, so using one is an error later.
    const bool hasOwnRules = FText[end] == '[';
    FText.remove_prefix(end + 1);
    if (hasOwnRules) {
        TakeUntil("]");
        SkipBlanks();
        if (!Take(">"))
            RaiseParseError();
    }
}

void TXMLParser::Count(int size) {
    // Steps are small and the first sum beyond the limit raises, so the int can't overflow.
    FSize += size;
    if (FSize > mostAttributes)
        RaiseParseError();
}
