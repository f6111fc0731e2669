#pragma once

#include <QString>

#include <functional>

class QWidget;
class TOVTrsStringsV2;

/// What stands on a user's badge: the prefix followed by the password.
struct TBadge {
    QString Prefix;
    QString Password;
};

/// Asks for the prefix and twice for a new password. `store` gets them; while it raises an error,
/// the dialog tells it and stays. False when the user gives up.
bool SchimbaParola(QWidget* parent, const TOVTrsStringsV2& texts, const QString& userName,
                   const QString& prefix, const std::function<void(const TBadge& badge)>& store);
