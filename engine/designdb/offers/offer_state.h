#pragma once

#include <QDateTime>
#include <QVariantList>

#include <optional>

class TDataSet;
class TDateLoc;

/// An offer's row.
struct TOfferKey {
    QString Table;
    QString IDUnicOferta;
};

// Where an offer stands

/// Its table; empty when it is in none, from this year back to the first year without one.
QString OfertaEsteInListaDeOferte(TDateLoc& db, const QString& idUnicOferta);
std::optional<int> OfertaEsteInTabelul(TDateLoc& db, const TOfferKey& offer); ///< its number
QStringList TablesOfOrders(TDateLoc& db); ///< and those of what was finished in the last years
/// Whether it has become an order, also one that was finished in this or the last five years.
bool OfertaEsteInLucruSauExecutata(TDateLoc& db, const QString& idUnicOferta);

/// The offers of a table that have no file anywhere, and whose row `A` meets the condition.
QStringList OferteFaraFisier(TDateLoc& db, const QString& table, const QString& condition,
                             const QVariantList& values);

// Deleting. The user is told why not.

bool OfertaPoateFiStearsa(TDateLoc& db, const QString& creator, const QString& idUnicOferta,
                          const QString& fileName);
/// The current one of a list of offers, with its file and its elements.
bool StergeOferta(TDateLoc& db, const TDataSet& list);
void DeleteRowsOfOffer(TDateLoc& db, const TOfferKey& offer); ///< in every table of its year
/// Those that a program had entered when it was killed, before their first save: nobody can open
/// them. For a month their user may still be drawing.
void StergeOferteAbandonate(TDateLoc& db);
