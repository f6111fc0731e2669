#pragma once

#include "tracking/schema/upgrade.h"

/// The production-tracking database beside a design database, on the design database's connection:
/// what the design engine asks it. On SQLite there is none.
class TDateOVTarkon {
public:
    explicit TDateOVTarkon(TDbConnection& connection) : FConnection(connection) {}

    /// Makes and upgrades what is missing. Raises ETarkonPreaVechi and EDatabaseError; there is no
    /// tracking database then.
    void Conectare_OVTarkon(const TTableListener& onTable = {});
    bool swBazaTarkonExista() const { return FswBazaTarkonExista; }

    const TOVTarkonTableNames& TblNames() const { return FTblNames; }
    const QString& SQL_DB() const { return FTblNames.SQL_DB; }
    static QString CreazaNumeTabelX_An(const QString& base, const QDate& date) {
        return YearlyName(base, date.year());
    }
    QString NumeTabelFerestreAn(int year) const { return YearlyName(FTblNames.Ferestre, year); }

    /// By the connection's list of tables; the name may be qualified.
    bool TableExists(const QString& table, bool refresh = false);

    /// Whether the offer is in production. Raises EDatabaseError when the connection is lost.
    bool OfertaExista(const QString& idUnicOferta);
    /// The barcodes that meet a condition, of this year's and last year's tables.
    QStringList CompleteazaCoduriBareCuFiltru(const QString& condition,
                                              const QVariantList& values = {});

private:
    TDbConnection& FConnection;
    TOVTarkonTableNames FTblNames;
    bool FswBazaTarkonExista = false;
};

/// The kind of a column by the name that descriptions of additional columns use: "String",
/// "Binary", "Integer", "Decimal", "Date", "DateTime", "Boolean" in any case; Unknown for another.
TFieldKind TipCampDinDenumire(const QString& name);
