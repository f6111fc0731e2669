/*
 * Exercises the machine settings with their variants, the deletion of saved optimisations and the
 * naming of machine files, mostly against real tables. Most deletion tests store a plan, hand the
 * same plan to StergeCompletOptimizarea and compare the stock rows before and after. Plans refer
 * to offcuts either by label (IDRest) or by the number of the stock row, and both ways are
 * covered. The server tests open a second connection that changes data at a chosen moment of the
 * deletion, to show which steps hold against others.
 */
#include "engine/core/settings/settings.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/tests/fixture.h"
#include "engine/designdb/workshop/machine_settings.h"
#include "engine/designdb/workshop/optimisations.h"
#include "engine/designdb/workshop/stock.h"
#include "engine/plans/saved_bar_plan.h"
#include "engine/plans/stock/stock_rows.h"
#include "foundation/files/zip.h"

#include <QDir>
#include <QTemporaryDir>

#include <thread>

// Shared by the tests below: it fills the settings tables and stores small plans through the
// design database of the fixture.
class Workshop : public TWithDesignDatabase {
protected:
    // The row goes through utSetariCNCDeb and not through a plain INSERT, because the tests count
    // on the usual values of a new document, such as 3 for Deb_GrosimeDisc.
    void AddDocument(const QString& name) {
        Db.utSetariCNCDeb.Open();
        AppendRow(Db.utSetariCNCDeb, {{"DenumireDoc", name}});
    }
    // One row changes one column of the document "Saw", so a variant is all the rows that share
    // its name.
    void AddChange(const QString& variant, const QString& column, const QString& value) {
        Db.Insert("SetariMasini_Variante", {{"DenumireDoc", "Saw"},
                                            {"Varianta", variant},
                                            {"NumeCamp", column},
                                            {"Valoare", value}});
    }
    /// An optimisation of this month whose plan has one bar. What it cuts has been fetched, or not.
    TArrayOfTListaProfile SavePlan(const QByteArray& bar, bool isFetched = true) {
        return SavePlan(Db.ucDL, bar, isFetched);
    }
    // Takes the connection so that a test can store a plan as somebody else would, beside the work
    // of Db.
    TArrayOfTListaProfile SavePlan(TDbConnection& connection, const QByteArray& bar,
                                   bool isFetched) {
        // The argument is spliced in as the attributes of the only bar, so a test names just what
        // matters to it. The stored plan is the zipped form of this text.
        const QByteArray plan =
            R"(<?xml version="1.0"?><Opti><ListaProfile Length="1"><Profil_0 Cod="P1">)"
            R"(<Opti Length="1"><Opti_0 )" +
            bar + "/></Opti></Profil_0></ListaProfile></Opti>";
        // NrOpti isn't given, so the table numbers the plans: the first one saved in a test is 1
        // and the next one 2. An "X" in ResturiSterse means that the offcuts it cuts were fetched.
        connection.Execute("INSERT INTO " + NumeTabelOptimizari(Db.DataDePeServer()) +
                               " (ResturiSterse, Opti) VALUES (:1, :2)",
                           {isFetched ? "X" : "", ArhiveazaStreamZip(plan)});
        // Parsed from the text that was stored, so the plan in memory and the one in the table
        // can't differ.
        return CitesteOptimizareProfile(plan);
    }
};
ON_EVERY_DATABASE(Workshop);

