/*
 * Asks for language, name and password, and steers the keyboard between the two text fields. The
 * constructor builds the form and has the dialog filter the keys of both fields. Each showing
 * translates the texts, empties the password and puts the focus where typing should begin, so one
 * dialog can be shown again after a refused login. The caller reads the name and the password once
 * the dialog was accepted.
 */
#include "desktop/controls/program/login_dialog.h"

#include "desktop/controls/base/form_controls.h"
#include "foundation/text/string_list.h"

#include <QComboBox>
#include <QFormLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>

TFormLogin::TFormLogin(const TStringList& languages, const QString& language, QWidget* parent)
    : QDialog(parent, Qt::Dialog | Qt::CustomizeWindowHint | Qt::WindowTitleHint),
      cbxLimba(new QComboBox), edtUserNameLogin(new QLineEdit), edtPasswordLogin(new QLineEdit) {
    setObjectName("FormLogin");
    setWindowTitle("Orvanta");
    cbxLimba->setObjectName("cbxLimba");
    edtUserNameLogin->setObjectName("edtUserNameLogin");
    edtPasswordLogin->setObjectName("edtPasswordLogin");
    cbxLimba->setMaxVisibleItems(50);
    cbxLimba->addItems(languages.Lines());
    // The search ignores case. A language that isn't in the list gives −1, which max() turns into
    // 0, the first entry.
    cbxLimba->setCurrentIndex(std::max(cbxLimba->findText(language, Qt::MatchFixedString), 0));
    edtPasswordLogin->setEchoMode(QLineEdit::Password);
    edtUserNameLogin->setMinimumWidth(240);
    edtUserNameLogin->installEventFilter(this);
    edtPasswordLogin->installEventFilter(this);

    auto* btnOK = new QPushButton("OK");
    auto* btnCancel = new QPushButton("Abandon");
    btnOK->setObjectName("btnOK");
    btnCancel->setObjectName("btnCancel");
    // Enter in the password field isn't held back by the filter, so it reaches this default button
    // and accepts the dialog.
    btnOK->setDefault(true);
    auto* buttons = new QHBoxLayout;
    buttons->addStretch();
    buttons->addWidget(btnOK);
    buttons->addWidget(btnCancel);
    auto* form = new QFormLayout(this);
    form->setContentsMargins(20, 20, 20, 20);
    form->setSpacing(10);
    form->addRow("Limbă", cbxLimba);
    form->addRow("Utilizator", edtUserNameLogin);
    form->addRow("Parolă", edtPasswordLogin);
    form->addRow(buttons);

    connect(btnOK, &QPushButton::clicked, this, &QDialog::accept);
    connect(btnCancel, &QPushButton::clicked, this, &QDialog::reject);
    // activated comes only from a choice by the user, so the setCurrentIndex() above doesn't call
    // back.
    connect(cbxLimba, &QComboBox::activated, this, [this] {
        if (cbxLimbaMainFormChange)
            cbxLimbaMainFormChange(cbxLimba->currentText());
        // Must follow the callback, since the texts are looked up in the language that it has set.
        TraduceControale(*this);
    });
}

void TFormLogin::SetOnlyUser(const QString& userName, bool hasPassword) {
    edtUserNameLogin->setText(userName);
    // The disabled field also tells showEvent to start at the password and eventFilter not to go
    // back up.
    edtUserNameLogin->setEnabled(false);
    edtPasswordLogin->setPlaceholderText(hasPassword ? "" : "încă nu există: apăsați Enter");
}

QString TFormLogin::UserName() const {
    return edtUserNameLogin->text();
}

QString TFormLogin::Password() const {
    return edtPasswordLogin->text();
}

void TFormLogin::showEvent(QShowEvent* event) {
    QDialog::showEvent(event);
    TraduceControale(*this);
    edtPasswordLogin->clear();
    QLineEdit* first = edtUserNameLogin->isEnabled() ? edtUserNameLogin : edtPasswordLogin;
    first->setFocus();
    first->selectAll();
}

/// Enter and the arrows lead from the name to the password and back.
bool TFormLogin::eventFilter(QObject* object, QEvent* event) {
    if (event->type() != QEvent::KeyPress)
        return QDialog::eventFilter(object, event);
    const int key = static_cast<QKeyEvent*>(event)->key();
    const bool isEnter = key == Qt::Key_Return || key == Qt::Key_Enter;
    // Returning true swallows the key. Otherwise Enter would go on to the default button and
    // accept the dialog before a password was typed.
    if (object == edtUserNameLogin && (isEnter || key == Qt::Key_Down)) {
        edtPasswordLogin->setFocus();
        return true;
    }
    if (object == edtPasswordLogin && key == Qt::Key_Up && edtUserNameLogin->isEnabled()) {
        edtUserNameLogin->setFocus();
        return true;
    }
    return false;
}
