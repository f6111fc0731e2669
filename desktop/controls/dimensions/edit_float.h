#pragma once

#include <QLineEdit>

#include <optional>

/// A line of text that a click selects whole.
class TEditSel : public QLineEdit {
    Q_OBJECT

public:
    using QLineEdit::QLineEdit;

    bool AutoSelectAllOnClick = true;

signals:
    void Clicked();

protected:
    void mouseReleaseEvent(QMouseEvent* event) override;
};

/// A length or an angle. Millimetres and degrees may be typed as a formula ("1200+35"), inches as
/// "12 3/8". A key is refused when no valid entry can come of it. Writing a value signals nothing.
class TEditFloat : public TEditSel {
    Q_OBJECT

public:
    explicit TEditFloat(QWidget* parent = nullptr);

    // Millimetres whatever is shown, or else degrees. 0 for a text that is no number.
    double NumericValue() const { return Typed().value_or(0); }
    double DegreeValue() const;
    void SetNumericValue(double value) { Show(value, false); }
    void SetDegreeValue(double value) { Show(value, true); }

    // Both show the value anew, as a length.
    int MaxNumberOfDigits() const { return FMaxNumberOfDigits; } ///< decimals
    void SetMaxNumberOfDigits(int digits);
    bool SistemImperial() const { return FSistemImperial; }
    void SetSistemImperial(bool imperial);
    QString MeasureUnit() const { return FSistemImperial ? "inch" : "mm"; }

    // Both belong to the range. There is none while both are 0, and no upper end below the lower.
    double MinValue = 0;
    double MaxValue = 0;

    bool HasValidEntry() const; ///< a number within the range

signals:
    /// Before the key has its effect; for Enter only with a valid entry.
    void KeyDown(int key);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    bool ShowsInches() const { return FSistemImperial && !FDegreeValue; }
    bool HasRange() const { return MinValue != 0 || MaxValue != 0; }
    bool IsAboveRange(double value) const;
    QString TextNormalizat(QString entry) const;
    std::optional<double> ValueOf(const QString& entry) const;
    std::optional<double> Typed() const { return ValueOf(text()); }
    bool IsValidChar(QChar key) const;
    bool MayBecomeValid(const QString& entry) const;
    void KeyPress(QChar key);
    void Show(double value, bool asDegrees);

    int FMaxNumberOfDigits = 10;
    bool FSistemImperial = false;
    bool FDegreeValue = false;
};
