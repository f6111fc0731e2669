#pragma once

#include "apps/workstation/windows/base/work_window.h"

class QLineEdit;
class QPlainTextEdit;

/// What is good to know about the element.
class TFormText : public TWorkWindow {
    Q_OBJECT
public:
    TFormText(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void Clear() override;

private:
    QPlainTextEdit* Memo1;
};

/// The message for the next workstations, to be changed for many windows at once.
class TFormModifText20 : public TWorkWindow {
    Q_OBJECT
public:
    TFormModifText20(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void Clear() override;

private:
    QPlainTextEdit* Memo1;
};

/// A code that is to be tied to the window that was read. The colour tells how far that is.
class TFormWndCode : public TWorkWindow {
    Q_OBJECT
public:
    TFormWndCode(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void Clear() override;

private:
    QLineEdit* edtWndCode;
};
