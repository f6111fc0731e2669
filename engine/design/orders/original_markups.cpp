/*
 * Reads the markup texts anew, first for the order and then for its windows and panels.
 */
#include "engine/design/orders/original_markups.h"

#include "engine/functions/prices/markups.h"
#include "engine/model/item.h"
#include "engine/model/order.h"

void PreiaAdausuriGeneraleOriginale(TComandaCFU& order) {
    const TOVEngineBase& engine = order.FOVEng;
    // Must come first: it may rename the order's set, and the searches for items start from that
    // name.
    order.SetAdausuri(
        CautaAdausPentruPreluareOrig(engine, order.FDenSetAdausuri, order.FSerieProfile));
    for (TObjComanda* item : order.ToateFerestreleSiPanourile()) {
        const QString& series = item->FSerieProfile;
        if (series == order.FSerieProfile) {
            item->SetAdausuri({});
            continue;
        }
        QString set = order.FDenSetAdausuri; // only the order's own series may rename the order's
        item->SetAdausuri(CautaAdausPentruPreluareOrig(engine, set, series));
        // Montage markups that an item already has are kept.
        if (item->FAdausuriMontaj.isEmpty())
            item->SetAdausuriMontaj(CautaAdausMontajPentruPreluareOrig(engine, set, series));
    }
}
