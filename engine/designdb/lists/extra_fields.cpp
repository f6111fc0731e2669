/*
 * Lets a plant add columns of its own to the tables of offers and orders. Each is described by a
 * row of `CampuriSupOfCom`, which is read into a `TCampSup`; from that come the SQL columns, the
 * lists of names to select, the table of descriptions for others and the values copied from one
 * list to the next. Edits wait in `db.utCampuriSupOfCom` until
 * `ActualizeazaToateTabeleleCuCampuriSupOfCom` has made their columns, and only then are written.
 * Code that reads a table therefore asks by its name, which leaves out fields whose columns aren't
 * there.
 */
#include "engine/designdb/lists/extra_fields.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/designdb/database.h"
#include "engine/designdb/schema/tables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/data/marks.h"
#include "foundation/data/packets.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/servers/server_values.h"
#include "platform/data/spelling.h"
#include "tracking/schema/tracking_database.h"

namespace {

/// The texts that a description has alike wherever it stands.
const std::pair<const char*, QString TCampSup::*> DescribingTexts[] = {
    {"UtilizatoriEditare", &TCampSup::UtilizatoriEditare},
    {"UtilizatoriVizualizare", &TCampSup::UtilizatoriVizualizare},
    {"ParametriAccesorii", &TCampSup::ParametriAccesorii},
    {"ListaOptiuniSel", &TCampSup::ListaOptiuniSel},
    {"VariabilaRaport", &TCampSup::VariabilaRaport},
    {"VarFormarePret", &TCampSup::VarFormarePret},
    {"FuncPostProcesare", &TCampSup::FuncPostProcesare},
};

/// Without moving the cursor, where a user may be editing. Older tables lack some columns.
TCampSup DescriptionAt(const TDataSet& table, int index) {
    const TRowView row = table.RowAt(index);
    // A column that the table lacks gives a null value, which ends as an empty text, a flag that
    // is off or a length of 0.
    const auto value = [&](const char* name) {
        const TField* field = table.FindField(name);
        return field ? row.Value(field->Index()) : QVariant();
    };
    const auto text = [&](const char* name) { return value(name).toString().trimmed(); };
    // A flag is a mark in a text column: "X" sets it, and so does whatever else isn't blank.
    const auto flag = [&](const char* name) { return !text(name).isEmpty(); };

    TCampSup field;
    field.Nume = text("Nume");
    field.Descriere = text("Descriere");
    field.Tip = text("Tip");
    field.Kind = TipCampDinDenumire(field.Tip);
    field.Lungime = value("Lungime").toInt();
    // Without this, a text with no length would get a column of size 0, and `InColumn` would cut
    // its values to nothing.
    if (field.Kind == TFieldKind::WideString && field.Lungime < 1)
        field.Lungime = 100;
    // Indexed by `TTipListaComanda`. The first place belongs to `tlNu`, so a table that is in none
    // of the lists shows no extra fields.
    field.Vizibil = {false, flag("VizibilInOferte"), flag("VizibilInComenzi"),
                     flag("VizibilInComenziEx")};
    field.Editabil = {false, flag("EditabilInOferte"), flag("EditabilInCom"),
                      flag("EditabilInComEx")};
    field.SeCopiazaDinOferteInCom = flag("SeCopiazaDinOferteInCom");
    field.SeCopiazaDinComInComEx = flag("SeCopiazaDinComInComEx");
    field.ListaValori = value("ListaValori").toByteArray();
    field.DoarListaValori = flag("DoarListaValori");
    field.SiPentruGalerix = flag("SiPentruGalerix");
    field.DataSiUserModif = flag("DataSiUserModif");
    for (const auto& [name, member] : DescribingTexts)
        field.*member = text(name);
    return field;
}

std::vector<TCampSup> DescriptionsOf(TDataSet& table) {
    table.Open();
    table.RecordCount(); // fetches them all
    std::vector<TCampSup> fields;
    for (int index = 0; index < table.RowCount(); ++index)
        fields.push_back(DescriptionAt(table, index));
    return fields;
}

// A query of its own sees what the database holds, without the edits that still wait in
// `utCampuriSupOfCom`. The difference between the two is what has changed.
std::vector<TCampSup> StoredDescriptions(TDateLoc& db) {
    if (!db.TableExists("CampuriSupOfCom"))
        return {};
    TQuery stored(db.ucDL);
    stored.SetSQL("SELECT * FROM CampuriSupOfCom");
    return DescriptionsOf(stored);
}

// A field "Culoare" with `DataSiUserModif` takes three columns: "Culoare", "Culoare_date" and
// "Culoare_user". Whoever makes, checks or lists columns goes through here, so that the three stay
// together.
std::vector<TColumnDef> ColumnsOf(const TCampSup& field) {
    std::vector<TColumnDef> columns{
        {field.Nume, {{.Kind = field.Kind, .Size = field.Lungime}, {}, {}}}};
    if (field.DataSiUserModif) {
        columns.push_back({field.Nume + "_date", column::DateTime()});
        columns.push_back({field.Nume + "_user", column::WideText(70)});
    }
    return columns;
}

/// Whether a column takes all that its description allows.
bool Suffices(const TFieldDef& present, const TColoanaSQL& wanted) {
    // A size of 0 or less counts as no limit. For a wanted 100, a column of 50 is too short and
    // one of 200 stays as it is: columns are widened, not narrowed.
    const bool isLongEnough = present.Size <= 0 || present.Size >= wanted.Size;
    // A yes or no is stored as a mark of one character, so a text column of whatever size will do.
    if (wanted.Kind == TFieldKind::Boolean)
        return IsTextKind(present.Kind);
    if (IsTextKind(wanted.Kind))
        return IsTextKind(present.Kind) && isLongEnough;
    if (IsWholeNumberKind(wanted.Kind))
        return IsNumberKind(present.Kind);
    // A whole-number column would lose the digits after the point, so a decimal field doesn't
    // accept it, while a whole number may stand in a decimal column.
    if (IsNumberKind(wanted.Kind))
        return IsNumberKind(present.Kind) && !IsWholeNumberKind(present.Kind) && isLongEnough;
    // A column of dates alone would drop the time, so it serves only a field that is itself a
    // date.
    if (IsDateTimeKind(wanted.Kind))
        return IsDateTimeKind(present.Kind) &&
               (present.Kind != TFieldKind::Date || wanted.Kind == TFieldKind::Date);
    return IsBlobKind(present.Kind) && !IsTextKind(present.Kind);
}

/// Whether a decimal number has room in its column, which has two digits after the point.
bool IsInRange(const TCampSup& field, double number) {
    // With a `Lungime` of 8, six digits stand before the point and the number must stay below 10^6
    // - 1 = 999999. The 1 taken off keeps a number such as 999999.999 from being rounded up to a
    // seventh digit. A length of 2 or less sets no limit.
    constexpr int decimals = 2;
    return std::isfinite(number) && (field.Lungime <= decimals ||
                                     std::abs(number) < std::pow(10, field.Lungime - decimals) - 1);
}

void MakeColumn(TDateLoc& db, TTableDef table, const TFieldDefs& present,
                const TColumnDef& column) {
    const auto isIt = [&](const TColumnDef& own) { return TSameName()(own.Name, column.Name); };
    if (std::ranges::any_of(table.Columns, isIt))
        return; // every plant's: it keeps its type
    // A missing column is added, and one that can't take all the values is retyped. The definition
    // given to `RetypeColumn` includes the extra column, which the table's own list doesn't have.
    // `table` is a copy, so the caller's definition stays as it was.
    const int index = present.IndexOf(column.Name);
    if (index < 0)
        AdaugaColoanaTabel(db.ucDL, table.Name, present, column.Name, column.Type.Definition);
    else if (!Suffices(present[index], column.Type.Definition))
        RetypeColumn(db.ucDL, table.Add({column}), column.Name);
}

/// Answers the names of the fields that can't be made.
QStringList MakeColumns(TDateLoc& db, const TTableDef& table, const std::vector<TCampSup>& fields) {
    const TTipListaComanda list = ListOfTable(table.Name);
    QStringList refused;
    std::optional<TFieldDefs> present;
    for (const TCampSup& field : fields) {
        if (!field.Vizibil[list] || !field.IsColumn())
            continue;
        // Asked for at the first field that needs it, so a table without extra fields costs no
        // query.
        if (!present)
            present = db.ucDL.Columns(table.Name);
        try {
            for (const TColumnDef& column : ColumnsOf(field))
                MakeColumn(db, table, *present, column);
        } catch (const EDatabaseError& error) {
            // Any other database error costs only this field: the user is told, and the rest go
            // on. The field counts as refused even when its first column was made and only its
            // "_date" or "_user" failed.
            if (error.Kind() == EDatabaseError::TKind::ConnectionLost)
                throw;
            db.FOVEng.ShowMessage(field.Nume + ": " + error.Message());
            refused.append(field.Nume);
        }
    }
    return refused;
}

// An empty list of users means everybody.
bool IsSeenBy(const TCampSup& field, const QString& user) {
    return field.UtilizatoriVizualizare.isEmpty() ||
           CreeazaListaDinText(field.UtilizatoriVizualizare).Contains(user);
}

// These names must match those that `ListaCDSCampuriSupOfCom` fills in. There is one `Editabil`,
// not three, because the table is made for a single list.
TFieldDefs DescriptionColumns() {
    using enum TFieldKind;
    return {{"Nume", String, 50},
            {"Descriere", String, 100},
            {"Tip", String, 30},
            {"Lungime", Int32},
            {"Editabil", Boolean},
            {"ListaValori", Blob},
            {"DoarListaValori", Boolean},
            {"DataSiUserModif", Boolean},
            {"UtilizatoriEditare", WideMemo},
            {"UtilizatoriVizualizare", WideMemo},
            {"ParametriAccesorii", WideString, 200},
            {"ListaOptiuniSel", WideString, 200},
            {"VariabilaRaport", WideString, 100},
            {"VarFormarePret", WideString, 100},
            {"FuncPostProcesare", WideString, 100}};
}

} // namespace

