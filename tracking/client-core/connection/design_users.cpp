#include "platform/base/error_text.h"
#include "tracking/client-core/connection/internal/state.h"
#include "tracking/schema/design_passwords.h"

namespace {

constexpr int LastRight = 43;

QList<int> RightsOf(const TDataSet& user) {
    QList<int> rights;
    for (int right = 0; right <= LastRight; ++right) {
        const TField* field = user.FindField('R' + QString::number(right));
        if (field && !field->AsString().isEmpty())
            rights.append(right);
    }
    return rights;
}

void RequireCipher(const TCifruParole& cipher) {
    const char* missing = cipher.Key.isEmpty()         ? "the key of the passwords"
                          : cipher.CheckText.isEmpty() ? "the check text of the passwords"
                                                       : nullptr;
    if (missing)
        throw EDoNotSendException(
            ErrorText("Nobody can log in yet: %s is missing. It is entered in "
                      "Korbel, under \"Settings\", \"Orvanta passwords\".",
                      {ErrorText(missing)}));
}

} // namespace

TMesajLogin TOVConnection::LoginOV(TDataSet& usersList, const QString& userName,
                                   const QString& password) {
    const TCifruParole cipher = ReadDesignPasswordCipher(ucDL(), TblNames());
    RequireCipher(cipher);
    const TParolaVerificata checked =
        VerificaParolaUtilizatorOV(usersList, userName, password, cipher);
    if (checked.Mesaj != TMesajLogin::mlOK)
        return checked.Mesaj;
    if (checked.EsteNoua)
        ucDL().Execute("UPDATE UsersList SET Password = NewPassword WHERE UserName = :1",
                       {userName});
    FState->UserNameOV = userName;
    FState->RightsOV = RightsOf(usersList);
    FState->FiltruObligOferte = usersList.FieldByName("FiltruObligOferte").AsString();
    return TMesajLogin::mlOK;
}

const QString& TOVConnection::UserNameOV() const {
    return FState->UserNameOV;
}

const QList<int>& TOVConnection::RightsOV() const {
    return FState->RightsOV;
}

const QString& TOVConnection::FiltruObligOferte() const {
    return FState->FiltruObligOferte;
}

bool TOVConnection::HasRightOV(int right) const {
    return UtilizatorAreDrept(UserNameOV(), right, RightsOV());
}

bool UtilizatorAreDrept(const QString& userName, int right, const QList<int>& rights) {
    return rights.contains(right) || (rights.isEmpty() && userName == "0");
}
