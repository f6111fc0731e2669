/*
 * Opens, stores and closes the editor that lies over the current cell. EditCell turns a check box,
 * calls the button's handler or goes on to OpenEditor, which keeps the editor's first value in
 * FEditing to tell a change by. Keys and loss of focus come through eventFilter and end in
 * CommitCell, which reports failure by its result, or in CancelCell. Post stores the same way but
 * lets errors through to its caller. Changes reach the dataset through Edit and SetValue, and the
 * row itself is written by Post.
 */
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/grid/internal/grid_state.h"
#include "desktop/controls/inputs/date_edit.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPlainTextEdit>

#include <exception>

void TDBGrid::SetReadOnly(bool readOnly) {
    FReadOnly = readOnly;
    viewport()->update();
}

void TDBGrid::SetRowSelect(bool rowSelect) {
    FRowSelect = rowSelect;
    viewport()->update();
}

void TDBGrid::SetGridLines(bool vertical, bool horizontal) {
    FVerticalLines = vertical;
    FHorizontalLines = horizontal;
    viewport()->update();
}

bool TDBGrid::CanEdit(int column) const {
    // Without columns the current column is 0, so the bounds are tested before the column is read.
    // A field from FieldOf also proves that the dataset is there and open.
    if (FReadOnly || column >= int(FColumns.size()) || FColumns[size_t(column)].ReadOnly)
        return false;
    const TField* field = FieldOf(column);
    return field && !field->ReadOnly() && !field->IsCalculated() && !FDataSet->ReadOnly() &&
           !FDataSet->IsEmpty() && (IsTextKind(field->Kind()) || !IsBlobKind(field->Kind()));
}

void TDBGrid::EditCell() {
    if (!CanEdit(FCurrentColumn) || FEditing)
        return;
    // A checked box is emptied rather than given another value; an unchecked one gets "X".
    if (FColumns[size_t(FCurrentColumn)].CheckBox)
        return ChangeCell(IsChecked(FieldOf(FCurrentColumn)->AsString()) ? QVariant() : "X");
    if (!FColumns[size_t(FCurrentColumn)].EditButton)
        return OpenEditor({});
    if (OnEditButtonClick)
        Attempt(this, [this] { OnEditButtonClick(SelectedFieldName()); });
}

void TDBGrid::ChangeCell(const QVariant& value) {
    // An error from BeforeChangeCell skips Edit and SetValue, so the cell stays as it was.
    Attempt(this, [&] {
        if (BeforeChangeCell)
            BeforeChangeCell();
        FDataSet->Edit();
        FDataSet->FieldByName(SelectedFieldName()).SetValue(value);
    });
}

/// The text that was typed to open the cell takes the place of what stands there.
void TDBGrid::OpenEditor(const QString& typed) {
    const TGridColumn& column = FColumns[size_t(FCurrentColumn)];
    if (column.EditButton || column.CheckBox ||
        (BeforeChangeCell && !Attempt(this, BeforeChangeCell)))
        return;
    FEditing.reset(new TEditing{MakeCellEditor(column, *FieldOf(FCurrentColumn), viewport()),
                                {},
                                FDataSet->RecNo(),
                                column.FieldName});
    QWidget& editor = *FEditing->Editor.Widget;
    // Read from the editor and not from the field, so that a value the editor gives back in
    // another form doesn't pass for a change. It must come before SetText, or typed text would
    // look unchanged.
    FEditing->Before = FEditing->Editor.Value();
    if (!typed.isEmpty())
        FEditing->Editor.SetText(typed);
    editor.setGeometry(EditorRectangle());
    editor.installEventFilter(this);
    editor.show();
    editor.setFocus();
    if (auto* comboBox = qobject_cast<TZDComboBox*>(&editor)) {
        connect(comboBox, &QComboBox::activated, this, [this] { CommitCell(); });
        comboBox->showPopup();
    }
}

QRect TDBGrid::EditorRectangle() const {
    QRect cell = CellRectangle(FEditing->RecNo - 1, FCurrentColumn);
    const QWidget* editor = FEditing->Editor.Widget;
    // A memo gets at least 300 by six lines: a cell of 120 by 21 opens as 300 by 126.
    if (qobject_cast<const QPlainTextEdit*>(editor))
        cell.setSize({std::max(cell.width(), 300), 6 * cell.height()});
    else if (qobject_cast<const TDateEdit*>(editor))
        cell.setWidth(std::max(cell.width(), editor->sizeHint().width()));
    const QRect area = LinesRectangle();
    // Moves the editor up or left instead of cutting it off where it would reach past the visible
    // lines.
    cell.moveBottom(std::min(cell.bottom(), area.bottom()));
    cell.moveRight(std::min(cell.right(), area.right()));
    return cell.adjusted(-1, -1, 0, 0);
}