TEST_P(Workshop, AVariantChangesItsDocumentOnlyForTheReader) {
    AddDocument("Saw");
    // The four changes of "Thin" are a number, an empty number, an empty text and a column that
    // doesn't exist. "Bad" holds a text for a column of numbers.
    AddChange("Thin", "Deb_GrosimeDisc", "2.25");
    AddChange("Thin", "Domeniu1", "");
    AddChange("Thin", "OptiPrOtel", "");
    AddChange("Thin", "Gone", "1");
    AddChange("Bad", "Domeniu2", "far");
    // The document itself comes first and isn't sorted in. The four rows of "Thin" give one name.
    EXPECT_EQ(CreazaListaVarianteSetariMasini(Db, "Saw"), QStringList({"Bază", "Bad", "Thin"}));

    const auto thin =
        CreazaUniQuerySetariMasiniCuVar(Db, "Saw", "Thin", {.ActualizeazaValoareBazaInVar = true});
    ASSERT_TRUE(thin);
    EXPECT_EQ(thin->FieldByName("Deb_GrosimeDisc").AsFloat(), 2.25);
    // An empty text means no value in a column of numbers, but stays an empty text in a column of
    // texts, as the next check shows.
    EXPECT_TRUE(thin->FieldByName("Domeniu1").IsNull());
    EXPECT_EQ(thin->FieldByName("OptiPrOtel").AsString(), "");
    EXPECT_EQ(thin->FieldByName("OptiPrToc").AsString(), "X");
    // Columns that the variant doesn't mention keep the document's value, here 180 from the
    // pattern for names that end in _U2 or _U2_2.
    EXPECT_EQ(thin->FieldByName("Deb_ExcludeDomeniuUnghi_U2_2").AsInteger(), 180);
    EXPECT_EQ(thin->FieldByName("Domeniu2Y_Sudura3").AsInteger(), 3000);
    // A fresh query still reads 3, since 2.25 lived only in the cached updates of the merged one.
    EXPECT_EQ(CreazaUniQuerySetariMasini(Db, "Saw")->FieldByName("Deb_GrosimeDisc").AsFloat(), 3);
    // What the document had in Deb_GrosimeDisc, Domeniu1 and OptiPrOtel. There are three values
    // and not four because the row for "Gone" was deleted during the merge.
    EXPECT_EQ(Db.Text("SELECT ValoareBaza FROM SetariMasini_Variante WHERE Varianta='Thin' ORDER "
                      "BY NumeCamp"),
              "3,300,X");

    EXPECT_FALSE(CreazaUniQuerySetariMasiniCuVar(Db, "Drill", ""));
    // An unknown variant gives null unless the caller asks for the bare document, while a missing
    // document gives null in either case.
    EXPECT_FALSE(CreazaUniQuerySetariMasiniCuVar(Db, "Saw", "None"));
    EXPECT_TRUE(CreazaUniQuerySetariMasiniCuVar(Db, "Saw", "None",
                                                {.IntoarceChiarDacaNuExistaVarianta = true}));
    // "far" can't be turned into the number that Domeniu2 needs.
    EXPECT_THROW(CreazaUniQuerySetariMasiniCuVar(Db, "Saw", "Bad"), EConvertError);

    // Only the last number of a file can be given back.
    EXPECT_EQ(IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(Db, "Saw"), 1);
    EXPECT_EQ(IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(Db, "Saw"), 2);
    // The counter stands at 2, so giving back 1 changes nothing. Giving back 2 sets it to 1, and
    // the next number is 2 again.
    DecrementeazaDacaELaFel_NumarFisierCNC_cdsSetariCNCDeb(Db, "Saw", 1);
    DecrementeazaDacaELaFel_NumarFisierCNC_cdsSetariCNCDeb(Db, "Saw", 2);
    EXPECT_EQ(IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(Db, "Saw"), 2);
}

