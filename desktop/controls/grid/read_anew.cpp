#include "desktop/controls/grid/read_anew.h"

#include "desktop/controls/base/form_controls.h"
#include "platform/data/query.h"

void ReadRowAnew(TQuery& rows, const QString& fieldName) {
    // Not AsString, which has the noughts that the server adds to a decimal.
    const auto shown = [&] {
        if (!fieldName.isEmpty())
            return QStringList{rows.FieldByName(fieldName).Value().toString()};
        QStringList values;
        for (int i = 0; i < rows.FieldCount(); ++i)
            values.append(rows.Field(i).Value().toString());
        return values;
    };
    const QStringList seen = shown();
    rows.RefreshRecord();
    if (shown() != seen)
        throw EDoNotSendException(
            Tradus("Ce scrie aici s-a schimbat între timp. Verificați, apoi modificați din nou."));
}
