/*
 * Turns the rows of a colour table into a sorted list of records. ConstruiesteListaCulori walks
 * the rows, drops those that may not be shown, and sorts the rest in memory, so the table keeps
 * its own index. It goes back to the row that was current, but a zone filter set on the way stays.
 * ExistaCuloareVizibila uses the same test for visibility and deliberately ends on the row it
 * found.
 */
#include "foundation/catalogue/colour_table.h"

#include "foundation/data/field_values.h"
#include "foundation/sql/text.h"
#include "foundation/text/lists.h"

#include <algorithm>

namespace {

bool EsteVizibila(const TDataSet& colours, const QStringList& names) {
    const QString name = CitesteCampString(colours, "Culoare");
    // Any text in ExVizualizare excludes the row. Names are compared exactly, letter case
    // included.
    return CitesteCampString(colours, "ExVizualizare").isEmpty() &&
           (names.isEmpty() || names.contains(name));
}

TCuloareCompleta CitesteCuloare(const TDataSet& colours) {
    const auto text = [&](const char* field) { return CitesteCampString(colours, field); };
    TCuloareCompleta colour;
    colour.Ordine = CitesteCampInteger(colours, "Ordine");
    colour.Cul.Culoare = text("Culoare");
    colour.Cul.CodCuloare = text("CodCuloare");
    colour.Cul.SufixCodCuloare = text("SufixCodCuloare");
    colour.Cul.CategorieCuloare = text("CategorieCuloare");
    colour.Cul.RGB = CitesteCampInteger(colours, "RGB", clAlb);
    colour.Cul.DbImage = text("DbImage");
    colour.CulInt.RGB = CitesteCampInteger(colours, "RGBInterior", clAlb);
    colour.CulInt.DbImage = text("DbImageInt");
    colour.CulExt.RGB = CitesteCampInteger(colours, "RGBExterior", clAlb);
    colour.CulExt.DbImage = text("DbImageExt");
    colour.Cat1Filtru = text("Categorie1Filtru");
    colour.Cat2Filtru = text("Categorie2Filtru");
    colour.Cat3Filtru = text("Categorie3Filtru");
    return colour;
}

// Equal entries are not before one another, as sorting requires. Codes are compared as text, so
// "10" comes before "9"; only translated names follow the rules of the locale.
bool EsteInainte(const TCuloareCompleta& a, const TCuloareCompleta& b, TTipSortareCulori order) {
    switch (order) {
    case TTipSortareCulori::CuloareTrs:
        return a.CuloareTrs.localeAwareCompare(b.CuloareTrs) < 0;
    case TTipSortareCulori::CodCuloare:
        return a.Cul.CodCuloare < b.Cul.CodCuloare;
    case TTipSortareCulori::Ordine:
        return a.Ordine < b.Ordine;
    }
    return false;
}

/// Leaves only the colours of the zones, from now on.
void FiltreazaZone(TDataSet& colours, const QString& zones) {
    // Zones that the filter's text contains already are not added again, so repeated calls don't
    // lengthen it. Zones of an earlier call are not taken out: after asking for A and then for B,
    // a row must meet both conditions.
    if (!zones.isEmpty() && !colours.Filter().contains(zones)) {
        QString filter = colours.Filter();
        AdaugaConditieAND(filter, zones);
        colours.SetFilter(filter);
    }
    // Runs without zones too, and so also switches on a filter that was set but inactive.
    colours.SetFiltered(true);
}

} // namespace

std::vector<TCuloareCompleta> ConstruiesteListaCulori(TDataSet& colours,
                                                      const TOptiuniListaCulori& options) {
    std::vector<TCuloareCompleta> result;
    if (!colours.Active())
        return result;
    const TControlsDisabler quiet(colours);
    const TBookmark place = colours.Bookmark();
    if (colours.FindField("ZoneOf"))
        FiltreazaZone(colours, options.FiltruZone);
    const QStringList accepted = CreeazaListaDinText(options.CuloriAcceptate).Lines();
    for (colours.First(); !colours.Eof(); colours.Next()) {
        if (!EsteVizibila(colours, accepted) || CitesteCampString(colours, "Culoare").isEmpty())
            continue;
        TCuloareCompleta colour = CitesteCuloare(colours);
        colour.CuloareTrs =
            options.Traduce ? options.Traduce(colour.Cul.Culoare) : colour.Cul.Culoare;
        result.push_back(std::move(colour));
    }
    if (colours.BookmarkValid(place))
        colours.GotoBookmark(place);

    // Stable, so colours that compare equal stay in the order of the table's rows.
    std::stable_sort(result.begin(), result.end(), [&](const auto& a, const auto& b) {
        return EsteInainte(a, b, options.Sortare);
    });
    // Put in after sorting, so that it comes first in every order.
    if (options.CuPrimaVida)
        result.insert(result.begin(), TCuloareCompleta());
    return result;
}

bool ExistaCuloareVizibila(TDataSet& colours, const QStringList& names) {
    for (colours.First(); !colours.Eof(); colours.Next()) {
        if (EsteVizibila(colours, names))
            return true;
    }
    return false;
}
