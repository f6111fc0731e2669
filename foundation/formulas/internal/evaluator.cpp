/*
 * Evaluates a formula while reading it from left to right, with FPlace as the shared position. Sum
 * calls Product and Product calls Factor, so * and / bind tighter than + and -; Factor comes back
 * to Sum for parentheses and, through NameOrCall, for arguments. Unreadable text throws
 * TSyntaxError, while a division by zero gives NaN and lets the reading go on; Evaluate turns both
 * into no value. It doesn't rewind FPlace, so each evaluation needs a new TEvaluator.
 */
#include "foundation/formulas/internal/evaluator.h"

#include "foundation/formulas/internal/functions.h"
#include "foundation/numbers/rounding.h"

#include <cmath>
#include <limits>

namespace {

// Bounds the recursion, so that a long run of "(" ends as a syntax error and not as a stack
// overflow. Counting in Sum is enough, since each nested part passes through it.
constexpr int deepestNesting = 300;
constexpr double noValue = std::numeric_limits<double>::quiet_NaN();

bool IsDigit(QChar c) {
    return c >= '0' && c <= '9';
}

bool IsInName(QChar c) {
    return c.isLetterOrNumber() || c == '_';
}

} // namespace

std::optional<double> TEvaluator::Evaluate() {
    try {
        const double value = Sum();
        SkipBlanks();
        // Text left over, as in "2 3" or "1)", is an error; isfinite refuses NaN and overflow.
        if (FPlace < FText.size() || !std::isfinite(value))
            return std::nullopt;
        return RotunjesteLaCifra(value, -10);
    } catch (const TSyntaxError&) {
        return std::nullopt;
    }
}

double TEvaluator::Sum() {
    if (++FDepth > deepestNesting)
        throw TSyntaxError();
    double value = Product();
    while (true) {
        if (Take('+'))
            value += Product();
        else if (Take('-'))
            value -= Product();
        else
            break;
    }
    --FDepth;
    return value;
}

double TEvaluator::Product() {
    double value = Factor();
    while (true) {
        if (Take('*')) {
            value *= Factor();
        } else if (Take('/')) {
            // NaN outlasts later arithmetic, so 8/0*2 has no value either. Throwing here would
            // also fail a formula whose IF doesn't take this branch.
            const double divisor = Factor();
            value = divisor == 0 ? noValue : value / divisor;
        } else {
            return value;
        }
    }
}

double TEvaluator::Factor() {
    bool isNegative = false;
    // Signs are counted in a loop, so "--3" is 3 and a long run of them doesn't deepen the
    // recursion.
    while (true) {
        if (Take('-'))
            isNegative = !isNegative;
        else if (!Take('+'))
            break;
    }
    double value = 0;
    if (Take('(')) {
        value = Sum();
        Expect(')');
    } else if (FPlace < FText.size() && FText[FPlace].isLetter()) {
        value = NameOrCall();
    } else {
        value = Number();
    }
    return isNegative ? -value : value;
}

double TEvaluator::Number() {
    const qsizetype start = FPlace;
    TakeWhile([](QChar c) { return IsDigit(c) || c == '.'; });
    if (FPlace > start && FPlace < FText.size() && FText[FPlace].toUpper() == 'E') {
        ++FPlace;
        if (FPlace < FText.size() && (FText[FPlace] == '-' || FText[FPlace] == '+'))
            ++FPlace;
        TakeWhile(IsDigit);
    }
    bool ok = false;
    const double value = FText.mid(start, FPlace - start).toDouble(&ok);
    if (!ok)
        throw TSyntaxError();
    return value;
}

double TEvaluator::NameOrCall() {
    const QString name = TakeWhile(IsInName).toString().toUpper();
    if (!Take('(')) {
        const std::optional<double> value = FValueOf ? FValueOf(name) : std::nullopt;
        if (!value)
            throw TSyntaxError();
        return *value;
    }
    // Has to come before Arguments, which would read the names in SUBSERIES as formulas.
    if (name == "SUBSERIES")
        return SubSeries();
    const std::optional<double> value = CallFunction(name, Arguments());
    if (!value)
        throw TSyntaxError();
    return *value;
}

std::vector<double> TEvaluator::Arguments() {
    std::vector<double> values;
    do {
        values.push_back(Sum());
    } while (Take(','));
    Expect(')');
    return values;
}

// Pairs of a name, which is any text, and a value; what follows the last pair stands for the rest.
double TEvaluator::SubSeries() {
    double found = noValue;
    bool isFound = false;
    // SUBSERIES(A, 1, B, 2, 9) gives 2 for B and 9 for C. Values after a match are still
    // evaluated, to get past them, but the first match wins.
    for (qsizetype comma = NextComma(); comma >= 0; comma = NextComma()) {
        const bool isWanted = FText.mid(FPlace, comma - FPlace).trimmed() == FSubSerie;
        FPlace = comma + 1;
        const double value = Sum();
        if (isWanted && !isFound)
            found = value;
        isFound = isFound || isWanted;
        // The list may end with a pair; without a match the result is then NaN, and so no value.
        if (Take(')'))
            return found;
        Expect(',');
    }
    const double otherwise = Sum();
    Expect(')');
    return isFound ? found : otherwise;
}

// The comma that ends the current argument; -1 for the last one.
qsizetype TEvaluator::NextComma() const {
    int depth = 0;
    for (qsizetype i = FPlace; i < FText.size(); ++i) {
        const QChar c = FText[i];
        if (c == ',' && depth == 0)
            return i;
        // The ")" at depth 0 closes SUBSERIES itself. The comma in a nested ROUND(x, 2) lies at
        // depth 1 and is passed over.
        if (c == ')' && depth-- == 0)
            return -1;
        if (c == '(')
            ++depth;
    }
    throw TSyntaxError();
}

void TEvaluator::SkipBlanks() {
    while (FPlace < FText.size() && FText[FPlace].isSpace())
        ++FPlace;
}

bool TEvaluator::Take(char c) {
    // Blanks are skipped even when the character isn't there, so after Factor has looked for signs
    // and "(", a number or name starts right at FPlace.
    SkipBlanks();
    if (FPlace == FText.size() || FText[FPlace] != c)
        return false;
    ++FPlace;
    return true;
}

void TEvaluator::Expect(char c) {
    if (!Take(c))
        throw TSyntaxError();
}

QStringView TEvaluator::TakeWhile(bool (*belongs)(QChar)) {
    const qsizetype start = FPlace;
    while (FPlace < FText.size() && belongs(FText[FPlace]))
        ++FPlace;
    return FText.mid(start, FPlace - start);
}
