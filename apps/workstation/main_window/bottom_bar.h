#pragma once

#include <QWidget>

class QCheckBox;
class QLabel;
class QLineEdit;

/// Who works here and how much was read, the last code, and the field for codes that are typed. It
/// is red while nobody is logged in.
class TBottomBar : public QWidget {
    Q_OBJECT
public:
    TBottomBar();

    void ShowUser(const QString& caption, bool isLoggedIn);

    QLabel* const lblNumeUser;
    QLabel* const lblNrFerAzi;
    QLabel* const lblCodCurent;
    QLineEdit* const edtCititor;
    QCheckBox* const cbxManual;
};
