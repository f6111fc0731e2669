#pragma once

#include "apps/export-service/service/export_settings.h"
#include "platform/base/folder_lock.h"

#include <chrono>
#include <functional>

struct TExportPeriods {
    std::chrono::milliseconds BetweenCycles = std::chrono::minutes(10);
    std::chrono::milliseconds BetweenPasses = std::chrono::seconds(30);
};

/// The service's loop. A pass starts the engines and exports again and again, until a connection is
/// lost or a new catalogue has come; the next pass starts everything anew.
class TExportWndDB {
public:
    /// The folder has the settings, and gets the logs. Raises EFileError when they can't be
    /// written, or while another service works there: it would post the same orders.
    TExportWndDB(const QString& folder, const TExportPeriods& periods);

    /// Waits so long, or until the service is to stop; false in that case.
    using TWait = std::function<bool(std::chrono::milliseconds)>;
    /// Returns only when the service is to stop.
    void ServiceExecute(const TWait& wait, const std::function<bool()>& isStopping) const;

private:
    void ExecutaExport(const TWait& wait, const std::function<bool()>& isStopping) const;
    void Log(const QString& text) const;

    TExportPlaces FPlaces;
    /// Not on the folder itself, which whoever changes settings or logs there locks for a moment.
    TFolderLock FLock;
    TExportPeriods FPeriods;
};
