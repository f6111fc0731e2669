#include "foundation/text/conversions.h"

#include "platform/base/clock_time.h"
#include "platform/base/errors.h"

#include <cmath>
#include <limits>
#include <optional>

namespace {

std::optional<qint64> WholeNumber(QStringView text) {
    text = text.trimmed();
    const bool isHexadecimal = text.startsWith('$');
    bool ok = false;
    const qint64 number =
        isHexadecimal ? text.mid(1).toLongLong(&ok, 16) : text.toLongLong(&ok, 10);
    return ok ? std::optional(number) : std::nullopt;
}

std::optional<int> Integer(const QString& text) {
    const std::optional<qint64> number = WholeNumber(text);
    return number && *number == int(*number) ? std::optional(int(*number)) : std::nullopt;
}

std::optional<double> Real(const QString& text) {
    bool ok = false;
    const double number = text.toDouble(&ok);
    return ok && std::isfinite(number) ? std::optional(number) : std::nullopt;
}

std::optional<double> TypedReal(const QString& text) {
    return Real(QString(text).replace(',', '.'));
}

[[noreturn]] void RaiseNoNumber(const QString& text) {
    throw EConvertError(QString("'%1' is not a valid number").arg(text));
}

} // namespace

bool EsteNumarIntreg(const QString& text) {
    return Integer(text).has_value();
}

int TextInIntegerDef(const QString& text, int defaultValue) {
    if (text.isEmpty())
        return defaultValue;
    const std::optional<int> number = Integer(text);
    if (!number)
        RaiseNoNumber(text);
    return *number;
}

qint64 TextInInt64(const QString& text) {
    const std::optional<qint64> number = WholeNumber(text);
    if (!number && !text.isEmpty())
        RaiseNoNumber(text);
    return number.value_or(0);
}

bool TextInBoolean(const QString& text, bool defaultValue) {
    const std::optional<int> number = Integer(text);
    return number ? *number > 0 : defaultValue;
}

QString BooleanInText(bool value) {
    return value ? "1" : "0";
}

bool EsteNumarReal(const QString& text) {
    return Real(text).has_value();
}

double TextCuPunctInReal(const QString& text) {
    return Real(text).value_or(0);
}

double TextCuPunctInRealDef(const QString& text, double defaultValue) {
    return Real(text).value_or(defaultValue);
}

double TextInRealNanInf(const QString& text) {
    constexpr double largest = std::numeric_limits<float>::max();
    if (text.compare(u"INF", Qt::CaseInsensitive) == 0)
        return largest;
    if (text.compare(u"-INF", Qt::CaseInsensitive) == 0)
        return -largest;
    return TextCuPunctInReal(text);
}

QString RealInTextCuPunct(double value) {
    if (std::isnan(value))
        return "NAN";
    if (std::isinf(value))
        return value > 0 ? "INF" : "-INF";
    const QString text = QString::number(value + 0.0, 'G', 15);
    const qsizetype exponent = text.indexOf('E');
    if (exponent < 0)
        return text;
    return text.left(exponent + 1) + QString::number(QStringView(text).mid(exponent + 1).toInt());
}

QString RealInTextCuSeparator(double value, QChar separator) {
    return RealInTextCuPunct(value).replace('.', separator);
}

double TextInRealCuSetari(const QString& text) {
    const std::optional<double> number = TypedReal(text);
    if (!number)
        RaiseNoNumber(text);
    return *number;
}

double TextInRealDef(const QString& text, double defaultValue) {
    return TypedReal(text).value_or(defaultValue);
}

// Day number 0, which stands for no date in files.
static const QDateTime& NoDate() {
    static const QDateTime noDate(QDate(1899, 12, 30), QTime(0, 0));
    return noDate;
}

QString DataOraInText(const QDateTime& value) {
    return (value.isValid() ? value : NoDate()).toString("yyyy.MM.dd HH:mm:ss:zzz");
}

QDateTime DataOraDinText(const QString& text) {
    const auto field = [&](int position, int length) {
        return QStringView(text)
            .mid(std::min<qsizetype>(position - 1, text.size()), length)
            .toInt();
    };
    const int year = field(1, 4);
    if (year == 0)
        return {};
    const QDate date(year, field(6, 2), field(9, 2));
    const QTime time(field(12, 2), field(15, 2), field(18, 2), field(21, 3));
    if (!date.isValid() || !time.isValid())
        throw EConvertError(QString("'%1' is not a valid date and time").arg(text));
    const QDateTime value = ClockTime(date, time);
    return value == NoDate() ? QDateTime() : value;
}
