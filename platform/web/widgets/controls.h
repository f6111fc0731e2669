#pragma once

#include "platform/web/widgets/widget.h"

#include <vector>

class TWebLabel : public TWebWidget {
public:
    enum class TStyle {
        Plain,
        Title,   ///< of a page
        Heading, ///< of a part of it
        Note,    ///< quiet
        Error,
    };

    explicit TWebLabel(const QString& caption = {}, const QString& name = {});

    QString Caption() const { return Text("caption"); }
    void SetCaption(const QString& caption) { Set("caption", caption); }
    void SetStyle(TStyle style) { Set("style", int(style)); }
    void SetCentered(bool centered) { Set("centered", centered); }
    /// As large as its place allows, up to its font size if it has one: for what is read from some
    /// metres away.
    void SetLarge(bool large) { Set("large", large); }
    /// Catches the eye, so that an answer that reads like the last one is seen to be new.
    void Flash() { Act("flash"); }
};

class TWebButton : public TWebWidget {
public:
    explicit TWebButton(const QString& name = {}, const QString& caption = {});

    QString Caption() const { return Text("caption"); }
    void SetCaption(const QString& caption) { Set("caption", caption); }
    void SetPrimary(bool primary) { Set("primary", primary); } ///< what most users want here

    /// Buttons of one panel with the same group: one of them is down, the others are up.
    void SetGroup(const QString& group) { Set("group", group); }
    bool Down() const { return Is("down"); }
    void SetDown(bool down);

    std::function<void()> OnClick;

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
};

/// Asks for a file of the user, up to the size that the server's options allow.
class TWebUpload : public TWebWidget {
public:
    struct TFile {
        QString Name; ///< without folders
        QByteArray Content;
    };

    explicit TWebUpload(const QString& name = {}, const QString& caption = {});

    void SetAccept(const QString& types) { Set("accept", types); } ///< ".wav,.mp3"; a hint only

    /// Checks the content and keeps it. A raised error tells the user why the file is refused.
    std::function<void(const TFile&)> OnFile;

protected:
    void Prepare(TWebBatch& batch) override;
};

/// A bar of menus.
class TWebMenu : public TWebWidget {
public:
    struct TItem {
        QString Name;
        QString Caption;
        std::function<void()> OnClick = {};
        std::vector<TItem> Items = {};
        bool Enabled = true;
    };

    explicit TWebMenu(const QString& name = {}, std::vector<TItem> items = {});

    void SetItems(std::vector<TItem> items);
    void SetItemEnabled(const QString& itemName, bool enabled);

protected:
    void Receive(const QString& event, const QJsonObject& details) override;
    void Translate(const std::function<QString(const QString&)>& translate) override;

private:
    void ShowItems();

    std::vector<TItem> FItems;
};
