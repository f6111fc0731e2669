/*
 * Drives the engine's own creation and selection objects the way a designer would, one function
 * for each step. NewOrder reads the defaults from the catalogue; windows, panels and couplings are
 * then added to the order, and openings are divided or given sashes. The division and sash steps
 * first select their opening in the window, because the engine's objects work on the selection.
 * Most steps answer a reference to what they made, for the next step to build on, and a refusal
 * becomes an Exception.
 */
#include "samples/gallery/design_steps.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/parts/selection.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/panel.h"
#include "engine/operations/create/opening_division.h"
#include "engine/operations/create/panel_creation.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/operations/create/window_creation.h"

namespace {

/// With the engine's last message, which mostly tells why.
[[noreturn]] void Refuse(const TOVEngineBase& engine, const QString& what) {
    throw Exception(engine.Log().isEmpty() ? what : what + ": " + engine.Log().last());
}

// Needs at least one side: the first opens the shape and the others are appended in order. The
// inner points are calculated last, when the outline is complete.
std::unique_ptr<TFormaNereg> ShapeOf(TOVEngineBase& engine, const std::vector<TSideStart>& sides) {
    auto shape = std::make_unique<TFormaNereg>(engine, sides.front());
    for (size_t i = 1; i < sides.size(); ++i)
        shape->AdaugaLatura(sides[i]);
    shape->CalculeazaPuncteInterioare();
    return shape;
}

// A null panel puts the window straight into the order. The engine answers null when it makes no
// window, and its message then goes into the exception.
TFereastraUsa& MakeWindow(TComandaCFU& order, TPanou* panel, const TFrameDesign& frame) {
    TCreareFerUsa creation(order.FOVEng);
    creation.SetariInitiale(order, panel, TipCreareFerUsa(frame.Kind));
    creation.FDimX = frame.Width;
    creation.FDimY = frame.Height;
    creation.FCodificare = frame.Code;
    creation.SetNrBuc(frame.Pieces);
    if (!frame.Outline.empty()) {
        // The new shape is added after those the creation already has, so the last index chooses
        // it. Without an outline the creation keeps its own choice.
        creation.AdaugaFormaNereg(ShapeOf(order.FOVEng, frame.Outline));
        creation.SetNrFormaAleasa(creation.NrFormeNereg() - 1);
    }
    TMesajCreareFerUsa message;
    TFereastraUsa* window = creation.CreazaFereastraUsa(message);
    if (!window)
        throw Exception(
            QString("No window is made (%1) %2").arg(int(message.Tip)).arg(message.sMesaj));
    return *window;
}

// Gathers the undivided openings, depth first. It follows only the divisions and doesn't go into
// sashes, so an opening that holds a sash counts as one part.
void CollectParts(TOchi& opening, std::vector<TOchi*>& parts) {
    if (!opening.EOchiImpartit())
        parts.push_back(&opening);
    for (TOchi* child : opening.Ochiuri())
        CollectParts(*child, parts);
}

// Places one bar for each size and answers the resulting parts in reading order. With ppORIZONTAL
// the parts lie side by side, otherwise one below another.
std::vector<TOchi*> Divide(TOchi& opening, const std::vector<double>& sizes, TPozitieProfil along,
                           TTipPrImplicitImpartire kind) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    SetOchiSel(window, opening.FNrOchi);
    // Two sizes such as {600, 600} ask for three parts, the last of which gets no size.
    TImpartNereg division(window, int(sizes.size()) + 1, along);
    if (kind == TTipPrImplicitImpartire::Stulp)
        division.SeteazaFiltruProfil(kind);
    // Each click confirms one bar at the size just typed, so the sizes must go in one at a time
    // and in order.
    for (const double size : sizes) {
        division.SetSimplu_EditDim(size);
        division.ButtonOKClick();
    }
    std::vector<TOchi*> parts;
    CollectParts(opening, parts);
    // Fewer parts than sizes plus one means that some bar wasn't placed.
    if (parts.size() <= sizes.size())
        throw Exception("The mullions don't fit into the opening");
    // The tree's order needn't be the order on the drawing. Callers pick parts by index, so [0]
    // has to be the leftmost or the topmost.
    std::ranges::stable_sort(parts, {}, along == ppORIZONTAL ? &TOchi::Left : &TOchi::Top);
    return parts;
}

} // namespace

