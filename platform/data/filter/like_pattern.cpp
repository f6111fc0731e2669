/*
 * Matches a text against a LIKE pattern in one walk over both, going back to the last "%" whenever
 * a character doesn't fit.
 */
#include "platform/data/filter/like_pattern.h"

// Only the text is turned this way: with Lower, the pattern "A%" matches nothing.
char16_t TLikePattern::Turned(char16_t character) const {
    switch (FCase) {
    case TCase::Lower:
        return QChar(character).toLower().unicode();
    case TCase::Upper:
        return QChar(character).toUpper().unicode();
    case TCase::Plain:
        return PlainLetter(character);
    default:
        return character;
    }
}

bool TLikePattern::Matches(const TStoredText& text) const {
    const char16_t* pattern = reinterpret_cast<const char16_t*>(FPattern.utf16());
    const qsizetype length = FPattern.size();
    qsizetype inText = 0;
    qsizetype inPattern = 0;
    // Behind the last "%" that was met, and how much of the text it stands for so far.
    qsizetype behindPercent = -1;
    qsizetype skipped = 0;
    while (inText < text.Length()) {
        // Tested before the characters are compared, so a "%" in the text can't use up the
        // pattern's own.
        if (inPattern < length && pattern[inPattern] == u'%') {
            behindPercent = ++inPattern;
            skipped = inText;
        } else if (inPattern < length &&
                   (pattern[inPattern] == u'_' || pattern[inPattern] == Turned(text[inText]))) {
            ++inPattern;
            ++inText;
        } else if (behindPercent >= 0) {
            // The "%" takes one character more: "%ab" on "aab" fails at the second "a", starts
            // again from there and fits.
            inPattern = behindPercent;
            inText = ++skipped;
        } else {
            return false;
        }
    }
    while (inPattern < length && pattern[inPattern] == u'%')
        ++inPattern;
    return inPattern == length;
}
