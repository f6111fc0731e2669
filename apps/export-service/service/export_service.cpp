/*
 * Runs one pass after another until the given wait returns false. A pass builds new engines and
 * then repeats export cycles on them for as long as the connections hold and the catalogue stays
 * the same. Whatever ends a pass, be it a plain return or an exception, leads back to the outer
 * loop, which waits and starts afresh.
 */
#include "apps/export-service/service/export_service.h"

#include "apps/export-service/service/export_pass.h"
#include "platform/base/errors.h"

#include <QtDebug>

// The settings are read before the lock is taken, because the locked folder's path comes from
// them; the order of the members in the class ensures this.
TExportWndDB::TExportWndDB(const QString& folder, const TExportPeriods& periods)
    : FPlaces(ReadExportPlaces(folder)),
      FLock(FPlaces.FolderOfOrders(), TFolderLock::TIfTaken::Raise), FPeriods(periods) {
    SalveazaInLog(FPlaces.Folder, "ServiceCreate()");
    SalveazaInLog(FPlaces.Folder, "service started");
}

/// A full disk doesn't stop the export: what can't be logged goes to the journal.
void TExportWndDB::Log(const QString& text) const {
    try {
        SalveazaInLog(FPlaces.Folder, text);
    } catch (const EFileError& error) {
        qWarning().noquote() << error.Message() << text;
    }
}

void TExportWndDB::ServiceExecute(const TWait& wait,
                                  const std::function<bool()>& isStopping) const {
    Log("ServiceExecute() begin");
    do {
        Log("ExecutaExport");
        try {
            ExecutaExport(wait, isStopping);
        } catch (const std::exception& error) {
            Log(error.what());
        }
    } while (wait(FPeriods.BetweenPasses));
    Log("ServiceExecute() end");
}

void TExportWndDB::ExecutaExport(const TWait& wait, const std::function<bool()>& isStopping) const {
    Log("TExportWndDB.ExecutaExport() start");
    Log("before TExportWndDB.Create(SalveazaInLog)");
    TExport pass(
        FPlaces, [this](const QString& text) { Log(text); }, isStopping);
    if (!pass.StartOVEng())
        return;
    const auto isConnected = [&] {
        const bool connected = pass.ConexiuniBDSuntOK();
        if (!connected)
            Log("OVEng.DateLoc.ucDL.Connected = False");
        return connected;
    };
    while (isConnected() && !isStopping() && pass.NoNewDB()) {
        // An Exception costs only this cycle, and the engines stay. Another std::exception leaves
        // the pass and is logged in ServiceExecute().
        try {
            pass.ExportaAutomat();
        } catch (const Exception& error) {
            Log(error.Message());
        }
        // Asked again so that a lost connection is followed by BetweenPasses (30 seconds by
        // default) and not by BetweenCycles (10 minutes). After a stop, the outer loop's wait has
        // to return false as well.
        if (!isConnected() || !wait(FPeriods.BetweenCycles))
            return;
    }
}
