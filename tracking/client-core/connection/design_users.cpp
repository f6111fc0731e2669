#include "tracking/client-core/connection/internal/state.h"
#include "tracking/schema/settings.h"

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

} // namespace

TMesajLogin TOVConnection::LoginOV(TDataSet& usersList, const QString& userName,
                                   const QString& password) {
    const TCifruParole cipher{DesignPasswordKey().Read(ucDL(), TblNames()),
                              DesignPasswordCheckText().Read(ucDL(), TblNames())};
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
