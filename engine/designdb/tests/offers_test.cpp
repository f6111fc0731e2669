/*
 * Checks the offer code against real databases: who sees an offer, how lists cross the yearly
 * tables, logins, marks, locks, numbering and the names of saved files. The database tests write
 * rows directly or through the engine, switch the current user with BecomeUser, call the function
 * under test and then look at its answer, the stored columns or the last log message. Age is made
 * by writing past dates, counted back from the server's clock, so nothing waits. Locks are tested
 * on the two servers alone, and the race between eight users gives each thread its own engine and
 * connection to one shared database.
 */
#include "engine/core/variables.h"
#include "engine/designdb/lists/blobs.h"
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/offers/locks.h"
#include "engine/designdb/offers/marks.h"
#include "engine/designdb/people/dealers.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "engine/designdb/tests/fixture.h"
#include "engine/designdb/workshop/machine_settings.h"
#include "engine/designdb/workshop/stock.h"
#include "foundation/design-tables/login/passwords.h"
#include "foundation/settings/setari_date.h"
#include "platform/base/files.h"

#include <barrier>
#include <mutex>
#include <thread>

class Offers : public TWithDesignDatabase {
protected:
    /// The clients of the offers that the current user sees.
    QString Seen(const QString& period = "3 luni") {
        // The query runs on the same connection as the fixture, so it sees the rows the test has
        // just written. A failure inside is recorded by EXPECT and the names read so far are still
        // returned for the caller's comparison.
        TQuery list(Db.ucDL);
        EXPECT_TRUE(
            SeteazaSQLQueryOferteXPePerioada(Db, list, period, {.Columns = "Nume", .MaxRows = 50}));
        // Only Nume was asked for, yet the list also carries SourceTable, which must stay hidden
        // from the user.
        EXPECT_FALSE(list.FieldByName("SourceTable").Visible());
        // Sorting by name makes the joined text independent of the order in which the yearly
        // tables deliver their rows.
        list.SetIndexFieldNames("Nume");
        QStringList names;
        for (list.First(); !list.Eof(); list.Next())
            names.append(list.FieldByName("Nume").AsString());
        return names.join(',');
    }
};
ON_EVERY_DATABASE(Offers);

TEST_P(Offers, UsersSeeAndChangeWhatTheirRightsAllow) {
    using namespace UserRight;
    // The third argument is the group: ana and dan share "it's", whose quote has to survive the
    // SQL, and eva is in "other".
    Db.AddUser("ana", {SeeOthersOffers, SeeOnlyOwnGroup, ChangeOthersOffers, ChangeOnlyOwnGroup},
               "it's");
    EXPECT_TRUE(IsUserRigthTrue(Db, "nobody", DeleteOthersOffers)) << "while there is one user";
    Db.AddUser("dan", {}, "it's");
    Db.AddUser("eva", {SeeOthersOffers}, "other");
    EXPECT_FALSE(IsUserRigthTrue(Db, "nobody", DeleteOthersOffers));
    // SeeOnlyOwnGroup narrows what a user sees, so a false answer here means no limit for user
    // "0".
    EXPECT_FALSE(IsUserRigthTrue(Db, "0", SeeOnlyOwnGroup));
    for (const char* user : {"ana", "dan", "eva"}) {
        Db.BecomeUser(user);
        AddOffer(user);
    }
    // The current user is eva, the last one in the loop. She may see others' offers and has no
    // group limit, so all three appear; dan, without rights, gets just his own below.
    EXPECT_EQ(Seen(), "ana,dan,eva");
    Db.BecomeUser("dan");
    EXPECT_EQ(Seen(), "dan");
    EXPECT_TRUE(OferteReadOnly(Db, "ana"));

    // Asking about eva between the refresh and the list must not move ana into eva's group. Ana's
    // limits then let dan in and keep eva out, for seeing as well as for changing.
    Db.BecomeUser("ana");
    IsUserRigthRefresh(Db);
    IsUserRigthTrue(Db, "eva", SeeOthersOffers); // the group is still ana's
    EXPECT_EQ(Seen(), "ana,dan");
    EXPECT_FALSE(OferteReadOnly(Db, "dan"));
    EXPECT_TRUE(OferteReadOnly(Db, "eva"));
}

