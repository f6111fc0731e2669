#pragma once

#include "foundation/records/name_values.h"
#include "platform/data/query.h"

class TDateLoc;

// Pointing a query at offers, orders or clients. What it is editing is posted first; it stays
// closed. Lists have the plant's own columns that the user may see. Those that answer false found
// no table.

/// A condition in SQL, with the values for its places.
struct TListFilter {
    QString Text = {};
    QList<TOVNameValuePair> Params = {};

    void And(const TListFilter& other);
};

/// Limits it to the offers and orders that the user may see.
void AdaugaFiltruVizualizareOferte(TDateLoc& db, TListFilter& filter);

/// The same columns and rows of several tables, each row with its table's name as SourceTable when
/// that is asked for. `maxRows` 0 is all; SQL Server limits each table by itself.
struct TListSelect {
    QStringList Tables;
    QString Columns;
    QString Condition = {};
    int MaxRows = 0;
    bool WithSourceTable = false;

    QString SQL(TDialect dialect) const;
};

// Orders. These two lists are limited to what the user may see.

void SeteazaSQLQueryComenzi(TDateLoc& db, TQuery& query, TListFilter filter = {});
bool SeteazaSQLQueryComenziExX(TDateLoc& db, TQuery& query, const QDateTime& date,
                               TListFilter filter = {}, int maxRows = 0,
                               bool createsMissing = false);
void SeteazaSQLQueryComenzi2CuCodUnic(TDateLoc& db, int codUnic); ///< uqComenzi2

// Offers

struct TListaOferte {
    // Their tables: of one or two years, or of all years from a date on
    QDateTime DataTabel = {};
    QDateTime DataTabel2 = {};
    QDateTime DataStart = {};
    TListFilter Filter = {};
    QString Columns = {}; ///< between commas; the usual ones when empty
    int MaxRows = 0;
};
bool SeteazaSQLQueryOferteX(TDateLoc& db, TQuery& query, const TListaOferte& list);

/// The periods that a list of offers can be for, as the user reads them.
QStringList CompleteazaPerioadeOferte(TDateLoc& db, const QDateTime& now);
/// The dates of the list are those of the period, and it is limited to what the user may see. The
/// query is opened, by `open` if there is one, and stands on the offer of that number. Raises
/// EConvertError for what is no period.
bool SeteazaSQLQueryOferteXPePerioada(TDateLoc& db, TQuery& query, const QString& period,
                                      TListaOferte list, int codUnicOferta = 0,
                                      const std::function<void()>& open = {});

// Of one table, whoever may see them.
bool SeteazaSQLQueryOferteXCuFiltru(TDateLoc& db, TQuery& query, const QString& table,
                                    const TListFilter& filter, const QString& columns = {});
bool SeteazaSQLQueryOferteXCuID(TDateLoc& db, TQuery& query, const QString& table,
                                const QString& idUnicOferta, const QString& columns = {});
/// uqOferteB, in the table of that year.
bool SeteazaSQLQueryOferteBCuID(TDateLoc& db, const QDateTime& date, const QString& idUnicOferta,
                                const QString& columns = {});
/// What these select: the usual columns and SourceTable.
QString ListaCampuriOferte(TDateLoc& db, const QString& table, bool inclusivCampuriSup);

// Others

void SeteazaSQLQueryClienti2(TDateLoc& db, const QString& idUnicClient); ///< uqClienti2
void SeteazaSQLQueryClienti_WHERE(TDateLoc& db, TQuery& query, const TListFilter& filter);
bool SeteazaSQLQueryMiscari(TDateLoc& db, const QDateTime& month); ///< uqMiscari
/// Opens uqUserSettings on the user's row, which is made when it is missing.
void OpenUserSettings(TDateLoc& db);
