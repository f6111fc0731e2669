/*
 * Turns the bytes of a template, gzipped or plain, into a tree of elements. TMarkupReader goes
 * through the markup once from front to back, and hands each PropData attribute to
 * TPackedPropertyReader, which adds what it holds to the same element. When the root names a
 * parent report, that file is read in the same way, the heir's changes are applied to the parent's
 * tree, and the pages are sorted last. Markup that breaks off raises EFormatError, while a packed
 * block that breaks off just ends.
 */
#include "platform/report/template/element.h"

#include "platform/base/code_pages.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"

#include <QScopeGuard>
#include <QStringDecoder>

#include <optional>
#include <zlib.h>

namespace {

// Bounds the recursion of ReadElement and ReadValue. Markup that is nested deeper is refused; a
// packed value that is nested deeper ends its block.
constexpr int MaxElementDepth = 40;
// Also ends a chain in which a template is its own ancestor.
constexpr int MaxTemplateAncestors = 10;
constexpr qsizetype MaxUnpackedTemplate = 256 << 20;

[[noreturn]] void RaiseDamagedTemplate() {
    throw EFormatError(ErrorText("The file is no report template, or it is damaged"));
}

QByteArray Gunzipped(const QByteArray& packed) {
    z_stream stream{};
    // Adding 16 makes zlib expect the header and trailer of gzip.
    if (inflateInit2(&stream, MAX_WBITS + 16) != Z_OK)
        RaiseDamagedTemplate();
    const auto end = qScopeGuard([&] { inflateEnd(&stream); });
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    QByteArray unpacked;
    for (int state = Z_OK; state != Z_STREAM_END;) {
        char portion[16384];
        stream.next_out = reinterpret_cast<Bytef*>(portion);
        stream.avail_out = sizeof portion;
        state = inflate(&stream, Z_NO_FLUSH);
        // Packed data that breaks off ends here too: inflate then makes no progress and answers
        // Z_BUF_ERROR. The size is tested before the portion is added, so the result may pass the
        // limit by one portion at most.
        if ((state != Z_OK && state != Z_STREAM_END) || unpacked.size() > MaxUnpackedTemplate)
            RaiseDamagedTemplate();
        unpacked.append(portion, qsizetype(sizeof portion - stream.avail_out));
    }
    return unpacked;
}

// Bytes that are valid UTF-8 are taken as such, and the code page counts only for the others. An
// E9 followed by a blank isn't valid, so the whole value goes through the code page.
QString DecodedValue(const QByteArray& bytes, int codePage) {
    QStringDecoder utf8(QStringDecoder::Utf8, QStringDecoder::Flag::Stateless);
    const QString text = utf8(bytes);
    return utf8.hasError() ? DecodeText(bytes, codePage) : text;
}

/// The character that stands between "&" and ";"; 0 for none.
char32_t EscapedCharacter(QStringView name) {
    static constexpr std::pair<QStringView, char> Named[] = {
        {u"quot", '"'}, {u"lt", '<'}, {u"gt", '>'}, {u"amp", '&'}, {u"apos", '\''}};
    for (const auto& [known, character] : Named) {
        if (name == known)
            return char32_t(character);
    }
    if (!name.startsWith('#'))
        return 0;
    // What is no number gives 0, which means no escape: "#65" and "#x41" both give 65, and "#"
    // gives none.
    const uint code =
        name.startsWith(u"#x") ? name.mid(2).toUInt(nullptr, 16) : name.mid(1).toUInt();
    return code <= QChar::LastValidCodePoint ? code : 0;
}

// An "&" that starts no known escape stays as it is. The result isn't read again, so "&amp;lt;"
// becomes "&lt;" and not "<".
QString Unescaped(const QString& text) {
    if (!text.contains('&'))
        return text;
    QString plain;
    for (qsizetype at = 0; at < text.size(); ++at) {
        // Nine characters hold the longest escapes with their semicolon, such as "#x10FFFF;".
        const QStringView ahead = QStringView(text).mid(at + 1, 9);
        const qsizetype length = text[at] == '&' ? ahead.indexOf(';') : -1;
        if (const char32_t character = length > 0 ? EscapedCharacter(ahead.first(length)) : 0) {
            plain += QStringView(QChar::fromUcs4(character));
            // The loop's own step passes the last character: for "&lt;" at 0 the length is 2, so
            // this gives 3 and the loop goes on at 4.
            at += length + 1;
        } else {
            plain += text[at];
        }
    }
    return plain;
}

// FAt is the next byte to read and never moves back. Names of end tags aren't compared with those
// of their start tags.
class TMarkupReader {
public:
    TMarkupReader(const QByteArray& bytes, int codePage) : FBytes(bytes), FCodePage(codePage) {}

