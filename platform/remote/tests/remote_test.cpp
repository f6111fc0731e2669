/*
 * Runs a client against a server on the local host and checks what a caller may rely on: values
 * and errors arrive whole, a call sent again runs once, a new login replaces the device's session,
 * and places are shared out between addresses. The scales on the server keep a running total per
 * session, which shows whether a call ran never, once or twice. Two semaphores hold a call in its
 * session's thread for as long as a test needs it, and a counter of living objects shows when
 * sessions have been freed.
 */
#include "platform/remote/client/remote_client.h"
#include "platform/remote/server/remote_server.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/wait.h"
#include "platform/web/http/tests/test_client.h"

#include <QSemaphore>
#include <QTest>

#include <gmock/gmock.h>

namespace {

// Values() leaves Unused out, so the 1 that Weigh puts there isn't sent, and the caller's copy
// keeps 0.
struct TWeight {
    QString Text;
    double Unused = 0; // stays at the server
    QDateTime Time;
    bool Result = false;
    auto Values() { return std::tie(Text, Time, Result); }
};

// Expanded twice: first into the constants that client calls name, such as Add for "TScales.Add",
// then in Methods() into the registration of the member function of the same name. A method added
// here also needs its member in TScales.
#define REMOTE_METHODS                                                                             \
    REMOTE_METHOD(Add, int(int, int))                                                              \
    REMOTE_METHOD(Weigh, TWeight(QString))                                                         \
    REMOTE_METHOD(Fail, void())                                                                    \
    REMOTE_METHOD(Wait, void())                                                                    \
    REMOTE_METHOD(Total, int())

#define REMOTE_METHOD(name, ...) constexpr TRemoteMethod<__VA_ARGS__> name{"TScales." #name};
REMOTE_METHODS
#undef REMOTE_METHOD

std::atomic<int> LivingScales = 0;
// WaitStarted tells a test that Wait has begun; WaitMayEnd lets it end. Each running Wait needs
// one release, as the server's destructor waits for running calls and would otherwise hang.
QSemaphore WaitStarted, WaitMayEnd;

class TScales : public TRemoteObject {
public:
    TScales() { ++LivingScales; }
    ~TScales() override { --LivingScales; }

    int Add(int a, int b) { return FTotal += a + b; }
    int Total() { return FTotal; }
    TWeight Weigh(const QString& what) {
        return {what + " ușor", 1, QDateTime(QDate(2024, 5, 6), QTime(7, 8, 9, 10)), true};
    }
    void Fail() { throw Exception("Cântarul e stricat"); }
    void Wait() {
        WaitStarted.release();
        WaitMayEnd.acquire();
    }

private:
    int FTotal = 0;
};

TRemoteMethods Methods() {
    TRemoteMethods methods;
#define REMOTE_METHOD(name, ...) methods.Add(name, &TScales::name);
    REMOTE_METHODS
#undef REMOTE_METHOD
    return methods;
}

class RemoteTest : public testing::Test {
protected:
    RemoteTest() {
        Client.PauseMilliseconds = 10;
        Client.SilenceMilliseconds = TestPatience;
    }

    TRemoteAddress Address(int port, const QString& user = "A1") const {
        return {"127.0.0.1", port, user, "secret:1"};
    }

    /// Calls it and waits for the answer; raises what the call raises.
    template <class TAnswer, class... TInputs>
    TAnswer Ask(TRemoteClient& client, const TRemoteMethod<TAnswer(TInputs...)>& method,
                const std::type_identity_t<std::tuple<TInputs...>>& inputs) {
        std::optional<TRemoteReply<TAnswer>> answer;
        client.Call(method, inputs, [&](const TRemoteReply<TAnswer>& reply) { answer = reply; });
        if (!Eventually([&] { return answer.has_value(); }))
            throw Exception("No answer");
        // Unpacked here and not in the callback, so that an error reaches the test that asked.
        return answer->Get();
    }

    // Passes on other exceptions, such as "No answer", and raises one itself when nothing failed,
    // so a test can't take either for a fault.
    TRemoteFault FaultOf(const std::function<void()>& ask) {
        try {
            ask();
        } catch (const ERemoteError& error) {
            return error.Fault;
        }
        throw Exception("No error");
    }

