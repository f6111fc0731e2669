#pragma once

#include "platform/data/dataset.h"

// The users of the design program are the rows of table UsersList. Their passwords stand there
// enciphered, in a form that all programs share which read the table.

/// What passwords are enciphered with: settings of the installation.
struct TCifruParole {
    QString Key;
    QString CheckText; ///< stands behind each password
};

/// The outcome of a login with user name and password.
enum class TMesajLogin { mlOK, mlUserParolaGresita, mlUserDezactivat };

/// Tests a password against one field of the current user. The key must be there, or Exception.
TMesajLogin VerificaParolaDinCamp(const TDataSet& users, const QString& password,
                                  const QString& fieldName, const TCifruParole& cipher);

struct TParolaVerificata {
    TMesajLogin Mesaj = TMesajLogin::mlUserParolaGresita;
    bool EsteNoua = false; ///< it is the row's NewPassword, which now replaces Password
};

/// Looks the user up, by the exact name, and tests the password; the user's row becomes current.
TParolaVerificata VerificaParolaUtilizatorOV(TDataSet& users, const QString& userName,
                                             const QString& password, const TCifruParole& cipher);

/// The bytes that stand in UsersList for a password.
QByteArray ParolaPentruCamp(const QString& password, const TCifruParole& cipher);

/// Whether such bytes were made with this key and this check text.
bool EsteCifrataCu(const QByteArray& stored, const TCifruParole& cipher);
