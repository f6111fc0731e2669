#pragma once

#include <QString>

#include <functional>

class TComandaCFU;

struct TGeneratedReport {
    bool Prepared = false;
    bool TabelOferte_TotalPret_CALCULAT = false; ///< its script has given the offer a total price
};

/// What the lower rooms ask of the listing. An engine may have none.
class IListing {
public:
    virtual ~IListing() = default;

    /// Runs the first of the catalogue's reports, for the sake of what its script computes.
    virtual TGeneratedReport GenereazaRaportOferta(TComandaCFU& order) = 0;
    /// Queues a message to the order's dealer, with the reports that are named one on each line.
    virtual void TrimiteRaspunsEmail(TComandaCFU* order, const QString& listaDoc,
                                     const QString& titluMesaj, const QString& corpMesaj) = 0;
    /// Reads the table of reports again: in any case, or when its file has changed.
    virtual void IncarcaSetariRapoarte(bool obligatoriu) = 0;

    // Enter the reports' names and texts among the current language's added translations.
    virtual void TraduceRapoarte_Denumiri() = 0;
    virtual void TraduceToateRapoartele(const std::function<void(const QString&)>& afisMesaj) = 0;
};
