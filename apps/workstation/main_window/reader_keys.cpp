#include "apps/workstation/main_window/reader_keys.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QMessageBox>
#include <QWindow>

namespace {

constexpr int StepsOfPause = 4;

/// Whoever scans on has read a message that asks for nothing.
void ClosePlainMessage() {
    auto* box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
    if (box && box->buttons().size() == 1)
        box->accept();
}

} // namespace

QWidget* FocusedField() {
    QWidget* focused = QApplication::focusWidget();
    const bool takesText = focused && focused->testAttribute(Qt::WA_InputMethodEnabled) &&
                           !qobject_cast<QAbstractItemView*>(focused);
    return takesText ? focused : nullptr;
}

TReaderKeys::TReaderKeys(QWidget& form) : FForm(form) {
    FPause.setTimerType(Qt::PreciseTimer);
    FPause.setInterval(TKeyboardWedge::Pause / StepsOfPause);
    connect(&FPause, &QTimer::timeout, this, &TReaderKeys::EndAfterPause);
    qApp->installEventFilter(this);
}

void TReaderKeys::SetActive(bool active, QWidget* codeField) {
    FIsActive = active;
    FCodeField = codeField;
    FPause.stop();
    FWedge.Take();
    FHeldKeys.clear();
}

/// A window gets each key once, before the control that has the focus.
bool TReaderKeys::eventFilter(QObject* object, QEvent* event) {
    if (event->type() != QEvent::KeyPress || !object->isWindowType())
        return false;
    const auto& key = static_cast<const QKeyEvent&>(*event);
    const bool isForForm = object == FForm.windowHandle() && !QApplication::activePopupWidget();
    return (FIsActive && TakeKey(key, isForForm)) || (isForForm && OnFormKey && OnFormKey(key));
}

/// False for a key that no code needs.
bool TReaderKeys::TakeKey(const QKeyEvent& key, bool isForForm) {
    FSilentSteps = 0;
    if (FWedge.HasEndedBefore(key.timestamp()))
        EndCode();
    const bool isEnter = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter;
    if (!FWedge.IsReading()) {
        FField = FocusedField();
        if (FCodeField && isForForm && (!FField || FField == FCodeField))
            return false;
        if (TKeyboardWedge::Character(key.key(), key.modifiers()).isNull()) {
            if (!isForForm || FField)
                return false;
            if (isEnter)
                emit CodeRead({});
            return isEnter || (!key.text().isEmpty() && key.text()[0].isPrint());
        }
        if (FField && key.isAutoRepeat())
            return false;
        while (QWidget* popup = FField ? nullptr : QApplication::activePopupWidget())
            popup->close();
    }
    if (FField)
        FHeldKeys.emplace_back(key.clone());
    FWedge.Press(key.key(), key.modifiers(), key.timestamp());
    emit KeyTyped();
    if (isEnter || key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab)
        EndCode();
    else
        FPause.start();
    return true;
}

/// A pause is counted in steps, of which a program that was held up makes only one: further keys of
/// the code may be waiting for it, and need a moment to arrive.
void TReaderKeys::EndAfterPause() {
    if (++FSilentSteps == StepsOfPause)
        EndCode();
}

void TReaderKeys::EndCode() {
    FPause.stop();
    const auto heldKeys = std::exchange(FHeldKeys, {});
    const bool isScanned = heldKeys.empty() || FWedge.IsTooQuickForFingers();
    const QString code = FWedge.Take();
    if (isScanned && (!FCodeField || IsSurelyCode(code))) {
        ClosePlainMessage();
        if (FField && FField->window() == &FForm)
            FForm.setFocus(); // whoever scans has written what there was to write
        emit CodeRead(code);
        return;
    }
    for (const auto& key : heldKeys) {
        if (FField)
            QCoreApplication::sendEvent(FField, key.get());
    }
}
