#pragma once

#include <QVariant>

#include <vector>

/// What a filter text says, before it is tied to a table.
///
///     Cod_Mag <> 'XY' AND (Grosime IN (4, 6) OR Grosime IS NULL) AND NOT Upper([Tip geam]) LIKE
///     '%A_'
///
/// Texts stand in single quotes, with each inner one doubled; names that aren't plain words in
/// brackets or double quotes; numbers have a point.
struct TFilterNode {
    enum class TKind {
        And, // any number of conditions
        Or,
        Not,
        Equal, // two operands
        NotEqual,
        Less,
        LessOrEqual,
        Greater,
        GreaterOrEqual,
        Like,
        In,      // the operand, then the values
        Between, // the operand, the lowest and the highest value
        IsNull,
        Add,
        Subtract,
        Multiply,
        Divide,
        Field,    // Name
        Function, // Name in capitals
        Value,    // text, double, true, false or null
    };

    TKind Kind;
    std::vector<TFilterNode> Parts = {};
    QString Name = {};
    QVariant Value = {};
};

/// Raises EDatabaseError for a text that makes no sense.
TFilterNode ParseFilter(const QString& text);
