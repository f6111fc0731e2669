#pragma once

#include <QByteArrayView>
#include <QStringView>

/// A stored text, read without decoding it into a copy. UTF-8 can't be read this way.
class TStoredText {
public:
    /// Text of a code page with this upper half; UTF-16 for none.
    TStoredText(QByteArrayView bytes, const char16_t* upperHalf)
        : FBytes(bytes.data()), FUpperHalf(upperHalf),
          FLength(upperHalf ? bytes.size() : bytes.size() / 2) {}
    TStoredText(QStringView text)
        : FBytes(reinterpret_cast<const char*>(text.utf16())), FLength(text.size()) {}

    /// Also reads the zero byte that stands for an empty text.
    static TStoredText Of(QByteArrayView bytes, const char16_t* upperHalf) {
        const bool isBlank = bytes.isEmpty() || (bytes.size() == 1 && bytes[0] == '\0');
        return isBlank ? TStoredText(QStringView()) : TStoredText(bytes, upperHalf);
    }

    qsizetype Length() const { return FLength; }
    char16_t operator[](qsizetype index) const {
        if (!FUpperHalf) {
            char16_t unit;
            __builtin_memcpy(&unit, FBytes + index * 2, 2);
            return unit;
        }
        const auto byte = static_cast<unsigned char>(FBytes[index]);
        return byte < 0x80 ? byte : FUpperHalf[byte - 0x80];
    }

    bool operator==(const TStoredText& other) const {
        if (FLength != other.FLength)
            return false;
        qsizetype same = 0;
        while (same < FLength && (*this)[same] == other[same])
            ++same;
        return same == FLength;
    }

private:
    const char* FBytes;
    const char16_t* FUpperHalf = nullptr;
    qsizetype FLength;
};

/// The order that a reader expects: a, Ă, b. Accents count only between texts that are otherwise
/// the same, and letter case after them. Answers 0 for equal texts alone, or for those that differ
/// in letter case when it is asked to ignore it.
int CompareTexts(const TStoredText& a, const TStoredText& b, bool ignoreCase = false);
/// Its letters in lower case and, for the Latin ones, without accents.
QString PlainText(QString text);
char16_t PlainLetter(char16_t letter);
/// Whether the part stands anywhere in the text, in any letter case and with any accents.
bool ContainsText(const TStoredText& text, const TStoredText& part);
/// A number that is never greater for a text that comes first: its first letters.
quint64 FirstLetters(const TStoredText& text);
