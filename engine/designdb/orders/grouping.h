#pragma once

#include "engine/model/fwd.h"

#include <QStringList>

// Lists of elements: see engine/design/orders/element_list.h.

/// Into which orders an offer goes, as the settings group its items: a list for each, one at least.
/// Unless its windows are hidden, each of them stands in exactly one.
QStringList ElementListsOfOrders(TComandaCFU& offer);

/// Older lists name a whole panel by its position: here its parts and its windows stand for it.
QString AjusteazaElementeLaV12(const TComandaCFU& order, const QString& elemente);

/// The list of a placed order as it stands now: elements were added and deleted since, and that has
/// moved others.
QString ElementeActuale(const TComandaCFU& order);

struct TElementeImpartite {
    int Refusal = 0;   ///< see ImparteComanda
    QString ElmV = {}; ///< what stays
    QString ElmN = {}; ///< what moves
};
/// Takes what the user has chosen out of an order's list, which is applied to it.
TElementeImpartite SplitElementList(const TComandaCFU& order, const QString& elemente,
                                    const QString& chosen);
