#pragma once

#include "tracking/schema/table_names.h"

/// A text among the settings that all computers share (table SetariOVTarkon).
struct TTrackingSetting {
    QString Category;
    QString Name;

    QString Read(TDbConnection& connection, const TOVTarkonTableNames& names) const; ///< or empty
    void Write(TDbConnection& connection, const TOVTarkonTableNames& names,
               const QString& value) const;
};

/// What badge codes are hashed with: 64 hexadecimal digits, made with the database.
inline TTrackingSetting BadgeSalt() {
    return {"Utilizatori", "SareParola"};
}
/// What Utilizatori.Parola holds for a badge's code: 64 hexadecimal digits.
QString BadgeHash(const QString& code, const QString& salt);
