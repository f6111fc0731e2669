/*
 * Sums up an order as short texts for display: the codes, brands, kinds and colours of its
 * included items, or the value of the first item that has one. The lists collect texts from
 * windows or from openings with a sash, keep each text once and then join them, sorted or in the
 * order met. The functions for the first item search in a fixed order of preference and fall back
 * step by step, from windows to panels and in some cases to accessories. Which items count as
 * included varies, because panels, their windows and their coupling profiles are each included
 * separately.
 */
#include "engine/design/orders/order_lists.h"

#include "engine/design/accessories/order_accessories.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/names/distinct_texts.h"
#include "engine/design/openings/glazing.h"
#include "engine/model/accessories.h"

namespace {

template <class Range>
auto OnlyIncluded(const Range& items) {
    return AllThat(items, &TObjComanda::InclusInComanda);
}

// `textsOf` may be a function or a member of the window, as the callers below show. The windows
// inside panels are tested for their own inclusion, not the panel's.
template <class Texts>
TDistinctTexts OfIncludedWindows(const TComandaCFU& order, Texts textsOf) {
    return TDistinctTexts::Of(OnlyIncluded(order.ToateFerestrele()), textsOf);
}

/// The included windows that stand alone, and all windows of the included panels.
std::vector<TFereastraUsa*> WindowsOfIncludedItems(const TComandaCFU& order) {
    return AllThat(order.ToateFerestrele(), [](const TFereastraUsa& window) {
        // For a window in a panel only the panel decides: it is left out when the panel is not
        // included, even if the window itself is.
        return window.InPanou() ? window.FParintePanou->InclusInComanda()
                                : window.InclusInComanda();
    });
}

// Gives one entry for each sash and does not look for repeats. The lists of distinct texts are not
// affected by that, but the supplier quantities are summed over every entry.
std::vector<const TOchi*> IncludedOpeningsWithSash(const TComandaCFU& order) {
    std::vector<const TOchi*> openings;
    for (const TFereastraUsa* window : OnlyIncluded(order.ToateFerestrele()))
        for (const TRama* sash : window->Cercevele())
            openings.push_back(sash->FParinteOchi);
    return openings;
}

// Never null: a panel without windows stands for itself, so callers can read its fields directly.
const TObjComanda* FirstWindowOrItself(const TPanou& panel) {
    if (const TFereastraUsa* first = panel.FereastraUsa(0))
        return first;
    return &panel;
}

/// The item whose colours stand for the order's; none when nothing is included.
const TObjComanda* FirstColouredItem(const TComandaCFU& order) {
    // Windows that stand alone come before all panels, whatever their positions in the order.
    if (const auto* window = FirstThat(order.FerestreUsi(), &TObjComanda::InclusInComanda))
        return window;
    for (const TPanou* panel : order.Panouri()) {
        // An included panel answers with its first window without testing that window. Only in a
        // panel that is not included are the windows tested one by one.
        if (panel->InclusInComanda())
            return FirstWindowOrItself(*panel);
        if (const auto* window = FirstThat(panel->FerestreUsi(), &TObjComanda::InclusInComanda))
            return window;
    }
    return nullptr;
}

/// Of the order's own included accessories, and then of those of the panels that have no windows.
QString FirstTextOfAccessories(const TComandaCFU& order, const std::vector<TPanou*>& panels,
                               QString TAccesoriu::*text) {
    std::vector<const TAccesorii*> lists{order.FAccesorii.get()};
    for (const TPanou* panel : panels)
        if (panel->FerestreUsi().empty())
            lists.push_back(&panel->Accesorii());
    for (const TAccesorii* list : lists)
        for (const TAccesoriu* accessory : IncludedAccessories(*list))
            if (!(accessory->*text).isEmpty())
                return accessory->*text;
    return {};
}

QString FirstHardwareOfIncluded(TPointers<TFereastraUsa> windows) {
    // An included window without any hardware text does not stop the search; the next one is
    // tried.
    for (const TFereastraUsa* window : OnlyIncluded(windows))
        if (const QString text = MarcaPlusCuloareFeronerieFereastra(*window); !text.isEmpty())
            return text;
    return {};
}

} // namespace

// Profiles

QString CoduriToc(const TComandaCFU& order) {
    return OfIncludedWindows(order, CreazaLista_CodToc).Sorted().BetweenCommas();
}

QString CoduriCcv(const TComandaCFU& order) {
    return OfIncludedWindows(order, CreazaLista_CodCercevea).Sorted().BetweenCommas();
}

QString CoduriBnd(const TComandaCFU& order) {
    return OfIncludedWindows(order, CreazaLista_CodBandou).Sorted().BetweenCommas();
}

QString CoduriStulp(const TComandaCFU& order) {
    return OfIncludedWindows(order, CreazaLista_CodStulp).Sorted().BetweenCommas();
}

QString CoduriBndStulp(const TComandaCFU& order) {
    return ListaInTextVirgulaSiElibereaza({CoduriBnd(order), CoduriStulp(order)});
}

QString CoduriBagheta(const TComandaCFU& order) {
    return OfIncludedWindows(order, CreazaLista_CodBaghetaDinConsum).Sorted().BetweenCommas();
}

QString CoduriPrSup(const TComandaCFU& order) {
    TDistinctTexts codes = OfIncludedWindows(order, CreazaLista_CodPrSup);
    // Panels are chosen by the flag for their coupling and additional profiles, so one can add
    // codes here without being included itself.
    for (const TPanou* panel : AllThat(order.Panouri(), &TPanou::InclusInComandaPrLegAdausTocAcc))
        codes.Add(CreazaLista_CodPrSupPanou(*panel));
    // Sorting waits until the panels' codes are in, so that they mix with those of the windows.
    return codes.Sorted().BetweenCommas();
}