TEST_P(Workshop, DeletingAnOptimisationUndoesWhatItDidToTheStock) {
    SeteazaTabel_StocProfile(Db, 7);
    EXPECT_EQ(NrTabel_StocProfile(Db), 7);
    TQuery& stock = Db.utStocProfile;
    stock.Open();
    // Four whole bars of 6000 in one row, then a single offcut of 1200 in another.
    AddProfilInStocOpti(
        Db, stock,
        {.Cod = "P1", .Culoare = {"ALB", {}, {}, {}}, .NrBuc = 4, .Lung = 6000, .Bara = true});
    AddProfilInStocOpti(Db, stock, {.Cod = "P1", .NrBuc = 1, .Lung = 1200});

    TArrayOfTListaProfile plan(1);
    plan[0].Cod = "P1";
    // Written otherwise than "ALB" in the stock on purpose: the bar must still find its row.
    plan[0].Culoare.Baza = "Alb";
    plan[0].Opti.resize(2);
    TOptimizat &bar = plan[0].Opti[0], &offcut = plan[0].Opti[1];
    bar.Lung = 6000;
    bar.Bara = bar.swCeARamasEsteRest = true;
    // The cursor is on the row added last, so the plan claims the piece of 1200 as the offcut that
    // its bar left.
    bar.ID_InStocRestRezultat = stock.FieldByName("ID").AsInt64();
    offcut.Lung = 900;
    // The second entry isn't a whole bar. It cut an offcut of 900 with label 33, which has to come
    // back with that label.
    offcut.IDRestIntrat = 33;

    const QDateTime lastMonth = Db.DataDePeServer().addMonths(-1);
    // Without the last argument a month that has no table is only reported, and no table is made.
    EXPECT_FALSE(SeteazaSQLQueryOptimizari(Db, lastMonth));
    // Both months get an optimisation with number 1, so the checks further down can tell whether
    // the month was respected.
    for (const QDateTime& month : {Db.DataDePeServer(), lastMonth}) {
        ASSERT_TRUE(SeteazaSQLQueryOptimizari(Db, month, "", true));
        Db.uqOptimizari.Open();
        AppendRow(Db.uqOptimizari, {{"NrStoc", 7}});
    }
    // Packs length and count into one number: 6000 with 4 pieces gives 60004, and 1200 with 1
    // piece gives 12001.
    const QString rows = "SELECT Lung * 10 + NrBucati FROM StocProfile07 ORDER BY Lung";
    const TOptimizareSalvata saved{lastMonth, 1, 0, 7};

    // The callback runs inside the transaction after the stock was changed, so its exception must
    // undo everything.
    EXPECT_THROW(StergeCompletOptimizarea(Db, saved, plan, stock, [] { throw Exception("no"); }),
                 Exception);
    EXPECT_EQ(Db.Text(rows), "12001,60004");
    StergeCompletOptimizarea(Db, saved, plan, stock);
    // The offcut of 1200 is gone, the one of 900 is back as 9001, and the fifth bar joined the row
    // of four instead of getting a row of its own.
    EXPECT_EQ(Db.Text(rows), "9001,60005");
    EXPECT_EQ(Db.Text("SELECT IDRest FROM StocProfile07 WHERE Bara=''"), "33");
    EXPECT_FALSE(SalveazaInStreamCampDinOptimizari(Db, lastMonth, 1, "Opti"));
    // This month's optimisation has the same number and must survive.
    EXPECT_TRUE(SalveazaInStreamCampDinOptimizari(Db, Db.DataDePeServer(), 1, "Opti"));
    // The second deletion finds no optimisation and stops before it touches the stock, so no bar
    // is given back twice.
    EXPECT_THROW(StergeCompletOptimizarea(Db, saved, plan, stock), EDatabaseError);
    EXPECT_EQ(Db.Text(rows), "9001,60005");
}

// The first one leaves an offcut of 1200, which the second one cuts up.
TEST_P(Workshop, AnOptimisationStaysAsLongAsALaterOneCutsItsOffcut) {
    const QDateTime now = Db.DataDePeServer();
    Db.Insert("ResturiOpti", {{"IDRest", 55}, {"Cod", "P1"}, {"Lung", 1200}});
    const TArrayOfTListaProfile first =
        SavePlan(R"(Lung="6000" Bara="1" swCeARamasEsteRest="1" IDRestRezultat="55")");
    const TArrayOfTListaProfile second = SavePlan(R"(Lung="1200" IDRestIntrat="55")");
    const QString stock = "SELECT Lung FROM StocProfile01";

    // With offcuts kept by hand, the "X" that SavePlan stored decides that a cut offcut has left
    // the table and must be added again.
    Engine.SetariOV().Write_GestiuneManualaResturi(1, true);
    try {
        StergeCompletOptimizarea(Db, {now, 1}, first, Db.utStocProfile);
        ADD_FAILURE() << "The stock would have a bar from nothing";
    } catch (const Exception& error) {
        // The message names the optimisation that stands in the way by its table and number, here
        // number 2.
        EXPECT_TRUE(error.Message().contains(now.toString("'O'yyyyMM'2'")))
            << error.Message().toStdString();
    }
    EXPECT_EQ(Db.Text(stock), "");
    const QString plans = NumeTabelOptimizari(now);
    // A plan that can't be read may cut the offcut, so it blocks the deletion as if it did.
    Db.Insert(plans, {{"NrStoc", 1}, {"Opti", "damaged"}});
    try {
        StergeCompletOptimizarea(Db, {now, 2}, first, Db.utStocProfile);
        ADD_FAILURE() << "Nobody knows what the third one cuts";
    } catch (const Exception& error) {
        EXPECT_TRUE(error.Message().contains(now.toString("'O'yyyyMM'3'")))
            << error.Message().toStdString();
    }
    DeleteRows(Db.ucDL, plans, {"NrOpti", 3});
    // From the last to the first: deleting the second brings back the 1200, which the deletion of
    // the first then takes away in exchange for its bar of 6000.
    StergeCompletOptimizarea(Db, {now, 2}, second, Db.utStocProfile);
    EXPECT_EQ(Db.Text(stock), "1200") << "it had been fetched";
    StergeCompletOptimizarea(Db, {now, 1}, first, Db.utStocProfile);
    EXPECT_EQ(Db.Text(stock), "6000");
    EXPECT_EQ(Db.Text("SELECT Cod FROM ResturiOpti"), "0") << "its label stands for nothing now";
}

