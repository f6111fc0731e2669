// Makes the sample plant on the private server that TEST_POSTGRES tells (tools/servers), and says
// what there is to scan. `./run` calls it.

#include "foundation/translation/messages.h"
#include "platform/settings/settings.h"
#include "samples/plant/workstations.h"
#include "samples/program/barcode_page.h"
#include "samples/program/browser_workstation.h"
#include "samples/program/hand_held.h"
#include "samples/program/summaries.h"
#include "samples/tables/codes.h"
#include "samples/tables/make_plant.h"
#include "samples/tables/plant_server.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/settings.h"

#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QTcpServer>
#include <QTextStream>
#include <QThread>

namespace {

using sample::DesignDatabase;
using sample::PlantDatabase;

/// In the database: which generator made it.
const TTrackingSetting MadeBy = {"SamplePlant", "Fingerprint"};

// endl flushes, so a line shows before the long work that follows it.
void Print(const QString& text) {
    QTextStream(stdout) << text << Qt::endl;
}

// Asks the server first whether the database exists, as opening a missing one fails. Then the
// settings table has to be there before the fingerprint can be read from it. A half-made database
// counts as out of date, since Make writes the fingerprint last.
bool IsUpToDate(TDbConnection& server, const QString& fingerprint) {
    if (!server.QueryValue("SELECT 1 FROM pg_database WHERE datname = :1", {DesignDatabase})
             .isValid())
        return false;
    TDbConnection plant;
    plant.SetSettings(PlantDatabase());
    plant.Open();
    const TOVTarkonTableNames names(plant.Dialect(), DesignDatabase);
    return plant.TableExists("SetariOVTarkon", TrackingDatabase(plant.Dialect(), DesignDatabase)) &&
           MadeBy.Read(plant, names) == fingerprint;
}

// Drops the old database with its contents and fills a new one. The server connection must be in
// another database, because PostgreSQL doesn't drop the one that the connection itself is in.
void Make(TDbConnection& server, const sample::TPlantOptions& options, const QString& fingerprint) {
    Print(QString("Making a sample plant: %1 working days of %2 windows")
              .arg(options.WorkingDays)
              .arg(options.WindowsPerDay));
    QElapsedTimer timer;
    timer.start();
    // FORCE ends the connections of programs that still use the database; without it they would
    // make the drop fail.
    server.Execute(QString("DROP DATABASE IF EXISTS %1 WITH (FORCE)").arg(DesignDatabase));
    server.Execute(QString("CREATE DATABASE %1").arg(DesignDatabase));
    // Half of what the machine runs at once, but from 1 to 4: 16 give 4, 6 give 3, and 1 gives 1
    // rather than 0.
    const int threads = std::clamp(QThread::idealThreadCount() / 2, 1, 4);
    sample::MakePlantDatabase(PlantDatabase(), sample::TPlant(options), threads);
    TDbConnection plant;
    plant.SetSettings(PlantDatabase());
    plant.Open();
    // Comes after the filling, so an interrupted run leaves no fingerprint and the next one starts
    // afresh.
    MadeBy.Write(plant, TOVTarkonTableNames(plant.Dialect(), DesignDatabase), fingerprint);
    Print(QString("Made in %1 s").arg(timer.elapsed() / 1000.0, 0, 'f', 1));
}

/// The programs find the database by these, wherever the server's port is this time.
void WriteSettings() {
    const TServerAddress address = AddressOf(PlantDatabase());
    // Both scopes get the address; SetUpSound, for one, connects by the user's.
    for (const TSettingsScope scope : {TSettingsScope::User, TSettingsScope::Machine})
        WriteServerAddress(scope, address, ReadServerAddress(scope));
}

/// The usual port, unless another program has it.
int FreePort(int usual) {
    // Without arguments listen lets the system choose a port. The socket closes on return, so the
    // port was free at that moment but isn't held. If neither call succeeds, the usual number
    // comes back.
    QTcpServer server;
    if (server.listen(QHostAddress::Any, quint16(usual)) || server.listen())
        return server.serverPort();
    return usual;
}

/// How the servers and the workstation are set up at first; what people change stays.
void WriteFirstSettings() {
    TServerSettings server;
    // Numbers as in TPostNumber, one to a line. They are written out, so they have to follow a
    // change of that enum.
    server.PosturiFinalWebServer.SetText("5\r\n7\r\n8\r\n10\r\n11");
    server.PosturiFinalAccWebServer.SetText("9\r\n10");
    server.ClientSrv_MaxSessions = 250; // tools/servers allows 300 connections
    server.ClientSrv_Port = FreePort(server.ClientSrv_Port);
    server.PortPockletSrv = FreePort(server.PortPockletSrv);
    server.NumarPostPockletSrv = sample::PostDepozit;
    server.NumarPostRefuzLivrarePockletSrv = sample::PostControl;
    WriteServerSettings(server, ReadServerSettings());

    // Changes stay in memory until UpdateFile at the end writes them.
    TMemIniFile user = UserSettings();
    const QString section = R"(\Software\Norvend\Tallox 5.0)";
    user.WriteInteger(section, "NrPost", sample::PostFeronerie);
    user.WriteString(section, "Statie", sample::Posts()[sample::PostFeronerie - 1].Statie);
    user.WriteString(section, "Locatie", "");
    user.WriteInteger(section, "edtBufferFerIntrePosturi_NrPost", sample::PostSudare);
    // The same path as the one SetUpSound writes the chime to.
    user.WriteString(section, "edtFisierSunetOK", UserSettingsFolder() + "Tallox/files/citit.wav");
    user.WriteString(section, "MemoPosturiFinal", server.PosturiFinalWebServer.Text());
    user.WriteString(section, "MemoPosturiFinalAcc", server.PosturiFinalAccWebServer.Text());

    const QString monitor = R"(\Software\Norvend\Korbel 7)";
    // The monitor gets the same two lists as the server.
    user.WriteString(monitor, "MemoPosturiFinal", server.PosturiFinalWebServer.Text());
    user.WriteString(monitor, "MemoPosturiFinalAcc", server.PosturiFinalAccWebServer.Text());
    user.WriteString(monitor, "MemoPosturiFinalTerm", QString::number(sample::PostTermopane));
    for (const char* list : {"cbxAccVizibil", "cbxTermVizibil", "cbxRameVizibil"})
        user.WriteBool(monitor, list, true);
    user.UpdateFile();
}

// Opens the plant's database, so that must have been made by then.
TSampleCodes FindCodes() {
    TDbConnection connection;
    connection.SetSettings(PlantDatabase());
    connection.Open();
    return FindSampleCodes(connection, DesignDatabase);
}

// The badges have to stay the first group, since Run shows just that one unless asked for all.
TCodeGroups CodesToScan(const TSampleCodes& codes) {
    TCodeGroups groups = {
        {"Badges",
         {{"Worker", codes.Badge},
          {"Second worker", codes.SecondBadge},
          {"Inspector", codes.InspectorBadge},
          {"Administrator", codes.AdminBadge}}},
        {"Windows",
         {{"Not started", codes.WindowNotStarted},
          {"In work", codes.WindowInWork},
          {"In the store", codes.WindowFinished},
          {"Delivered", codes.WindowDelivered},
          {"With a defect", codes.WindowDefect},
          {"Of last year", codes.WindowOfLastYear}}},
        {"Other pieces",
         {{"Sash", codes.Sash},
          {"Single profile", codes.SingleProfile},
          {"Glass unit", codes.Glass},
          {"Accessory", codes.Accessory}}},
        {"For hand-helds",
         {{"Location", codes.Location},
          {"Package", codes.Package},
          {"Optimisation", codes.Optimisation},
          {"Remnant", codes.Offcut},
          {"Delivery order", codes.DeliveryOrder ? QString::number(codes.DeliveryOrder) : ""}}},
        {"Commands",
         {{"Log off", "LOGOFF"},
          {"Cancel the read", "CANCEL"},
          {"Defect 1", "DEFECT1"},
          {"No defect", "NOTDEFECT"},
          {"Defect corrected", "CORRECTED"},
          {"Document 1", "DOC1"},
          {"Document 2", "DOC2"},
          {"Next page", "PGDOWN"},
          {"Code for a window", "WNDCODEREAD"},
          {"Save that code", "WNDCODEOK"},
          {"Give that code up", "WNDCODECANCEL"}}},
    };
    // Drops codes that the plant has no example of, such as a delivery order of 0, which became an
    // empty text above. A group that loses all its codes stays with its title, so the positions of
    // the groups don't shift.
    for (auto& [title, list] : groups)
        std::erase_if(list, [](const TCodeToScan& code) { return code.Code.isEmpty(); });
    return groups;
}

/// The program covers the terminal, so this is all that its user will know.
QString FirstStepsAtTheDesk(const TSampleCodes& codes) {
    // Takes a window in work, while FirstSteps prefers one that isn't started.
    return QString(R"(
The workstation fills the screen. Without a scanner press F12, then type a code and Enter.

  1. Log in with this badge   %1
  2. Read this window         %2

Then try DOC2 and DEFECT1, read the window again, and try CANCEL and LOGOFF.
The badge %3 opens the settings in the menu.
./run codes tells what else there is to scan. After F12, Alt+Tab leads back here; Alt+F4 stops.
)")
        .arg(codes.Badge, codes.WindowInWork, codes.AdminBadge);
}

/// Where to look at a program, and how to log in.
void PrintAddress(const QString& program) {
    // Read from the settings, since FreePort or a user may have changed the port.
    const TServerSettings server = ReadServerSettings();
    if (program == "admin")
        Print("Log in with the password " + sample::Workers().first().Password);
    if (program == "monitor")
        Print("Log in as administrator with the password exemplu");
    if (program == "mobile")
        Print("Hand-held: type a badge's code and Enter into its window, as a scanner would\n"
              "  (docs/hand-helds.md tells what each page does)");
    // "mobile" gets this besides the text above, as its user may want the page of delivery orders
    // too.
    if (program == "mobile-server" || program == "mobile")
        Print(
            QString("Delivery orders: open http://127.0.0.1:%1/ as user livrare with the password "
                    "exemplu\n  (Dumbravă may also change delivered ones, Grigoraș sees only "
                    "their own)")
                .arg(server.PortPockletSrv));
}

// Makes the plant if needed, sets this user up and prints what to do. The steps build on each
// other: the plant must exist before FindCodes looks into it, and the codes must be found before
// they can be drawn or printed.
int Run(const QStringList& arguments) {
    QCommandLineParser parser;
    // Days, windows per day and seed count only when a plant is made: with one that is up to date,
    // --days 10 changes nothing without --new.
    const QCommandLineOption renew("new"), days("days", "", "N", "60"),
        perDay("per-day", "", "N", "20"), seed("seed", "", "N", "1"), page("page", "", "FILE"),
        all("all"), program("for", "", "PROGRAM");
    parser.addOptions({renew, days, perDay, seed, page, all, program});
    // Ends the program itself on an unknown option.
    parser.process(arguments);

    TDbConnection server;
    server.SetSettings(sample::PlantServer());
    server.Open();
    const QString fingerprint = sample::GeneratorFingerprint();
    if (parser.isSet(renew) || !IsUpToDate(server, fingerprint)) {
        sample::TPlantOptions options;
        options.WorkingDays = parser.value(days).toInt();
        options.WindowsPerDay = parser.value(perDay).toDouble();
        options.Seed = parser.value(seed).toULongLong();
        Make(server, options, fingerprint);
        WriteFirstSettings();
        // Needed before SetUpSound, which connects by the user's settings; the call further down
        // would come too late for it.
        WriteSettings();
        MakeSummaries();
        SetUpSound();
    }
    // Repeated at each run, as the server's port may differ though the plant is still up to date.
    WriteSettings();
    SetUpHandHeld();
    const TSampleCodes codes = FindCodes();
    const TCodeGroups groups = CodesToScan(codes);
    // Stands before the early returns, so the PDF is written whichever program is named.
    if (parser.isSet(page))
        SaveBarcodePage(parser.value(page), groups);
    if (parser.value(program) == "web-workstation") {
        Print(FirstSteps(ReadServerSettings(), codes));
        return 0;
    }
    if (parser.value(program) == "workstation") {
        Print(FirstStepsAtTheDesk(codes));
        return 0;
    }
    const size_t shown = parser.isSet(all) ? groups.size() : 1; // the badges at least
    for (size_t i = 0; i < shown; ++i) {
        Print(groups[i].first);
        // The text is padded to 24 characters on its right, so the codes line up.
        for (const TCodeToScan& code : groups[i].second)
            Print(QString("  %1%2").arg(code.Text, -24).arg(code.Code));
    }
    if (parser.isSet(page))
        Print("More to scan, as barcodes: " + parser.value(page));
    PrintAddress(parser.value(program));
    return 0;
}

} // namespace

int main(int argc, char** argv) {
    // Must be set before the application is constructed, which loads the platform plugin. No
    // display is needed then, while the PDF's fonts still need a QGuiApplication.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    // The C library looks for the time zone's file at each conversion, unless it is named.
    if (!qEnvironmentVariableIsSet("TZ"))
        qputenv("TZ", ":/etc/localtime");
    const QGuiApplication application(argc, argv);
    // An Exception from a step of Run ends here, as its message on stderr and exit code 1.
    try {
        return Run(application.arguments());
    } catch (const Exception& error) {
        fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
