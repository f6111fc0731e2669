/*
 * Answers modal dialogs from a timer, which goes on firing inside the event loop that a dialog
 * runs while the test's own code waits for it. Message boxes are noted and answered with a button;
 * other dialogs go to the functions given to Expect, in their order. Expect must therefore be
 * called before the dialog opens.
 */
#include "desktop/controls/testing/dialogs.h"

#include <QAbstractButton>
#include <QApplication>
#include <QMessageBox>
#include <QPointer>

#include <gtest/gtest.h>

TDialogs::TDialogs() {
    // Queued, since a timer doesn't fire while its own signal is being answered.
    FWatch.callOnTimeout(
        &FWatch, [this] { Answer(); }, Qt::QueuedConnection);
    FWatch.start(1);
}

TDialogs::~TDialogs() {
    EXPECT_EQ(FExpected.size(), 0u) << "dialogs were expected that didn't come";
}

void TDialogs::Expect(std::function<void(QDialog&)> use) {
    FExpected.push_back(std::move(use));
}

QString TDialogs::TakeMessages() {
    return std::exchange(FMessages, {}).join('\n');
}

void TDialogs::Answer() {
    constexpr char inUse[] = "inUse";
    // The function that uses the dialog may also delete it, so the pointer is checked again
    // afterwards.
    const QPointer dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
    if (!dialog || dialog->property(inUse).toBool())
        return;
    if (auto* box = qobject_cast<QMessageBox*>(dialog)) {
        FMessages += box->text();
        // Emptied before it runs, so it happens once even if it lets events through.
        if (const auto happen = std::exchange(Meanwhile, {}))
            happen();
        // A box without Cancel is answered with OK even when Agrees is false.
        QAbstractButton* cancel = Agrees ? nullptr : box->button(QMessageBox::Cancel);
        return (cancel ? cancel : box->button(QMessageBox::Ok))->click();
    }
    // Using a dialog may let the timer in again. The mark keeps this dialog from being used twice,
    // while another that opens above it is still answered.
    dialog->setProperty(inUse, true);
    if (FExpected.empty()) {
        ADD_FAILURE() << "nobody expects the dialog " << qPrintable(dialog->windowTitle());
    } else {
        // Taken off the queue before it runs, so a dialog opened meanwhile gets the next function.
        const auto use = std::move(FExpected.front());
        FExpected.pop_front();
        use(*dialog);
    }
    if (dialog)
        dialog->setProperty(inUse, false);
    if (dialog && dialog->isVisible())
        dialog->reject();
}
