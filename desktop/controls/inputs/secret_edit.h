#pragma once

#include <QLineEdit>

/// Takes a new password in place of a stored one, which it never gets to see, not even its length.
class TSecretEdit : public QLineEdit {
    Q_OBJECT
public:
    explicit TSecretEdit(QWidget* parent = nullptr);

    /// Forgets what was typed, and says whether there is a password that stays.
    void ShowStored(bool isSet);
    /// Nothing until something is typed; an empty text when that was deleted again.
    std::optional<QString> Typed() const;
};
