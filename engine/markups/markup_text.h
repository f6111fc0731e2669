#pragma once

#include "engine/records/prices.h"

#include <QHash>

#include <functional>

class TDataSet;
class TOVTrsStringsV2;
class TStringList;

/// Computes the text by which users form a price. Its statements end at a line's end or a ";":
///
///     Rabat "Discount for dealers" = 15%     a variable, with or without a name to show
///     Total = (Profile + Geam) * (1 - Rabat) earlier variables, and the functions of formulas
///     -                                      a separating line; so is |
///     // a comment
///
/// Each variable is rounded before later ones use it.
class TCalculareAdausuriText {
public:
    explicit TCalculareAdausuriText(const TOVTrsStringsV2& texts) : FRS(texts) {}

    /// Answers an entry for each statement, rounded to `precizie` decimals. After an error the
    /// entries stay as they were, unless errors are ignored: then what can't be computed is 0.
    /// The `given` entries, each with a name and a value, stand before those of the text.
    void EvalueazaExpAdausuri(const QString& textAdausuri, int precizie, bool ignoraEroriEvaluare,
                              const QString& subSerie, TArrayOfTVariabila& varAdausuri,
                              const TArrayOfTVariabila& given = {});

    /// Checks a text for an editor. Each category ("Cod", "Denumire") counts as a variable, and so
    /// do those that `varSuplimentare` declares. The editor learns where in its text the error is.
    void VerificaAdausuri(const QString& textAdausuri, int precizie, TDataSet& cdsCatAdausuri,
                          const QString& varSuplimentare,
                          const std::function<void(int place, int length)>& onError);

    /// The first error of the last text; empty when there was none.
    const QString& Err() const { return FErr; }

    /// Gives the variables `PRICEVAR_Name` in a script's head the values that the text has for
    /// them. Raises Exception for a value that is no formula of numbers, since it would run as
    /// code.
    static void PreiaPriceVarScript(TStringList& scriptText, const QString& textAdausuri);

private:
    struct TVarRel;
    std::vector<TVarRel> Parse(const QString& text);
    bool TakeGiven(TVariabila& entry, const QHash<QString, double>& values);
    bool ParseVariable(QStringView text, TVarRel& statement);
    bool PutInValues(TVarRel& statement, const QHash<QString, double>& values);
    bool Fail(const QString& message, qsizetype place, qsizetype length);

    const TOVTrsStringsV2& FRS;
    QString FErr;
    int FErrPos = 0; ///< from 1
    int FErrLen = 0;
};
