/*
 * Registers the script functions that work on plain values: conversions, arithmetic, dates, texts
 * and the writing of text files. Each is added as a Pascal declaration paired with a C++ callable,
 * and the callable's parameters must follow the declaration in order and kind. A leading
 * TScriptCall isn't part of the declaration; it gives the locale and takes the charge for work and
 * the size of results. AddValueFunctions calls the groups in turn, and the helpers at the top hold
 * the bodies that are too long for a lambda.
 */
#include "engine/rules/script-library/function_list.h"
#include "foundation/formulas/formulas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"
#include "foundation/text/texts.h"
#include "platform/base/code_pages.h"
#include "platform/base/files.h"
#include "platform/script/formatting.h"

#include <QRegularExpression>
#include <QStringEncoder>

#include <cmath>

namespace {

Qt::CaseSensitivity CaseIf(bool matters) {
    return matters ? Qt::CaseSensitive : Qt::CaseInsensitive;
}

/// Of an array; none of anything else.
std::span<const TScriptValue> ItemsOf(const TScriptValue& value) {
    // A plain value counts as an empty list, so OV_EvaluateExpr('L * 2', 0, 0) simply has no
    // variables. The span owns nothing and is good only while the value lives.
    return value.IsArray() ? value.Elements().Items : std::span<const TScriptValue>();
}

std::optional<double> NumberWithEitherSeparator(QString text) {
    // The text is taken by value because replace changes it in place. There is no room for a
    // thousands separator: "1.234,5" becomes "1.234.5" before it is parsed.
    return Pascal::ParseFloat(text.replace(',', '.'), u'.');
}

QString InchesToSixteenths(double millimetres) {
    if (millimetres >= 0)
        return MmInInchText(std::min(millimetres, 1e15));
    // Below zero only whole inches have a text: -25.4 comes to -16 sixteenths and gives "-1",
    // while -30 comes to about -18.9 and gives an empty text.
    const int sixteenths = ClampedInt(millimetres / 25.4 * 16);
    return sixteenths % 16 == 0 ? QString::number(sixteenths / 16) : QString();
}

double EvaluateExpression(TScriptCall& call, const QString& expression, const TScriptValue& names,
                          const TScriptValue& values) {
    QList<std::pair<QString, double>> variables;
    // Names and values are paired by position, and what is left over in the longer array is
    // ignored.
    for (size_t i = 0; i < std::min(ItemsOf(names).size(), ItemsOf(values).size()); ++i) {
        // Charged for each variable by the length of the expression, so that many names with a
        // long expression can't run at little cost.
        call.Spend(expression.size());
        variables.append(
            {ItemsOf(names)[i].AsText(call.Locale()), ItemsOf(values)[i].AsReal(call.Locale())});
    }
    if (const std::optional<double> result = EvalueazaFormulaCuVariabile(expression, variables))
        return *result;
    // Reaches the script as an error with the expression in it; there is no number to return for
    // "L +".
    throw Exception(QString("Wrong expression \"%1\" for OV_EvaluateExpr()").arg(expression));
}

QStringList SplitText(TScriptCall& call, const QString& text, const QString& separator, bool trims,
                      bool dropsEmpty) {
    call.Spend(text.size());
    // QString::split with an empty separator would cut between the characters, so the text is then
    // kept whole as one item.
    QStringList items = separator.isEmpty() ? QStringList{text} : text.split(separator);
    // Comes before the trimming: an item of mere spaces isn't empty yet, and stays in the list as
    // an empty text. 'a:: b::::c' gives "a", " b", "" and "c", of which the third is dropped. An
    // empty text gives no items, even when empty ones are kept.
    if (dropsEmpty || text.isEmpty())
        items.removeAll(QString());
    if (trims)
        for (QString& item : items)
            item = item.trimmed();
    return items;
}

bool MatchesSomewhere(TScriptCall& call, const QString& input, const QString& pattern) {
    // The fixed part stands for compiling the pattern, which costs something even on a short
    // input.
    call.Spend(1000 + input.size());
    // With this verb an empty match doesn't count. Otherwise '\d*' would match 'Toc', where it
    // finds nothing at the very start. PCRE takes such verbs only at the beginning of a pattern.
    const QRegularExpression expression("(*NOTEMPTY)" + pattern);
    if (!expression.isValid())
        throw Exception(QString("Error in regular expression: %1").arg(expression.errorString()));
    return expression.match(input).hasMatch();
}

void AddConversionFunctions(TFunctionList& list) {
    const char* category = "ctConv";
    list.Add(category, "function OV_IntToHex(Value, Digits: Integer): String",
             [](TScriptCall& call, int value, int digits) {
                 // Checked before the padding is made, since the script chooses how many digits it
                 // wants.
                 call.CheckSize(digits);
                 // The unsigned type writes a negative value as its 32 bits, so -1 is FFFFFFFF.
                 // Digits is a least width and cuts nothing off: 171 with 4 gives 00AB.
                 return QString::number(quint32(value), 16).toUpper().rightJustified(digits, '0');
             });
    list.Add(category, "function OV_StrToIntDef(AText: String; ADefault: Integer): Integer",
             [](const QString& text, qint64 other) {
                 const std::optional<qint64> number = Pascal::ParseInteger(text);
                 // The number is parsed in 64 bits and kept only if it survives the trip through
                 // int. 3000000000 doesn't, so the default is returned.
                 return number && *number == int(*number) ? *number : other;
             });
    list.Add(category, "function OV_DecimalSeparator: Char",
             [](TScriptCall& call) { return QString(call.Locale().DecimalSeparator); });
    list.Add(category, "function OV_StrToFloat(AValue: String): Double", [](const QString& text) {
        if (const std::optional<double> number = NumberWithEitherSeparator(text))
            return *number;
        // The quoted text is cut to 100 characters, so a long input can't swell the message.
        throw EConvertError(
            QString("'%1' is not a valid floating point value").arg(text.left(100)));
    });
    list.Add(category, "function OV_StrToFloatDefault(AValue: String; ADefault: Double): Double",
             [](const QString& text, double other) {
                 return NumberWithEitherSeparator(text).value_or(other);
             });
    // The neutral locale writes a dot whatever separator the call's own locale has.
    list.Add(category, "function OV_FloatToStrDot(AValue: Double): String",
             [](double value) { return Pascal::FloatToStr(value, TScriptLocale::Neutral()); });
    list.Add(EngineCategory, "function OV_MilimeterToInch16(Value: Double): String",
             InchesToSixteenths);
}

void AddMathFunctions(TFunctionList& list) {
    const char* category = "ctMath";
    // ADigit is a power of ten: -1 rounds to tenths and 2 to hundreds. A half goes to the even
    // neighbour, so 0.25 gives 0.2.
    list.Add(category, "function OV_RoundTo(AValue: Extended; ADigit: Integer): Extended",
             RotunjesteLaCifraBancar);
    // Goes through TScriptValue for the conversion, because a plain cast of a double beyond the
    // range of int is undefined in C++.
    list.Add(category, "function OV_Ceil(AValue: Extended): Integer",
             [](double value) { return TScriptValue(std::ceil(value)).AsInteger(); });
    list.Add(category, "function OV_Min(const AValue1, AValue2: Variant): Variant",
             [](TScriptCall& call, const TScriptValue& a, const TScriptValue& b) {
                 // On a tie the second value is returned, with its own type; OV_Max does the same.
                 // OV_Max(2, 2.0) is therefore a real number.
                 return CompareValues(a, b, call.Locale()) < 0 ? a : b;
             });
    list.Add(category, "function OV_Max(const AValue1, AValue2: Variant): Variant",
             [](TScriptCall& call, const TScriptValue& a, const TScriptValue& b) {
                 return CompareValues(a, b, call.Locale()) > 0 ? a : b;
             });
    list.Add(
        EngineCategory,
        "function OV_IfThen(ACondition: Boolean; ATrueValue, AFalseValue: Variant): Variant",
        [](bool holds, const TScriptValue& a, const TScriptValue& b) { return holds ? a : b; });
    // OV_EvaluateExpr takes the names and values as two arrays: 'L / 2 + L2' with ['l', 'L2'] and
    // [5, 0.5] gives 3. Letter case doesn't matter in the names.
    list.Add(EngineCategory,
             "function OV_EvaluateExpr(const AExpression: String; const AVarNames, AVarValues: "
             "Variant): Double",
             EvaluateExpression);
    list.Add("ctDate",
             "function OV_IncYear(AValue: TDateTime; ANumberOfYears: Integer = 1): TDateTime",
             [](const QDateTime& date, int years) {
                 // The limit keeps a wild number of years out of the date arithmetic. Qt moves 29
                 // February to the 28th when the target year has no such day.
                 return date.addYears(std::clamp(years, -9999, 9999));
             });
    list.Add("ctDate", "function OV_DateTimeToStrSQL(AValue: TDateTime): String",
             [](const QDateTime& date) { return DataOraSQL(date); });
}

void AddTextTests(TFunctionList& list) {
    list.Add(
        "ctMath",
        "function OV_StartsWith(ASubText, AText: String; AIgnoreCase: Boolean = False): Boolean",
        [](const QString& piece, const QString& text, bool ignoresCase) {
            // Every text starts with the empty one. It is tested here because Qt would answer
            // otherwise for a null text.
            return piece.isEmpty() || text.startsWith(piece, CaseIf(!ignoresCase));
        });
    list.Add("ctMath",
             "function OV_EndsWith(ASubText, AText: String; AIgnoreCase: Boolean = False): Boolean",
             [](const QString& piece, const QString& text, bool ignoresCase) {
                 return piece.isEmpty() || text.endsWith(piece, CaseIf(!ignoresCase));
             });
    list.Add("ctString", "function OV_PosEx(SubStr, Str: String; Offset: Integer): Integer",
             [](const QString& piece, const QString& text, int offset) {
                 // Pascal counts characters from 1 and Qt from 0. OV_PosEx('a', 'banana', 3)
                 // searches from index 2, finds index 3 and returns 4. A miss is -1 in Qt and so
                 // becomes 0.
                 return piece.isEmpty() || offset < 1 ? 0 : text.indexOf(piece, offset - 1) + 1;
             });
    list.Add("ctString",
             "function OV_StrInArray(AStr: String; StringsArray: array of String; CaseSensitive: "
             "Boolean = True; WithTrim: Boolean = False): Boolean",
             [](TScriptCall& call, const QString& text, const TScriptValue& array, bool caseMatters,
                bool trims) {
                 call.Spend(std::ssize(ItemsOf(array)));
                 QStringList items;
                 for (const TScriptValue& item : ItemsOf(array))
                     items << item.AsText(call.Locale());
                 return TextInLista(text, items, CaseIf(caseMatters), trims);
             });
    list.Add(EngineCategory,
             "function OV_StringInStringList(const AString, AStringList: String): Boolean",
             TextInListaText);
    list.Add(EngineCategory, "function OV_RegExIsMatch(const Input, Pattern: String): Boolean",
             MatchesSomewhere);
}

void AddTextMakers(TFunctionList& list) {
    const char* category = "ctString";
    list.Add(
        category, "function OV_Param(Str: String; Index: Integer; Separator: Char = ','): String",
        [](const QString& text, int index, const QString& separator) {
            // The separator arrives as a text, and front() needs at least one character, so an
            // empty one means a comma. The index counts from 0: 'a , b ,c' at 1 gives "b", and an
            // index past the end gives an empty text.
            return ExtrageCampText(text, index, separator.isEmpty() ? u',' : separator.front());
        });
    for (const auto& row :
         {std::pair{"OV_ReplaceStr", Qt::CaseSensitive}, {"OV_ReplaceText", Qt::CaseInsensitive}})
        list.Add(category,
                 QString("function %1(AText, AFromText, AToText: String): String").arg(row.first),
                 [letterCase = row.second](TScriptCall& call, QString text, const QString& from,
                                           const QString& to) {
                     // Qt would put the new text between all the characters if asked to replace an
                     // empty one.
                     if (from.isEmpty())
                         return text;
                     // Measures the growth before it happens: each occurrence adds the difference
                     // of the two lengths, a negative amount when the text shrinks.
                     call.CheckSize(text.count(from, letterCase) * (to.size() - from.size()));
                     return QString(text.replace(from, to, letterCase));
                 });
    list.Add(category, "function OV_StringOfChar(AChar: Char; ACount: Integer): String",
             [](TScriptCall& call, const QString& character, int count) {
                 call.CheckSize(count);
                 // Just the first character is repeated, so 'ab' counts as 'a'. An empty text or a
                 // count below 1 gives an empty result.
                 return character.left(1).repeated(count);
             });
    list.Add(category,
             "function OV_SplitString(AString, ASeparator: String; ATrimAll: Boolean = True; "
             "AExcludeEmpty: Boolean = True): array of String",
             SplitText);
}

void AddFileFunctions(TFunctionList& list) {
    list.Add(EngineCategory, "function OV_WriteAnsiStringToFile(AText, AFile: String): Boolean",
             [](TScriptCall& call, const QString& text, const QString& file) {
                 // Written in the code page of the call's locale, so the bytes depend on the
                 // installation's language.
                 ReplaceFile(file, EncodeText(text, call.Locale().CodePage));
                 return true;
             });
    list.Add(EngineCategory, "function OV_WriteUnicodeStringToFile(AText, AFile: String): Boolean",
             [](const QString& text, const QString& file) {
                 // The encoder writes no byte order mark unless told to, so one is put before the
                 // text below.
                 QStringEncoder encode(QStringEncoder::Utf16LE);
                 // Passing through a list gives the last line a line break too: a single letter is
                 // written as the mark, the letter, a carriage return and a line feed.
                 ReplaceFile(
                     file, encode(QChar(QChar::ByteOrderMark) + CreeazaListaDinText(text).Text()));
                 return true;
             });
}

} // namespace

void AddValueFunctions(TFunctionList& list) {
    AddConversionFunctions(list);
    AddMathFunctions(list);
    AddTextTests(list);
    AddTextMakers(list);
    AddFileFunctions(list);
}
