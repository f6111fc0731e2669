#include "tracking/schema/settings.h"

#include <QMessageAuthenticationCode>

QString TTrackingSetting::Read(TDbConnection& connection, const TOVTarkonTableNames& names) const {
    const QString select = "SELECT ValStr FROM %1 WHERE Categorie = :1 AND Denumire = :2";
    return connection.QueryValue(select.arg(names.Setari), {Category, Name}).toString();
}

void TTrackingSetting::Write(TDbConnection& connection, const TOVTarkonTableNames& names,
                             const QString& value) const {
    const QString update = "UPDATE %1 SET ValStr = :1 WHERE Categorie = :2 AND Denumire = :3";
    const QString insert = "INSERT INTO %1 (ValStr, Categorie, Denumire) VALUES (:1, :2, :3)";
    if (connection.Execute(update.arg(names.Setari), {value, Category, Name}) == 0)
        connection.Execute(insert.arg(names.Setari), {value, Category, Name});
}

QString BadgeHash(const QString& code, const QString& salt) {
    const QByteArray hash = QMessageAuthenticationCode::hash(code.toUtf8(), salt.toLatin1(),
                                                             QCryptographicHash::Sha256);
    return QString::fromLatin1(hash.toHex());
}
