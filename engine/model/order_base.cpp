/*
 * Answers questions about an order from the kind of list it was opened from, the accessories it
 * includes and the documents being made. Its read-only and hidden-windows flags are raised here
 * but not lowered again.
 */
#include "engine/model/order_base.h"

TOVOrder::~TOVOrder() = default;

void TOVOrder::SetTipListaLaDeschidere(TTipListaComanda list) {
    FTipListaLaDeschidere = list;
    // Setting another kind of list afterwards leaves the order read-only.
    if (DeschisDinListaDeComenziEx())
        FIsReadOnly = true;
}

bool TOVOrder::EsteOferta() const {
    return FTipListaLaDeschidere == tlOferte;
}

bool TOVOrder::DeschisDinListaDeComenzi() const {
    return FTipListaLaDeschidere == tlComenzi;
}

bool TOVOrder::DeschisDinListaDeComenziEx() const {
    return FTipListaLaDeschidere == tlComenziEx;
}

bool TOVOrder::EsteComandaSauComandaEx() const {
    return DeschisDinListaDeComenzi() || DeschisDinListaDeComenziEx();
}

bool TOVOrder::EsteInclusDoarOGrupaDeAcc() const {
    return !FGrupaAccInclusa.isEmpty() && !SuntExcluseToateAccesoriile();
}

bool TOVOrder::SuntExcluseToateAccesoriile() const {
    return FGrupaAccInclusa == "---";
}

bool TOVOrder::AscundeFerUsi() const {
    if (EsteInclusDoarOGrupaDeAcc() || FSeGenereazaDocumenteAccesoriu)
        FAscundeFerUsi = true;
    return FAscundeFerUsi;
}
