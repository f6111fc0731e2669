// Opens and saves calculated orders of the gallery's windows, beside bare work on the same file:
// unzipping and parsing it, and writing it with Qt's XML writer and zlib, which stay as they are
// when our own writer becomes quicker. Opening should cost at most three times as much, and saving
// twice.
//
//     open_and_save [WINDOWS…]

#include "engine/calc/consumption/consumption.h"
#include "engine/order-file/order_file.h"
#include "engine/root/engine.h"
#include "engine/testing/test_engine.h"
#include "foundation/files/zip.h"
#include "foundation/messages/string_tree.h"
#include "foundation/xml/xml_document.h"
#include "samples/gallery/gallery.h"

#include <QCoreApplication>
#include <QXmlStreamReader>

#include <cstdio>
#include <ctime>

namespace {

/// The least of some runs, in milliseconds of the processor's time: others share the machine.
double Time(int runs, const std::function<void()>& work) {
    double least = std::numeric_limits<double>::max();
    for (int run = 0; run < runs; ++run) {
        const std::clock_t start = std::clock();
        work();
        least = std::min(least, double(std::clock() - start) * 1000 / CLOCKS_PER_SEC);
    }
    return least;
}

/// The elements of a document, each with its attributes; its end has no name.
using TElements = std::vector<std::pair<QString, QXmlStreamAttributes>>;

TElements ElementsOf(const QByteArray& xml) {
    TElements elements;
    QXmlStreamReader reader(xml);
    while (!reader.atEnd()) {
        const QXmlStreamReader::TokenType token = reader.readNext();
        if (token == QXmlStreamReader::StartElement)
            elements.emplace_back(reader.name().toString(), reader.attributes());
        else if (token == QXmlStreamReader::EndElement)
            elements.emplace_back();
    }
    if (reader.hasError())
        throw Exception(reader.errorString());
    return elements;
}

void WriteAndZip(const TElements& elements) {
    QByteArray xml;
    QXmlStreamWriter writer(&xml);
    writer.setAutoFormatting(true);
    writer.writeStartDocument();
    for (const auto& [name, attributes] : elements) {
        if (name.isNull()) {
            writer.writeEndElement();
        } else {
            writer.writeStartElement(name);
            writer.writeAttributes(attributes);
        }
    }
    writer.writeEndDocument();
    qCompress(xml, 6);
}

void Measure(TOVEngine& engine, int windows) {
    const std::unique_ptr<TComandaCFU> order = NewOrder(engine);
    QStringList names = GalleryNames();
    names.removeOne("panel");
    for (int i = 0; i < windows; ++i)
        AddGalleryItem(*order, names[i % names.size()]);
    TStringTree errors, warnings;
    TConsum(errors, warnings, {}, engine).CalculatieConsum(*order);

    const int runs = windows > 100 ? 1 : 5;
    QByteArray file;
    const double saving = Time(runs, [&] { file = Salveaza(*order); });
    const double opening = Time(runs, [&] {
        TComandaCFU opened(engine);
        if (const TOpenResult result = Deschide(opened, file); !result)
            throw Exception(result.MesajEroare);
    });
    const double parsing =
        Time(runs, [&] { TOVXMLDocument().LoadFromStream(DezarhiveazaStreamZip(file)); });
    const TElements elements = ElementsOf(DezarhiveazaStreamZip(file));
    const double writing = Time(runs, [&] { WriteAndZip(elements); });

    std::printf("%3d windows, %5lld kB: opening %7.1f ms (%.2f of bare), saving %7.1f ms (%.2f)\n",
                windows, file.size() / 1000, opening, opening / parsing, saving, saving / writing);
}

} // namespace

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList sizes = QCoreApplication::arguments().mid(1);
    TTestEngineGround ground;
    TOVEngine engine(ground.Translation, {.Cai = ground.Installation.Cai()});
    for (const QString& windows : sizes.isEmpty() ? QStringList{"10", "100", "999"} : sizes)
        Measure(engine, windows.toInt());
}
