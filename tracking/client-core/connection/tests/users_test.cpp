#include "platform/testing/print.h"
#include "tracking/client-core/testing/test_plant.h"
#include "tracking/schema/settings.h"

#include <gtest/gtest.h>

namespace {

class TrackingUsers : public testing::TestWithParam<TDialect> {
protected:
    QString FindBadge(const QString& code, bool reload = false) {
        const auto user = Connection.FindBadge(code, reload);
        return user ? user->UserName : "";
    }
    QString LoggedIn() const {
        return Connection.UserNameTarkon() + '+' + Connection.SecondUserTarkon().UserName;
    }

    TTestPlant Plant{GetParam()};
    std::unique_ptr<TOVConnection> FConnection = Plant.Connect();
    TOVConnection& Connection = *FConnection;
    const QString Utilizatori = Connection.TblNames().Utilizatori;
};

INSTANTIATE_TEST_SUITE_P(Servers, TrackingUsers,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

} // namespace

TEST_P(TrackingUsers, AreKnownByTheWholeCodeOfTheirBadge) {
    const TUtilizatorTarkon ana = Plant.AddUser("Ana", "USER", "țap7");
    EXPECT_EQ(ana.NumeIntreg, "Ana Pop");
    const QString stored =
        Connection.ucDL()
            .QueryValue("SELECT Parola FROM " + Utilizatori + " WHERE UserName = 'Ana'")
            .toString();
    EXPECT_EQ(stored.size(), 64);
    // Users of an older program, and one without a badge
    Connection.ucDL().Execute(
        "INSERT INTO " + Utilizatori +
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
        EXPECT_EQ(FindBadge(code), user) << code.toStdString();
}

TEST_P(TrackingUsers, BadgesChangeAndAreTakenAway) {
    const int ana = Plant.AddUser("Ana", "USER", "a1").ID;
    const int dan = Plant.AddUser("Dan", "USER", "d1").ID;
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
    Plant.Connect()->SetBadge(dan, "USER", "d2");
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
    TDbConnection& db = Connection.ucDL();
    Connection.SetBadge(db.QueryValue("SELECT ID FROM " + Utilizatori).toInt(), "USER", "secret");
    EXPECT_EQ(Connection.LoginAdministrator("secret"), Admis);
    EXPECT_EQ(Connection.LoginAdministrator("USERsecret"), Refuzat);
    EXPECT_EQ(Connection.LoginAdministrator(""), Refuzat);
    db.Execute("UPDATE " + Utilizatori + " SET Parola = 'clear', UserName = 'ADMIN'");
    EXPECT_EQ(Connection.LoginAdministrator("clear"), Admis);
    EXPECT_EQ(Connection.LoginAdministrator("Clear"), Refuzat);
    db.Execute("DELETE FROM " + Utilizatori);
    EXPECT_EQ(Connection.LoginAdministrator(""), Refuzat);
}

TEST_P(TrackingUsers, OfTheDesignProgramBringTheirRights) {
    TDbConnection& db = Connection.ucDL();
    const TCifruParole cipher{"a key", "<control"};
    db.Execute("INSERT INTO UsersList (UserName, Password, NewPassword, R2, R26, R43, "
               "FiltruObligOferte) VALUES ('Ana', :1, :2, 'X', '', 'X', 'Zona = 1')",
               {ParolaPentruCamp("veche", cipher), ParolaPentruCamp("nouă", cipher)});
    TQuery users(db);
    users.SetSQL("SELECT * FROM UsersList");
    users.Open();
    EXPECT_THROW(Connection.LoginOV(users, "Ana", "veche"), Exception); // nobody has set the key
    DesignPasswordKey().Write(db, Connection.TblNames(), cipher.Key);
    DesignPasswordCheckText().Write(db, Connection.TblNames(), cipher.CheckText);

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
