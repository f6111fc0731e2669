/*
 * Checks a password against the enciphered fields of a user's row and makes the bytes to store
 * there. A password is joined with the check text before enciphering, and both stored forms, text
 * and single bytes, are tried when reading.
 */
#include "foundation/design-tables/login/passwords.h"

#include "foundation/text/ciphers.h"

TMesajLogin VerificaParolaDinCamp(const TDataSet& users, const QString& password,
                                  const QString& fieldName, const TCifruParole& cipher) {
    const QByteArray stored = users.FieldByName(fieldName).AsBytes();
    const QString expected = password + cipher.CheckText;
    const bool isRight = SuntAcelasiSecret(DecodificaTextCuCheie(stored, cipher.Key), expected) ||
                         SuntAcelasiSecret(DecodificaOctetiCuCheie(stored, cipher.Key), expected);
    // Without the test for empty bytes, an empty password could match a field never filled if the
    // check text were empty too.
    if (!isRight || stored.isEmpty())
        return TMesajLogin::mlUserParolaGresita;
    return users.FieldByName("Dezactivat").AsString().isEmpty() ? TMesajLogin::mlOK
                                                                : TMesajLogin::mlUserDezactivat;
}

TParolaVerificata VerificaParolaUtilizatorOV(TDataSet& users, const QString& userName,
                                             const QString& password, const TCifruParole& cipher) {
    if (!users.Locate("UserName", userName))
        return {};
    const TMesajLogin current = VerificaParolaDinCamp(users, password, "Password", cipher);
    // A disabled user ends here as well; NewPassword is tried only after a wrong Password.
    if (current != TMesajLogin::mlUserParolaGresita)
        return {current};
    const TMesajLogin next = VerificaParolaDinCamp(users, password, "NewPassword", cipher);
    return {next, next == TMesajLogin::mlOK};
}

QByteArray ParolaPentruCamp(const QString& password, const TCifruParole& cipher) {
    return CodificaTextCuCheie(password + cipher.CheckText, cipher.Key);
}

bool EsteCifrataCu(const QByteArray& stored, const TCifruParole& cipher) {
    // Every text ends with an empty one, so an empty check text would prove nothing.
    return !cipher.Key.isEmpty() && !cipher.CheckText.isEmpty() &&
           (DecodificaTextCuCheie(stored, cipher.Key).endsWith(cipher.CheckText) ||
            DecodificaOctetiCuCheie(stored, cipher.Key).endsWith(cipher.CheckText));
}
