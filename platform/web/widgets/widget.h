#pragma once

#include <QColor>
#include <QHash>
#include <QJsonObject>
#include <QString>
#include <QStringList>

#include <functional>
#include <set>
#include <vector>

class TWebPage;
class TWebPanel;
class TWebSession;
struct TWebBatch;

/// Which side of its parent a widget takes, in the order in which the widgets were added; the
/// centre gets what is left. For parents with border layout.
enum class TWebRegion { Center, North, South, West, East };

/// One thing on a page. The server holds its state, the browser draws it: whatever is set here
/// shows as soon as the session's thread is idle. For the session's thread only.
///
/// Texts are shown as texts, never read as markup.
class TWebWidget {
public:
    explicit TWebWidget(const char* kind, const QString& name = {});
    virtual ~TWebWidget();
    TWebWidget(const TWebWidget&) = delete;
    TWebWidget& operator=(const TWebWidget&) = delete;

    const QString& Name() const { return FName; }
    TWebPanel* Parent() const { return FParent; }
    virtual TWebPage* Page(); ///< null until it stands on a page
    TWebSession& Session();   ///< only once it stands on a page

    bool Visible() const { return !Is("hidden"); }
    void SetVisible(bool visible) { Set("hidden", !visible); }
    bool Enabled() const { return !Is("disabled"); }
    void SetEnabled(bool enabled) { Set("disabled", !enabled); }
    void SetFocus();

    QString Hint() const { return Text("hint"); }
    void SetHint(const QString& hint) { Set("hint", hint); } ///< shown while the pointer rests

    /// Beside the caption of a label, a button or a panel, or in place of a missing picture: one of
    /// those in client/src/icons.ts.
    void SetIcon(const QString& name) { Set("icon", name); }

    // Look. An invalid colour stands for the theme's; on a colour of its own a text is black or
    // white, whichever reads better.
    QColor Color() const;
    void SetColor(const QColor& color);
    void SetTextColor(const QColor& color);
    void SetFontSize(int pixels) { Set("fontSize", pixels); } ///< 0: the theme's
    void SetBold(bool bold) { Set("bold", bold); }
    void SetFixedPitch(bool fixedPitch) { Set("fixedPitch", fixedPitch); }

    // Place within the parent. Sizes are pixels ("240") or a share of the parent ("50%"); empty:
    // as large as needed.
    TWebRegion Region() const;
    void SetRegion(TWebRegion region);
    QString Width() const { return Text("width"); }
    void SetWidth(const QString& width) { Set("width", width); }
    QString Height() const { return Text("height"); }
    void SetHeight(const QString& height) { Set("height", height); }
    /// In pixels; where there is less room, a panel around it that is scrollable scrolls.
    void SetLeastHeight(int pixels) { Set("leastHeight", pixels); }
    void SetGrow(bool grow) { Set("grow", grow); } ///< takes what is left of a row or column
    /// By a bar at its inner edge, in a border layout. Width or Height then tell the user's choice.
    void SetResizable(bool resizable) { Set("resizable", resizable); }

    // What the browser shows, for pictures that fit exactly: in the browser's pixels, with those of
    // the screen by TWebSession::PixelRatio. Known for panels and what shows pictures or rows, once
    // they have been drawn.
    int ShownWidth() const { return FShownWidth; }
    int ShownHeight() const { return FShownHeight; }
    std::function<void()> OnResize;

protected:
    // The state that the browser draws, by the names that its client knows.
    void Set(const QString& property, const QJsonValue& value);
    QJsonValue Get(const QString& property) const { return FState.value(property); }
    QString Text(const QString& property) const { return Get(property).toString(); }
    bool Is(const QString& property) const { return Get(property).toBool(); }
    /// Takes over what the user changed there. The browser has it already, unless another value was
    /// on its way there meanwhile: then it is told back.
    void TakeOver(const QString& property, const QJsonValue& value);
    /// Lets the session look for changes.
    void NoteChange();

    /// Something that the user did, from a browser that may send anything. A raised error reaches
    /// the user as a message.
    virtual void Receive(const QString& event, const QJsonObject& details);

    /// Brings the state up to date before it is sent.
    virtual void Prepare(TWebBatch&) {}
    /// The whole state.
    virtual QJsonObject Describe(TWebBatch& batch);
    /// What has changed since.
    virtual void Collect(TWebBatch& batch);

    /// Sends something that is no state.
    void Send(TWebBatch& batch, const QString& type, QJsonObject message) const;
    /// Has the browser do something once, such as to scroll.
    void Act(const QString& action, QJsonObject details = {});

    using TTranslate = std::function<QString(const QString&)>;
    virtual void Translate(const TTranslate& translate);
    /// Remembers the source text of what shows at this place, as long as the program sets no other.
    QString TranslateText(const QString& place, const QString& shown, const TTranslate& translate);

private:
    friend class TWebPanel;
    friend class TSession;

    const char* FKind;
    QString FName;
    int FId = 0; ///< 0 until the browser knows it
    TWebPanel* FParent = nullptr;
    QJsonObject FState;
    std::set<QString> FChanged;
    // Numbers of batches.
    int FDescribedIn = 0;
    QHash<QString, int> FToldIn;       ///< by property
    int FSeen = 0;                     ///< by the user, who then did what is received
    std::vector<QJsonObject> FActions; ///< that the browser hasn't heard of
    struct TTranslation {
        QString Source, Translation;
    };
    QHash<QString, TTranslation> FTranslated; ///< by place
    int FShownWidth = 0;
    int FShownHeight = 0;
};
