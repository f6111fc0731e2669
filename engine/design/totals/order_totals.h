#pragma once

#include "engine/model/order.h"

// How much an order holds. Counts are of pieces: those of a panel's window count once for each
// piece of the panel. Where `counting` isn't asked for, what is included counts.

/// The same for its coupling profiles, additional profiles and accessories.
bool PrLegAdausTocAccCounted(const TPanou& panel, TModInsumareElemente counting);
std::vector<TFereastraUsa*> CountedWindows(const TComandaCFU& order, TModInsumareElemente counting);

// Windows and doors
using TBucPerFerUsaFunc = std::function<int(const TFereastraUsa&)>;
int NrTotalFerUsi(const TComandaCFU& order, TModInsumareElemente counting,
                  const TBucPerFerUsaFunc& bucPerFerUsa); ///< so many for each piece
int NrTotalFerestreUsi(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalTipObj(const TComandaCFU& order, const QString& roTipObj, TModInsumareElemente counting);
int NrTotalFerestre(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalUsi(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalUsiBalcon(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalUsiDupaFeronerie(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalFormeNereg(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalFerCuSprosuriTip(const TComandaCFU& order, TTipSpros tip, TModInsumareElemente counting);

// Their parts
int NrTotalOchiFix(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalPaneluri(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalTermopane(const TComandaCFU& order, TModInsumareElemente counting);
int NrTotalRame(const TComandaCFU& order);
int NrTotalCcv(const TComandaCFU& order);
int NrBolte(const TComandaCFU& order);
int NumarProfileCuBolta(const TComandaCFU& order); ///< of all windows, with their additional bars

// Positions
int NrTotalPozitii(const TComandaCFU& order, TModInsumareElemente counting);
int NrPozitiiIncluse(const TComandaCFU& order, TModInsumareElemente counting); ///< each once
/// Panels that have more than their windows.
int NrTotalPrLegAdausTocAcc(const TComandaCFU& order, TModInsumareElemente counting);

// Areas in m²; the last two also of what isn't included
double SuprafataTotalaTamplarieMP(const TComandaCFU& order);
double SuprafataTotalaTamplarieMPBrut(const TComandaCFU& order);
double SuprafataTotalaTamplarieMPTotal(const TComandaCFU& order);
double SuprafataTotalaTamplarieMPBrutTotal(const TComandaCFU& order);

// Prices, as the last calculation left them. `precizie` is a decimal position: −2 for cents.
double DeterminaValoareComanda(const TComandaCFU& order, int precizie); ///< less the discount
double ValoareComanda(const TComandaCFU& order, int precizie); ///< the offer's total, if it has one
double PretFaraTVA(const TComandaCFU& order);
double PretAccComandaFaraTVA(const TComandaCFU& order); ///< of its own accessories
double ValVariabilaAdausuriInsumata(const TComandaCFU& order, const QString& denumire);
int NumarVariabileAdausuri(const TComandaCFU& order); ///< the most that an item has
