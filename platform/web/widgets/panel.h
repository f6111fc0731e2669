#pragma once

#include "platform/web/widgets/widget.h"

#include <memory>
#include <vector>

enum class TWebLayout {
    Column, ///< one below the other
    Row,    ///< side by side; wraps where there is no room
    Border, ///< by TWebRegion
    Form,   ///< fields below each other, with their labels in a column of their own
};

/// Holds other widgets.
class TWebPanel : public TWebWidget {
public:
    explicit TWebPanel(TWebLayout layout = TWebLayout::Column, const QString& name = {});
    ~TWebPanel() override;

    /// Makes a child: `panel.Add<TWebButton>("btnOK", "OK")`.
    template <class T, class... TArguments>
    T& Add(TArguments&&... arguments) {
        return static_cast<T&>(Take(std::make_unique<T>(std::forward<TArguments>(arguments)...)));
    }
    TWebWidget& Take(std::unique_ptr<TWebWidget> child);
    /// Frees a child; not to be called by a handler of that child or of what it holds.
    void Remove(TWebWidget& child);
    void Clear(); ///< frees all children
    /// Called before this is freed, while everything in it and around it still stands: for what is
    /// to be saved then. Unlike a destructor it may raise errors.
    virtual void Leave();
    const std::vector<std::unique_ptr<TWebWidget>>& Children() const { return FChildren; }

    QString Caption() const { return Text("caption"); }
    void SetCaption(const QString& caption) { Set("caption", caption); } ///< above its content
    void SetFramed(bool framed) { Set("framed", framed); } ///< a surface with an edge of its own
    /// A strip along the upper or lower edge of its parent.
    void SetBar(bool bar) { Set("bar", bar); }
    /// Column: the content stands in the middle, no wider than it wants to be.
    void SetCentered(bool centered) { Set("centered", centered); }
    void SetPadded(bool padded) { Set("padded", padded); } ///< room around and between children

    // Scrolling, in pixels
    void SetScrollable(bool scrollable) { Set("scrollable", scrollable); }
    int ScrollPosition() const { return FScrollPosition; }
    void ScrollTo(int position); ///< as far as it goes

protected:
    TWebPanel(const char* kind, TWebLayout layout, const QString& name);
    void Receive(const QString& event, const QJsonObject& details) override;
    QJsonObject Describe(TWebBatch& batch) override;
    void Collect(TWebBatch& batch) override;
    void Translate(const TTranslate& translate) override;

private:
    friend class TSession;
    friend class TWebPage;
    void FreeChildren();
    /// Null when it is missing; unless `evenHidden`, also when it is hidden or disabled, itself or
    /// where it stands.
    TWebWidget* Find(int id, bool evenHidden);

    std::vector<std::unique_ptr<TWebWidget>> FChildren;
    bool FChildrenChanged = false;
    int FScrollPosition = 0;
};

/// Panels that lie behind one another, each with a tab; the caption of a panel stands on its tab.
class TWebTabs : public TWebPanel {
public:
    explicit TWebTabs(const QString& name = {});

    int ActiveIndex() const { return Get("active").toInt(); }
    void SetActiveIndex(int index) { Set("active", index); }
    std::function<void()> OnChange; ///< by the user

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
};
