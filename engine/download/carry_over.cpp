/*
 * Brings the installation's own values from the current catalogue into a new one. The server
 * parameters are merged first, which also tests the supplier: with another one nothing is written.
 * Then the rows of two tables of additions are matched by set and key, and the archive is saved
 * once, after both.
 */
#include "engine/download/carry_over.h"

#include "engine/download/server_parameters.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/text/texts.h"

namespace {

bool PreiaParametriInBDNoua(TFolderCache& current, TFolderCache& fresh,
                            const QString& supplierCode) {
    const TStringList received = LoadServerBDParamsFromSpecificDB(fresh);
    if (received.Value("CodFurnizor") != supplierCode)
        return false;
    // The current parameters are the base and four come from the new catalogue, so IDBazaDate
    // names the database that was received.
    TStringList params = LoadServerBDParamsFromSpecificDB(current);
    for (const char* name : {"Server", "IDBazaDate", "CoteGeam", "EditareDealer"})
        params.SetValue(name, received.Value(name));
    if (params.Value("CodFurnizor").isEmpty())
        params.SetValue("CodFurnizor", supplierCode);
    SaveServerBDParamsInSpecificDB(fresh, params);
    return true;
}

/// Lines such as `Montaj "Fitting" = 12;` are the same addition when they agree before the quote.
QString WithOwnValues(const QString& additions, const QString& ownAdditions) {
    TStringList lines, ownLines;
    lines.SetText(additions);
    ownLines.SetText(ownAdditions);
    for (int i = 0; i < lines.Count(); ++i) {
        const QString line = lines[i];
        const QString name = TextInainteDeGhilimele(line);
        for (const QString& own : ownLines) {
            // With 12 in the new line and 15 in the own one, the line keeps its new name and takes
            // 15. The last own line that agrees wins; own lines without a counterpart are dropped.
            if (!name.isEmpty() && !name.compare(TextInainteDeGhilimele(own), Qt::CaseInsensitive))
                lines.Set(i, NumeInainteDeEgal(line) + " = " + ValoareDupaEgal(own));
        }
    }
    return lines.Text();
}

void PastreazaAdausuri(TFolderCache& current, TFolderCache& fresh, const QString& fileName,
                       const QString& fieldName) {
    if (!current.FileExists(fileName) || !fresh.FileExists(fileName))
        return;
    TZDClientDataSet own, table;
    current.OpenTable(own, fileName);
    fresh.OpenTable(table, fileName);
    table.SetLogChanges(false);
    // The tables name their key column differently; the own table decides which is used for both.
    const QString keyName = own.FindField("Serie") ? "Serie" : "Cod";
    // FindKey searches by this index, so its values must come in the same order: set, then key.
    own.SetIndexFieldNames("DenumireSet;" + keyName);

    const TField& set = table.FieldByName("DenumireSet");
    const TField& key = table.FieldByName(keyName);
    const TField& ownAdditions = own.FieldByName(fieldName);
    TField& additions = table.FieldByName(fieldName);
    for (table.First(); !table.Eof(); table.Next()) {
        // A row that the current catalogue lacks keeps the supplier's values.
        if (!own.FindKey({set.Value(), key.Value()}))
            continue;
        table.Edit();
        additions.SetValue(WithOwnValues(additions.AsString(), ownAdditions.AsString()));
        table.Post();
    }
    fresh.SaveTable(table, fileName);
}

} // namespace

void CarryOverToNewCatalogue(TFolderCache& current, TFolderCache& fresh,
                             const QString& supplierCode) {
    if (!PreiaParametriInBDNoua(current, fresh, supplierCode))
        return;
    PastreazaAdausuri(current, fresh, "AdausuriMontaj.cds", "Adausuri");
    PastreazaAdausuri(current, fresh, "AdausuriAccesorii.cds", "AdausuriMontaj");
    fresh.ArhivaOV_SaveMemoryArchive();
}
