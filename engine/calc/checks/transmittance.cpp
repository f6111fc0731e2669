/*
 * Works out what an item lets through of heat, sunshine and sound, and collects the classes
 * declared for its windows. Transmitanta selects the item's series, takes the frame's values, then
 * gathers the glass of the windows; the glass is weighed with the frame into Uw, and the means
 * formed there feed the solar factors and the shade. Sound follows the weakest glass, and the
 * classes come last, window by window. A value that can't be determined stays 0, and later steps
 * treat 0 as unknown.
 */
#include "engine/calc/checks/transmittance.h"

#include "engine/calc/checks/internal/frame_transmittance.h"
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/totals/item_areas.h"
#include "engine/functions/colours.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/panel.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/text/lists.h"

namespace {

// Heat and sunshine

/// Adds the kinds of glass of a window with the catalogue's values; false when it lacks one.
bool AddGlassOfWindow(TDataSet& fillings, const TFereastraUsa& window, int pieces,
                      TListaSuprafeteTermopan& all) {
    // Collected apart from `all`, so that only glass which has been looked up gets there.
    TListaSuprafeteTermopan list;
    CompleteazaSuprafataSiPerimetruGeam(window, list, pieces);
    for (TSuprafataTermopan& glass : list) {
        if (!fillings.Active() || !fillings.Locate("Denumire", glass.Denumire))
            return false;
        // A Ug that comes from an accessory outranks the catalogue's. The edge value depends on
        // the material of this window's own frame, so equal panes in one panel may differ. Where
        // the catalogue has no U, both keep what they had, and WeighByAreas gives up if either is
        // 0.
        if (const double u = CitesteCampFloat(fillings, "TransmitantaSuprafata"); u > 0) {
            glass.Ug = glass.UgDinAccesoriu ? glass.Ug : u;
            glass.PSIg = DeterminaPSIg(fillings, window.ProfilToc().Material);
        }
        glass.Sg = CitesteCampFloat(fillings, "Sg_FactorSolar");
        glass.Fonic_Rw = CitesteCampInteger(fillings, "Fonic_Rw");
        glass.Fonic_C = CitesteCampInteger(fillings, "Fonic_C");
        glass.Fonic_Ctr = CitesteCampInteger(fillings, "Fonic_Ctr");
        glass.TransLuminoasa = CitesteCampFloat(fillings, "TransLuminoasa");
        glass.PermLaEnergTotala = CitesteCampFloat(fillings, "PermLaEnergTotala");
        all.push_back(glass);
    }
    return true;
}

// No value means that some glass is unknown, and the caller then skips heat, sunshine and sound
// altogether. An empty list is a valid answer for an item without glass. A window that is itself
// the item counts once; inside a panel it counts by its number of pieces.
std::optional<TListaSuprafeteTermopan> GlassOfItem(TDataSet& fillings, TObjComanda& item) {
    TListaSuprafeteTermopan all;
    for (const TFereastraUsa* window : WindowsOfItem(item))
        if (!AddGlassOfWindow(fillings, *window, window == &item ? 1 : window->FNrBucati, all))
            return std::nullopt;
    return all;
}

// A whole of 0 gives 0, which keeps unknown areas from turning into a division by zero further on.
double Share(double part, double whole) {
    return whole > 0 ? part / whole : 0;
}

/// Each part by its area, and the edge of the glass by its length.
double WeighByAreas(const TListaSuprafeteTermopan& list, bool isFrameKnown, TDetaliiUwSw& heat) {
    // One pane without a value spoils the whole, since leaving it out would make the item look
    // better or worse than it is. Returning before the sums also leaves Aw_total at 0, which keeps
    // AddSunshine and AddShade from producing anything.
    if (std::ranges::any_of(list,
                            [](const auto& glass) { return glass.Ug == 0 || glass.PSIg == 0; }))
        return 0;
    double throughGlass = 0, throughEdges = 0, sunshine = 0;
    for (const TSuprafataTermopan& glass : list) {
        heat.Ag += glass.SuprafataMP;
        heat.Lg += glass.PerimetruML;
        throughGlass += glass.Ug * glass.SuprafataMP;
        throughEdges += glass.PSIg * glass.PerimetruML;
        sunshine += glass.Sg * glass.SuprafataMP;
    }
    heat.Ug_mediu = Share(throughGlass, heat.Ag);
    heat.Sg_mediu = Share(sunshine, heat.Ag);
    heat.PSIg_mediu = Share(throughEdges, heat.Lg);
    // With an unknown frame the means of the glass are still reported, but the total area of 0
    // makes Uw 0.
    heat.Aw_total = isFrameKnown ? heat.Ag + heat.Af : 0;
    // For 0.5928 m² of frame at 1.3, 1.2276 m² of glass at 1.1 and 4.46 m of edge at 0.06 this is
    // 2.3886 / 1.8204 = 1.312.
    return Share(heat.Af * heat.Uf_mediu + throughGlass + throughEdges, heat.Aw_total);
}

/// The frame passes inwards a little of what its outer colour absorbs.
void AddSunshine(const TBazaDateCDS& tables, const TCuloareSimplu& colour, TDetaliiUwSw& heat) {
    constexpr double outerSurface = 25; // W/m²K
    // An applied outer colour is what the sun meets, so it goes before the base colour. With an
    // absorption of 0.3 and Uf 1.3 the frame's factor is 0.3 × 1.3 / 25 = 0.0156. A colour that
    // isn't found leaves it at 0, and the glass alone counts.
    TDataSet& colours = colour.AreCuloareAplExt() ? *tables.cdsCuloriApl : *tables.cdsCulori;
    if (heat.Aw_total > 0 &&
        LocateColour(colours, colour.AreCuloareAplExt() ? colour.AplExt : colour.Baza)) {
        heat.alfa_FactorAbsorbtieExt = CitesteCampFloat(colours, "alfa_FactorAbsorbtieExt");
        heat.Sf_mediu = heat.alfa_FactorAbsorbtieExt * heat.Uf_mediu / outerSurface;
    }
    heat.Sw_FactorSolar = Share(heat.Sf_mediu * heat.Af + heat.Sg_mediu * heat.Ag, heat.Aw_total);
}

/// The last one with values for sunshine. Sills and insect screens have none, and shade nothing.
const TAccesoriu* ShadeOf(const TAccesorii& accessories) {
    for (const TAccesoriu& accessory : accessories.FAccesorii | std::views::reverse)
        if (accessory.tau_FactorTransmisieExt != 0 || accessory.rho_FactorReflexieExt != 0)
            return &accessory;
    return nullptr;
}

/// The simplified method of EN 13363-1.
void AddShade(const TAccesoriu& shade, TDetaliiUwSw& heat) {
    const double tau = heat.Acc_tau_FactorTransmisieExt = shade.tau_FactorTransmisieExt;
    const double rho = heat.Acc_rho_FactorReflexieExt = shade.rho_FactorReflexieExt;
    const double alpha = heat.Acc_alfa_FactorAbsorbtieExt = 1 - tau - rho;
    const double g = heat.Sw_FactorSolar;
    // Puts a further resistance in series with the glass: 1 / (1 / Ug + R), written so that a Ug
    // of 0 gives 0. Ug 1.1 with 0.3 m²K/W gives 0.827.
    const auto behindGlass = [&](double resistance) {
        return heat.Ug_mediu / (1 + heat.Ug_mediu * resistance);
    };
    // The place is matched by its exact text; with another one the total factor stays 0.
    if (shade.PozitieIntExt == u"Exterior") {
        const double G = behindGlass(1.0 / 5 + 1.0 / 10);
        heat.g_FactorSolarTotal = tau * g + alpha * G / 10 + tau * (1 - g) * G / 5;
    } else if (shade.PozitieIntExt == u"Integrat") {
        heat.g_FactorSolarTotal = g * tau + g * (alpha + (1 - g) * rho) * behindGlass(1.0 / 3) / 3;
    } else if (shade.PozitieIntExt == u"Interior") {
        heat.g_FactorSolarTotal = g * (1 - g * rho - alpha * behindGlass(1.0 / 30) / 30);
    }
}

// Sound

/// By the last row that isn't above the glass's value, or else by the first; 0 without rows.
int WindowValueForGlass(TBazaDateCDS& tables, TTabelBazaDate kind, const QString& stem,
                        int ofGlass) {
    TZDClientDataSet table;
    tables.Cache().OpenTable(table, TableFileName(kind, tables.CodSerieProfile()),
                             TFisierLipsa::InchideTabelul);
    if (!table.Active())
        return 0;
    // The index sorts the rows by the glass's value, which the walk back from the end relies on.
    // For glass of 31 and rows 30 and 33 it leaves 33 and stops at 30. With rows 33 and 35 Prior
    // reaches the beginning, and the cursor stays on 33.
    table.SetIndexFieldNames(stem + "Termopan");
    if (!table.FindKey({ofGlass}))
        for (table.Last(); !table.Bof() && CitesteCampInteger(table, stem + "Termopan") > ofGlass;)
            table.Prior();
    return CitesteCampInteger(table, stem + "Fereastra");
}

TDetaliiFonic SoundInsulation(TBazaDateCDS& tables, TObjComanda& item,
                              const TSuprafataTermopan& weakest) {
    TDetaliiFonic sound{
        .Term_Rw = weakest.Fonic_Rw, .Term_C = weakest.Fonic_C, .Term_Ctr = weakest.Fonic_Ctr};
    if (weakest.Fonic_Rw <= 0) // nobody has measured it
        return sound;
    // One sliding window is enough to move the whole item to the sliding tables.
    const bool slides = FirstThat(WindowsOfItem(item), AreDeschidereCulisanta_PtFonic);
    sound.Rw = WindowValueForGlass(tables, slides ? tabFonicCulisantaRw : tabFonicSimplaRw, "Rw",
                                   weakest.Fonic_Rw);
    const int rwPlusCtr =
        WindowValueForGlass(tables, slides ? tabFonicCulisantaRwCtr : tabFonicSimplaRwCtr,
                            "RwPlusCtr", weakest.Fonic_RwPlusCtr());
    if (sound.Rw > 0) {
        // Ctr is the difference of two table values, so it must be formed before the deductions
        // for area: 29 - 33 = -4 holds for a large window too, although its Rw drops to 30.
        sound.Ctr = rwPlusCtr > 0 ? rwPlusCtr - sound.Rw : 0; // a series may lack that table
        sound.C = weakest.Fonic_C;
        // The comparison counts as 1 or 0, so 4.8 m² loses three decibels and 3.0 m² one. The
        // small margin keeps 1.8 by 1.5 m, exactly 2.7, from losing one through rounding.
        for (const double area : {2.7, 3.6, 4.6}) // a decibel less beyond each
            sound.Rw -= SuprafataTamplarieMPTotal(item) > area + 1e-9;
    }
    return sound;
}

// Declared classes

/// The catalogue's number for a kind of window; 0 for one that has none.
int CodTipologie(const TFereastraUsa& window) {
    const bool isPair = AreStulp(window);
    // The first match wins, so the order of these tests decides for a window with several kinds of
    // hardware.
    if (AreFeronerie(window, {mdCBD, mdCBS}))
        return isPair ? 9 : 5;
    if (AreFeronerie(window, {mdPVT}))
        return 8;
    if (AreFeronerie(window, {mdPVTVS, mdPVTVD}))
        return 24;
    if (AreFeronerie(window, {mdCRD, mdCRS}))
        return 6;
    if (AreFeronerie(window, {mdCD, mdCS}))
        return 17;
    const bool isBalconyDoor = EsteTipUsaBalcon(window);
    // Whatever is left is a plain window, or a door that needs the table below. A door with a
    // "Prag" at the bottom that is neither a pair nor a balcony door gets 7; a bottom profile that
    // isn't listed gets 0, and nothing is declared.
    if (!isBalconyDoor && !AreFeronerieCuBroasca(window))
        return isPair ? 2 : 1;

    struct TDoorCodes {
        QStringView Bottom;
        int Door, DoorPair, Balcony, BalconyPair;
    };
    static constexpr TDoorCodes doors[] = {{u"Prag", 7, 13, 18, 21},
                                           {u"Toc", 10, 14, 3, 4},
                                           {u"PragAuto", 11, 15, 19, 22},
                                           {u"PragNul", 12, 16, 20, 23}};
    for (const TDoorCodes& codes : doors)
        if (codes.Bottom == window.Toc()->ProfilJos().TipProfilConsDeb)
            return isBalconyDoor ? (isPair ? codes.BalconyPair : codes.Balcony)
                                 : (isPair ? codes.DoorPair : codes.Door);
    return 0;
}

void AddDeclaredClasses(TBazaDateCDS& tables, const TFereastraUsa& window,
                        TParamPerformanta& declared) {
    const int code = CodTipologie(window);
    TDataSet& row = *tables.cdsParamPerformanta;
    // The window's own series has to be set before its table is read, as a panel may mix series.
    // The tables stay on that series afterwards.
    if (code == 0 || !tables.SeteazaSerie(window.FSerieProfile) || !row.Active() ||
        !row.Locate("CodTipologie;SubSerie", {code, window.FSubSerieProfile}))
        return;
    // Empty texts are skipped and repeated ones dropped, while the order in which the windows
    // bring them is kept.
    const auto addOnce = [&](TStringList& list, const QString& column) {
        const QString text = CitesteCampString(row, column);
        if (!text.isEmpty() && !list.Lines().contains(text))
            list.Add(text);
    };
    // The columns are P0 to P20, one for each list of the array.
    for (size_t i = 0; i < declared.P.size(); ++i)
        addOnce(declared.P[i], 'P' + QString::number(i));
    addOnce(declared.Tipologie, "Tipologie");
}

void AddGlass(TBazaDateCDS& tables, TObjComanda& item, const TListaSuprafeteTermopan& glass,
              bool isFrameKnown, TPerformanta& result) {
    TDetaliiUwSw& heat = result.DetaliiUwSw;
    result.Uw = WeighByAreas(glass, isFrameKnown, heat);
    // The sound tables are named by the series that is current, so it has to be the item's before
    // they are opened.
    tables.SeteazaSerie(item.FSerieProfile);
    AddSunshine(tables, item.FCuloare, heat);
    if (const TAccesoriu* shade = ShadeOf(item.Accesorii()); shade && heat.Sw_FactorSolar > 0)
        AddShade(*shade, heat);
    // std::ranges::min needs at least one element. Heat is already done here, so an item without
    // glass keeps the frame's values.
    if (glass.empty())
        return;
    // Glass without a measured Rw has 0 and is therefore the weakest, which makes SoundInsulation
    // promise nothing for the item.
    result.DetaliiFonic =
        SoundInsulation(tables, item, std::ranges::min(glass, {}, &TSuprafataTermopan::Fonic_Rw));
    // Light and energy come from the first glass with a value for light; they aren't averaged.
    const auto clear =
        std::ranges::find_if(glass, [](const auto& g) { return g.TransLuminoasa > 0; });
    if (clear != glass.end())
        result.DetaliiPropRad = {float(clear->TransLuminoasa), float(clear->PermLaEnergTotala)};
}

} // namespace

