#pragma once

#include "foundation/xml/xml_document.h"

class TXMLWriter {
public:
    explicit TXMLWriter(bool readable) : FReadable(readable) {}

    QByteArray Write(const TOVXMLNode& root);

private:
    void WriteElement(const TOVXMLNode& node, int level);
    void WriteLineStart(int level);
    void WriteEscaped(const QString& text);

    const bool FReadable;
    QByteArray FOutput;
};
