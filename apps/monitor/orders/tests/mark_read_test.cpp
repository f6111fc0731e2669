#include "apps/monitor/orders/mark_read.h"
#include "platform/testing/print.h"
#include "tracking/client-core/reading/testing/sample_plant.h"
#include "tracking/client-core/view/tracking_view.h"

#include <gtest/gtest.h>

namespace {

class MarkOrder : public testing::Test {
protected:
    MarkOrder() {
        View.PosturiFinalFer = {"11"};
        View.PosturiFinalTerm = {"11"};
        Plant.Find(Plant.Codes.WindowNotStarted);
        View.Refresh_2(false);
        View.uqOferte().Locate("IDUnicOferta",
                               Plant.Found.uqProfil().FieldByName("IDUnicOferta").Value());
    }

    void LogIn(const QString& user) {
        TQuery users(Plant.OVConn.ucDL());
        users.SetSQL("SELECT * FROM UsersList");
        users.Open();
        ASSERT_EQ(Plant.OVConn.LoginOV(users, user, "exemplu"), TMesajLogin::mlOK);
    }
    int Mark(const QString& field) {
        return MarcheazaComandaCitita(Plant.OVConn, View, View.uqOferte(), field);
    }
    int Left(const char* field) {
        View.Refresh_2(false);
        return View.uqOferte().FieldByName(field).AsInteger();
    }

    TSamplePlant Plant;
    TVistelBaza View{Plant.OVConn, Plant.TS, Plant.Found};
};

TEST_F(MarkOrder, ReadsWhatTheColumnStillCounts) {
    LogIn("administrator");
    const int windows = Left("FinalFer11"), glass = Left("FinalTerm11");
    ASSERT_GT(windows, 0);
    EXPECT_EQ(Mark("FinalFer11"), windows);
    EXPECT_EQ(Left("FinalFer11"), 0);
    EXPECT_EQ(Left("FinalTerm11"), glass);
    EXPECT_TRUE(View.uqListaFer().FieldByName("Post11").AsString().startsWith("administrator "));
    EXPECT_EQ(Mark("FinalFer11"), 0);
    for (const char* other : {"CodIntern", "FinalFer0", "FinalX3", "FinalFer21"})
        EXPECT_EQ(Mark(other), 0) << other;
}

TEST_F(MarkOrder, OnlyWithTheRight) {
    LogIn("Lupeanu");
    EXPECT_FALSE(PoateMarcaComenzi(Plant.OVConn));
    EXPECT_EQ(Mark("FinalFer11"), 0);
    EXPECT_GT(Left("FinalFer11"), 0);
}

} // namespace
