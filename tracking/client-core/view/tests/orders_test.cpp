#include "foundation/schema/period_names.h"
#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/client-core/view/tracking_view.h"

#include <gtest/gtest.h>

namespace {

class TOrdersTest : public testing::TestWithParam<TDialect> {
protected:
    TOrdersTest() {
        View.PosturiFinalFer = {"5", "11", "5", "Control", "21"};
        Plant.Found.Reseteaza();
    }
    static void TearDownTestSuite() { Plants.clear(); }
    /// These tests only read, so they share the plant of each server.
    static TSamplePlant& PlantOn(TDialect dialect) {
        std::unique_ptr<TSamplePlant>& plant = Plants[dialect];
        if (!plant)
            plant = std::make_unique<TSamplePlant>(dialect);
        return *plant;
    }

    /// How many orders are listed.
    int Refresh(bool forWorkstation = false) {
        View.Refresh_2(forWorkstation);
        return Orders.RecordCount();
    }
    /// The same question put to the offers of both years, which are "o".
    int CountOffers(const QString& condition, const QVariantList& values = {}) {
        int count = 0;
        for (const int year : {ThisYear, ThisYear - 1}) {
            const QString windows = YearlyName(Plant.OVConn.TblNames().Ferestre, year);
            const QString sql =
                "SELECT COUNT(*) FROM " + YearlyName("Oferte", year) + " o WHERE " +
                QString(condition).replace("WINDOWS",
                                           "SELECT e.IDUnicOferta FROM " + windows + " e WHERE");
            count += Plant.OVConn.ucDL().QueryValue(sql, values).toInt();
        }
        return count;
    }
    int CountUnread(const char* workstation) {
        const QString table = YearlyName(Plant.OVConn.TblNames().Ferestre,
                                         Orders.FieldByName("TableYear").AsInteger());
        return Plant.OVConn.ucDL()
            .QueryValue("SELECT COUNT(*) FROM " + table + " WHERE IDUnicOferta=:1 AND " +
                            workstation + "='NO'",
                        {Orders.FieldByName("IDUnicOferta").Value()})
            .toInt();
    }

