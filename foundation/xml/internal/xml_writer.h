/*
 * Declares the writer that turns an element and all below it into XML text, either indented by
 * level or without any added blanks.
 */
#pragma once

#include "foundation/xml/xml_document.h"

class TXMLWriter {
public:
    explicit TXMLWriter(bool readable) : FReadable(readable) {}

    QByteArray Write(const TOVXMLNode& root);

private:
    void WriteElement(const TOVXMLNode& node, int level);
    void WriteLineStart(int level);
    void WriteText(const QString& text);
    void WriteEscaped(const QByteArray& utf8);

    const bool FReadable;
    std::string FOutput; ///< takes single letters far quicker than QByteArray
};
