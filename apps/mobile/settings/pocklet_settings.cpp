#include "apps/mobile/settings/pocklet_settings.h"

#include "foundation/text/unique_codes.h"
#include "platform/base/random.h"

#include <QDir>
#include <QPasswordDigestor>
#include <QStandardPaths>

namespace {

constexpr char Server[] = "Server", Configuration[] = "Configuratie", Scanner[] = "Honeywell";
constexpr char DigestPrefix[] = "pbkdf2";

QString MakeFolder() {
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation) + "/Pocklet/";
    QDir().mkpath(folder);
    return folder;
}

QString ScannerName(TScannerType type) {
    return type == TScannerType::ZebraDataWedge ? "Zebra"
           : type == TScannerType::ZXing        ? "ZXing"
                                                : "Intern";
}

/// "pbkdf2:SALT:DIGEST", both as hexadecimal digits.
QString Digest(const QString& password, const QByteArray& salt) {
    const QByteArray key = QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256,
                                                              password.toUtf8(), salt, 100000, 32);
    return QString("%1:%2:%3").arg(DigestPrefix, salt.toHex(), key.toHex());
}

} // namespace

TPockletSettings::TPockletSettings()
    : FRootPath(MakeFolder()), FFile(FRootPath + "Settings.ini", TIniReaders::Owner) {
    HostName = FFile.ReadString(Server, "HostName");
    ParolaDataSnap = FFile.ReadString(Server, "ParolaDataSnap");
    LogoutAutoBackground = FFile.ReadBool(Server, "LogoutAutoBackgroud", true);
    LogoutAuto = FFile.ReadInteger(Server, "LogoutAuto", 0);
    const QString scanner = FFile.ReadString(Scanner, "ScanerType");
    for (const TScannerType type : {TScannerType::ZebraDataWedge, TScannerType::ZXing})
        if (scanner == ScannerName(type))
            ScannerType = type;
    FDeviceID = FFile.ReadString(Server, "DeviceID");
    if (FDeviceID.isEmpty()) {
        FDeviceID = GenereazaCodUnic();
        FFile.WriteString(Server, "DeviceID", FDeviceID);
    }
}

void TPockletSettings::Save() {
    FFile.WriteString(Server, "HostName", HostName.trimmed());
    FFile.WriteString(Server, "ParolaDataSnap", ParolaDataSnap);
    FFile.WriteInteger(Server, "LogoutAuto", LogoutAuto);
    FFile.WriteBool(Server, "LogoutAutoBackgroud", LogoutAutoBackground);
    FFile.WriteString(Scanner, "ScanerType", ScannerName(ScannerType));
}

QString TPockletSettings::CodConfig() const {
    return FFile.ReadString(Configuration, "Cod");
}

void TPockletSettings::SetCodConfig(const QString& code) {
    FFile.WriteString(Configuration, "Cod", code);
}

bool TPockletSettings::HasPassword() const {
    return !FFile.ReadString(Configuration, "ParolaSetari").isEmpty();
}

bool TPockletSettings::IsPassword(const QString& password) const {
    const QString stored = FFile.ReadString(Configuration, "ParolaSetari");
    const QStringList parts = stored.split(':');
    if (parts.size() == 3 && parts[0] == DigestPrefix)
        return Digest(password, QByteArray::fromHex(parts[1].toLatin1())) == stored;
    return password == stored; // as older versions wrote it, until it is changed
}

void TPockletSettings::SetPassword(const QString& password) {
    FFile.WriteString(Configuration, "ParolaSetari",
                      password.isEmpty() ? QString() : Digest(password, RandomBytes(16)));
}
