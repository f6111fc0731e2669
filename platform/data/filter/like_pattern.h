#pragma once

#include "platform/data/rows/text_order.h"

#include <QString>

/// The pattern of a LIKE: "%" stands for any text, "_" for one character.
class TLikePattern {
public:
    /// What the text is turned into first. With Plain, the pattern may have accents, too.
    enum class TCase { AsIs, Lower, Upper, Plain };

    explicit TLikePattern(const QString& pattern, TCase textCase = TCase::AsIs)
        : FPattern(textCase == TCase::Plain ? PlainText(pattern) : pattern), FCase(textCase) {}

    bool Matches(const TStoredText& text) const;

private:
    char16_t Turned(char16_t character) const;

    QString FPattern;
    TCase FCase;
};
