/*
 * Cuts SQL into pieces and answers questions about them without a full parser. ParseStatement
 * copies the pieces into the server's text and puts a mark where a place stood; NumberedValues
 * then lines up the values with those places. The other functions look only at pieces that begin
 * like a name, so words in quotes and comments don't count. The pieces follow each other without
 * gaps, and joined they give the statement again.
 */
#include "platform/data/servers/statement_text.h"

#include <QSet>

namespace {

bool IsNameCharacter(QChar character) {
    return character.isLetterOrNumber() || character == '_';
}

/// Walks over a statement, a token at a time.
class TStatementReader {
public:
    TStatementReader(QStringView sql, TDialect dialect) : FText(sql), FDialect(dialect) {}

    bool AtEnd() const { return FAt >= FText.size(); }

    /// The next piece: a quoted text, a comment, a name or number, a place, or one other character.
    QStringView Next() {
        const qsizetype begin = FAt;
        // End() may point behind the text, as it does for a quote that isn't closed.
        FAt = std::min(End(), FText.size());
        return FText.mid(begin, FAt - begin);
    }

private:
    // Answers a null character behind the end, so looking ahead needs no test of the length.
    QChar At(qsizetype index) const { return index < FText.size() ? FText[index] : QChar(); }

    // A mark that is missing makes the piece reach to the end of the text.
    qsizetype Behind(QStringView mark, qsizetype from) const {
        const qsizetype found = FText.indexOf(mark, from);
        return found < 0 ? FText.size() : found + mark.size();
    }

    qsizetype NameEnd(qsizetype index) const {
        while (IsNameCharacter(At(index)))
            ++index;
        return index;
    }

    qsizetype End() const {
        const QChar first = At(FAt);
        const QChar second = At(FAt + 1);
        if (first == '\'' || first == '"')
            return QuoteEnd(first);
        if (first == '`' && FDialect != TDialect::PostgreSql)
            return Behind(u"`", FAt + 1);
        if (first == '[' && FDialect == TDialect::SqlServer)
            return Behind(u"]", FAt + 1);
        if ((first == '-' && second == '-') || (first == '#' && FDialect == TDialect::MySql))
            return Behind(u"\n", FAt);
        if (first == '/' && second == '*')
            return CommentEnd();
        if (first == '$' && FDialect == TDialect::PostgreSql)
            return DollarQuoteEnd();
        // Taken as one piece, so that the second colon of `::text` doesn't begin a place named
        // text.
        if (first == ':' && (second == ':' || second == '='))
            return FAt + 2;
        // A colon with no name behind it comes out as a piece of its own.
        if (first == ':' || IsNameCharacter(first))
            return NameEnd(FAt + 1);
        return FAt + 1;
    }

    /// A doubled quote ends one piece and begins the next, which comes to the same.
    qsizetype QuoteEnd(QChar quote) const {
        // In PostgreSQL a backslash escapes only in texts such as E'it\'s'. The E must stand
        // alone: when a name character comes before it, it is the end of a longer word.
        const bool backslashes =
            FDialect == TDialect::MySql ||
            (FDialect == TDialect::PostgreSql && quote == '\'' && FAt > 0 &&
             FText[FAt - 1].toLower() == 'e' && (FAt == 1 || !IsNameCharacter(FText[FAt - 2])));
        qsizetype index = FAt + 1;
        while (index < FText.size() && FText[index] != quote)
            index += backslashes && FText[index] == '\\' ? 2 : 1;
        return index + 1;
    }

    qsizetype CommentEnd() const {
        if (FDialect != TDialect::PostgreSql && FDialect != TDialect::SqlServer)
            return Behind(u"*/", FAt + 2);
        int depth = 1;
        qsizetype index = FAt + 2;
        for (; index < FText.size() && depth > 0; ++index) {
            const QStringView pair = FText.mid(index, 2);
            if (pair != u"/*" && pair != u"*/")
                continue;
            depth += pair == u"/*" ? 1 : -1;
            ++index;
        }
        return index;
    }

    // The opening mark, `$$` or `$tag$`, is also what closes the text. A digit can't begin a tag,
    // so in `$1` the dollar is a piece of its own.
    qsizetype DollarQuoteEnd() const {
        const qsizetype tagEnd = NameEnd(FAt + 1);
        if (At(tagEnd) != '$' || At(FAt + 1).isDigit())
            return FAt + 1;
        return Behind(FText.mid(FAt, tagEnd + 1 - FAt), tagEnd + 1);
    }

