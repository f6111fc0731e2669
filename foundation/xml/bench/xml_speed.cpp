// How long a large order file takes to write and read, against Qt's reader, which builds no tree.

#include "foundation/xml/xml_document.h"

#include <QElapsedTimer>
#include <QXmlStreamReader>

#include <cstdio>
#include <functional>

namespace {

double MilliSeconds(const std::function<void()>& work) {
    QElapsedTimer timer;
    timer.start();
    work();
    return double(timer.nsecsElapsed()) / 1e6;
}

/// Tables as hexadecimal text, and many small elements full of numbers, as orders have them.
void FillOrder(TOVXMLNode& order) {
    order.SetAttribute("FConsum.CDSData", QString("00AF").repeated(4'000'000));
    for (int window = 0; window < 500; ++window) {
        TOVXMLNode* node = order.AddChild("FFerestreUsi_" + QString::number(window));
        for (int profile = 0; profile < 100; ++profile) {
            TOVXMLNode* record = node->AddChild("FProfil");
            for (int field = 0; field < 30; ++field)
                record->SetAttribute("C_Total" + QString::number(field),
                                     QString::number(window * 0.25));
        }
    }
}

} // namespace

int main() {
    TOVXMLDocument order;
    FillOrder(*order.AddChild("Base"));
    QByteArray text;
    const double writing = MilliSeconds([&] { text = order.SaveToStream(true); });

    const double reference = MilliSeconds([&] {
        QXmlStreamReader reader(text);
        while (!reader.atEnd())
            reader.readNext();
    });
    TOVXMLDocument copy;
    const double reading = MilliSeconds([&] { copy.LoadFromStream(text); });

    std::printf("%.0f MB, Qt's reader %.0f ms\n", double(text.size()) / 1e6, reference);
    std::printf("reading  %.0f ms, %.2f of it\n", reading, reading / reference);
    std::printf("writing  %.0f ms, %.2f of it\n", writing, writing / reference);
}
