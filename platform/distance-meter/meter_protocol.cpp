#include "platform/distance-meter/meter_protocol.h"

#include <QtEndian>

#include <cmath>
#include <limits>

namespace {

TMasuratoare ParseBinaryAnswer(const QByteArray& answer) {
    if (answer.size() != 36 || quint8(answer.back()) != CRC8(answer.chopped(1)))
        return {};
    TMasuratoare distances;
    for (const int offset : {14, 18}) {
        const double metres = qFromLittleEndian<float>(answer.constData() + offset);
        const double millimetres = std::nearbyint(metres * 1000);
        if (millimetres == 0 || !(std::abs(millimetres) <= std::numeric_limits<int>::max()))
            return {};
        distances.append(int(millimetres));
    }
    return distances;
}

TMasuratoare ParseTextAnswer(const QByteArray& answer) {
    TMasuratoare distances;
    for (const QByteArray& word : answer.split(' ')) {
        if (const int millimetres = word.trimmed().toInt(); millimetres > 0)
            distances.append(millimetres);
    }
    return distances.size() == 2 ? distances : TMasuratoare();
}

} // namespace

TMeterProtocol MeterProtocolOf(const QString& deviceName) {
    if (deviceName.startsWith("BOSCH", Qt::CaseInsensitive)) {
        const QByteArray request = QByteArray::fromHex("C050022002");
        return {request + char(CRC8(request)), ParseBinaryAnswer};
    }
    if (deviceName.startsWith("DISTO", Qt::CaseInsensitive))
        return {{}, ParseTextAnswer};
    return {{}, [](const QByteArray&) { return TMasuratoare(); }};
}

quint8 CRC8(const QByteArray& bytes) {
    quint8 crc = 0xAA;
    for (const char byte : bytes) {
        crc ^= quint8(byte);
        for (int bit = 0; bit < 8; ++bit)
            crc = quint8(crc << 1) ^ (crc & 0x80 ? 0xA6 : 0);
    }
    return crc;
}
