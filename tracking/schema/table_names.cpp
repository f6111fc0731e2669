#include "tracking/schema/table_names.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/spelling.h"

namespace {

QString Qualifier(TDialect dialect, const QString& designDatabase) {
    // Existing installations have only such names, since statements write them without quotes.
    if (!IsPlainName(designDatabase))
        throw Exception(ErrorText("'%s' can't be the name of a database", {designDatabase}));
    return TrackingDatabase(dialect, designDatabase) +
           (dialect == TDialect::SqlServer ? ".dbo." : ".");
}

} // namespace

QString TrackingDatabase(TDialect dialect, const QString& designDatabase) {
    return dialect == TDialect::PostgreSql ? "ovtarkon" : designDatabase + "_ovtarkon";
}

TOVTarkonTableNames::TOVTarkonTableNames(TDialect dialect, const QString& designDatabase)
    : SQL_DB(Qualifier(dialect, designDatabase)) {}
