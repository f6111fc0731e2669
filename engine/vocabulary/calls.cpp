/*
 * Takes apart calls written as text, such as "POS(A, BasePr, 12.5, CODE)", and turns the POS ones
 * into a position. Splitting comes first and reports bad syntax; the parameters are then read in
 * order until one is wrong. Problems become child nodes of the caller's tree node and are dropped
 * when there is none, so a result can hold defaults without any message.
 */
#include "engine/vocabulary/calls.h"

#include "foundation/messages/string_tree.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

#include <optional>

namespace {

// "Center" is taken in either case, but A and B only as capitals.
std::optional<TCapatCotaPozitionareProfil> PositionEndOf(const QString& word) {
    if (word.toUpper() == u"CENTER")
        return ccpCentrat;
    if (word == u"A" || word == u"B")
        return word == u"A" ? ccpA : ccpB;
    return std::nullopt;
}

std::optional<TStartCotaPozitionareProfil> PositionOriginOf(const QString& word) {
    // The place in this list becomes the enumeration's value, so the order must match
    // TStartCotaPozitionareProfil.
    const qsizetype origin = QStringList{"0", "PARENTPR", "BASEPR"}.indexOf(word.toUpper());
    return origin < 0 ? std::nullopt : std::optional(TStartCotaPozitionareProfil(origin));
}

/// Answers what is wrong with the first parameter that can't be read.
QString ReadPosition(const TOVTrsStringsV2& rs, const QStringList& parameters,
                     const QString& caller, TPozitionareProfil& position) {
    const QString& onlyThese = rs.rsXParametrulXDinXTrebuieSaAibaDoarValorileX;
    // A missing parameter counts as its default, so "POS()" is centred with distance 0.
    const auto end = PositionEndOf(parameters.value(0, "Center"));
    if (!end)
        return FormatText(onlyThese, {caller, "1", "POS", "A, B, Center"});
    position.CapatCota = *end;

    const auto origin = PositionOriginOf(parameters.value(1, "0"));
    if (!origin)
        return FormatText(onlyThese, {caller, "2", "POS", "0, BasePr"});
    position.StartCota = *origin;

    const QString distance = parameters.value(2, "0");
    if (!EsteNumarReal(distance))
        return FormatText(rs.rsXParametrulXDinXTrebuieSaFieNumarRealCuPunct, {caller, "3", "POS"});
    // The sign is turned: 12.5 is stored as -12.5. Subtracting from 0 keeps a zero from becoming
    // -0.
    position.C_Dif = 0 - TextCuPunctInReal(distance);
    position.CodPtPrelucrari = parameters.value(3).trimmed();
    return {};
}

} // namespace

QString ExtrageNumeFunc(const QString& call) {
    // Without a "(" indexOf gives -1, and left(-1) returns the whole text.
    return call.left(call.indexOf('('));
}

TNumeSiParametri ExtrageNumeSiParamFunc(const TOVTrsStringsV2& rs, const QString& call,
                                        const TApelant& caller) {
    // An empty call is no error and isn't reported.
    if (call.isEmpty())
        return {};
    TNumeSiParametri parts = ExtrageNumeSiParametri(call);
    if (parts.Nume.isEmpty() && caller.Nod)
        caller.Nod->AddChild(FormatText(rs.rsXEroareDeSintaxa, {caller.Nume, call}));
    return parts;
}

// Neighbouring letters and digits make the letter part of a word: X is found in "2*x+1", but not
// in "MAX(1)" or "X1".
bool GasitXYPtAcc(const QString& formula, QChar letter) {
    const auto isOfWord = [&](qsizetype place) {
        return place >= 0 && place < formula.size() && formula[place].isLetterOrNumber();
    };
    for (qsizetype i = 0; i < formula.size(); ++i) {
        if (formula[i].toUpper() == letter.toUpper() && !isOfWord(i - 1) && !isOfWord(i + 1))
            return true;
    }
    return false;
}

TPozitionareProfil ExtrageDateDinFunctiePOS(const TOVTrsStringsV2& rs, const QString& call,
                                            const TApelant& caller) {
    TPozitionareProfil position;
    const TNumeSiParametri parts = ExtrageNumeSiParamFunc(rs, call, caller);
    // Any other name gives the default position without a message from here.
    if (parts.Nume != u"POS" && parts.Nume != u">POS")
        return position;
    // What was read before the error stays: "POS(A, 5)" keeps end A and leaves the rest at the
    // defaults.
    const QString error = ReadPosition(rs, parts.Parametri, caller.Nume, position);
    if (!error.isEmpty() && caller.Nod)
        caller.Nod->AddChild(error);
    return position;
}
