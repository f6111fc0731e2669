#include "apps/mobile-server/workers/remnants.h"
#include "apps/mobile-server/workers/tests/workers_for_tests.h"
#include "foundation/design-tables/tables.h"
#include "foundation/files/zip.h"
#include "foundation/schema/period_names.h"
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
        const QDate month(2024, 5, 1);
        Optimisations = MonthlyName("Optimizari", month);
        if (!Db.TableExists(Optimisations))
            CreateTable(Db, TabelOptimizari().Named(Optimisations));
        if (!Db.TableExists(Stock))
            CreateTable(Db, TabelStocProfile().Named(Stock));
        Db.Execute("DELETE FROM " + Stock);
        Db.Execute("DELETE FROM GrupeSertarRest");
        Dm.OVConn().TableExists_DL(Optimisations, true);
    }

    /// An offcut that an optimisation has left; answers its label.
    QString AddOffcut(const QString& group) {
        Db.Execute("INSERT INTO ResturiOpti (Cod,Lung,NrStocImplicit,GrupaSertarRest) "
                   "VALUES ('P1',1200,7,:1)",
                   {group});
        return 'R' + Db.QueryValue("SELECT MAX(IDRest) FROM ResturiOpti").toString();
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
    const QByteArray plan =
        R"(<?xml version="1.0"?><Opti><ListaProfile Length="1"><Profil_0 Cod="P1" NrStoc="7">)"
        R"(<Setari GrupaSertarRest="A"/><Opti Length="3"><Opti_0 Lung="900" SertarRestIntrat="3"/>)"
        R"(<Opti_1 IDRestIntrat="55"/><Opti_2 Lung="6000"/></Opti></Profil_0></ListaProfile></Opti>)";
    Db.Execute("INSERT INTO " + Optimisations + " (Opti,ResturiSterse) VALUES (:1,'')",
               {ArhiveazaStreamZip(plan)});
    const QString code =
        "O202405" + Db.QueryValue("SELECT MAX(NrOpti) FROM " + Optimisations).toString();
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Told(Worker.PrelucreazaCodBare(code)),
                  TTold("OK. Resturile au fost scoase din stoc.", mcVerde));
        EXPECT_EQ(StockCount(), 2) << "one of those alike, and the whole bars";
    }
    EXPECT_EQ(Worker.PrelucreazaCodBare("O2024059999").OutMsg, TS.rsOptimizareaNuEsteGasita);
    EXPECT_EQ(Worker.PrelucreazaCodBare("O2031051").OutMsg, TS.rsOptimizareaNuEsteGasita);
    EXPECT_EQ(Worker.PrelucreazaCodBare("O20241").OutMsg, TS.rsCodBareNerecunoscut);
}

} // namespace
