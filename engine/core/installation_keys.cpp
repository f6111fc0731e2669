/*
 * Reads, writes and checks the keys of an installation. KeyEntries ties a section and a name in
 * the file to a field, and Load, Save and Required all go through it, so the three agree on where
 * a key stands.
 */
#include "engine/core/installation_keys.h"

#include "platform/base/errors.h"
#include "platform/settings/ini_file.h"

#include <QFile>

namespace {

constexpr char KeysFile[] = "Installation.ini";

// A new field needs a row here. Without one it is neither loaded nor saved, and Required answers
// it empty instead of raising.
const struct {
    const char* Section;
    const char* Name;
    QString TInstallationKeys::*Field;
} KeyEntries[] = {{"Installation", "Number", &TInstallationKeys::NrCheie},
                  {"Keys", "Settings", &TInstallationKeys::Settings},
                  {"Keys", "EMail", &TInstallationKeys::EMail},
                  {"Keys", "Connection", &TInstallationKeys::Connection},
                  {"Keys", "OrderFiles", &TInstallationKeys::CheieParolaCFU},
                  {"Keys", "UserPasswords", &TInstallationKeys::UserPasswords},
                  {"Keys", "UserPasswordsCheck", &TInstallationKeys::UserPasswordsCheck},
                  {"Keys", "UserRights", &TInstallationKeys::UserRights},
                  {"Keys", "UserRightsCheck", &TInstallationKeys::UserRightsCheck}};

/// The file is written by hand, with an editor that lets everybody read it.
void HideFromOthers(const QString& fileName) {
    const QFile::Permissions permissions = QFile::permissions(fileName);
    // Leaves reading and writing to the owner and takes away the other permissions. A missing file
    // has none, so nothing is set.
    if (permissions & QFile::ReadOther)
        QFile::setPermissions(fileName, QFile::ReadOwner | QFile::WriteOwner);
}

} // namespace

TInstallationKeys TInstallationKeys::Load(const QString& rootPath) {
    const TIniFile file(rootPath + KeysFile);
    HideFromOthers(file.FileName());
    TInstallationKeys keys;
    for (const auto& entry : KeyEntries)
        keys.*entry.Field = file.ReadString(entry.Section, entry.Name);
    return keys;
}

void TInstallationKeys::Save(const QString& rootPath) const {
    TMemIniFile file(rootPath + KeysFile, TIniReaders::Owner);
    for (const auto& entry : KeyEntries)
        file.WriteString(entry.Section, entry.Name, this->*entry.Field);
    file.UpdateFile();
}

const QString& TInstallationKeys::Required(QString TInstallationKeys::*key) const {
    // The table is searched only to name the place in the message: an empty EMail is reported as
    // "EMail" in [Keys]. The message holds no key's value.
    for (const auto& entry : KeyEntries)
        if (entry.Field == key && (this->*key).isEmpty())
            throw Exception(QString("The secret can't be stored: %1 has no key \"%2\" in [%3]")
                                .arg(KeysFile, entry.Name, entry.Section));
    return this->*key;
}