// Fits a value to the field's column. Text is cut to the length; for the other kinds, what can't
// be converted or has no room becomes a null of the right type instead of an error.
QVariant TCampSup::InColumn(const QVariant& value) const {
    const QString text = VariantToText(value);
    if (IsTextKind(Kind))
        return text.left(Lungime);
    if (Kind == TFieldKind::Boolean)
        return MarkFrom(value).left(1);
    const QVariant none = NullOf(Kind);
    if (text.trimmed().isEmpty())
        return none;
    try {
        if (IsDateTimeKind(Kind))
            return VariantToDateTime(value);
        if (IsWholeNumberKind(Kind)) {
            const qint64 number = VariantToInt64(value);
            // The cast back and forth finds numbers beyond 32 bits: 3000000000 doesn't survive it
            // and becomes null, not a wrapped negative number.
            return number == int(number) ? QVariant(int(number)) : none;
        }
        if (const double number = VariantToFloat(value); IsNumberKind(Kind))
            return IsInRange(*this, number) ? QVariant(number) : none;
    } catch (const EConvertError&) {
        // It is none of its kind.
    }
    // Reached after a failed conversion, and by kinds that are neither text, mark, date nor
    // number.
    return none;
}

// Offers and `ComenziEx` have many tables, known by a prefix that includes the "_", while
// `Comenzi` is a single one. So "oferte_1" gives `tlOferte`, and "ComenziEx" without its "_" gives
// `tlNu`.
TTipListaComanda ListOfTable(const QString& table) {
    if (table.startsWith("Oferte_", Qt::CaseInsensitive))
        return tlOferte;
    if (table.startsWith("ComenziEx_", Qt::CaseInsensitive))
        return tlComenziEx;
    return TSameName()(table, "Comenzi") ? tlComenzi : tlNu;
}