    /// The next element with all that is inside; what follows it isn't looked at.
    TTemplateElement ReadRoot() {
        if (!EnterTag())
            RaiseDamagedTemplate();
        return ReadElement(0);
    }
    /// Up to the end of the tag or of the bytes.
    void ReadAttributes(TTemplateElement& element);

private:
    char Peek() const { return FAt < FBytes.size() ? FBytes[FAt] : '\0'; }
    void SkipBlanks() {
        // Peek gives 0 at the end, which counts as a blank, so the loop needs the test of FAt to
        // stop. Without the cast, bytes above 7F would be blanks where char is signed.
        while (FAt < FBytes.size() && uchar(Peek()) <= ' ')
            ++FAt;
    }
    void SkipPast(QByteArrayView mark) {
        const qsizetype found = FBytes.indexOf(mark, FAt);
        // A tag, comment or quoted value that isn't closed is found out here.
        if (found < 0)
            RaiseDamagedTemplate();
        FAt = found + mark.size();
    }
    QString ReadName() {
        const qsizetype start = FAt;
        while (uchar(Peek()) > ' ' && Peek() != '=' && Peek() != '/' && Peek() != '>')
            ++FAt;
        return QString::fromLatin1(FBytes.constData() + start, FAt - start);
    }
    bool EnterTag(); ///< false for an end tag, which it passes
    TTemplateElement ReadElement(int depth);

    QByteArray FBytes;
    int FCodePage;
    qsizetype FAt = 0;
};

/// Reads the binary properties of a "PropData" attribute into their element. What follows a value
/// of an unknown type can't be found, and is left out.
class TPackedPropertyReader {
public:
    TPackedPropertyReader(const QByteArray& bytes, int codePage)
        : FBytes(bytes), FCodePage(codePage) {}

    // A block is a row of properties, each a length byte, the name, a type byte and the value.
    // Lists become children and other values attributes; those that were only skipped are invalid
    // and leave nothing behind.
    void ReadInto(TTemplateElement& element, const QString& prefix) {
        while (FAt < FBytes.size()) {
            const QString name = prefix + QString::fromLatin1(Take(Number(1)));
            const QVariant value = ReadValue(0);
            if (value.typeId() == QMetaType::QVariantList)
                element.Children.push_back(Collection(name, value.toList()));
            else if (value.isValid())
                element.Attributes.append({name, value});
        }
    }

private:
    // Gives fewer bytes when the block runs out, and never moves FAt past the end.
    QByteArray Take(qint64 count) {
        const QByteArray taken = FBytes.mid(FAt, count);
        FAt += taken.size();
        return taken;
    }
    // The lowest byte comes first: 2C 01 gives 300. With four bytes at most the result is never
    // negative, which mid() would take as "up to the end".
    qint64 Number(int size) {
        const QByteArray bytes = Take(size);
        qint64 number = 0;
        for (qsizetype i = 0; i < bytes.size(); ++i)
            number |= qint64(uchar(bytes[i])) << (8 * i);
        return number;
    }
    QVariant Skip(qint64 count) {
        Take(count);
        return {};
    }

