#pragma once

#include "engine/model/fwd.h"
#include "engine/records/accessory.h"
#include "foundation/text/string_list.h"

// The accessories of a whole order: its own list, and one for each window and each panel.

TAccesorii* AccesoriiObj(const TObjComanda* item); ///< none without an item
TAccesorii* AccesoriiPozObj(const TComandaCFU& order, int pozitie);
TAccesorii& AccesoriiFerUsaSauPanou(const TObjComanda& item); ///< in a panel, the panel's
/// The order's own list, and then that of each position.
std::vector<TAccesorii*> ListaToateAcc(const TComandaCFU& order);
/// The order's own list, those of its windows, those of its panels.
std::vector<TAccesorii*> AccessoryLists(const TComandaCFU& order);

/// An entry of one of those lists.
struct TAccessoryPlace {
    TAccesorii* Accesorii = nullptr; ///< none when it wasn't found
    int Index = -1;
};
TAccessoryPlace AccesoriiDupaCodElm(const TComandaCFU& order, int primulCodUnicElm);
// These two are empty when there is none.
TAccesoriu AccesoriuDupaCodElm(const TComandaCFU& order, int primulCodUnicElm);
TAccesoriu AccesoriuPtGenereazaDocumenteAccesoriu(const TComandaCFU& order);

int NumarTotalAccesorii(const TComandaCFU& order);
bool AreAccesoriiIncluseLaListare(const TObjComanda& item); ///< some are listed

// Of those that are included
std::vector<const TAccesoriu*> IncludedAccessories(const TAccesorii& accessories);
bool AreAccesoriiIncluseInComanda(const TComandaCFU& order);
bool AreAccesoriiIncluseInComanda(const TObjComanda& item); ///< of its own
QString ListaSeriiProfileAcc(const TComandaCFU& order);     ///< one on each line
/// Sorted, one on each line. Every accessory without a group is put into "0".
QString GrupeAccesorii(TComandaCFU& order);
/// The values of these script parameters, whose names stand between commas: each once, sorted.
TStringList ListaValoriParametriAccesorii(const TComandaCFU& order, const QString& parametri);
QString ValoriParametriAccesorii(const TComandaCFU& order, const QString& parametri);

void SeteazaApartineDeLaAccesorii(TComandaCFU& order);
void Reseteaza_IndexAccPtDocumenteAccesoriu(TComandaCFU& order);

// What scripts do to the order's own list. Each answers whether it did.
bool AddAccessory(TComandaCFU& order, const QString& code, double quantity, double price);
bool AddOrModifyAccessory(TComandaCFU& order, const QString& code, double quantity, double price,
                          const QString& remark);
bool DeleteAccessory(TComandaCFU& order, const QString& code);
