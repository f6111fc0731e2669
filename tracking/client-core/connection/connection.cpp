#include "foundation/network/port_knocking.h"
#include "foundation/schema/database.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"
#include "tracking/client-core/connection/internal/state.h"

#include <QCoreApplication>

namespace {

TConnectionSettings ConnectionSettings(const TServerAddress& address) {
    TConnectionSettings settings;
    settings.Dialect = DialectFromProviderName(address.ServerType);
    settings.Host = address.HostN;
    settings.Port = ParseazaListaPorturi(address.PortList).Port;
    settings.Database = address.Database;
    settings.User = address.UserN;
    settings.Password = address.Password;
    // Where the design program keeps its tables on PostgreSQL; without that schema, the usual one.
    settings.Schema = "orvanta, public";
    settings.ApplicationName = QCoreApplication::applicationName();
    // A worker is waiting.
    settings.ConnectTimeout = 5;
    settings.SilenceTimeout = 12;
    settings.IdleTransactionTimeout = 5;
    return settings;
}

/// With the servers' own account where this one is incomplete, or hasn't connected as it is.
TServerAddress AddressForServers(TServerAddress address, const TServerAddress& failed,
                                 const TServerAddress& ofServers) {
    const bool isIncomplete =
        address.UserN.isEmpty() || (address.Password.isEmpty() && address.UserN == ofServers.UserN);
    if (!ofServers.UserN.isEmpty() && (address == failed || isIncomplete)) {
        address.UserN = ofServers.UserN;
        address.Password = ofServers.Password;
    }
    return address;
}

QString WhereToEnterAServer(TSettingsScope scope) {
    if (scope == TSettingsScope::User)
        return ErrorText("No database server has been entered yet. It is entered in the settings.");
    return ErrorText("No database server has been entered yet for this computer's servers. It is "
                     "entered in Korbel, under \"Settings\" and then \"Server settings\".");
}

} // namespace

TOVConnection::TOVConnection(TSettingsScope scope, const TOVTrsStringsV2& texts)
    : FState(std::make_unique<TState>(texts)) {
    FState->Scope = scope;
    try {
        Address = FState->StoredAddress = ReadServerAddress(scope);
        Server = FState->StoredServer = ReadServerSettings();
    } catch (const EFileError& error) {
        FState->WhyUnread = error.Message();
    }
}

TOVConnection::~TOVConnection() = default;

QString TOVConnection::SettingsError() const {
    const QString& reason = FState->WhyUnread;
    return reason.isEmpty() ? "" : FState->TS.rsEroareLaCitireDinRegistry + "\r\n" + reason;
}

void TOVConnection::SaveSettings(
    TSettingsScope scope, const std::function<bool(const TServerAddress& ofServers)>& mayReplace) {
    try {
        if (scope == FState->Scope) {
            WriteServerAddress(scope, Address, FState->StoredAddress);
            FState->StoredAddress = Address;
        } else if (!Address.Database.isEmpty()) {
            const TServerAddress ofServers = ReadServerAddress(scope);
            if (!mayReplace || mayReplace(ofServers))
                WriteServerAddress(
                    scope, AddressForServers(Address, FState->FailedAddress, ofServers), ofServers);
        }
        if (scope == TSettingsScope::Machine) {
            WriteServerSettings(Server, FState->StoredServer);
            FState->StoredServer = Server;
        }
    } catch (const EFileError& error) {
        if (scope == TSettingsScope::User)
            throw;
        throw EFileError(FState->TS.rsEroareLaSalvareFaraDrepturi + "\r\n" + error.Message());
    }
}

void TOVConnection::Connect() {
    TDbConnection& connection = FState->Connection;
    if (connection.Connected())
        return;
    FState->FailedAddress = Address; // until it has connected
    if (Address.ServerType.isEmpty()) {
        // A desktop program has told its user already what it couldn't read.
        const bool isUnread =
            FState->Scope == TSettingsScope::Machine && !SettingsError().isEmpty();
        throw EDoNotSendException(isUnread ? SettingsError() : WhereToEnterAServer(FState->Scope));
    }
    const auto knock = [address = Address] {
        BateLaPorturi(address.HostN, ParseazaListaPorturi(address.PortList).Knock);
    };
    connection.Close();
    connection.ReopenWhenLost({});
    connection.SetSettings(ConnectionSettings(Address));
    knock();
    connection.Open();
    try {
        // Tracking tables are made beside a design database only, wherever a typing error leads.
        const QString tracking = TrackingDatabase(connection.Dialect(), Address.Database);
        if (!DatabaseExists(connection, tracking) && !connection.TableExists("UsersList"))
            throw Exception(FormatText(FState->TS.rsBazaDateOrvantaInvalida, {Address.Database}));
        FState->Tracking.Conectare_OVTarkon();
    } catch (...) {
        connection.Close();
        throw;
    }
    FState->FailedAddress = {};
    connection.ReopenWhenLost(knock);
    FState->Badges.Forget();
}

void TOVConnection::Disconnect() {
    FState->Connection.Close();
}

bool TOVConnection::Connected() const {
    return FState->Connection.Connected();
}

TDbConnection& TOVConnection::ucDL() {
    return FState->Connection;
}

TQuery& TOVConnection::uQuery() {
    return FState->Query;
}

TDialect TOVConnection::Dialect() const {
    return FState->Connection.Dialect();
}

QString TOVConnection::SQL_NOW() const {
    return Dialect() == TDialect::SqlServer ? "GETDATE()" : "NOW()";
}

QString TOVConnection::SQL_DB_Tarkon() const {
    return TblNames().SQL_DB;
}

const TOVTarkonTableNames& TOVConnection::TblNames() const {
    return FState->Tracking.TblNames();
}

QDateTime TOVConnection::DataDePeServer() {
    return FState->Connection.ServerTime();
}

bool TOVConnection::TableExists_Tarkon(const QString& table, bool refresh) {
    return FState->Tracking.TableExists(table, refresh);
}

bool TOVConnection::TableExists_DL(const QString& table, bool refresh) {
    return FState->Connection.TableExists(table.section('.', -1), {}, refresh);
}
