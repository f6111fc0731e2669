/*
 * Carries an enquiry from design to the shop floor in the plant's database. Launch is the main
 * path: SaveOffer enters the client and the offer, builds the design and saves it; the offer then
 * passes into production, gets a cycle code and tracking rows, and ReadBack returns its windows.
 * The constructor sets up the engine, both databases and the year once, and the later calls share
 * them. SetUpExportService and QueueWindowCode prepare what an export service needs: its settings
 * files and a row in its queue.
 */
#include "samples/office/design_office.h"

#include "engine/core/folders.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/sizes/pieces.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/orders/production.h"
#include "engine/designdb/orders/saving.h"
#include "engine/designdb/people/clients.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/statements.h"
#include "engine/drawing/pictures.h"
#include "engine/order-file/order_file.h"
#include "engine/reports/listing.h"
#include "foundation/text/unique_codes.h"
#include "platform/base/files.h"
#include "platform/data/row_reader.h"
#include "platform/settings/ini_file.h"
#include "samples/office/shop_papers.h"

#include <QFile>
#include <QUuid>

namespace {

// Used for the data folder's name, for the service's Container1 and for the filter in
// LaunchedBefore, which have to agree.
constexpr char OfficeContainer[] = "Sample";

/// The folders of an engine, with the catalogue in its place.
TCaiOrvanta WithCatalogue(const QString& rootPath) {
    const TCaiOrvanta paths = DeterminaCaiOV(QString("Date ") + OfficeContainer, rootPath);
    // The catalogue is replaced on each start, so edits made to the copy don't last.
    ReplaceFile(paths.sDatePath + "Sample.ov17b", ReadWholeFile(SAMPLE_CATALOGUE));
    return paths;
}

TEngineOptions Installed(const QString& rootPath) {
    const TCaiOrvanta paths = WithCatalogue(rootPath);
    TInstallationKeys keys = TInstallationKeys::Load(paths.sRootPath);
    // The connection key is made on the first start in a folder; later starts load the saved one
    // and keep it.
    if (keys.Connection.isEmpty()) {
        keys.Connection = QUuid::createUuid().toString(QUuid::Id128);
        keys.Save(paths.sRootPath);
    }
    // The host's callback drops its text; SaveOffer and Launch take the reasons of a failure from
    // the engine's Log().
    return {.Cai = paths, .LogShowMessage = true, .HostLog = [](const QString&) {}};
}

/// A copy of one of the export service's model files, to be filled in.
TIniFile ModelFile(const QString& name, const QString& folder) {
    const QString copy = folder + '/' + name;
    // The copy is private because the API key or the database password is written into it
    // afterwards.
    const bool isPrivate = true;
    ReplaceFile(copy, ReadWholeFile(EXPORT_SERVICE_MODELS + name), isPrivate);
    return TIniFile(copy);
}

TDateLoc& ConnectedTo(TOVEngine& engine, const TConnectionSettings& database) {
    TSetariOV& settings = engine.SetariOV();
    // The connection call below takes no address or login, so they go into the engine's settings
    // first.
    settings.ConectareDateLocale_ServerType = ProviderName(database.Dialect);
    settings.ConectareDateLocale_HostName = database.Host;
    settings.ConectareDateLocale_PortNum = QString::number(database.Port);
    settings.ConectareDateLocale_DataBase = database.Database;
    settings.ConectareDateLocale_UserName = database.User;
    settings.varParolaDL = database.Password;
    settings.SalveazaSetariINI();

    engine.VarOV().sUserName = "0";
    // Without the fallback, a server that can't be reached isn't replaced by a local database that
    // the plant would never read.
    engine.ConnectDesignDatabase({.FallsBackToSqlite = false});
    return engine.DateLoc();
}

void LeavePapers(TComandaCFU& order, const QString& folder) {
    ReplaceFile(folder + "/Order.cfu", Salveaza(order));
    ReplaceFile(folder + "/Cut list.txt", CutListAsText(order).toUtf8());
    for (TObjComanda* item : order.Obiecte())
        ReplaceFile(QString("%1/Drawing %2.png").arg(folder).arg(item->FPozitie),
                    CreazaImagineFereastraPNG(*item, {.Size = {900, 900}, .Border = 20}).File);
    // Reports are requested by their Romanian names; only the file name goes through the
    // translation.
    for (const QString report :
         {"Ofertă", "Listă de ferestre", "Fișă de montaj", "Comandă de geam"})
        ReplaceFile(folder + '/' + order.FOVEng.TrsEng().TranslateReportName(report) + ".pdf",
                    ReportOf(order, report, fdPDF));
}

} // namespace

