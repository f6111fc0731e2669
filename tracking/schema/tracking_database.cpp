#include "tracking/schema/tracking_database.h"

#include "platform/data/row_reader.h"
#include "tracking/schema/tables.h"

void TDateOVTarkon::Conectare_OVTarkon(const TTableListener& onTable) {
    FswBazaTarkonExista = false;
    if (FConnection.Dialect() == TDialect::Sqlite)
        return;
    const QString& designDatabase = FConnection.Settings().Database;
    FTblNames = TOVTarkonTableNames(FConnection.Dialect(), designDatabase);
    PrepareTracking(FConnection, designDatabase, onTable);
    RegisterTrackingSpellings();
    FswBazaTarkonExista = true;
}

bool TDateOVTarkon::TableExists(const QString& table, bool refresh) {
    if (!FswBazaTarkonExista)
        return false;
    const QString database =
        TrackingDatabase(FConnection.Dialect(), FConnection.Settings().Database);
    return FConnection.TableExists(table.mid(table.lastIndexOf('.') + 1), database, refresh);
}

bool TDateOVTarkon::OfertaExista(const QString& idUnicOferta) {
    if (!FswBazaTarkonExista)
        return false;
    const QString sql =
        QString("SELECT COUNT(*) FROM %1 WHERE IDUnicOferta = :1").arg(FTblNames.IDUnicOferta);
    return FConnection.QueryValue(sql, {idUnicOferta}).toInt() > 0;
}

QStringList TDateOVTarkon::CompleteazaCoduriBareCuFiltru(const QString& condition,
                                                         const QVariantList& values) {
    QStringList barcodes;
    const int year = FConnection.ServerTime().date().year();
    for (const QString& table :
         {YearlyName(FTblNames.Profile, year), YearlyName(FTblNames.Profile, year - 1)}) {
        if (!TableExists(table))
            continue;
        TRowReader rows(FConnection,
                        QString("SELECT CodBare FROM %1 WHERE %2").arg(table, condition), values);
        while (rows.Next())
            barcodes.append(rows.Row().AsString(0));
    }
    return barcodes;
}

TFieldKind TipCampDinDenumire(const QString& name) {
    static const std::pair<const char*, TFieldKind> kinds[] = {
        {"String", TFieldKind::WideString}, {"Binary", TFieldKind::Blob},
        {"Integer", TFieldKind::Int32},     {"Decimal", TFieldKind::Bcd},
        {"Date", TFieldKind::Date},         {"DateTime", TFieldKind::DateTime},
        {"Boolean", TFieldKind::Boolean},
    };
    for (const auto& [text, kind] : kinds)
        if (name.compare(QLatin1String(text), Qt::CaseInsensitive) == 0)
            return kind;
    return TFieldKind::Unknown;
}
