#pragma once

#include "apps/workstation/input/keyboard_wedge.h"

#include <QObject>
#include <QTimer>

class QKeyEvent;
class QWidget;

/// Takes what a scanner types out of a form's keys, whatever has the focus there, so that nothing
/// else is typed into or pressed by a code. Dialogs keep their keys.
class TReaderKeys : public QObject {
    Q_OBJECT
public:
    explicit TReaderKeys(QWidget& form);

    void SetActive(bool active); ///< otherwise the keys are for people; it starts so
    bool IsReading() const { return FWedge.IsReading(); }

    /// Gets the keys that aren't a code's, before the form does; true keeps them from it.
    std::function<bool(const QKeyEvent& key)> OnFormKey;

signals:
    void KeyTyped();
    void CodeRead(const QString& code);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    bool TakeKey(const QKeyEvent& key);
    void Tell(const QString& code);
    void EndAfterPause();

    QWidget& FForm;
    TKeyboardWedge FWedge;
    QTimer FPause;
    bool FIsActive = false;
    int FKeys = 0;
};
