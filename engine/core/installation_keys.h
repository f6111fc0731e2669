#pragma once

#include <QString>

/// An installation's number, and the keys with which it hides stored secrets. They stand in
/// "Installation.ini" of its root folder, which only its owner reads. Without a key the secrets
/// that it hides read as empty, and no new one can be stored.
struct TInstallationKeys {
    QString NrCheie;        ///< the number, as stamps and the list of dealers have it
    QString Settings;       ///< for the keys of outside services
    QString EMail;          ///< for the password of the e-mail account
    QString Connection;     ///< for the passwords of database servers
    QString CheieParolaCFU; ///< for the passwords of order files

    // For the passwords of the design database's users, and for their rights as older programs kept
    // them. A check text is enciphered with each.
    QString UserPasswords;
    QString UserPasswordsCheck;
    QString UserRights;
    QString UserRightsCheck;

    static TInstallationKeys Load(const QString& rootPath); ///< all empty without the file
    void Save(const QString& rootPath) const;

    /// Answers the key; raises Exception that tells where to enter it when it is empty.
    const QString& Required(QString TInstallationKeys::*key) const;
};
