/*
 * Keeps the spelling of names for the whole process and writes names into statements.
 * RegisterSpellings fills one shared table, which SpelledName reads; the quoting functions don't
 * use it.
 */
#include "platform/data/spelling.h"

#include <QHash>
#include <QReadWriteLock>
#include <QRegularExpression>

namespace {

// Many threads may read at once; one that registers names shuts out the others.
struct TSpellings {
    QReadWriteLock Lock;
    QHash<QString, QString> ByLowerCase;
};

// Made at the first call, which C++ guards against several threads.
TSpellings& Spellings() {
    static TSpellings spellings;
    return spellings;
}

} // namespace

void RegisterSpellings(const QStringList& names) {
    TSpellings& spellings = Spellings();
    const QWriteLocker locker(&spellings.Lock);
    // A later spelling of the same name replaces the earlier one.
    for (const QString& name : names)
        spellings.ByLowerCase.insert(name.toLower(), name);
}

QString SpelledName(const QString& name) {
    TSpellings& spellings = Spellings();
    const QReadLocker locker(&spellings.Lock);
    return spellings.ByLowerCase.value(name, name);
}

QString QuotedName(TDialect dialect, const QString& name) {
    if (dialect == TDialect::MySql)
        return '`' + name + '`';
    if (dialect != TDialect::PostgreSql)
        return '[' + name + ']';
    // Order becomes "order", the name that the server gave a table created without quotes. Letters
    // outside A to Z stay as they are.
    QString folded = name;
    for (QChar& letter : folded)
        if (letter >= 'A' && letter <= 'Z') // as the server folds names without quotes
            letter = letter.toLower();
    return '"' + folded + '"';
}

QString ColumnsOf(TDialect dialect, const QString& table, const QStringList& names) {
    QStringList columns;
    for (const QString& name : names)
        columns.append(table + '.' + QuotedName(dialect, name));
    return columns.join(',');
}

bool IsPlainName(const QString& name) {
    // `\z` matches at the very end only, whereas `$` would let a line break through behind the
    // name.
    static const QRegularExpression plain("^[\\w$]+\\z",
                                          QRegularExpression::UseUnicodePropertiesOption);
    return plain.match(name).hasMatch();
}
