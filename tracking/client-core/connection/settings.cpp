#include "tracking/client-core/connection/settings.h"

#include "foundation/text/ciphers.h"
#include "foundation/text/lists.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/settings/settings.h"

#include <QRandomGenerator>

namespace {

constexpr char Section[] = "\\SOFTWARE\\Norvend\\OVTarkon";
constexpr char PasswordKey[] = "Parola";
constexpr char OctetKey[] = "OctetParola"; ///< what passwords are scrambled with

/// The settings by the names that they are stored under.
template <class TAction>
void ForEachAddressSetting(const TAction& action) {
    action("ServerType", &TServerAddress::ServerType);
    action("HostName", &TServerAddress::HostN);
    action("DataBase", &TServerAddress::Database);
    action("UserName", &TServerAddress::UserN);
    action("PortNum", &TServerAddress::PortList);
    action("IntarzierePornire", &TServerAddress::IntarzierePornire);
}

template <class TAction>
void ForEachServerSetting(const TAction& action) {
    action("PortWebServer", &TServerSettings::PortWebServer);
    action("PosturiFinal", &TServerSettings::PosturiFinalWebServer);
    action("PosturiFinalAcc", &TServerSettings::PosturiFinalAccWebServer);
    action("ClientSrv_Port", &TServerSettings::ClientSrv_Port);
    action("ClientSrv_SessionTimeout", &TServerSettings::ClientSrv_SessionTimeout);
    action("ClientSrv_WhiteIPList", &TServerSettings::ClientSrv_WhiteIPList);
    action("ClientSrv_MaxSessions", &TServerSettings::ClientSrv_MaxSessions);
    action("PortPockletSrv", &TServerSettings::PortPockletSrv);
    action("PockletSrv_SessionTimeout", &TServerSettings::PockletSrv_SessionTimeout);
    action("NumarPostPockletSrv", &TServerSettings::NumarPostPockletSrv);
    action("NumarPostRefuzLivrarePockletSrv", &TServerSettings::NumarPostRefuzLivrarePockletSrv);
    action("LaFerUsaDoarCodBareTocPockletSrv", &TServerSettings::LaFerUsaDoarCodBareTocPockletSrv);
    action("SeriiExceptateCodbareTocPocklet", &TServerSettings::SeriiExceptateCodbareTocPocklet);
    action("AfisProdLiv", &TServerSettings::AfisProdLiv);
    action("CodUnicitatePocklet", &TServerSettings::CodUnicitatePocklet);
    action("PrefixeLocatii", &TServerSettings::PrefixeLocatii);
    action("SufixeLocatii", &TServerSettings::SufixeLocatii);
}

// A missing setting leaves the value as it is.

void Read(const TIniFile& store, const char* key, QString& value) {
    value = store.ReadString(Section, key, value);
}
void Read(const TIniFile& store, const char* key, int& value) {
    value = store.ReadInteger(Section, key, value);
}
void Read(const TIniFile& store, const char* key, bool& value) {
    value = store.ReadBool(Section, key, value);
}
void Read(const TIniFile& store, const char* key, TStringList& value) {
    const bool dropEmpty = true;
    value = ImparteTextInLista(store.ReadString(Section, key), '\n', dropEmpty);
}
template <class TEnum>
void ReadChoice(const TIniFile& store, const char* key, TEnum& value, TEnum last) {
    const int number = store.ReadInteger(Section, key, 0);
    value = number > 0 && number <= int(last) ? TEnum(number) : TEnum(0);
}
void Read(const TIniFile& store, const char* key, TAfisProdLivrare& value) {
    ReadChoice(store, key, value, TAfisProdLivrare::DirectCodUnicOferta);
}
void Read(const TIniFile& store, const char* key, TCodUnicitatePocklet& value) {
    ReadChoice(store, key, value, TCodUnicitatePocklet::CodUnicOferta);
}

void Write(TIniFile& store, const char* key, const QString& value) {
    store.WriteString(Section, key, value);
}
void Write(TIniFile& store, const char* key, const TStringList& value) {
    store.WriteString(Section, key, ListaInTextFaraSfarsit(value));
}
void Write(TIniFile& store, const char* key, bool value) {
    store.WriteBool(Section, key, value);
}
template <class TNumber>
void Write(TIniFile& store, const char* key, TNumber value) {
    store.WriteInteger(Section, key, int(value));
}

template <class TSettings>
auto WriterOfChanges(TIniFile& store, const TSettings& settings, const TSettings& known) {
    return [&](const char* key, auto setting) {
        if (settings.*setting != known.*setting)
            Write(store, key, settings.*setting);
    };
}

TMemIniFile AddressStore(TSettingsScope scope) {
    return scope == TSettingsScope::Machine ? MachineConnectionSettings() : UserSettings();
}

/// An installation has one, which other programs know too; 0 before the first password is stored.
quint8 PasswordOctet(const TIniFile& store) {
    const int octet = store.ReadInteger(Section, OctetKey, 0);
    return quint8(octet ? octet : MachineSettings().ReadInteger(Section, OctetKey, 0));
}

void WritePassword(TIniFile& store, const QString& password) {
    const auto isTooWide = [](QChar c) { return c.unicode() > 255; };
    if (std::any_of(password.begin(), password.end(), isTooWide))
        throw Exception(
            ErrorText("The password of the database has characters that can't be stored"));
    quint8 octet = PasswordOctet(store);
    if (octet == 0) {
        octet = quint8(QRandomGenerator::system()->bounded(1, 256));
        store.WriteInteger(Section, OctetKey, octet);
    }
    store.WriteString(Section, PasswordKey, CodificaTextCuOctetFix(password, octet));
}

int ValidSessionTimeout(int minutes) {
    return std::clamp(minutes, 1, 1380);
}

} // namespace