// Hardware and kinds

QString SeturiFeronerie(const TComandaCFU& order) {
    return TDistinctTexts::Of(IncludedOpeningsWithSash(order), &TOchi::OpeningSet).Sorted().Lines();
}

QString GrupeFeronerie(const TComandaCFU& order) {
    const auto groups =
        TDistinctTexts::Of(IncludedOpeningsWithSash(order), &TOchi::FGrupaFeronerie);
    return groups.Sorted().Lines();
}

QString MarciFeronerie(const TComandaCFU& order) {
    const auto brands = TDistinctTexts::Of(IncludedOpeningsWithSash(order), &TOchi::OpeningMark);
    return brands.Sorted().TrimmedLines();
}

QString FurnizoriFeronerie(const TComandaCFU& order) {
    // One map goes through all openings, so a supplier met in several sets gets one line with a
    // single total, such as "X 5".
    std::map<QString, int> quantities;
    for (const TOchi* opening : IncludedOpeningsWithSash(order))
        FurnizoriFeronerieDinSet(*opening, quantities);
    TStringList lines;
    for (const auto& [supplier, quantity] : quantities)
        lines.Add(supplier + ' ' + QString::number(quantity));
    lines.Sort();
    return lines.Text().trimmed();
}

QString TipuriFerestre(const TComandaCFU& order) {
    return OfIncludedWindows(order, &TFereastraUsa::FTipFereastra).Sorted().Lines();
}

QString TipuriMontaj(const TComandaCFU& order) {
    // Goes over the items and not the windows, so the installation kind of a panel counts as well.
    const std::vector<TObjComanda*> items = OnlyIncluded(order.ObiecteInListe());
    return TDistinctTexts::Of(items, &TObjComanda::TipMontaj).Sorted().Lines();
}

// As they are met

QString ListaCulori(const TComandaCFU& order) {
    const auto colourOf = [](const TObjComanda& item) { return item.FCuloare.CuloareCompleta(); };
    // Not sorted, so the first line is the colour of the first window found.
    return TDistinctTexts::Of(WindowsOfIncludedItems(order), colourOf).LinesTrimmedAtEnd();
}

QString ListaSeriiProfile(const TComandaCFU& order) {
    return TDistinctTexts::Of(WindowsOfIncludedItems(order), &TObjComanda::FSerieProfile)
        .LinesTrimmedAtEnd();
}

QString DenTermopane(const TComandaCFU& order) {
    TDistinctTexts names;
    for (const TFereastraUsa* window : OnlyIncluded(order.ToateFerestrele()))
        for (const TOchi* opening : AllThat(window->FOchiuri, EOchiCuGeamDimPeste0mm))
            names.Add(opening->DenTermopan());
    return names.LinesTrimmedAtEnd();
}

// Of the first included item

QString SerieProfile_PrimulObj(const TComandaCFU& order) {
    // The steps run from a window to a coupling profile, then an accessory, and last the order's
    // own series; the first one that has an answer ends the search.
    if (const auto* window = FirstThat(order.ToateFerestrele(), &TObjComanda::InclusInComanda))
        return window->FSerieProfile;
    const std::vector<TPanou*> panels = AllThat(order.Panouri(), [](const TPanou& panel) {
        // Either flag is enough here, because a panel whose profiles or accessories alone are
        // included can still supply the series.
        return panel.InclusInComanda() || panel.InclusInComandaPrLegAdausTocAcc();
    });
    for (const TPanou* panel : panels)
        if (!panel->ProfileLegatura().empty())
            return panel->ProfileLegatura().front()->FProfil.Serie;
    const QString series = FirstTextOfAccessories(order, panels, &TAccesoriu::SerieProfile);
    return series.isEmpty() ? order.FSerieProfile : series;
}

QString SubSerieProfile_PrimulObj(const TComandaCFU& order) {
    const TObjComanda* item = FirstThat(order.ObiecteInListe(), &TObjComanda::InclusInComanda);
    // The cast gives null for a window and also when no item was found, so `item` changes only for
    // a panel.
    if (const auto* panel = dynamic_cast<const TPanou*>(item))
        item = FirstWindowOrItself(*panel);
    // Unlike the main series, this one does not fall back to the order: with nothing included, it
    // is empty.
    return item ? item->FSubSerieProfile : QString();
}

TCuloareSimplu Culoare_PrimulObj(const TComandaCFU& order) {
    const TObjComanda* item = FirstColouredItem(order);
    TCuloareSimplu colour = item ? item->FCuloare : TCuloareSimplu();
    // True when no item was found, but also when the item found has no colour set. The accessories
    // then supply only the base colour, and the other parts keep their defaults.
    if (colour == TCuloareSimplu())
        colour.Baza =
            FirstTextOfAccessories(order, OnlyIncluded(order.Panouri()), &TAccesoriu::Culoare);
    return colour;
}

QString CuloarePlc_PrimulObj(const TComandaCFU& order) {
    // Uses the same item as Culoare_PrimulObj, so the cladding and the colour come from one place,
    // but accessories are not asked.
    const TObjComanda* item = FirstColouredItem(order);
    return item ? item->FCuloarePlc : QString();
}

QString FeronerieMarcaCul_PrimulObj(const TComandaCFU& order) {
    QString text = FirstHardwareOfIncluded(order.FerestreUsi());
    for (const TPanou* panel : order.Panouri())
        if (text.isEmpty())
            text = panel->InclusInComanda() ? MarcaPlusCuloareFeroneriePanou(*panel)
                                            : FirstHardwareOfIncluded(panel->FerestreUsi());
    return text;
}
