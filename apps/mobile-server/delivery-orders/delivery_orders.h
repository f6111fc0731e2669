#pragma once

#include "apps/mobile-server/delivery-orders/guarded_query.h"
#include "apps/mobile-server/delivery-orders/offer.h"

#include <QHash>
#include <QMap>

/// The two boxes of small parts that an order may have among its accessories, by CodUnicElement.
enum class TNrCutieDiverseComp { Cutie1 = 600000, Cutie2 = 600001 };

/// What the office does with delivery orders: the list of them, and for the one that is being
/// edited the offers to choose from, with the elements of the selected offer. One for each session.
///
/// Whatever writes, also a posted row, is checked as rights.h says, and changes nothing when it
/// raises.
class TDispLivBaza {
public:
    enum class TInclExclToataOf { Include, Exclude };

    explicit TDispLivBaza(TDataModuleTarkonClient& dm);
    ~TDispLivBaza(); ///< posts what is being edited

    TQuery& uqDispLiv() { return FuqDispLiv; } ///< of the last twelve months, the newest first
    TQuery& uqOferte() { return FuqOferte; }   ///< its current row is the selected offer
    // Elements of the selected offer, with UltimaScanare; closed while there is none
    TQuery& uqFer() { return FuqFer; }
    TQuery& uqAcc() { return FuqAcc; }
    TQuery& uqTerm() { return FuqTerm; }

    /// Reads the delivery orders that the logged user sees, and the workstations.
    void DeschideTabele();
    void ExecutaPost(); ///< of the rows that are being edited

    // The delivery order that is being edited, wherever the list stands
    void SetNrDispLiv(int number); ///< closes the offers, and ends the two filters below
    int NrDispLiv() const { return FNrDispLiv; }
    bool DispLivrareLivrata(); ///< as the database has it now
    bool EditareBlocata();     ///< delivered, and the user may not change such orders

    // Which offers are listed: those of the period that have something left to deliver, unless one
    // of the two filters is on. Each setter reads them anew.
    void SetPerioada(const QString& text); ///< none for a text that is no period
    void SetFaraDispLivrare(bool only);    ///< offers and elements in no delivery order
    void SetDoarDispCurenta(bool only);    ///< offers and elements in this one
    void RefreshComplet();
    QString Tara;       ///< how the country begins
    QString NumeFisier; ///< a part of the order's file name

    // Which elements are included, excluded and exported
    bool FerestreChecked = false;
    bool AccesoriiChecked = false;
    bool TermopaneChecked = false;

    /// None while the list is empty.
    using TOfertaSel = std::optional<TOfferToDeliver>;
    const TOfertaSel& OfertaSel() const { return FOffer; }

    // Changes of the selected offer, or of one that was selected when the user was asked; nothing
    // happens without one
    void InclExclOfertaSelInLivrare(TInclExclToataOf choice, const TOfertaSel& asked = {});
    void MarcheazaOfertaSelCaFiindLivrata(const TOfertaSel& asked = {});
    void StergeCutiaCuDiverseAccLaOfertaSel(TNrCutieDiverseComp box, const TOfertaSel& asked = {});

    // Include the listed offers that have these codes, and answer a line for each code that didn't
    // get in.
    QStringList IncludeComenziDupaCodIntern(const QStringList& codes);
    QStringList IncludeComenziDupaCodUnicOferta(const QStringList& codes);
    /// The other delivery orders that elements of these offers would leave. `field` has the codes.
    QStringList AlteDispozitii(const QString& field, const QStringList& codes);

    /// What isn't on the lorry of a delivered order counts as not delivered again, or else all of
    /// it, so that it is listed. The delivery orders of its elements stay as they are. False when
    /// the chosen period or a filter leaves it out of the list.
    bool MarcheazaOfertaCaNelivrata(const QString& codIntern);

    /// The elements of the delivery order as a workbook; answers its file name.
    QString ExportXLSPerElement(QByteArray& workbook);

private:
    // delivery_orders.cpp: the list
    void WriteDeliveryOrder(TDataSet& row, const TGuardedQuery::TWrite& write);
    QVariant ValueOfDeliveryOrder(const QString& column);

    // offers_and_elements.cpp
    TQuery& Elements(TElementKind kind);
    void CloseOffers();
    TOfferToDeliver OfferOf(const TRowView& listed) const;
    void CloseElements();
    void DeschideElementeOfertaSel();
    void OpenElements(TElementKind kind);
    QString UltimaScanare(const TRowView& element) const;

    // changes.cpp
    QList<TElementKind> CheckedKinds() const;
    TGuardedQuery::TGuard ElementGuard(TElementKind kind);
    void CheckExists(int number);
    void CheckMayChangeThisOrder();
    QString WhatMoves(const TOfferToDeliver& offer) const;
    QHash<QString, int> PlacesOfOffers(const QString& field);
    int SeteazaNrDispLivrare(const TOfferToDeliver& offer, TInclExclToataOf choice);
    QStringList IncludeByCode(const QString& field, const QStringList& codes,
                              const QString& notFound);

    TDataModuleTarkonClient& FdmTarkonC;
    QMap<int, QString> FPosturi; ///< the workstations' names, by their numbers
    int FNrDispLiv = 0;
    QString FPerioada;
    bool FFaraDispLivrare = false;
    bool FDoarDispCurenta = false;

    TGuardedQuery FuqDispLiv;
    TQuery FuqOferte;
    TOfertaSel FOffer; ///< the selected one, whose elements are open
    TGuardedQuery FuqFer, FuqAcc, FuqTerm;
};
