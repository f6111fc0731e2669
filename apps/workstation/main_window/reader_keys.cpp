#include "apps/workstation/main_window/reader_keys.h"

#include <QApplication>
#include <QKeyEvent>
#include <QMessageBox>
#include <QWindow>

namespace {

/// A message that waits for nothing but to be read.
QMessageBox* PlainMessage() {
    auto* box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
    return box && box->buttons().size() == 1 ? box : nullptr;
}

} // namespace

TReaderKeys::TReaderKeys(QWidget& form) : FForm(form) {
    FPause.setSingleShot(true);
    FPause.setInterval(TKeyboardWedge::Pause);
    connect(&FPause, &QTimer::timeout, this, &TReaderKeys::EndAfterPause);
    qApp->installEventFilter(this);
}

void TReaderKeys::SetActive(bool active) {
    FIsActive = active;
    FPause.stop();
    FWedge.Take();
}

/// The timer may be late, and further keys of the code wait already: they come first.
void TReaderKeys::EndAfterPause() {
    QTimer::singleShot(0, this, [this, keys = FKeys] {
        if (keys == FKeys && FWedge.IsReading())
            Tell(FWedge.Take());
    });
}

/// Whoever scans on has read the message.
void TReaderKeys::Tell(const QString& code) {
    if (QMessageBox* message = PlainMessage())
        message->accept();
    emit CodeRead(code);
}

bool TReaderKeys::eventFilter(QObject* object, QEvent* event) {
    if (event->type() != QEvent::KeyPress || !object->isWindowType())
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    const QMessageBox* message = PlainMessage();
    const QWidget* receiver = message ? message : &FForm;
    if (!message && QApplication::activeModalWidget())
        return false;
    // An open menu gets all keys, and some even after it was closed.
    const bool isPopup = static_cast<QWindow*>(object)->type() == Qt::Popup;
    if (object != receiver->windowHandle() && !isPopup)
        return false;
    return (FIsActive && TakeKey(key)) || (!message && OnFormKey && OnFormKey(key));
}

/// False for a key that no code needs.
bool TReaderKeys::TakeKey(const QKeyEvent& key) {
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    const bool isCharacter =
        !key.text().isEmpty() && key.text()[0].isPrint() &&
        !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
    QWidget* popup = QApplication::activePopupWidget();
    if (isEnter && !FWedge.IsReading() && (popup || PlainMessage()))
        return false; // somebody chooses with the keyboard
    ++FKeys;
    const QStringList codes = FWedge.Press(key.key(), key.modifiers(), key.timestamp());
    if (FWedge.IsReading())
        FPause.start();
    else
        FPause.stop();
    for (; popup && isCharacter; popup = QApplication::activePopupWidget())
        popup->close();
    emit KeyTyped();
    for (const QString& code : codes)
        Tell(code);
    return isEnter || isCharacter || FWedge.IsReading();
}
