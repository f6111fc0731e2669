#include "foundation/xml/internal/xml_writer.h"

QByteArray TXMLWriter::Write(const TOVXMLNode& root) {
    FOutput = R"(<?xml version="1.0" encoding="utf-8"?>)";
    WriteElement(root, 0);
    return std::move(FOutput);
}

void TXMLWriter::WriteElement(const TOVXMLNode& node, int level) {
    const QByteArray name = node.FName.toUtf8();
    WriteLineStart(level);
    FOutput += '<' + name;
    for (const TOVXMLNode::TAttribute& attribute : node.FAttributes) {
        FOutput += ' ' + attribute.Name.toUtf8() + "=\"";
        WriteEscaped(attribute.Value);
        FOutput += '"';
    }
    if (node.FChildren.empty() && node.FText.isEmpty()) {
        FOutput += "/>";
        return;
    }
    FOutput += '>';
    if (node.FChildren.empty()) {
        WriteEscaped(node.FText);
    } else {
        for (const auto& child : node.FChildren)
            WriteElement(*child, level + 1);
        WriteLineStart(level);
    }
    FOutput += "</" + name + '>';
}

void TXMLWriter::WriteLineStart(int level) {
    if (FReadable)
        FOutput += "\r\n" + QByteArray(level * 2, ' ');
}

void TXMLWriter::WriteEscaped(const QString& text) {
    const QByteArray utf8 = text.toUtf8();
    qsizetype written = 0;
    for (qsizetype i = 0; i < utf8.size(); ++i) {
        const uchar c = uchar(utf8[i]);
        if (c >= ' ' && c != '"' && c != '&' && c != '\'' && c != '<' && c != '>')
            continue;
        FOutput.append(utf8.constData() + written, i - written);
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
            FOutput += "&#x" + QByteArray::number(c, 16).toUpper() + ';';
        }
    }
    FOutput.append(utf8.constData() + written, utf8.size() - written);
}
