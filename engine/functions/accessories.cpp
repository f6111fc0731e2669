/*
 * Finds the colour of an accessory that suits its parent's colour, and provides the accessories
 * table in a form that can be edited. The colour searches work by moving cursors: a successful
 * search leaves the colour table, and where needed the accessories table, on the row found, and
 * callers read it from there. The editable table takes its fields from the stored file and adds a
 * price with taxes and a short summary, both calculated for each row. A summary typed by the user
 * is held in FEXPEditat until the row is posted or cancelled.
 */
#include "engine/functions/accessories.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/tables.h"
#include "foundation/data/packets.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

namespace {

// The widths of a size table fill the columns C1 to C50, after the height in column 0.
constexpr int widthsInSizeTable = 50;
constexpr int summaryLength = 50;

// Both foils have to match, the inner and the outer; one of them alone finds nothing.
bool LocateParentFoils(TDataSet& colours, const TCuloareSimplu& parent) {
    return colours.Locate("CuloareInt;CuloareExt", {parent.AplInt, parent.AplExt});
}

/// Tells the user when the file is missing.
bool OpenAccessoryColours(const TOVEngineBase& engine, const QString& tableName,
                          TZDClientDataSet& colours) {
    const QString fileName = "AccesoriiCulori" + tableName + ".cds";
    // With this option a missing file leaves the table closed, and that is what the check below
    // relies on.
    engine.DateCache().OpenTable(colours, fileName, TFisierLipsa::InchideTabelul);
    if (!colours.Active())
        engine.ShowMessage(FormatText(engine.RS().rsNuExistaInBazaDeDate, {"", "", fileName}));
    return colours.Active();
}

/// "X=(500...1500), Y=(400...900)"
QString RangeOfSizeTable(const TOVTrsStringsV2& rs, const QByteArray& packet) {
    const auto table = CreazaTabAcc();
    IncarcaCDSDinStreamCompatibil(*table, packet);
    const int rows = table->RecordCount();
    if (rows == 0)
        return rs.rsNuEsteDefinitTabelulAcc;
    const TRowView widths = table->RowAt(0);
    double widest = widths.AsFloat(1);
    for (int column = 2; column <= widthsInSizeTable; ++column)
        widest = std::max(widest, widths.AsFloat(column));
    // With one row, min(1, 0) picks row 0, so nothing is read past the end and the loop below
    // doesn't run.
    const double firstHeight = table->RowAt(std::min(1, rows - 1)).AsFloat(0);
    double highest = firstHeight;
    for (int row = 2; row < rows; ++row)
        highest = std::max(highest, table->RowAt(row).AsFloat(0));
    const auto text = [](double size) {
        return RealInTextCuSeparator(size, QLocale().decimalPoint().front());
    };
    // A single arg call with four values replaces the places in one pass, so no inserted text is
    // searched for places again.
    return QString("X=(%1...%2), Y=(%3...%4)")
        .arg(text(widths.AsFloat(1)), text(widest), text(firstHeight), text(highest));
}

// Accepts whole numbers and dates in general but leaves out Int64 and TimeStamp, which the two
// families would otherwise let in.
bool CanBeEditedAsAccessory(TFieldKind kind) {
    using enum TFieldKind;
    return IsTextKind(kind) || IsBlobKind(kind) || (IsWholeNumberKind(kind) && kind != Int64) ||
           (IsDateTimeKind(kind) && kind != TimeStamp) || kind == Float || kind == Currency ||
           kind == Single;
}

} // namespace

// Colours

bool CautaCuloareAccDupaCuloareParinte(TDataSet& colours, const TCuloareSimplu& parent) {
    // Tries the foils first and falls back on the base colour. A parent on a White base whose
    // foils are not in the table is thus still found as White.
    return (parent.AreCuloriAplicate() && LocateParentFoils(colours, parent)) ||
           colours.Locate("Culoare", parent.Baza);
}

// Has no fallback: when a parent has foils and the table lacks them, nothing is found, even if its
// base colour is there.
bool CautaCuloareAccDupaCuloareParinteInModStrict(TDataSet& colours, const TCuloareSimplu& parent) {
    return parent.AreCuloriAplicate() ? LocateParentFoils(colours, parent)
                                      : colours.Locate("Culoare", parent.Baza);
}

