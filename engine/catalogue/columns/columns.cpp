/*
 * Finds the columns of a catalogue table by its kind, by its file's name or, for a table kept in a
 * blob, by the name of the blob's column. A kind is handed to one topic after another until one of
 * them returns columns. A file's name is first held against the tables that have no kind, and only
 * then turned into a kind. An empty set stands for "unknown" throughout, which is why the lookups
 * test Count().
 */
#include "engine/catalogue/columns/columns.h"

#include "engine/catalogue/columns/column_groups.h"

namespace {

// Full names are compared with their extension, the last two by their beginning only, so one
// layout serves a whole folder of translations. Letter case doesn't count.
TFieldDefs ColumnsOfKindlessTable(const QString& name) {
    using namespace Column;
    const auto is = [&](const char* other) { return !name.compare(other, Qt::CaseInsensitive); };
    const TGroup offerChoice =
        Join({Ascii(10, "Ordine"), Text(50, "Grupa Denumire"), Text(80, "DbImage")});
    if (is("OV_Ver.cds"))
        return Table({Whole("Ver")});
    if (is("SetariDate.cds")) // as TSetariDateCDS keeps it
        return Table({Text(100, "Categorie Denumire"), AsciiLines("ValAnsiStr"), Lines("ValStr"),
                      Whole("ValInt"), Real("ValFloat"), Mark("ValBool")});
    if (is("FiltreOfertarePeSisteme.cds"))
        return Table({offerChoice});
    if (is("FormeOfertarePeSisteme.cds"))
        return Table({offerChoice, Lines("XML SubSerii")});
    if (is("ScriptTrsTables.cds"))
        return Table({Text(100, "TableName"), Text(50, "FieldName")});
    if (name.startsWith("Translation\\", Qt::CaseInsensitive))
        return Table({Text(100, "Nume"), Whole("CodGrupa"), Lines("Text TextTran"),
                      Text(100, "Origine"), Mark("Raport")});
    if (name.startsWith("AccesoriiCuloriApl", Qt::CaseInsensitive))
        return Table({Text(50, "Culoare"), Text(20, "CodCuloare"), Text(1, "ExVizualizare"),
                      Whole("RGB"), Text(80, "DbImage"),
                      Real("tau_FactorTransmisieExt rho_FactorReflexieExt")});
    return {};
}

} // namespace

TFieldDefs CatalogueColumns(TTabelBazaDate kind) {
    // The first topic with columns wins, so a kind listed in two topics would get those of the
    // earlier one.
    for (const auto topic : {SeriesColumns, ProfileColumns, GlassColumns, HardwareColumns,
                             AccessoryColumns, PriceColumns, ReportColumns}) {
        if (const TFieldDefs columns = topic(kind); columns.Count() > 0)
            return columns;
    }
    return {};
}

TFieldDefs CatalogueColumns(const QString& fileName) {
    // This has to come first: a name that begins with AccesoriiCuloriApl gets its own columns,
    // even if its end looks like that of a series' table.
    if (const TFieldDefs columns = ColumnsOfKindlessTable(fileName); columns.Count() > 0)
        return columns;
    const std::optional<TTabelBazaDate> kind = KindOfTableFile(fileName);
    return kind ? CatalogueColumns(*kind) : TFieldDefs();
}

TFieldDefs NestedTableColumns(const QString& columnName) {
    using namespace Column;
    // Ten points, X0 Y0 to X9 Y9, make 20 columns; DiagramaGreutate has 21 with KgPerMP.
    const TGroup polygon = Whole(Numbered("X%1 Y%1", 0, 9)); // sash widths and heights
    const std::pair<const char*, TGroup> tables[] = {
        // How a mullion's ends are fixed
        {"PrindereBandou",
         Join({Whole("TipPrindere"), Text(250, "Profile"), Text(30, "Cod CodInlocuireBnd"),
               Real("C_Otel C_Bandou"), Lines("Functii")})},
        // The strikers of a piece of hardware
        {"cdsBlocatori", Join({Of(TFieldKind::Int16, "IndexCota"), Real("Cota"), Text(30, "Cod"),
                               Mark("StDr"), SizeRange(), Lines("Functii"), Mark("PtPrelungiri")})},
        // The sizes that a hinge carries, and that a sash is made in
        {"DiagramaGreutate", Join({Real("KgPerMP"), polygon})},
        {"LimitaGenerala", polygon},
        {"ClasaVant", Join({Whole("ClasaVant"), polygon})},
        {"GrosimeGeam", Join({Whole("GrosimeGeam"), polygon})},
        // An accessory's prices: widths in the first row, then a row for each height
        {"Tabel", Real("H " + Numbered("C%1", 1, 50))},
        {"ScriptParams", Join({Text(100, "Name"), Lines("Value"), Ascii(10, "Type")})},
    };
    // Only the name is compared. ClasaVant and GrosimeGeam name a blob and also a whole-number
    // column inside its table, so the caller must know that it holds the blob.
    for (const auto& [name, columns] : tables) {
        if (columnName.compare(name, Qt::CaseInsensitive) == 0)
            return Table({columns});
    }
    return {};
}
