#include "platform/base/code_pages.h"

#include "platform/base/errors.h"

#include <algorithm>
#include <array>

namespace {

/// The upper half of a code page. Bytes that it leaves open are written as "." and stand for the
/// character of their own number, so that they survive reading and writing.
struct TCodePage {
    int Number;
    char16_t Characters[129];
};

// clang-format off
constexpr TCodePage CodePages[] = {
    {874,
     u"€....…...........‘’“”•–—........\u00a0กขฃคฅฆงจฉชซฌญฎฏฐฑฒณดตถทธนบปผฝพฟ"
     u"ภมยรฤลฦวศษสหฬอฮฯะัาำิีึืฺุู....฿เแโใไๅๆ็่้๊๋์ํ๎๏๐๑๒๓๔๕๖๗๘๙๚๛...."},
    {1250,
     u"€.‚.„…†‡.‰Š‹ŚŤŽŹ.‘’“”•–—.™š›śťžź\u00a0ˇ˘Ł¤Ą¦§¨©Ş«¬\u00ad®Ż°±˛ł´µ¶·¸ąş»Ľ˝ľż"
     u"ŔÁÂĂÄĹĆÇČÉĘËĚÍÎĎĐŃŇÓÔŐÖ×ŘŮÚŰÜÝŢßŕáâăäĺćçčéęëěíîďđńňóôőö÷řůúűüýţ˙"},
    {1251,
     u"ЂЃ‚ѓ„…†‡€‰Љ‹ЊЌЋЏђ‘’“”•–—.™љ›њќћџ\u00a0ЎўЈ¤Ґ¦§Ё©Є«¬\u00ad®Ї°±Ііґµ¶·ё№є»јЅѕї"
     u"АБВГДЕЖЗИЙКЛМНОПРСТУФХЦЧШЩЪЫЬЭЮЯабвгдежзийклмнопрстуфхцчшщъыьэюя"},
    {1252,
     u"€.‚ƒ„…†‡ˆ‰Š‹Œ.Ž..‘’“”•–—˜™š›œ.žŸ\u00a0¡¢£¤¥¦§¨©ª«¬\u00ad®¯°±²³´µ¶·¸¹º»¼½¾¿"
     u"ÀÁÂÃÄÅÆÇÈÉÊËÌÍÎÏÐÑÒÓÔÕÖ×ØÙÚÛÜÝÞßàáâãäåæçèéêëìíîïðñòóôõö÷øùúûüýþÿ"},
    {1253,
     u"€.‚ƒ„…†‡.‰.‹.....‘’“”•–—.™.›....\u00a0΅Ά£¤¥¦§¨©.«¬\u00ad®―°±²³΄µ¶·ΈΉΊ»Ό½ΎΏ"
     u"ΐΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡ.ΣΤΥΦΧΨΩΪΫάέήίΰαβγδεζηθικλμνξοπρςστυφχψωϊϋόύώ."},
    {1254,
     u"€.‚ƒ„…†‡ˆ‰Š‹Œ....‘’“”•–—˜™š›œ..Ÿ\u00a0¡¢£¤¥¦§¨©ª«¬\u00ad®¯°±²³´µ¶·¸¹º»¼½¾¿"
     u"ÀÁÂÃÄÅÆÇÈÉÊËÌÍÎÏĞÑÒÓÔÕÖ×ØÙÚÛÜİŞßàáâãäåæçèéêëìíîïğñòóôõö÷øùúûüışÿ"},
    {1257,
     u"€.‚.„…†‡.‰.‹.¨ˇ¸.‘’“”•–—.™.›.¯˛.\u00a0.¢£¤.¦§Ø©Ŗ«¬\u00ad®Æ°±²³´µ¶·ø¹ŗ»¼½¾æ"
     u"ĄĮĀĆÄÅĘĒČÉŹĖĢĶĪĻŠŃŅÓŌÕÖ×ŲŁŚŪÜŻŽßąįāćäåęēčéźėģķīļšńņóōõö÷ųłśūüżž˙"},
};
// clang-format on

constexpr size_t CodePageCount = std::size(CodePages);

using TUpperHalves = std::array<std::array<char16_t, 128>, CodePageCount>;

constexpr TUpperHalves UpperHalves = [] {
    TUpperHalves halves{};
    for (size_t page = 0; page < CodePageCount; ++page) {
        for (size_t i = 0; i < 128; ++i) {
            const char16_t character = CodePages[page].Characters[i];
            halves[page][i] = character == u'.' ? char16_t(0x80 + i) : character;
        }
    }
    return halves;
}();

// Romanian is written with a comma below its letters; the old code pages have the cedilla.
constexpr char16_t CommaBelow[] = u"\u0218\u0219\u021A\u021B";
constexpr char16_t Cedilla[] = u"\u015E\u015F\u0162\u0163";

char EncodeCharacter(QChar character, const char16_t* upperHalf) {
    const auto find = [&](char16_t wanted) {
        return wanted < 0x80
                   ? int(wanted)
                   : int(std::find(upperHalf, upperHalf + 128, wanted) - upperHalf) + 0x80;
    };
    if (const int byte = find(character.unicode()); byte < 0x100)
        return char(byte);
    for (int i = 0; i < 4; ++i) {
        if (character == CommaBelow[i] && find(Cedilla[i]) < 0x100)
            return char(find(Cedilla[i]));
    }
    const QString parts = character.decomposition();
    if (!parts.isEmpty() && find(parts[0].unicode()) < 0x100)
        return char(find(parts[0].unicode()));
    return '?';
}

} // namespace

const char16_t* UpperHalf(int codePage) {
    if (codePage == Utf8CodePage)
        return nullptr;
    for (size_t page = 0; page < CodePageCount; ++page) {
        if (CodePages[page].Number == codePage)
            return UpperHalves[page].data();
    }
    throw EConvertError(QString("Code page %1 is not known").arg(codePage));
}

QString DecodeText(QByteArrayView bytes, int codePage) {
    const char16_t* upperHalf = UpperHalf(codePage);
    if (!upperHalf)
        return QString::fromUtf8(bytes);
    QString text(bytes.size(), Qt::Uninitialized);
    std::transform(bytes.begin(), bytes.end(), text.begin(), [&](char byte) {
        const auto code = uchar(byte);
        return QChar(code < 0x80 ? char16_t(code) : upperHalf[code - 0x80]);
    });
    return text;
}

QByteArray EncodeText(QStringView text, int codePage) {
    const char16_t* upperHalf = UpperHalf(codePage);
    if (!upperHalf)
        return text.toUtf8();
    QByteArray bytes(text.size(), Qt::Uninitialized);
    std::transform(text.begin(), text.end(), bytes.begin(), [&](QChar character) {
        return character.unicode() < 0x80 ? char(character.unicode())
                                          : EncodeCharacter(character, upperHalf);
    });
    return bytes;
}

QString WithCedillas(QString text) {
    for (int i = 0; i < 4; ++i)
        text.replace(QChar(CommaBelow[i]), QChar(Cedilla[i]));
    return text;
}

QStringList RomanianForms(const QString& text) {
    QString withCommas = text;
    for (int i = 0; i < 4; ++i)
        withCommas.replace(QChar(Cedilla[i]), QChar(CommaBelow[i]));
    QStringList forms{text, withCommas, WithCedillas(text)};
    forms.removeDuplicates();
    return forms;
}
