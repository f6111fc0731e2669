#pragma once

#include "foundation/formulas/formulas.h"

#include <vector>

/// Reads one formula and calculates it on the way. What divides by zero is NaN, and so is all that
/// is calculated from it.
class TEvaluator {
public:
    TEvaluator(QStringView formula, const QString& subSerie, const TValoareVariabila& valueOf)
        : FText(formula), FSubSerie(subSerie), FValueOf(valueOf) {}

    std::optional<double> Evaluate();

private:
    struct TSyntaxError {};

    double Sum();
    double Product();
    double Factor();
    double Number();
    double NameOrCall();
    double SubSeries();
    std::vector<double> Arguments();
    qsizetype NextComma() const;

    void SkipBlanks();
    bool Take(char c); ///< passes over blanks and the character, if it comes next
    void Expect(char c);
    QStringView TakeWhile(bool (*belongs)(QChar));

    const QStringView FText;
    const QString& FSubSerie;
    const TValoareVariabila& FValueOf;
    qsizetype FPlace = 0;
    int FDepth = 0;
};
