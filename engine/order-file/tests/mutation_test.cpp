// A damaged order is refused, or it opens, is drawn and is saved. ORDER_FILE_ROUNDS raises the
// number of rounds, and ORDER_FILE_SEED is the first one's seed: a failure names the seed that
// repeats it.

#include "engine/drawing/pictures.h"
#include "engine/order-file/tests/order_file_fixture.h"
#include "samples/gallery/gallery.h"

#include <QElapsedTimer>
#include <QRegularExpression>

#include <random>

namespace {

// Run seeds the generator, has a damaged file made and tries to open it, and draws and saves what
// opens. The files come from the two Damaged overloads, one for XML text and one for bytes. All
// chance must come from FRandom, or a seed would no longer repeat its file.
class MutationTest : public OrderFileTest {
protected:
    void Run(const std::function<QByteArray()>& damagedFile) {
        const bool isLong = qEnvironmentVariableIsSet("ORDER_FILE_ROUNDS");
        const int rounds = isLong ? qEnvironmentVariableIntValue("ORDER_FILE_ROUNDS") : 60;
        const int first = qEnvironmentVariableIntValue("ORDER_FILE_SEED");
        int opened = 0;
        std::pair<qint64, int> slowest;
        for (int seed = first; seed < first + rounds; ++seed) {
            SCOPED_TRACE("seed " + std::to_string(seed));
            if (isLong) // for a crash, which leaves no trace
                std::cerr << "seed " << seed << '\r';
            FRandom.seed(unsigned(seed));
            const QByteArray file = damagedFile();
            QElapsedTimer timer;
            timer.start();
            // A refusal is a valid end of a round. Once a file has opened, any exception from
            // drawing or saving fails the test.
            if (Opens(file)) {
                ++opened;
                EXPECT_NO_THROW(DrawAndSave());
            }
            // Pairs compare by time first, and of two equal times the higher seed stays. The
            // making of the file isn't timed.
            slowest = std::max(slowest, {timer.elapsed(), seed});
        }
        std::cout << opened << " of " << rounds << " opened; the slowest took " << slowest.first
                  << " ms (seed " << slowest.second << ")\n";
        // Of 60 rounds at least 6 must open, or drawing and saving would hardly be tried.
        EXPECT_GE(opened, rounds / 10) << "the damage is too coarse to reach far";
    }

    // Gives 0 to limit - 1, and the limit must be above zero. The same seed gives the same numbers
    // with every standard library, which std::uniform_int_distribution doesn't promise.
    qsizetype Below(qsizetype limit) { return qsizetype(FRandom() % quint64(limit)); }
    template <class TList>
    auto AnyOf(const TList& list) {
        return list[Below(std::ssize(list))];
    }

    /// Mostly the numbers that hold a window together.
    QByteArray Damaged(QString xml) {
        static const QRegularExpression structure(
            R"re(\b(?:Length|Count|High|Nr\w+|\w*Nr(?:Ochi|Rama|Latura|Bucati)|_\d|F[XY]|[XY][12]|F?HBolta|F?DirBolta|)re"
            R"re(LatInt\w+|DreaptaImp_.|FWidth|FHeight|FPozitie|Are\w+|Supr..|CotaT|FMod\w+|FImpartire|FIndex\w+|)re"
            R"re(C_Total|C_Int|C_Buza|FLeft|FTop|FLungime|Ver_Orvanta|PozitieFerUsa)="([^"]*)")re");
        static const QRegularExpression any(R"re(="([^"]*)")re");
        static const QStringList values{
            "",   "0",   "1",    "2",     "3",      "5",          "-1",          "-2",    "0.001",
            "40", "700", "1000", "-1000", "100000", "2147483647", "-2147483648", "1E300", "INF"};
        for (qsizetype changes = 1 + Below(3); changes > 0; --changes) {
            // Three times in four the structural names are searched, else any attribute. The
            // search takes the next match after a random place; after the last match there is none
            // and the change is dropped, so a file can stay undamaged.
            const QRegularExpressionMatch place =
                (Below(4) ? structure : any).match(xml, Below(xml.size()));
            if (!place.hasMatch())
                continue;
            const qsizetype lineStart = xml.lastIndexOf('\n', place.capturedStart()) + 1;
            const qsizetype lineSize = xml.indexOf('\n', lineStart) - lineStart;
            // An element that is closed on its own line can go without upsetting the nesting. A
            // start tag with children gets a new value instead.
            if (Below(8) == 0 && xml.mid(lineStart, lineSize).trimmed().endsWith("/>"))
                xml.remove(lineStart, lineSize);
            else
                xml.replace(place.capturedStart(1), place.capturedLength(1), AnyOf(values));
        }
        // Packed only after the damage, so that the archive is whole and the damage reaches the
        // reader of the XML.
        return ArhiveazaStreamZip(xml.toUtf8(), "XML");
    }

    QByteArray Damaged(QByteArray bytes) {
        // The zero byte needs the constructor with a count, since a C string would end before it.
        static const QByteArrayList patches{QByteArray(1, 0),
                                            "\1",
                                            "\2",
                                            "\3",
                                            "\x40",
                                            "\x7F",
                                            "\xC0",
                                            "\xFF",
                                            "\xF0\x7F",
                                            "\xFF\xFF\xFF\xFF",
                                            "\xFF\xFF\xFF\x7F"};
        for (qsizetype changes = 1 + Below(3); changes > 0; --changes) {
            const QByteArray patch = AnyOf(patches);
            // Overwrites as many bytes as the patch has, so what follows keeps its place. Only a
            // patch that runs over the end makes the file longer.
            bytes.replace(Below(bytes.size()), patch.size(), patch);
        }
        return bytes;
    }

private:
    bool Opens(const QByteArray& file) {
        try {
            return Open(file, {.TipVerificare = tvcFaraMesajeFaraStergere}).Opened;
        } catch (const Exception&) {
            return false;
        }
    }

    void DrawAndSave() {
        for (TObjComanda* item : order->Obiecte())
            CreazaImagineFereastraBMP(*item, {.Size = {200, 200}});
        Salveaza(*order);
    }

    std::mt19937 FRandom;
};

} // namespace

TEST_F(MutationTest, OfTheXmlLayout) {
    QStringList documents{HandWrittenOrder()};
    for (const char* name : {"double-sash", "arched", "glazing-bars", "extensions"}) {
        // A new order for each name, so that each document holds a single item.
        order = NewOrder(engine);
        AddGalleryItem(*order, name);
        documents += QString::fromUtf8(DezarhiveazaStreamZip(Salveaza(*order)));
    }
    Run([&] { return Damaged(AnyOf(documents)); });
}

TEST_F(MutationTest, OfTheBinaryLayouts) {
    engine.ChangeRows("SeriiProfile.cds", "Cod = 'B70'", {{"DenumireVeche", "Old 70"}});
    const QByteArrayList tags{"Orvanta 2.0", "Orvanta 2.7", "OV   4.0.00", "OV   4.1.02"};
    const TBinaryTables tables = FilledTables();
    Run([&] {
        // Drawn in a statement of its own: as arguments of one call, the two draws could happen in
        // either order, and a seed would depend on the compiler.
        const QByteArray tag = AnyOf(tags);
        return Damaged(BinaryOrder(tag, Below(2) == 0, tables));
    });
}
