#include "engine/order-file/binary/stream.h"

#include "platform/data/rows/field_value.h"

#include <QtEndian>

namespace {

QStringList LinesOf(const QString& text) {
    TStringList lines;
    lines.SetText(text);
    return lines.Lines();
}

} // namespace

TOrderStream::TOrderStream(TOrderReading& reading, const QByteArray& bytes)
    : Reading(reading), FRest(bytes) {
    const std::optional<TFileVersion> version =
        bytes.size() > VersionTagSize ? VersionOfTag(QString::fromLatin1(Take(VersionTagSize)))
                                      : std::nullopt;
    if (!version || *version >= TFileVersion::V5_0_00)
        reading.RefuseAsUnknown();
    FVersion = *version;
}

QByteArrayView TOrderStream::Take(qsizetype size) {
    if (size > FRest.size())
        throw EFormatError("The order file is cut short");
    const QByteArrayView taken = FRest.first(size);
    FRest = FRest.sliced(size);
    return taken;
}

int TOrderStream::Int32() {
    return qFromLittleEndian<qint32>(Take(4).data());
}

int TOrderStream::Natural(int most, const char* what) {
    return Reading.Within(Int32(), 0, most, what);
}

double TOrderStream::Double() {
    const double value = qFromLittleEndian<double>(Take(8).data());
    constexpr double beyondAnyPrice = 1e12;
    return std::isnan(value) ? 0 : std::clamp(value, -beyondAnyPrice, beyondAnyPrice);
}

QDateTime TOrderStream::DateTime() {
    constexpr double year10000 = 2'958'466;
    const double days = Double();
    return days > 0 && days < year10000 ? DayNumberToDateTime(days) : QDateTime();
}

quint8 TOrderStream::Byte() {
    return quint8(Take(1)[0]);
}

QByteArray TOrderStream::Block() {
    const int size = Count();
    return Take(size).toByteArray();
}

QStringList TOrderStream::Lines() {
    return LinesOf(String());
}

QStringList TOrderStream::TrimmedLines() {
    return LinesOf(String().trimmed());
}

int TOrderStream::CheckedCount(int count, int most) const {
    return Reading.Within(count, 0, int(std::min<qsizetype>(most, FRest.size())), "length");
}

int TOrderStream::Count(int most) {
    return CheckedCount(Int32(), most);
}

int TOrderStream::CountFromHighest(int most) {
    return CheckedCount(std::min(Int32(), HighestNumber) + 1, most);
}

std::vector<double> TOrderStream::Doubles() {
    std::vector<double> values(size_t(CountFromHighest()), 0);
    for (double& value : values)
        value = Double();
    return values;
}

void TOrderStream::SkipStrings(int count) {
    for (int i = 0; i < count; ++i)
        Block();
}
