/*
 * Puts two groups of people into a sample database. Workers are updated where they already stand
 * and inserted otherwise, each with a hash of the badge code made with the salt read from that
 * same database. Design users are inserted with one shared enciphered password and then get their
 * rights one at a time. The cipher is written at the end, so the database also holds what that
 * password was enciphered with.
 */
#include "samples/tables/setup/users.h"

#include "foundation/design-tables/login/passwords.h"
#include "foundation/text/unique_codes.h"
#include "samples/plant/workstations.h"
#include "tracking/schema/design_passwords.h"
#include "tracking/schema/settings.h"

namespace sample {

namespace {

struct TDesignUser {
    const char* UserName;
    const char* NumeIntreg;
    const char* Functie;
    QList<int> Rights;
    bool IsDisabled = false;
};

QList<TDesignUser> DesignUsers() {
    // Rights are numbered from 0 to 43, and iota fills in each number once.
    QList<int> all(44);
    std::iota(all.begin(), all.end(), 0);
    return {
        {"administrator", "Administrator", "Administrator", all},
        {"livrare", "Dispecerat livrări", "Livrare", {}},
        {"Dumbravă", "Dumbravă", "Șef vânzări", {0, 1, 2, 22, 26, 27, 31, 33, 43}},
        {"Grigoraș", "Grigoraș", "Vânzări", {2, 26}},
        {"Lupeanu", "Lupeanu", "Vânzări", {2}},
        {"plecat", "Fost angajat", "Vânzări", {2, 26}, true},
    };
}

} // namespace

void WriteWorkers(TDbConnection& connection, const TOVTarkonTableNames& names) {
    const QString salt = BadgeSalt().Read(connection, names);
    for (const TWorker& worker : Workers()) {
        const QVariantList values = {worker.UserName, worker.NumeIntreg, worker.Prefix,
                                     BadgeHash(worker.BadgeCode(), salt)};
        const QString update =
            "UPDATE %1 SET NumeIntreg = :2, PrefixLogin = :3, Parola = :4 WHERE UserName = :1";
        const QString insert =
            "INSERT INTO %1 (UserName, NumeIntreg, PrefixLogin, Parola) VALUES (:1, :2, :3, :4)";
        // A result of 0 means that the update met no such UserName; only then is the worker
        // inserted, so a second run adds no duplicates.
        if (connection.Execute(update.arg(names.Utilizatori), values) == 0)
            connection.Execute(insert.arg(names.Utilizatori), values);
    }
}

void WriteDesignUsers(TDbConnection& connection, const TOVTarkonTableNames& names) {
    const TCifruParole cipher{GenereazaTextAleator(24), GenereazaTextAleator(8)};
    const QByteArray password = ParolaPentruCamp("exemplu", cipher);
    for (const TDesignUser& user : DesignUsers()) {
        connection.Execute(
            "INSERT INTO UsersList (UserName, NumeIntreg, Functie, Password, "
            "Dezactivat) VALUES (:1, :2, :3, :4, :5)",
            {user.UserName, user.NumeIntreg, user.Functie, password, user.IsDisabled ? "X" : ""});
        // The right is part of the column's name, which a bound value can't supply: right 26 sets
        // R26. Columns of rights that a user lacks are left as the insert made them.
        for (const int right : user.Rights)
            connection.Execute(
                QString("UPDATE UsersList SET R%1 = 'X' WHERE UserName = :1").arg(right),
                {user.UserName});
    }
    WriteDesignPasswordCipher(connection, names, cipher);
}

} // namespace sample
