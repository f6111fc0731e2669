#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/offers/internal_codes.h"
#include "engine/designdb/offers/offer_state.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/upgrade.h"
#include "foundation/design-tables/tables.h"
#include "foundation/network/port_knocking.h"
#include "foundation/records/program_version.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/ciphers.h"
#include "foundation/translation/messages.h"
#include "platform/data/spelling.h"

#include <QDir>
#include <QScopeGuard>
#include <QSysInfo>
#include <QThread>

struct TDateLoc::TServer {
    TConnectionSettings Settings;
    QList<int> PortsToKnock = {};
};

namespace {

constexpr int ReconnectPauseMs = 3000;

TConnectionSettings LocalFile(const TOVEngineBase& engine) {
    TConnectionSettings settings;
    settings.Dialect = TDialect::Sqlite;
    settings.Database = engine.VarOV().Path.sDateLocalePath + "orvanta.sqlite";
    return settings;
}

TConnectionSettings ServerOfSettings(const TOVEngineBase& engine) {
    const TSetariOV& ini = engine.SetariOV();
    for (const TDialect dialect : {TDialect::MySql, TDialect::SqlServer, TDialect::PostgreSql}) {
        if (ini.ConectareDateLocale_ServerType != ProviderName(dialect))
            continue;
        TConnectionSettings settings;
        settings.Dialect = dialect;
        settings.Host = ini.ConectareDateLocale_HostName;
        settings.Port = ParseazaListaPorturi(ini.ConectareDateLocale_PortNum).Port;
        settings.Database = ini.ConectareDateLocale_DataBase;
        settings.User = ini.ConectareDateLocale_UserName;
        settings.Password = ParolaServer(engine);
        return settings;
    }
    return LocalFile(engine);
}

/// Where the server is entered.
QString InLocalINI(const TOVEngineBase& engine, const QString& problem) {
    return engine.VarOV().Path.sRootPath + "Local.INI: " + problem;
}

/// What may be the reason why a server isn't reached or lets nobody in.
QString EmptySettings(const TOVEngineBase& engine) {
    const TSetariOV& ini = engine.SetariOV();
    QStringList empty;
    for (const auto& [key, value] : {std::pair{"HostName", ini.ConectareDateLocale_HostName},
                                     {"UserName", ini.ConectareDateLocale_UserName},
                                     {"Password", ParolaServer(engine)}})
        if (value.isEmpty())
            empty.append(key);
    return empty.isEmpty() ? QString()
                           : " (" + InLocalINI(engine, "no " + empty.join(", no ")) + ')';
}

/// A MySQL server that does so takes no changes from sessions that read what others commit.
bool LogsStatements(TDbConnection& connection) {
    const auto isSet = [&](const QString& name, const QString& value) {
        return connection
            .QueryValue("SHOW VARIABLES WHERE Variable_name=:1 AND Value=:2", {name, value})
            .isValid();
    };
    return isSet("log_bin", "ON") && isSet("binlog_format", "STATEMENT");
}

void PrepareSession(TDbConnection& connection, bool readsUncommitted) {
    if (connection.Dialect() == TDialect::Sqlite)
        for (const char* pragma : {"PRAGMA page_size=4096", "PRAGMA busy_timeout=1000",
                                   "PRAGMA locking_mode=NORMAL", "PRAGMA synchronous=NORMAL"})
            connection.Execute(pragma);
    if (connection.Dialect() == TDialect::SqlServer)
        connection.Execute("SET LOCK_TIMEOUT 10000");
    // MySQL's usual level also locks the room between rows, where others are adding theirs: of two
    // users who save at once, one would fail.
    if (connection.Dialect() == TDialect::MySql && !LogsStatements(connection))
        connection.Execute("SET SESSION TRANSACTION ISOLATION LEVEL READ COMMITTED");
    if (readsUncommitted)
        connection.Execute("SET TRANSACTION ISOLATION LEVEL READ UNCOMMITTED");
}

bool SaMarcatReadUnCommited(TDateLoc& db) {
    return StoredMark(db, "SQL", "IsolationLevel", "ValStr") == "ReadUnCommitted";
}

/// Data of another major version belongs to other programs, which go on using it. Answers why this
/// one can't; nothing when it can.
QString VerificaVersiunea(TDateLoc& db) {
    const int stored = StoredVersion(db);
    const TZDVersion data{stored / 1000000, stored / 1000 % 1000, stored % 1000};
    const TZDVersion program = VersiuneCurenta();
    if (stored == 0 || data.Major == program.Major)
        return {};
    if (data.Major < program.Major)
        return QString(
                   "The data is of version %1, which version %2 of the program doesn't take over")
            .arg(data.ToString(), program.ToString());
    const QString reason = FormatText(db.FOVEng.RS().rsVersiuneXMaiVecheDecatXPeServer,
                                      {program.ToString(), data.ToString()});
    db.FOVEng.ShowMessage(reason);
    return reason;
}

} // namespace