// The position in this list matters: LaunchSampleOrders resumes at the index equal to the number
// of orders already launched, so a new enquiry belongs at the end.
std::vector<TEnquiry> SampleEnquiries() {
    // Each of these names only what differs from the defaults, so `white` is TOrderDefaults
    // unchanged.
    const TOrderDefaults white, oak{.Colour = {"Golden oak", "", "", ""}},
        anthracite{.SubSeries = "Thermo", .Colour = {"White", "", "Anthracite", ""}},
        aluminium{.Series = "Vultur 65"};
    return {
        {"Ionescu Maria",
         "Brașov",
         white,
         {{"mullion-and-sash", 2}, {"tilt-and-turn", 1}, {"balcony-door", 1}}},
        {"Popa Andrei", "Sibiu", oak, {{"double-sash", 3}, {"door", 1}}},
        {"Brutăria Spic", "Mediaș", aluminium, {{"divided", 2}, {"door", 1}}},
        {"Marin Elena", "Făgăraș", anthracite, {{"panel", 1}, {"tilt-and-turn", 2}}},
        {"Pensiunea Bradul",
         "Predeal",
         oak,
         {{"trapezoid", 2}, {"triangle", 1}, {"glazing-bars", 4}}},
        {"Stan Vasile", "Codlea", white, {{"fixed", 1}}},
        {"Parohia Sfântul Ilie", "Râșnov", oak, {{"arched", 4}, {"round", 1}}},
        {"Dobre Ioana", "Brașov", white, {{"extensions", 2}, {"sash-in-sash", 1}}},
        {"Birouri Nord", "Ghimbav", aluminium, {{"mullion-and-sash", 6}, {"fixed", 2}}},
        {"Toma Radu", "Săcele", anthracite, {{"balcony-door", 2}, {"double-sash", 1}}},
        {"Grădinița Voinicel",
         "Zărnești",
         white,
         {{"tilt-and-turn", 5}, {"divided", 1}, {"door", 1}}},
        {"Neagu Cristina", "Bran", oak, {{"panel", 1}, {"glazing-bars", 2}}},
    };
}

// Members are initialised in the order the class declares them, and that order is needed: the
// engine takes FTranslation, FDateLoc comes from the connected engine, and FYear is asked of that
// database's server. FYear is read once and picks the yearly tables for as long as the object
// lives.
TDesignOffice::TDesignOffice(const QString& folder, const TConnectionSettings& database)
    : FFolder(folder), FEngine(FTranslation, Installed(folder + "/Office/")),
      FDateLoc(ConnectedTo(FEngine, database)), FTracking(FEngine.ConnectTrackingDatabase()),
      FYear(FDateLoc.DataDePeServer().date().year()) {}

std::unique_ptr<TComandaCFU> TDesignOffice::SaveOffer(const TEnquiry& enquiry) {
    // This ID ties the client's row to the order, which reads the client's data back by it further
    // down.
    TOfertaNoua offer{.IDUnicClient = GenereazaCodUnic()};
    offer.Client.Nume1 = enquiry.Client;
    offer.Client.Oras = offer.Oferta.OrasLivrare = enquiry.Town;
    offer.Client.Tara = offer.Oferta.TaraLivrare = "România";
    offer.Oferta.DataLivrare = FDateLoc.DataDePeServer().addDays(21);
    InregistreazaClientInBazaDeDate(FDateLoc, offer.IDUnicClient, offer.Client, false);
    const TOfertaCreata entered = CreazaFisierNou(FDateLoc, offer);

    auto order = NewOrder(FEngine, enquiry.Defaults);
    // The design has to point to the offer just entered, so it takes its ID, table date, number
    // and file from that entry.
    order->FIDUnicOferta = entered.IDUnicOferta;
    order->FDataTabelOferta = entered.DataTabelOferta;
    // Two digits of the year and the offer's number: number 7 in a table of 2024 gives "24-7".
    order->SetCodInternComanda(entered.DataTabelOferta.toString("yy-") +
                               QString::number(entered.CodUnicOferta));
    order->SetTipListaLaDeschidere(tlOferte);
    order->SetFisierComanda(entered.Fisier);
    // These two calls fill the order from the database, so they come after the IDs and the table
    // date are set.
    SeteazaIDUnicClientSiCitesteDateClientDinTabel(*order, offer.IDUnicClient);
    CitesteDateOfertaDinTabel(*order);
    for (const auto& [name, pieces] : enquiry.Items)
        SetNrBucati(AddGalleryItem(*order, name), pieces);
    // A failed save is told by the return value alone, so it is turned into an exception that
    // quotes the engine's log.
    if (!SalveazaComanda(*order))
        throw Exception("The offer isn't saved: " + FEngine.Log().join('\n'));
    return order;
}

