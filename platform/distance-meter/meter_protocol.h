#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

/// Two distances in millimetres, or none.
using TMasuratoare = QList<int>;

/// How a family of distance meters is asked, and how it answers.
struct TMeterProtocol {
    QByteArray Request; ///< empty for a meter that speaks by itself
    TMasuratoare (*Parse)(const QByteArray& answer);
};

/// By the start of the device's name: "BOSCH" or "DISTO". Any other meter is never understood.
TMeterProtocol MeterProtocolOf(const QString& deviceName);

quint8 CRC8(const QByteArray& bytes);
