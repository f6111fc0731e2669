/*
 * Weighs the glass below an opening, copies glazing bars from one opening to another, and settles
 * questions about profiles: where a glazing bead sits, whether a profile's faces swap, and which
 * steels go into a bar. Glass weight and steels both depend on catalogue tables that are opened
 * and positioned just before they are read. For steels the order's cut list comes first, and the
 * link rules are asked when it has no row for the profile. The last function goes through a whole
 * order and stops at the first window that breaks its series' rule.
 */
#include "engine/design/openings/opening_functions.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/window_features.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/functions/tables.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"

namespace {

constexpr double kgPerSqmOfOneMillimetre = 2.5;

/// Layers that are sold by their area weigh; spacers don't.
double GramsOfLayers(const TCurrentRow& unit, TDataSet& layers, double area) {
    const TCurrentRow layer(layers);
    double grams = 0;
    // The unit names its layers in CodUmplutura1 to CodUmplutura5. A layer counts when its code is
    // found and its Consum is S: two such layers of 10000 g/m² on 1.5 m² add up to 30000 g.
    for (int number = 1; number <= 5 && layers.Active(); ++number) {
        const QString code = unit.Text("CodUmplutura" + QString::number(number));
        if (!code.isEmpty() && layers.Locate("Cod_Mag", code) && layer.Text("Consum") == u"S")
            grams += area * layer.Real("Gramaj");
    }
    return grams;
}

double GramsOfPane(const TOchi& pane, const TBazaDateCDS& tables, double area) {
    TDataSet& units = *tables.cdsTipuriUmplutura;
    // The sources are tried in turn: the pane's own weight if the unit can't be looked up, then
    // the unit's weight, then its layers.
    if (!units.Active() || !units.Locate("Denumire", pane.DenTermopan()))
        return area * pane.FTermopan.Gramaj;
    const double grams = area * TCurrentRow(units).Real("Gramaj");
    return grams > 0 ? grams : GramsOfLayers(TCurrentRow(units), *tables.cdsUmpluturi, area);
}

/// Where a bar comes to stand in a light that was `oldSize` across.
double ScaledBarPlace(double place, double halfWidth, double oldSize, double newSize) {
    // A bar within 2 mm of an edge position keeps its distance from that edge, while others move
    // in proportion. With halfWidth 10 and a light going from 1000 to 1500, place 11 becomes 10,
    // 989 becomes 1490 and 400 becomes 600. The caller must rule out an oldSize of 0.
    constexpr double alongEdge = 2;
    if (std::abs(place - halfWidth) <= alongEdge)
        return halfWidth;
    if (std::abs(place - (oldSize - halfWidth)) <= alongEdge)
        return newSize - halfWidth;
    return place * (newSize / oldSize);
}

// Reads the numbered columns of the row the cut list stands on, beginning with CODO0. The first
// empty code ends the list, so steels after a gap aren't read.
TArrayOfTCodOtelDXF SteelsOfCutListRow(const TDataSet& cutList) {
    const TCurrentRow row(cutList);
    TArrayOfTCodOtelDXF steels;
    for (;;) {
        // Taken before emplace_back, so the size of the list is the number of the column to read
        // next.
        const QString number = QString::number(steels.size());
        const QString code = CitesteCampString(cutList, "CODO" + number);
        if (code.isEmpty())
            return steels;
        TCodOtelDXF& steel = steels.emplace_back();
        steel.Cod = code;
        steel.FunctieDXF = row.Text("FunctiiDXFO" + number);
        steel.SufixCod = row.Text("SufixCodO" + number);
        steel.Denumire = row.Text("DENO" + number);
        steel.DenumireScurta = row.Text("DENO" + number + "Scurta");
        // The lengths are whole numbers in the table; dividing by 1000.0 keeps the fraction, so
        // 6500 becomes 6.5.
        steel.LungBara = row.Whole("LungBaraO" + number) / 1000.0;
        steel.LungBara2 = row.Whole("LungBara2O" + number) / 1000.0;
        steel.LungBara3 = row.Whole("LungBara3O" + number) / 1000.0;
        steel.OptiPtConsum = TTipAjustareConsum(row.Whole("OptiPtConsumO" + number));
    }
}

} // namespace

// Glass

TGreutateTermopane GreutateTermopane(TOchi& opening) {
    TBazaDateCDS& tables = opening.FOVEng.FunctiiOV().Tab();
    tables.RedeschideTabele(true, {tabUmpluturi, tabTipuriUmplutura});
    double totalArea = 0, totalGrams = 0;
    for (const TOchi* pane : ListaOchiuriCuTermopanDimPeste0mm(opening, true)) {
        const double area = SuprafataMP_Geam(*pane);
        if (const double grams = GramsOfPane(*pane, tables, area); grams > 0) {
            totalArea += area;
            totalGrams += grams;
        }
    }
    // The average is worked out from the rounded total, so the two results agree with each other:
    // 1234.6 g becomes 1235 g, which over 0.1 m² is 12.35 kg/m². When no pane has a weight both
    // are 0.
    const int grams = ClampedInt(RotunjesteLaCifra(totalGrams, 0));
    return {grams, totalArea > 0 ? grams / 1000.0 / totalArea : 0};
}

int GrosimeMaxSticla(TOchi& opening) {
    int thickest = 0;
    for (const TOchi* pane : ListaOchiuriCuTermopanDimPeste0mm(opening, true))
        thickest = std::max(thickest, pane->FTermopan.GrosimeSticla);
    if (thickest > 0)
        return thickest;
    const double byWeight = GreutateTermopane(opening).GreutateKgPerMP / kgPerSqmOfOneMillimetre;
    return ClampedInt(RotunjesteLaCifra(byWeight, 0));
}