    QStringView FText;
    TDialect FDialect;
    qsizetype FAt = 0;
};

QString Mark(TDialect dialect, qsizetype number) {
    return dialect == TDialect::PostgreSql ? '$' + QString::number(number) : QString('?');
}

} // namespace

// For PostgreSQL, `a = :x OR b = :x` becomes `a = $1 OR b = $2`, with x twice in Places: each
// occurrence gets its own mark and needs its own value.
TStatementText ParseStatement(const QString& sql, TDialect dialect) {
    TStatementText result;
    result.ServerText.reserve(sql.size());
    qsizetype placeEnd = -1; ///< of a place with nothing but space behind it so far
    TStatementReader reader(sql, dialect);
    while (!reader.AtEnd()) {
        const QStringView piece = reader.Next();
        if (piece.size() > 1 && piece[0] == ':' && IsNameCharacter(piece[1])) {
            result.Places.append(piece.mid(1).toString());
            // Must come before the mark is added, since the length so far is where the mark
            // begins.
            result.Marks.append(result.ServerText.size());
            result.ServerText += Mark(dialect, result.Places.size());
            placeEnd = result.ServerText.size();
            continue;
        }
        // PostgreSQL can't guess the type of a value that is only asked for being null.
        if (placeEnd >= 0 && piece.compare(u"IS", Qt::CaseInsensitive) == 0)
            result.ServerText.insert(placeEnd, dialect == TDialect::PostgreSql ? "::text" : "");
        // Each space is a piece of its own and keeps the place open; anything else closes it.
        if (!piece[0].isSpace())
            placeEnd = -1;
        result.ServerText += piece;
    }
    return result;
}

// With the values a and b, the places 2, 1, 2 get b, a, b.
QVariantList NumberedValues(const QStringList& places, const QVariantList& values) {
    QVariantList result;
    result.reserve(places.size());
    for (const QString& place : places) {
        // Gives 0 for a place that isn't a number, which is then refused like a number out of
        // range.
        const int number = place.toInt();
        if (number < 1 || number > values.size())
            throw EDatabaseError(QString("The statement got no value for :%1").arg(place));
        result.append(values[number - 1]);
    }
    return result;
}

bool IsAboutRows(const QString& sql) {
    static const QSet<QString> words{"select", "insert", "update",  "delete",  "with",
                                     "values", "merge",  "call",    "replace", "exec",
                                     "show",   "pragma", "explain", "execute", "describe"};
    TStatementReader reader(sql, TDialect::PostgreSql);
    while (!reader.AtEnd()) {
        const QStringView piece = reader.Next();
        // The first word decides. Comments and brackets before it are passed over, as in `(SELECT
        // 1)`.
        if (IsNameCharacter(piece[0]))
            return words.contains(piece.toString().toLower());
    }
    return false;
}

// A writing word anywhere rules it out, since `WITH x AS (DELETE …)` and `SELECT … INTO` begin
// like plain reading. A column named update, without quotes, also makes the answer false.
bool IsPlainSelect(const QString& sql) {
    static const QSet<QString> first{"select", "with", "values"};
    static const QSet<QString> writing{"into", "update", "delete"};
    QStringList words;
    for (TStatementReader reader(sql, TDialect::PostgreSql); !reader.AtEnd();) {
        const QStringView piece = reader.Next();
        if (IsNameCharacter(piece[0]))
            words += piece.toString().toLower();
    }
    return first.contains(words.value(0)) &&
           std::ranges::none_of(words, [](const QString& word) { return writing.contains(word); });
}

QHash<QString, QString> SpellingsIn(const QString& sql) {
    QHash<QString, QString> spellings;
    TStatementReader reader(sql, TDialect::PostgreSql);
    while (!reader.AtEnd()) {
        const QStringView piece = reader.Next();
        // Names in quotes are left out, since their pieces begin with the quote.
        if (!IsNameCharacter(piece[0]))
            continue;
        const QString name = piece.toString();
        // Of several spellings of one name, the last one stays.
        const QString lower = name.toLower();
        if (lower != name)
            spellings.insert(lower, name);
    }
    return spellings;
}
