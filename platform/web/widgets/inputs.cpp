#include "platform/web/widgets/inputs.h"

#include "platform/web/internal/enter_text.h"

#include <QJsonArray>

// What all inputs share

void TWebInput::ShowField(TDataSet& dataSet, const QString& fieldName) {
    FDataSet = &dataSet;
    FFieldName = fieldName;
    FSubscription = dataSet.Subscribe([this](TDataSetNotice) { ReadField(); });
    ReadField();
}

void TWebInput::ReadField() {
    const TField* field = FDataSet->Active() ? FDataSet->FindField(FFieldName) : nullptr;
    const bool hasRow = field && FDataSet->RowCount() > 0;
    Set("noRow", !hasRow);
    SetFieldText(hasRow ? field->AsString() : QString());
}

void TWebInput::Receive(const QString& event, const QJsonObject& details) {
    if (event != "change")
        return TWebWidget::Receive(event, details);
    if (ReadOnly() || Is("noRow") || !TakeValue(details))
        return;
    try {
        if (FDataSet)
            EnterText(FDataSet->FieldByName(FFieldName), FieldText());
    } catch (...) {
        SetFieldText({}); // the browser shows something else than the row, which is told anew
        ReadField();
        throw;
    }
    if (OnChange)
        OnChange();
}

// Text

TWebEdit::TWebEdit(const QString& name, const QString& label) : TWebEdit("edit", name, label) {}

TWebEdit::TWebEdit(const char* kind, const QString& name, const QString& label)
    : TWebInput(kind, name) {
    SetLabel(label);
}

bool TWebEdit::TakeValue(const QJsonObject& details) {
    if (!details["text"].isString())
        return false;
    const QString text = details["text"].toString();
    const int maxLength = Get("maxLength").toInt();
    TakeOver("text", maxLength > 0 ? text.left(maxLength) : text);
    return true;
}

void TWebEdit::Receive(const QString& event, const QJsonObject& details) {
    if (event != "enter")
        return TWebInput::Receive(event, details);
    if (OnEnter)
        OnEnter();
}

TWebMemo::TWebMemo(const QString& name, const QString& label) : TWebEdit("memo", name, label) {}

// Date

TWebDateEdit::TWebDateEdit(const QString& name, const QString& label) : TWebInput("date", name) {
    SetLabel(label);
}

QDate TWebDateEdit::Value() const {
    return QDate::fromString(Text("date"), Qt::ISODate);
}

void TWebDateEdit::SetValue(const QDate& date) {
    Set("date", date.toString(Qt::ISODate));
}

void TWebDateEdit::SetFieldText(const QString& text) {
    SetValue(QDate::fromString(text.left(10), Qt::ISODate));
}

bool TWebDateEdit::TakeValue(const QJsonObject& details) {
    const QString text = details["date"].toString();
    if (!text.isEmpty() && !QDate::fromString(text, Qt::ISODate).isValid())
        return false;
    TakeOver("date", text);
    return true;
}

// Check box

TWebCheckBox::TWebCheckBox(const QString& name, const QString& label) : TWebInput("check", name) {
    SetLabel(label);
}

bool TWebCheckBox::TakeValue(const QJsonObject& details) {
    TakeOver("checked", details["checked"].toBool());
    return true;
}

// Choices

TWebComboBox::TWebComboBox(const QString& name, const QString& label)
    : TWebComboBox("combo", name, label) {}

TWebComboBox::TWebComboBox(const char* kind, const QString& name, const QString& label)
    : TWebInput(kind, name) {
    SetLabel(label);
    SetItemIndex(-1);
}

QStringList TWebComboBox::Items() const {
    return Get("items").toVariant().toStringList();
}

void TWebComboBox::SetItems(const QStringList& items) {
    const QString value = Value();
    Set("items", QJsonArray::fromStringList(items));
    SetValue(value);
}

QString TWebComboBox::Value() const {
    return Get("items")[ItemIndex()].toString();
}

void TWebComboBox::SetValue(const QString& text) {
    SetItemIndex(int(Items().indexOf(text)));
}

bool TWebComboBox::TakeValue(const QJsonObject& details) {
    const int index = details["index"].toInt(-1);
    if (index < 0 || index >= Get("items").toArray().size())
        return false;
    TakeOver("index", index);
    return true;
}

TWebRadioGroup::TWebRadioGroup(const QString& name, const QString& label,
                               const QStringList& captions)
    : TWebComboBox("radio", name, label) {
    SetItems(captions);
}

void TWebRadioGroup::Translate(const TTranslate& translate) {
    TWebInput::Translate(translate);
    QStringList captions = Items();
    for (int i = 0; i < captions.size(); i++)
        captions[i] = TranslateText(QString("item %1").arg(i), captions[i], translate);
    Set("items", QJsonArray::fromStringList(captions));
}