// The series' tables are opened first and the sub-series' settings located next, because the
// defaults below are read from that row. A glass that the catalogue lacks raises Exception before
// any order is made.
std::unique_ptr<TComandaCFU> NewOrder(TOVEngineBase& engine, const TOrderDefaults& defaults) {
    TSeriesTables tables(engine, {tabTipuriUmplutura, tabScurgere});
    tables.DeschideTabeleSerie(defaults.Series);
    tables.LocateSettings(defaults.SubSeries);

    TNewOrder start;
    start.SerieProfile = defaults.Series;
    start.SubSerieProfile = defaults.SubSeries;
    start.Culoare = defaults.Colour;
    // Only an empty base colour is replaced; the other parts of the given colour stay as they are.
    if (start.Culoare.Baza.isEmpty())
        start.Culoare.Baza = tables.Setting("Culoare");
    start.TipMontaj = tables.Setting("TipMontaj");
    start.TipScurgere = tables.Setting("TipScurgere");
    // The code is read from the row just located. Without a match it keeps its initial value.
    if (LocateIfOpen(*tables.cdsScurgere, "TipScurgere", {start.TipScurgere}))
        start.CodTipScurgere = TCurrentRow(*tables.cdsScurgere).Text("Cod");
    start.TipSGToc = tables.Setting("TipSGToc");
    start.TipSGCcv = tables.Setting("TipSGCcv");
    start.GrupaFero = tables.Setting("GrupaFeronerie");
    start.ValutaDeCalcul = "EUR";
    const QString glass =
        defaults.Glass.isEmpty() ? tables.Setting("DenumireTermopan") : defaults.Glass;
    // Locate also moves the cursor to the glass, and LoadFromDataSet below reads that row.
    if (!tables.cdsTipuriUmplutura->Locate("Denumire", glass))
        throw Exception("The catalogue has no glass " + glass);
    start.Termopan.LoadFromDataSet(*tables.cdsTipuriUmplutura);

    auto order = std::make_unique<TComandaCFU>(engine, start);
    order->FDenSetAdausuri = defaults.PriceSet;
    // Both markups are looked up by price set and series together, so another series can have
    // other markups under the same set name.
    order->FAdausuri = CautaAdaus(engine, defaults.PriceSet, defaults.Series);
    order->FAdausuriMontaj = CautaAdausMontaj(engine, defaults.PriceSet, defaults.Series);
    return order;
}

TFereastraUsa& AddWindow(TComandaCFU& order, const TFrameDesign& frame) {
    return MakeWindow(order, nullptr, frame);
}

TFereastraUsa& AddWindow(TPanou& panel, const TFrameDesign& frame) {
    return MakeWindow(*panel.ParinteComanda(), &panel, frame);
}

TPanou& AddPanel(TComandaCFU& order, const QString& code) {
    TCrearePanou creation(order);
    creation.FCodificare = code;
    TMesajCrearePanou message;
    TPanou* panel = creation.CreazaPanou(message);
    if (!panel)
        throw Exception(message.sMesaj);
    return *panel;
}

TProfilLegatura& AddCoupling(TPanou& panel, TPozitieProfil direction) {
    // The coupling is made at the selected window, so the panel needs one before this call. The
    // window on the other side is added afterwards.
    SetPozFereastraUsaSel(panel, panel.UltimaPozitie());
    TCreareProfilLeg creation(panel.FOVEng);
    creation.Initializeaza(panel, direction);
    TProfilLegatura* coupling = creation.CreazaProfil();
    if (!coupling)
        throw Exception("No coupling profile is made");
    return *coupling;
}

std::vector<TOchi*> AddMullions(TOchi& opening, const std::vector<double>& widths) {
    // The parts follow one another horizontally, so the bars between them stand upright.
    return Divide(opening, widths, ppORIZONTAL, TTipPrImplicitImpartire::Bandou);
}

std::vector<TOchi*> AddTransoms(TOchi& opening, const std::vector<double>& heights) {
    return Divide(opening, heights, ppVERTICAL, TTipPrImplicitImpartire::Bandou);
}

std::vector<TOchi*> AddFrenchMullion(TOchi& opening, double width) {
    return Divide(opening, {width}, ppORIZONTAL, TTipPrImplicitImpartire::Stulp);
}

