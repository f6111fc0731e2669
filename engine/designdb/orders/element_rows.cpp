/*
 * Flattens an order into rows for its accessories, glass, added and joining profiles, windows and
 * panels, with their codes, sizes and prices. TElementList walks the order in its constructor: the
 * order's own accessories, then its windows, then its panels, with the parts of each listed before
 * the item itself. AddWindow depends on that sequence, because it takes the prices of the parts
 * just added off the window's own. RowOfElement then gives every element the same columns, whether
 * filled or null.
 */
#include "engine/designdb/orders/element_rows.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/features/window_features.h"
#include "engine/design/names/display_names.h"
#include "engine/design/names/short_names.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/view.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/series.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "foundation/data/marks.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"

namespace {

using enum TTipElement;

/// What is left empty is null.
struct TElement {
    TTipElement Tip = telmNedefinit;
    QVariant PrimulCodUnicElement;
    int NrBucTotalElement = 0;
    int PozitieParinteBaza = 0;
    // A part has the position of the item that it is delivered with in PozitieParinte, and no
    // PozitieElement. For a window or panel, PozitieParinte is its base position and
    // PozitieElement its own.
    QVariant PozitieParinte, PozitieElement;
    QString SubPozitie, SubPozitie2;
    QString Cod_Mag, Denumire, SerieProfile, Culoare;
    // Null where an element has no such price: glass and profiles leave all of these empty and
    // tell only PretDesfasurat.
    QVariant Pret, PretFinal, PretFinalMontaj, PretOfertare, PretOfertareMontaj;
    // An item's price spread over its parts. These are plain numbers, so an element without a
    // share has 0 and not null.
    double PretDesfasurat = 0, PretDesfasuratMontaj = 0;
    QVariant X, Y, Z, Grupa;
    bool LivrarePeFer = false;
    QVariant TipGeam, TipImbColt, ParamAcc, ProcentRabatAcc;
    QString Obs, Amplasare;
};

TRowValues RowOfElement(const TComandaCFU& order, const TElement& e) {
    return {
        {"IDUnicOferta", order.FIDUnicOferta},
        {"CodUnicOferta", order.FDateOferta.CodUnicOferta},
        {"PrimulCodUnicElement", e.PrimulCodUnicElement},
        {"NrBucTotalElement", e.NrBucTotalElement},
        {"PozitieParinteBaza", e.PozitieParinteBaza},
        {"PozitieParinte", e.PozitieParinte},
        {"PozitieElement", e.PozitieElement},
        {"SubPozitie", e.SubPozitie},
        {"SubPozitie2", e.SubPozitie2},
        {"Tip", int(e.Tip)},
        {"Cod_Mag", e.Cod_Mag},
        {"Denumire", e.Denumire},
        {"SerieProfile", e.SerieProfile},
        {"Culoare", e.Culoare},
        {"Pret", e.Pret},
        {"PretFinal", e.PretFinal},
        {"PretFinalMontaj", e.PretFinalMontaj},
        {"PretOfertare", e.PretOfertare},
        {"PretOfertareMontaj", e.PretOfertareMontaj},
        {"PretDesfasurat", e.PretDesfasurat},
        {"PretDesfasuratMontaj", e.PretDesfasuratMontaj},
        {"X", e.X},
        {"Y", e.Y},
        {"Z", e.Z},
        {"Grupa", e.Grupa},
        {"LivrarePeFer", MarkIf(e.LivrarePeFer)},
        {"TipGeam", e.TipGeam},
        {"TipImbColt", e.TipImbColt},
        {"ParamAcc", e.ParamAcc},
        {"ProcentRabatAcc", e.ProcentRabatAcc},
        {"Obs", e.Obs},
        {"Amplasare", e.Amplasare},
    };
}

/// Of an item's own price, without that of a panel's windows: the part for materials of this cost.
double ShareOf(const TObjComanda& item, double cost, double (*price)(const TObjComanda&),
               double (*totalCost)(const TObjComanda&)) {
    double ownPrice = price(item);
    double ownCost = totalCost(item);
    // A panel's price and cost both contain those of its windows, so both must be reduced, or the
    // ratio would be wrong. A price of 1500 with windows for 1200 leaves 300.
    if (const auto* panel = AsPanel(item)) {
        ownPrice -= SumOver(panel->FerestreUsi(), price);
        ownCost -= SumOver(panel->FerestreUsi(), totalCost);
    }
    // For an item with a price of 1000 and a cost of 400, a part that costs 40 gets 1000 * 40 /
    // 400 = 100. An item with practically no cost gives 0 instead of a division by zero.
    return std::abs(ownCost) <= 1e-6 ? 0 : ownPrice * cost / ownCost;
}

// The price and the total cost handed to ShareOf must cover the same materials, so they are paired
// here once for all parts.
double PriceShare(const TObjComanda& item, double cost) {
    return ShareOf(item, cost, PretTamplarie, Materiale_Pret_Elm_Total);
}

/// A part that is delivered with this item.
TElement PartOf(const TObjComanda& item, TTipElement kind) {
    TElement element;
    element.Tip = kind;
    element.NrBucTotalElement = item.NrBucatiTotal();
    element.PozitieParinteBaza = item.PozitieBaza();
    element.PozitieParinte = item.FPozitie;
    element.Amplasare = item.FAmplasare;
    return element;
}

// Adding to Elements can move its storage, so a reference to an element holds only until the next
// one is added. The methods therefore complete one element before they start another.
class TElementList {
public:
    explicit TElementList(const TComandaCFU& order);