TEST_P(Offers, AListSpansItsYears) {
    AddOffer("now");
    const QDateTime now = Db.DataDePeServer();
    // Year 2 is left out on purpose for the checks below: a search that walks back year by year
    // finds "it's 1" and stops at the gap before "it's 3".
    for (const int years : {1, 3}) {
        ASSERT_TRUE(SeteazaTabelOferte(Db, now.addYears(-years), true));
        // CreatIn holds the day as a number, so 4 March 2025 is 20250304, and the periods are cut
        // by it.
        Db.Insert(NumeTabelOferte(now.addYears(-years)),
                  {{"CreatIn", now.addYears(-years).toString("yyyyMMdd").toInt()},
                   {"Nume", "old"},
                   {"IDUnicOferta", QString("it's %1").arg(years)},
                   {"CreatDe", ""},
                   {"InregistratDe", ""},
                   {"IDUnicClient", ""},
                   {"Salvari", ""}});
    }
    const QStringList periods = CompleteazaPerioadeOferte(Db, now);
    // The last two entries are this year and the last one. The table from three years ago lies
    // behind the gap and gets no entry of its own.
    ASSERT_EQ(periods.size(), 10);
    QStringList seen;
    for (const int period : {0, 3, 5, 7, 8, 9}) // a week, 6 and 24 months, both years, and each
        seen.append(Seen(periods[period]));
    // Read by position: a week and 6 months give "now", 24 months and both years together give
    // "now,old", then each year gives its own row. The offer from three years ago would show as a
    // second "old".
    EXPECT_EQ(seen.join(' '), "now now now,old now,old now old");
    EXPECT_THROW(Seen("ever"), EConvertError);
    EXPECT_EQ(OfertaEsteInListaDeOferte(Db, "it's 1"), NumeTabelOferte(now.addYears(-1)));
    EXPECT_EQ(OfertaEsteInListaDeOferte(Db, "it's 3"), "") << "behind a year without a table";

    for (const int years : {5, 6}) {
        ASSERT_TRUE(SeteazaTabelComenziEx(Db, now.addYears(-years), true));
        const QString key = QString::number(years);
        Db.Insert(NumeTabelComenziEx(now.addYears(-years)), {{"CodUnic", years},
                                                             {"IDUnicOferta", key},
                                                             {"IncheiereExec", "202001"},
                                                             {"Salvari", ""}});
        // Executed orders are searched back over a limited span: the key from five years ago is
        // found, the one from six years ago is not.
        EXPECT_EQ(OfertaEsteInLucruSauExecutata(Db, key), years == 5);
    }

    // The server knows the columns of the other lists.
    ASSERT_TRUE(SeteazaSQLQueryComenziExX(Db, Db.uqComenziEx2, now, {}, 5));
    ASSERT_TRUE(SeteazaSQLQueryOferteX(Db, Db.uqTabelSursaOferta, {.DataTabel = now}));
    ASSERT_TRUE(SeteazaSQLQueryMiscari(Db, now));
    SeteazaSQLQueryClienti2(Db, HostileText());
    // Opening makes the database parse each text, so a wrong column name or a badly quoted
    // HostileText shows up here as an exception.
    for (TQuery* query :
         {&Db.uqComenzi2, &Db.uqComenziEx2, &Db.uqTabelSursaOferta, &Db.uqMiscari, &Db.uqClienti2})
        EXPECT_NO_THROW(query->Open());
    // The second call must find the row of the first. If it added another, the text below would be
    // "0,0".
    OpenUserSettings(Db);
    OpenUserSettings(Db);
    EXPECT_EQ(Db.Text("SELECT UserName FROM UserSettings"), "0");

    // The existence of tables is remembered, so the reset has to follow the drop before the list
    // is built again.
    DropTable(Db.ucDL, NumeTabelOferte(now));
    Db.TableExistsReset();
    EXPECT_EQ(Seen("24 luni"), "old") << "on the first day of a year, before its table is made";
}

