/*
 * Answers questions about profile series and their sub-series from two catalogue tables, and
 * builds the file names and shape lists that depend on them. SeriesRow and SubSeriesRow move a
 * shared table to the wanted row and return that same table, so a result holds only until the next
 * lookup there, and null means that no row was found. The list of sub-series is read through a
 * clone instead, which has a cursor of its own. Names are compared and filtered untranslated, and
 * translated only for the result.
 */
#include "engine/functions/series.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"
#include "foundation/text/lists.h"
#include "foundation/translation/design_data.h"

namespace {

const char* const shapesFolder = "FormePredef\\";

/// The table of series, standing on this one; null when it isn't there.
const TDataSet* SeriesRow(const TOVEngineBase& engine, const QString& series, bool reopen) {
    TBazaDateCDS& tables = engine.FunctiiOV().Tab();
    TDataSet& table = *tables.cdsSeriiProfile;
    // Without `reopen`, a table that is already open is searched as it stands, with no look for
    // changes.
    if (reopen || !table.Active())
        tables.RedeschideTabele(true, {tabSeriiProfile});
    return table.Active() && table.Locate("Denumire", series) ? &table : nullptr;
}

// A named file is returned as it is, without the folder. Otherwise "Dxf" and "Dxf\" both give
// "Dxf\A1.dxf" for the file "A1.dxf".
QString FileOfProfile(const QString& folder, const QString& fileName, const QString& namedFile) {
    if (!namedFile.isEmpty())
        return namedFile;
    return folder + (folder.endsWith('\\') ? "" : "\\") + fileName;
}

// The folder path is translated as one text and the file name as another: "Doors\Oak\Arch" is
// split into "Doors\Oak" and "Arch". Without a backslash lastIndexOf gives -1, and mid(0) is then
// the whole name.
QString TranslatedShapeName(const TOVEngineBase& engine, const QString& shape) {
    const auto translated = [&](const QString& text) {
        return engine.TradDate().TraduceBazaDeDate(ttFisierFormePredef, text);
    };
    const qsizetype folderEnd = shape.lastIndexOf('\\');
    const QString file = translated(shape.mid(folderEnd + 1));
    return folderEnd < 0 ? file : translated(shape.left(folderEnd)) + '\\' + file;
}

} // namespace

QString MarcaProfile(const TOVEngineBase& engine, const QString& series, bool reopen) {
    // An empty series is answered without a lookup, so the shared table isn't reopened or moved.
    const TDataSet* row = series.isEmpty() ? nullptr : SeriesRow(engine, series, reopen);
    return row ? TCurrentRow(*row).Text("Marca") : QString();
}

bool AdaugaTextFaraArmaturaInListaArmaturi(const TOVEngineBase& engine, const QString& series) {
    const TDataSet* row = SeriesRow(engine, series, false);
    return row && CitesteCampBoolean(*row, "Report_TextFaraArmatura");
}

QString SeparCodCodCul(const TOVEngineBase& engine, const TDataSet* articles,
                       const QString& series) {
    // The column's presence decides, not its content: when it is there but empty, nothing stands
    // between the codes and the series isn't asked.
    if (const TField* own = articles ? articles->FindField("SeparatorCodCul") : nullptr)
        return own->AsString();
    return SeparCodCodCulSerie(engine, series);
}

QString SeparCodCodCulSerie(const TOVEngineBase& engine, const QString& series) {
    const TDataSet* row = series.isEmpty() ? nullptr : SeriesRow(engine, series, false);
    // A series that is found decides even with an empty separator. The settings serve only an
    // empty or unknown series.
    return row ? TCurrentRow(*row).Text("SeparCodCuloare")
               : engine.SetariOV().ConsumSiOferta_edtSeparCodCodCul;
}

QString CodProfilCuSeparatie(const TOVEngineBase& engine, const QString& code,
                             const QString& colourCode, const TDataSet* articles,
                             const QString& series) {
    return colourCode.isEmpty() ? code
                                : code + SeparCodCodCul(engine, articles, series) + colourCode;
}

// The folder for drawings depends on the series and comes from the settings, while that for
// pictures is given by the caller.
QString DXFFileName(const TOVEngineBase& engine, const QString& code, const QString& series,
                    const QString& namedFile) {
    return FileOfProfile(engine.SetariOV().Read_DefaultDXFFolder(series), code + ".dxf", namedFile);
}

QString PrImgFileName(const QString& code, const QString& folder, const QString& namedFile) {
    return FileOfProfile(folder, code + ".png", namedFile);
}

// Sub-series

const TDataSet* SubSeriesRow(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries) {
    TBazaDateCDS& tables = engine.TabConsDeb();
    TDataSet& table = *tables.cdsSetariSeriiProfile;
    // A filter left on the shared table could hide the wanted row from Locate. It stays off
    // afterwards.
    table.SetFiltered(false);
    tables.RedeschideTabele(true, {tabSetariSeriiProfile});
    const bool found = table.Active() && table.Locate("SerieProfile;SubSerie", {series, subSeries});
    return found ? &table : nullptr;
}

