#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

#include <QDateTime>
#include <QStringList>

// Orders that have no row yet get one.

struct TCopieInregistrata {
    TResultInregCopieOf Rezultat = ricoNedefinit;
    QStringList Erori; ///< also what is only worth knowing
    QString IDUnicOferta;
    QDateTime DataTabOf;
    QString NumeClient;
    QByteArray Fisier; ///< as it was stored
};
/// Makes an offer of an order file that a dealer or another installation has sent, with its client;
/// where the engine is set to, also an order of the elements that the file names, if their material
/// can be calculated. All or nothing. `nrCheiePrimire` names the sender in the errors.
TCopieInregistrata InregistreazaCopieInBazaDeDate(TOVEngineBase& engine, const QByteArray& file,
                                                  const QString& nrCheiePrimire = {});
TCopieInregistrata InregistreazaCopieInBazaDeDate(TComandaCFU& opened,
                                                  const QString& nrCheiePrimire = {});
TResultInregCopieOf InregistreazaCopieDinFisier(TOVEngineBase& engine, const QString& fileName);

struct TExpeditorOferta {
    QString Dealer = {};
    QString CodPunctOfertare = {}; ///< the order's own when this is empty
};
/// Only the row of the list, without its file.
void InregistreazaDoarInTabelOferte(TComandaCFU& order, const QString& table,
                                    const TExpeditorOferta& sender, int codUnicOferta);
/// Writes it anew; false when it isn't there. What only the row knows stays: its saves, marks and
/// lock, and what it became in production.
bool ActualizeazaInTabelOferte(TComandaCFU& order, const QString& table, int codUnicOferta);

// Open the queries that reports read on an order's row. One that has none gets it in Oferte_Temp.
// Without an order uqOferteB is opened with no row.

void SeteazaSQLQueryOferteBCuID_Temp(TOVEngineBase& engine, TComandaCFU* order); ///< uqOferteB
/// uqTabelSursaOferta, in the list that the order came from.
void SeteazaSQLQueryTabelSursaOferta(TOVEngineBase& engine, TComandaCFU* order);
