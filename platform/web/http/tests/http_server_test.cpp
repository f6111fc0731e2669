/*
 * Tests the server through real sockets on the loopback addresses, with a client that can also
 * send broken data. The HTTP tests mostly use an echo server and check its answers, its limits on
 * size, waiting requests and connections, and who is let in. The WebSocket tests share a fixture
 * that echoes texts and counts how sockets end. Handlers run on the server's thread, so results
 * reach the test through answers, promises or atomics.
 */
#include "platform/base/errors.h"
#include "platform/testing/print.h"
#include "platform/web/http/http_server.h"
#include "platform/web/http/tests/test_client.h"

#include <deque>
#include <future>
#include <gtest/gtest.h>
#include <thread>

namespace {

// Puts all parts of the request into one line, so a single comparison shows how each was decoded.
THttpAnswer Describe(const THttpRequest& request) {
    return {.Body = QString("%1 %2 ?%3 %4 %5 %6")
                        .arg(request.Method, request.Path, request.Query, request.Address,
                             request.Cookie("Nume"), request.Body)
                        .toUtf8()};
}

/// Answers what it was asked.
struct TEcho {
    // The host has to be set before the server is constructed, hence the function called in the
    // initializer.
    explicit TEcho(THttpOptions options = {})
        : Server(
              [&] {
                  options.Host = "127.0.0.1";
                  return options;
              }(),
              [](const auto& exchange) { exchange->Answer(Describe(exchange->Request)); }) {}
    THttpServer Server;
};

} // namespace

TEST(HttpServer, TellsWhatWasAsked) {
    TEcho echo;
    TTestConnection client(echo.Server.Port());
    // The path is decoded, the query is left as sent, and the cookie's "%3B" becomes a semicolon
    // only after the cookies were split.
    EXPECT_EQ(
        client.Ask("POST", "/a%20b/%C8%99?x=1&y=%2F", "Cookie: A=b; Nume=O%3Bu\r\n", "text").Body,
        "POST /a b/ș ?x=1&y=%2F 127.0.0.1 O;u text");
    const auto head = client.Ask("HEAD", "/");
    EXPECT_EQ(head.Status, 200);
    // Had the answer to HEAD carried a body, its bytes would stand before this answer and spoil
    // it.
    EXPECT_EQ(client.Ask("GET", "/next").Body.left(9), "GET /next") << "on the same connection";
}

