/*
 * Four threads, each with its own engine and TTestDesignDatabase over one shared database, save
 * offers, take one into production and delete another. A barrier makes them start the contested
 * steps at the same moment. Once all have finished, row counts show whether any work was lost or
 * doubled.
 */
#include "engine/designdb/lists/list_queries.h"
#include "engine/designdb/orders/production.h"
#include "engine/designdb/orders/tests/fixture.h"

#include <barrier>
#include <thread>

class FourUsers : public TOnDialect {};
ON_EVERY_SERVER(FourUsers);

/// They take each step together, each with offers of his own.
TEST_P(FourUsers, DontStopEachOther) {
    constexpr int users = 4, rounds = 3;
    const auto database = std::make_shared<TTestDatabase>(GetParam());
    TWholeEngine engine;
    TTestDesignDatabase db(engine, database);
    InregistreazaClientInBazaDeDate(db, "C1", ClientNamed("Pop"), true);
    std::barrier together(users);
    const auto work = [&](const QString& user) {
        TWholeEngine engine;
        TTestDesignDatabase db(engine, database);
        db.BecomeUser(user);
        for (int round = 0; round < rounds; ++round) {
            const auto order = NewOffer(db, {"fixed", "door"});
            const auto unwanted = NewOffer(db, {"fixed"});
            // The first offer goes through twice, so saving over an existing offer is tried as
            // well as saving a new one.
            for (TComandaCFU* offer : {order.get(), order.get(), unwanted.get()}) {
                together.arrive_and_wait();
                EXPECT_TRUE(SalveazaComanda(*offer));
            }
            const auto made = TreceOfertaInProductie(engine, OfferKeyOf(*order));
            together.arrive_and_wait();
            ImparteComanda(engine, made.at(0).CodUnic, [](auto&&...) { return "2"; });
            InchideCFU(*order);

            TQuery list(db.ucDL);
            SeteazaSQLQueryOferteXCuID(db, list, OfferKeyOf(*unwanted).Table,
                                       unwanted->FIDUnicOferta);
            list.Open();
            together.arrive_and_wait();
            EXPECT_TRUE(StergeOferta(db, list));
        }
    };
    {
        // The threads join when this block ends, so the counts below see finished work.
        std::vector<std::jthread> threads;
        for (int user = 0; user < users; ++user)
            threads.emplace_back([&, user] {
                // An exception leaving a thread would end the whole program. A user who fails
                // early still reaches arrive_and_drop, so the others don't wait for him forever.
                EXPECT_NO_THROW(work("user" + QString::number(user)));
                together.arrive_and_drop();
            });
    }

    const QString year = '_' + QString::number(db.DataDePeServer().date().year());
    const auto count = [&](const QString& rows) {
        return db.Text("SELECT COUNT(*) FROM " + rows).toInt();
    };
    // 4 users times 3 rounds leave 12 offers in production.
    EXPECT_EQ(count("Oferte" + year + " WHERE TrecutInProductie='X'"), users * rounds);
    // 12 and not 24, since each round's unwanted offer has been deleted.
    EXPECT_EQ(count("Oferte2" + year), users * rounds);
    EXPECT_EQ(count("Elemente" + year + " WHERE Tip IN (2, 3)"), 2 * users * rounds);
    EXPECT_EQ(count("Comenzi WHERE Elemente IN ('1', '2') AND TotalFerestreUsi=1"),
              2 * users * rounds);
}
