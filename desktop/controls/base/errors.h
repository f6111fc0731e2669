#pragma once

#include <QString>

#include <functional>

class QWidget;

/// Shows an error in the window that the widget stands in.
void ShowError(QWidget* widget, const QString& text);

/// Runs what an event handler has to do. An exception ends here, and the user reads its text, since
/// none may pass through Qt's event loop. False after an error.
bool Attempt(QWidget* widget, const std::function<void()>& action);

/// Asks before something that can't be taken back. True for OK.
bool Confirm(QWidget* widget, const QString& question);
