#include "platform/web/widgets/panel.h"

#include "platform/web/internal/batch.h"

TWebPanel::TWebPanel(TWebLayout layout, const QString& name) : TWebPanel("panel", layout, name) {}

TWebPanel::TWebPanel(const char* kind, TWebLayout layout, const QString& name)
    : TWebWidget(kind, name) {
    Set("layout", int(layout));
}

TWebPanel::~TWebPanel() {
    FreeChildren();
}

// Children

TWebWidget& TWebPanel::Take(std::unique_ptr<TWebWidget> child) {
    child->FParent = this;
    FChildren.push_back(std::move(child));
    FChildrenChanged = true;
    NoteChange();
    return *FChildren.back();
}

void TWebPanel::Remove(TWebWidget& child) {
    const auto found = std::find_if(FChildren.begin(), FChildren.end(),
                                    [&](const auto& owned) { return owned.get() == &child; });
    if (found == FChildren.end())
        return;
    if (auto* panel = dynamic_cast<TWebPanel*>(&child))
        panel->Leave();
    const auto removed = std::move(*found); // freed once the others stand in their places
    FChildren.erase(found);
    FChildrenChanged = true;
    NoteChange();
}

void TWebPanel::Clear() {
    while (!FChildren.empty())
        Remove(*FChildren.back());
}

void TWebPanel::Leave() {
    for (const auto& child : FChildren)
        if (auto* panel = dynamic_cast<TWebPanel*>(child.get()))
            panel->Leave();
}

void TWebPanel::FreeChildren() {
    while (!FChildren.empty())
        FChildren.pop_back();
}

TWebWidget* TWebPanel::Find(int id, bool evenHidden) {
    const auto counts = [&](const TWebWidget& widget) {
        return evenHidden || (widget.Visible() && widget.Enabled());
    };
    if (!counts(*this))
        return nullptr;
    if (FId == id)
        return this;
    for (const auto& child : FChildren) {
        TWebWidget* found = nullptr;
        if (auto* panel = dynamic_cast<TWebPanel*>(child.get()))
            found = panel->Find(id, evenHidden);
        else if (child->FId == id && counts(*child))
            found = child.get();
        if (found)
            return found;
    }
    return nullptr;
}

// Between the server and the browser

void TWebPanel::ScrollTo(int position) {
    Act("scroll", {{"position", position}});
}

void TWebPanel::Receive(const QString& event, const QJsonObject& details) {
    if (event == "scroll")
        FScrollPosition = std::max(0, details["position"].toInt());
    else
        TWebWidget::Receive(event, details);
}

QJsonObject TWebPanel::Describe(TWebBatch& batch) {
    QJsonObject description = TWebWidget::Describe(batch);
    QJsonArray children;
    for (const auto& child : FChildren)
        children.append(child->Describe(batch));
    description["children"] = children;
    FChildrenChanged = false;
    return description;
}

void TWebPanel::Collect(TWebBatch& batch) {
    if (FChildrenChanged) {
        batch.Changes.append(QJsonObject{{"t", "set"}, {"id", FId}, {"state", Describe(batch)}});
        return;
    }
    TWebWidget::Collect(batch);
    for (const auto& child : FChildren)
        child->Collect(batch);
}

void TWebPanel::Translate(const TTranslate& translate) {
    TWebWidget::Translate(translate);
    for (const auto& child : FChildren)
        child->Translate(translate);
}

// Tabs

TWebTabs::TWebTabs(const QString& name) : TWebPanel("tabs", TWebLayout::Column, name) {}

void TWebTabs::Receive(const QString& event, const QJsonObject& details) {
    if (event != "change")
        return TWebPanel::Receive(event, details);
    const int index = details["active"].toInt(-1);
    if (index < 0 || index >= int(Children().size()))
        return;
    TakeOver("active", index);
    if (OnChange)
        OnChange();
}
