/*
 * Helps an order or a panel take in an item: limits their number, builds a window from a shape and
 * fills in the markups of a differing series.
 */
#include "engine/design/items/new_items.h"

#include "engine/design/items/new_windows.h"
#include "engine/functions/prices/markups.h"
#include "engine/model/order.h"
#include "platform/base/error_text.h"

void CheckRoomForItem(size_t count) {
    // `count` is the number before the new item: with 998 one more fits, with 999 it doesn't.
    if (count >= 999)
        throw EDoNotSendException(ErrorText("An order or a panel holds at most 999 items"));
}

std::unique_ptr<TFereastraUsa> NewWindowAt(TOVEngineBase& engine, int pozitie, TNewWindow window,
                                           std::unique_ptr<TFormaNereg> shape) {
    if (!shape)
        throw Exception("AdaugaFerUsa: no shape");
    window.Pozitie = pozitie;
    // Read before the shape is moved into BuildWindow.
    window.Culoare = shape->Latura()->FProfil.GetCulori();
    return BuildWindow(engine, window, std::move(shape));
}

void TakeMarkupsOfSeries(TObjComanda& item, const TComandaCFU& order) {
    // Markups of spaces alone count as none.
    if (!item.FAdausuri.trimmed().isEmpty() || item.FSerieProfile == order.FSerieProfile)
        return;
    item.FAdausuri = CautaAdaus(item.FOVEng, order.FDenSetAdausuri, item.FSerieProfile);
    item.FAdausuriMontaj = CautaAdausMontaj(item.FOVEng, order.FDenSetAdausuri, item.FSerieProfile);
}