bool TDBGrid::IsCellChanged() const {
    try {
        return FEditing && FEditing->Editor.Value() != FEditing->Before;
    } catch (const EConvertError&) { // such as half a date
        return true;
    }
}

void TDBGrid::StoreEditor() {
    // Value raises for text that can't be converted. CloseEditor comes last, so after such an
    // error the cell is still open with what was typed.
    const QVariant value = FEditing->Editor.Value();
    // An unchanged value doesn't put the dataset into editing.
    if (value != FEditing->Before) {
        FDataSet->Edit();
        FDataSet->FieldByName(FEditing->FieldName).SetValue(value);
    }
    CloseEditor();
}

void TDBGrid::Post() {
    if (FEditing)
        StoreEditor();
    if (!FDataSet || !FDataSet->IsEditing())
        return;
    if (FDataSet->Modified())
        FDataSet->Post();
    else
        FDataSet->Cancel();
}

bool TDBGrid::CommitCell() {
    if (!FEditing)
        return true;
    // The error is still to be told; another try, as when the focus leaves, would bring it up
    // twice.
    if (FEditing->IsRefused)
        return false;
    try {
        StoreEditor();
        return true;
    } catch (const std::exception&) {
        RefuseCell(std::current_exception());
        return false;
    }
}

/// Told after the event that has ended the editing, which may be a click on something else.
void TDBGrid::RefuseCell(std::exception_ptr error) {
    if (!FEditing)
        return;
    // Stays set while the error is being shown, since the message may take the focus and so lead
    // back to CommitCell. The exception pointer keeps the error alive until then.
    FEditing->IsRefused = true;
    const auto tell = [this, error] {
        Attempt(this, [&] { std::rethrow_exception(error); });
        // The cell may have been closed before or during the message.
        if (!FEditing)
            return;
        FEditing->IsRefused = false;
        FEditing->Editor.Widget->setFocus();
    };
    QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
}

void TDBGrid::CancelCell() {
    CloseEditor();
}

void TDBGrid::CloseEditor() {
    if (!FEditing)
        return;
    QWidget* editor = FEditing->Editor.Widget;
    // The window's own, which stays while a popup or another window is in front.
    const bool hadFocus = editor->isAncestorOf(window()->focusWidget());
    // Emptied before the focus moves: the FocusOut that follows then finds no open cell in
    // eventFilter and doesn't commit what is being cancelled.
    FEditing.reset();
    editor->removeEventFilter(this);
    if (hadFocus)
        setFocus(); // first, or hiding the editor would pass the focus on as Tab does
    editor->hide();
    // Not deleted at once, because this may run inside one of the editor's own events, such as Esc
    // in eventFilter.
    editor->deleteLater();
    viewport()->update();
}

bool TDBGrid::eventFilter(QObject* object, QEvent* event) {
    if (!FEditing || object != FEditing->Editor.Widget)
        return QAbstractScrollArea::eventFilter(object, event);
    if (event->type() == QEvent::FocusOut) {
        const Qt::FocusReason reason = static_cast<QFocusEvent*>(event)->reason();
        // A list that drops down takes the focus for a reason of its own.
        const bool hasPopup = reason == Qt::PopupFocusReason || QApplication::activePopupWidget();
        // While a popup is open or another window is in front the cell stays open; other losses of
        // focus commit it.
        if (!hasPopup && reason != Qt::ActiveWindowFocusReason)
            CommitCell();
        return false;
    }
    if (event->type() != QEvent::KeyPress)
        return false;
    const auto* key = static_cast<QKeyEvent*>(event);
    const bool hasLines = qobject_cast<QPlainTextEdit*>(object);
    const bool hasCtrl = key->modifiers() & Qt::ControlModifier;
    switch (key->key()) {
    case Qt::Key_Escape:
        CancelCell();
        return true;
    case Qt::Key_Return:
    case Qt::Key_Enter:
        // In a memo Enter starts a new line and Ctrl+Enter commits.
        if (hasLines && !hasCtrl)
            return false;
        CommitCell();
        return true;
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
        // A refused text keeps the user in the cell, and the key is consumed either way.
        if (CommitCell())
            GoToNextCell(key->key() == Qt::Key_Tab ? 1 : -1);
        return true;
    case Qt::Key_Up:
    case Qt::Key_Down:
        if (hasLines || key->modifiers() & Qt::AltModifier)
            return false;
        if (CommitCell())
            GoToLine(LineOfRow(FDataSet->RecNo() - 1) + (key->key() == Qt::Key_Up ? -1 : 1));
        return true;
    default:
        return false;
    }
}

void TDBGrid::focusInEvent(QFocusEvent* event) {
    QAbstractScrollArea::focusInEvent(event);
    viewport()->update();
}

void TDBGrid::focusOutEvent(QFocusEvent* event) {
    QAbstractScrollArea::focusOutEvent(event);
    viewport()->update();
}
