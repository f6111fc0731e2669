/*
 * Writes a tree of elements as UTF-8 by walking it depth first and appending to one string. Names,
 * values and texts all pass through WriteText, which copies plain ASCII directly and leaves
 * anything else to WriteEscaped.
 */
#include "foundation/xml/internal/xml_writer.h"

namespace {

/// Letters that are written as they are, in one byte.
constexpr std::array<bool, 0x80> PlainLetters = [] {
    std::array<bool, 0x80> plain{};
    for (size_t c = ' '; c < plain.size(); ++c)
        plain[c] = c != '"' && c != '&' && c != '\'' && c != '<' && c != '>';
    return plain;
}();

} // namespace

QByteArray TXMLWriter::Write(const TOVXMLNode& root) {
    FOutput = R"(<?xml version="1.0" encoding="utf-8"?>)";
    WriteElement(root, 0);
    return QByteArray::fromStdString(FOutput);
}

void TXMLWriter::WriteElement(const TOVXMLNode& node, int level) {
    WriteLineStart(level);
    FOutput += '<';
    WriteText(node.FName);
    for (const TOVXMLNode::TAttribute& attribute : node.FAttributes) {
        FOutput += ' ';
        WriteText(attribute.Name);
        FOutput += "=\"";
        WriteText(attribute.Value);
        FOutput += '"';
    }
    if (node.FChildren.empty() && node.FText.isEmpty()) {
        FOutput += "/>";
        return;
    }
    FOutput += '>';
    // Text goes right between the tags even in the readable form, since blanks added there would
    // be read back as part of it.
    if (node.FChildren.empty()) {
        WriteText(node.FText);
    } else {
        for (const auto& child : node.FChildren)
            WriteElement(*child, level + 1);
        WriteLineStart(level);
    }
    FOutput += "</";
    WriteText(node.FName);
    FOutput += '>';
}

void TXMLWriter::WriteLineStart(int level) {
    // The break comes before the element, so the root too starts below the declaration. Level 2
    // gets four spaces.
    if (FReadable)
        FOutput.append("\r\n").append(size_t(level) * 2, ' ');
}

void TXMLWriter::WriteText(const QString& text) {
    const size_t begin = FOutput.size();
    FOutput.resize(begin + size_t(text.size()));
    char* to = FOutput.data() + begin;
    for (const QChar letter : text) {
        const char16_t c = letter.unicode();
        if (c >= PlainLetters.size() || !PlainLetters[c]) {
            // Drops the letters copied so far, as WriteEscaped does the whole text again.
            FOutput.resize(begin);
            return WriteEscaped(text.toUtf8());
        }
        *to++ = char(c);
    }
}

void TXMLWriter::WriteEscaped(const QByteArray& utf8) {
    // Start of the bytes not yet copied. For "a<b" the loop appends "a" and "&lt;" and moves this
    // to 2; the "b" follows after the loop.
    qsizetype written = 0;
    for (qsizetype i = 0; i < utf8.size(); ++i) {
        const uchar c = uchar(utf8[i]);
        if (c >= 0x80 || PlainLetters[c])
            continue;
        FOutput.append(utf8.constData() + written, size_t(i - written));
        written = i + 1;
        switch (c) {
        case '"':
            FOutput += "&quot;";
            break;
        case '&':
            FOutput += "&amp;";
            break;
        case '\'':
            FOutput += "&apos;";
            break;
        case '<':
            FOutput += "&lt;";
            break;
        case '>':
            FOutput += "&gt;";
            break;
        case 0: // has no place in XML
            break;
        default:
            // Line breaks and tabs are written as references, 13 as "&#xD;", because XML readers
            // turn bare ones in attribute values into spaces.
            FOutput += "&#x" + QByteArray::number(c, 16).toUpper().toStdString() + ';';
        }
    }
    FOutput.append(utf8.constData() + written, size_t(utf8.size() - written));
}