TEST_P(Offers, ALoginTakesEitherPasswordAndIsLogged) {
    TVariabile_OV& variables = Engine.VarOV();
    variables.Keys.UserPasswords = "a key";
    variables.Keys.UserPasswordsCheck = "<control";
    // Encodes with the same two keys that were just set in the variables; with others the check
    // could not match what is stored.
    const auto stored = [](const char* password) {
        return ParolaPentruCamp(password, {"a key", "<control"});
    };
    Db.Insert("UsersList", {{"UserName", "ana"},
                            {"NumeIntreg", "Ana Pop"},
                            {"Password", stored("old")},
                            {"NewPassword", stored("new")}});
    Db.Insert("UsersList", {{"UserName", "dan"}, {"Password", stored("his")}, {"Dezactivat", "X"}});
    // Reopens the users before each try, so that a login is judged by what the one before it wrote
    // to the table. An empty answer means success, any other text is the reason for the refusal.
    const auto login = [&](const char* user, const char* password) {
        Db.uqUsers.Close();
        Db.uqUsers.Open();
        return VerificaLoginSiInregistreaza(Db, Db.uqUsers, user, password);
    };
    // The password is right, so it is the mark in Dezactivat that refuses dan.
    EXPECT_EQ(login("dan", "his"), "Cont dezactivat temporar!");
    EXPECT_EQ(login("ana", "his"), "Utilizator sau parolă incorectă!");
    // Refused logins leave the current user as it was.
    EXPECT_EQ(variables.sUserName, "0");
    EXPECT_EQ(login("ana", "new"), "");
    EXPECT_EQ(variables.sUserName_Nume, "Ana Pop");
    // Logging in with the new password retires the old one.
    EXPECT_NE(login("ana", "old"), "");
    // Text joins rows with commas, so a logged refusal would show up beside "ana".
    EXPECT_EQ(Db.Text("SELECT UserName FROM " + NumeTabelActiuni(Db.DataDePeServer()) +
                      " WHERE Actiune='Login'"),
              "ana");
}

TEST_P(Offers, MarksFollowRightsAgeAndProduction) {
    Db.AddUser("ana", {UserRight::CancelFirmOrder});
    Db.AddUser("dan", {UserRight::MarkOthersFirmOrder});
    Db.SetariDateLoc().WriteValInt("Drept", "VechimeMaxFerUsaPtComandaFermaSiAprobatTenic", 30);
    Db.BecomeUser("ana");
    const TOfferKey offer = AddOffer();
    // Writes the column directly, past the functions under test, to give the offer an age or a
    // state they would not set themselves.
    const auto set = [&](const QString& column, const QVariant& value) {
        TTableRows(Db, offer.Table)
            .Update({{column, value}}, {"IDUnicOferta", offer.IDUnicOferta})
            .Run(Db.ucDL);
    };
    set("DataCreareMin", Db.DataDePeServer().addDays(-31).addSecs(-7200));
    // An age of 31 days and two hours is over the limit of 30 and the answer names the limit;
    // exactly 30 days, set next, is still accepted.
    EXPECT_TRUE(MarcheazaComandaFerma(Db, offer).contains("30 zile"));
    set("DataCreareMin", Db.DataDePeServer().addDays(-30));
    EXPECT_EQ(MarcheazaComandaFerma(Db, offer), "");

    Db.BecomeUser("dan");
    // The offer is already marked, so dan's call must not replace ana's name. He may mark others'
    // offers but lacks CancelFirmOrder, hence the refusal that follows.
    MarcheazaComandaFerma(Db, offer);
    EXPECT_NE(AnuleazaComandaFerma(Db, offer), "");
    EXPECT_EQ(Column(offer, "ComandaFerma"), "ana");
    Db.BecomeUser("ana");
    AnuleazaComandaFerma(Db, offer);
    EXPECT_EQ(EsteCampMarcatSQL(Db, offer, tcmoComandaFerma), false);
    Db.BecomeUser("dan");
    MarcheazaComandaFerma(Db, offer);
    set("TrecutInProductie", "X");
    // Ana has the right to cancel and used it above. Now the offer is in production, so dan's mark
    // stays even for her.
    Db.BecomeUser("ana");
    AnuleazaComandaFerma(Db, offer);
    EXPECT_EQ(Column(offer, "ComandaFerma"), "dan");
}

TEST_P(Offers, AllMarkedRowsGetAnX) {
    TClientDataSet rows;
    rows.FieldDefs() = {{"Marcat", TFieldKind::WideString, 9}};
    rows.CreateDataSet();
    // The rows are sorted by the very column that gets changed. A row set to X moves to the end at
    // once, and a plain walk with Next would then skip its neighbours.
    rows.SetIndexFieldNames("Marcat");
    for (const char* mark : {"", "A", "B", "C", "X"})
        AppendRow(rows, {{"Marcat", mark}});
    MarcheazaCuXPeCeleMarcate(Db, rows, "Marcat", 100);
    QString marks;
    for (rows.First(); !rows.Eof(); rows.Next())
        marks += rows.FieldByName("Marcat").AsString();
    // Five rows give four letters: A, B, C and X end as X, and the unmarked row stays empty and
    // adds nothing.
    EXPECT_EQ(marks, "XXXX");
}

