#pragma once

#include "tracking/client-core/reading/found/found_element.h"
#include "tracking/client-core/view/internal/element_list.h"
#include "tracking/client-core/view/internal/orders_statement.h"

#include <QCache>
#include <QImage>

struct TVistelBaza::TState {
    TState(TVistelBaza& view, TOVConnection& connection, const TOVTrsStringsV2& texts,
           TFoundElement& found);

    TVistelBaza& View;
    TOVConnection& Connection;
    const TOVTrsStringsV2& Texts;
    TFoundElement& Found;

    bool CitesteListele = false; ///< the cursor moves without being followed
    TQuery Oferte;
    TCondition FiltruAcceptat; ///< the last one that the server took
    TComandaCurenta Comanda;
    TListaElemente Ferestre{FeluriElemente[0]}, Accesorii{FeluriElemente[1]},
        Termopane{FeluriElemente[2]}, Rame{FeluriElemente[3]}, ProfileUnice{FeluriElemente[4]};
    TClientDataSet FereastraAleasa; ///< shares the rows of Ferestre
    bool DoarFereastraAleasa = false;
    /// Of the order's windows, by position and size; at most so many KB.
    QCache<QList<int>, QImage> Desene{64'000};

    // The orders
    std::optional<TComandaCurenta> ComandaCitita() const;
    TAlegereOferte Alegere(bool forWorkstation) const;
    TCondition AlegeTimpul(TAlegereOferte& choice) const;
    void CitesteOferte(bool forWorkstation);

    // The current one's elements
    void DupaMutareInOferte();
    void CitesteListe();
    bool AlegeComandaCitita();
    bool AlegeElementulCitit();
    void DupaMutareInFerestre();

    // Drawing
    std::optional<TRowView> Fereastra(int nrCrt) const;
    QList<int> PosturiFerestre() const;
    QByteArray ImagineStocata(int codUnicElement) const;
    QImage Imagine(const TRowView& window, const QSize& pixels);
};
