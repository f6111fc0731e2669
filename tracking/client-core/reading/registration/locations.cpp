#include "tracking/client-core/reading/registration/locations.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "tracking/schema/tables.h"

QString TextLocatiiTrecute(const TDataSet& row) {
    QString text = row.FieldByName("LocatiiTrecute").AsString();
    const QString location = row.FieldByName("Locatie").AsString();
    if (!location.isEmpty()) {
        if (!text.isEmpty())
            text += "\r\n";
        const QDateTime since = row.FieldByName("DataLocatie").AsDateTime();
        text += QString("%1 %2 (%3)")
                    .arg(since.toString("yyyy.MM.dd HH:mm:ss"), location,
                         row.FieldByName("Locatie_user").AsString());
    }
    const int length = LungimeLocatiiTrecute;
    return text.size() > length ? "..." + text.right(length - 3) : text;
}

void MutaInLocatie(TRowUpdate& update, const TDataSet& row, const QString& location,
                   const QString& user, const QDateTime& time) {
    if (const int size = row.FieldByName("Locatie").Size(); size > 0 && location.size() > size) {
        throw EDoNotSendException(ErrorText("A location has %s characters at most: %s",
                                            {QString::number(size), location}));
    }
    update.Set("Locatie", location);
    update.Set("DataLocatie", time);
    update.Set("Locatie_user", user);
    update.Set("LocatiiTrecute", TextLocatiiTrecute(row));
}

bool SetLocatie(TRowUpdate& update, const TDataSet& row, const QString& location,
                const QString& user, const QDateTime& time) {
    if (row.FieldByName("Locatie").AsString() == location)
        return false;
    MutaInLocatie(update, row, location, user, time);
    return true;
}
