#include "platform/data/row_reader.h"

#include "platform/data/rows/row_store.h"
#include "platform/data/servers/statement_pool.h"

struct TRowReader::TState {
    TRunningStatement Statement;
    std::optional<TRowLayout> Layout;
    std::optional<TRowBuilder> Row;
};

TRowReader::TRowReader(TDbConnection& connection, const QString& sql, const QVariantList& values,
                       int fetchRows)
    : FState(new TState{{connection.Statements(), sql}, {}, {}}) {
    TRunningStatement& statement = FState->Statement;
    statement.Execute(NumberedValues(statement.Places(), values), fetchRows);
    FState->Layout.emplace(statement.Columns(), InstalledCodePage);
    FState->Row.emplace(*FState->Layout);
}

TRowReader::~TRowReader() = default;

const TFieldDefs& TRowReader::Fields() const {
    return FState->Statement.Columns();
}

bool TRowReader::Next() {
    FState->Row->Clear();
    return FState->Statement.Read(*FState->Row);
}

TRowView TRowReader::Row() const {
    return TRowView(*FState->Row);
}
