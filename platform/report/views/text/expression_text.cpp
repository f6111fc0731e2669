/*
 * Splits a text into literal stretches and delimited expressions, and puts the formatted values in
 * the place of the expressions. The constructor finds the parts and takes off their inline
 * formats; TrustedIn may then drop parts, which are shown literally afterwards; Expanded joins
 * everything in order. FormatReportValue turns a value into text by a display format and falls
 * back to plain text when the value doesn't suit it.
 */
#include "platform/report/views/text/expression_text.h"

#include "platform/base/errors.h"
#include "platform/script/formatting.h"

#include <QRegularExpression>

namespace {

/// The place of the delimiter that closes an expression, or −1.
qsizetype ClosingDelimiter(QStringView text, qsizetype start, QStringView open, QStringView close) {
    // The search starts after the opening delimiter, so depth counts only nested ones. In
    // "[f(a[1], '] #n')]" the inner pair raises and lowers it, the quoted bracket is passed over,
    // and the last one closes.
    int depth = 0;
    QChar quote;
    for (qsizetype at = start; at < text.size(); ++at) {
        if (!quote.isNull()) {
            // Only the same kind of quote ends a string, so an apostrophe may stand between double
            // quotes.
            if (text[at] == quote)
                quote = {};
        } else if (text.sliced(at).startsWith(close)) {
            if (depth-- == 0)
                return at;
        } else if (text.sliced(at).startsWith(open)) {
            ++depth;
        } else if (text[at] == u'\'' || text[at] == u'"') {
            quote = text[at];
        }
    }
    return -1;
}

/// Takes " #n%2,2f", " #ddd.mm.yyyy" or " #bno,yes" off an expression's end.
std::optional<TDisplayFormat> TakeInlineFormat(QString& expression) {
    QChar quote;
    // A format needs three characters, the space, "#" and a letter, hence the bound.
    for (qsizetype at = 0; at + 2 < expression.size(); ++at) {
        const QChar character = expression[at];
        if (character == u'\'' || character == u'"')
            quote = quote.isNull() ? character : quote == character ? QChar() : quote;
        if (!quote.isNull() || character != u' ' || expression[at + 1] != u'#')
            continue;
        // The position in "ndb" plus one must be the value of TDisplayKind, so the two orders
        // belong together.
        const qsizetype kind = QStringView(u"ndb").indexOf(expression[at + 2].toLower());
        // Another character after " #" is part of the expression, as in " #13", and the search
        // goes on.
        if (kind < 0)
            continue;
        // The format is copied before the expression is cut off in front of it.
        TDisplayFormat format{TDisplayKind(kind + 1), expression.mid(at + 3)};
        expression.truncate(at);
        // The first branch finds the separator in "%2,2f". The second takes a comma as decimal
        // only with one or two digits after it up to the end, as in "#0,00"; in "#,##0" it stays a
        // thousand separator.
        static const QRegularExpression Separator(R"(%\d*([.,-])\d|^[#0]*(,)[#0]{1,2}$)");
        if (const auto match = Separator.match(format.FormatStr); kind == 0 && match.hasMatch()) {
            format.DecimalSeparator = match.captured(match.lastCapturedIndex());
            // The format itself must have a dot; the character to show is kept in
            // DecimalSeparator.
            format.FormatStr[match.capturedStart(match.lastCapturedIndex())] = u'.';
        }
        return format;
    }
    return {};
}

QString FormatReportNumber(double number, const TDisplayFormat& format, TScriptLocale locale) {
    if (!format.DecimalSeparator.isEmpty()) {
        // If the new decimal separator was the one for thousands, the two change places, so 1234.5
        // gives "1.234,50". The locale is a copy, and the caller's stays as it was.
        if (locale.ThousandSeparator == format.DecimalSeparator[0])
            locale.ThousandSeparator = locale.DecimalSeparator;
        locale.DecimalSeparator = format.DecimalSeparator[0];
    }
    if (!format.ThousandSeparator.isEmpty())
        locale.ThousandSeparator = format.ThousandSeparator[0];
    static const QRegularExpression Specifier(R"(%[-\d.:]*([dfngem]))",
                                              QRegularExpression::CaseInsensitiveOption);
    const auto specifier = Specifier.match(format.FormatStr);
    // A pattern such as "0.0%" has a percent sign but no letter after it, so it isn't a specifier.
    if (!specifier.hasMatch())
        return Pascal::FormatFloat(format.FormatStr, number, locale);
    // Whole numbers are rounded, and clamped to 9e18 because a conversion beyond the range of
    // qint64 is undefined.
    const bool isWhole = specifier.captured(1).toLower() == u'd';
    const TScriptValue value =
        isWhole ? TScriptValue(qint64(std::nearbyint(std::clamp(number, -9e18, 9e18))))
                : TScriptValue(number);
    // No significant digits at all would make "1E1" of 12.
    return Pascal::Format(QString(format.FormatStr).replace(".0g", "g"), {&value, 1}, locale);
}

} // namespace

