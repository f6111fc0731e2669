#pragma once

#include <QDate>
#include <QString>

#include <functional>

class TDataModuleTarkonClient;
class TQuery;

/// Of accessories and glass units: those that aren't delivered mounted on their window.
constexpr char NotMounted[] = " AND (LivrarePeFer='' OR LivrarePeFer IS NULL)";

/// Which offers are listed.
struct TFiltruOferte {
    // By their elements: the first of these that is set counts. Without one, offers with elements
    // that weren't delivered.
    bool FaraDispozitie = false; ///< elements in no delivery order
    int NrDispLivrare = 0;
    int GrupaDispLivrare = 0;

    // Also, where they are set
    QDate DeLa = {};         ///< made since then
    QString Tara = {};       ///< how the country begins
    QString NumeFisier = {}; ///< a part of the order's file name
};

/// The delivery orders of a group, as a condition on elements.
QString FiltruGrupaDispLivrare(TDataModuleTarkonClient& dm, int group);

/// Adds to the statement the offers of a year, with the year as AnOferta. Several years take the
/// same filter. Nothing when there are no tables of that year.
void AdaugaSelectOferte(TDataModuleTarkonClient& dm, TQuery& query, int year,
                        const TFiltruOferte& filter);

/// Runs a change of an offer's elements as one transaction, while nobody else changes them this
/// way. The offer's row then names the delivery orders that they are in.
void SchimbaElementeleOfertei(TDataModuleTarkonClient& dm, int year, const QString& idUnicOferta,
                              const std::function<void()>& change);
