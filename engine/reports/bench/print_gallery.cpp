// Prints the gallery's windows with every report of the sample catalogue, and tells how long each
// takes once the order is calculated.
//
//     print_gallery FOLDER [ITEMS [LANGUAGE]]

#include "engine/core/seams/calculation.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/window.h"
#include "engine/reports/listing.h"
#include "engine/root/engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "samples/gallery/gallery.h"

#include <QDir>
#include <QElapsedTimer>
#include <QGuiApplication>

#include <cstdio>

namespace {

// Needs at least one item, since accessories are hung on position 1 further down; main sees to
// that. Names repeat once the gallery is used up: if it had 5 names, item 7 would take names[2].
std::unique_ptr<TComandaCFU> SampleOffer(TOVEngineBase& engine, int items) {
    std::unique_ptr<TComandaCFU> offer = NewOrder(engine);
    const QStringList names = GalleryNames();
    for (int item = 0; item < items; ++item)
        AddGalleryItem(*offer, names[item % names.size()]);
    offer->SetTipMontaj("New building");
    AddAccessory(offer->ObiectDupaPozitie(1)->Accesorii(), "Insect screen", 1, {900, 1100});
    AddAccessory(offer->ObiectDupaPozitie(1)->Accesorii(), "Outer sill 180", 1, {1000, 0});
    AddAccessory(*offer->FAccesorii, "Trickle vent", 4).ProcentRabat = 10;
    int code = 1;
    // A window takes the present code, and the next one starts behind as many codes as this one
    // has pieces. Quantities of 2, 1 and 3 give the codes 1, 3 and 4.
    for (TFereastraUsa* window : offer->ToateFerestrele())
        window->SetCodUnicElement(std::exchange(code, code + window->NrBucatiTotal()));

    // The listing treats an order marked tlNu as one opened from a file, and this value keeps the
    // sample out of those checks.
    offer->FTipListaLaDeschidere = tlOferte;
    offer->FFisierComanda = "Popescu house.cfu";
    offer->FIDUnicClient = "Popescu";
    offer->FDateClient.Nume1 = "Ana Popescu";
    offer->FDateClient.Strada = "7 Teilor Street";
    offer->FDateClient.Oras = "Sibiu";
    offer->FDateOferta.CodUnicOferta = 1234;
    // The date follows the clock, so PDFs printed on different days needn't be identical.
    offer->FDateOferta.DataLivrare = QDateTime::currentDateTime().addDays(21);
    offer->FVanzator_Nume = "Dan Marin";
    offer->FIntroducere =
        R"({\rtf1\fs18 Thank you for your enquiry. We are {\b glad} to offer you:})";
    offer->FIncheiere = R"({\rtf1\fs18 This offer holds for thirty days.})";
    offer->SetDiscount(5);
    return offer;
}

void PrintAll(const QDir& folder, int items, const QString& language) {
    // These locals build on one another: the engine needs the translation and the installation's
    // path, and the database and the offer need the engine. They are destroyed in reverse, so
    // their order must stay.
    const TSampleInstallation installation;
    TOVTrsEngineV2 translation(LANGUAGE_TABLES, language);
    TOVEngine engine(translation, {.Cai = installation.Cai()});
    const TTestDesignDatabase db(engine);
    const std::unique_ptr<TComandaCFU> offer = SampleOffer(engine, items);
    QElapsedTimer clock;
    clock.start();
    // Timed by itself ahead of the reports, because each of them is also given as a multiple of
    // this time.
    engine.Calculation().CalculeazaConsumDacaEsteNecesar(*offer, false, false);
    const double calculation = double(clock.nsecsElapsed()) / 1e6;
    std::printf("%-20s %7.0f ms for %d items\n", "Calculation", calculation, items);

    TListare& listing = engine.StartListing();
    TStringList reports, translated;
    // The untranslated names pick the reports below; the translated ones are filled only because
    // the call hands out both.
    listing.CompleteazaListaRapoarteVizibile(reports, translated);
    for (const QString& report : reports) {
        QByteArray pdf;
        // The clock starts anew for each report, and the PDF goes into memory, so writing the file
        // below isn't counted. With a calculation of 150 ms, a report of 300 ms shows as 2.00
        // times that.
        clock.restart();
        listing.SaveDocToStream(*offer, report, {.OutStream = &pdf});
        const double printing = double(clock.nsecsElapsed()) / 1e6;
        std::printf("%-20s %7.0f ms, %.2f times that\n", qPrintable(report), printing,
                    printing / calculation);
        ReplaceFile(folder.filePath(report + ".pdf"), pdf);
    }
}

} // namespace

int main(int argc, char** argv) {
    // Qt chooses its platform plugin while the application object is built, so this must come
    // before it. The offscreen plugin needs no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    if (argc < 2) {
        std::fputs("Usage: print_gallery FOLDER [ITEMS [LANGUAGE]]\n", stderr);
        return 2;
    }
    try {
        // atoi yields 0 for text that is no number, and max raises that and negative counts to 1.
        // Without the argument, each gallery window is taken once.
        PrintAll(QDir(argv[1]),
                 argc > 2 ? std::max(std::atoi(argv[2]), 1) : int(GalleryNames().size()),
                 argc > 3 ? argv[3] : "English");
    } catch (const Exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