TEST(HttpServer, RefusesWhatIsTooMuch) {
    struct TCase {
        const char* What;
        QByteArray Request;
        int Status;
    };
    // The header of 80,000 bytes exceeds 65,536. The declared 101 bytes are refused without being
    // sent, while the chunk of hexadecimal ff, 255 bytes, is noticed only on reading. The last
    // case never ends the line with the chunk's size, which overflows the connection's buffer and
    // closes it with no answer, hence 0.
    const TCase cases[] = {
        {"no HTTP", "hello\r\n\r\n", 400},
        {"header", "GET / HTTP/1.1\r\nHost: a\r\nX: " + QByteArray(80'000, 'x') + "\r\n\r\n", 431},
        {"body", "POST / HTTP/1.1\r\nHost: a\r\nContent-Length: 101\r\n\r\n", 413},
        {"body of unknown length",
         "POST / HTTP/1.1\r\nHost: a\r\nTransfer-Encoding: chunked\r\n\r\nff\r\n" +
             QByteArray(255, 'x') + "\r\n0\r\n\r\n",
         413},
        {"what is neither header nor body",
         "POST / HTTP/1.1\r\nHost: a\r\nTransfer-Encoding: chunked\r\n\r\n1;" +
             QByteArray(5'000'000, 'x'),
         0},
    };
    TEcho echo({.MaxBody = 100});
    for (const TCase& one : cases) {
        TTestConnection client(echo.Server.Port());
        client.Send(one.Request);
        EXPECT_EQ(client.ReadAnswer().Status, one.Status) << one.What;
        // After a refusal the connection must not be used for another request.
        EXPECT_TRUE(client.WaitForEnd()) << one.What;
    }
}

TEST(HttpServer, ServesOnlyAllowedAddresses) {
    // The space before the second address is on purpose: entries are trimmed.
    TEcho echo({.AllowedAddresses = {"10.0.0.0/8", " 127.0.0.2"}});
    EXPECT_EQ(TTestConnection(echo.Server.Port(), "127.0.0.2").Ask("GET", "/").Status, 200);
    EXPECT_EQ(TTestConnection(echo.Server.Port(), "127.0.0.1").Ask("GET", "/").Status, 0);
}

TEST(HttpServer, ServesEverybodyWithoutAddresses) {
    // Blank entries count as no entries, and without any the server is open to all.
    TEcho echo({.AllowedAddresses = {"", " "}});
    EXPECT_EQ(TTestConnection(echo.Server.Port()).Ask("GET", "/").Status, 200);
}

// Covers an answer from another thread, an exchange dropped without an answer and a handler that
// throws. Only the last one is logged.
TEST(HttpServer, AnswersFromAnyThreadAndAlways) {
    std::vector<std::thread> threads;
    QStringList log;
    {
        THttpServer server({.Host = "127.0.0.1", .Log = [&](const QString& text) { log += text; }},
                           [&](const std::shared_ptr<THttpExchange>& exchange) {
                               if (exchange->Request.Path == "/late")
                                   threads.emplace_back(
                                       [exchange] { exchange->Answer({.Body = "late"}); });
                               else if (exchange->Request.Path == "/error")
                                   throw Exception("broken");
                           });
        TTestConnection client(server.Port());
        EXPECT_EQ(client.Ask("GET", "/late").Body, "late");
        EXPECT_EQ(client.Ask("GET", "/forgotten").Status, 500);
        EXPECT_EQ(client.Ask("GET", "/error").Status, 500);
        // Joined while the server still lives. The later requests have been answered by now, so
        // the handler no longer adds threads.
        for (std::thread& thread : threads)
            thread.join();
    }
    EXPECT_EQ(log, QStringList{"Request: broken"});
}

TEST(HttpServer, LetsOnlySoManyWait) {
    // The handler parks the exchange here. A second call would throw, as a promise is set only
    // once, but the other request is turned away before it reaches the handler.
    std::promise<std::shared_ptr<THttpExchange>> asked;
    THttpServer server({.Host = "127.0.0.1", .MaxRequests = 1},
                       [&](const auto& exchange) { asked.set_value(exchange); });
    TTestConnection first(server.Port());
    first.Send("GET / HTTP/1.1\r\nHost: a\r\n\r\n");
    // Waits until the handler has the first request, so the one place is surely taken when the
    // second client asks.
    const auto waiting = asked.get_future().get();
    EXPECT_EQ(TTestConnection(server.Port()).Ask("GET", "/").Status, 503);
    waiting->Answer({.Body = "at last"});
    EXPECT_EQ(first.ReadAnswer().Body, "at last");
}

TEST(HttpServer, KeepsNobodyOutForThoseWhoHang) {
    TEcho echo({.MaxConnections = 5});
    TTestConnection regular(echo.Server.Port());
    EXPECT_EQ(regular.Ask("GET", "/").Status, 200);
    std::deque<TTestConnection> hanging;
    for (int i = 0; i < 20; i++)
        hanging.emplace_back(echo.Server.Port(), "127.0.0.2").Send("GET / HTTP/1.1\r\nHo");
    EXPECT_EQ(TTestConnection(echo.Server.Port(), "127.0.0.3").Ask("GET", "/").Status, 200);
    EXPECT_EQ(regular.Ask("GET", "/").Status, 200) << "the oldest, but its address has only one";
    EXPECT_TRUE(hanging[15].WaitForEnd());
}

TEST(HttpServer, SaysWhenThePortIsTaken) {
    TEcho echo;
    // Both failures have to show in the constructor. The highest possible port is 65535.
    EXPECT_THROW(THttpServer({.Host = "127.0.0.1", .Port = echo.Server.Port()}, {}), Exception);
    EXPECT_THROW(THttpServer({.Host = "127.0.0.1", .Port = 65536}, {}), Exception) << "or is none";
}

namespace {

/// Sends each text back, and remembers how the sockets ended.
class WebSocket : public testing::Test {
protected:
    std::atomic<int> Left = 0;
    std::atomic<int> Lost = 0;
    std::shared_ptr<TWebSocket> Socket; ///< for this thread once it IsOpen
    std::atomic<int> IsOpen = 0;
    // Declared last, so it is destroyed first, while the members its callbacks use still exist.
    THttpServer Server{{.Host = "127.0.0.1"}, [this](const auto& exchange) {
                           Socket = exchange->Upgrade(
                               {.Message = [this](const QByteArray& text) { Socket->Send(text); },
                                .Closed = [this](bool left) { (left ? Left : Lost)++; },
                                .MaxMessage = 1000,
                                .MaxWaiting = 20'000'000});
                           // A failed upgrade leaves the exchange unanswered, so an ordinary
                           // answer is still possible.
                           if (!Socket)
                               exchange->Answer({.Status = 400});
                           IsOpen = 1;
                       }};
    // Socket is declared before Server and would outlive it, though its stream belongs to the
    // server's network thread.
    ~WebSocket() override { Socket.reset(); }

    // Waits for the first event and then makes sure that it didn't come twice.
    static bool Comes(const std::atomic<int>& count) {
        return Eventually([&] { return count > 0; }) && count == 1;
    }
};

} // namespace

TEST_F(WebSocket, CarriesTexts) {
    TTestConnection client(Server.Port());
    ASSERT_EQ(client.Upgrade("/"), 101);
    // One text in two frames, the second with opcode 0 for a continuation. The server must put
    // them together before it echoes them.
    client.SendFrame("Fereas", 1, false);
    client.SendFrame("tră", 0);
    EXPECT_EQ(client.ReadText(), "Fereastră");
    client.SendFrame(QByteArray("\x03\xE9", 2), 8); // 1001: the browser leaves the page
    EXPECT_TRUE(client.WaitForEnd());
    EXPECT_TRUE(Comes(Left));
}

TEST_F(WebSocket, ThatIsNoneIsAnsweredAsARequest) {
    EXPECT_EQ(TTestConnection(Server.Port()).Ask("GET", "/").Status, 400);
}

TEST_F(WebSocket, EndsWithWhoeverBreaksTheRules) {
    // In order: one byte more than MaxMessage, a binary frame, bytes that aren't UTF-8, a frame
    // without the mask that clients must use, and a connection dropped without a closing frame.
    const std::function<void(TTestConnection&)> breaches[] = {
        [](TTestConnection& client) { client.SendFrame(QByteArray(1001, 'x')); },
        [](TTestConnection& client) { client.SendFrame("binary", 2); },
        [](TTestConnection& client) { client.SendFrame("\xFF\xFE no UTF-8"); },
        [](TTestConnection& client) { client.Send(QByteArray("\x81\x05hello", 7)); }, // unmasked
        [](TTestConnection& client) { client.Abort(); },
    };
    for (const auto& breach : breaches) {
        // The fixture is shared by all rounds, and Comes wants exactly one.
        Lost = 0;
        TTestConnection client(Server.Port());
        ASSERT_EQ(client.Upgrade("/"), 101);
        breach(client);
        EXPECT_TRUE(client.WaitForEnd());
        EXPECT_TRUE(Comes(Lost)) << (&breach - breaches);
    }
}

TEST_F(WebSocket, DoesNotWaitForSlowClients) {
    TTestConnection client(Server.Port());
    ASSERT_EQ(client.Upgrade("/"), 101);
    // The client may see the 101 before the handler has stored Socket. IsOpen also makes it
    // visible to this thread.
    ASSERT_TRUE(Comes(IsOpen));
    const QByteArray large(1'000'000, 'x');
    // Forty texts stay far below the limit of 1000 messages, so it is the 20,000,000 waiting bytes
    // that end the socket. The total of 40,000,000 leaves room for what the system's buffers take.
    for (int i = 0; i < 40; i++)
        Socket->Send(large); // the client reads nothing
    EXPECT_TRUE(Comes(Lost));
}
