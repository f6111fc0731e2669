/*
 * Flattens the tree of openings below a given one and answers from that list what glass it holds,
 * what the glass weighs, how thick it is and how its glazing bars are coloured. A pane counts here
 * when its opening is undivided, holds no sash and keeps some light between its profiles. The
 * weight comes from two catalogue tables, which are reopened first and whose cursors are then
 * moved for each pane. The thickness falls back on that weight when no pane states its own.
 */
#include "engine/design/openings/glazing.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/settings/settings.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/functions/tables.h"
#include "engine/model/frame.h"
#include "engine/model/glazing_bars.h"
#include "foundation/numbers/rounding.h"

namespace {

constexpr double kgPerSqmOfOneMillimetre = 2.5;

template <class TOpening>
void CollectOpenings(TOpening& opening, bool intoSashes, std::vector<TOpening*>& found) {
    found.push_back(&opening);
    // The template argument is spelled out because children come as plain TOchi pointers, from
    // which a const walk would deduce the wrong type.
    for (TOchi* child : opening.Ochiuri())
        CollectOpenings<TOpening>(*child, intoSashes, found);
    // With intoSashes false the opening that holds the sash is still listed, but nothing inside
    // the sash is.
    if (opening.FRama && intoSashes)
        CollectOpenings<TOpening>(*opening.FRama->FOchi, intoSashes, found);
}

std::vector<const TOchi*> PanesFrom(const TOchi& opening) {
    return AllThat(OpeningsFrom(opening), EOchiCuGeamDimPeste0mm);
}

/// Layers that are sold by their area weigh; spacers don't.
double GramsOfLayers(const TCurrentRow& unit, TDataSet& layers, double area) {
    // Made once before the loop, which relies on it reading whichever row Locate has moved the
    // table to.
    const TCurrentRow layer(layers);
    double grams = 0;
    // An empty code is skipped rather than ending the loop, so gaps between the five columns do no
    // harm, and a code entered twice weighs twice.
    for (int number = 1; number <= 5 && layers.Active(); ++number) {
        const QString code = unit.Text("CodUmplutura" + QString::number(number));
        if (!code.isEmpty() && layers.Locate("Cod_Mag", code) && layer.Text("Consum") == u"S")
            grams += area * layer.Real("Gramaj");
    }
    return grams;
}

double GramsOfPane(const TOchi& pane, const TBazaDateCDS& tables, double area) {
    TDataSet& units = *tables.cdsTipuriUmplutura;
    // With the table closed or the name unknown, the pane's own weight per square metre is used.
    if (!units.Active() || !units.Locate("Denumire", pane.DenTermopan()))
        return area * pane.FTermopan.Gramaj;
    const double grams = area * TCurrentRow(units).Real("Gramaj");
    // A unit listed without a weight gets the sum of its layers. That may be 0 too, which callers
    // take as unknown.
    return grams > 0 ? grams : GramsOfLayers(TCurrentRow(units), *tables.cdsUmpluturi, area);
}

TCuloare BarColour(const TOchi& opening, decltype(&TSprosuri::CuloareIntAfisata) face) {
    return opening.FSprosuri
               ? (*opening.FSprosuri.*face)(opening.FOVEng.SetariOV().SprosuriInterioareBicolore)
               : TCuloare();
}

} // namespace

std::vector<TOchi*> OpeningsFrom(TOchi& opening, bool intoSashes) {
    std::vector<TOchi*> found;
    CollectOpenings(opening, intoSashes, found);
    return found;
}

std::vector<const TOchi*> OpeningsFrom(const TOchi& opening, bool intoSashes) {
    std::vector<const TOchi*> found;
    CollectOpenings(opening, intoSashes, found);
    return found;
}

bool EOchiCuGeam(const TOchi& opening) {
    // A shaped opening keeps its divisions in its shape, so FImpartire is read for rectangles
    // only.
    const bool isDivided = opening.FFormaNereg ? !opening.FFormaNereg->FDimImpartLat.empty()
                                               : opening.FImpartire != imNU;
    return !isDivided && !opening.FRama;
}

