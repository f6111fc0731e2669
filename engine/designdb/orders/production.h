#pragma once

#include "engine/designdb/offers/offer_state.h"
#include "engine/model/fwd.h"

#include <QStringList>

#include <functional>

class IGenericProgressBar;

// An offer passes into production as one order or several, each with a part of its elements and a
// copy of its file. An order can be split again.

struct TCodUnicSiElemente {
    int CodUnic = 0;
    QString Elemente;
};

/// Hands the consumption to the plant's own system: that of the order, or its sum.
using TExportaConsumProc = std::function<void(const QString& denFisier, TDataSet& consum,
                                              TComandaCFU& order, bool totalPerComanda)>;

struct TOptiuniTrecere {
    QStringList* ListaMesaje = nullptr; ///< takes the messages, which are shown otherwise
    std::function<void(bool)> AfiseazaMesajeTree = {}; ///< shows those of the calculation
    TExportaConsumProc ExportaConsum = {};             ///< an error of it is logged
    IGenericProgressBar* Progress = nullptr;
};

/// Makes all of its orders and marks the offer, or does neither. Answers none when there is no such
/// offer, or it can't be opened or calculated. The caller holds its lock.
std::vector<TCodUnicSiElemente> TreceOfertaInProductie(TOVEngineBase& engine,
                                                       const TOfferKey& offer,
                                                       const TOptiuniTrecere& options = {});

/// Answers which of an order's elements are to move into a new one.
using TProcImpartireElementeComanda =
    std::function<QString(TComandaCFU& order, const QString& elemente)>;

struct TComandaImpartita {
    /// Of the new order. Below 0 nothing was done:
    /// −2 another user has it open, −3 there is no such order, −4 its file can't be opened,
    /// −5 a list of accessories isn't understood, −6 none or all of them were chosen,
    /// −7 none of its elements was chosen, −8 all were, −9 saving was refused.
    int CodUnic = 0;
    QString ElmV = {}; ///< what stays in the old order
    QString ElmN = {};
};
/// Takes the order's lock for this, unless the caller holds it.
TComandaImpartita ImparteComanda(TOVEngineBase& engine, int codUnic,
                                 const TProcImpartireElementeComanda& choose, bool takesLock = true,
                                 IGenericProgressBar* progress = nullptr);
