/*
 * Decides what a user may do and logs users in. Rights come from UsersList through a copy held for
 * a minute, which Find reloads when it has expired and which a login refreshes at once. Whether an
 * offer may be changed follows from those rights and from the user's group. A login fills the
 * engine's variables with the user's details, and the lists that depend on the user are then
 * rebuilt.
 */
#include "engine/designdb/people/rights.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/actions.h"
#include "engine/designdb/statements.h"
#include "foundation/data/field_values.h"
#include "foundation/design-tables/login/passwords.h"
#include "foundation/text/ciphers.h"
#include "foundation/translation/messages.h"

// The pointer leads into FUsers, so it holds only until the next reload. Null for an unknown user.
const TUserRights::TUser* TUserRights::Find(const QString& user) {
    if (FValid.hasExpired()) {
        // Not all columns: some hold whole order files.
        QStringList columns{"UserName", "Grupa"};
        const TFieldDefs present = FDb.Columns("UsersList");
        // Right columns are numbered from 0 without gaps; the first one missing ends the search.
        for (int right = 0; present.IndexOf(RightColumn(right)) >= 0; ++right)
            columns.append(RightColumn(right));
        TQuery rows(FDb.ucDL);
        OpenQuery(rows, "SELECT " + columns.join(", ") + " FROM UsersList");
        FUsers.clear();
        for (; !rows.Eof(); rows.Next()) {
            TUser read{rows.Field(0).AsString(), rows.Field(1).AsString(), {}};
            for (size_t right = 0; right < read.Rights.size(); ++right)
                read.Rights[right] = CitesteCampBoolean(rows, RightColumn(int(right)));
            FUsers.push_back(read);
        }
        // Set only after a full read, so a load that fails is tried again on the next call.
        FValid.setRemainingTime(60'000);
    }
    const auto found = std::ranges::find(FUsers, user, &TUser::Name);
    return found == FUsers.end() ? nullptr : &*found;
}

bool TUserRights::Has(const QString& user, int right) {
    // Comes before the size is looked at, since Find is what loads the list.
    const TUser* found = Find(user);
    // With fewer than two users, or for user "0", no row is needed: everything is allowed except
    // the listed rights. So 12 is granted and 11 refused.
    if (FUsers.size() < 2 || user == "0")
        return !QList{11, 14, 28, 29, 35, 37}.contains(right);
    // An unknown user has no rights. A negative number turns into a huge size_t and fails the
    // range check.
    return found && size_t(right) < found->Rights.size() && found->Rights[size_t(right)];
}

QStringList TUserRights::GroupOf(const QString& user) {
    QStringList members;
    // The user himself is among the members. Users with an empty Grupa count as one group.
    if (const TUser* found = Find(user))
        for (const TUser& other : FUsers)
            if (other.Grupa == found->Grupa)
                members.append(other.Name);
    return members;
}

bool IsUserRigthTrue(TDateLoc& db, const QString& user, int right) {
    return db.Rights().Has(user, right);
}

bool IsCurrentUserRigthTrue(TDateLoc& db, int right) {
    return IsUserRigthTrue(db, db.UserName(), right);
}

void IsUserRigthRefresh(TDateLoc& db) {
    db.Rights().Refresh();
}

QStringList UtilizatoriInGrupa(TDateLoc& db) {
    const QStringList members = db.Rights().GroupOf(db.UserName());
    // The added empty string ends each name with '\r', as in "ann\rbob\r", and leaves an empty
    // text when there are no members.
    db.FOVEng.VarOV().sUserName_UtilizatoriInGrupa = (members + QStringList("")).join('\r');
    return members;
}

bool OferteReadOnly(TDateLoc& db, const QString& creator) {
    if (creator == db.UserName())
        return false;
    if (!IsCurrentUserRigthTrue(db, UserRight::ChangeOthersOffers))
        return true;
    // This right narrows the one above: whoever has it may change others' offers only within his
    // group.
    return IsCurrentUserRigthTrue(db, UserRight::ChangeOnlyOwnGroup) &&
           !UtilizatoriInGrupa(db).contains(creator);
}

bool AreDreptulInBlob(const QString& user, int right, const QByteArray& rights,
                      const TInstallationKeys& keys) {
    if (rights.isEmpty())
        return user == "0";
    const QString text = DecodificaOctetiCuCheie(rights, keys.UserRights);
    // The rights follow a check text of two characters, so right 3 is character 5, and "1" grants
    // it. A negative number would read the check itself, and one past the end finds nothing and is
    // refused.
    return text.startsWith(keys.UserRightsCheck) && right >= 0 && text.mid(2 + right, 1) == "1";
}

// Returns an empty text on success, otherwise the message to show. The engine's variables change
// only after the password has been accepted.
QString VerificaLoginSiInregistreaza(TDateLoc& db, TDataSet& users, const QString& user,
                                     const QString& password) {
    TOVEngineBase& engine = db.FOVEng;
    TVariabile_OV& variables = engine.VarOV();
    if (variables.Keys.UserPasswords.isEmpty())
        throw Exception(
            "Nobody can log in: Installation.ini has no key \"UserPasswords\" in [Keys]");
    const TParolaVerificata checked = VerificaParolaUtilizatorOV(
        users, user, password, {variables.Keys.UserPasswords, variables.Keys.UserPasswordsCheck});
    if (checked.Mesaj == TMesajLogin::mlUserDezactivat)
        return engine.RS().rsContDezactivatTemporar;
    if (checked.Mesaj != TMesajLogin::mlOK)
        return engine.RS().rsUtilizatorSauParolaGresita;
    // The user logged in with the new password, which from now on replaces the old one.
    if (checked.EsteNoua)
        db.ucDL.Execute("UPDATE UsersList SET Password=NewPassword WHERE UserName=:1", {user});

    variables.sUserName = user;
    variables.sUserName_Cod = CitesteCampString(users, "Cod");
    variables.sUserName_Nume = CitesteCampString(users, "NumeIntreg");
    variables.sUserName_Tel = CitesteCampString(users, "Tel");
    variables.sUserName_email = CitesteCampString(users, "email");
    variables.sUserName_Functie = CitesteCampString(users, "Functie");
    variables.sUserName_Dealer = CitesteCampString(users, "Dealer");
    variables.sUserName_Grupa = CitesteCampString(users, "Grupa");
    // Refreshed before the group is worked out, which would otherwise come from a copy up to a
    // minute old.
    IsUserRigthRefresh(db);
    UtilizatoriInGrupa(db);

    TStringList& series = variables.SL_UserName_SeriiPermise;
    // Noted before SetText overwrites it. The lists need rebuilding if either the previous user or
    // this one is limited; between two unlimited users nothing changes.
    const bool wasLimited = !series.IsEmpty(); // for the user before
    series.SetText(CitesteCampString(users, "SeriiPermise").trimmed());
    if ((wasLimited || !series.IsEmpty()) && engine.BazaDateDisponibila())
        engine.StrLists().RefaceToateListeleSeriilor();
    InregistrareActiunePeServer(db, {.Actiune = "Login"});
    return {};
}
