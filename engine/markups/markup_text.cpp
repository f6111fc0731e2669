/*
 * Turns the text of price statements into entries with rounded values. EvalueazaExpAdausuri has
 * Parse cut the whole text into statements, then takes them in order: PutInValues writes the
 * values of earlier variables into a formula, EvalueazaFormula computes it, and the rounded result
 * goes into a table of names for the statements after it. Errors go through Fail, which keeps the
 * first one with its place. VerificaAdausuri runs the same path with declarations put in front of
 * the user's text. PreiaPriceVarScript works apart from this, by searching the plain text.
 */
#include "engine/markups/markup_text.h"

#include "foundation/formulas/formulas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/text/string_list.h"
#include "foundation/text/texts.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/dataset.h"

namespace {

bool BeginsName(QChar c) {
    return c.isLetter() || c == '_';
}

bool ContinuesName(QChar c) {
    return BeginsName(c) || c.isDigit();
}

bool EndsStatement(QChar c) {
    return c == '\r' || c == '\n' || c == ';';
}

bool IsBlank(QChar c) {
    return c == ' ';
}

/// The first place from `from` on whose character isn't of the kind.
qsizetype SkipWhile(QStringView text, qsizetype from, auto isOfKind) {
    while (from < text.size() && isOfKind(text[from]))
        ++from;
    return from;
}

qsizetype EndOfStatement(QStringView text, qsizetype from) {
    return SkipWhile(text, from, std::not_fn(EndsStatement));
}

// Tells the "e" of a number such as 1e3 from the start of a name: a digit has to stand directly on
// both sides. Without this PutInValues would look for a variable "e3".
bool IsExponent(QStringView text, qsizetype at) {
    return text[at].toUpper() == 'E' && at > 0 && text[at - 1].isDigit() && at + 1 < text.size() &&
           text[at + 1].isDigit();
}

/// What stands behind the first "=" after the name's first mention; empty when there is none.
QString ValueOfPriceVariable(const QString& name, const QString& markups) {
    const qsizetype mention = markups.indexOf(name, 0, Qt::CaseInsensitive);
    // An empty name would be found at place 0 and get the value of the first statement, so it is
    // ruled out here.
    const qsizetype equals = name.isEmpty() || mention < 0 ? -1 : markups.indexOf('=', mention);
    if (equals < 0)
        return {};
    // The cut at the statement's end comes first, while places still count in the whole text. From
    // "A = 1; RABAT = 15%" and the name "Rabat" this makes " 15/100".
    return markups.left(EndOfStatement(markups, equals)).mid(equals + 1).replace("%", "/100");
}

} // namespace

/// A statement. Places count from 0 in the whole text.
struct TCalculareAdausuriText::TVarRel {
    TVariabila Entry;
    // Complet and Exp are views into the text given to Parse, so that text has to outlive the
    // statement.
    QStringView Complet;
    qsizetype CompletPos = 0;
    QStringView Exp;
    qsizetype ExpPos = 0;
};

// Keeps only the first error, since later ones often follow from it. The place comes in from 0 and
// is stored from 1, so -1 is stored as 0 and means an error without a place. The answer is false
// in either case, which lets callers fail and return in one statement.
bool TCalculareAdausuriText::Fail(const QString& message, qsizetype place, qsizetype length) {
    if (FErr.isEmpty()) {
        FErr = message;
        FErrPos = int(place + 1);
        FErrLen = int(length);
    }
    return false;
}

// Checks an entry that comes with its value instead of a formula. Its texts are written from the
// value before the caller rounds it.
bool TCalculareAdausuriText::TakeGiven(TVariabila& entry, const QHash<QString, double>& values) {
    if (entry.Den.isEmpty() || !BeginsName(entry.Den[0]))
        return Fail(FRS.rsVariabilaTrebuieSaInceapaCuOLitera, -1, 0);
    if (values.contains(entry.Den))
        return Fail(FRS.rsVariabilaAMaiFostDeclarata + " (" + entry.Den + ")", -1, 0);
    entry.Exp = entry.ExpCifre = RealInTextCuPunct(entry.Val);
    return true;
}

