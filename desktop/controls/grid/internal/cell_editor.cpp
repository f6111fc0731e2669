#include "desktop/controls/grid/internal/cell_editor.h"

#include "desktop/controls/inputs/date_edit.h"

#include <QPlainTextEdit>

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

TCellEditor LineEditor(const TGridColumn& column, const TField& field, QWidget* parent) {
    auto* edit = new QLineEdit(column.Masked ? field.AsString() : field.DisplayText(), parent);
    if (column.Masked)
        edit->setEchoMode(QLineEdit::Password);
    if (IsTextKind(field.Kind()) && field.Size() > 0)
        edit->setMaxLength(field.Size());
    edit->selectAll();
    const bool isText = IsTextKind(field.Kind());
    const auto value = [edit, isText] {
        return edit->text().isEmpty() && !isText ? QVariant() : edit->text();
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
    return LineEditor(column, field, parent);
}
