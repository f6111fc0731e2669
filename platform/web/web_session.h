#pragma once

#include "platform/web/page.h"

#include <QStringList>

/// What a program keeps for one session: its data module, its connection. Made in the session's
/// thread when a browser has connected, where it shows the first page; freed there after the pages.
class TWebModule {
public:
    virtual ~TWebModule() = default;
};

enum class TWebMessage { Information, Warning, Error };

/// What one browser window and the server know of each other, on a thread of its own with an event
/// loop, to which all of this belongs. It outlives the connection: a browser that comes back finds
/// its pages as they were.
///
/// Errors of handlers reach the user as a message. What the program calls by other ways, such as
/// signals, it wraps in Guard.
class TWebSession {
public:
    virtual ~TWebSession() = default;

    const QString& Address() const { return FAddress; } ///< the browser's
    virtual double PixelRatio() const = 0; ///< the screen's pixels for each of the browser's

    // Pages. The last one shown is on top, and the only one that users can work with.
    /// Makes a page and shows it: `session.Show<TMainForm>(module)`.
    template <class T, class... TArguments>
    T& Show(TArguments&&... arguments) {
        return static_cast<T&>(
            ShowPage(std::make_unique<T>(*this, std::forward<TArguments>(arguments)...)));
    }
    /// `closed` is called before the page is freed, so that it can read what was entered.
    virtual TWebPage& ShowPage(std::unique_ptr<TWebPage> page,
                               std::function<void(TWebResult)> closed = {}) = 0;
    virtual void End() = 0; ///< closes all pages; the browser starts anew

    // Messages. Neither waits: what depends on the answer stands in `answeredYes`. A question goes
    // with the page that was on top when it was asked.
    virtual void ShowMessage(const QString& text, TWebMessage kind = TWebMessage::Information) = 0;
    virtual void Ask(const QString& question, std::function<void()> answeredYes,
                     TWebMessage kind = TWebMessage::Warning) = 0;
    /// A few words that go by themselves, and keep nobody from working on.
    virtual void Notify(const QString& text) = 0;

    /// Checks a badge or a password, and answers what `check` does. The browser's address guesses
    /// at a limited pace, with all its sessions together, and refusals are logged.
    virtual bool AtLoginPace(const std::function<bool()>& check) = 0;
    /// Until then users don't read the text of raised errors, only that there was one.
    virtual void SetLoggedIn(bool loggedIn) = 0;

    // The browser's cookies
    virtual QString Cookie(const QString& name) const = 0; ///< empty when missing
    /// Without days it lasts until the browser ends.
    virtual void SetCookie(const QString& name, const QString& value, int days = 0) = 0;

    // Looks
    /// "crisp" and "neptune" are light, "graphite" and "midnight" dark.
    static QStringList Themes();
    virtual QString Theme() const = 0;
    virtual void SetTheme(const QString& theme) = 0; ///< an unknown one changes nothing
    /// For what pages say by themselves. `translate` translates out of Romanian; `code` is the
    /// language's ("ro", "en").
    virtual void SetLanguage(const QString& code,
                             std::function<QString(const QString&)> translate) = 0;
    /// What users read above a column of a grid.
    std::function<QString(const QString& fieldName)> TranslateFieldName;

    // What the browser does
    virtual void FullScreen() = 0;
    virtual void PlaySound(const QByteArray& sound) = 0; ///< WAV, MP3 or Ogg
    virtual void Download(const QString& fileName, const QByteArray& content) = 0;

    /// Sends the changes now, in the midst of long work.
    virtual void Update() = 0;
    /// Runs something; a raised error goes to the log, and to the user as a message.
    virtual void Guard(const std::function<void()>& run) = 0;

protected:
    explicit TWebSession(const QString& address) : FAddress(address) {}
    virtual void NoteChange() = 0; ///< something has to be sent

private:
    friend class TWebWidget;

    QString FAddress;
};

/// Calls a handler of a session again and again, in its thread.
class TWebTimer {
public:
    TWebTimer(TWebSession& session, int milliseconds, std::function<void()> tick);
    ~TWebTimer();

    void Start(); ///< also begins the interval anew
    void Stop();
    bool Active() const;

private:
    struct TTimer;
    std::unique_ptr<TTimer> FTimer;
};
