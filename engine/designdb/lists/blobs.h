#pragma once

#include "engine/designdb/statements.h"
#include "foundation/data/zd_client_dataset.h"

#include <optional>

// The files and documents that rows hold. Each answers nothing when there is no such row or table,
// and empty bytes for a column that is null.

using TBlob = std::optional<QByteArray>;

/// Several columns, whose names stand between ";", of the row that has the key's value.
std::optional<QByteArrayList> ReadBlobs(TDateLoc& db, const QString& table, const TColumnValue& key,
                                        const QString& columns);
TBlob ReadBlob(TDateLoc& db, const QString& table, const TColumnValue& key, const QString& column);

TBlob SalveazaInStreamCampDinComanda(TDateLoc& db, int codUnic, const QString& column);
TBlob SalveazaInStreamCampDinComandaEx2(TDateLoc& db, const QString& filesTable, int codUnic,
                                        const QString& column);
/// An offer without a row there gets one. Its `Fisier` is read from the disk when the row names a
/// path that can be reached.
TBlob SalveazaInStreamCampDinOferte2(TDateLoc& db, const QString& filesTable,
                                     const QString& idUnicOferta, const QString& column);
TBlob SalveazaInStreamCampDinMiscari(TDateLoc& db, const QDateTime& month, const QString& id);
TBlob SalveazaInStreamCampDinLogo(TDateLoc& db, int nrUnic, const QString& column);
TBlob SalveazaInStreamCampDinUserSettings(TDateLoc& db, const QString& user, const QString& column);
TBlob SalveazaInStreamCampDinUsersList(TDateLoc& db, const QString& user, const QString& column);

/// What the user has for a list: the filters that were saved, and the one that always holds.
struct TFiltreLista {
    QByteArray cdsFiltre;
    QString FiltruOblig;
};
struct TFiltreUtilizator {
    TFiltreLista Oferte, Comenzi, ComenziEx;
};
std::optional<TFiltreUtilizator> SalveazaInStreamFiltreDinUsersList(TDateLoc& db);

/// Whether `CaleFisier` names a file on a disk; "?" stands there once the database has the file.
inline bool HoldsPath(const QString& caleFisier) {
    return !caleFisier.isEmpty() && caleFisier != "?";
}

/// Bytes as they stand in a statement, for scripts of SQL that others run.
QString PregatesteStreamPentruSalvareInSQL(const QByteArray& bytes, TDialect dialect);

/// An empty table for the e-mails that answer an offer, which their sender reads from a file.
std::unique_ptr<TZDClientDataSet> CreazaCDS_RaspunsEMail();
