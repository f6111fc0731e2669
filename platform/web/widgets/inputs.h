#pragma once

#include "platform/data/dataset.h"
#include "platform/web/widgets/widget.h"

#include <QDate>

/// What users change. Whatever stands in the browser is here before any handler runs.
class TWebInput : public TWebWidget {
public:
    using TWebWidget::TWebWidget;

    QString Label() const { return Text("label"); }
    void SetLabel(const QString& label) { Set("label", label); }
    bool ReadOnly() const { return Is("readOnly"); }
    void SetReadOnly(bool readOnly) { Set("readOnly", readOnly); }

    /// Shows a column of the dataset's current row, and writes what users change into it. A changed
    /// row is posted at once, a new one when the dataset leaves it. The dataset has to outlive
    /// this.
    void ShowField(TDataSet& dataSet, const QString& fieldName);

    std::function<void()> OnChange; ///< the user chose another value, or left a field changed

protected:
    // As it stands in a column.
    virtual QString FieldText() const = 0;
    virtual void SetFieldText(const QString& text) = 0;

    /// The new value in what the browser sent; false when it is none.
    virtual bool TakeValue(const QJsonObject& details) = 0;
    void Receive(const QString& event, const QJsonObject& details) override;

private:
    void ReadField();

    TDataSet* FDataSet = nullptr;
    QString FFieldName;
    TSubscription FSubscription;
};

/// A line of text.
class TWebEdit : public TWebInput {
public:
    enum class TKind { Text, Password, Number };

    explicit TWebEdit(const QString& name = {}, const QString& label = {});

    QString Value() const { return Text("text"); }
    void SetValue(const QString& text) { Set("text", text); }
    void SetKind(TKind kind) { Set("type", int(kind)); }
    void SetMaxLength(int characters) { Set("maxLength", characters); }

    std::function<void()> OnEnter; ///< the Enter key

protected:
    TWebEdit(const char* kind, const QString& name, const QString& label);
    void Receive(const QString& event, const QJsonObject& details) override;
    bool TakeValue(const QJsonObject& details) override;
    QString FieldText() const override { return Value(); }
    void SetFieldText(const QString& text) override { SetValue(text); }
};

/// Lines of text, separated by LF.
class TWebMemo : public TWebEdit {
public:
    explicit TWebMemo(const QString& name = {}, const QString& label = {});

    void SetWrap(bool wrap) { Set("noWrap", !wrap); }
    void SetRows(int rows) { Set("rows", rows); } ///< its height when nothing else sets it
};

class TWebDateEdit : public TWebInput {
public:
    explicit TWebDateEdit(const QString& name = {}, const QString& label = {});

    QDate Value() const; ///< invalid when empty
    void SetValue(const QDate& date);

protected:
    bool TakeValue(const QJsonObject& details) override;
    QString FieldText() const override { return Text("date"); }
    void SetFieldText(const QString& text) override;
};

/// In a column "X" stands for checked.
class TWebCheckBox : public TWebInput {
public:
    explicit TWebCheckBox(const QString& name = {}, const QString& label = {});

    bool Checked() const { return Is("checked"); }
    void SetChecked(bool checked) { Set("checked", checked); }

protected:
    bool TakeValue(const QJsonObject& details) override;
    QString FieldText() const override { return Checked() ? "X" : ""; }
    void SetFieldText(const QString& text) override { SetChecked(!text.isEmpty()); }
};

/// One choice of a list that drops down.
class TWebComboBox : public TWebInput {
public:
    explicit TWebComboBox(const QString& name = {}, const QString& label = {});

    QStringList Items() const;
    void SetItems(const QStringList& items); ///< the chosen text stays chosen if it is among them
    int ItemIndex() const { return Get("index").toInt(-1); } ///< −1: nothing is chosen
    void SetItemIndex(int index) { Set("index", index); }
    QString Value() const;              ///< the chosen text
    void SetValue(const QString& text); ///< nothing is chosen when the list lacks it

protected:
    TWebComboBox(const char* kind, const QString& name, const QString& label);
    bool TakeValue(const QJsonObject& details) override;
    QString FieldText() const override { return Value(); }
    void SetFieldText(const QString& text) override { SetValue(text); }
};

/// One choice of a few that all show.
class TWebRadioGroup : public TWebComboBox {
public:
    explicit TWebRadioGroup(const QString& name = {}, const QString& label = {},
                            const QStringList& captions = {});

protected:
    void Translate(const TTranslate& translate) override;
};