QString ParolaServer(const TOVEngineBase& engine) {
    const QString& key = engine.VarOV().Keys.Connection;
    return key.isEmpty() ? QString()
                         : CitesteTextCodificat(engine.SetariOV().ConnectionPasswordFile(), key);
}

TRezultatConectare TDateLoc::Conecteaza(const TOptiuniConectare& options) {
    CloseAll();
    Disconnect();
    auto giveUp = qScopeGuard([this] { Disconnect(); });
    const auto hideStatus = qScopeGuard([this] { FOVEng.AscundeMesajStare(); });

    TServer server{LocalFile(FOVEng)};
    if (options.Server && !options.StartCuConectareLaSQLite) {
        server = {*options.Server};
    } else if (!options.StartCuConectareLaSQLite) {
        TSetariOV& ini = FOVEng.SetariOV();
        ini.CitesteSetariINI();
        server = {ServerOfSettings(FOVEng),
                  ParseazaListaPorturi(ini.ConectareDateLocale_PortNum).Knock};
        if (server.Settings.Dialect == TDialect::Sqlite && !options.FallsBackToSqlite)
            throw EDatabaseError(
                InLocalINI(FOVEng, "ServerType has to be MySQL, SQL Server or PostgreSQL"));
    }

    TRezultatConectare result;
    try {
        Open(server);
        result.Reason = VerificaVersiunea(*this);
    } catch (const EDatabaseError& error) {
        result.Reason = error.Message();
        if (!options.Server && !IsSqlite())
            result.Reason += EmptySettings(FOVEng);
        FOVEng.ShowMessage(result.Reason);
    }
    if (!result.Reason.isEmpty()) {
        if (IsSqlite() || !options.FallsBackToSqlite)
            throw EDatabaseError(result.Reason);
        FOVEng.ShowMessage(FOVEng.RS().rsProgramulVaPorniCuDateleLocaleLocal);
        result.FellBackToSqlite = true;
        Open({LocalFile(FOVEng)});
    }
    BringIntoUse();
    giveUp.dismiss();
    return result;
}

void TDateLoc::Open(const TServer& server) {
    TConnectionSettings settings = server.Settings;
    settings.ApplicationName =
        "Orvanta " + VersiuneCompletaText() + " - " + QSysInfo::machineHostName();
    if (settings.Dialect == TDialect::PostgreSql)
        settings.Schema = "orvanta, public";
    ucDL.Close();
    ucDL.SetSettings(settings);
    FPortKnockingList = IsSqlite() ? QList<int>() : server.PortsToKnock;
    FOVEng.VarOV().sDateLocalePeServerX = ProviderName(settings.Dialect);
    FOVEng.AfiseazaMesajStare(FOVEng.RS().rsSeConecteazaLaServer + ' ' +
                              ProviderName(settings.Dialect));

    if (IsSqlite())
        QDir().mkpath(QFileInfo(settings.Database).path());
    BateLaPorturi(settings.Host, FPortKnockingList);
    ucDL.Open();
    FReadsUncommitted = Dialect() == TDialect::SqlServer && SaMarcatReadUnCommited(*this);
    PrepareSession(ucDL, FReadsUncommitted);
}

