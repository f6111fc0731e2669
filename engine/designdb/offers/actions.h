#pragma once

#include <QString>

class TDateLoc;

/// What a user did, for the month's table of actions.
struct TActiune {
    QString Actiune;
    int CodUnicOferta = 0;
    int CodUnicComanda = 0;
    QString IDUnicOferta = {};
    QString CodIntern = {};
    QString CodIntern2 = {};
    QString NumeFisier = {};
    QString Obs = {};
};

/// This month's table, which it makes when that is missing: so it stands before a transaction.
class TActionLog {
public:
    explicit TActionLog(TDateLoc& db);
    void Write(const TActiune& action) const; ///< of the current user, at the server's time

private:
    TDateLoc& FDb;
    QString FTable;
};

inline void InregistrareActiunePeServer(TDateLoc& db, const TActiune& action) {
    TActionLog(db).Write(action);
}