bool SerieSiSubSerieZoneOfOK(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries) {
    const TDataSet* row = SubSeriesRow(engine, series, subSeries);
    // Both lookups can be used together because they move different tables: `row` still stands on
    // the sub-series after SeriesRow has run. The series only has to exist; the zones are those of
    // the sub-series.
    return row && SeriesRow(engine, series, true) &&
           engine.SetariOV().ZoneOfertareOK(TCurrentRow(*row).Text("ZoneOf"));
}

bool SerieSiSubSerieVizibila(const TOVEngineBase& engine, const QString& series,
                             const QString& subSeries, bool galerixLite) {
    if (!SerieSiSubSerieZoneOfOK(engine, series, subSeries))
        return false;
    // The check above has left both tables on the wanted rows, and they are read here without
    // another lookup. Nothing that moves either table may come in between.
    const TDataSet& row = *engine.TabConsDeb().cdsSetariSeriiProfile;
    return !CitesteCampBoolean(*engine.FunctiiOV().Tab().cdsSeriiProfile, "Ascuns") &&
           !CitesteCampBoolean(row, "ExVizualizare") &&
           (!galerixLite || CitesteCampBoolean(row, "GalerixLite"));
}

TStringList SubSeriiLaSeria(const TOVEngineBase& engine, const QString& series,
                            const TOptiuniSubSerii& options) {
    engine.TabConsDeb().RedeschideTabele(false, {tabSetariSeriiProfile});
    TClientDataSet rows;
    // The clone takes its own index, filter and position, so the shared table keeps its row for
    // whoever is reading it.
    rows.CloneCursor(*engine.TabConsDeb().cdsSetariSeriiProfile, true);
    rows.SetIndexFieldNames("SubSerie");
    rows.SetFilter(CombinaConditiiAND("SerieProfile=" + TextPentruFiltru(series),
                                      engine.SetariOV().FiltruZoneOfertare()));
    rows.SetFiltered(true);

    TStringList names;
    const TCurrentRow row(rows);
    for (rows.First(); !rows.Eof(); rows.Next()) {
        // Each option only leaves rows out. With the defaults, hidden sub-series are listed too,
        // and an empty Filtru1 tests nothing.
        if ((options.ExVizualizare && row.IsMarked("ExVizualizare")) ||
            (options.GalerixLite && !row.IsMarked("GalerixLite")) ||
            (!options.Filtru1.isEmpty() && row.Text("Filtru1") != options.Filtru1))
            continue;
        const QString name = row.Text("SubSerie");
        // The order remains that of the untranslated names, by which the rows are sorted.
        names.Add(options.CuTraducere ? engine.TradDate().TraduceBazaDeDate(ttSubSerie, name)
                                      : name);
    }
    return names;
}

// Kinds of installation

TStringList CompleteazaListaMontaj(const TOVEngineBase& engine, TDataSet& installations,
                                   bool translated) {
    TStringList kinds = IncarcaValoriDistincte(installations, "TipMontaj");
    // Kinds are replaced in place, so a position means the same kind in the translated and the
    // untranslated list.
    for (int i = 0; translated && i < kinds.Count(); ++i)
        kinds.Set(i, engine.TradDate().Traduce(ttMontaj, kinds[i]));
    return kinds;
}

TStringList CompleteazaListaMontajStringLists(const TOVEngineBase& engine, const QString& series,
                                              bool translated) {
    TDataSet& table = engine.StrLists().cdsMontajSerii(series);
    return table.Active() ? CompleteazaListaMontaj(engine, table, translated) : TStringList();
}

// Predefined shapes

TStringList GetListaFormePredef(const TOVEngineBase& engine, const QString& series,
                                const QString& subSeries, bool translated,
                                TStringList* untranslated) {
    // This comes before the early return, so that a caller's list never keeps shapes from an
    // earlier call.
    if (untranslated)
        untranslated->Clear();
    // A null row has two meanings, which the next test keeps apart: with an empty series there is
    // no restriction, but with an unknown sub-series there are no shapes at all.
    const TDataSet* row = series.isEmpty() ? nullptr : SubSeriesRow(engine, series, subSeries);
    if (!series.isEmpty() && !row)
        return {};
    const QString accepted = row ? TCurrentRow(*row).Text("FormePredefAcceptate") : QString();

    TStringList shapes;
    const QString extension = ".cfu";
    for (const QString& file :
         engine.DateCache().GetFilesWithExtensionRecursive(shapesFolder, extension)) {
        // "Doors/Arch.cfu" becomes "Doors\Arch", the form in which TranslatedShapeName looks for
        // the folder.
        const QString shape = file.chopped(extension.size()).replace('/', '\\');
        // The shape's own name is tested, so the language doesn't change what is accepted.
        if (!TextAcceptatDeListaText(shape, accepted))
            continue;
        shapes.Add(translated ? TranslatedShapeName(engine, shape) : shape);
        // Both lists grow together, so the caller can find a chosen shape's own name at the same
        // position.
        if (untranslated)
            untranslated->Add(shape);
    }
    return shapes;
}

QString AdaugaExtensieCFUDacaAsaExistaFisierul(const TOVEngineBase& engine, const QString& shape) {
    // The extension is added only when such a file exists; any other name comes back unchanged.
    const bool lacksExtension = !shape.endsWith(".cfu", Qt::CaseInsensitive) &&
                                engine.DateCache().FileExists(shapesFolder + shape + ".cfu");
    return lacksExtension ? shape + ".cfu" : shape;
}
