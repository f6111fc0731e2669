#pragma once

#include "foundation/text/string_list.h"
#include "platform/data/connection.h"

/// Which settings a program lives by: those of the user for desktops, of the machine for services.
enum class TSettingsScope { User, Machine };

/// Where the database is and how to reach it.
struct TServerAddress {
    QString ServerType; ///< "MySQL", "SQL Server", "PostgreSQL"; empty when nothing is set up
    QString HostN;
    QString Database; ///< the design database; the tracking database stands beside it
    QString UserN;
    QString Password;
    QString PortList;          ///< ports to knock at, then the database's own, separated by ","
    int IntarzierePornire = 0; ///< seconds to wait before the first connection

    bool operator==(const TServerAddress&) const = default;
};

/// The address of a database that a program knows already.
TServerAddress AddressOf(const TConnectionSettings& database);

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

/// What the servers are told by the settings of their machine.
struct TServerSettings {
    int PortWebServer = 51000;
    TStringList PosturiFinalWebServer;    ///< workstations that finish a window
    TStringList PosturiFinalAccWebServer; ///< workstations that finish an accessory

    int ClientSrv_Port = 56000;
    int ClientSrv_SessionTimeout = 60; ///< minutes; stored as 1 to 1380
    TStringList ClientSrv_WhiteIPList;
    /// Each session has a connection to the database, whose server has to bear them beside those of
    /// all other programs.
    int ClientSrv_MaxSessions = 90;

    int PortPockletSrv = 57000;
    int PockletSrv_SessionTimeout = 10;      ///< minutes
    int NumarPostPockletSrv = 0;             ///< workstation under which hand-helds register reads
    int NumarPostRefuzLivrarePockletSrv = 0; ///< must have been passed before loading
    bool LaFerUsaDoarCodBareTocPockletSrv = false; ///< windows are scanned by their frame only
    TStringList SeriiExceptateCodbareTocPocklet;   ///< profile series free of that rule
    TAfisProdLivrare AfisProdLiv = TAfisProdLivrare::CodIntern;
    TCodUnicitatePocklet CodUnicitatePocklet = TCodUnicitatePocklet::CodIntern;
    TStringList PrefixeLocatii; ///< of the barcodes of locations
    TStringList SufixeLocatii;

    /// Whether a window of this profile series is scanned by its frame only.
    bool LaFerUsaDoarCodBareTocPockletSrv_SeriePrEx(const QString& profileSeries) const;

    bool operator==(const TServerSettings&) const = default;
};

// Reading raises EFileError when a settings file can't be read. Writing changes only the values
// that differ from `known`, so that what others changed meanwhile stays.

TServerAddress ReadServerAddress(TSettingsScope scope);
void WriteServerAddress(TSettingsScope scope, const TServerAddress& address,
                        const TServerAddress& known);

TServerSettings ReadServerSettings();
void WriteServerSettings(const TServerSettings& settings, const TServerSettings& known);
