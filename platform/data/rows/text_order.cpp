/*
 * Compares and searches texts letter by letter without building decoded copies. A table made at
 * the first use maps the Latin letters to plain ones, in lower case and without accents, and the
 * other letters are only folded in case. Sorting, searching and the numbers of FirstLetters all
 * rest on this mapping, so they agree on which letters are alike.
 */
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
            // Some letters carry two marks and need two steps: Ǖ becomes Ü and then U.
            while (letter.decompositionTag() == QChar::Canonical)
                letter = letter.decomposition()[0];
            plain[i] = Lower(letter.unicode());
        }
        return plain;
    }();
    return letters;
}

char16_t Plain(const TPlainLetters& letters, char16_t character) {
    return character < PlainCount ? letters[character] : Lower(character);
}

} // namespace

quint64 FirstLetters(const TStoredText& text) {
    const TPlainLetters& letters = PlainLetters();
    quint64 first = 0;
    // Sixteen bits a letter, the first one highest: "ab" gives 0x0061006200000000. Equal numbers
    // decide nothing, as the texts may differ later or in accents.
    for (qsizetype i = 0; i < 4; ++i)
        first = first << 16 | (i < text.Length() ? Plain(letters, text[i]) : 0);
    return first;
}

char16_t PlainLetter(char16_t letter) {
    return Plain(PlainLetters(), letter);
}

QString PlainText(QString text) {
    for (QChar& letter : text)
        letter = PlainLetter(letter.unicode());
    return text;
}

int CompareTexts(const TStoredText& a, const TStoredText& b, bool ignoreCase) {
    const TPlainLetters& letters = PlainLetters();
    int byAccent = 0;
    int byCase = 0;
    const qsizetype length = std::min(a.Length(), b.Length());
    for (qsizetype i = 0; i < length; ++i) {
        const char16_t inA = a[i];
        const char16_t inB = b[i];
        if (inA == inB)
            continue;
        if (const int difference = Plain(letters, inA) - Plain(letters, inB))
            return difference;
        if (!byAccent)
            byAccent = Lower(inA) - Lower(inB);
        if (!byCase)
            byCase = inA - inB;
    }
    // Length counts before accents, so "é" comes before "ea". Only texts of the same plain letters
    // get further, where the first difference in accent outweighs any in case.
    if (a.Length() != b.Length())
        return a.Length() < b.Length() ? -1 : 1;
    return byAccent || ignoreCase ? byAccent : byCase;
}

bool ContainsText(const TStoredText& text, const TStoredText& part) {
    const TPlainLetters& letters = PlainLetters();
    // An empty part is found at once, even in an empty text.
    for (qsizetype start = 0; start + part.Length() <= text.Length(); ++start) {
        qsizetype same = 0;
        while (same < part.Length() &&
               Plain(letters, text[start + same]) == Plain(letters, part[same]))
            ++same;
        if (same == part.Length())
            return true;
    }
    return false;
}
