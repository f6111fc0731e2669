#pragma once

#include "apps/export-service/service/export_cycle.h"

class TFereastraUsa;

/// The engines of one pass, one for each container, on the design database. The queue is that of
/// the first one's tracking database.
class TExport {
public:
    TExport(const TExportPlaces& places, TSalveazaInLog log, std::function<bool()> isStopping);
    ~TExport();

    /// False, with the reason in the log and no engine left, unless all of them start.
    bool StartOVEng();
    void StopOVEng();

    bool ConexiuniBDSuntOK(); ///< asks each server
    bool NoNewDB() const;     ///< each engine has the catalogue that a new one would open
    void ExportaAutomat();

private:
    struct TContainer;

    bool StartOVEngContainer(const QString& name);
    TSalesOrder DescribeOrder(int year, const QString& idUnicOferta);

    TExportPlaces FPlaces;
    TSalveazaInLog FSalveazaInLog;
    TLogOfNews FNews{FSalveazaInLog};
    std::function<bool()> FIsStopping;
    TErpServer FServer;
    std::vector<std::unique_ptr<TContainer>> FContainers;
};

/// A window's position; for one of a panel, the panel's times 1000 and then those of all its
/// windows.
QString PozitieFerUsaCaElement(const TFereastraUsa& window);
