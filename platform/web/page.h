#pragma once

#include "platform/web/widgets/panel.h"

enum class TWebResult { Cancel, OK };

/// What fills the browser window, or stands in it as a dialog. Derive from it, add the widgets in
/// the constructor, and show it with TWebSession::Show.
class TWebPage : public TWebPanel {
public:
    /// The name stands in the cookies of the page's grids.
    explicit TWebPage(TWebSession& session, const QString& name,
                      TWebLayout layout = TWebLayout::Border);
    ~TWebPage() override;

    TWebPage* Page() override { return this; }

    /// Makes a dialog of it, before it is shown; Escape closes it. Sizes as for widgets.
    void SetDialog(const QString& width = "480", const QString& height = {});

    /// Smaller letters, rows and buttons: for a desk with a mouse, where nobody wears gloves.
    void SetCompact(bool compact) { Set("compact", compact); }

    /// Takes the page away and frees it, after the running handler, with the dialogs that stand on
    /// it. The page below shows again; the session ends with its last page.
    void Close(TWebResult result = TWebResult::Cancel);

    /// The user has loaded the page anew, as one does to see what others have changed.
    virtual void Reload() {}

    /// Translates captions, labels and hints. Each keeps its source text, so that it can be called
    /// again after a change of language.
    void TranslatePage(const std::function<QString(const QString&)>& translate);

protected:
    void Receive(const QString& event, const QJsonObject& details) override;

private:
    friend class TWebWidget;
    friend class TSession;

    TWebSession& FSession;
    std::function<void(TWebResult)> FClosed;
    bool FIsShown = false;
    bool FIsClosing = false;
    TWebResult FResult = TWebResult::Cancel;
};
