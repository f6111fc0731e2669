#pragma once

#include "foundation/xml/xml_document.h"

#include <QHash>

#include <string_view>

/// Reads one document. Of a document type it takes notice only to pass over it, so that no text
/// grows while it is read.
class TXMLParser {
public:
    explicit TXMLParser(const QByteArray& utf8) : FText(utf8.constData(), size_t(utf8.size())) {}

    std::unique_ptr<TOVXMLNode> Parse();

private:
    using TNodes = std::vector<TOVXMLNode*>;

    void ReadStartTag(std::unique_ptr<TOVXMLNode>& root, TNodes& open);
    void ReadEndTag(TNodes& open);
    void ReadAttributes(TOVXMLNode& node);
    void ReadText(TNodes& open);
    QString ReadName();
    static QString Decoded(std::string_view text);
    static void AppendEntity(std::string_view entity, QString& text);

    void SkipBlanks();
    bool Take(std::string_view expected);
    std::string_view TakeUntil(std::string_view end); ///< and passes over the end
    void SkipDocumentType();
    void Count(int size);

    std::string_view FText;                ///< what is left to read
    QHash<QByteArrayView, QString> FNames; ///< each name is held once
    int FSize = 0;                         ///< of the document, counted in attributes
};
