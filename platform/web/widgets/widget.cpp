#include "platform/web/internal/batch.h"
#include "platform/web/web_session.h"

#include <QJsonArray>

TWebWidget::TWebWidget(const char* kind, const QString& name) : FKind(kind), FName(name) {}

TWebWidget::~TWebWidget() = default;

TWebPage* TWebWidget::Page() {
    return FParent ? FParent->Page() : nullptr;
}

TWebSession& TWebWidget::Session() {
    return Page()->FSession;
}

void TWebWidget::Set(const QString& property, const QJsonValue& value) {
    if (FState.value(property) == value)
        return;
    FState[property] = value;
    FChanged.insert(property);
    NoteChange();
}

void TWebWidget::TakeOver(const QString& property, const QJsonValue& value) {
    FState[property] = value;
    if (std::max(FDescribedIn, FToldIn.value(property)) > FSeen)
        FChanged.insert(property);
}

void TWebWidget::NoteChange() {
    const TWebPage* page = Page();
    if (page && page->FIsShown)
        page->FSession.NoteChange();
}

// Look and place

QColor TWebWidget::Color() const {
    return QColor(Text("color"));
}

void TWebWidget::SetColor(const QColor& color) {
    Set("color", color.isValid() ? color.name() : QString());
}

void TWebWidget::SetTextColor(const QColor& color) {
    Set("textColor", color.isValid() ? color.name() : QString());
}

TWebRegion TWebWidget::Region() const {
    return TWebRegion(Get("region").toInt());
}

void TWebWidget::SetRegion(TWebRegion region) {
    Set("region", int(region));
}

void TWebWidget::SetFocus() {
    Act("focus");
}

// Between the server and the browser

void TWebWidget::Receive(const QString& event, const QJsonObject& details) {
    if (event == "split") { // the bar at its edge was moved
        const QString side = details.contains("width") ? "width" : "height";
        if (details[side].isDouble())
            TakeOver(side, QString::number(std::clamp(details[side].toInt(), 0, 20'000)));
        return;
    }
    if (event != "size")
        return;
    FShownWidth = std::clamp(details["width"].toInt(), 0, 20'000);
    FShownHeight = std::clamp(details["height"].toInt(), 0, 20'000);
    if (OnResize)
        OnResize();
}

QJsonObject TWebWidget::Describe(TWebBatch& batch) {
    if (FId == 0)
        FId = ++batch.LastId;
    Prepare(batch);
    FChanged.clear();
    FDescribedIn = batch.Number;
    QJsonObject description = FState;
    description["id"] = FId;
    description["kind"] = FKind;
    if (!FName.isEmpty())
        description["name"] = FName;
    for (const QJsonObject& action : std::exchange(FActions, {}))
        Send(batch, "action", action);
    return description;
}

void TWebWidget::Collect(TWebBatch& batch) {
    Prepare(batch);
    if (!FChanged.empty()) {
        QJsonObject change;
        for (const QString& property : std::exchange(FChanged, {})) {
            change[property] = FState[property];
            FToldIn[property] = batch.Number;
        }
        batch.Changes.append(QJsonObject{{"t", "set"}, {"id", FId}, {"state", change}});
    }
    for (const QJsonObject& action : std::exchange(FActions, {}))
        Send(batch, "action", action);
}

void TWebWidget::Send(TWebBatch& batch, const QString& type, QJsonObject message) const {
    message["t"] = type;
    message["id"] = FId;
    batch.Messages.append(message);
}

void TWebWidget::Act(const QString& action, QJsonObject details) {
    details["action"] = action;
    FActions.push_back(details);
    NoteChange();
}

// Translation

QString TWebWidget::TranslateText(const QString& place, const QString& shown,
                                  const TTranslate& translate) {
    TTranslation& last = FTranslated[place];
    const QString source = last.Translation == shown ? last.Source : shown;
    last = {source, source.isEmpty() ? QString() : translate(source)};
    return last.Translation;
}

void TWebWidget::Translate(const TTranslate& translate) {
    for (const QString property : {"caption", "label", "hint"})
        if (const QString shown = Text(property); !shown.isEmpty())
            Set(property, TranslateText(property, shown, translate));
}
