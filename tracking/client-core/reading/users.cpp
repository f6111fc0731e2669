#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"
#include "tracking/client-core/reading/internal/state.h"

bool TDataModuleTarkonClient::LoginOVTarkon(const QString& code, bool reloadUsers) {
    if (!OVConn().Connected())
        throw Exception(ErrorText("Connection to SQL server faild:") + " \r\n" +
                        MesajeCreare().Text());
    std::optional<TUtilizatorTarkon> user = OVConn().FindBadge(code, reloadUsers);
    if (user && !reloadUsers) // it may have been taken away since the users were read
        user = OVConn().FindBadge(code, true);
    if (!user) {
        pnlMesajMare = {true, TS().rsCodBareNerecunoscut, 2, false};
        return false;
    }
    RefreshTables(); // the administrator may have changed them
    const bool isAllowed = Post().PermiteUtilizator(user->UserName);
    if (isAllowed) {
        OVConn().LoginOVTarkon(*user, DoiUtilizatoriSimultan);
        FState->EndWindowCode();
    }
    TLogEntry entry;
    entry.Obiect = user->UserName;
    entry.Actiune = "Login";
    entry.Mesaj = isAllowed ? "OK" : "failed (no right)";
    entry.Text = FState->Registration.TextStatie();
    try {
        entry.Data = DataDePeServer();
        LogLocal(entry);
    } catch (const EDatabaseError& error) {
        TOVLog::SalveazaInLog(error.Message()); // nobody is kept from working by that
    }
    if (!isAllowed)
        throw EDoNotSendException(
            FormatText(TS().rsNuAvetiDreptulDeAFolosiAcestPost, {QString::number(NrPost())}));
    return true;
}

bool TDataModuleTarkonClient::MayGuessBadge(const QString& code) {
    return OVConn().BeginsLikeBadge(code) && !IsPiece(code);
}

void TDataModuleTarkonClient::LogOffOVTarkon() {
    OVConn().LogOffOVTarkon();
    FState->EndWindowCode();
}

TMesajLogin TDataModuleTarkonClient::LoginOV(const QString& userName, const QString& password) {
    TQuery users(OVConn().ucDL());
    users.SetSQL("SELECT * FROM UsersList");
    users.SetUpdateTable("UsersList", "UserName"); // a new password takes the old one's place
    users.Open();
    return OVConn().LoginOV(users, userName, password);
}

QString TDataModuleTarkonClient::lblNumeUser() const {
    QStringList names, fullNames;
    for (const TUtilizatorTarkon& user : {OVConn().UserTarkon(), OVConn().SecondUserTarkon()}) {
        if (user.UserName.isEmpty())
            continue;
        names.append(user.UserName);
        fullNames.append(user.NumeIntreg);
    }
    const QString caption = TrsEngV2().TranslateAnyText("Utilizator") + ':';
    if (names.isEmpty())
        return caption;
    return caption + ' ' + names.join(", ") + " (" + fullNames.join(", ") + ')';
}

void TDataModuleTarkonClient::LogLocal(const TLogEntry& entry) {
    WriteLog(OVConn(), entry);
}
