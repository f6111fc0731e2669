#include "desktop/controls/grid/internal/cell_editor.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/date_edit.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"

#include <QPlainTextEdit>

#include <cmath>

namespace {

TCellEditor PickListEditor(const TGridColumn& column, const TField& field, QWidget* parent) {
    auto* comboBox = new TZDComboBox(parent);
    comboBox->addItems(column.PickList);
    comboBox->SetExt_TraduceLocal(column.ShownText);
    comboBox->setCurrentIndex(comboBox->findText(field.AsString(), Qt::MatchFixedString));
    return {
        comboBox,
        [comboBox] { return comboBox->currentIndex() < 0 ? QVariant() : comboBox->currentText(); },
        [](const QString&) {}};
}

TCellEditor DateEditor(const TField& field, QWidget* parent) {
    auto* edit = new TDateEdit(field.Kind() != TFieldKind::Date, parent);
    edit->SetValue(field.AsDateTime());
    edit->selectAll();
    return {edit, [edit] { return edit->text().isEmpty() ? QVariant() : edit->Value(); },
            [edit](const QString& text) { edit->setText(text); }};
}

TCellEditor LinesEditor(const TField& field, QWidget* parent) {
    auto* edit = new QPlainTextEdit(field.AsString(), parent);
    edit->setLineWrapMode(QPlainTextEdit::NoWrap);
    edit->selectAll();
    return {edit, [edit] { return edit->toPlainText().replace('\n', "\r\n"); },
            [edit](const QString& text) { edit->insertPlainText(text); }};
}

/// What was typed for a field that holds no text; null for nothing.
QVariant TypedValue(const QString& text, TFieldKind kind) {
    if (text.isEmpty())
        return {};
    bool isNumber = false;
    const double number = QString(text).replace(',', '.').toDouble(&isNumber);
    if (IsNumberKind(kind) && (!isNumber || !std::isfinite(number)))
        throw EConvertError(FormatText(Tradus("„%s” nu este un număr"), {text}));
    if (IsWholeNumberKind(kind) && number != std::trunc(number))
        throw EConvertError(FormatText(Tradus("„%s” nu este un număr întreg"), {text}));
    return IsNumberKind(kind) ? QString(text).replace(',', '.') : text;
}

TCellEditor LineEditor(const TField& field, QWidget* parent) {
    auto* edit = new QLineEdit(field.DisplayText(), parent);
    if (IsNumberKind(field.Kind()))
        edit->setText(edit->text().remove(QLocale().groupSeparator()));
    if (IsTextKind(field.Kind()) && field.Size() > 0)
        edit->setMaxLength(field.Size());
    edit->selectAll();
    const auto value = [edit, kind = field.Kind()] {
        return IsTextKind(kind) ? edit->text() : TypedValue(edit->text().trimmed(), kind);
    };
    return {edit, value, [edit](const QString& text) { edit->setText(text); }};
}

} // namespace

TCellEditor MakeCellEditor(const TGridColumn& column, const TField& field, QWidget* parent) {
    const TFieldKind kind = field.Kind();
    if (!column.PickList.isEmpty())
        return PickListEditor(column, field, parent);
    if (IsDateTimeKind(kind) && kind != TFieldKind::Time)
        return DateEditor(field, parent);
    if (kind == TFieldKind::Memo || kind == TFieldKind::WideMemo || field.AsString().contains('\n'))
        return LinesEditor(field, parent);
    return LineEditor(field, parent);
}
