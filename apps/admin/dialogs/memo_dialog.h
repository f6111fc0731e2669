#pragma once

#include <QString>

#include <functional>

class QWidget;

/// Lets the user edit a text of several lines. `store` gets it with CR LF between the lines; while
/// that raises an error, the dialog tells it and stays.
void EditeazaMemo(QWidget* parent, const QString& title, const QString& explanation,
                  const QString& text, const std::function<void(const QString& text)>& store);