QString FormatReportValue(const TScriptValue& value, const TDisplayFormat& format,
                          const TScriptLocale& locale) {
    if (value.IsNull() || value.IsEmpty())
        return {};
    try {
        switch (format.Kind) {
        case TDisplayKind::Numeric:
            return FormatReportNumber(value.AsReal(locale), format, locale);
        case TDisplayKind::DateTime:
            return Pascal::FormatDateTime(format.FormatStr,
                                          Pascal::DaysOf(value.AsDateTime(locale)), locale);
        case TDisplayKind::Boolean: {
            // False and true are the positions 0 and 1 in the list, so "no,yes" gives "yes" for
            // true.
            const int word = value.AsBoolean(locale);
            return format.FormatStr.section(',', word, word);
        }
        case TDisplayKind::Text:
            break;
        }
    } catch (const EConvertError&) {
        // One format serves all expressions of a text, also those that it wasn't meant for.
    }
    // A date below one day has no day part: 0.5 is shown as 12:00:00.
    const bool isTimeOfDay =
        value.Kind() == TScriptValue::TKind::Date && std::abs(value.Real()) < 1;
    return isTimeOfDay ? Pascal::FormatDateTime("tt", value.Real(), locale) : value.AsText(locale);
}

TExpressionText::TExpressionText(const QString& text, const QString& delimiters) : FText(text) {
    // The first comma separates the pair: "<%,%>" opens with "<%" and closes with "%>".
    const QString open = delimiters.section(',', 0, 0), close = delimiters.section(',', 1);
    if (open.isEmpty() || close.isEmpty())
        return;
    for (qsizetype start = text.indexOf(open); start >= 0;) {
        const qsizetype inside = start + open.size();
        const qsizetype end = ClosingDelimiter(text, inside, open, close);
        // Without an end, the rest of the text stays literal.
        if (end < 0)
            break;
        TPart part{start, end + close.size(), text.sliced(inside, end - inside), {}};
        part.Format = TakeInlineFormat(part.Expression);
        // Trimming comes last, since spaces may be left where the format was cut off.
        part.Expression = part.Expression.trimmed();
        start = text.indexOf(open, part.End);
        // Empty brackets become no part and are therefore shown as they stand.
        if (!part.Expression.isEmpty())
            FParts.push_back(std::move(part));
    }
}

// Once the text differs from the designed one, an expression stays only if its spelling,
// delimiters included, occurs in the designed text or in the script. This keeps brackets that came
// with data from being evaluated.
TExpressionText& TExpressionText::TrustedIn(const QString& designedText, const IViewData& data) {
    if (FText == designedText)
        return *this;
    std::erase_if(FParts, [&](const TPart& part) {
        QString spelling = FText.sliced(part.Start, part.End - part.Start);
        if (designedText.contains(spelling))
            return false;
        // A script may choose the field: '[Items."' + name + '"]'.
        static const QRegularExpression LoneField(R"(^(\W+[\w ]+\.")[^"]*"\W{1,2}$)");
        if (const auto field = LoneField.match(spelling);
            field.hasMatch() && data.ScriptText().contains(field.captured(1) + '\''))
            return false;
        // Strings in a script double their apostrophes, so [f('a')] is looked up as [f(''a'')].
        return !data.ScriptText().contains(spelling.replace('\'', "''"));
    });
    return *this;
}

QString TExpressionText::Expanded(const TShow& show) const {
    QString expanded;
    // Marks the end of the last part, from which the next literal stretch is copied; without
    // parts, the whole text is.
    qsizetype done = 0;
    for (size_t index = 0; index < FParts.size(); ++index) {
        expanded += QStringView(FText).sliced(done, FParts[index].Start - done);
        expanded += show(FParts[index], index);
        done = FParts[index].End;
    }
    return expanded += QStringView(FText).sliced(done);
}

QString TExpressionText::Expanded(IViewData& data) const {
    return Expanded([&](const TPart& part, size_t) {
        return FormatReportValue(data.Evaluate(part.Expression),
                                 part.Format.value_or(TDisplayFormat()), data.Locale());
    });
}

// Gives the character that stands for a number known only later, or a null one for other
// expressions. "<Page#>" counts like "Page#".
QChar LateNumberOf(const TExpressionText::TPart& part) {
    QStringView name = part.Expression;
    if (name.startsWith(u'<') && name.endsWith(u'>'))
        name = name.sliced(1, name.size() - 2);
    const auto is = [&](QStringView other) {
        return name.compare(other, Qt::CaseInsensitive) == 0;
    };
    if (is(u"TotalPages#"))
        return QChar(LateSheetCount);
    // With a format, only the total is still late; "Page" and "Page#" give a null character.
    if (part.Format)
        return {};
    return is(u"Page") ? QChar(LatePage) : is(u"Page#") ? QChar(LateSheet) : QChar();
}
