#include "apps/mobile-server/workers/remnants.h"
#include "apps/mobile-server/workers/tests/workers_for_tests.h"
#include "foundation/design-tables/tables.h"
#include "foundation/files/zip.h"
#include "foundation/schema/period_names.h"
#include "foundation/schema/server_lock.h"
#include "foundation/schema/table.h"
#include "platform/testing/at_once.h"

namespace {

TEST(Drawers, ChoosesTheNextFreeOne) {
    struct TCase {
        QList<TSertarFolosit> Used;
        int Capacity, Drawer;
    };
    const TCase cases[] = {
        {{{1, 2}, {2, 1}}, 2, 2},
        {{{1, 2}, {2, 2}, {5, 1}}, 2, 3},
        {{{3, 2}}, 2, 2},
        {{{1, 1}, {2, 1}}, 1, 3},
        {{}, 2, 1},
        {{}, 0, 2},
    };
    for (const TCase& one : cases)
        EXPECT_EQ(UrmatorulSertarLiber(one.Used, one.Capacity), one.Drawer);
}

class RemnantsTest : public WorkersTest {
protected:
    RemnantsTest() {
        const QDate month(2099, 5, 1); // after those of the sample plant
        Optimisations = MonthlyName("Optimizari", month);
        if (!Db.TableExists(Optimisations))
            CreateTable(Db, TabelOptimizari().Named(Optimisations));
        if (!Db.TableExists(Stock))
            CreateTable(Db, TabelStocProfile().Named(Stock));
        Db.Execute("DELETE FROM " + Stock);
        Db.Execute("DELETE FROM GrupeSertarRest");
    }

    /// An offcut that an optimisation has left; answers its label.
    QString AddOffcut(const QString& group) {
        Db.Execute("INSERT INTO ResturiOpti (Cod,Lung,NrStocImplicit,GrupaSertarRest) "
                   "VALUES ('P1',1200,7,:1)",
                   {group});
        return 'R' + Db.QueryValue("SELECT MAX(IDRest) FROM ResturiOpti").toString();
    }
    /// A plan that has these bars of P1.
    static QByteArray PackedPlan(const QByteArray& bars) {
        return ArhiveazaStreamZip(
            R"(<?xml version="1.0"?><Opti><ListaProfile Length="1"><Profil_0 Cod="P1" NrStoc="7">)"
            R"(<Setari GrupaSertarRest="A"/><Opti )" +
            bars + "</Opti></Profil_0></ListaProfile></Opti>");
    }
    /// Answers the label of its optimisation.
    QString AddOptimisation(const QByteArray& bars) {
        Db.Execute("INSERT INTO " + Optimisations + " (Opti,ResturiSterse) VALUES (:1,'')",
                   {PackedPlan(bars)});
        return "O209905" + Db.QueryValue("SELECT MAX(NrOpti) FROM " + Optimisations).toString();
    }
    int StockCount() { return Db.QueryValue("SELECT COUNT(*) FROM " + Stock).toInt(); }

    const QString Stock = "StocProfile07";
    QString Optimisations;
    TTarkonClientGestRest Worker{Dm};
};

TEST_F(RemnantsTest, PutsOffcutsIntoDrawers) {
    const QString first = AddOffcut("A"), second = AddOffcut("A"), loose = AddOffcut("");
    const TTold answer("Sertar: 1\r\n\r\n\r\nStoc:  7\r\nGrupă: A", mcVerde);
    EXPECT_EQ(Told(Worker.PrelucreazaCodBare(first)), answer);
    EXPECT_EQ(Told(Worker.PrelucreazaCodBare(first)), answer) << "it has its drawer";
    EXPECT_EQ(StockCount(), 1);
    EXPECT_TRUE(Worker.PrelucreazaCodBare(second).OutMsg.startsWith("Sertar: 2\r\n"));
    EXPECT_TRUE(Worker.PrelucreazaCodBare(loose).OutMsg.startsWith("Sertar: \r\n"));
    EXPECT_EQ(Told(Worker.PrelucreazaCodBare("R99999")), TTold("IDRest inexistent!", mcRosu));
    EXPECT_EQ(Told(Worker.PrelucreazaCodBare("X1")), TTold(TS.rsCodBareNerecunoscut, mcRosu));
}

TEST_F(RemnantsTest, TwoPeopleNeverFillOneDrawer) {
    QStringList labels;
    for (int i = 0; i < 12; ++i)
        labels.append(AddOffcut("A"));
    AtOnce(3, [&](int person) {
        TDataModuleTarkonClient dm(nullptr, "Romana", TSettingsScope::Machine);
        TTarkonClientGestRest worker(dm);
        for (int i = person; i < labels.size(); i += 3)
            EXPECT_EQ(worker.PrelucreazaCodBare(labels[i]).OutMsgColor, mcVerde);
    });
    EXPECT_EQ(Db.QueryValue("SELECT COUNT(DISTINCT SertarRest) FROM " + Stock).toInt(), 12);
}

TEST_F(RemnantsTest, AnOptimisationTakesOutEachUsedOffcutOnce) {
    const auto add = [&](const QString& values) {
        Db.Execute(
            "INSERT INTO " + Stock +
            " (Cod,Lung,GrupaSertarRest,SertarRest,RestFolosit,IDRest,NrBucati,Bara) VALUES " +
            values);
    };
    add("('P1',900,'A',3,'X',0,1,''),('P1',900,'A',3,'X',0,1,'')"); // alike, one was used
    add("('P1',800,'A',4,'X',55,1,''),('P1',6000,'',0,'',0,40,'X')");
    add("('P1',700,'',NULL,'',0,4,''),('P1',700,'',NULL,'',0,1,'')"); // four in one row
    const QString code = AddOptimisation(
        R"(Length="5"><Opti_0 Lung="900" SertarRestIntrat="3"/><Opti_1 IDRestIntrat="55"/>)"
        R"(<Opti_2 Lung="6000"/><Opti_3 Lung="700"/><Opti_4 Lung="700"/>)");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Told(Worker.PrelucreazaCodBare(code)),
                  TTold("OK. Resturile au fost scoase din stoc.", mcVerde));
        EXPECT_EQ(StockCount(), 4) << "one of those alike, two rows of 700, and the whole bars";
        EXPECT_EQ(Db.QueryValue("SELECT SUM(NrBucati) FROM " + Stock + " WHERE Lung=700"), 3);
    }
    EXPECT_EQ(Worker.PrelucreazaCodBare("O2099059999").OutMsg, TS.rsOptimizareaNuEsteGasita);
    EXPECT_EQ(Worker.PrelucreazaCodBare("O2031051").OutMsg, TS.rsOptimizareaNuEsteGasita);
    EXPECT_EQ(Worker.PrelucreazaCodBare("O20241").OutMsg, TS.rsCodBareNerecunoscut);
}