// Includes the edits that wait, whose columns may not exist yet.
std::vector<TCampSup> CampuriSup(TDateLoc& db) {
    return DescriptionsOf(db.utCampuriSupOfCom);
}

std::vector<TCampSup> CampuriSup(TDateLoc& db, TTipListaComanda list) {
    std::vector<TCampSup> fields;
    QStringList names;
    for (const TCampSup& field : CampuriSup(db)) {
        // Columns are the same whatever the case of their names, so of "Culoare" and "CULOARE"
        // only the first description counts; both would select one column twice.
        if (!field.Vizibil[list] || !field.IsColumn() ||
            names.contains(field.Nume, Qt::CaseInsensitive))
            continue;
        names.append(field.Nume);
        fields.push_back(field);
    }
    return fields;
}

// A field stays only when all of its columns are there: with "Culoare_user" missing, "Culoare"
// goes too. The columns come from the kept list, so after a change of tables `TableExistsReset`
// must run first. A missing table has no columns and thus no fields.
std::vector<TCampSup> CampuriSup(TDateLoc& db, const QString& table) {
    std::vector<TCampSup> fields = CampuriSup(db, ListOfTable(table));
    if (!fields.empty())
        std::erase_if(fields, [columns = db.Columns(table)](const TCampSup& field) {
            return std::ranges::any_of(ColumnsOf(field), [&](const TColumnDef& column) {
                return columns.IndexOf(column.Name) < 0;
            });
        });
    return fields;
}

// The names include the "_date" and "_user" columns. `doarCeleVizibile` leaves out the fields that
// the engine's user may not see.
QStringList ListaCampuriSupOfCom(TDateLoc& db, const QString& table, bool doarCeleVizibile) {
    QStringList names;
    for (const TCampSup& field : CampuriSup(db, table))
        if (!doarCeleVizibile || IsSeenBy(field, db.UserName()))
            for (const TColumnDef& column : ColumnsOf(field))
                names.append(column.Name);
    return names;
}