TEST_P(Offers, ANewOneIsNumberedAndItsFileIsFound) {
    const TOfferKey first = AddOffer();
    const TOfferKey second = AddOffer();
    // Both numbers are 2 for the second offer: 2 * 10 + 2 = 22.
    EXPECT_EQ(Column(second, "NrOferta * 10 + CodUnicOferta"), "22");
    // A key given by the caller must be new, and it must begin with a day that can be read; "no
    // day" fails in the conversion.
    EXPECT_THROW(CreazaFisierNou(Db, {.IDUnicOferta = first.IDUnicOferta}), Exception);
    EXPECT_THROW(CreazaFisierNou(Db, {.IDUnicOferta = "no day"}), EConvertError);

    const QString files = NumeTabelOferte2DinOferte(first.Table);
    const QString path = Engine.VarOV().Path.sRootPath + "offer.cfu";
    const auto file = [&] {
        return SalveazaInStreamCampDinOferte2(Db, files, first.IDUnicOferta, "Fisier");
    };
    // No file exists at this path yet. The first read must come back empty without clearing the
    // path, or the read after ReplaceFile would find nothing.
    Db.ucDL.Execute("UPDATE " + files + " SET CaleFisier=:1", {path});
    EXPECT_EQ(file(), QByteArray());
    ReplaceFile(path, "on disk");
    EXPECT_EQ(file(), QByteArray("on disk")) << "its path was kept while it couldn't be reached";
    QFile::remove(path);
    // With the file gone, the content comes from the Fisier column. A line break and a byte that
    // is not valid UTF-8 show that it is stored as raw bytes, not as text.
    Db.ucDL.Execute("UPDATE " + files +
                    " SET Fisier=" + PregatesteStreamPentruSalvareInSQL("\x0A\xFF", GetParam()));
    EXPECT_EQ(file(), QByteArray("\x0A\xFF"));
    EXPECT_EQ(Column(first, "CaleFisier"), "?");

    // Moves the counter close to its end. PostgreSQL draws from a sequence, the others from the
    // automatic key of a table, so each is pushed forward in its own way. The next number is
    // 9999999, and the one after it starts again at 1.
    if (GetParam() == TDialect::PostgreSql)
        Db.ucDL.QueryValue("SELECT setval('codunicoferta_codunicoferta_seq', 9999998)");
    else
        Db.Insert("CodUnicOferta", {{"CodUnicOferta", 9999998}, {"ID", ""}});
    EXPECT_EQ(GenereazaCodUnicOferta(Db), 9999999);
    EXPECT_EQ(GenereazaCodUnicOferta(Db), 1);
}

class OffersOnAServer : public TWithDesignDatabase {};
ON_EVERY_SERVER(OffersOnAServer);

TEST_P(OffersOnAServer, ALockHoldsForAnHour) {
    const TOfferKey offer = AddOffer();
    TQuery list(Db.ucDL);
    ASSERT_TRUE(SeteazaSQLQueryOferteXCuID(Db, list, offer.Table, offer.IDUnicOferta));
    list.Open();
    Db.BecomeUser("dan");
    // The lock belongs to user "0", who made the offer. Closing it as dan must not release it,
    // which the first refusal in the loop proves.
    MarcheazaInchisInOferte(Db, offer);
    // First pass: the lock is fresh, then 30 minutes old, and dan can't open the offer. Second
    // pass: it still blocks the deletion, then becomes 61 minutes old, and dan takes it over.
    for (const int minutes : {30, 61}) {
        EXPECT_FALSE(StergeOferta(Db, list));
        EXPECT_EQ(LastMessage(), "Fișierul este deschis de \"0\" și nu poate fi modificat.");
        Db.ucDL.Execute("UPDATE " + offer.Table + " SET DataDeschisDe=:1",
                        {Db.DataDePeServer().addSecs(-60 * minutes)});
        EXPECT_EQ(MarcheazaDeschisInOferte(Db, offer, false), minutes > 60);
    }
    // There is no such order, so no lock is given and the message names the number.
    EXPECT_FALSE(MarcheazaDeschisInComenzi(Db, 404, false));
    EXPECT_TRUE(LastMessage().contains("404"));
}