// The same with an offcut of 2000 that has no label, and with a machine that names no stock.
TEST_P(Workshop, AnOffcutWithoutALabelComesBackAsTheOneThatItWas) {
    const QDateTime now = Db.DataDePeServer();
    // Here the two plans are tied only by the number 2 of a stock row. The first left that row and
    // the second cut it.
    const TArrayOfTListaProfile first =
        SavePlan(R"(Lung="6000" Bara="1" swCeARamasEsteRest="1" ID_InStocRestRezultat="2")");
    const TArrayOfTListaProfile second = SavePlan(R"(Lung="2000" ID_InStoc="2")");
    TQuery& stock = Db.utStocProfile;
    EXPECT_THROW(StergeCompletOptimizarea(Db, {now, 1}, first, stock), Exception);
    // Must put the offcut back under number 2, or the first plan couldn't find it any more.
    StergeCompletOptimizarea(Db, {now, 2}, second, stock);
    for (const int length : {500, 600})
        AddProfilInStocOpti(Db, stock, {.Cod = "P1", .NrBuc = 1, .Lung = length});
    // Rows added afterwards get 3 and 4, so the number that was put back isn't handed out again.
    EXPECT_EQ(Db.Text("SELECT ID FROM StocProfile01 ORDER BY ID"), "2,3,4");
    StergeCompletOptimizarea(Db, {now, 1}, first, stock);
    // Just the row with number 2 was taken. The pieces of 500 and 600 that came later stay.
    EXPECT_EQ(Db.Text("SELECT Lung FROM StocProfile01 ORDER BY Lung"), "500,600,6000");
}

TEST_P(Workshop, AnOffcutThatIsKeptByHandIsFreeAgain) {
    Engine.SetariOV().Write_GestiuneManualaResturi(1, true);
    // The offcut is still in the table and only marked as used. The plan is saved as not fetched,
    // so deleting it has to clear the mark and not add a second row.
    Db.Insert("StocProfile01", {{"Cod", "P1"}, {"Lung", 900}, {"Bara", ""}, {"RestFolosit", "X"}});
    const TArrayOfTListaProfile plan = SavePlan(R"(Lung="900" ID_InStoc="1")", false);
    // Stock number 0 still leads to StocProfile01 and to the setting that was written for stock 1.
    const int unnamedStock = 0;
    StergeCompletOptimizarea(Db, {Db.DataDePeServer(), 1, 0, unnamedStock}, plan, Db.utStocProfile);
    EXPECT_EQ(Db.Texts("SELECT RestFolosit FROM StocProfile01"), QStringList({""}));
}

// The same fixture, run only where several connections can work at once, as these tests need.
class StockOnAServer : public Workshop {};
ON_EVERY_SERVER(StockOnAServer);

