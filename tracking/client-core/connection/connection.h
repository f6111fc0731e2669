#pragma once

#include "foundation/text/string_list.h"
#include "platform/data/connection.h"
#include "platform/data/query.h"

#include <QDateTime>
#include <QList>

#include <functional>
#include <memory>

struct TOVTarkonTableNames;
class TOVTrsStringsV2;

/// Which settings a program lives by: those of the machine for services, of the user for desktops.
enum class TSettingsScope { User, Machine };

/// What a hand-held shows of a delivery's items.
enum class TAfisProdLivrare {
    CodIntern,
    Nume,
    DirectCodIntern,
    CodUnicOferta,
    DirectCodUnicOferta
};

/// What tells one order from another on a hand-held.
enum class TCodUnicitatePocklet { CodIntern, CodUnicOferta };

/// The outcome of a login with the design program's user name and password.
enum class TMesajLogin { mlOK, mlUserParolaGresita, mlUserDezactivat };

/// Where the database is and how to reach it.
struct TServerAddress {
    QString ServerType; ///< "MySQL", "SQL Server", "PostgreSQL", or empty when not set up
    QString Host;
    QString Database;
    QString User;
    QString Password;
    QString PortList;   ///< ports to knock at, then the database's port, separated by ","
    int StartDelay = 0; ///< seconds to wait before the first connection
};

/// What the servers read from the machine's settings.
struct TServerSettings {
    int PortWebServer = 51000;
    TStringList PosturiFinal;    ///< workstations that finish a window
    TStringList PosturiFinalAcc; ///< workstations that finish an accessory
    int PortPockletSrv = 57000;
    int PockletSrv_SessionTimeout = 10;      ///< minutes
    int NumarPostPockletSrv = 0;             ///< workstation under which hand-helds register reads
    int NumarPostRefuzLivrarePockletSrv = 0; ///< must have been passed before loading
    bool LaFerUsaDoarCodBareTocPockletSrv = false; ///< windows are scanned by their frame only
    TStringList SeriiExceptateCodbareTocPocklet;   ///< profile series free of that rule
    TAfisProdLivrare AfisProdLiv = TAfisProdLivrare::CodIntern;
    TCodUnicitatePocklet CodUnicitatePocklet = TCodUnicitatePocklet::CodIntern;
    TStringList PrefixeLocatii;
    TStringList SufixeLocatii;
    int ClientSrv_Port = 56000;
    int ClientSrv_SessionTimeout = 60; ///< minutes, 1 to 1380
    TStringList ClientSrv_WhiteIPList;
};

/// The connection to the production-tracking database and to the design database beside it, with
/// its settings and the users logged in through it.
class TOVConnection {
public:
    /// Reads the settings; what can't be read is told by SettingsError.
    TOVConnection(TSettingsScope scope, const TOVTrsStringsV2& texts);
    ~TOVConnection();

    // Settings
    TServerAddress Address;
    TServerSettings Server;
    const QString& SettingsError() const;
    /// Writes only what was changed since they were read; raises Exception when it can't.
    void SaveSettings();
    /// True when the frame-only rule holds for windows of this profile series.
    bool LaFerUsaDoarCodBareTocPockletSrv_SeriePrEx(const QString& profileSeries) const;

    // The live connection
    void Connect(); ///< knocks at the ports first; raises EDatabaseError
    void Disconnect();
    bool Connected() const;
    TDbConnection& ucDL();
    TQuery& uQuery(); ///< for one-off statements
    QString ServerType() const { return Address.ServerType; }
    QString SQL_NOW() const;       ///< the dialect's expression for the server's time
    QString SQL_DB_Tarkon() const; ///< goes before the names of tracking tables, ends with "."
    const TOVTarkonTableNames& TblNames() const;
    bool TableExists_Tarkon(const QString& table, bool refresh = false);
    bool TableExists_DL(const QString& table, bool refresh = false); ///< in the design database
    QDateTime ServerTime();

    // Tracking users, known by their badge
    /// Whether the code is a badge; logs its user in, as the second one when two may work at once.
    bool LoginOVTarkon(const QString& code, bool twoUsers);
    void LogOffOVTarkon();
    const QString& UserNameTarkon() const; ///< empty when nobody is logged in
    const QString& FullNameTarkon() const;
    const QString& SecondUserNameTarkon() const;
    const QString& SecondFullNameTarkon() const;
    bool UserNameTarkonEsteAdmin() const;
    /// Gives a user a new badge password, stored as a hash only; the code on the badge is the
    /// user's prefix followed by the password.
    void SetBadgePassword(int userId, const QString& prefix, const QString& password);

    // Users of the design program, known by name and password
    TMesajLogin LoginOV(TDataSet& usersList, const QString& userName, const QString& password);
    const QString& UserNameOV() const;
    const QList<int>& RightsOV() const;       ///< 0 to 43
    const QString& FiltruObligOferte() const; ///< limits the orders that the user sees
    bool HasRightOV(int right) const;

    // Statements that several programs share
    /// Adds the columns that the fields table defines and the summary table lacks.
    void ActualizeazaCampuriCentralizator(const QString& fieldsTable, const QString& summaryTable);
    /// False when the delivery order exists already.
    bool AdaugaDispozitieLivrare(int number);

private:
    struct TState;
    std::unique_ptr<TState> FState;
};

/// A user named "0" without a list of rights holds them all.
bool UtilizatorAreDrept(const QString& userName, int right, const QList<int>& rights);
