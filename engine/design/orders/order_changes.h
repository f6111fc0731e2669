#pragma once

#include "engine/model/order.h"

// Changes that are made once for a whole order, and reach its items.

/// Of that name, or all for an empty one; also the default glass.
void SchimbaTermopan(TComandaCFU& order, TTermopan glass, QString denTermDeSchimbat);
void SchimbaSimpluTermopanImplicit(TComandaCFU& order, TTermopan glass); ///< only the default

// Of the items that have the order's series
void SetTipSGTocImplicita(TComandaCFU& order, QString value);
void SetTipSGCcvImplicita(TComandaCFU& order, QString value);
void SetTipGarnituriFer(TComandaCFU& order, const QString& value);
void SetTipGarnituriUsa(TComandaCFU& order, const QString& value);
void SchimbaCuloarePlacare(TComandaCFU& order, TCuloare cladding);

void Set_CuloarePlcObs(TComandaCFU& order, QString obs, QString culDeVerificat);
/// By its code or else its name; one that the order's series doesn't have changes nothing.
void SeteazaScurgere(TComandaCFU& order, const QString& cod, const QString& denumire);
/// Answers the quantity that was replaced.
double SchimbaArticolFeronerie(TComandaCFU& order, const QString& codV, const QString& codN);
void CalculeazaCotePrinDesenareFeronerieDinSet(TComandaCFU& order); ///< lays all hardware out

void StergePreturi(TComandaCFU& order); ///< every price is 0 from now on
void AscundeFerUsiSiStergePreturi(TComandaCFU& order);

void ReseteazaReConsumSiVerificaIy(TComandaCFU& order); ///< all is computed and checked again
void ReseteazaTipImbColtLaToateFerestrele(TComandaCFU& order); ///< they follow the order's
void SeteazaExclusLaListare(TComandaCFU& order, bool value);

struct TDateVanzator {
    QString Cod;
    QString Nume;
    QString Tel;
    QString email;
    QString Functie;
};
void SeteazaDateVanzator(TComandaCFU& order, const TDateVanzator& seller); ///< marks nothing

// Its client and its offer. Whether the client is a company stays, as do the technical approval
// and the number of machine files.
void ReseteazaDateClient(TComandaCFU& order);
void ReseteazaDateOferta(TComandaCFU& order);

// "Introducere.rtf" and "Incheiere.rtf", for an editor. The folder ends with its separator. Each
// answers whether it could.
bool CopiazaInFisierIntroducerea(const TComandaCFU& order, const QString& folder);
bool CopiazaInFisierIncheierea(const TComandaCFU& order, const QString& folder);
bool CopiazaDinFisierIntroducerea(TComandaCFU& order, const QString& folder);
bool CopiazaDinFisierIncheierea(TComandaCFU& order, const QString& folder);