    /// Lists, texts and binary data; numbers only say where a designer showed something.
    QVariant ReadValue(int depth) {
        // A value that nobody wants must still be passed by its exact size, or the next name would
        // be read from the wrong place.
        switch (depth < MaxElementDepth ? Number(1) : -1) {
        case 0x01: {
            QVariantList list;
            // A zero byte in the place of a type ends the list. Skipped values stay in it as
            // invalid entries, so the others keep their positions.
            while (FAt < FBytes.size() && FBytes[FAt] != 0)
                list.append(ReadValue(depth + 1));
            Take(1);
            return list;
        }
        case 0x02:
            return Skip(1);
        case 0x03:
            return Skip(2);
        case 0x04:
            return Skip(4);
        case 0x05:
            return Skip(10);
        case 0x08:
        case 0x09:
            return {};
        case 0x06:
        case 0x07:
            return DecodedValue(Take(Number(1)), FCodePage);
        case 0x0A:
            return Take(Number(4));
        case 0x0C:
        case 0x14:
            return DecodedValue(Take(Number(4)), FCodePage);
        case 0x12:
            // The length counts UTF-16 units of two bytes each, unlike the two cases above, which
            // count bytes.
            return QString(QStringDecoder(QStringDecoder::Utf16LE)(Take(Number(4) * 2)));
        default:
            return Skip(FBytes.size());
        }
    }

    TTemplateElement Collection(const QString& name, const QVariantList& items) const {
        TTemplateElement collection{name, {}, {}};
        for (const QVariant& item : items) {
            collection.Children.push_back({"item", {}, {}});
            // The first entry of an item is a text written like the attributes of a tag. It is
            // decoded already, and as UTF-8 it won't go through the code page again. An item
            // without such a text gets no attributes.
            TMarkupReader(item.toList().value(0).toString().toUtf8(), FCodePage)
                .ReadAttributes(collection.Children.back());
        }
        return collection;
    }

