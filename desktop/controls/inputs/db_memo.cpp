/*
 * Passes text both ways between the editor and the field: StoreText() on each change, ShowField()
 * on each notice from FLink. FIsStoring holds back the notices of its own store, and the signal
 * blocker keeps shown text from being stored.
 */
#include "desktop/controls/inputs/db_memo.h"

#include "desktop/controls/base/errors.h"

#include <QKeyEvent>

TDBMemo::TDBMemo(QWidget* parent) : QPlainTextEdit(parent) {
    connect(this, &QPlainTextEdit::textChanged, this, &TDBMemo::StoreText);
    SetDataField(nullptr);
}

void TDBMemo::ShowField() {
    if (FIsStoring)
        return;
    const TField* field = FLink.Field();
    setReadOnly(!FLink.CanEdit());
    const QString text = field ? field->AsString().remove('\r') : QString();
    // Esc undoes all there is, so the history must start at the saved row.
    if (!FLink.IsEditing())
        document()->clearUndoRedoStacks();
    // Setting the same text again would lose the cursor and the undo history.
    if (text == toPlainText())
        return;
    const QSignalBlocker blocker(this);
    setPlainText(text);
}

void TDBMemo::StoreText() {
    if (isReadOnly())
        return;
    FIsStoring = true;
    Attempt(this, [this] { FLink.Store(toPlainText().replace('\n', "\r\n")); });
    FIsStoring = false;
    ShowField();
}

void TDBMemo::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape || !document()->isUndoAvailable())
        return QPlainTextEdit::keyPressEvent(event);
    while (document()->isUndoAvailable())
        undo();
}
