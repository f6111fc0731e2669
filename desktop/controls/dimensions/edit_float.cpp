/*
 * Holds a length or angle as the text of a line edit. The text is the sole store of the value:
 * reading parses it in the unit that is shown, and writing rounds, formats and replaces it. Typed
 * characters are tried on a copy of the text first and inserted if that copy is valid or can still
 * become so.
 */
#include "desktop/controls/dimensions/edit_float.h"

#include "foundation/formulas/formulas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"

#include <QKeyEvent>
#include <QRegularExpression>

namespace {

constexpr QChar degreeSign = u'°';

QChar DecimalSign() {
    return QLocale().decimalPoint().front();
}

bool IsDecimalSign(QChar key) {
    return key == u'.' || key == u',' || key == DecimalSign();
}

std::optional<double> InchesInMillimetres(const QString& entry) {
    // Accepts "12", "3/8" and "12 3/8". The denominator needs a digit other than 0, so "3/0" is no
    // value.
    static const QRegularExpression inches(R"(^(\d+|(\d+ )?\d+/0*[1-9]\d*)$)");
    if (!inches.match(entry.trimmed()).hasMatch())
        return std::nullopt;
    return InchTextInMm(entry.trimmed());
}

// Looks at each number of a formula: "1.25+3.5" gives 2. It expects points, so the text must be
// normalized.
int MostDecimals(const QString& formula) {
    static const QRegularExpression decimals(R"(\.(\d*))");
    qsizetype most = 0;
    for (const QRegularExpressionMatch& number : decimals.globalMatch(formula))
        most = std::max(most, number.capturedLength(1));
    return int(most);
}

} // namespace

void TEditSel::mouseReleaseEvent(QMouseEvent* event) {
    QLineEdit::mouseReleaseEvent(event);
    if (event->button() != Qt::LeftButton)
        return;
    // Selecting comes after the base class has dealt with the release, and it also replaces a
    // selection made by dragging.
    if (AutoSelectAllOnClick)
        selectAll();
    emit Clicked();
}

TEditFloat::TEditFloat(QWidget* parent) : TEditSel(parent) {
    SetNumericValue(0);
}

// The value

QString TEditFloat::TextNormalizat(QString entry) const {
    return entry.replace(u',', u'.').replace(DecimalSign(), u'.').remove(degreeSign);
}

std::optional<double> TEditFloat::ValueOf(const QString& entry) const {
    if (entry.trimmed().isEmpty())
        return std::nullopt;
    return ShowsInches() ? InchesInMillimetres(entry) : EvalueazaFormula(TextNormalizat(entry));
}

double TEditFloat::DegreeValue() const {
    return EvalueazaFormula(TextNormalizat(text())).value_or(0);
}

void TEditFloat::Show(double value, bool asDegrees) {
    // Rounds in millimetres, even when inches are shown afterwards. With 0 decimals 12.7 becomes
    // 13 first.
    const double rounded = RotunjesteLaCifraBancar(value, -FMaxNumberOfDigits);
    // Must be set before ShowsInches() is asked, which depends on it.
    FDegreeValue = asDegrees;
    QString shown =
        ShowsInches() ? MmInInchText(rounded) : RealInTextCuSeparator(rounded, DecimalSign());
    if (asDegrees)
        shown += degreeSign;
    const QSignalBlocker quiet(this);
    setText(shown);
}

void TEditFloat::SetMaxNumberOfDigits(int digits) {
    FMaxNumberOfDigits = digits;
    // The value is read back from the text, so decimals that were rounded away don't return with a
    // higher limit.
    SetNumericValue(NumericValue());
}

void TEditFloat::SetSistemImperial(bool imperial) {
    if (imperial == FSistemImperial)
        return;
    // Read before the unit changes: "1" inch is 25.4 mm, but the same text would afterwards be
    // read as 1 mm.
    const double value = NumericValue();
    FSistemImperial = imperial;
    SetNumericValue(value);
}

bool TEditFloat::IsAboveRange(double value) const {
    // With a minimum of 100 and a maximum of 0 there is just a lower end.
    return HasRange() && MaxValue >= MinValue && value > MaxValue;
}

bool TEditFloat::HasValidEntry() const {
    const std::optional<double> value = Typed();
    return value && !IsAboveRange(*value) && !(HasRange() && *value < MinValue);
}

// Keys

bool TEditFloat::IsValidChar(QChar key) const {
    if (key >= u'0' && key <= u'9')
        return true;
    if (ShowsInches())
        return key == u'/' || key == u' ';
    return IsDecimalSign(key) ? FMaxNumberOfDigits > 0 : QStringView(u"*+-/").contains(key);
}

bool TEditFloat::MayBecomeValid(const QString& entry) const {
    // Allows unfinished entries such as "12 " and "12 3/".
    static const QRegularExpression begunInches(R"(^\d+( \d*)?(/\d*)?$)");
    if (ShowsInches() ? !begunInches.match(entry).hasMatch()
                      : MostDecimals(TextNormalizat(entry)) > std::max(FMaxNumberOfDigits, 0))
        return false;
    // A value below the minimum passes, since more digits can raise it: "1" may become "150".
    // HasValidEntry() checks the lower end.
    if (const std::optional<double> value = ValueOf(entry))
        return !IsAboveRange(*value);
    // An unfinished formula is tried with one more digit: "1200+" passes because "1200+1" has a
    // value.
    return ShowsInches() || ValueOf(entry + '1');
}

void TEditFloat::KeyPress(QChar key) {
    // In inches the decimal key types the space between whole number and fraction.
    if (IsDecimalSign(key))
        key = ShowsInches() ? QChar(u' ') : DecimalSign();
    const int start = hasSelectedText() ? selectionStart() : cursorPosition();
    // The text as it would be after the key, with the selection replaced.
    const QString entry = text().replace(start, selectionLength(), key);
    if (!isReadOnly() && IsValidChar(key) && MayBecomeValid(entry))
        insert(key);
}

void TEditFloat::keyPressEvent(QKeyEvent* event) {
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // The event stays accepted, so Enter with an invalid entry doesn't reach a dialog's default
    // button either.
    if (isEnter && !HasValidEntry())
        return;
    emit KeyDown(isEnter ? Qt::Key_Return : event->key());

    const QString typed = event->text();
    const bool isShortcut = event->modifiers() == Qt::ControlModifier;
    // Backspace, arrows and Ctrl shortcuts go to the line edit; printable characters go through
    // the checks of KeyPress().
    if (typed.isEmpty() || !typed.front().isPrint() || isShortcut)
        TEditSel::keyPressEvent(event);
    else
        KeyPress(typed.front());
}