TEST_P(OffersOnAServer, OneThatWasNeverSavedGoesWhenItsUserCantComeBack) {
    const TOfferKey drawing = AddOffer(), abandoned = AddOffer(), saved = AddOffer();
    const auto change = [&](const TOfferKey& offer, const char* changes, const QVariant& value) {
        Db.ucDL.Execute("UPDATE " + offer.Table + " SET " + changes + "=:1 WHERE IDUnicOferta=:2",
                        {value, offer.IDUnicOferta});
    };
    const QDateTime now = Db.DataDePeServer();
    // The limit lies between 29 and 31 days. The first offer is too recent and the third has an
    // entry in Salvari, so only the second meets both conditions for deletion.
    change(drawing, "DataDeschisDe", now.addDays(-29));
    change(abandoned, "DataDeschisDe", now.addDays(-31));
    change(saved, "DataDeschisDe", now.addDays(-31));
    change(saved, "Salvari", "2026");
    StergeOferteAbandonate(Db);
    EXPECT_EQ(Db.Texts("SELECT IDUnicOferta FROM " + drawing.Table + " ORDER BY CodUnicOferta"),
              QStringList({drawing.IDUnicOferta, saved.IDUnicOferta}));
    // The row in the table with the files has to go together with its offer, leaving two.
    EXPECT_EQ(Db.Text("SELECT COUNT(*) FROM " + NumeTabelOferte2DinOferte(drawing.Table)), "2");
}

class EightUsers : public TOnDialect {};
ON_EVERY_SERVER(EightUsers);

TEST_P(EightUsers, OneWinsEachLockAndNoNumberRepeats) {
    constexpr int users = 8, rounds = 5;
    const auto database = std::make_shared<TTestDatabase>(GetParam());
    std::barrier together(users);
    std::mutex mutex;
    QMap<QString, int> times; // that a lock was won, or a number drawn
    TOfferKey offers[rounds];
    // The entry is created even when nothing is counted, because operator[] inserts a zero. A lock
    // that nobody won therefore shows as 0, and one won twice as 2. The calls under test are
    // evaluated as arguments, before the mutex is taken, so they really overlap.
    const auto note = [&](const QString& what, int number, bool counts = true) {
        const std::lock_guard lock(mutex);
        times[what + QString::number(number)] += counts;
    };

    const auto work = [&](int user) {
        TTestEngine engine;
        together.arrive_and_wait();
        TTestDesignDatabase db(engine, database); // all find it empty
        db.BecomeUser("user" + QString::number(user));
        for (int round = 0; round < rounds; ++round) {
            const TOfertaCreata own = CreazaFisierNou(db, {});
            note("offer number ", own.CodUnicOferta);
            note("order number ", GenereazaCodUnicComanda(db));
            note("cycle ", GenereazaCodCicluProd(db));
            // One user prepares what the others fight over, while they wait at the barrier below.
            // That barrier also makes the plain array offers readable by the other threads.
            if (user == 0) {
                offers[round] = {NumeTabelOferte(own.DataTabelOferta), own.IDUnicOferta};
                // A new offer is locked by its maker. Unless it is closed first, user 0 would hold
                // it before the contest begins.
                MarcheazaInchisInOferte(db, offers[round]);
                db.Insert("Comenzi", {{"CodUnic", round}, {"IDUnicOferta", ""}, {"Salvari", ""}});
                if (round == 0)
                    db.Insert("SetariMasini", {{"DenumireDoc", "Saw"}, {"NrExportCNC", 0}});
                ReseteazaVariabilaSeOptimizeazaXX(db, 1);
            }
            together.arrive_and_wait();
            note("offer lock ", round, MarcheazaDeschisInOferte(db, offers[round], false));
            note("order lock ", round, MarcheazaDeschisInComenzi(db, round, false));
            note("stock lock ", round, SePoateFolosiStoculDeOptimizare(db, 1, {}, nullptr));
            note("file ", IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(db, "Saw"));
            // Keeps user 0 from freeing the stock lock for the next round while others are still
            // trying for this one.
            together.arrive_and_wait();
        }
    };
    {
        // The inner block ends by joining the threads, so times is complete and no longer shared
        // when it is read.
        std::vector<std::jthread> threads;
        for (int user = 0; user < users; ++user)
            threads.emplace_back([&, user] {
                EXPECT_NO_THROW(work(user));
                // A thread that throws leaves the barrier here; otherwise the others would wait
                // for it forever.
                together.arrive_and_drop();
            });
    }
    // Each round adds four numbers for each of eight users and three locks: 5 * (4 * 8 + 3) = 175.
    // A number drawn twice makes the map smaller.
    EXPECT_EQ(times.size(), rounds * (4 * users + 3));
    for (const QString& what : times.keys())
        EXPECT_EQ(times[what], 1) << what.toStdString();
}

