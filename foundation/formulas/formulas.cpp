/*
 * Offers several ways to evaluate a formula, which differ in where its names get their values.
 * With a function, TEvaluator asks for each value as it meets the name; with a list, the numbers
 * are first written into the text. A name left without a value gives no result.
 */
#include "foundation/formulas/formulas.h"

#include "foundation/formulas/internal/evaluator.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"

std::optional<double> EvalueazaFormula(const QString& formula, const QString& subSerie) {
    return TEvaluator(formula, subSerie, {}).Evaluate();
}

std::optional<double> EvalueazaFormulaXY(const QString& formula, double x, double y) {
    return EvalueazaFormulaProfil(formula, [&](const QString& name) -> std::optional<double> {
        // TEvaluator hands names over in upper case, so "x" arrives as "X". The numbers are
        // rounded to three decimals.
        if (name != "X" && name != "Y")
            return std::nullopt;
        return RotunjesteLaCifra(name == "X" ? x : y, -3);
    });
}

std::optional<double> EvalueazaFormulaProfil(const QString& formula,
                                             const TValoareVariabila& valueOf) {
    return TEvaluator(formula, {}, valueOf).Evaluate();
}

std::optional<double> EvalueazaFormulaCuVariabile(const QString& formula,
                                                  const QList<std::pair<QString, double>>& values) {
    QString numeric = formula;
    for (const auto& [name, value] : values)
        numeric = InlocuiesteVariabilaInFormula(numeric, name, value);
    return EvalueazaFormula(numeric);
}

QString InlocuiesteVariabilaInFormula(const QString& formula, const QString& name, double value) {
    if (name.isEmpty())
        return formula;
    // A letter, digit or "_" beside the match makes it part of a longer word: in "a+ab*A" the name
    // "a" is replaced at both ends but not in "ab".
    const auto isInWord = [&](qsizetype place) {
        return place >= 0 && place < formula.size() &&
               (formula[place].isLetterOrNumber() || formula[place] == '_');
    };
    const QString number = RealInTextCuPunct(value);
    QString result;
    qsizetype done = 0;
    for (qsizetype place = formula.indexOf(name, 0, Qt::CaseInsensitive); place >= 0;
         place = formula.indexOf(name, place + 1, Qt::CaseInsensitive)) {
        // The text before done is already in the result, so a match that begins there overlaps a
        // replaced name.
        if (place < done || isInWord(place - 1) || isInWord(place + name.size()))
            continue;
        result += formula.mid(done, place - done) + number;
        done = place + name.size();
    }
    return result + formula.mid(done);
}
