#pragma once

#include "engine/model/order.h"

// Which order it is, and where it comes from

/// By the code of the design database where both have one, else by the offer's identifier.
bool IDUnicOfertaSauCodUnic(const TComandaCFU& order, const QString& idUnicOferta, int codUnic);
inline bool RetinutPeserver(const TComandaCFU& order) {
    return order.FTipListaLaDeschidere != tlNu;
}
QDateTime DataTabelSursa(const TComandaCFU& order); ///< invalid unless a year's table holds it
QDateTime DataCreareMin(const TComandaCFU& order);  ///< of the offer and its windows
bool VechimeFerUsiCelMult(const TComandaCFU& order, int nrZile); ///< no window is older
QString DateOferta_FT_Denumire(const TComandaCFU& order);        ///< its glass supplier

// What is among the included items
bool AreFormeNereg(const TComandaCFU& order);
bool AreIntradevarFormeNereg(const TComandaCFU& order, TModInsumareElemente counting);
bool AreSprosuri(const TComandaCFU& order);
bool AreFeronerieDeUsa(const TComandaCFU& order);

// Whether its items go with it
bool ToateElementelePeSeriaComenzii(const TComandaCFU& order);
bool ToateElementeleFolosescSauAuAdausurileComenzii(const TComandaCFU& order);
bool ToateElemNeexLaListareFolosescSauAuAdausurileComenzii(const TComandaCFU& order);
/// Their prices are formed of the same variables as that item's, or else as the first one's.
bool ToateElemNeexLaListareAuAcelasiNumarDeVariabileCuAcelasiCod(const TComandaCFU& order,
                                                                 const TObjComanda* objExtern);
/// `exempluDiferit` gets the name of the first other glass.
bool ToateObiecteleAuTermopanulCom(const TComandaCFU& order, QString& exempluDiferit);