    std::vector<TElement> Elements;

private:
    // For all prices here but those of accessories, which round halves in another way.
    double Rounded(double price) const { return RotunjesteLaCifra(price, FDigit); }
    QVariant ParametersOf(const TAccesoriu& accessory) const;
    TElement OfItem(const TObjComanda& item, TTipElement kind) const;
    template <class TBar>
    void AddProfile(const TObjComanda& owner, const TFereastraUsa* deliveredWith, const TBar& bar,
                    TTipElement kind);
    void AddAccessories(const TAccesorii& list);
    void AddAdditions(const TObjComanda& item);
    void AddGlass(const TFereastraUsa& window, const TOchi& opening);
    void AddWindow(TFereastraUsa& window);
    void AddPanel(const TPanou& panel);

    // Must stay declared before the two members below, whose initial values are read through it.
    const TOVEngineBase& FEngine;
    int FDigit;
    TStringList FParamAcc; ///< the parameters of accessories that are told
};

// The setting counts decimals while the rounding functions take a power of ten, hence the minus: 2
// decimals give -2, which rounds to hundredths, and 0 rounds to whole units.
TElementList::TElementList(const TComandaCFU& order)
    : FEngine(order.FOVEng), FDigit(-FEngine.SetariOV().ConsumSiOferta_sedtPrecizieAdausuri),
      FParamAcc(CreeazaListaDinText(FEngine.SetariOV().ExportERP_memoParamAccExportERP.trimmed())) {
    AddAccessories(*order.FAccesorii);
    for (TFereastraUsa* window : order.FerestreUsi())
        AddWindow(*window);
    for (const TPanou* panel : order.Panouri())
        AddPanel(*panel);
}

QVariant TElementList::ParametersOf(const TAccesoriu& accessory) const {
    // Null for an accessory without parameters. Otherwise the text has only the names from the
    // setting that this accessory has, in the setting's order, one name=value to a line.
    if (accessory.ScriptParams.isEmpty())
        return {};
    QString text;
    for (const QString& name : FParamAcc)
        if (accessory.HasScriptParam(name))
            text += name + '=' + accessory.ScriptParamAsString(name) + "\r\n";
    return text;
}

void TElementList::AddAccessories(const TAccesorii& list) {
    for (int index = 0; index < list.Count(); ++index) {
        const TAccesoriu& accessory = list.FAccesorii[index];
        TElement& e = Elements.emplace_back();
        e.Tip = telmAccesoriu;
        e.PrimulCodUnicElement = accessory.CodUnicElement;
        e.NrBucTotalElement = accessory.NrBucIntegerDinCantitate();
        // Accessories of the order itself have no owner. They keep this fixed base position, and
        // their PozitieParinte stays null.
        e.PozitieParinteBaza = TComandaCFU::PozitieAccesorii;
        if (const TObjComanda* owner = list.FParinteObj) {
            const TFereastraUsa* window = list.FereastraDeCareApartine(index);
            e.PozitieParinteBaza = owner->PozitieBaza();
            // An accessory in a panel's list may belong to one of its windows. It is then placed
            // under that window, while its base position stays that of the panel.
            e.PozitieParinte = window ? window->FPozitie : owner->PozitieBaza();
        }
        e.SubPozitie = accessory.SubPozitie;
        e.SubPozitie2 = accessory.SubPozitie2;
        e.Cod_Mag = accessory.CodInitial;
        e.Denumire = accessory.Denumire;
        e.SerieProfile = accessory.SerieProfile;
        e.Culoare = accessory.Culoare;

        // Halves go to the even digit here.
        const TPretAccesoriu price = PretAccDinConsum(list, index);
        e.Pret = accessory.PretBaza;
        // With two decimals, 0.125 becomes 0.12 and 0.375 becomes 0.38.
        e.PretDesfasurat = RotunjesteLaCifraBancar(price.Pret, FDigit);
        e.PretDesfasuratMontaj = RotunjesteLaCifraBancar(price.PretMontaj, FDigit);
        // Without a price in the consumption, the final and offered prices stay null, so that they
        // can be told from a real price of 0.
        if (price.Gasit)
            e.PretFinal = e.PretOfertare = e.PretDesfasurat;
        // A mounting price can exist although the accessory's own wasn't found, so it is also
        // taken when it isn't 0.
        if (price.Gasit || price.PretMontaj != 0)
            e.PretFinalMontaj = e.PretOfertareMontaj = e.PretDesfasuratMontaj;

        e.X = accessory.X;
        e.Y = accessory.Y;
        e.Grupa = accessory.Grupa;
        e.LivrarePeFer = accessory.LivrarePeFer;
        e.ParamAcc = ParametersOf(accessory);
        e.ProcentRabatAcc = accessory.ProcentRabat;
        e.Obs = accessory.Obs;
        e.Amplasare = accessory.Amplasare;
    }
}

template <class TBar>
void TElementList::AddProfile(const TObjComanda& owner, const TFereastraUsa* deliveredWith,
                              const TBar& bar, TTipElement kind) {
    const TProfil& profile = bar.FProfil;
    // Without a window to go with, the bar is delivered with its owner. Position, number of pieces
    // and place all follow that choice.
    TElement& e = Elements.emplace_back(PartOf(deliveredWith ? *deliveredWith : owner, kind));
    e.PrimulCodUnicElement = profile.CodUnicElement;
    e.SubPozitie = bar.FSubPozitie;
    e.SubPozitie2 = bar.FSubPozitie2;
    e.Cod_Mag = CodProfilCuSeparatie(FEngine, profile.Cod, profile.CodCuloareCompleta(), nullptr,
                                     profile.Serie);
    e.Denumire = profile.Denumire;
    e.SerieProfile = profile.Serie;
    e.Culoare = profile.CuloareCompleta();
    // The share is of the owner's price, even when the bar is delivered with a window, because it
    // is the owner's price that is being spread.
    e.PretDesfasurat = Rounded(PriceShare(owner, bar.FMateriale_Pret_Elm));
    e.Z = profile.C_Latime;
    e.LivrarePeFer = bar.FLivrarePeFer;
    e.Obs = profile.Obs;
}

void TElementList::AddAdditions(const TObjComanda& item) {
    // GetProfile counts from 1, unlike the list of accessories, so the loop runs up to and
    // including Count().
    for (const TProfileSupLatura* side : item.PrSup().Liste())
        for (int index = 1; index <= side->Count(); ++index) {
            const TProfilSupLatura& bar = *side->GetProfile(index);
            AddProfile(item, side->FereastraDeCareAparinte(index), bar, telmPrAdausToc);
            // Replaces what AddProfile took from the bar's field, since an added bar tells this by
            // its method. The last element is the one just added.
            Elements.back().LivrarePeFer = bar.LivrarePeFer();
        }
}

void TElementList::AddGlass(const TFereastraUsa& window, const TOchi& opening) {
    const TTermopan& glass = opening.FTermopan;
    const TPointD size = DeterminaDimensiuniCotaGeam(opening);
    TElement& e = Elements.emplace_back(PartOf(window, telmGeam));
    e.SubPozitie = glass.SubPozitie;
    e.SubPozitie2 = glass.SubPozitie2;
    e.Cod_Mag = glass.Cod;
    e.Denumire = glass.Denumire;
    e.PretDesfasurat = Rounded(PriceShare(window, glass.Materiale_Pret_Elm));
    // Digit 0 rounds to whole units: 812.6 is stored as 813.
    e.X = RotunjesteLaCifra(size.X, 0);
    e.Y = RotunjesteLaCifra(size.Y, 0);
    e.TipGeam = int(glass.Tip);
    e.Obs = opening.FObsOchi;
}

TElement TElementList::OfItem(const TObjComanda& item, TTipElement kind) const {
    TElement e = PartOf(item, kind);
    // Replaces the position that PartOf sets for parts, since an item is listed under its base
    // position and has its own in PozitieElement.
    e.PozitieParinte = item.PozitieBaza();
    e.PozitieElement = item.FPozitie;
    e.SubPozitie = item.FSubPozitie;
    e.SubPozitie2 = item.FSubPozitie2;
    e.Cod_Mag = ObiectCom(item);
    e.Denumire = FormateazaDenumire(item, {.DoarCuCodificare = true, .CuNrBuc = true});
    e.SerieProfile = item.FSerieProfile;
    e.Culoare = item.FCuloare.CuloareCompleta();
    // For a window inside a panel both offered prices stay null, so adding up that column doesn't
    // count it twice.
    if (item.FPozitie == item.PozitieBaza()) { // else its panel is what is offered
        e.PretOfertare = Rounded(PretTamplarie(item));
        e.PretOfertareMontaj = Rounded(PretMontaj(item));
    }
    // Uses the mounting pair of price and cost. For a panel, ShareOf leaves out its windows, which
    // have rows of their own.
    e.PretDesfasuratMontaj =
        ShareOf(item, item.FMateriale_Pret_Elm_Montaj, PretMontaj, Materiale_Pret_Elm_Montaj_Total);
    e.X = item.TotalWidth();
    e.Y = item.TotalHeight();
    e.Obs = ObservatiiCompleteDirect(item);
    return e;
}

void TElementList::AddWindow(TFereastraUsa& window) {
    AddAccessories(window.Accesorii());
    // Taken after the accessories, which have prices of their own, so only additions and glass are
    // later taken off the window's price.
    const size_t firstPart = Elements.size();
    AddAdditions(window);
    // An opening that fails this test gets no row, and its part of the price stays with the
    // window.
    for (const TOchi* opening : AllThat(window.FOchiuri, EOchiCuGeamDimPeste0mm))
        AddGlass(window, *opening);

    const QHash<QString, TTipElement> kinds{
        {"Fereastra", telmFereastra}, {"Usa", telmUsa}, {"UsaBalcon", telmUsaBalcon}};
    // A window with another FTip still gets its row, with the kind telmNedefinit.
    TElement e = OfItem(window, kinds.value(window.FTip, telmNedefinit));
    e.PrimulCodUnicElement = window.FCodUnicElement;
    e.PretFinal = Rounded(CautaPretTamplarieObjCom(window));
    e.PretFinalMontaj = Rounded(CautaPretMontajObjCom(window));
    // A window of 1000 with additions of 120.33 and glass of 250.10 keeps 629.57. The parts are
    // already rounded, so what their rounding adds or loses ends up in the window.
    e.PretDesfasurat = PretTamplarie(window); // what its parts leave, so that all add up
    for (size_t part = firstPart; part < Elements.size(); ++part)
        e.PretDesfasurat -= Elements[part].PretDesfasurat;
    e.Z = std::max(DxfWidth(window), DxfHeight(window));
    e.TipImbColt = TipImbColt(window);
    // Added only now, as the loop above runs to the end of the list and must meet nothing but this
    // window's parts.
    Elements.push_back(e);
}

void TElementList::AddPanel(const TPanou& panel) {
    AddAccessories(panel.Accesorii());
    for (TFereastraUsa* window : panel.FerestreUsi())
        AddWindow(*window);
    // Joining bars are priced as a share of the panel, but listed under the window that they are
    // delivered with, if there is one.
    for (const TProfilLegatura* bar : panel.ProfileLegatura())
        AddProfile(panel, bar->FereastraDeCareAparinte(), *bar, telmPrLeg);
    AddAdditions(panel);

    TElement& e = Elements.emplace_back(OfItem(panel, telmPanou));
    e.PretFinal = Rounded(CautaPretTamplarieDoarPanou(panel));
    e.PretFinalMontaj = Rounded(CautaPretMontajDoarPanou(panel));
    // Unlike a window, a panel gets the share for its own material cost rather than what its parts
    // leave.
    e.PretDesfasurat = PriceShare(panel, panel.FMateriale_Pret_Elm);
}

} // namespace

// An order without elements gives an empty list, with which the caller still clears the rows of an
// earlier save.
std::vector<TRowValues> ElementRows(const TComandaCFU& order) {
    std::vector<TRowValues> rows;
    const TElementList list(order);
    for (const TElement& element : list.Elements)
        rows.push_back(RowOfElement(order, element));
    return rows;
}
