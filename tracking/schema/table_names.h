#pragma once

#include "foundation/schema/period_names.h"
#include "platform/data/connection.h"

/// The tracking database of a design database: "orvanta_ovtarkon" beside "orvanta"; on PostgreSQL
/// the schema "ovtarkon" within it. What TableNames and TableExists want as database.
QString TrackingDatabase(TDialect dialect, const QString& designDatabase);

/// The names of the tracking tables as statements write them: behind SQL_DB.
struct TOVTarkonTableNames {
    TOVTarkonTableNames() = default;
    /// Raises Exception for a database name that can't stand in a statement as it is.
    TOVTarkonTableNames(TDialect dialect, const QString& designDatabase);

    QString SQL_DB; ///< ends with "."

    // Tables that exist once
    QString Ver = SQL_DB + "OV_Ver";
    QString Setari = SQL_DB + "SetariOVTarkon";               ///< settings that all computers share
    QString Utilizatori = SQL_DB + "Utilizatori";             ///< who may log in with a badge
    QString Posturi = SQL_DB + "Posturi";                     ///< workstations
    QString IntrebariFormular = SQL_DB + "IntrebariFormular"; ///< questions asked at reads
    QString ConfigClientSrv = SQL_DB + "ConfigClientSrv";     ///< browser workstations
    QString ConfigPocklet = SQL_DB + "ConfigPocklet";         ///< hand-helds
    QString DispLivrare = SQL_DB + "DispLivrare";             ///< delivery orders
    QString IDUnicOferta = SQL_DB + "IDUnicOferta";           ///< orders in production
    QString ExportWndCode = SQL_DB + "ExportWndCode";         ///< window codes to export

    // Summaries of orders and of production cycles: the summaries, their lines, and the columns
    // that an installation adds to the lines
    QString ListaCentrComenzi = SQL_DB + "ListaCentrComenzi";
    QString CentrComenzi = SQL_DB + "CentrComenzi";
    QString CampuriCentrComenzi = SQL_DB + "CampuriCentrComenzi";
    QString ListaCentrCicluriProd = SQL_DB + "ListaCentrCicluriProd";
    QString CentrCicluriProd = SQL_DB + "CentrCicluriProd";
    QString CampuriCentrCicluriProd = SQL_DB + "CampuriCentrCicluriProd";

    // Tables of a year: YearlyName(names.Ferestre, 2024). The year is that of the offers table.
    QString Ferestre = SQL_DB + "Ferestre";         ///< windows and doors
    QString Rame = SQL_DB + "Rame";                 ///< outer frames and sashes
    QString ProfileUnice = SQL_DB + "ProfileUnice"; ///< single profiles that workstations follow
    QString Termopane = SQL_DB + "Termopane";       ///< glass units
    QString Accesorii = SQL_DB + "Accesorii";
    QString Profile = SQL_DB + "Profile";             ///< all barcodes, cut pieces among them
    QString ConsumElement = SQL_DB + "ConsumElement"; ///< labour of the elements
    QString Log = SQL_DB + "Log"; ///< who did what; the year is that of the operation

    // Tables of a week: WeeklyName(names.Ferestre2, date)
    QString Ferestre2 = SQL_DB + "Ferestre2";   ///< documents of windows
    QString Accesorii2 = SQL_DB + "Accesorii2"; ///< documents of accessories
};
