#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/http/http_client.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "platform/web/http/http_server.h"

#include <QTemporaryDir>
#include <QThread>

#include <gmock/gmock.h>
#include <mutex>

namespace {

class HttpClient : public testing::Test {
protected:
    HttpClient() {
        Param->TransmisionType = TTransmisionType::ttPostBodyStream;
        Param->BodyStream = "<order/>";
        Param->URL = Address(Server.Port(), "/ok");
    }

    static QString Address(int port, const QString& path) {
        return QString("http://127.0.0.1:%1").arg(port) + path;
    }
    void Execute() { TExecHttp(*Param).Execute(); }
    QList<THttpRequest> Requests() {
        const std::lock_guard lock(Lock);
        return Heard;
    }

    void Serve(const std::shared_ptr<THttpExchange>& exchange) {
        const std::lock_guard lock(Lock);
        Heard.append(exchange->Request);
        const QString& path = exchange->Request.Path;
        if (path == "/silent")
            Unanswered.append(exchange);
        else if (path == "/moved")
            exchange->Answer({.Status = 307, .Headers = {{"Location", "/ok"}}});
        else if (path == "/long")
            exchange->Answer({.Body = QByteArray(50'000'000, 'x')});
        else if (path.startsWith("/ok"))
            exchange->Answer({.Body = "fine", .Headers = {{"OrvantaMD5", "AB"}}});
        else
            exchange->Answer({.Status = path.mid(1).toInt(), .Body = "why"});
    }