void TDateLoc::BringIntoUse() {
    if (TableExists("OV_Ver") && !TableExistsNow("Clienti"))
        throw EDatabaseError(
            FormatText(FOVEng.RS().rsBazaDateOrvantaInvalida, {ucDL.Settings().Database}));
    RegisterSpellings(DesignTables());
    RegisterSpellings(QStringList{"SourceTable", "TotalCercevele"});
    PregatesteTabelele(*this);
    PregatesteComponentele();
    PreiaCampuriSupOferta(*this);

    FSetariDateLoc = std::make_unique<TSetariDateCDS>(uqSetariDateLoc);
    FOVEng.DateLoc.Set(this);
    FOVEng.DesignDatabase.Set(this);
    FOVEng.SetariOV().CitesteSetariDateLoc();
    if (!FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        StergeOferteAbandonate(*this);
    InitializeazaProcUSP_ValidareCodIntern(*this);
    SeteazaSQLQueryComenzi(*this, uqComenzi2);
    RefaceListele();

    // Not before: the work above relies on a lock that goes with its connection.
    ucDL.ReopenWhenLost([this] { Reconnect(ucDL); });
    ucDLUpdateOpti.ReopenWhenLost([this] { Reconnect(ucDLUpdateOpti); });
}

void TDateLoc::Disconnect() {
    if (FOVEng.DateLoc.IsSet() && &FOVEng.DateLoc() == this) {
        FOVEng.DateLoc.Set(nullptr);
        FOVEng.DesignDatabase.Set(nullptr);
    }
    for (TDbConnection* connection : {&ucDL, &ucDLUpdateOpti})
        connection->ReopenWhenLost({});
    FSetariDateLoc.reset();
    for (TQuery* query : Queries())
        query->Close();
    for (TDbConnection* connection : {&ucDL, &ucDLUpdateOpti})
        connection->Close();
    FColumns.clear();
    FRights->Refresh();
}

TDbConnection& TDateLoc::ucDLUpdateOpti_Connect() {
    if (!ucDLUpdateOpti.Connected()) {
        ucDLUpdateOpti.SetSettings(ucDL.Settings());
        Reconnect(ucDLUpdateOpti);
    }
    return ucDLUpdateOpti;
}

// The first try is made at once. A service then logs why, and goes on trying for its main
// connection until it is stopped; a user is asked.
void TDateLoc::Reconnect(TDbConnection& connection) {
    const auto isStopped = [this] {
        return FOVEng.ServiceTerminated && FOVEng.ServiceTerminated();
    };
    bool isLogged = false;
    const auto triesAgain = [&](const QString& reason) {
        if (FOVEng.LogShowMessage() && FOVEng.ServiceTerminated && &connection == &ucDL) {
            if (!std::exchange(isLogged, true))
                FOVEng.AddToLog(reason);
            for (int waited = 0; waited < ReconnectPauseMs && !isStopped(); waited += 100)
                QThread::msleep(100);
            return !isStopped();
        }
        const TOVTrsStringsV2& rs = FOVEng.RS();
        return FOVEng.MessageDlg(rs.rsEroareDeComunicatieServer + "\r\n" +
                                     rs.rsSeVaIncercaReconectarea,
                                 TMessageKind::Error, {TAnswer::Ok, TAnswer::Cancel});
    };
    while (true) {
        try {
            BateLaPorturi(connection.Settings().Host, FPortKnockingList);
            connection.Open();
            break;
        } catch (const EDatabaseError& error) {
            if (isStopped() || !triesAgain(error.Message()))
                throw EDatabaseError(error.Message(), EDatabaseError::TKind::ConnectionLost);
        }
    }
    PrepareSession(connection, FReadsUncommitted);
}
