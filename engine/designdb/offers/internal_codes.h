#pragma once

#include <QString>

class TDateLoc;

// On SQL Server a plant can refuse the internal codes of an order, by a stored procedure of its
// own.

bool SeFolosescProceduriStocate(const TDateLoc& db);
/// Where there is no such procedure, makes one that accepts everything.
void InitializeazaProcUSP_ValidareCodIntern(TDateLoc& db);

struct TCoduriInterne {
    QString CodIntern;
    QString CodIntern2;
    QString Dealer;
    // Of an order that the database holds
    QString IDUnicOferta = {};
    QString TabelOferte = {};
    int CodUnicComanda = 0;
};
/// Whether they are accepted. What the procedure has to say is shown.
bool VerificaCodIntern(TDateLoc& db, const TCoduriInterne& codes);
