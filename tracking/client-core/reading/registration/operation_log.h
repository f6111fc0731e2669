#pragma once

#include <QDateTime>
#include <QString>

class TOVConnection;
class TTransaction;

/// What somebody did, for the operation log. Program, users, process and computer are added.
struct TLogEntry {
    QDateTime Data; ///< also tells the year's table
    int CodUnicOferta = 0;
    QString IDUnicOferta;
    QString Obiect;  ///< the element's name
    QString CodBare; ///< never a badge's
    QString Actiune;
    QString Mesaj; ///< what the user was told
    QString CuloareMesaj;
    QString Text;
};

/// The log's word for the colour of a message: "GREEN", "CYAN", "RED", "WHITE" for 0 to 3.
QString NumeCuloareMesaj(int colour);

/// Writes the entry, and makes the table when a new year has begun. Raises EDatabaseError.
void WriteLog(TOVConnection& connection, const TLogEntry& entry);

/// Commits with the entry, or without it when the log refuses: false then.
bool CommitWithLog(TTransaction& transaction, TOVConnection& connection, const TLogEntry& entry);
/// Whether the entry, written by this program, is there.
bool IsLogged(TOVConnection& connection, const TLogEntry& entry);
