#pragma once

#include "platform/report/views/view.h"

#include <optional>

enum class TDisplayKind { Text, Numeric, DateTime, Boolean };

struct TDisplayFormat {
    TDisplayKind Kind = TDisplayKind::Text;
    /// Of a number "%2.2n" or "#,##0.00"; of a date "dd/mm/yyyy"; of a Boolean "no,yes".
    QString FormatStr = {};
    QString DecimalSeparator = {}, ThousandSeparator = {}; ///< in the place of the locale's
};

/// Null is the empty text; a value that the format doesn't suit is shown as it is.
QString FormatReportValue(const TScriptValue& value, const TDisplayFormat& format,
                          const TScriptLocale& locale);

/// A text with expressions in brackets, taken apart once.
class TExpressionText {
public:
    struct TPart {
        qsizetype Start = 0, End = 0; ///< of the brackets in the text
        QString Expression;
        std::optional<TDisplayFormat> Format; ///< its own, as in [x #n%2,2f]
    };

    /// The delimiters are the opening and the closing one with a comma between them.
    explicit TExpressionText(const QString& text, const QString& delimiters = "[,]");

    const QString& Text() const { return FText; }
    const std::vector<TPart>& Parts() const { return FParts; }

    /// A script may have put a field's value into the text. Only the expressions that the template
    /// itself spells out, in the designed text or in its script, remain expressions.
    TExpressionText& TrustedIn(const QString& designedText, const IViewData& data);

    using TShow = std::function<QString(const TPart& part, size_t index)>;
    QString Expanded(const TShow& show) const;
    QString Expanded(IViewData& data) const;

private:
    QString FText;
    std::vector<TPart> FParts;
};

/// The character that stands for an expression that is just a page number, or null.
QChar LateNumberOf(const TExpressionText::TPart& part);
