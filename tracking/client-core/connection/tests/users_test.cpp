#include "tracking/client-core/testing/new_plant.h"
#include "tracking/schema/design_passwords.h"

class TrackingUsers : public TNewPlant {
protected:
    QString Utilizatori() const { return Connection.TblNames().Utilizatori; }
    /// Adds a user whose badge has the code prefix + password.
    int AddUser(const QString& name, const QString& prefix, const QString& password) {
        Db.Execute("INSERT INTO " + Utilizatori() + " (UserName, NumeIntreg) VALUES (:1, :2)",
                   {name, name + " Pop"});
        const int id =
            Db.QueryValue("SELECT ID FROM " + Utilizatori() + " WHERE UserName = :1", {name})
                .toInt();
        Connection.SetBadge(id, prefix, password);
        return id;
    }
    QString FindBadge(const QString& code, bool reload = false) {
        const auto user = Connection.FindBadge(code, reload);
        return user ? user->UserName : "";
    }
    QString LoggedIn() const {
        return Connection.UserNameTarkon() + '+' + Connection.SecondUserTarkon().UserName;
    }
};
ON_ALL_SERVERS(TrackingUsers);

TEST_P(TrackingUsers, AreKnownByTheWholeCodeOfTheirBadge) {
    AddUser("Ana", "USER", "țap7");
    EXPECT_EQ(Connection.FindBadge("USERțap7")->NumeIntreg, "Ana Pop");
    const QString stored =
        Db.QueryValue("SELECT Parola FROM " + Utilizatori() + " WHERE UserName = 'Ana'").toString();
    EXPECT_EQ(stored.size(), 64);
    // Users of an older program, and one without a badge
    Db.Execute("INSERT INTO " + Utilizatori() +
               " (UserName, PrefixLogin, Parola) VALUES ('Dan', 'USER', 'Vechi'), "
               "('Ion', NULL, '1234'), ('Eva', 'USER9', ''), ('Oli', 'USER8', NULL)");
    const struct {
        QString Code;
        const char* User;
    } cases[] = {
        {"USERțap7", "Ana"}, {"USERȚAP7", ""},     {"țap7", ""},  {stored, ""},
        {"USER", ""},        {"USERVechi", "Dan"}, {"Vechi", ""}, {"1234", "Ion"},
        {"USER9", ""},       {"USER8", ""},        {"", ""},
    };
    for (const auto& [code, user] : cases)
        EXPECT_EQ(FindBadge(code, true), QString(user)) << code.toStdString();
    for (const char* hidden : {"user9", "USER", "USERVechi", "1USER9"})
        EXPECT_EQ(Connection.MayHoldBadge(hidden), strlen(hidden) > 4) << hidden;
    EXPECT_FALSE(Connection.MayHoldBadge("1234"));
    for (const char* code : {"USER?", "USER9", "user9", "1USER9", "1234"})
        EXPECT_EQ(Connection.BeginsLikeBadge(code), *code == 'U') << code;
}

TEST_P(TrackingUsers, BadgesChangeAndAreTakenAway) {
    const int ana = AddUser("Ana", "USER", "a1");
    const int dan = AddUser("Dan", "USER", "d1");
    EXPECT_EQ(FindBadge("USERa1"), "Ana");
    EXPECT_THROW(Connection.SetBadge(dan, "US", "ERa1"), Exception);
    Connection.SetBadge(ana, "US", "ERa1"); // the same code
    EXPECT_EQ(FindBadge("USERa1"), "Ana");
    Connection.SetBadge(ana, "USER", "a2");
    EXPECT_EQ(FindBadge("USERa1"), "");
    EXPECT_EQ(FindBadge("USERa2"), "Ana");
    Connection.SetBadge(ana, "USER", "");
    EXPECT_EQ(FindBadge("USERa2"), "");
    EXPECT_EQ(FindBadge("USER"), "");
    // Another program knows it when it reads the users again.
    TOVConnection other(TSettingsScope::User, Texts);
    other.Connect();
    other.SetBadge(dan, "USER", "d2");
    EXPECT_EQ(FindBadge("USERd1"), "Dan");
    EXPECT_EQ(FindBadge("USERd2", true), "Dan");
    EXPECT_EQ(FindBadge("USERd1"), "");
}

