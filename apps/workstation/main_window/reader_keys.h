#pragma once

#include "apps/workstation/input/keyboard_wedge.h"

#include <QKeyEvent>
#include <QPointer>
#include <QTimer>
#include <QWidget>

/// Where somebody may be writing; null for nowhere.
QWidget* FocusedField();

/// Takes what a scanner types out of the program's keys, whatever has the focus, so that nothing
/// is typed into or pressed by a code. A text field that has the focus gets what comes at the pace
/// of fingers; otherwise all characters in the form are the scanner's.
class TReaderKeys : public QObject {
    Q_OBJECT
public:
    explicit TReaderKeys(QWidget& form);

    /// Otherwise the keys are for people; it starts so. With a `codeField`, codes are typed there,
    /// and other text fields lose only what is surely a code.
    void SetActive(bool active, QWidget* codeField = nullptr);
    bool IsReading() const { return FWedge.IsReading(); }

    /// Gets the form's keys that aren't a code's, before the form does; true keeps them from it.
    std::function<bool(const QKeyEvent& key)> OnFormKey;
    /// Whether a scan can't be meant for the text field that has the focus.
    std::function<bool(const QString& code)> IsSurelyCode;

signals:
    void KeyTyped();
    void CodeRead(const QString& code);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    bool TakeKey(const QKeyEvent& key, bool isForForm);
    void EndAfterPause();
    void EndCode();

    QWidget& FForm;
    TKeyboardWedge FWedge;
    QTimer FPause;
    bool FIsActive = false;
    QWidget* FCodeField = nullptr; ///< null while all codes are taken
    int FSilentSteps = 0;
    // Keys wait for a text field until it is known who typed them.
    QPointer<QWidget> FField;
    std::vector<std::unique_ptr<QKeyEvent>> FHeldKeys;
};
