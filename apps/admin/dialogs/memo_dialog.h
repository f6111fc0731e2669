#pragma once

#include <QString>

#include <optional>

class QWidget;

/// Lets the user edit a text of several lines. Nothing when the user gives up.
std::optional<QString> EditeazaMemo(QWidget* parent, const QString& title, const QString& text);
