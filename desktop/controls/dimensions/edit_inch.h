#pragma once

#include "desktop/controls/dimensions/edit_float.h"

class QToolButton;

/// A length in millimetres, with a button that switches to inches and back, and one that asks for a
/// touch keyboard. Range, decimals and keys are those of its Edit().
class TEditInch : public QWidget {
    Q_OBJECT

public:
    explicit TEditInch(QWidget* parent = nullptr);

    inline static bool SistemImperialImplicit = false; ///< what new ones start in

    TEditFloat& Edit() const { return *FEdit; }

    int ValueMM() const;
    double ValueMM_Double() const { return FEdit->NumericValue(); }
    void SetValueMM(double value);
    bool IntegerValues() const { return FEdit->MaxNumberOfDigits() == 0; } ///< so it starts
    void SetIntegerValues(bool whole) { FEdit->SetMaxNumberOfDigits(whole ? 0 : 10); }
    bool SistemImperial() const { return FEdit->SistemImperial(); }
    void SetSistemImperial(bool imperial);

    bool AutoSizeWidth = false; ///< a value that is written makes it as wide as its text
    void SetButtonVisible(bool visible);
    void SetButtonKeyboardVisible(bool visible);

    QSize sizeHint() const override { return {70, 20}; }

signals:
    void ButtonClick(); ///< the unit has changed
    void TouchKeyboardButton();
    void Entered();
    void Exited();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent*) override { Realiniaza(); }

private:
    int WidthOfButtons() const;
    void Realiniaza();

    TEditFloat* const FEdit;
    QToolButton* const FButton;
    QToolButton* const FButtonKeyboard;
};

/// The width of a frameless edit in which its text, or else the least one, shows whole.
int WidthForText(const QLineEdit& edit, const QString& least = {});