TEST_P(StockOnAServer, IsBusyWhileMarkedOrJustUsed) {
    Db.AddUser("ana", {});
    Db.AddUser("dan", {UserRight::OptimiseBesideOthers});
    TAnswers offered;
    Engine.SetLogShowMessage(false);
    // Answers Ignore to whatever is asked and keeps the choices that were offered. Ignore helps
    // only a user to whom it is offered.
    Engine.OnMessageDlg = [&](const QString&, TMessageKind, const TAnswers& answers) {
        offered = answers;
        return TAnswer::Ignore;
    };
    const QString holder = "SELECT Valoare FROM Variabile WHERE Cod='SeOptimizeaza01'";

    Db.BecomeUser("ana");
    EXPECT_TRUE(SePoateFolosiStoculDeOptimizare(Db, 1, {}, nullptr));
    // The first call marked the stock, and the mark holds even against the user who set it.
    EXPECT_FALSE(SePoateFolosiStoculDeOptimizare(Db, 1, {}, nullptr));
    EXPECT_EQ(offered, TAnswers({TAnswer::Abort, TAnswer::Retry}));
    Db.BecomeUser("dan");
    EXPECT_TRUE(SePoateFolosiStoculDeOptimizare(Db, 1, {}, nullptr));
    // Going on beside somebody else doesn't take over the mark, which still names ana.
    EXPECT_TRUE(Db.Text(holder).endsWith("(ana)"));

    ReseteazaVariabilaSeOptimizeazaXX(Db, 1);
    Db.BecomeUser("ana");
    Db.utStocProfile.Open();
    AddProfilInStocOpti(Db, Db.utStocProfile, {.Cod = "P1", .Bara = true});
    TArrayOfTListaProfile plan(1);
    plan[0].Cod = "P1";
    // With the mark reset, the time of last use in the rows of the plan decides: 60 seconds ago is
    // too recent, 180 is long enough.
    for (const int seconds : {60, 180}) {
        ChangeRow(Db.utStocProfile, {{"OptiTime", Db.DataDePeServer().addSecs(-seconds)}});
        EXPECT_EQ(SePoateFolosiStoculDeOptimizare(Db, 1, plan, &Db.utStocProfile), seconds > 120);
    }
    EXPECT_FALSE(SePoateFolosiStoculDeOptimizare(Db, 1, plan, &Db.utStocProfile))
        << "the answer before has marked it";
}

TEST_P(StockOnAServer, GetsItsBarsBackWhateverOthersTakeMeanwhile) {
    TQuery& stock = Db.utStocProfile;
    stock.Open();
    // Ten bars, of which another connection takes three during the deletion while the plan gives
    // back two.
    AddProfilInStocOpti(Db, stock, {.Cod = "P1", .NrBuc = 10, .Lung = 6000, .Bara = true});
    TArrayOfTListaProfile plan(1);
    plan[0].Cod = "P1";
    plan[0].Opti.resize(2);
    for (TOptimizat& bar : plan[0].Opti)
        std::tie(bar.Lung, bar.Bara) = std::pair(6000, true);
    SeteazaSQLQueryOptimizari(Db, Db.DataDePeServer());
    Db.uqOptimizari.Open();
    AppendRow(Db.uqOptimizari, {{"NrStoc", 1}});

    const auto other = Db.Database->Connect();
    stock.AfterScroll = [&](TDataSet&) { // the row has been read, and isn't written yet
        stock.AfterScroll = {};
        other->Execute("UPDATE StocProfile01 SET NrBucati=NrBucati-3");
    };
    StergeCompletOptimizarea(Db, {Db.DataDePeServer(), 1}, plan, stock);
    // 10 - 3 + 2 = 9. Writing back a count that was read before would have lost the three that
    // were taken.
    EXPECT_EQ(Db.Text("SELECT NrBucati FROM StocProfile01"), "9");
    // The open query shows the same, because the deletion refreshes it before it commits.
    EXPECT_EQ(stock.FieldByName("NrBucati").AsInteger(), 9);
}

