#pragma once

#include <QChar>

/// Whether XML 1.0 can hold the character, be it as "&#x1;".
constexpr bool FitsIntoXml(QChar character) {
    const char16_t code = character.unicode();
    return code < ' ' ? code == '\t' || code == '\n' || code == '\r' : code < 0xFFFE;
}
