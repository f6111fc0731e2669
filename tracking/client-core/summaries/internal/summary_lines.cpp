#include "tracking/client-core/summaries/internal/summary_lines.h"

#include "platform/data/rows/row_builder.h"
#include "tracking/client-core/connection/connection.h"

TLiniiCentralizator::TLiniiCentralizator(TOVConnection& connection)
    : TQuery(connection.ucDL()), FConnection(connection) {}

void TLiniiCentralizator::StoreRow() {
    const QString user = FConnection.UserNameTarkon().isEmpty() ? FConnection.UserNameOV()
                                                                : FConnection.UserNameTarkon();
    const QDateTime now = FConnection.DataDePeServer();
    for (int i = 0; State() == TDataSetState::Edit && i < FieldCount(); ++i) {
        const TField* date = FindField(Field(i).Name() + "_date");
        const TField* author = FindField(Field(i).Name() + "_user");
        if (!date || !author || OldRow().Value(i) == Field(i).Value())
            continue;
        EditedRow().SetValue(date->Index(), now);
        EditedRow().SetValue(author->Index(), user);
    }
    TQuery::StoreRow();
}
