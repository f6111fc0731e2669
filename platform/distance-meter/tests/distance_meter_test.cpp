#include "platform/distance-meter/distance_meter.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"

#include <QThread>
#include <QtEndian>

#include <cmath>
#include <gmock/gmock.h>

namespace {

QByteArray BinaryAnswer(float first, float second, int size = 36) {
    QByteArray answer(size - 1, '\1');
    qToLittleEndian(first, answer.data() + 14);
    qToLittleEndian(second, answer.data() + 18);
    return answer + char(CRC8(answer));
}

TEST(MeterProtocol, UnderstandsOnlyWholeMeasurements) {
    EXPECT_EQ(CRC8("abc"), 0xEE);
    EXPECT_EQ(MeterProtocolOf("bosch 50").Request.toHex(), "c0500220020c");
    const struct {
        const char* Device;
        QByteArray Answer;
        TMasuratoare Distances;
    } cases[] = {
        {"bosch 50", BinaryAnswer(1.234f, 0.0625f), {1234, 62}},
        {"BOSCH", BinaryAnswer(1, 2, 35), {}},
        {"BOSCH", BinaryAnswer(1, 2, 37), {}},
        {"BOSCH", BinaryAnswer(1, 2).replace(0, 1, "x"), {}},
        {"BOSCH", BinaryAnswer(1, 0), {}},
        {"BOSCH", BinaryAnswer(NAN, 1), {}},
        {"BOSCH", BinaryAnswer(1, 1e30f), {}},
        {"Disto 2", "mm 1234  -3 567\r\n", {1234, 567}},
        {"DISTO", "1234", {}},
        {"DISTO", "1 2 3", {}},
        {"Other", "1234 567", {}},
    };
    for (const auto& test : cases)
        EXPECT_EQ(MeterProtocolOf(test.Device).Parse(test.Answer), test.Distances)
            << test.Answer.toHex().constData();
}

/// A meter and the radio. Each request gets the next answer: an empty one is silence, and "break"
/// an error of the socket.
struct TFakeMeter {
    QByteArrayList Answers;
    std::atomic<bool> IsOn = true;
    std::atomic<int> Looks = 0; ///< at the radio
    std::atomic<int> Connections = 0;
};

class TFakeSocket : public QIODevice {
public:
    explicit TFakeSocket(TFakeMeter& meter) : FMeter(meter) { open(ReadWrite | Unbuffered); }
    bool isSequential() const override { return true; }
    qint64 bytesAvailable() const override { return FAnswer.size(); }

protected:
    qint64 writeData(const char*, qint64 size) override {
        FAnswer = FMeter.Answers.isEmpty() ? QByteArray() : FMeter.Answers.takeFirst();
        if (FAnswer == "break")
            close();
        return size;
    }
    qint64 readData(char* data, qint64 maxSize) override {
        const qint64 size = std::min<qint64>(maxSize, FAnswer.size());
        std::copy_n(FAnswer.constData(), size, data);
        FAnswer.remove(0, size);
        return size;
    }

private:
    TFakeMeter& FMeter;
    QByteArray FAnswer;
};

class TFakeBluetooth : public IBluetooth {
public:
    explicit TFakeBluetooth(TFakeMeter& meter) : FMeter(meter) {}
    bool IsOn() const override {
        const bool isOn = FMeter.IsOn;
        ++FMeter.Looks;
        return isOn;
    }
    QString FindPaired(const QString&, const TGiveUp&) override { return "00:11"; }
    std::unique_ptr<QIODevice> Connect(const QString&, const TGiveUp&) override {
        ++FMeter.Connections;
        return std::make_unique<TFakeSocket>(FMeter);
    }

private:
    TFakeMeter& FMeter;
};

TEST(DistanceMeter, TriesUntilItHasAMeasurementAndReconnectsOnlyAfterAnError) {
    TFakeMeter meter{.Answers = {"", "noise", "break", BinaryAnswer(1.5f, 2)}};
    TTelemetruLaser reader("BOSCH", std::make_unique<TFakeBluetooth>(meter));
    QList<TMasuratoare> received;
    reader.OnReceive = [&, here = QThread::currentThread()](const TMasuratoare& distances) {
        EXPECT_EQ(QThread::currentThread(), here);
        received.append(distances);
    };
    reader.StartReading();
    ASSERT_TRUE(Eventually([&] { return !received.isEmpty() && !reader.Reading(); }));
    EXPECT_EQ(received, QList<TMasuratoare>({{1500, 2000}}));
    EXPECT_EQ(meter.Connections, 2);
    EXPECT_TRUE(reader.BluetoothDeviceAvailable());
}

TEST(DistanceMeter, ARequestWithoutRadioIsDropped) {
    TFakeMeter meter{.Answers = {}, .IsOn = false};
    {
        TTelemetruLaser reader("BOSCH", std::make_unique<TFakeBluetooth>(meter));
        reader.StartReading();
        ASSERT_TRUE(Eventually([&] { return meter.Looks > 0; }));
    }
    EXPECT_EQ(meter.Connections, 0);
}

TEST(DistanceMeter, EndsInTheMiddleOfAReading) {
    TFakeMeter meter;
    TTelemetruLaser reader("DISTO", std::make_unique<TFakeBluetooth>(meter));
    reader.StartReading();
    ASSERT_TRUE(Eventually([&] { return meter.Connections == 1; }));
    EXPECT_TRUE(reader.Reading());
}

} // namespace