TLaunchedOrder TDesignOffice::Launch(const TEnquiry& enquiry, const QString& papers) {
    const std::unique_ptr<TComandaCFU> order = SaveOffer(enquiry);
    const auto orders = TreceOfertaInProductie(FEngine, OfferKeyOf(*order));
    // The file is closed whether or not production took the offer, hence before the check; the
    // order in memory is still used below.
    InchideCFU(*order);
    if (orders.empty())
        throw Exception("The offer doesn't pass into production: " + FEngine.Log().join('\n'));

    // One cycle code and one time serve the production orders and the tracking rows, so the two
    // can be matched.
    const int cycle = GenereazaCodCicluProd(FDateLoc);
    const QDateTime now = FDateLoc.DataDePeServer();
    // One offer may become several production orders, each with its own CodUnic.
    for (const TCodUnicSiElemente& part : orders)
        FDateLoc.ucDL.Execute(
            "UPDATE Comenzi SET CodCicluProd=:1, DataLansareExec=:2 WHERE CodUnic=:3",
            {cycle, now, part.CodUnic});
    WriteTrackingRows(*order, FTracking.TblNames(), cycle, now);
    const int code = order->FDateOferta.CodUnicOferta;
    // The arg() with three texts fills the places in one pass, so a % in the path or the client's
    // name isn't taken for a placeholder.
    if (!papers.isEmpty())
        LeavePapers(*order, QString("%1/%2 %3").arg(papers, QString::number(code), enquiry.Client));
    // The windows come from the tracking table, not from the design, so the caller gets what was
    // really stored.
    return ReadBack(order->FIDUnicOferta, code);
}

TLaunchedOrder TDesignOffice::ReadBack(const QString& idUnicOferta, int codUnicOferta) {
    TLaunchedOrder order{idUnicOferta, codUnicOferta};
    // The table's name depends on the year and can't be a bound value, so it is joined into the
    // text, while the offer's ID is bound.
    TRowReader rows(FDateLoc.ucDL,
                    "SELECT CodUnicElement,Denumire FROM " + FTracking.NumeTabelFerestreAn(FYear) +
                        " WHERE IDUnicOferta=:1 ORDER BY CodUnicElement",
                    {idUnicOferta});
    while (rows.Next()) {
        const int code = int(rows.Row().AsInt64(0));
        // The barcode isn't read from the table but worked out again from the offer's number and
        // the window's code.
        order.Windows.push_back({code, rows.Row().AsString(1), WindowBarcode(codUnicOferta, code)});
    }
    return order;
}

std::vector<TLaunchedOrder> TDesignOffice::LaunchedBefore() {
    TQuery offers(FDateLoc.ucDL);
    std::vector<TLaunchedOrder> orders;
    // Only the offers table of FYear is read, so orders of another year don't count as launched.
    // Sorting by number keeps the order in which the offers were entered.
    OpenQuery(offers,
              "SELECT IDUnicOferta,CodUnicOferta FROM " + NumeTabelOferte(FirstDayOfYear(FYear)) +
                  " WHERE Container=:1 ORDER BY CodUnicOferta",
              {OfficeContainer});
    for (; !offers.Eof(); offers.Next()) {
        // An offer without windows in the tracking table was saved but not launched, and is left
        // out.
        if (TLaunchedOrder order =
                ReadBack(offers.Field(0).AsString(), offers.Field(1).AsInteger());
            !order.Windows.empty())
            orders.push_back(std::move(order));
    }
    return orders;
}

void TDesignOffice::SetUpExportService(const QString& url, const QString& apiKey) const {
    // This folder gets a catalogue of its own, beside the one in "Office"; the slash at the end is
    // needed because the file paths are joined straight onto it.
    WithCatalogue(FFolder + '/');
    // Settings left here by an earlier run would otherwise outlive the model files filled in
    // below.
    for (const char* fromEarlierRun : {"/Framix.ini", "/Local.INI"})
        QFile::remove(FFolder + fromEarlierRun);

    TIniFile service = ModelFile("Framix.model.ini", FFolder);
    service.WriteString("General", "Container1", OfficeContainer);
    service.WriteString("Server", "URL", url);
    service.WriteString("Server", "Header_Field_X_IPS_APIKey", apiKey);

    // Taken from the open connection, so the service reads the very database the orders were
    // written to.
    const TConnectionSettings& database = FDateLoc.ucDL.Settings();
    const QString section = "ConectareDateLocale";
    TIniFile server = ModelFile("Local.model.ini", FFolder);
    server.WriteString(section, "ServerType", ProviderName(database.Dialect));
    server.WriteString(section, "HostName", database.Host);
    server.WriteInteger(section, "PortNum", database.Port);
    server.WriteString(section, "DataBase", database.Database);
    server.WriteString(section, "UserName", database.User);
    server.WriteString(section, "Password", database.Password);
}

void TDesignOffice::QueueWindowCode(const TLaunchedOrder& order, int codUnicElement,
                                    const QString& code) {
    // The code is stored before the queue row is added: that row holds only the window's key, and
    // whoever reads it has to find the code on the window.
    FDateLoc.ucDL.Execute("UPDATE " + FTracking.NumeTabelFerestreAn(FYear) +
                              " SET WndCode=:1 WHERE IDUnicOferta=:2 AND CodUnicElement=:3",
                          {code, order.IDUnicOferta, codUnicElement});
    FDateLoc.ucDL.Execute("INSERT INTO " + FTracking.TblNames().ExportWndCode +
                              " (AnOferta,IDUnicOferta,CodUnicElement) VALUES (:1,:2,:3)",
                          {FYear, order.IDUnicOferta, codUnicElement});
}