bool TServerSettings::LaFerUsaDoarCodBareTocPockletSrv_SeriePrEx(
    const QString& profileSeries) const {
    return LaFerUsaDoarCodBareTocPockletSrv &&
           (profileSeries.isEmpty() || !SeriiExceptateCodbareTocPocklet.Contains(profileSeries));
}

TServerAddress AddressOf(const TConnectionSettings& database) {
    TServerAddress address;
    address.ServerType = ProviderName(database.Dialect);
    address.HostN = database.Host;
    address.Database = database.Database;
    address.UserN = database.User;
    address.Password = database.Password;
    address.PortList = QString::number(database.Port);
    return address;
}

TServerAddress ReadServerAddress(TSettingsScope scope) {
    const TMemIniFile store = AddressStore(scope);
    TServerAddress address;
    ForEachAddressSetting(
        [&](const char* key, auto setting) { Read(store, key, address.*setting); });
    const QString password = store.ReadString(Section, PasswordKey);
    if (!password.isEmpty())
        address.Password = CodificaTextCuOctetFix(password, PasswordOctet(store));
    return address;
}

void WriteServerAddress(TSettingsScope scope, const TServerAddress& address,
                        const TServerAddress& known) {
    TMemIniFile store = AddressStore(scope);
    ForEachAddressSetting(WriterOfChanges(store, address, known));
    if (address.Password != known.Password)
        WritePassword(store, address.Password);
    store.UpdateFile();
}

TServerSettings ReadServerSettings() {
    const TMemIniFile store = MachineSettings();
    TServerSettings settings;
    ForEachServerSetting(
        [&](const char* key, auto setting) { Read(store, key, settings.*setting); });
    settings.ClientSrv_SessionTimeout = ValidSessionTimeout(settings.ClientSrv_SessionTimeout);
    return settings;
}

void WriteServerSettings(const TServerSettings& settings, const TServerSettings& known) {
    TServerSettings stored = settings;
    stored.ClientSrv_SessionTimeout = ValidSessionTimeout(settings.ClientSrv_SessionTimeout);
    TMemIniFile store = MachineSettings();
    ForEachServerSetting(WriterOfChanges(store, stored, known));
    store.UpdateFile();
}
