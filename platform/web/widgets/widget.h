#pragma once

#include <QColor>
#include <QJsonObject>
#include <QString>

#include <functional>
#include <set>

class TWebPage;
class TWebPanel;
class TWebSession;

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
    TWebPage* Page() const;       ///< null until it stands on a page
    TWebSession& Session() const; ///< only once it stands on a page

    bool Visible() const { return !Is("hidden"); }
    void SetVisible(bool visible) { Set("hidden", !visible); }
    bool Enabled() const { return !Is("disabled"); }
    void SetEnabled(bool enabled) { Set("disabled", !enabled); }
    void SetFocus();

    QString Hint() const { return Text("hint"); }
    void SetHint(const QString& hint) { Set("hint", hint); } ///< shown while the pointer rests

    // Look. An invalid colour stands for the theme's; on a colour of its own a text is black or
    // white, whichever reads better.
    QColor Color() const { return QColor(Text("color")); }
    void SetColor(const QColor& color);
    void SetTextColor(const QColor& color);
    void SetFontSize(int pixels) { Set("fontSize", pixels); } ///< 0: the theme's
    void SetBold(bool bold) { Set("bold", bold); }
    void SetFixedPitch(bool fixedPitch) { Set("fixedPitch", fixedPitch); }

    // Place within the parent. Sizes are pixels ("240") or a share of the parent ("50%"); empty:
    // as large as needed.
    TWebRegion Region() const { return FRegion; }
    void SetRegion(TWebRegion region);
    QString Width() const { return Text("width"); }
    void SetWidth(const QString& width) { Set("width", width); }
    QString Height() const { return Text("height"); }
    void SetHeight(const QString& height) { Set("height", height); }
    void SetGrow(bool grow) { Set("grow", grow); } ///< takes what is left of a row or column
    void SetResizable(bool resizable) {
        Set("resizable", resizable);
    } ///< by a bar at its inner edge

    // What the browser shows, for pictures that fit exactly. Known for panels, images, documents,
    // lists of pictures and grids, once they have been drawn.
    int ShownWidth() const { return FShownWidth; }
    int ShownHeight() const { return FShownHeight; }
    std::function<void()> OnResize;

protected:
    using TJson = QJsonValue;

    // The state that the browser draws, by the names that its client knows.
    void Set(const QString& property, const QJsonValue& value);
    QJsonValue Get(const QString& property) const { return FState.value(property); }
    QString Text(const QString& property) const { return Get(property).toString(); }
    bool Is(const QString& property) const { return Get(property).toBool(); }
    /// Takes over what the user changed there, without sending it back.
    void TakeOver(const QString& property, const QJsonValue& value) { FState[property] = value; }

    /// Something that the user did. Raised errors reach the user as a message.
    virtual void Receive(const QString& event, const QJsonObject& details);
    /// Called before the state is sent, to bring it up to date.
    virtual void Prepare() {}
    /// The texts of the program within the state, which Translate changes.
    virtual QStringList CaptionProperties() const { return {"caption", "label", "hint"}; }
    virtual void Translate(const std::function<QString(const QString&)>& translate);

    /// Sends what the state doesn't hold, such as rows of a grid.
    void Send(const QString& type, QJsonObject message);
    void NoteChange();

private:
    friend class TWebPage;
    friend class TWebPanel;
    friend class TWebSession;

    QJsonObject Describe(); ///< the whole state
    QJsonObject Changes();  ///< since the last Describe or Changes

    const char* FKind;
    QString FName;
    int FId = 0; ///< 0 until the browser knows it
    TWebPanel* FParent = nullptr;
    TWebRegion FRegion = TWebRegion::Center;
    QJsonObject FState;
    std::set<QString> FChanged;
    QHash<QString, QPair<QString, QString>>
        FTranslated; ///< by property: the source and its translation
    int FShownWidth = 0;
    int FShownHeight = 0;
};
