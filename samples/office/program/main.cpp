// sample_office FOLDER SERVICE: gives the sample plant a dozen orders of the design engine, plays
// the ERP, and runs the export service between the two. `./run export-service` calls it.

#include "platform/base/files.h"
#include "samples/erp/stand_in_erp.h"
#include "samples/office/design_office.h"
#include "samples/tables/codes.h"
#include "samples/tables/plant_server.h"

#include <QDir>
#include <QGuiApplication>
#include <QProcess>
#include <QRegularExpression>
#include <QTextStream>
#include <QUuid>

namespace {

void Tell(const QString& text) {
    // Qt::endl also flushes, so these lines come before the output of the service started later.
    QTextStream(stdout) << text << Qt::endl;
}

/// Tells what a document is, and keeps it.
int TakeDocument(const QByteArray& document, const QString& folder) {
    // Gathers the texts of all elements of that name. The pattern wants a tag without attributes
    // and stops at the next "<", so "<tagId>04A1</tagId>" gives "04A1".
    const auto all = [&](const QString& element) {
        QStringList texts;
        for (const auto& match :
             QRegularExpression('<' + element + ">([^<]*)").globalMatch(QString(document)))
            texts.append(match.captured(1));
        return texts;
    };
    // The milliseconds keep apart documents that arrive within the same second.
    const QString file =
        folder + QDateTime::currentDateTime().toString("/yyyy-MM-dd HH.mm.ss.zzz") + ".xml";
    ReplaceFile(file, document);
    // A document with "<tags" brings window codes; anything else is told as an order. value(0)
    // gives an empty text when there is no first name.
    Tell((document.contains("<tags") ? "ERP: window codes " + all("tagId").join(", ")
                                     : QString("ERP: the order of %1, %2 lines")
                                           .arg(all("firstname").value(0))
                                           .arg(all("documentLineId").size())) +
         "\n     " + file);
    // The HTTP status with which the ERP accepts the document.
    return 200;
}

std::vector<TLaunchedOrder> LaunchSampleOrders(TDesignOffice& office, const QString& papers) {
    std::vector<TLaunchedOrder> orders = office.LaunchedBefore();
    const std::vector<TEnquiry> enquiries = SampleEnquiries();
    // Papers are cleared only when the database holds no launched order; otherwise they belong to
    // the orders kept.
    if (orders.empty())
        QDir(papers).removeRecursively(); // those of an earlier plant
    // Goes on where an earlier run stopped: with 3 orders launched, the next is enquiries[3].
    for (size_t i = orders.size(); i < enquiries.size(); ++i) {
        Tell("Designing the order of " + enquiries[i].Client);
        orders.push_back(office.Launch(enquiries[i], papers));
        // Queues one code with the first order, so the service has something to send before anyone
        // scans.
        if (i == 0)
            office.QueueWindowCode(orders[0], orders[0].Windows.at(0).CodUnicElement,
                                   "04A1B2C3D4E5F6");
    }
    return orders;
}

QString WhatToScan(const std::vector<TLaunchedOrder>& orders) {
    TDbConnection connection;
    connection.SetSettings(sample::PlantDatabase());
    connection.Open();
    QString text =
        "Start a workstation (./run in a second terminal), choose Sudare, and log in with " +
        FindSampleCodes(connection, sample::DesignDatabase).Badge +
        ".\nRead one of these windows, then WNDCODEREAD, any code of your own, and WNDCODEOK:\n";
    // front() needs a window in each order; LaunchedBefore leaves out those without.
    for (const TLaunchedOrder& order : orders)
        text += "  " + order.Windows.front().Barcode + "   " + order.Windows.front().Name + '\n';
    // The five seconds are the period that RunOffice passes to the service.
    return text + "Within five seconds the ERP gets its order, and then the code.\n";
}

int RunOffice(const QString& folder, const QString& service) {
    // A new key for each run, given both to the ERP and to the service's settings, so the two
    // match.
    const QString apiKey = QUuid::createUuid().toString(QUuid::Id128);
    // Declared outside the block below, so the ERP is still there while the service runs.
    const TStandInErp erp(apiKey, [&](const QByteArray& document) {
        return TakeDocument(document, folder + "/ERP");
    });
    {
        // The block ends the office, engine included, before the service starts on the same
        // folder.
        TDesignOffice office(folder, sample::PlantDatabase());
        const auto orders = LaunchSampleOrders(office, folder + "/Orders");
        office.SetUpExportService(erp.URL(), apiKey);
        Tell("\nThe orders' files, drawings, cut lists and reports are in " + folder + "/Orders\n" +
             "The service logs into " + folder + "\n\n" + WhatToScan(orders));
    }
    // Waits until the service ends and passes its exit code on.
    return QProcess::execute(service, {folder, "--period", "5"});
}

} // namespace

int main(int argc, char** argv) {
    // Has to be set before the application is constructed; it lets drawings and reports be painted
    // without a display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    try {
        // The program's own name counts as the first of the three.
        if (arguments.size() != 3)
            throw Exception("Usage: sample_office FOLDER SERVICE");
        return RunOffice(arguments[1], arguments[2]);
    } catch (const Exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
