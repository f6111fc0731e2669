#include "foundation/text/conversions.h"

#include <cmath>
#include <numeric>

namespace {

constexpr double mmPerInch = 25.4;

double Fraction(const QString& text) {
    const double numerator = TextInRealDef(text.section('/', 0, 0), 0);
    const double denominator = TextInRealDef(text.section('/', 1), 0);
    return denominator == 0 ? 0 : numerator / denominator;
}

QString FractionText(int sixteenths, bool withFractionCharacters) {
    static const QString eighths = QString::fromUtf8(" ⅛¼⅜½⅝¾⅞");
    if (withFractionCharacters && sixteenths % 2 == 0)
        return eighths[sixteenths / 2];
    const int divisor = std::gcd(sixteenths, 16);
    return QString("%1/%2").arg(sixteenths / divisor).arg(16 / divisor);
}

} // namespace

double InchTextInMm(const QString& text) {
    const QString trimmed = text.trimmed();
    if (trimmed.startsWith('-'))
        return -InchTextInMm(trimmed.mid(1));
    const QString whole = trimmed.section(' ', 0, 0);
    const QString fraction = trimmed.section(' ', 1).trimmed();
    const double inches = whole.contains('/') ? Fraction(whole) : TextInRealDef(whole, 0);
    return (inches + Fraction(fraction)) * mmPerInch;
}

QString MmInInchText(double mm, bool withFractionCharacters) {
    const qint64 sixteenths = std::llrint(mm / mmPerInch * 16);
    if (sixteenths < 0)
        return "-" + MmInInchText(-mm, withFractionCharacters);
    const qint64 whole = sixteenths / 16;
    const int rest = int(sixteenths % 16);
    if (rest == 0)
        return QString::number(whole);
    const QString fraction = FractionText(rest, withFractionCharacters);
    if (whole == 0)
        return fraction;
    return QString::number(whole) + (fraction.contains('/') ? " " : "") + fraction;
}
