/*
 * Reads the service's settings and moves secrets that were typed into them out of plain sight.
 * ReadExportPlaces() has to come first: it puts the settings files in place and finds the root
 * path, below which the other functions look up the installation's keys.
 */
#include "apps/export-service/service/export_settings.h"

#include "engine/core/installation_keys.h"
#include "foundation/files/files.h"
#include "foundation/text/ciphers.h"
#include "platform/base/paths.h"
#include "platform/settings/ini_file.h"

#include <QDir>
#include <QRandomGenerator>

namespace {

/// What an installer has filled in becomes the service's own file, unless there is one.
void VerificaModelIni(const QString& model, const QString& own) {
    // An existing file is left alone, with its permissions. The copy is for when the model can't
    // be renamed.
    if (!QFile::exists(own) && QFile::exists(model) &&
        (QFile::rename(model, own) || CopiazaFisier(model, own)))
        QFile::setPermissions(own, QFile::ReadOwner | QFile::WriteOwner);
}

/// Makes the key when nobody has entered it.
QString KeyOfInstallation(const QString& rootPath, QString TInstallationKeys::*key, int length) {
    constexpr QStringView Characters =
        u"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
    TInstallationKeys keys = TInstallationKeys::Load(rootPath);
    QString& text = keys.*key;
    if (text.isEmpty()) {
        // A new key is saved before anyone gets it, since a text enciphered with a key that was
        // then lost could not be read again.
        while (text.size() < length)
            text += Characters[QRandomGenerator::system()->bounded(int(Characters.size()))];
        keys.Save(rootPath);
    }
    return text;
}

} // namespace

TExportPlaces ReadExportPlaces(const QString& folder) {
    const QDir own(folder);
    TExportPlaces places{.Folder = own.absolutePath()};
    VerificaModelIni(places.Folder + "/Framix.model.ini", places.SettingsFile());
    const TIniFile ini(places.SettingsFile());
    places.RootPath =
        QDir::cleanPath(own.absoluteFilePath(ini.ReadString("General", "RootPath"))) + '/';
    VerificaModelIni(places.Folder + "/Local.model.ini",
                     PathBelowFolder(places.RootPath, "Local.INI"));
    // The numbering ends at the first gap: with Container1, Container2 and Container4, only the
    // first two count.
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
    TMemIniFile ini(places.SettingsFile(), TIniReaders::Owner);
    const QString key = KeyOfInstallation(places.RootPath, &TInstallationKeys::Settings, 26);
    TErpServer server{ini.ReadString("Server", "URL"), ini.ReadString("Server", Plain)};
    // A typed key wins over the enciphered one, so typing a new key is enough to replace the old.
    if (server.APIKey.isEmpty()) {
        server.APIKey = DecodificaTextHexCuCheie(ini.ReadString("Server", Enciphered), key);
    } else {
        ini.WriteString("Server", Enciphered, CodificaTextCuCheieHex(server.APIKey, key));
        ini.WriteString("Server", Plain, "");
        ini.UpdateFile();
    }
    return server;
}

void HideConnectionPasswords(const QString& rootPath) {
    const QString connection = "ConectareDateLocale";
    TIniFile ini(rootPath + "Local.INI");
    for (const QString& section : ini.ReadSections()) {
        const QString typed = ini.ReadString(section, "Password");
        // An empty password is one already moved or never entered; going on would overwrite the
        // enciphered file with nothing.
        if (typed.isEmpty() || !section.startsWith(connection, Qt::CaseInsensitive))
            continue;
        const QString container = section.mid(connection.size());
        // The section "ConectareDateLocaleNord" gives "LocalNord.psw". That file is written before
        // the typed password is cleared, so an exception in between leaves the password for the
        // next call.
        SalveazaTextCodificat(PathBelowFolder(rootPath, "Local" + container + ".psw"), typed,
                              KeyOfInstallation(rootPath, &TInstallationKeys::Connection, 30));
        ini.WriteString(section, "Password", "");
    }
}
