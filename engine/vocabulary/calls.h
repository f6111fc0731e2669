#pragma once

#include "engine/records/enumerations.h"
#include "engine/vocabulary/caller.h"
#include "foundation/text/texts.h"

class TOVTrsStringsV2;

// Calls and formulas, as the catalogue's link lists write them.

/// What stands before the first "("; without one, the whole text.
QString ExtrageNumeFunc(const QString& call);

/// A malformed call has no name, and is reported to the caller.
TNumeSiParametri ExtrageNumeSiParamFunc(const TOVTrsStringsV2& rs, const QString& call,
                                        const TApelant& caller = {});

/// Whether the letter stands by itself in the formula, in either case.
bool GasitXYPtAcc(const QString& formula, QChar letter);

/// Where a profile lies along the one that carries it.
struct TPozitionareProfil {
    TCapatCotaPozitionareProfil CapatCota = ccpCentrat;
    TStartCotaPozitionareProfil StartCota = scpAx;
    double C_Dif = 0;
    QString CodPtPrelucrari = {};

    bool operator==(const TPozitionareProfil&) const = default;
};

/// Reads "POS(A, BasePr, 12.5, CODE)" up to the first wrong parameter, which is reported.
TPozitionareProfil ExtrageDateDinFunctiePOS(const TOVTrsStringsV2& rs, const QString& call,
                                            const TApelant& caller = {});
