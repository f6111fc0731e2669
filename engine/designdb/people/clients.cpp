/*
 * Reads and writes client rows, and finds a client's IDUnicClient by tax number or client code.
 * One list pairs the text columns with the fields of TDateClient and drives both directions, while
 * the date and the legal person mark are handled apart.
 */
#include "engine/designdb/people/clients.h"

#include "engine/core/engine_base.h"
#include "engine/designdb/database.h"
#include "engine/designdb/statements.h"
#include "foundation/data/marks.h"

namespace {

// A text column added here is both read and written; one left out is neither. Column and field
// names may differ, as with CategorieClient.
const std::pair<const char*, QString TDateClient::*> ClientTexts[] = {
    {"Titlu", &TDateClient::Titlu},
    {"Nume1", &TDateClient::Nume1},
    {"Nume2", &TDateClient::Nume2},
    {"Nume3", &TDateClient::Nume3},
    {"Tel", &TDateClient::Tel},
    {"Mobil", &TDateClient::Mobil},
    {"Fax", &TDateClient::Fax},
    {"eMail", &TDateClient::eMail},
    {"Strada", &TDateClient::Strada},
    {"CodPostal", &TDateClient::CodPostal},
    {"Oras", &TDateClient::Oras},
    {"Judet", &TDateClient::Judet},
    {"Tara", &TDateClient::Tara},
    {"CodClient", &TDateClient::CodClient},
    {"CIF", &TDateClient::CIF},
    {"NrRegCom", &TDateClient::NrRegCom},
    {"CategorieClient", &TDateClient::Categorie},
};

/// Servers may compare without regard to letter case.
std::optional<QString> ClientWith(TDateLoc& db, const QString& column, const QString& value) {
    TQuery rows(db.ucDL);
    OpenRow(rows, "Clienti", {column, value});
    // The query may also bring rows that differ in letter case, say "ab1" for "AB1". Locate picks
    // the one that really matches, or none.
    if (!rows.Locate(column, value))
        return {};
    return rows.FieldByName("IDUnicClient").AsString();
}

} // namespace

std::optional<QString> CIFClientExistentSQL(TDateLoc& db, const QString& cif) {
    // Blanks are only tested for: a number with spaces around it is looked up as it stands.
    return cif.trimmed().isEmpty() ? std::nullopt : ClientWith(db, "CIF", cif);
}

std::optional<QString> CodClientExistentSQL(TDateLoc& db, const QString& codClient) {
    return ClientWith(db, "CodClient", codClient);
}

bool CitesteDateClientDinTabel(TDateLoc& db, const QString& idUnicClient, TDateClient& client) {
    try {
        TQuery row(db.ucDL);
        if (!OpenRow(row, "Clienti", {"IDUnicClient", idUnicClient}))
            return false;
        // Filled apart and copied over only once every column is read, so a failure halfway leaves
        // the caller's client untouched. The copy replaces the whole record, including any field
        // not read here.
        TDateClient read;
        for (const auto& [column, member] : ClientTexts)
            read.*member = row.FieldByName(column).AsString();
        read.DataCreare = row.FieldByName("DataCreare").AsDateTime();
        // Any text in the column counts as yes.
        read.PersoanaJuridica = !row.FieldByName("PersoanaJuridica").AsString().isEmpty();
        client = read;
        return true;
    } catch (const EDatabaseError& error) {
        LogUnlessConnectionLost(db.FOVEng, error);
        return false;
    }
}

void InregistreazaClientInBazaDeDate(TDateLoc& db, const QString& idUnicClient,
                                     const TDateClient& client, bool chiarDacaMaiExista) {
    TRowValues values{{"DataCreare", client.DataCreare},
                      {"PersoanaJuridica", MarkIf(client.PersoanaJuridica)}};
    for (const auto& [column, member] : ClientTexts)
        values.append({column, client.*member});

    const TTableRows clients(db, "Clienti");
    const TColumnValue key{"IDUnicClient", idUnicClient};
    // The key joins the values only for a new row; an update uses it just to find the row. An
    // existing client is skipped without notice if overwriting wasn't asked for.
    if (!RowExists(db.ucDL, "Clienti", key))
        clients.Insert(values << key).Run(db.ucDL);
    else if (chiarDacaMaiExista)
        clients.Update(values, key).Run(db.ucDL);
}
