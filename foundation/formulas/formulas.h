#pragma once

#include <QList>
#include <QString>

#include <functional>
#include <optional>
#include <utility>

// Arithmetic formulas that users write into the catalogue, prices and dimensions: numbers with a
// point, + - * /, parentheses, and these functions in any letter case:
//
//   IF(condition, value, otherwise)        a condition holds when it isn't 0
//   ZERO(x)  NOTZERO(x)                    1 or 0
//   EQUAL(a, b)  INEQUAL(a, b)  LESS(a, b)  GREATER(a, b)  LESSOREQUAL(a, b)  GREATEROREQUAL(a, b)
//   INT(x)  FRAC(x)  ABS(x)
//   ROUND(x, decimals)  ROUNDUP(x, decimals)  ROUNDDOWN(x, decimals)       decimals may be left out
//   SUBSERIES(name1, value1, name2, value2, ..., otherwise)
//
// The result is rounded to ten decimals. A formula that can't be read, or that divides by zero, has
// no value; the branch that IF doesn't take may divide by zero.

/// subSerie is the name that SUBSERIES looks for.
std::optional<double> EvalueazaFormula(const QString& formula, const QString& subSerie = {});

/// With the letters X and Y, in either case, standing for numbers.
std::optional<double> EvalueazaFormulaXY(const QString& formula, double x, double y);

/// With variables, each a letter followed by letters and digits, asked for by their upper-case
/// names. A variable without a value leaves the formula without one.
using TValoareVariabila = std::function<std::optional<double>(const QString& name)>;
std::optional<double> EvalueazaFormulaProfil(const QString& formula,
                                             const TValoareVariabila& valueOf);

/// With the named variables put in, one after the other.
std::optional<double> EvalueazaFormulaCuVariabile(const QString& formula,
                                                  const QList<std::pair<QString, double>>& values);

/// The formula with a number in place of a name, wherever that stands as a whole word in any case.
QString InlocuiesteVariabilaInFormula(const QString& formula, const QString& name, double value);