TEST_P(StockOnAServer, LosesTheOffcutOfADeletedPlanThatIsJustBeingStored) {
    using namespace std::chrono_literals;
    const TArrayOfTListaProfile plan =
        SavePlan(R"(Lung="6000" Bara="1" swCeARamasEsteRest="1" IDRestRezultat="55")");
    Db.Insert("ResturiOpti", {{"IDRest", 55}, {"Cod", "P1"}});
    const auto other = Db.Database->Connect();
    TTransaction storing(*other);
    // Only label 55 exists, so one row is locked although two were asked for.
    EXPECT_EQ(LockLabels(*other, {55, 56}), 1);
    // Not committed yet, so the deletion can't see this offcut until the other transaction ends.
    other->Execute("INSERT INTO StocProfile01 (IDRest, Cod, NrBucati) VALUES (55, 'P1', 1)");
    // Commits only once the server reports a waiting lock, which proves that the deletion waits
    // for the label instead of running past it. It needs a connection of its own, since the other
    // two are in use.
    std::jthread end([&] {
        const auto watcher = Db.Database->Connect();
        const QString waiting = GetParam() == TDialect::MySql
                                    ? "information_schema.innodb_trx WHERE trx_state='LOCK WAIT'"
                                    : "pg_locks WHERE NOT granted";
        while (watcher->QueryValue("SELECT COUNT(*) FROM " + waiting) == 0)
            std::this_thread::sleep_for(200ms); // MySQL answers the same to who asks more often
        storing.Commit();
    });
    StergeCompletOptimizarea(Db, {Db.DataDePeServer(), 1}, plan, Db.utStocProfile);
    end.join();
    // Having waited, the deletion reads the stock anew, finds the offcut with label 55 and removes
    // it. Only the bar is left.
    EXPECT_EQ(Db.Text("SELECT Lung FROM StocProfile01"), "6000");
}

TEST_P(StockOnAServer, KeepsThePlanWhoseOffcutIsCutWhileItIsBeingDeleted) {
    Db.Insert("StocProfile01", {{"IDRest", 55}, {"Cod", "P1"}, {"Lung", 1200}, {"Bara", ""}});
    const TArrayOfTListaProfile plan =
        SavePlan(R"(Lung="6000" Bara="1" swCeARamasEsteRest="1" IDRestRezultat="55")");
    // The one that cuts it got its number before this one, which was stored sooner.
    SavePlan(R"(Lung="6000" Bara="1")");
    // Leaves a gap below 9, so that the plan stored during the deletion gets a lower number than
    // one that was already there. Looking only beyond the highest known number would miss it.
    Db.ucDL.Execute("UPDATE " + NumeTabelOptimizari(Db.DataDePeServer()) +
                    " SET NrOpti=9 WHERE NrOpti=2");
    const auto other = Db.Database->Connect();
    TQuery& stock = Db.utStocProfile;
    // Runs when the deletion moves through the stock, thus after its first check for later plans.
    // Only the second check can notice the plan that is stored here.
    stock.AfterScroll = [&](TDataSet&) {
        other->Execute("DELETE FROM StocProfile01");
        SavePlan(*other, R"(Lung="1200" IDRestIntrat="55")", true);
        stock.AfterScroll = {};
    };
    EXPECT_THROW(StergeCompletOptimizarea(Db, {Db.DataDePeServer(), 1}, plan, stock), Exception);
    // The offcut was taken by the other connection, and the bar of 6000 wasn't given back.
    EXPECT_EQ(Db.Text("SELECT COUNT(*) FROM StocProfile01"), "0");
}

TEST(FilesForMachines, AreNumberedAndDeletedByTheirNames) {
    const QTemporaryDir root;
    const QDir folder(root.path());
    const QString path = root.path() + '/';
    // Opening for writing is enough to make an empty file, which then occupies its name.
    const auto create = [](const QString& file) {
        EXPECT_TRUE(QFile(file).open(QIODevice::WriteOnly));
        return QFileInfo(file).fileName();
    };
    EXPECT_EQ(create(NumeFisierInexistent(path, "Saw", "ncx")), "Saw (1).ncx");
    EXPECT_EQ(create(NumeFisierInexistent(path, "Saw", "ncx")), "Saw (2).ncx");
    for (const char* name : {"Saw.ncx", "Saw.old", "Mill.ncx"})
        create(path + name);
    // Deletes nothing: the name "Saw.old" has 7 characters and would need more than 7 + 3, as
    // prefix and extension may not overlap.
    StergeFisiere(path, "Saw.old", "old");
    // Takes "Saw.ncx" along with both numbered files, and leaves the other prefix and the other
    // extension alone.
    StergeFisiere(path, "Saw", "ncx");
    EXPECT_EQ(folder.entryList(QDir::Files, QDir::Name), (QStringList{"Mill.ncx", "Saw.old"}));
}
