#pragma once

#include "engine/records/order_data.h"

#include <optional>

class TDateLoc;

// The table Clienti. A client is known by its IDUnicClient.

/// The client with exactly this tax number; nobody for blanks.
std::optional<QString> CIFClientExistentSQL(TDateLoc& db, const QString& cif);
std::optional<QString> CodClientExistentSQL(TDateLoc& db, const QString& codClient);

/// False, and `client` stays, when there is none or it can't be read. Only a lost connection
/// raises.
bool CitesteDateClientDinTabel(TDateLoc& db, const QString& idUnicClient, TDateClient& client);
/// One that is there is written over only if asked.
void InregistreazaClientInBazaDeDate(TDateLoc& db, const QString& idUnicClient,
                                     const TDateClient& client, bool chiarDacaMaiExista);
