/*
 * Puts together the short names of items and fillings for labels, and a filter for the offers
 * behind a range of windows. A name starts from the item's code or from its type letters and
 * position, depending on a switch of its order. Names of fillings build on those of the window or
 * panel and add a suffix with the filling's number.
 */
#include "engine/design/names/short_names.h"

#include "engine/core/engine_base.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_filters.h"
#include "engine/vocabulary/short_names.h"
#include "foundation/translation/messages.h"

namespace {

// An item that belongs to no order goes by its position.
bool GoesByItsCode(const TObjComanda& item) {
    return item.ParinteComanda() && item.ParinteComanda()->FswSeFolosesteCodifElemente;
}

QString TypeLettersOf(const TObjComanda& item) {
    return ROTipObjToIndiceObj(item.FOVEng.RS(), item.FTip);
}

QString FillingSuffix(const TObjComanda& window, int number) {
    return '-' + window.FOVEng.RS().rsIPOchi + QString::number(number);
}

} // namespace

QString ObiectCom(const TObjComanda& item) {
    return ObiectComandaCodObj(item.FPozitie, TypeLettersOf(item), {},
                               GoesByItsCode(item) ? item.FCodObj : QString());
}

QString ProdusPrescurtat(const TObjComanda& item) {
    if (GoesByItsCode(item))
        return item.FCodObj;
    const int position = item.FPozitie;
    // Both parts are written without leading zeros: 7 gives "F7", and 3005 gives "F3.5".
    return TypeLettersOf(item) + (position < 1000
                                      ? QString::number(position)
                                      : QString("%1.%2").arg(position / 1000).arg(position % 1000));
}

QString ProdusPrescurtat(const TComandaCFU& order) {
    return DoarFisierComanda(order);
}

QString CodTermopanInObj(const TOchi& opening) {
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    QString name = ProdusPrescurtat(window);
    // In a panel the name is begun again from the panel's, which may be its code; the window then
    // adds its letters and its number within the panel, 5 for 3005.
    if (const TPanou* panel = window.FParintePanou)
        name = ProdusPrescurtat(*panel) + '-' + TypeLettersOf(window) +
               QString::number(window.FPozitie % 1000);
    return name + FillingSuffix(window, NrUmplutura(window, opening));
}

QString Accesoriu_ApartineDe(const TFereastraUsa* window, int nrOchi) {
    if (!window)
        return {};
    const TOchi* opening = window->OchiDupaNr(nrOchi);
    // An opening number that the window doesn't have leaves the name of the window alone.
    return ObiectCom(*window) +
           (opening ? FillingSuffix(*window, NrPrimeiUmpluturi(*window, opening, ppSus)) : "");
}

QString FiltruCodUnicOfertaDinFer(const std::vector<TFereastraUsa*>& windows, int first, int last) {
    const int count = int(windows.size());
    // `last` is included, hence the + 1: of five windows, 1 and 2 select the second and the third.
    // An end past the list is cut to its size, and a range that runs backwards selects nothing.
    const int end = last < 0 || last >= count ? count : last + 1;
    QList<int> codes;
    for (int i = std::max(first, 0); i < end; ++i) {
        if (const TComandaCFU* order = windows[size_t(i)]->ParinteComanda())
            codes.append(order->FDateOferta.CodUnicOferta);
    }
    return FiltruCoduriUniceOferta(codes);
}
