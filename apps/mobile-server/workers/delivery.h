#pragma once

#include "apps/mobile-server/protocol/methods.h"
#include "apps/mobile-server/workers/scanned_element.h"

#include <QHash>
#include <QMap>

#include <set>

/// Loading a transport: a delivery order or a group of them is chosen, then each element and
/// package is scanned that is loaded. It then lies at the order's transport. When nothing is left
/// to load, the order counts as delivered.
class TTarkonClientLivrare {
public:
    explicit TTarkonClientLivrare(TDataModuleTarkonClient& dm) : FdmTarkonC(dm) {}

    // False when there is no such order or group, or when nothing belongs to it; then the earlier
    // choice stays.
    TRaspunsDispLivrare2 SetNrDispLivrare2(int number);
    TRaspunsDispLivrare2 SetGrupaDispLivrare(int group);

    /// "PK…" and "DPK…" are packages; "CDPK…" makes the package "DPK…" of the elements scanned
    /// since the last one. Other codes are elements.
    TRaspunsLivrare PrelucreazaCodBare(const QString& code);

    const TProdusScanat& Produs() const { return FProdus; } ///< of the last scan

private:
    struct TAlegere { ///< what is being loaded
        int NrDispLivrare = 0;
        int Grupa = 0;
        bool AddFromDevice = false;         ///< takes elements that are in no delivery order
        QMap<int, QString> CoduriTransport; ///< by the numbers of the delivery orders

        QString Conditie(const char* column) const; ///< that it has one of their numbers
        QString Filtru() const { return Conditie("NrDispLivrare"); } ///< on its elements
    };
    struct TLista {
        QString Items;
        bool Finalizata = false;
        std::set<qint64> Dispozitii; ///< those that have elements
    };

    TAlegere CitesteDispozitii(TAlegere choice, const QString& condition) const;
    TRaspunsDispLivrare2 Alege(const TAlegere& choice);
    TLista ListaArticole();
    void CitesteOferte();
    QString LinieElement(const QString& location, const QString& name, const QString& offer) const;
    void MarcheazaLivrarea(const std::set<qint64>& orders, const QDateTime& loadedAt);

    TRaspunsMesaj Prelucreaza(const QString& code);
    int ComandaPachetului(const QString& code, const std::vector<TTabelElemente>& tables) const;
    TRaspunsMesaj IncarcaPachet(const QString& code);
    TRaspunsMesaj CreeazaPachet(const QString& code);
    TRaspunsMesaj IncarcaElement(const QString& code);
    QString MotivRefuz(int order) const;
    TRaspunsMesaj FaraCodTransport(int order) const;

    TDataModuleTarkonClient& FdmTarkonC;
    TAlegere FAlegere;
    QHash<QString, QString> FOferte; ///< what users know an offer by, by IDUnicOferta
    TListaBC FListaBC;               ///< loaded since the last delivery package
    TProdusScanat FProdus;
};
