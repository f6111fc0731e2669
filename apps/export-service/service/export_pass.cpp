#include "apps/export-service/service/export_pass.h"

#include "engine/core/folders.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/orders/opening.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/root/engine.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/files/files.h"
#include "foundation/translation/translation_engine.h"
#include "tracking/schema/tracking_database.h"

#include <QFileInfo>

struct TExport::TContainer {
    TOVTrsEngineV2 Translation{{}, LanguageOfDocuments};
    TOVEngine Engine;
    QString NameOfDB; ///< the catalogue that it opened, and that file's time
    QDateTime AgeOfDB;

    explicit TContainer(const TEngineOptions& options) : Engine(Translation, options) {}
};

TExport::TExport(const TExportPlaces& places, TSalveazaInLog log, std::function<bool()> isStopping)
    : FPlaces(places), FSalveazaInLog(std::move(log)), FIsStopping(std::move(isStopping)) {
    FSalveazaInLog("TExportOV.Create start");
    FServer = ReadErpServer(FPlaces);
    HideConnectionPasswords(FPlaces.RootPath);
    FSalveazaInLog("TExportOV.Create end");
}

TExport::~TExport() = default;

bool TExport::StartOVEng() {
    StopOVEng();
    const auto hasEntry = [&](const QString& value, const QString& key, const QString& section) {
        if (value.isEmpty())
            FSalveazaInLog(
                QString("%1: %2 in [%3] is empty").arg(FPlaces.SettingsFile(), key, section));
        return !value.isEmpty();
    };
    hasEntry(FServer.APIKey, "Header_Field_X_IPS_APIKey", "Server"); // an ERP may do without
    if (!hasEntry(FServer.URL, "URL", "Server") ||
        !hasEntry(FPlaces.Containers.value(0), "Container1", "General"))
        return false;
    const bool started = std::ranges::all_of(
        FPlaces.Containers, [&](const QString& name) { return StartOVEngContainer(name); });
    if (!started)
        StopOVEng();
    return started;
}

bool TExport::StartOVEngContainer(const QString& name) {
    FSalveazaInLog("Start OVEngine");
    std::unique_ptr<TContainer> container;
    try {
        container = std::make_unique<TContainer>(
            TEngineOptions{.Cai = DeterminaCaiOV("Date " + name, FPlaces.RootPath),
                           .LogShowMessage = true,
                           .HostLog = std::ref(FNews)});
        TOVEngine& engine = container->Engine;
        if (!engine.DateCache().ArhivaOV_Active())
            throw Exception("no catalogue can be opened in " + engine.DateCache().Folder());
        engine.ServiceTerminated = FIsStopping;
        engine.ConnectDesignDatabase({.FallsBackToSqlite = false});
        if (!engine.ConnectTrackingDatabase().swBazaTarkonExista())
            throw Exception("there is no tracking database");
        engine.VarOV().sUserName = "OVServiceExportERP";
        // Not before: the design database takes over what a new catalogue brings for it.
        container->NameOfDB = engine.DateCache().ArhivaOVFileName();
        container->AgeOfDB = QFileInfo(container->NameOfDB).lastModified();
    } catch (const Exception& error) {
        FSalveazaInLog((container ? container->Engine.VarOV().sDateLocalePeServerX : QString()) +
                       ": " + error.Message());
        return false;
    }
    FContainers.push_back(std::move(container));
    FSalveazaInLog("OVEngine Started");
    return true;
}

void TExport::StopOVEng() {
    FContainers.clear();
}

bool TExport::ConexiuniBDSuntOK() {
    return !FContainers.empty() && std::ranges::all_of(FContainers, [](const auto& container) {
        return container->Engine.DateLoc().ucDL.Ping();
    });
}

bool TExport::NoNewDB() const {
    return std::ranges::all_of(FContainers, [](const auto& container) {
        const QString folder = container->Engine.DateCache().Folder();
        const QString archive = CautaFisierArhivaOV(folder);
        return archive.isEmpty() ||
               (folder + archive == container->NameOfDB &&
                QFileInfo(container->NameOfDB).lastModified() == container->AgeOfDB);
    });
}

void TExport::ExportaAutomat() {
    FNews.StartRound();
    const TOVEngine& first = FContainers.at(0)->Engine;
    const TExportCycle cycle{.Connection = first.DateLoc().ucDL,
                             .Tracking = first.DateOVTarkon(),
                             .Server = FServer,
                             .FolderOfOrders = FPlaces.FolderOfOrders(),
                             .DescribeOrder = std::bind_front(&TExport::DescribeOrder, this),
                             .Log = FSalveazaInLog,
                             .LogNews = std::ref(FNews),
                             .IsStopping = FIsStopping};
    cycle.ExportaAutomat();
}

TSalesOrder TExport::DescribeOrder(int year, const QString& idUnicOferta) {
    QStringList reasons;
    for (const auto& container : FContainers) {
        const auto [order, reason] =
            DeschideFisierDinListaOferte(container->Engine, year, idUnicOferta);
        if (order)
            return {order->FDateOferta.CodUnicOferta, SalesOrderDocument(*order, idUnicOferta)};
        reasons.append(reason);
    }
    throw Exception(reasons.join("; "));
}

QString PozitieFerUsaCaElement(const TFereastraUsa& window) {
    if (!window.InPanou())
        return QString::number(window.FPozitie);
    QStringList positions{QString::number(window.FParintePanou->FPozitie * 1000)};
    for (const TFereastraUsa* inPanel : window.FParintePanou->FerestreUsi())
        positions.append(QString::number(inPanel->FPozitie));
    return positions.join(',');
}
