#include "apps/export-service/service/export_settings.h"

#include "engine/core/installation_keys.h"
#include "foundation/files/files.h"
#include "foundation/text/ciphers.h"
#include "platform/base/errors.h"
#include "platform/settings/ini_file.h"

#include <QDir>
#include <QRandomGenerator>

namespace {

/// Answers the name of the service's own file.
QString VerificaModelIni(const QString& folder) {
    const QString own = folder + "/Framix.ini", model = folder + "/Framix.model.ini";
    if (!QFile::exists(own) && QFile::exists(model) &&
        (QFile::rename(model, own) || CopiazaFisier(model, own)))
        QFile::setPermissions(own, QFile::ReadOwner | QFile::WriteOwner);
    return own;
}

QString SettingsKey(const QString& rootPath) {
    constexpr int Length = 26;
    constexpr QStringView Characters =
        u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    TInstallationKeys keys = TInstallationKeys::Load(rootPath);
    if (keys.Settings.isEmpty()) {
        while (keys.Settings.size() < Length)
            keys.Settings +=
                Characters[QRandomGenerator::system()->bounded(int(Characters.size()))];
        keys.Save(rootPath);
    }
    return keys.Settings;
}

} // namespace

TExportPlaces ReadExportPlaces(const QString& folder) {
    const QDir own(folder);
    const TIniFile ini(VerificaModelIni(own.absolutePath()));
    TExportPlaces places{
        own.absolutePath(),
        QDir::cleanPath(own.absoluteFilePath(ini.ReadString("General", "RootPath"))) + '/',
        {}};
    for (;;) {
        const QString name =
            ini.ReadString("General", "Container" + QString::number(places.Containers.size() + 1));
        if (name.isEmpty())
            return places;
        places.Containers.append(name);
    }
}

TErpServer ReadErpServer(const TExportPlaces& places) {
    constexpr char Plain[] = "Header_Field_X_IPS_APIKey",
                   Enciphered[] = "Header_Field_X_IPS_APIKey_ENCODED";
    TMemIniFile ini(VerificaModelIni(places.Folder), TIniReaders::Owner);
    const QString key = SettingsKey(places.RootPath);
    TErpServer server{ini.ReadString("Server", "URL"), ini.ReadString("Server", Plain)};
    if (server.APIKey.isEmpty()) {
        server.APIKey = DecodificaTextHexCuCheie(ini.ReadString("Server", Enciphered), key);
    } else {
        ini.WriteString("Server", Enciphered, CodificaTextCuCheieHex(server.APIKey, key));
        ini.WriteString("Server", Plain, "");
        ini.UpdateFile();
    }
    return server;
}

void MutaFisierInImportate(const QString& fileName) {
    const QFileInfo file(fileName);
    QString target = file.path() + "/Importate/" + file.fileName();
    file.dir().mkdir("Importate");
    if (QFile::exists(target) && !QFile::remove(target))
        target += QDateTime::currentDateTime().toString("yyyy.MM.dd HH.mm.ss");
    if (QFile moved(fileName); !moved.rename(target))
        throw EFileError(fileName + ": " + moved.errorString());
}