bool EOchiCuGeamDimPeste0mm(const TOchi& opening) {
    return EOchiCuGeam(opening) && EOchiCuLuminaPeste0mm(opening);
}

// Without intraInCercevele an opening with a sash drops out altogether: the walk lists it, but the
// filter rejects it for its sash.
std::vector<TOchi*> ListaOchiuriCuTermopanDimPeste0mm(TOchi& opening, bool intraInCercevele) {
    return AllThat(OpeningsFrom(opening, intraInCercevele), EOchiCuGeamDimPeste0mm);
}

std::vector<TTermopan> ListaTermopaneDimPeste0mm(const TOchi& opening, TTipCautareTermopan where) {
    std::vector<TTermopan> glasses;
    // Any value but tctToate and tctInToc selects the panes for which EOchiInToc is false. Of
    // several glasses with one name, the first in tree order is kept.
    for (const TOchi* glazed : PanesFrom(opening))
        if ((where == tctToate || (where == tctInToc) == glazed->EOchiInToc()) &&
            std::ranges::count(glasses, glazed->FTermopan.Denumire, &TTermopan::Denumire) == 0)
            glasses.push_back(glazed->FTermopan);
    return glasses;
}

TGreutateTermopane GreutateTermopane(const TOchi& opening) {
    TBazaDateCDS& tables = opening.FOVEng.FunctiiOV().Tab();
    tables.RedeschideTabele(true, {tabUmpluturi, tabTipuriUmplutura});
    double totalArea = 0, totalGrams = 0;
    for (const TOchi* pane : PanesFrom(opening)) {
        const double area = SuprafataMP_Geam(*pane);
        // A pane of unknown weight adds no area either, or it would thin the average: 2 m² at 20
        // kg/m² beside 1 m² unknown stays 20, not 13.3.
        if (const double grams = GramsOfPane(*pane, tables, area); grams > 0) {
            totalArea += area;
            totalGrams += grams;
        }
    }
    const int grams = ClampedInt(RotunjesteLaCifra(totalGrams, 0));
    return {grams, totalArea > 0 ? grams / 1000.0 / totalArea : 0};
}

int AllGlassesWeightGram(const TOchi& opening) {
    return GreutateTermopane(opening).GreutateTotalGrame;
}

int GrosimeMaxSticla(const TOchi& opening) {
    int thickest = 0;
    for (const TOchi* pane : PanesFrom(opening))
        thickest = std::max(thickest, pane->FTermopan.GrosimeSticla);
    if (thickest > 0)
        return thickest;
    // For example, 20 kg/m² gives 20 / 2.5 = 8 mm; with no known weight the result is 0.
    const double byWeight = GreutateTermopane(opening).GreutateKgPerMP / kgPerSqmOfOneMillimetre;
    return ClampedInt(RotunjesteLaCifra(byWeight, 0));
}

// Glazing bars

bool AreSprosuri(const TOchi& opening) {
    return opening.FSprosuri && opening.FSprosuri->Count() > 0;
}

bool AreSprosuriTip(const TOchi& opening, TTipSpros tip) {
    return AreSprosuri(opening) && opening.FSprosuri->FTip == tip;
}

QString SashBarsIntColour(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareIntAfisata).Culoare;
}

QString SashBarsIntColourCode(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareIntAfisata).CodCuloare;
}

QString SashBarsIntColourCategory(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareIntAfisata).CategorieCuloare;
}

QString SashBarsExtColour(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareExtAfisata).Culoare;
}

QString SashBarsExtColourCode(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareExtAfisata).CodCuloare;
}

QString SashBarsExtColourCategory(const TOchi& opening) {
    return BarColour(opening, &TSprosuri::CuloareExtAfisata).CategorieCuloare;
}