// An index outside the array gives an empty text, so callers needn't know how many lists there
// are.
QString TParamPerformanta::P_AsString(int index) const {
    return index >= 0 && index < int(P.size()) ? ListaInTextVirgula(P[size_t(index)]) : QString();
}

QString TParamPerformanta::Tipologie_AsString() const {
    return ListaInTextVirgula(Tipologie);
}

TPerformanta Transmitanta(TObjComanda& item) {
    TBazaDateCDS& tables = item.FOVEng.FunctiiOV().Tab();
    tables.RedeschideToateTabele();
    TPerformanta result;
    if (tables.SeteazaSerie(item.FSerieProfile)) {
        const TTransmitantaRama frame = TransmitantaRama(tables, item);
        result.DetaliiUwSw = {.Uf_mediu = frame.Uf_mediu, .Af = frame.Af};
        if (const auto glass = GlassOfItem(*tables.cdsTipuriUmplutura, item))
            AddGlass(tables, item, *glass, frame.IsKnown, result);
        // Runs whether or not the glass was known. It has to follow AddGlass, because it moves the
        // tables to the series of each window.
        for (const TFereastraUsa* window : WindowsOfItem(item))
            AddDeclaredClasses(tables, *window, result.ParamPerformanta);
    }
    // Also runs when the series can't be set, so a Uw from an earlier call is overwritten with 0.
    item.SetTransmitanta_Uw(result.Uw);
    return result;
}