TOchi& AddSash(TOchi& opening, TModDeschidere mode, bool opensInward) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    SetOchiSel(window, opening.FNrOchi);
    TCreareCercevea creation(window, mode);
    // The direction is set only where it differs from the one the creation starts with.
    if (creation.swDeschidereInterior() != opensInward)
        creation.SetswDeschidereInterior(opensInward);
    if (!creation.PuneCerceveaua())
        Refuse(window.FOVEng, "The sash isn't placed");
    // Dividing the answered opening divides the sash, whereas dividing the one passed in would
    // concern the frame around it.
    return *opening.Rama()->Ochi();
}

void AddGlazingBars(TOchi& opening, int upright, int level) {
    TBazaDateCDS tables({tabSprosuriInterioareProfile, tabSprosuriInterioareCulori},
                        opening.FOVEng.DateCache());
    if (!tables.cdsSprIntPr->Locate("Tip_Profil", "SprosInt"))
        throw Exception("The catalogue has no glazing bars");
    const TCurrentRow article(*tables.cdsSprIntPr);
    TSprosuri& bars =
        AddSprosuri(opening, {article.Text("Cod_Mag"), article.Text("Denumire"), {}, {}});
    // Half of the catalogue's value is passed on.
    bars.SetC_Total(article.Real("C_Total") / 2);

    tables.cdsSprIntCul->Locate("Culoare", opening.FParinteFereastraUsa->FCuloare.Baza);
    const TCurrentRow row(*tables.cdsSprIntCul);
    TCuloare colour;
    colour.Culoare = row.Text("Culoare");
    colour.CodCuloare = row.Text("CodCuloare");
    colour.CategorieCuloare = row.Text("CategorieCuloare");
    colour.RGB = row.Whole("RGB");
    // One colour from the catalogue fills all three places.
    bars.SetCulori({colour, colour, colour});

    // Bars are placed in the coordinates of this shape, not from the opening's own corner. With
    // upright = 2 and a light from 100 to 1000, they stand at 400 and 700. A count of zero adds
    // none.
    const TBounds light = opening.FFormaNC_Total->DeterminaMargini();
    for (int i = 1; i <= upright; ++i)
        bars.AddSpros(std::lerp(light.XMin, light.XMax, double(i) / (upright + 1)), false);
    for (int i = 1; i <= level; ++i)
        bars.AddSpros(std::lerp(light.YMin, light.YMax, double(i) / (level + 1)), true);
}

void AddExtension(TObjComanda& item, TPozitieProfilSDSJ side, const QString& code) {
    TSeriesTables tables(item.FOVEng);
    tables.DeschideTabeleSerie(item.FSerieProfile);
    TZDClientDataSet profiles, steels;
    tables.OpenList(profiles, "Cod_Mag");
    // Both the code and the colour's category must match. The cursor has to stay on this row,
    // because the steels, the profile and the LivrarePeFer mark are all taken from it.
    if (!profiles.Locate("Cod_Mag;CategorieCuloare", {code, tables.CategoryOf(item.FCuloare.Baza)}))
        throw Exception("The series has no profile " + code + " in that colour");
    SelProfil_CreazaTabelOtel(steels);
    tables.FillSteels(steels, profiles, item.FCuloare, item.FTip);

    TProfileSupLatura& list = *item.PrSup().ProfilSupDupaPozitie(side);
    std::unique_ptr<TProfilSupLatura> bar = list.NewBar(TTipProfilSupLatura::Profil);
    bar->FProfil = tables.ProfileFrom(profiles, &steels, {item.FSerieProfile, item.FCuloare});
    bar->FLivrarePeFer = TCurrentRow(profiles).IsMarked("LivrarePeFer");
    list.Add(std::move(bar), true);
    // Follows the adding, so that the calculation takes in the new bar, which the list now owns.
    Recalculeaza(item.PrSup());
}

TAccesoriu& AddAccessory(TAccesorii& list, const QString& name, double quantity,
                         const TPointD& size) {
    TAccesoriu accessory;
    accessory.Denumire = name;
    accessory.Cantitate = quantity;
    accessory.X = size.X;
    accessory.Y = size.Y;
    accessory.CoteManual = true;
    // The local accessory only carries the values in. The caller gets the list's own last entry,
    // read after PostAddAll has run.
    list.AddSimple(accessory, true);
    PostAddAll(list);
    return list.FAccesorii.back();
}
