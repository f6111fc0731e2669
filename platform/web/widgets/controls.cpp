/*
 * Holds the server's side of labels, buttons, uploads and menus. What the browser draws is set as
 * properties, and clicks on buttons and menus come back through Receive, which calls the program's
 * OnClick. A menu keeps its items in FItems, and ShowItems describes the whole tree again after a
 * change.
 */
#include "platform/web/widgets/controls.h"

#include "platform/web/internal/batch.h"
#include "platform/web/widgets/panel.h"

TWebLabel::TWebLabel(const QString& caption, const QString& name) : TWebWidget("label", name) {
    SetCaption(caption);
}

// Buttons

TWebButton::TWebButton(const QString& name, const QString& caption) : TWebWidget("button", name) {
    SetCaption(caption);
}

void TWebButton::SetDown(bool down) {
    Set("down", down);
    // Only pressing a button down touches the others, so SetDown(false) can leave a group with
    // none down. Buttons without a group don't affect each other.
    if (!down || !Parent() || Text("group").isEmpty())
        return;
    for (const auto& sibling : Parent()->Children()) {
        auto* other = dynamic_cast<TWebButton*>(sibling.get());
        if (other && other != this && other->Text("group") == Text("group"))
            other->Set("down", false);
    }
}

void TWebButton::Receive(const QString& event, const QJsonObject& details) {
    if (event != "click")
        return TWebWidget::Receive(event, details);
    // The group changes first, so that OnClick already finds Down() true.
    if (!Text("group").isEmpty())
        SetDown(true);
    if (OnClick)
        OnClick();
}

TWebUpload::TWebUpload(const QString& name, const QString& caption) : TWebWidget("upload", name) {
    Set("caption", caption);
}

void TWebUpload::Prepare(TWebBatch& batch) {
    batch.Files->TakeUploads();
}

// Menus

namespace {

QJsonArray DescribeItems(const std::vector<TWebMenu::TItem>& items) {
    QJsonArray described;
    for (const TWebMenu::TItem& item : items) {
        QJsonObject one{{"name", item.Name}, {"caption", item.Caption}};
        if (!item.Enabled)
            one["disabled"] = true;
        if (!item.Items.empty())
            one["items"] = DescribeItems(item.Items);
        described.append(one);
    }
    return described;
}

/// Null for one that is disabled, or stands under such a one.
const TWebMenu::TItem* FindEnabled(const std::vector<TWebMenu::TItem>& items, const QString& name) {
    // Goes depth first, and the first enabled match wins. Skipping a disabled item skips its whole
    // branch, so a click that the browser sent before it heard of the change finds nothing.
    for (const TWebMenu::TItem& item : items) {
        if (!item.Enabled)
            continue;
        if (item.Name == name)
            return &item;
        if (const TWebMenu::TItem* found = FindEnabled(item.Items, name))
            return found;
    }
    return nullptr;
}

void ForEach(std::vector<TWebMenu::TItem>& items,
             const std::function<void(TWebMenu::TItem&)>& change) {
    for (TWebMenu::TItem& item : items) {
        change(item);
        ForEach(item.Items, change);
    }
}

} // namespace

TWebMenu::TWebMenu(const QString& name, std::vector<TItem> items) : TWebWidget("menu", name) {
    SetItems(std::move(items));
}

void TWebMenu::SetItems(std::vector<TItem> items) {
    FItems = std::move(items);
    ShowItems();
}

void TWebMenu::ShowItems() {
    Set("items", DescribeItems(FItems));
}

void TWebMenu::SetItemEnabled(const QString& itemName, bool enabled) {
    // Every item with this name changes, at any depth; an unknown name changes none.
    ForEach(FItems, [&](TItem& item) {
        if (item.Name == itemName)
            item.Enabled = enabled;
    });
    ShowItems();
}

void TWebMenu::Receive(const QString& event, const QJsonObject& details) {
    if (event != "click")
        return TWebWidget::Receive(event, details);
    const TItem* item = FindEnabled(FItems, details["item"].toString());
    if (!item || !item->OnClick)
        return;
    // The copy keeps the running function alive when it calls SetItems, which destroys the item
    // found here.
    const auto onClick = item->OnClick; // which may give the menu other items
    onClick();
}

void TWebMenu::Translate(const TTranslate& translate) {
    ForEach(FItems, [&](TItem& item) {
        // The translation replaces the caption in FItems, so later calls of ShowItems send it too.
        item.Caption = TranslateText("item " + item.Name, item.Caption, translate);
    });
    ShowItems();
}