TEST(OfferFileNames, FollowTheSettingAndStayInTheirFolder) {
    TTestEngine engine;
    TNumeOferta offer{"ana", ClientNamed("Pop "), " A:1", "B/2", "C", "Deal", 3, 41, 0};
    offer.Client.Nume2 = "Ion";
    // Used by kind 10. The backslash becomes "_", [NUME2] gives "Ion" whatever its case, [codunic]
    // gives nothing here and [CodIntern3] gives "C", which makes ".._Ion--C" and no step into
    // another folder.
    engine.VarOV().Tip_NumeFisPersonalizat = "..\\[NUME2]-[codunic]-[CodIntern3]";
    // Kind n is at index n - 1. Characters that a file name can't hold become "_", as in "A:1" to
    // "A_1", and blanks at the ends of the whole name are dropped while those inside stay.
    const QString names[] = {"A_1 Pop  Ion", "Pop _ana_3",   "Pop  (3)",   "Pop  Ion  A_1",
                             "Pop.ana. A_1", "B_2_Pop _Ion", "41_A_1_Pop", "A_1 Pop  B_2",
                             "Pop  Deal",    ".._Ion--C",    "Pop  (3)"};
    for (int kind = 1; kind <= 11; ++kind) {
        engine.VarOV().Tip_NumeFisierSalvat = kind;
        EXPECT_EQ(NumeFisierSalvat(engine, offer), names[kind - 1] + ".cfu");
    }
}

TEST(Dealers, TheTwoBoxesKeepInStep) {
    // Stands in for the two boxes on screen, keeping its lines and selection in plain fields that
    // the test can set and read.
    struct TBox : IGenericComboBox {
        QStringList Items() const override { return Lines; }
        void SetItems(const QStringList& items) override {
            // New lines drop the selection, so the code under test has to select again after
            // filling a box. Without a selection, Text is empty.
            std::tie(Lines, Index) = std::pair(items, -1);
        }
        void SetItemIndex(int index) override { Index = index; }
        QString Text() const override { return Lines.value(Index); }
        void SetEnabled(bool isEnabled) override { IsEnabled = isEnabled; }
        QStringList Lines;
        int Index = -1;
        bool IsEnabled = true;
    } dealer, point;
    TTestEngine engine;
    TTestDesignDatabase db(engine);
    db.Insert("Dealer", {{"NrCheie", "1"}, {"Nume", "Fabrica"}});
    db.Insert("Dealer",
              {{"NrCheie", "20"}, {"Nume", "B"}, {"Dealer", "Vest"}, {"CodPunctOfertare", "V"}});
    db.Insert("Dealer", {{"NrCheie", "1234"}, {"Nume", "A"}, {"Oras", "Iași"}, {"Dealer", "Est"}});

    InitializeazaListaDealerSiPunctOfertare(db.uqDealer, "1", dealer, point);
    EXPECT_EQ(dealer.Lines, QStringList({"", "Est", "Vest"}));
    EXPECT_TRUE(dealer.IsEnabled && point.IsEnabled);
    // This line is point B of dealer Vest with code V, so choosing it must pull the dealer box
    // along.
    point.Index = 1;
    cboxNumeSiCodPunctOfChange(db.uqDealer, dealer, point);
    EXPECT_EQ(dealer.Text(), "Vest");
    EXPECT_EQ(CodPunctOfDinNumeSiNrCheie(db.uqDealer, point.Text()), "V");
    dealer.Index = 1;
    cboxDealerChange(db.uqDealer, dealer, point);
    // Choosing Est selects its point A. The text is made of name, town and zero-padded key.
    EXPECT_EQ(point.Text(), "A Iași 00000000000000001234");

    InitializeazaListaDealerSiPunctOfertare(db.uqDealer, "9", dealer, point);
    // No point has the key 9, so the key itself is shown and both boxes are locked.
    EXPECT_EQ(point.Text(), "#9");
    EXPECT_FALSE(dealer.IsEnabled || point.IsEnabled);
}