// Returns true with the cursor on the colour found. On false the table may be closed, when the
// accessory has no colours or the file is missing, or open without a match. The filter stays on
// for the caller.
bool DeschideSiPozitioneazaTabelCuloriAcc(const TOVEngineBase& engine, const QString& name,
                                          const TCuloareSimplu& parent, TZDClientDataSet& colours) {
    TDataSet& accessories = *engine.TabConsDeb().cdsAccesorii;
    // Made before the search but read after it: it shows whichever row is current at the time.
    const TCurrentRow accessory(accessories);
    if (!accessories.Locate("Denumire", name) || !accessory.IsMarked("TabelCulori")) {
        colours.Close();
        return false;
    }
    if (!OpenAccessoryColours(engine, accessory.Text("TabelCulori"), colours))
        return false;
    // The outer parentheses matter once a category is put in front: AND binds more tightly than
    // OR, so without them hidden-mark tests would escape the category.
    QString filter = "(ExVizualizare IS NULL OR ExVizualizare='')";
    if (const QString category = accessory.Text("CategorieCuloare"); !category.isEmpty())
        filter.prepend("(CategorieCuloare=" + TextPentruFiltru(category) + ") AND ");
    // Set before the search, so that a row left out by the filter can't be found.
    colours.SetFilter(filter);
    colours.SetFiltered(true);
    return CautaCuloareAccDupaCuloareParinte(colours, parent);
}

// Returns the name of the colour and leaves accessories on the row for that colour's category. An
// accessory that has to follow its parent throws when no exact colour or category exists; for the
// others the result is then empty.
std::optional<QString> CautaAccDupaCodSiCuloare(const TOVEngineBase& engine, TDataSet& accessories,
                                                const QString& code, const TCuloareSimplu& parent) {
    const TOVTrsStringsV2& rs = engine.RS();
    if (!accessories.Locate("Cod_Mag", code)) {
        engine.ShowMessage(FormatText(rs.rsNuExistaAccCuCodX, {code}));
        return std::nullopt;
    }
    const TCurrentRow accessory(accessories);
    TZDClientDataSet colours;
    if (!accessory.IsMarked("TabelCulori") ||
        !OpenAccessoryColours(engine, accessory.Text("TabelCulori"), colours))
        return std::nullopt;

    // Read before the second search in accessories, which moves the cursor to another row.
    const bool followsParent = accessory.IsMarked("SchimbAutoCuloare");
    if (followsParent && !CautaCuloareAccDupaCuloareParinteInModStrict(colours, parent))
        throw EDoNotSendException('"' + accessory.Text("Denumire") + "\": " +
                                  FormatText(rs.rsNuExistaCuloareaX, {parent.CuloareCompleta()}));
    if (!followsParent && !CautaCuloareAccDupaCuloareParinte(colours, parent))
        return std::nullopt;

    const QString category = TCurrentRow(colours).Text("CategorieCuloare");
    // One code may have several rows that differ in category, so the row for the category of the
    // colour found is looked up here.
    if (accessories.Locate("Cod_Mag;CategorieCuloare", {code, category}))
        return TCurrentRow(colours).Text("Culoare");
    if (followsParent)
        throw EDoNotSendException(FormatText(rs.rsNuExistaAccCuCodXCatCulX, {code, category}));
    return std::nullopt;
}

// Editing the catalogue

std::unique_ptr<TZDClientDataSet> CreazaTabAcc() {
    // The layout has to agree with RangeOfSizeTable, which loads stored tables into it and reads
    // them by column number.
    auto table = std::make_unique<TZDClientDataSet>();
    table->FieldDefs().Add("H", TFieldKind::Float);
    for (int column = 1; column <= widthsInSizeTable; ++column)
        table->FieldDefs().Add('C' + QString::number(column), TFieldKind::Float);
    // Switched off before the data set is created, so that no change log is kept for it.
    table->SetLogChanges(false);
    table->CreateDataSet();
    return table;
}

// Opens the file twice: first into a plain table to learn its fields, then into this one. The
// calculated fields have to be defined in between, before the rows are loaded.
TCdsAccesorii::TCdsAccesorii(const TOVEngineBase& engine) : FOVEng(engine) {
    BeforePost = [this](TDataSet&) { cdsAccesoriiBeforePost(); };
    // Without this the text typed for one row would remain pending and be shown or stored for the
    // next one edited.
    AfterPost = AfterCancel = [this](TDataSet&) { FEXPEditat.reset(); };
    const QString fileName = TableFileName(tabAccesorii);
    TZDClientDataSet stored;
    engine.DateCache().OpenTable(stored, fileName);
    CopiazaCampuriAccesoriiPlusCeleCalculate(stored);
    engine.DateCache().OpenTable(*this, fileName);
}

