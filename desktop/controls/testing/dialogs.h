#pragma once

#include <QTimer>

#include <deque>
#include <functional>

class QDialog;

/// Stands in for the user at the modal dialogs of a test, for as long as it lives. Messages are
/// noted and answered with OK. Any other dialog that nobody expects fails the test.
class TDialogs {
public:
    TDialogs();
    ~TDialogs(); ///< fails the test when a dialog that was expected hasn't come

    /// What is done in the next dialog that is no message. It is cancelled if it stays open.
    void Expect(std::function<void(QDialog& dialog)> use);
    bool Agrees = true; ///< the answer to questions
    /// What happens once, while the next message or question stands open.
    std::function<void()> Meanwhile;

    QString TakeMessages(); ///< those since the last call, a line each

private:
    void Answer();

    QTimer FWatch;
    std::deque<std::function<void(QDialog&)>> FExpected;
    QStringList FMessages;
};