std::unique_ptr<TZDClientDataSet> ListaCDSCampuriSupOfCom(TDateLoc& db, TTipListaComanda list,
                                                          bool doarCelePentruGalerix) {
    auto table = std::make_unique<TZDClientDataSet>();
    table->FieldDefs() = DescriptionColumns();
    table->CreateDataSet();
    // The rows are the table's starting content, so they shouldn't stand in its log as changes.
    table->SetLogChanges(false);
    for (const TCampSup& field : CampuriSup(db, list)) {
        if (doarCelePentruGalerix && !field.SiPentruGalerix)
            continue;
        TRowValues values{{"Nume", field.Nume},
                          {"Descriere", field.Descriere},
                          {"Tip", field.Tip},
                          {"Lungime", field.Lungime},
                          {"Editabil", field.Editabil[list]},
                          {"ListaValori", field.ListaValori},
                          {"DoarListaValori", field.DoarListaValori},
                          {"DataSiUserModif", field.DataSiUserModif}};
        for (const auto& [name, member] : DescribingTexts)
            values.append({name, field.*member});
        AppendRow(*table, values);
    }
    table->First();
    // Answers null, not an empty table, when no field qualifies; callers must test for it.
    return table->IsEmpty() ? nullptr : std::move(table);
}

// Works from the descriptions in the database, not from edits that wait, and on one table only.
// Fields that can't be made are reported by `MakeColumns`; their names aren't needed here, since
// no description is written.
void ActualizeazaCampuriSupOfCom(TDateLoc& db, const TTableDef& table) {
    if (ListOfTable(table.Name) != tlNu)
        MakeColumns(db, table, StoredDescriptions(db));
}

void ActualizeazaToateTabeleleCuCampuriSupOfCom(TDateLoc& db, bool toateCampurile) {
    db.FOVEng.ExecutaPostOK(db.utCampuriSupOfCom, true);
    std::vector<TCampSup> fields = CampuriSup(db);
    // Descriptions equal to their stored row are dropped, which leaves the new and the changed
    // ones. One refused earlier was never written, so it differs still and is tried again.
    if (!toateCampurile)
        for (const TCampSup& unchanged : StoredDescriptions(db))
            std::erase(fields, unchanged);
    for (const TCampSup& field : fields) {
        if (field.IsColumn())
            RegisterSpellings({{"Comenzi", ColumnsOf(field), {}}});
        else if (!IsIdentifier(field.Nume))
            db.FOVEng.ShowMessage(QString("The extra field \"%1\" is left out: its name may have "
                                          "only letters, digits and \"_\"")
                                      .arg(field.Nume));
    }

    // The columns first: a description without its column would spoil every list. Until that can be
    // made, its edit waits.
    QStringList refused;
    if (!fields.empty()) {
        // One lock covers the work on all tables and is released at the end of this block.
        const TSchemaLock lock(db);
        for (const TPresentTable& table : PresentTables(db))
            refused += MakeColumns(db, table.Def, fields);
        // Without this the kept lists of columns would lack the new ones, and `CampuriSup` by
        // table would leave out the fields just made.
        db.TableExistsReset();
    }
    const int name = db.utCampuriSupOfCom.FieldByName("Nume").Index();
    // Rows for which this answers true are held back. Names are compared trimmed and without case,
    // as `refused` has them trimmed by `DescriptionAt`.
    db.utCampuriSupOfCom.ApplyUpdates([&](const TRowView& row) {
        return refused.contains(row.AsString(name).trimmed(), Qt::CaseInsensitive);
    });
}

// Merges descriptions that came from outside into the table being edited. Nothing reaches the
// database here: the posts wait for `ActualizeazaToateTabeleleCuCampuriSupOfCom`.
void AdaugaCampuriSupDinBDGalerix(TDateLoc& db, TDataSet& descriptions) {
    TQuery& own = db.utCampuriSupOfCom;
    own.Open();
    for (descriptions.First(); !descriptions.Eof(); descriptions.Next()) {
        const auto flag = [&](const char* name) {
            return MarkIf(CitesteCampBoolean(descriptions, name));
        };
        // Incoming fields are for offers, so they are shown there, and their single `Editabil`
        // becomes `EditabilInOferte`. The marks for the two order lists aren't among the values,
        // so a known field keeps its own.
        TRowValues values{{"VizibilInOferte", "X"},
                          {"EditabilInOferte", flag("Editabil")},
                          {"DoarListaValori", flag("DoarListaValori")},
                          {"DataSiUserModif", flag("DataSiUserModif")}};
        for (const char* name : {"Descriere", "Tip", "Lungime", "ListaValori"})
            values.append({name, CitesteCampVariant(descriptions, name)});
        for (const auto& [name, member] : DescribingTexts)
            values.append({name, CitesteCampString(descriptions, name).trimmed()});

        const QString name = descriptions.FieldByName("Nume").AsString();
        // A known name changes its row, keeping the spelling it has; only an unknown one adds a
        // row.
        if (own.Locate("Nume", name, TLocateOption::CaseInsensitive))
            ChangeRow(own, values);
        else
            AppendRow(own, values << TColumnValue{"Nume", name});
    }
}