// Splits a statement into name, name to show and formula. The text must not be empty; Parse sees
// to that by starting each statement at a character that is no gap.
bool TCalculareAdausuriText::ParseVariable(QStringView text, TVarRel& statement) {
    const qsizetype start = statement.CompletPos;
    if (!BeginsName(text[0]))
        return Fail(FRS.rsVariabilaTrebuieSaInceapaCuOLitera, start, 1);
    const qsizetype equals = text.indexOf('=');
    if (equals < 0)
        return Fail(FRS.rsLipsesteEgal, start + text.size(), 1);

    // Only what precedes the first "=" is searched, so a name to show can't hold a "=" itself: its
    // closing quote would then lie outside the head and count as missing.
    const QStringView head = text.first(equals);
    TVariabila& entry = statement.Entry;
    qsizetype at = SkipWhile(head, 0, ContinuesName);
    entry.Den = entry.DenLung = head.first(at).toString();
    at = SkipWhile(head, at, IsBlank);
    if (at < head.size() && head[at] == '"') {
        const qsizetype closing = head.indexOf('"', at + 1);
        if (closing < 0)
            return Fail(FRS.rsLipsescGhilimeleDenumire, start + at, head.size() - at);
        entry.DenLung = head.first(closing).sliced(at + 1).toString();
        at = SkipWhile(head, closing + 1, IsBlank);
    }
    // Anything left between the names and the "=" is an error. In "A B = 3" the name ends at 1,
    // the blank is skipped, and the "B" at 2 is reported.
    if (at < head.size())
        return Fail(FRS.rsError, start + at, 1);

    // Exp keeps its blanks, because PutInValues adds its own offset to ExpPos to place an error.
    // Only the copy in the entry is trimmed.
    statement.Exp = text.sliced(equals + 1);
    statement.ExpPos = start + equals + 1;
    entry.Exp = statement.Exp.trimmed().toString();
    entry.EsteVariabila = true;
    return true;
}

// Cuts the text into statements and stops after the first that can't be read. Runs of blanks, line
// ends and ";" count as one gap, so they make no empty statements. A ";" ends a comment as well.
std::vector<TCalculareAdausuriText::TVarRel> TCalculareAdausuriText::Parse(const QString& text) {
    std::vector<TVarRel> statements;
    const auto isGap = [](QChar c) { return IsBlank(c) || EndsStatement(c); };
    for (qsizetype at = SkipWhile(text, 0, isGap); at < text.size() && FErr.isEmpty();) {
        const qsizetype end = EndOfStatement(text, at);
        TVarRel statement;
        statement.Complet = QStringView(text).first(end).sliced(at);
        statement.CompletPos = at;
        // Has to move on before the test for a comment, whose "continue" would otherwise meet the
        // same statement again.
        at = SkipWhile(text, end, isGap);
        if (statement.Complet.startsWith(u"//"))
            continue;
        if (statement.Complet[0] == '-' || statement.Complet[0] == '|')
            statement.Entry.Den = statement.Complet[0];
        else
            ParseVariable(statement.Complet, statement);
        statements.push_back(statement);
    }
    return statements;
}

// Builds the formula in numbers by copying it character by character and replacing the names. With
// A = 2, "A * 3%" becomes "2 * 3/100". Names of functions stay, and so do the names of series
// inside SubSeries, up to the next ")" or the next other function.
bool TCalculareAdausuriText::PutInValues(TVarRel& statement, const QHash<QString, double>& values) {
    const QStringView text = statement.Exp;
    QString& formula = statement.Entry.ExpCifre;
    bool namesSubSeries = false;
    for (qsizetype at = 0; at < text.size();) {
        if (!BeginsName(text[at]) || IsExponent(text, at)) {
            const QChar c = text[at++];
            formula += c == '%' ? QStringLiteral("/100") : QString(c);
            namesSubSeries &= c != ')';
            continue;
        }
        const qsizetype end = SkipWhile(text, at, ContinuesName);
        const QString name = text.first(end).sliced(at).toString();
        // The "(" has to follow directly; with a blank between, the name is looked up as a
        // variable.
        const bool isFunction = text.sliced(end).startsWith('(');
        if (isFunction)
            namesSubSeries = name.compare("SubSeries", Qt::CaseInsensitive) == 0;
        if (isFunction || namesSubSeries) {
            formula += name;
        } else if (const auto value = values.constFind(name); value != values.cend()) {
            const QString number = RealInTextCuPunct(*value);
            // Brackets keep the sign of a negative value apart from the operator before it: with X
            // = -5, "1 - X" becomes "1 - (-5)".
            formula += *value < 0 ? QString("(" + number + ")") : number;
        } else {
            return Fail(FormatText(FRS.rsErrorVariabilaXInexistenta, {name}) + "\r\n(" +
                            statement.Complet.toString() + ")",
                        statement.ExpPos + at, name.size());
        }
        at = end;
    }
    formula = formula.trimmed();
    return true;
}

