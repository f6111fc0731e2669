#include "tracking/schema/design_passwords.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/row_reader.h"
#include "tracking/schema/settings.h"

namespace {

TTrackingSetting KeyOfPasswords() {
    return {"UsersList", "CheieParola"};
}
TTrackingSetting CheckTextOfPasswords() {
    return {"UsersList", "TextControl"};
}

/// Otherwise everybody would be told that the password is wrong.
bool ReadsPasswords(TDbConnection& connection, const TCifruParole& cipher) {
    bool isAnyStored = false;
    for (TRowReader users(connection, "SELECT Password, NewPassword FROM UsersList"); users.Next();)
        for (const int column : {0, 1}) {
            const QByteArray stored = users.Row().AsBytes(column);
            if (EsteCifrataCu(stored, cipher))
                return true;
            isAnyStored |= !stored.isEmpty();
        }
    return !isAnyStored;
}

} // namespace

TCifruParole ReadDesignPasswordCipher(TDbConnection& connection, const TOVTarkonTableNames& names) {
    return {KeyOfPasswords().Read(connection, names),
            CheckTextOfPasswords().Read(connection, names)};
}

void WriteDesignPasswordCipher(TDbConnection& connection, const TOVTarkonTableNames& names,
                               const TCifruParole& cipher) {
    if (!ReadsPasswords(connection, cipher))
        throw EDoNotSendException(
            ErrorText("No user's password can be read with this key and this check text"));
    TTransaction transaction(connection);
    KeyOfPasswords().Write(connection, names, cipher.Key);
    CheckTextOfPasswords().Write(connection, names, cipher.CheckText);
    transaction.Commit();
}
