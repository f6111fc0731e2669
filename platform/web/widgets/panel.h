#pragma once

#include "platform/web/widgets/widget.h"

#include <memory>
#include <vector>

enum class TWebLayout {
    Column, ///< one below the other
    Row,    ///< side by side; wraps where there is no room
    Border, ///< by TWebRegion
    Fit,    ///< the one visible child fills the panel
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
    const std::vector<std::unique_ptr<TWebWidget>>& Children() const { return FChildren; }

    void SetCaption(const QString& caption) { Set("caption", caption); } ///< above its content
    void SetFramed(bool framed) { Set("framed", framed); } ///< a surface with an edge of its own
    void SetPadded(bool padded) { Set("padded", padded); } ///< room around and between children

    // Scrolling, in pixels
    void SetScrollable(bool scrollable) { Set("scrollable", scrollable); }
    int ScrollPosition() const { return FScrollPosition; }
    void ScrollTo(int position);

protected:
    TWebPanel(const char* kind, TWebLayout layout, const QString& name);
    void Receive(const QString& event, const QJsonObject& details) override;
    void Translate(const std::function<QString(const QString&)>& translate) override;

private:
    friend class TWebPage;
    friend class TWebSession;
    friend class TWebWidget;

    std::vector<std::unique_ptr<TWebWidget>> FChildren;
    bool FChildrenChanged = false;
    int FScrollPosition = 0;
};

/// Panels that lie behind one another, each with a tab; the caption of a panel stands on its tab.
class TWebTabs : public TWebPanel {
public:
    explicit TWebTabs(const QString& name = {});

    int ActiveIndex() const;
    void SetActiveIndex(int index);
    std::function<void()> OnChange;

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
};