    const int ThisYear = QDate::currentDate().year();
    static inline std::map<TDialect, std::unique_ptr<TSamplePlant>> Plants;
    TSamplePlant& Plant = PlantOn(GetParam());
    TVistelBaza View{Plant.OVConn, Plant.TS, Plant.Found};
    TQuery& Orders = View.uqOferte();
};

TEST_P(TOrdersTest, ProgressIsWhatWorkstationsHaveNotRead) {
    EXPECT_EQ(Refresh(), CountOffers("1=1"));
    int inProduction = 0;
    for (; !Orders.Eof(); Orders.Next()) {
        const bool isTracked = !Orders.FieldByName("InProdFer").IsNull();
        inProduction += isTracked;
        EXPECT_EQ(Orders.FieldByName("FinalFer5").IsNull(), !isTracked);
        EXPECT_EQ(Orders.FieldByName("FinalFer5").AsInteger(), CountUnread("Post5"));
        EXPECT_EQ(Orders.FieldByName("FinalFer11").AsInteger(), CountUnread("Post11"));
    }
    EXPECT_EQ(inProduction, CountOffers("o.IDUnicOferta IN (WINDOWS 1=1)"));
    EXPECT_GT(inProduction, 1);
    for (const char* name : {"CodIntern", "FinalFer5", "InProdFer", "TableYear"})
        EXPECT_EQ(Orders.FieldByName(name).Name(), name);
}

TEST_P(TOrdersTest, FiltersAskTheServer) {
    const QString tracked = "o.IDUnicOferta IN (WINDOWS 1=1)";
    View.SetDoarOferteleDinTarkon(true);
    EXPECT_EQ(Refresh(), CountOffers(tracked));
    View.SetPostFerComNefin("8");
    View.SetDoarNefinalizateLaPostX(true);
    const int unfinished = Refresh();
    EXPECT_EQ(unfinished, CountOffers("o.IDUnicOferta IN (WINDOWS e.Post8='NO')"));
    EXPECT_GT(unfinished, 0);
    View.SetDoarOferteleDinTarkon(false);
    EXPECT_FALSE(View.DoarNefinalizateLaPostX());

    // What users typed, about offers or about their progress
    View.FiltruDBGridOferte = {"O.FinalFer11", TComparison::Greater, 0};
    EXPECT_EQ(Refresh(), CountOffers("o.IDUnicOferta IN (WINDOWS e.Post11='NO')"));
    View.FiltruDBGridOferte = {"O.Nume", TComparison::Contains, "' OR '1'='1"};
    EXPECT_EQ(Refresh(), 0);
    View.FiltruDBGridOferte = {};

    View.Oferte_2_NrArticoleMax = 3;
    EXPECT_EQ(Refresh(), 3);
    const QString third = Orders.RowAt(2).AsString(Orders.FieldByName("IDUnicOferta").Index());
    EXPECT_EQ(CountOffers("o.IDUnicOferta>:1", {third}), 2); // the newest ones
}

TEST_P(TOrdersTest, APeriodIsAboutWhenOffersWereCreated) {
    View.PerioadaOf_TextTradus = QString::number(ThisYear - 1);
    Refresh();
    EXPECT_EQ(Orders.FieldByName("TableYear").AsInteger(), ThisYear - 1);
    View.PerioadaOf_TextTradus = Plant.TS.rsPerioada3Luni;
    EXPECT_EQ(Refresh(),
              CountOffers("o.CreatIn>=:1",
                          {QDate::currentDate().addMonths(-3).toString("yyyyMMdd").toInt()}));
}

TEST_P(TOrdersTest, AWorkstationFollowsWhatItRead) {
    Plant.Find(Plant.Codes.WindowInWork);
    const TQuery& element = Plant.Found.uqFerAccTerm();
    const int cycle = element.FieldByName("CodCicluProd").AsInteger();
    const QString ofCycle = "o.IDUnicOferta IN (WINDOWS e.CodCicluProd=:1)";
    TUrmarireCl& asked = View.UrmarireCl;
    asked.CicluProductiePtFiltru = cycle;
    EXPECT_EQ(Refresh(true), 1);
    EXPECT_EQ(Refresh(true), 1); // each read asks the same of the order
    EXPECT_EQ(Orders.FieldByName("IDUnicOferta").Value(),
              element.FieldByName("IDUnicOferta").Value());
    EXPECT_EQ(View.uqListaFer().FieldByName("CodUnicElement").Value(),
              element.FieldByName("CodUnicElement").Value());
    EXPECT_FALSE(Orders.FindField("TotalPret")); // that isn't for the shop floor

    asked.DoarComandaCurenta = false;
    EXPECT_EQ(Refresh(true), CountOffers(ofCycle, {cycle}));
    EXPECT_EQ(Orders.FieldByName("IDUnicOferta").Value(),
              element.FieldByName("IDUnicOferta").Value());
    asked.DoarComandaCurenta = true; // but of another cycle there is no current order
    asked.CicluProductiePtFiltru = cycle - 1;
    EXPECT_EQ(Refresh(true), CountOffers(ofCycle, {cycle - 1}));

    asked.CicluProductiePtFiltru = -1;
    asked.DataProductiePtFiltru = element.FieldByName("Data").AsDateTime().date();
    EXPECT_EQ(Refresh(true), 1);
    asked.DoarComandaCurenta = false;
    const QDateTime day = asked.DataProductiePtFiltru.startOfDay();
    EXPECT_EQ(Refresh(true), CountOffers("o.IDUnicOferta IN (WINDOWS e.Data>=:1 AND e.Data<:2)",
                                         {day, day.addDays(1)}));
}

INSTANTIATE_TEST_SUITE_P(Servers, TOrdersTest,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql),
                         [](const auto& info) { return ProviderName(info.param).toStdString(); });

// What an installation adds to its offers

class TCustomFieldsTest : public testing::Test {
protected:
    TCustomFieldsTest() {
        const auto add = [&](const QVariantList& values) {
            Db.Execute("INSERT INTO CampuriSupOfCom (Nume,Tip,VizibilInOferte,VizibilInComenzi,"
                       "DataSiUserModif,UtilizatoriVizualizare) VALUES (:1,:2,:3,'X',:4,:5)",
                       values);
        };
        add({"Zona", "String", "X", "X", ""});
        add({"zona", "String", "X", "X", ""});
        add({"Arhitect", "Text", "X", "", ""});
        add({"Secret", "String", "X", "", "Ana\r\nDan"});
        add({"x;y", "String", "X", "", ""});
        add({"DoarInComenzi", "Integer", "", "", ""});
    }

    TSamplePlant Plant;
    TDbConnection& Db = Plant.OVConn.ucDL();
    TVistelBaza View{Plant.OVConn, Plant.TS, Plant.Found};
};

TEST_F(TCustomFieldsTest, StandAmongTheOthers) {
    EXPECT_EQ(View.ListaCampuriSupOfCom(tlOferte), "Zona, Zona_date, Zona_user");
    EXPECT_EQ(View.ListaCampuriSupOfCom(tlComenzi), "Zona, Zona_date, Zona_user, DoarInComenzi");
    EXPECT_EQ(View.ListaCampuriSupOfCom(tlComenziEx), "");
    const int year = QDate::currentDate().year();
    for (const int each : {year, year - 1})
        Db.Execute(QString("ALTER TABLE Oferte_%1 ADD Zona VARCHAR(30), ADD Zona_date TIMESTAMP, "
                           "ADD Zona_user VARCHAR(70)")
                       .arg(each));
    View.Refresh_2(false);
    EXPECT_TRUE(View.uqOferte().FindField("Zona_user"));
}

} // namespace