void CopiazaSprosuri(TOchi& target, const TOchi& source) {
    // A source without bars leaves the target's own bars as they are. Copying onto itself stops
    // here too, as old and bars would belong to the same opening.
    if (!source.FSprosuri || &target == &source)
        return;
    const TSprosuri& old = *source.FSprosuri;
    TSprosuri& bars = AddSprosuri(target, old.Articol());
    // The new light can be measured only once the bars object exists, so a failed check has to
    // remove it again, and the target ends without bars. The old sizes are divisors below and
    // mustn't be near 0.
    if (std::min(std::abs(old.WidthT()), std::abs(old.HeightT())) <= 1e-10 || bars.WidthT() == 0 ||
        bars.HeightT() == 0)
        return DeleteSprosuri(target);
    // Set before the bars are placed, because ScaledBarPlace uses this same value as the distance
    // of an edge bar in the new light.
    bars.SetC_Total(old.FC_Total);
    bars.SetCulori(old.Culori());

    for (const TSpros& bar : old.FItem) {
        // A horizontal bar is placed by the heights and an upright one by the widths. The scaled
        // place is then shifted by the target's own margin.
        const double place =
            bar.Oriz ? ScaledBarPlace(bar.CotaT, old.FC_Total, old.HeightT(), bars.HeightT()) +
                           bars.FMarginiT.YMin
                     : ScaledBarPlace(bar.CotaT, old.FC_Total, old.WidthT(), bars.WidthT()) +
                           bars.FMarginiT.XMin;
        // A refused bar is skipped, so positions in the copy may differ from those in the source.
        // That is why the index below comes from the count.
        if (!bars.AddSpros(place, bar.Oriz))
            continue;
        // The margins run along the bar, so they scale with the other dimension than its place:
        // for a horizontal bar in a light widened from 800 to 1200, a margin of 100 becomes 150.
        const double along =
            bar.Oriz ? bars.WidthT() / old.WidthT() : bars.HeightT() / old.HeightT();
        const int copy = bars.Count() - 1;
        bars.SetMarg1(copy, bar.Marg1 * along);
        bars.SetMarg2(copy, bar.Marg2 * along);
    }
}

// Profiles

TLocBagheta LocBagheta(const TOchi& opening) {
    // Asked first, because such an opening would otherwise get one of the two plain answers below.
    if (EOchiInTocCuDescExt(opening))
        return TLocBagheta::InTocCuDescExt;
    return EOchiInCcv(opening) ? TLocBagheta::InCcv : TLocBagheta::InToc;
}

bool InverseazaProfilIntExt(const TProfil& profile, bool windowIsInverted, const TOchi* opening) {
    // Faces can swap only when the window's state and BaghetaPeExterior differ: turned with the
    // flag off, or not turned with it on.
    if (profile.InversareIntExtBlocata || windowIsInverted == profile.BaghetaPeExterior)
        return false;
    // The first three types swap wherever they are; the last two need an opening for which
    // EOchiInToc holds, so a null opening means no swap for them.
    const QString& type = profile.TipProfilConsDeb;
    return RO_ProfilToc(type) || RO_ProfilPrag(type) || RO_ProfilAdausToc(type) ||
           ((RO_ProfilBandou(type) || RO_ProfilStulp(type)) && opening && opening->EOchiInToc());
}

TArrayOfTCodOtelDXF ArmaturiProfil(TProfil profile, const TLocProfil& place) {
    if (!place.Ochi)
        return {};
    const TFereastraUsa& window = *place.Ochi->FParinteFereastraUsa;
    if (TComandaCFU* order = window.ParinteComanda(); order && order->FcdsDimDebGen.Active()) {
        TClientDataSet cutList; // a report may be walking the order's own cursor
        cutList.CloneCursor(order->FcdsDimDebGen, true);
        // FindKey gets values for the first two index fields only, so NrTermopanBagheta plays no
        // part in the match.
        cutList.SetIndexFieldNames("PrimulCodUnicElement;IDUnicProfil;NrTermopanBagheta");
        // A matching row is final: if it lists no steels, the result is empty and the rules aren't
        // asked.
        if (cutList.FindKey({window.FCodUnicElement, profile.IDUnicProfil}))
            return SteelsOfCutListRow(cutList);
    }
    TBazaDateCDS& tables = window.FOVEng.FunctiiOV().Tab();
    // The order matters: the series is set before its profile table is searched, and Locate leaves
    // the cursor on the profile's row, which the rules below receive through the table itself.
    if (!tables.SeteazaSerie(profile.Serie) || !tables.cdsProfile->Active() ||
        !tables.cdsProfile->Locate("Cod_Mag;Varianta", {profile.Cod, profile.Varianta}))
        return {};
    return window.FOVEng.Rules().CoduriOtelDinProfil(*tables.cdsProfile, *tables.cdsProfilePreturi,
                                                     profile, place);
}

std::optional<QString> AreCCVDescExtSiOchiFixInTocSiNuEstePermis(const TComandaCFU& order) {
    const TSetariOV& settings = order.FOVEng.SetariOV();
    for (const TFereastraUsa* window : order.ToateFerestrele()) {
        // Both settings must hold for the window's series before its openings are examined;
        // otherwise the combination is allowed.
        if (settings.Read_PermiteDescExtDoarInToc(window->FSerieProfile) &&
            settings.Read_PermiteDescExtDoarInTocSauFaraOchiFix(window->FSerieProfile) &&
            AreDeschidereExtInToc(*window) && AreOchiFixIntInToc(*window))
            return FormateazaDenumire(*window, {.CuNrBuc = true});
    }
    return std::nullopt;
}