void PreiaCampuriSupOferta(TDateLoc& db) {
    const QString file = "!CampuriSupOferta.cds";
    const bool hasCome = db.FOVEng.BazaDateDisponibila() && db.FOVEng.DateCache().FileExists(file);
    if (hasCome) {
        TZDClientDataSet descriptions;
        db.FOVEng.DateCache().OpenTable(descriptions, file);
        AdaugaCampuriSupDinBDGalerix(db, descriptions);
    }
    // Runs even when no file has come, so every start checks the columns of all fields.
    ActualizeazaToateTabeleleCuCampuriSupOfCom(db, true);
    // The file goes only when no edit waits any more. If a column was refused, the file stays and
    // is merged again next time, which does no harm because names that are known only change their
    // row.
    if (hasCome && !db.utCampuriSupOfCom.UpdatesPending()) {
        db.FOVEng.DateCache().DeleteFile(file);
        try {
            db.FOVEng.DateCache().ArhivaOV_SaveMemoryArchive();
        } catch (const EFileError& error) { // it comes again at the next start
            db.FOVEng.AddToLog(error.Message());
        }
    }
}

// Rebuilds the lists of choices from nothing, so those of removed fields vanish. Unlike
// `DescriptionsOf`, it moves the cursor of `utCampuriSupOfCom` and leaves it at the end.
void RefaceListeCodDenCampuriSup(TDateLoc& db) {
    TNameListaCodDenList& lists = db.FOVEng.StrLists().ListeCodDenCampuriSup;
    lists = {};
    TQuery& fields = db.utCampuriSupOfCom;
    fields.Open();
    for (fields.First(); !fields.Eof(); fields.Next()) {
        const auto values = CDSDinCampBlob(fields.FieldByName("ListaValori"), true);
        if (values && !values->IsEmpty())
            lists.Add(fields.FieldByName("Nume").AsString(), std::make_unique<TListaCodDen>())
                .RefaceListaCodDen(*values);
    }
}

// Gives the translations the description as the readable name of the field, whichever list it is
// in.
void CompleteazaCampuriInTraducere(TDateLoc& db) {
    for (const TCampSup& field : CampuriSup(db))
        if (!field.Descriere.isEmpty())
            db.FOVEng.TrsEng().TS().FTrsFN.AddFieldName(field.Nume, field.Descriere);
}

// Gathers what an order takes over from its offer, or with another `transfer` what a `ComenziEx`
// row takes from its order. A field must be shown in both lists and be marked for copying. Nulls
// are left out, and so are the gathered fields, which the next function handles.
TRowValues CopiereCampuriSupDinTabelInTabel(TDateLoc& db, TTipTransferCampuriSup transfer,
                                            const TDataSet& source) {
    const bool isOfOffer = transfer == ttcsOfCom;
    TRowValues values;
    for (const TCampSup& field : CampuriSup(db, isOfOffer ? tlOferte : tlComenzi)) {
        const bool isCopied = isOfOffer
                                  ? field.Vizibil[tlComenzi] && field.SeCopiazaDinOferteInCom
                                  : field.Vizibil[tlComenziEx] && field.SeCopiazaDinComInComEx;
        if (isCopied && !field.IsGathered() && !source.FieldByName(field.Nume).IsNull())
            values.append({field.Nume, source.FieldByName(field.Nume).Value()});
    }
    return values;
}

// The counterpart for gathered fields alone. It needs no mark for copying, and a source without
// the column is passed over, because `FindField` answers null where `FieldByName` would raise.
TRowValues CopiereCampuriSupParamAccSiOptSelDinTabelInTabel(TDateLoc& db, const TDataSet& source) {
    TRowValues values;
    for (const TCampSup& field : CampuriSup(db, tlComenziEx))
        if (const TField* value = source.FindField(field.Nume);
            field.IsGathered() && value && !value->IsNull())
            values.append({field.Nume, value->Value()});
    return values;
}