void TCdsAccesorii::CopiazaCampuriAccesoriiPlusCeleCalculate(const TClientDataSet& source) {
    // Checks all the fields before the definitions are touched, so an unsupported type throws with
    // this table unchanged.
    for (const TFieldDef& field : source.FieldDefs()) {
        if (!CanBeEditedAsAccessory(field.Kind))
            throw Exception("Tip camp Accesorii necunoscut!");
    }
    FieldDefs() = source.FieldDefs();
    const auto price = [this](const TRowView& row) {
        const double withTaxes = PretCuTaxe(*this, row);
        // A price of zero or less becomes null, so the field is empty instead of showing 0.
        return withTaxes > 0 ? QVariant(withTaxes) : QVariant();
    };
    const auto summary = [this](const TRowView& row) {
        // A row view without a record is the one being edited. It shows the typed text, while the
        // other rows show their calculated summary, cut to the size of the field.
        const bool isEditedRow = FEXPEditat && !row.Record();
        return QVariant(isEditedRow ? *FEXPEditat : CalculeazaEXP(row).left(summaryLength));
    };
    AddCalculatedField({.Name = "PretCuTaxe", .Kind = TFieldKind::Float, .Calculate = price});
    AddCalculatedField({.Name = "EXP",
                        .Kind = TFieldKind::WideString,
                        .Size = summaryLength,
                        .Calculate = summary});
}

// The unit in UM decides what the summary shows, whatever its case: an expression, the functions
// or the range of the size table. Any other unit gives an empty text.
QString TCdsAccesorii::CalculeazaEXP(const TRowView& row) const {
    const auto column = [&](const char* name) { return FieldByName(name).Index(); };
    const QString unit = row.AsString(column("UM")).toLower();
    if (unit == u"ex" || unit == u"functii")
        return row.AsString(column(unit == u"ex" ? "EXPRESIE" : "Functii"));
    if (unit == u"tabel" || unit == u"tab")
        return RangeOfSizeTable(FOVEng.RS(), row.AsBytes(column("Tabel")));
    return {};
}

void TCdsAccesorii::SetEXP(const QString& text) {
    TField& unit = FieldByName("UM");
    unit.SetValue(unit.Value()); // the row counts as changed, and has to be in editing
    // Kept after the unit has been set, so if that throws no text is left pending.
    FEXPEditat = text;
}

void TCdsAccesorii::cdsAccesoriiBeforePost() {
    // The typed text becomes the expression just for the unit ex. With another unit it is dropped
    // once the row has been posted.
    if (FEXPEditat && FieldByName("UM").AsString().toLower() == u"ex")
        FieldByName("EXPRESIE").SetValue(*FEXPEditat);
}

// Turns a duplicate key into a message and false, so the caller can let the user correct the row.
// Other database errors are passed on.
bool TCdsAccesorii::PostOK() {
    try {
        Post();
        return true;
    } catch (const EDatabaseError& error) {
        if (error.Kind() != EDatabaseError::TKind::KeyViolation)
            throw;
        cdsAccesoriiPostError();
        return false;
    }
}

void TCdsAccesorii::cdsAccesoriiPostError() const {
    const TOVTrsFieldNameV2& labels = FOVEng.RS().FTrsFN;
    // Lists three groups of fields, the first made of three together, because the error isn't
    // examined for which of them is duplicated.
    const QString keys =
        QString("\r\n\"%1, %2, %3\"\r\n\"%4\"\r\n\"%5\"")
            .arg(labels.rsNC_Cod_Mag, labels.rsNC_TabelCulori, labels.rsNC_CategorieCuloare,
                 labels.rsNC_CodMagMontaj, labels.rsNC_Denumire);
    FOVEng.ShowMessage(FormatText(FOVEng.RS().rsArticolDubluCampuri, {keys}));
}

std::unique_ptr<TCdsAccesorii> CreazaSiDeschideCdsAccesorii(const TOVEngineBase& engine) {
    // The constructor already opens the table, so a field type it doesn't support throws from
    // here.
    return std::make_unique<TCdsAccesorii>(engine);
}