    QByteArray FBytes;
    int FCodePage;
    qsizetype FAt = 0;
};

bool TMarkupReader::EnterTag() {
    for (;;) {
        SkipPast("<");
        if (Peek() != '?' && Peek() != '!' && Peek() != '/')
            return true;
        const bool isEnd = Peek() == '/';
        // A comment may hold ">" itself, so it ends only at its own mark.
        SkipPast(QByteArrayView(FBytes).sliced(FAt).startsWith("!--") ? "-->" : ">");
        if (isEnd)
            return false;
    }
}

void TMarkupReader::ReadAttributes(TTemplateElement& element) {
    // Every round moves on: a name is empty only in front of "=", which is then passed.
    for (SkipBlanks(); FAt < FBytes.size() && Peek() != '/' && Peek() != '>'; SkipBlanks()) {
        const QString name = ReadName();
        SkipBlanks();
        // A name without a value is dropped.
        if (Peek() != '=')
            continue;
        ++FAt;
        SkipBlanks();
        const char quote = Peek();
        if (quote != '"' && quote != '\'')
            RaiseDamagedTemplate();
        const qsizetype start = ++FAt;
        // Only the same quote ends the value, so the other kind and ">" may stand inside. FAt is
        // then behind that quote, hence the 1 taken off below.
        SkipPast({&quote, 1});
        const QByteArray value = FBytes.sliced(start, FAt - 1 - start);
        element.Attributes.append({name, Unescaped(DecodedValue(value, FCodePage))});
    }
}

TTemplateElement TMarkupReader::ReadElement(int depth) {
    if (depth > MaxElementDepth)
        RaiseDamagedTemplate();
    TTemplateElement element{ReadName(), {}, {}};
    ReadAttributes(element);
    // The list is emptied and built anew, so that unpacked properties stand where their PropData
    // stood; the order decides which of two equal names counts. The text before the suffix is
    // their prefix: "Font.PropData" gives "Font.".
    for (const auto& [name, value] : std::exchange(element.Attributes, {})) {
        constexpr QStringView Packed = u"PropData";
        if (name.endsWith(Packed, Qt::CaseInsensitive)) {
            TPackedPropertyReader(QByteArray::fromHex(value.toString().toLatin1()), FCodePage)
                .ReadInto(element, name.chopped(Packed.size()));
        } else {
            element.Attributes.append({name, value});
        }
    }
    const bool isEmpty = Peek() == '/';
    SkipPast(">");
    // EnterTag answers false at any end tag, which therefore closes the innermost open element.
    while (!isEmpty && EnterTag())
        element.Children.push_back(ReadElement(depth + 1));
    return element;
}

/// Takes the element of that name out of the tree.
std::optional<TTemplateElement> TakeElement(TTemplateElement& tree, const QString& name) {
    for (auto child = tree.Children.begin(); child != tree.Children.end(); ++child) {
        // An item of a list may have a Name as well, but it is no object that could be moved.
        if (!child->Is("item") && child->Text("Name").compare(name, Qt::CaseInsensitive) == 0) {
            TTemplateElement taken = std::move(*child);
            tree.Children.erase(child);
            return taken;
        }
        if (auto taken = TakeElement(*child, name))
            return taken;
    }
    return {};
}

// The heir's attributes go behind those of the base, where they win because the later of two
// counts. Its children are either new objects, which are added, or "inherited" ones, which change
// the object of the same name.
void ApplyInherited(TTemplateElement& base, const TTemplateElement& changes) {
    base.Attributes.append(changes.Attributes);
    for (const TTemplateElement& change : changes.Children) {
        if (!change.Is("inherited")) {
            base.Children.push_back(change);
            continue;
        }
        const QString name = change.Text("Name");
        const auto own = std::ranges::find_if(base.Children, [&](const TTemplateElement& child) {
            return child.Text("Name").compare(name, Qt::CaseInsensitive) == 0;
        });
        if (own != base.Children.end()) {
            // The object stays at its place among its siblings.
            ApplyInherited(*own, change);
        } else if (auto moved = TakeElement(base, name)) {
            // The object was found deeper in the tree, so the heir has moved it here. It takes
            // along its children and becomes the last one. A name that is found nowhere is left
            // out.
            ApplyInherited(*moved, change);
            base.Children.push_back(std::move(*moved));
        }
    }
}

/// Pages print as the heir's file has them, and those that it doesn't name follow.
void SortPages(TTemplateElement& root, const TTemplateElement& heir) {
    const auto isPage = [](const TTemplateElement& child) {
        return child.Tag.endsWith("Page", Qt::CaseInsensitive);
    };
    // Everything else moves in front of the pages, and only the pages are sorted.
    const auto pages = std::ranges::stable_partition(root.Children, std::not_fn(isPage));
    std::ranges::stable_sort(pages, {}, [&](const TTemplateElement& page) {
        const auto hasItsName = [&](const TTemplateElement& child) {
            return child.Text("Name").compare(page.Text("Name"), Qt::CaseInsensitive) == 0;
        };
        // A page that the heir doesn't name gets the highest key, and the stable sort keeps such
        // pages in the base's order. With P1, P2 and P3 in the base and P3, P1 in the heir, the
        // result is P3, P1, P2.
        return std::ranges::find_if(heir.Children, hasItsName) - heir.Children.begin();
    });
}

TTemplateElement ReadWithAncestors(const QByteArray& file, const TTemplateSource& source,
                                   int generation) {
    // Gzip data starts with these two bytes.
    const QByteArray markup = file.startsWith("\x1F\x8B") ? Gunzipped(file) : file;
    TTemplateElement root = TMarkupReader(markup, source.CodePage).ReadRoot();
    if (!root.Is("TfrxReport") && !root.Is("inherited"))
        RaiseDamagedTemplate();
    // Only the file's name counts, with either kind of slash: "forms\base" gives "base".
    const QString parent = root.Text("ParentReport").replace('\\', '/').section('/', -1);
    if (parent.isEmpty())
        return root;
    if (!source.ReadParent || generation >= MaxTemplateAncestors)
        throw EFormatError(ErrorText("The template can't inherit from %s", {parent}));
    // The parent may have a parent itself, so the oldest ancestor is the first base and each heir
    // is applied in turn.
    TTemplateElement base = ReadWithAncestors(source.ReadParent(parent), source, generation + 1);
    ApplyInherited(base, root);
    SortPages(base, root);
    return base;
}

} // namespace

bool TTemplateElement::Is(const char* tag) const {
    return Tag.compare(QLatin1String(tag), Qt::CaseInsensitive) == 0;
}

QString TTemplateElement::Text(const char* attribute) const {
    for (auto at = Attributes.rbegin(); at != Attributes.rend(); ++at) {
        if (at->Name.compare(QLatin1String(attribute), Qt::CaseInsensitive) == 0)
            return at->Value.toString();
    }
    return {};
}

TTemplateElement ReadTemplateElements(const QByteArray& file, const TTemplateSource& source) {
    return ReadWithAncestors(file, source, 0);
}
