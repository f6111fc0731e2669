#include "platform/data/rows/text_order.h"

#include <QString>

#include <array>

namespace {

char16_t Lower(char16_t character) {
    if (character < 0x80)
        return character >= u'A' && character <= u'Z' ? char16_t(character + 32) : character;
    return QChar(character).toCaseFolded().unicode();
}

/// The letters without their accents, for the Latin ones.
constexpr size_t PlainCount = 0x250;
using TPlainLetters = std::array<char16_t, PlainCount>;

const TPlainLetters& PlainLetters() {
    static const TPlainLetters letters = [] {
        TPlainLetters plain;
        for (size_t i = 0; i < PlainCount; ++i) {
            QChar letter = QChar(char16_t(i));
            while (letter.decompositionTag() == QChar::Canonical)
                letter = letter.decomposition()[0];
            plain[i] = Lower(letter.unicode());
        }
        return plain;
    }();
    return letters;
}

} // namespace

int CompareTexts(const TStoredText& a, const TStoredText& b, bool ignoreCase) {
    const TPlainLetters& letters = PlainLetters();
    const auto plain = [&](char16_t character) {
        return character < PlainCount ? letters[character] : Lower(character);
    };
    int byAccent = 0;
    int byCase = 0;
    const qsizetype length = std::min(a.Length(), b.Length());
    for (qsizetype i = 0; i < length; ++i) {
        const char16_t inA = a[i];
        const char16_t inB = b[i];
        if (inA == inB)
            continue;
        if (const int difference = plain(inA) - plain(inB))
            return difference;
        if (!byAccent)
            byAccent = Lower(inA) - Lower(inB);
        if (!byCase)
            byCase = inA - inB;
    }
    if (a.Length() != b.Length())
        return a.Length() < b.Length() ? -1 : 1;
    return byAccent || ignoreCase ? byAccent : byCase;
}
