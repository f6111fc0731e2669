#pragma once

#include "platform/web/http/login_pace.h"
#include "platform/web/http/web_socket.h"
#include "platform/web/internal/session_files.h"
#include "platform/web/web_server.h"

#include <QJsonArray>
#include <QTimer>

#include <deque>
#include <optional>

/// Why a session ends, as the browser's client knows it.
enum class TEndReason {
    Closed,   ///< by its last page, or the program
    TimedOut, ///< nobody did anything
    Stopped,  ///< with the server; the browser hears nothing and looks for the next one
};

/// A session's state and its talk with the browser, in the session's thread.
class TSession : public TWebSession {
public:
    struct TStart {
        QString Address;
        QHash<QString, QString> Cookies;
        QString UploadAddress;
        std::shared_ptr<TSessionFiles> Files;
        const TWebOptions& Options;
        TLoginPace& Pace;
        std::function<void()> Ended; ///< to be called once, when nothing is left to be done
    };

    TSession(TStart start, const TWebServer::TMakeModule& makeModule);
    ~TSession() override;

    // From the browser
    void Connect(std::shared_ptr<TWebSocket> socket);
    void Disconnect(const std::shared_ptr<TWebSocket>& socket, bool left);
    void Receive(const std::shared_ptr<TWebSocket>& socket, const QByteArray& text);
    void ReceiveFile(int widgetId, const QString& name, const QByteArray& content);
    void End(TEndReason reason);

    bool IsLoggedIn() const { return FIsLoggedIn; }

    // TWebSession
    double PixelRatio() const override { return FPixelRatio; }
    TWebPage& ShowPage(std::unique_ptr<TWebPage> page,
                       std::function<void(TWebResult)> closed) override;
    void End() override { End(TEndReason::Closed); }
    void ShowMessage(const QString& text, TWebMessage kind) override;
    void Ask(const QString& question, std::function<void()> answeredYes, TWebMessage kind) override;
    void Notify(const QString& text) override;
    bool AtLoginPace(const std::function<bool()>& check) override {
        return FPace.LogIn(Address(), check);
    }
    void SetLoggedIn(bool loggedIn) override { FIsLoggedIn = loggedIn; }
    QString Cookie(const QString& name) const override { return FCookies.value(name); }
    void SetCookie(const QString& name, const QString& value, int days) override;
    QString Theme() const override { return FLooks["theme"].toString(); }
    void SetTheme(const QString& theme) override;
    void SetLanguage(const QString& code,
                     std::function<QString(const QString&)> translate) override;
    void FullScreen() override;
    void PlaySound(const QByteArray& sound) override;
    void Download(const QString& fileName, const QByteArray& content) override;
    void Update() override { SendChanges(); }
    void Guard(const std::function<void()>& run) override;

protected:
    void NoteChange() override;

private:
    /// A box that waits for an answer.
    struct TQuestion {
        QJsonObject Message;
        std::function<void()> AnsweredYes;
        const TWebPage* Page; ///< the one on top, which asks; may be null
    };

    void Greet(const QJsonObject& hello);
    void TakePixelRatio(const QJsonObject& message);
    void Handle(const QJsonObject& message);
    void Answer(const QJsonObject& message);
    TWebWidget* FindWidget(int id, const QString& event) const;
    void ShowQuestion(QJsonObject message, std::function<void()> answeredYes);
    void ReportError(const QString& forLog, const QString& forUser, bool isUnexpected);

    void Settle(); ///< closes what was to be closed, and sends the changes
    void ClosePages();
    void WithdrawQuestions(const TWebPage& page);
    TWebPage* FindClosing() const;
    void SendChanges(bool isFresh = false);
    void SendOnce(const QJsonObject& message);
    void Confirm(int number); ///< the browser has all messages up to this one
    std::unique_ptr<TServedFile> Serve(TSessionFiles::TFile file);
    void SetLook(const QString& name, const QJsonValue& value);

    const TWebOptions& FOptions;
    TLoginPace& FPace;
    std::shared_ptr<TSessionFiles> FFiles;
    std::function<void()> FEnded;
    std::shared_ptr<TWebSocket> FSocket; ///< null while the browser is away
    QHash<QString, QString> FCookies;
    double FPixelRatio = 1;
    bool FIsLoggedIn = false;

    std::unique_ptr<TWebModule> FModule;
    std::vector<std::unique_ptr<TWebPage>> FPages; ///< the last one is on top
    std::vector<TQuestion> FQuestions;
    QJsonObject FLooks; ///< theme, texts and the like
    int FLastId = 0;

    QJsonArray FNew; ///< pages that closed, and the like, to be sent before other changes

    // Messages are numbered, so that each is handled once, also when a connection is lost between.
    bool FIsGreeted = false;
    int FLastReceived = 0;
    int FLastSent = 0;
    /// What a browser that comes back can't see from the state of the pages.
    struct TOnce {
        int Number = 0; ///< it was sent with; 0: it wasn't sent
        QJsonObject Message;
    };
    std::deque<TOnce> FOnce; ///< that the browser hasn't confirmed

    std::deque<std::unique_ptr<TServedFile>> FDownloads;
    struct TSound {
        QByteArray Content;
        std::unique_ptr<TServedFile> File;
    };
    std::deque<TSound> FSounds;

    QTimer FIdle;
    QTimer FAway; ///< since the browser left the page
    bool FHasChanges = false;
    std::optional<TEndReason> FEndReason;
};
