#pragma once

#include <QDialog>

#include <functional>

class QComboBox;
class QLineEdit;
class TStringList;

/// Asks who wants to work with the program. The language can be chosen there, too.
class TFormLogin : public QDialog {
    Q_OBJECT
public:
    /// The languages and the current one by the names that users read.
    TFormLogin(const TStringList& languages, const QString& language, QWidget* parent = nullptr);

    /// Changes the program's language; the dialog translates itself after it.
    std::function<void(const QString& language)> cbxLimbaMainFormChange;

    /// Nobody else can log in. A user without a password is told so in its field.
    void SetOnlyUser(const QString& userName, bool hasPassword);
    QString UserName() const;
    QString Password() const;

protected:
    void showEvent(QShowEvent* event) override; ///< forgets the password that was typed before
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    QComboBox* cbxLimba;
    QLineEdit* edtUserNameLogin;
    QLineEdit* edtPasswordLogin;
};
