#pragma once

#include "engine/designdb/offers/offer_state.h"
#include "engine/model/order.h"

class IGenericProgressBar;
struct TOpenOptions;

// Reading an order from where its file is kept. The list that it comes from decides how it is
// saved. None of these takes its lock. Only a lost connection raises.

struct TComandaDeschisa {
    std::unique_ptr<TComandaCFU> Comanda; ///< null when it can't be opened
    QString MesajEroare;                  ///< why not
};

TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, const TOfferKey& offer);
TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, int year,
                                              const QString& idUnicOferta);
/// The current one of a list of offers.
TComandaDeschisa DeschideFisierDinListaOferte(TOVEngineBase& engine, const TDataSet& list);

// These two include only the elements that their row names.
TComandaDeschisa DeschideFisierComanda(TOVEngineBase& engine, int codUnic);
/// `table` is either of the year's two.
TComandaDeschisa DeschideFisierComandaEx(TOVEngineBase& engine, const QString& table, int codUnic);

// These two need no design database.
TComandaDeschisa DeschideFisierDinStream(TOVEngineBase& engine, const QByteArray& file,
                                         const TOpenOptions& options);
/// A predefined shape of the catalogue, by its path below "FormePredef".
TComandaDeschisa DeschideFormePref(TOVEngineBase& engine, const QString& path,
                                   TTipVerificareComanda check = tvcNu,
                                   IGenericProgressBar* progress = nullptr);