    std::mutex Lock;
    QList<THttpRequest> Heard;
    THttpServer Server{{.Host = "127.0.0.1"}, [this](const auto& exchange) { Serve(exchange); }};
    QList<std::shared_ptr<THttpExchange>> Unanswered;
    std::shared_ptr<TExecHttpParametrs> Param = std::make_shared<TExecHttpParametrs>();
};

TEST_F(HttpClient, PostsABodyWithItsHeaders) {
    Param->BodyStream = QByteArray(500'000, 'x') + "end";
    Param->Headers = {{"X-Key", "secret"}};
    Execute();
    EXPECT_FALSE(Param->CommunicationErr) << qPrintable(Param->Msg);
    EXPECT_EQ(Param->ResponseStream, "fine");
    ASSERT_EQ(Requests().size(), 1);
    EXPECT_TRUE(Requests()[0].Body == Param->BodyStream);
    EXPECT_EQ(Requests()[0].Header("x-key"), "secret");
    EXPECT_EQ(Requests()[0].Header("user-agent"), "Orvanta");
}

TEST_F(HttpClient, PostsFormsToTheScript) {
    Param->ComandaPHP = "ask.php";
    Param->Body = {"a=1+1=2&b", "name=ș"};
    Param->TransmisionType = TTransmisionType::ttPostBody;
    Execute();

    const QTemporaryDir folder;
    ReplaceFile(folder.filePath("log.txt"), "content");
    Param->URL = Param->CompleteURL();
    Param->TransmisionType = TTransmisionType::ttPostBodyAndFile;
    Param->SendFile_Param = "upload";
    Param->SendFile_FileName = folder.filePath("log.txt");
    Param->SendFile_ContentType = "text/plain";
    Execute();

    ASSERT_EQ(Requests().size(), 2);
    EXPECT_EQ(Requests()[0].Body, "a=1%2B1%3D2%26b&name=%C8%99");
    EXPECT_EQ(Requests()[1].Path, "/ok/ask.php");
    const QByteArray boundary = Requests()[1].Header("content-type").split('=').last();
    EXPECT_EQ(Requests()[1].Body.replace(boundary, "B"),
              "--B\r\nContent-Disposition: form-data; name=\"a\"\r\n\r\n1+1=2&b\r\n"
              "--B\r\nContent-Disposition: form-data; name=\"name\"\r\n\r\nș\r\n"
              "--B\r\nContent-Disposition: form-data; name=\"upload\"; filename=\"log.txt\"\r\n"
              "Content-Type: text/plain\r\n\r\ncontent\r\n--B--\r\n");
}

TEST_F(HttpClient, OnlyStatus200IsSuccessAndAPostFollowsNoRedirection) {
    const std::pair<QString, QString> cases[] = {{"/404", "404 Not Found"},
                                                 {"/500", "500 Internal Server Error"},
                                                 {"/201", "201 Created"},
                                                 {"/moved", "307 Temporary Redirect"}};
    for (const auto& [path, message] : cases) {
        Param->URL = Address(Server.Port(), path);
        Execute();
        EXPECT_TRUE(Param->CommunicationErr);
        EXPECT_EQ(Param->Msg, message);
        EXPECT_EQ(Param->StatusCode, Param->Msg.left(3).toInt());
    }
    EXPECT_EQ(Requests().size(), 4);
}

TEST_F(HttpClient, APostWhoseAnswerIsLostIsNotSentAgain) {
    TTcpProxy proxy("127.0.0.1", Server.Port());
    proxy.CutAt("<order/>", true);
    Param->URL = Address(proxy.Port(), "/ok");
    Execute();
    EXPECT_TRUE(Param->CommunicationErr);
    EXPECT_EQ(Param->StatusCode, -1);
    EXPECT_EQ(Requests().size(), 1);
}

TEST_F(HttpClient, ADownloadIsTriedAgainAndMayBeRedirected) {
    TTcpProxy proxy("127.0.0.1", Server.Port());
    proxy.SetAway(true);
    Server.Later(500, [&] { proxy.SetAway(false); });
    Param->TransmisionType = TTransmisionType::ttGetFile;
    Param->URL = Address(proxy.Port(), "/moved");
    Execute();
    Param->ExtrageMesaj();
    EXPECT_EQ(Param->MsgID, 0) << qPrintable(Param->Msg);
    EXPECT_EQ(Param->ResponseStream, "fine");
    EXPECT_EQ(Param->ResponseMD5, "AB");
}

TEST_F(HttpClient, GivesUpOnASilentServer) {
    Param->URL = Address(Server.Port(), "/silent");
    Param->ReadTimeOut = 50;
    Execute();
    EXPECT_EQ(Param->Msg, "The server didn't answer in time");
    // It may hear of the request only now, and still needs the members that its thread writes to.
    EXPECT_TRUE(Eventually([this] { return !Requests().isEmpty(); }));
}

TEST_F(HttpClient, ALongAnswerIsBrokenOffAtItsLimit) {
    Param->URL = Address(Server.Port(), "/long");
    Param->MaxResponse = 50'000'000;
    Execute();
    EXPECT_EQ(Param->ResponseStream.size(), 50'000'000);
    Param->MaxResponse = 1'000'000;
    Execute();
    EXPECT_EQ(Param->Msg, "The answer is too long");
    EXPECT_EQ(Param->StatusCode, 200);
}

TEST_F(HttpClient, RefusesLocalFilesAndSmuggledHeaders) {
    Param->Headers = {{"X-Key", "a\r\nHost: elsewhere"}};
    Execute();
    EXPECT_TRUE(Param->CommunicationErr);
    EXPECT_TRUE(Requests().isEmpty());

    Param->TransmisionType = TTransmisionType::ttGetFile;
    Param->URL = "file://" __FILE__;
    Execute();
    EXPECT_EQ(Param->Msg, "The address is no http or https address");
}

TEST_F(HttpClient, AThreadCallsItsHandlersHereAndRepeatsWhenAsked) {
    QStringList calls;
    const QThread* here = QThread::currentThread();
    Param->URL = Address(Server.Port(), "/500");
    Param->OnStart = [&](TExecHttpParametrs&) { calls.append("start"); };
    Param->OnEnd = [&](TExecHttpParametrs& param) {
        EXPECT_EQ(QThread::currentThread(), here);
        calls.append(QString::number(param.StatusCode));
        param.URL = Address(Server.Port(), "/ok");
        param.Retry = param.CommunicationErr;
    };
    const TExecHttpThread thread(Param);
    ASSERT_TRUE(Eventually([&] { return thread.IsTerminated(); }));
    EXPECT_EQ(calls, QStringList({"start", "500", "start", "200"}));
}

TEST_F(HttpClient, AThreadCanBeBrokenOffAndDestroyedByItsHandler) {
    std::unique_ptr<TExecHttpThread> thread;
    Param->URL = Address(Server.Port(), "/silent");
    Param->OnEnd = [&](TExecHttpParametrs&) { thread.reset(); };
    thread = std::make_unique<TExecHttpThread>(Param);
    ASSERT_TRUE(Eventually([&] { return !Requests().isEmpty(); }));
    thread->Terminate();
    ASSERT_TRUE(Eventually([&] { return !thread; }));
    EXPECT_EQ(Param->Msg, "The transfer was cancelled");
}

TEST(SupplierAnswer, EndsWithACodedLine) {
    const struct {
        QByteArray Body;
        int MsgID;
        QString Msg;
        QStringList Params;
    } cases[] = {
        {"a=1\r\nb=2\r\n001 done", 1, "001 done", {"a=1", "b=2"}},
        {"041", 41, "041", {}},
        {"first\nOK", -1, "first", {"first"}},
        {"000 done\n", -1, "000 done", {"000 done"}},
        {QByteArray(1 << 20, 'x') + "\n007", 7, "007", {}},
        {"", -1, "The server returned an empty content from ask.php", {}},
    };
    for (const auto& test : cases) {
        TExecHttpParametrs param;
        param.TransmisionType = TTransmisionType::ttPostBody;
        param.ComandaPHP = "ask.php";
        param.ResponseStream = test.Body;
        param.ExtrageMesaj();
        EXPECT_EQ(param.MsgID, test.MsgID);
        EXPECT_EQ(param.Msg, test.Msg);
        EXPECT_EQ(param.ResponseParams, test.Params);
    }
}

} // namespace