TEST_P(TrackingUsers, WorkAloneOrInTwos) {
    const TUtilizatorTarkon ana{1, "Ana", {}, {}, {}}, dan{2, "Dan", {}, {}, {}},
        eva{3, "Eva", {}, {}, {}};
    const struct {
        const TUtilizatorTarkon& User;
        bool TwoUsers;
        const char* LoggedIn;
    } logins[] = {
        {ana, false, "Ana+"},   {dan, false, "Dan+"},   {dan, true, "Dan+"},
        {ana, true, "Dan+Ana"}, {ana, true, "Dan+Ana"}, {dan, true, "Dan+Ana"},
        {eva, true, "Eva+"},    {ana, true, "Eva+Ana"}, {ana, false, "Ana+"},
    };
    for (const auto& [user, twoUsers, loggedIn] : logins) {
        Connection.LoginOVTarkon(user, twoUsers);
        EXPECT_EQ(LoggedIn(), loggedIn);
    }
    Connection.LogOffOVTarkon();
    EXPECT_EQ(LoggedIn(), "+");
    EXPECT_FALSE(Connection.UserNameTarkonEsteAdmin());
    Connection.LoginOVTarkon({4, "ADMIN", {}, {}, {}}, false);
    EXPECT_TRUE(Connection.UserNameTarkonEsteAdmin());
}

TEST_P(TrackingUsers, AdministratorChoosesAPasswordFirst) {
    using enum TLoginAdministrator;
    EXPECT_EQ(Connection.LoginAdministrator("a"), Refuzat);
    EXPECT_EQ(Connection.LoginAdministrator(""), FaraParola);
    Connection.SetBadge(Db.QueryValue("SELECT ID FROM " + Utilizatori()).toInt(), "USER", "secret");
    EXPECT_EQ(Connection.LoginAdministrator("secret"), Admis);
    EXPECT_EQ(Connection.LoginAdministrator("USERsecret"), Refuzat);
    EXPECT_EQ(Connection.LoginAdministrator(""), Refuzat);
    Db.Execute("UPDATE " + Utilizatori() + " SET Parola = 'clear', UserName = 'ADMIN'");
    EXPECT_EQ(Connection.LoginAdministrator("clear"), Admis);
    EXPECT_EQ(Connection.LoginAdministrator("Clear"), Refuzat);
    Db.Execute("DELETE FROM " + Utilizatori());
    EXPECT_EQ(Connection.LoginAdministrator(""), Refuzat);
}

TEST_P(TrackingUsers, OfTheDesignProgramBringTheirRights) {
    const TCifruParole cipher{"a key", "<control"};
    Db.Execute("INSERT INTO UsersList (UserName, Password, NewPassword, R2, R26, R43, "
               "FiltruObligOferte) VALUES ('Ana', :1, :2, 'X', '', 'X', 'Zona = 1')",
               {ParolaPentruCamp("veche", cipher), ParolaPentruCamp("nouă", cipher)});
    TQuery users(Db);
    users.SetSQL("SELECT * FROM UsersList");
    users.Open();
    EXPECT_THROW(Connection.LoginOV(users, "Ana", "veche"), Exception); // nobody has set the key
    for (const TCifruParole& wrong : {TCifruParole{"a kez", "<control"}, {"a key", "<Control"}, {}})
        EXPECT_THROW(WriteDesignPasswordCipher(Db, Connection.TblNames(), wrong), Exception);
    WriteDesignPasswordCipher(Db, Connection.TblNames(), cipher);

    EXPECT_EQ(Connection.LoginOV(users, "Ana", "alta"), TMesajLogin::mlUserParolaGresita);
    EXPECT_EQ(Connection.UserNameOV(), "");
    EXPECT_FALSE(Connection.HasRightOV(2));
    EXPECT_EQ(Connection.LoginOV(users, "Ana", "nouă"), TMesajLogin::mlOK);
    EXPECT_EQ(Connection.UserNameOV(), "Ana");
    EXPECT_EQ(Connection.RightsOV(), QList<int>({2, 43}));
    EXPECT_EQ(Connection.FiltruObligOferte(), "Zona = 1");
    users.Refresh();
    EXPECT_EQ(Connection.LoginOV(users, "Ana", "veche"), TMesajLogin::mlUserParolaGresita);
    EXPECT_EQ(Connection.LoginOV(users, "Ana", "nouă"), TMesajLogin::mlOK);

    EXPECT_TRUE(UtilizatorAreDrept("0", 7, {}));
    EXPECT_FALSE(UtilizatorAreDrept("0", 7, {3}));
    EXPECT_FALSE(UtilizatorAreDrept("Ana", 7, {}));
}