TEST_F(RemnantsTest, AnOffcutThatWasCutUpDoesNotComeBack) {
    const QString label = AddOffcut("A");
    const QString later = AddOptimisation(R"(Length="1"><Opti_0 IDRestIntrat=")" +
                                          label.mid(1).toLatin1() + R"("/>)");
    EXPECT_EQ(Told(Worker.PrelucreazaCodBare(label)),
              TTold(FormatText(TS.rsRestulEsteDebitatDeOptimizareaX, {later}), mcRosu));
    EXPECT_EQ(StockCount(), 0);
    Db.Execute("DELETE FROM " + Optimisations + " WHERE NrOpti=:1", {later.mid(7).toInt()});
    EXPECT_EQ(Worker.PrelucreazaCodBare(label).OutMsgColor, mcVerde);
}

TEST_F(RemnantsTest, AnOptimisationThatIsBeingDeletedIsNotFoundNorAreItsOffcuts) {
    const QString plan = AddOptimisation(R"(Length="1"><Opti_0 IDRestIntrat="55"/>)");
    const QString offcut = AddOffcut("A");
    const auto scanWhile = [&](const QString& code, const QString& deletion, int number) {
        const auto other = Plant.Connect();
        TTransaction transaction(*other);
        other->Execute(deletion, {number});
        std::thread end([&] {
            WaitForAWaitingOne();
            transaction.Commit();
        });
        const TTold told = Told(Worker.PrelucreazaCodBare(code));
        end.join();
        return told;
    };
    EXPECT_EQ(
        scanWhile(plan, "DELETE FROM " + Optimisations + " WHERE NrOpti=:1", plan.mid(7).toInt()),
        TTold(TS.rsOptimizareaNuEsteGasita, mcRosu));
    EXPECT_EQ(scanWhile(offcut, "DELETE FROM ResturiOpti WHERE IDRest=:1", offcut.mid(1).toInt()),
              TTold("IDRest inexistent!", mcRosu));
    EXPECT_EQ(StockCount(), 0);
}

TEST_F(RemnantsTest, AnOffcutThatIsCutWhileAnotherLooksForADrawerDoesNotComeBack) {
    AddOptimisation(R"(Length="0">)"); // an older one
    for (const bool wasInStock : {true, false}) {
        const QString label = AddOffcut("A");
        if (wasInStock)
            Worker.PrelucreazaCodBare(label);
        const auto other = Plant.Connect();
        std::optional<TServerLock> drawers(std::in_place, *other, "SertarRest " + Stock);
        std::thread cutting([&] {
            while (other->QueryValue("SELECT COUNT(*) FROM pg_stat_activity WHERE "
                                     "datname=current_database() AND pid<>pg_backend_pid() AND "
                                     "query LIKE '%pg_try_advisory_lock%'") == 0)
                std::this_thread::yield();
            other->Execute("DELETE FROM " + Stock);
            other->Execute("INSERT INTO " + Optimisations + " (Opti) VALUES (:1)",
                           {PackedPlan(R"(Length="1"><Opti_0 IDRestIntrat=")" +
                                       label.mid(1).toLatin1() + R"("/>)")});
            drawers.reset();
        });
        EXPECT_EQ(Worker.PrelucreazaCodBare(label).OutMsgColor, mcRosu);
        cutting.join();
        EXPECT_EQ(StockCount(), 0);
    }
}

/// Cut just before its drawer is read, which takes some attempts to meet.
TEST_F(RemnantsTest, AnOffcutThatLeavesItsDrawerMeanwhileDoesNotComeBack) {
    const auto other = Plant.Connect(), watcher = Plant.Connect();
    for (int attempt = 0; attempt < 50; ++attempt) {
        const QString label = AddOffcut("A");
        Worker.PrelucreazaCodBare(label);
        TTransaction cutting(*other);
        other->Execute("DELETE FROM " + Stock);
        other->Execute("INSERT INTO " + Optimisations + " (Opti) VALUES (:1)",
                       {PackedPlan(R"(Length="1"><Opti_0 IDRestIntrat=")" +
                                   label.mid(1).toLatin1() + R"("/>)")});
        std::atomic<bool> isAnswered = false;
        std::thread end([&] {
            while (!isAnswered && watcher->QueryValue("SELECT COUNT(*) FROM pg_locks WHERE "
                                                      "relation='ResturiOpti'::regclass AND "
                                                      "mode='RowExclusiveLock'") == 0) {
            }
            cutting.Commit();
        });
        Worker.PrelucreazaCodBare(label);
        isAnswered = true;
        end.join();
        ASSERT_EQ(StockCount(), 0) << "attempt " << attempt;
    }
}

} // namespace