void TCalculareAdausuriText::EvalueazaExpAdausuri(const QString& textAdausuri, int precizie,
                                                  bool ignoraEroriEvaluare, const QString& subSerie,
                                                  TArrayOfTVariabila& varAdausuri,
                                                  const TArrayOfTVariabila& given) {
    FErr.clear();
    FErrPos = FErrLen = 0;
    if (given.empty() && QStringView(textAdausuri).trimmed().isEmpty())
        Fail(FRS.rsAdausInexistent, -1, 0);
    std::vector<TVarRel> statements = Parse(textAdausuri);
    // Errors of form end the run even when errors of evaluation are ignored.
    if (!FErr.isEmpty())
        return;

    // Names differ by case here: "a" and "A" are two variables.
    QHash<QString, double> values;
    // Computes one variable and makes it known to later ones. When errors are ignored, a formula
    // that can't be evaluated enters as 0 and can be used further, but one with an unknown name
    // never gets into the table, so formulas that use it fail too.
    const auto compute = [&](TVarRel& statement) {
        TVariabila& entry = statement.Entry;
        if (values.contains(entry.Den)) {
            return Fail(FRS.rsVariabilaAMaiFostDeclarata + " (" + entry.Den + ")",
                        statement.CompletPos, entry.Den.size());
        }
        if (!PutInValues(statement, values))
            return false;
        const std::optional<double> value = EvalueazaFormula(entry.ExpCifre, subSerie);
        if (!value && !ignoraEroriEvaluare) {
            return Fail(FormatText(FRS.rsExpresieEronataX, {entry.ExpCifre}), statement.ExpPos,
                        statement.Exp.size());
        }
        // Rounding comes before storing, so later formulas use the number the user sees: at 2
        // decimals A = 1/3 is 0.33, and A * 300 gives 99. The digit is negative for places behind
        // the point.
        entry.Val = RotunjesteLaCifra(value.value_or(0), -precizie);
        values.insert(entry.Den, entry.Val);
        return true;
    };
    TArrayOfTVariabila entries = given;
    for (TVariabila& entry : entries) {
        if (!entry.EsteVariabila)
            continue;
        if (!TakeGiven(entry, values))
            return;
        entry.Val = RotunjesteLaCifra(entry.Val, -precizie);
        values.insert(entry.Den, entry.Val);
    }
    for (TVarRel& statement : statements) {
        if (statement.Entry.EsteVariabila && !compute(statement) && !ignoraEroriEvaluare)
            return;
        entries.push_back(statement.Entry);
    }
    // Only a run that gets this far touches the caller's entries.
    varAdausuri = std::move(entries);
}

// Puts a declaration for each category, with the value 1, before the user's text and evaluates
// both as one. An empty text is no error here, since the "|" before it already counts as a
// statement.
void TCalculareAdausuriText::VerificaAdausuri(const QString& textAdausuri, int precizie,
                                              TDataSet& cdsCatAdausuri,
                                              const QString& varSuplimentare,
                                              const std::function<void(int, int)>& onError) {
    QString known;
    cdsCatAdausuri.Open();
    for (cdsCatAdausuri.First(); !cdsCatAdausuri.Eof(); cdsCatAdausuri.Next()) {
        // The name to show plays no part in a check, and might hold a ";" or "=".
        const QString name = cdsCatAdausuri.FieldByName("Denumire").AsString();
        known += cdsCatAdausuri.FieldByName("Cod").AsString() + " \"" +
                 InlocuiesteCaractere(name, "\";=\r\n", " ") + "\" = 1\r\n";
    }
    known += "|\r\n";
    // The added declarations have to end with a line end or ";", or the "|" would become part of
    // the last formula.
    if (!varSuplimentare.isEmpty())
        known += varSuplimentare + "|\r\n";

    TArrayOfTVariabila entries;
    EvalueazaExpAdausuri(known + textAdausuri, precizie, false, {}, entries);
    // An error within the declarations, or one without a place, stays in Err() and isn't reported.
    // The place handed on is two more than the place counted from 1 in the user's text: an error
    // at its first character arrives as 3.
    if (onError && !FErr.isEmpty() && FErrPos > known.size())
        onError(FErrPos - int(known.size()) + 2, FErrLen);
}

void TCalculareAdausuriText::PreiaPriceVarScript(TStringList& scriptText,
                                                 const QString& textAdausuri) {
    constexpr QStringView prefix = u"PRICEVAR_";
    for (int i = 0; i < scriptText.Count() && !textAdausuri.isEmpty(); ++i) {
        const QString line = scriptText[i];
        const qsizetype mark = line.indexOf(prefix, 0, Qt::CaseInsensitive);
        if (mark < 0) {
            // Lines with the prefix never get here, so the head ends at the first other line that
            // begins with "begin" or "procedure ", in any case.
            const QString code = line.trimmed().toLower();
            if (code.startsWith("procedure ") || code.startsWith("begin"))
                return;
            continue;
        }
        const qsizetype equals = line.indexOf('=');
        if (equals < mark)
            continue;
        // From "var PriceVar_Rabat: Double = 0;" this takes "Rabat": what stands between the
        // prefix and the ":" of the type.
        const QString name =
            line.left(equals).mid(mark + prefix.size()).section(':', 0, 0).trimmed();
        const QString value = ValueOfPriceVariable(name, textAdausuri);
        if (value.trimmed().isEmpty())
            continue;
        // The value goes into the script as text, not as a computed number, so it has to pass as a
        // formula first. Lines changed before the exception stay changed.
        if (!EvalueazaFormula(value)) {
            throw Exception(ErrorText("The value of %s is not a formula of numbers: %s",
                                      {prefix.toString() + name, value.trimmed()}));
        }
        // Everything behind the "=" is replaced, to the end of the line.
        scriptText.Set(i, line.left(equals + 1) + value + ";");
    }
}
