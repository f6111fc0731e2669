#pragma once

#include "platform/data/connection.h"

/// A statement with places for values (`:Nume`, `:1`), as a server takes it.
struct TStatementText {
    QString ServerText;     ///< with the marks of the server in the places
    QStringList Places;     ///< the name of each mark, in order; a name may come several times
    QList<qsizetype> Marks; ///< where they begin
};

/// Leaves alone what stands in quotes, comments and casts (`::text`).
TStatementText ParseStatement(const QString& sql, TDialect dialect);

/// The values for the places `:1`, `:2` … as often as they come in the statement. Raises
/// EDatabaseError when one is missing.
QVariantList NumberedValues(const QStringList& places, const QVariantList& values);

/// Whether it reads or changes rows. Others change tables, settings or transactions: the servers
/// don't prepare all of those.
bool IsAboutRows(const QString& sql);

/// Whether it only reads rows, so that a server can hand them out in portions.
bool IsPlainSelect(const QString& sql);

/// The names of columns and tables that a statement spells with capital letters, by their
/// lower-case form.
QHash<QString, QString> SpellingsIn(const QString& sql);