    // The user's name serves as the device's name, so two logins as A1 are one device. The
    // password has a colon of its own, which the server must not split at.
    static TRemoteServerOptions Options() {
        return {.Host = "127.0.0.1",
                .Authenticate = [](const QString& user,
                                   const QString& password) -> std::optional<QString> {
                    return password == "secret:1" ? std::optional(user) : std::nullopt;
                }};
    }

    TRemoteServer Server{Options(), Methods(), [] { return std::make_unique<TScales>(); }};
    TRemoteClient Client;
};

TEST_F(RemoteTest, CarriesValuesAndErrors) {
    Client.Open(Address(Server.Port()));
    EXPECT_EQ(Ask(Client, Add, {2, -5}), -3);
    const TWeight weight = Ask(Client, Weigh, {"geam \"\r\n"});
    EXPECT_EQ(weight.Text, "geam \"\r\n ușor");
    EXPECT_EQ(weight.Time, QDateTime(QDate(2024, 5, 6), QTime(7, 8, 9, 10)));
    EXPECT_TRUE(weight.Result);
    try {
        Ask(Client, Fail, {});
        ADD_FAILURE();
    } catch (const ERemoteError& error) {
        EXPECT_EQ(error.Fault, TRemoteFault::Method);
        EXPECT_EQ(error.Message(), "Cântarul e stricat");
    }
    EXPECT_EQ(Ask(Client, Total, {}), -3) << "the session goes on after an error";
}

TEST_F(RemoteTest, TellsWhyThereIsNoSession) {
    TRemoteAddress address = Address(Server.Port());
    address.Password = "secret:2";
    Client.Open(address);
    EXPECT_EQ(FaultOf([&] { Ask(Client, Total, {}); }), TRemoteFault::Refused);
    EXPECT_EQ(FaultOf([&] { Ask(Client, Total, {}); }), TRemoteFault::SessionEnded);
    Client.Open(Address(1));
    EXPECT_EQ(FaultOf([&] { Ask(Client, Total, {}); }), TRemoteFault::NoConnection);
    EXPECT_EQ(LivingScales, 0);
}

// In both rounds the total must rise by exactly 2: a call carried out twice would add 4, and one
// that got lost 0.
TEST_F(RemoteTest, CarriesOutOnceWhatIsSentAgain) {
    TTcpProxy proxy("127.0.0.1", Server.Port());
    Client.Open(Address(proxy.Port()));
    QList<bool> losses;
    Client.OnConnection = [&](bool lost) { losses.append(lost); };
    for (const bool serverHears : {true, false}) {
        const int before = Ask(Client, Total, {});
        proxy.CutAt("TScales.Add", serverHears);
        EXPECT_EQ(Ask(Client, Add, {1, 1}), before + 2) << serverHears;
        EXPECT_EQ(Ask(Client, Total, {}), before + 2) << serverHears;
    }
    EXPECT_FALSE(losses.size() % 2) << "each loss ends";
}

TEST_F(RemoteTest, AnswersACallThatIsSentAgainWhileItRuns) {
    Client.Open(Address(Server.Port()));
    Ask(Client, Total, {}); // the session is open
    Client.SilenceMilliseconds = 200;
    bool isLost = false;
    Client.OnConnection = [&](bool lost) { isLost = lost; };
    bool answered = false;
    Client.Call(Wait, {}, [&](const TRemoteReply<void>&) { answered = true; });
    ASSERT_TRUE(Eventually([&] { return WaitStarted.tryAcquire(); }));
    EXPECT_TRUE(Eventually([&] { return isLost; }));
    QTest::qWait(500); // it is sent again, some times
    Client.SilenceMilliseconds = TestPatience;
    WaitMayEnd.release();
    EXPECT_TRUE(Eventually([&] { return answered; }));
    // A second run would be stuck in Wait, for which no release is left, so this call behind it
    // would get no answer.
    Ask(Client, Total, {}); // behind all that was sent
    EXPECT_FALSE(WaitStarted.tryAcquire()) << "it ran once";
}

TEST_F(RemoteTest, ANewLoginOfADeviceEndsItsSessionAfterTheRunningCall) {
    Client.Open(Address(Server.Port()));
    bool answered = false;
    Client.Call(Wait, {}, [&](const TRemoteReply<void>& reply) {
        reply.Get();
        answered = true;
    });
    ASSERT_TRUE(Eventually([&] { return WaitStarted.tryAcquire(); }));

    TRemoteClient again, other;
    again.Open(Address(Server.Port()));
    other.Open(Address(Server.Port(), "A2"));
    EXPECT_EQ(Ask(again, Total, {}), 0);
    EXPECT_EQ(Ask(other, Total, {}), 0);
    // These are the old session of A1, held in Wait, its new one, and that of A2.
    EXPECT_EQ(LivingScales, 3) << "the call still runs in the old session";
    WaitMayEnd.release();
    EXPECT_TRUE(Eventually([&] { return answered && LivingScales == 2; }));
    EXPECT_EQ(FaultOf([&] { Ask(Client, Total, {}); }), TRemoteFault::SessionEnded);
    EXPECT_EQ(Ask(other, Total, {}), 0);

    other.Close();
    EXPECT_TRUE(Eventually([&] { return LivingScales == 1; })) << "closing frees the object";
}

TEST_F(RemoteTest, NobodyKeepsOthersOutByWaiting) {
    TRemoteServerOptions options = Options();
    options.MaxSessions = 3;
    TRemoteServer server(options, Methods(), [] { return std::make_unique<TScales>(); });
    Client.Open(Address(server.Port()));
    Ask(Client, Total, {}); // the session is open
    Client.SilenceMilliseconds = 20;
    Client.Call(Wait, {}, [](const TRemoteReply<void>&) {});
    QTest::qWait(1000); // it is sent again, more often than there are places for all
    TRemoteClient other;
    other.Open(Address(server.Port(), "A2"));
    EXPECT_EQ(Ask(other, Total, {}), 0);
    WaitMayEnd.release();

    const auto open = [&](const QByteArray& device, const QString& from) {
        const QByteArray login = "Authorization: Basic " + (device + ":secret:1").toBase64();
        return TTestConnection(server.Port(), from)
            .Ask("POST", "/datasnap/session", login + "\r\n", "{}")
            .Status;
    };
    // A1, A2 and A3 now fill the 3 places from one address. A4 from there is refused, as 3 isn't
    // more than 3 + 1. The next address takes a place (3 > 0 + 1), leaving 2 and 1, and the one
    // after it another (2 > 0 + 1), leaving 1 each, so the last finds nobody above 0 + 1.
    EXPECT_EQ(open("A3", "127.0.0.1"), 200);
    EXPECT_EQ(open("A4", "127.0.0.1"), 503);
    for (const char* address : {"127.0.0.2", "127.0.0.3"})
        EXPECT_EQ(open(address, address), 200) << "one with more sessions gives one up";
    EXPECT_EQ(open("D1", "127.0.0.4"), 503) << "nobody has more than it would have";
}

TEST_F(RemoteTest, HoldsNoLargeBodiesOfStrangers) {
    TTestConnection stranger(Server.Port());
    // Sends the headers alone: 70000 is above the limit of 64 << 10 = 65536, so the refusal must
    // come from the announced length, before any body.
    stranger.Send(
        "POST /datasnap/session HTTP/1.1\r\nHost: plant\r\nContent-Length: 70000\r\n\r\n");
    EXPECT_EQ(stranger.ReadAnswer().Status, 413);
}

TEST_F(RemoteTest, KeepsTheOrderOfQuickCalls) {
    Client.Open(Address(Server.Port()));
    QList<int> totals;
    // The calls are made without waiting for answers. Each adds 1 and answers the total, so the
    // answers must run from 1 to 50 in order.
    for (int i = 0; i < 50; ++i)
        Client.Call(Add, {0, 1},
                    [&](const TRemoteReply<int>& reply) { totals.append(reply.Get()); });
    ASSERT_TRUE(Eventually([&] { return totals.size() == 50; }));
    EXPECT_TRUE(std::is_sorted(totals.begin(), totals.end()));
    EXPECT_EQ(totals.last(), 50);
}

} // namespace
