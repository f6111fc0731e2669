#pragma once

#include <QString>

#include <vector>

/// A line of a price's formation.
struct TVariabila {
    bool EsteVariabila = false; ///< else a plain line of text
    QString Den;
    QString DenLung;
    QString Exp;
    QString ExpCifre; ///< the expression with numbers in place of its names
    double Val = 0;
    bool Modificata = false;

    bool operator==(const TVariabila&) const = default;
};
using TArrayOfTVariabila = std::vector<TVariabila>;

/// The last variable of this name, in any letter case; none without one.
const TVariabila* FindVariable(const TArrayOfTVariabila& variables, const QString& name);
/// Its value; 0 without one.
double ValoareVariabila(const TArrayOfTVariabila& variables, const QString& name);

/// The widths (X) and heights (Y) for which a table of prices is made: step, first and last.
struct TSetariTabelPret {
    quint16 XPas = 0;
    quint16 XStart = 0;
    quint16 XStop = 0;
    quint16 YPas = 0;
    quint16 YStart = 0;
    quint16 YStop = 0;

    bool operator==(const TSetariTabelPret&) const = default;
};
