/*
 * Frames, glazed openings and mullions are each reduced to a TReadingPlace and compared by one
 * rule, so their numberings follow the same order. The sorted lists are kept in the window and
 * built when they are found empty, so emptying one is what brings about a new sort. Numbers are
 * positions in these lists plus one, and the searches by number ask the same counting functions,
 * which keeps both directions in agreement.
 */
#include "engine/design/parts/reading_order.h"

#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/budgeted_sort.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/window_lookups.h"
#include "foundation/numbers/rounding.h"

namespace {

struct TReadingPlace {
    double CentreY = 0;
    double TopEdge = 0;
    TPointD LeftTop;
};

/// Rounding leaves less than this between places that are the same.
constexpr double SamePlace = 0.01;

/// To whole millimetres; half a one goes the same way, whatever rounding has left of it.
std::pair<int, int> WholeMillimetres(const TPointD& point) {
    // Hundredths are settled first, so that 99.4999999 and 99.5 are both 99.5 before the whole
    // number is taken.
    const auto whole = [](double value) { return ClampedInt(std::round(value * 100) / 100); };
    return {whole(point.X), whole(point.Y)};
}

// One place comes first if its centre lies above the other's top edge; otherwise they count as one
// row and the left edge decides, then the top. With tops 0 and 100 and centres 400 and 500,
// neither is below the other, so the left one leads. Staggered places can follow each other in a
// circle, so this isn't the strict weak ordering that std::sort demands.
int CompareReadingPlaces(const TReadingPlace& a, const TReadingPlace& b) {
    if (b.TopEdge - a.CentreY > SamePlace)
        return -1;
    if (a.TopEdge - b.CentreY > SamePlace)
        return 1;
    const std::pair first = WholeMillimetres(a.LeftTop), second = WholeMillimetres(b.LeftTop);
    return (first > second) - (first < second);
}

TReadingPlace PlaceOf(const TRama& frame) {
    return {CentruDeGreutate(*frame.Ochi()).Y, frame.Top(), {frame.Left(), frame.Top()}};
}

TReadingPlace PlaceOf(const TOchi& glazed) {
    const double top = glazed.FFormaNC_Total ? glazed.FFormaNC_Total->Top() : glazed.Top();
    return {CentruDeGreutateLumina(glazed).Y, top, {glazed.Left(), glazed.Top()}};
}

TReadingPlace PlaceOf(const TBandouSort& mullion) {
    const TImpartLat& line = *mullion.PImpLat();
    return {CentruBnd(mullion).Y, line.Top(), {line.Left(), line.Top()}};
}

// A frame comes before those inside it, wherever they stand. Nested frames overlap, so their
// places alone could put the inner one first.
int CompareFrames(const TRama* a, const TRama* b) {
    if (b->EsteInRama(a))
        return -1;
    return a->EsteInRama(b) ? 1 : CompareReadingPlaces(PlaceOf(*a), PlaceOf(*b));
}

// The reference is to the window's own list and holds only until that list changes. A window
// without glazing leaves it empty and gathers again at each call.
const std::vector<TOchi*>& SortedGlazedOpenings(const TFereastraUsa& window) {
    if (window.FOchiuriCuGeamSort.empty()) {
        std::vector<TOchi*> openings = OchiuriCuGeam(window);
        if (window.FormaNereg())
            BudgetedSort(openings, [](const TOchi* a, const TOchi* b) {
                return CompareReadingPlaces(PlaceOf(*a), PlaceOf(*b));
            });
        window.FOchiuriCuGeamSort = std::move(openings);
    }
    return window.FOchiuriCuGeamSort;
}

// An opening without a real size gets no number, but if it is in the list it still takes up a
// place, so the numbers after it don't close up.
int NumberIn(const std::vector<TOchi*>& openings, const TOchi& opening) {
    const int index = EOchiCuGeamDimPeste0mm(opening) ? IndexOfItem(openings, &opening) : -1;
    return index < 0 ? -1 : index + 1;
}

// Goes down through divisions and sashes until an opening has neither. If the left half holds an
// undivided sash, ppSt leads to the left child and then to the opening within that sash. A divided
// opening must have a child on the preferred side.
const TOchi& FirstFilling(const TOchi& opening, TPozitieProfilSDSJ preferred) {
    if (opening.EOchiImpartit())
        return FirstFilling(*opening.OchiChildPozitie(preferred), preferred);
    return opening.FRama ? FirstFilling(*opening.FRama->Ochi(), preferred) : opening;
}

} // namespace

std::vector<TRama*> RameSort(const TFereastraUsa& window) {
    if (window.FRameSort.empty()) {
        window.FRameSort = window.FRame;
        if (window.FormaNereg())
            BudgetedSort(window.FRameSort, CompareFrames);
    }
    return window.FRameSort;
}

std::vector<TRama*> CcvSort(const TFereastraUsa& window) {
    // The outermost frame has no parent opening and drops out here; filtering after the sort keeps
    // the order of the others.
    return AllThat(RameSort(window), [](const TRama& frame) { return frame.FParinteOchi; });
}

std::vector<TOchi*> OchiuriCuCcvSort(const TFereastraUsa& window) {
    std::vector<TOchi*> openings;
    for (const TRama* sash : CcvSort(window))
        openings.push_back(sash->FParinteOchi);
    return openings;
}

std::vector<TOchi*> OchiuriCuGeamSort(const TFereastraUsa& window) {
    return SortedGlazedOpenings(window);
}

TOchi* SquaresWithGlass(const TObjComanda& item, int index) {
    for (const TFereastraUsa* window : WindowsOfItem(item)) {
        const std::vector<TOchi*>& openings = SortedGlazedOpenings(*window);
        if (index < int(openings.size()))
            return ItemAt(openings, index);
        // What is left of the index counts from the next window. With 2 and 3 openings, index 3
        // becomes 1, the second opening of the second window.
        index -= int(openings.size());
    }
    return nullptr;
}

int SquaresWithGlassCount(const TObjComanda& item) {
    return SumOver(WindowsOfItem(item), [](const TFereastraUsa& window) {
        return int(SortedGlazedOpenings(window).size());
    });
}

std::vector<TBandouSort> BandouriSort(const TFereastraUsa& window) {
    if (window.FBandouriSort.empty() && window.FormaNereg()) {
        window.FBandouriSort = window.Bandouri();
        BudgetedSort(window.FBandouriSort, [](const TBandouSort& a, const TBandouSort& b) {
            return CompareReadingPlaces(PlaceOf(a), PlaceOf(b));
        });
    }
    return window.FBandouriSort;
}

std::vector<TOchi*> OchiuriFixeSauCuCcvPeProfilSort(const TFereastraUsa& window, int idProfil,
                                                    TPozitieOV direction) {
    std::vector<TOchi*> openings = AllThat(window.FOchiuri, [&](const TOchi& opening) {
        return !opening.EOchiImpartit() && NumarLaturaCuIDUnicProfil(opening, idProfil) >= 0;
    });
    BudgetedSort(openings, [direction](const TOchi* a, const TOchi* b) {
        // Openings along an upright bar lie below each other, so their tops order them; along a
        // level bar their left edges do.
        return (direction == povVert ? b->Top() < a->Top() : b->Left() < a->Left()) ? 1 : -1;
    });
    return openings;
}

int NrBandouDupaSortare(const TFereastraUsa& window, const TOchi& ochiParinte, int indexBandou) {
    int nr = 1;
    for (const TBandouSort& mullion : BandouriSort(window)) {
        // Mullion indexes start again in each opening, so the index alone wouldn't identify one.
        if (mullion.Ochi == &ochiParinte && mullion.IndexBnd == indexBandou)
            return nr;
        ++nr;
    }
    return -1;
}

int NrUmplutura(const TFereastraUsa& window, const TOchi& opening) {
    return NumberIn(SortedGlazedOpenings(window), opening);
}

int NrUmpluturaV12(const TFereastraUsa& window, const TOchi& opening) {
    return NumberIn(OchiuriCuGeam(window), opening);
}

int NrUmpluturaConfConsum(const TFereastraUsa& window, const TOchi& opening) {
    return window.FDateCalcConsum.MajorVersion() < 13 ? NrUmpluturaV12(window, opening)
                                                      : NrUmplutura(window, opening);
}

QString NrUmpluturaStr(const TFereastraUsa& window, const TOchi& opening, bool inPanou) {
    const int nr = NrUmplutura(window, opening);
    if (nr <= 0)
        return {};
    // Only the last three digits of FPozitie are used: 1002 with filling 3 gives "2.3".
    return inPanou && window.InPanou() ? QString("%1.%2").arg(window.FPozitie % 1000).arg(nr)
                                       : QString::number(nr);
}

int NrPrimeiUmpluturi(const TFereastraUsa& window, const TOchi* opening,
                      TPozitieProfilSDSJ preferred) {
    return opening ? NrUmplutura(window, FirstFilling(*opening, preferred)) : -1;
}

QString NrPrimeiUmpluturiStr(const TFereastraUsa& window, const TOchi* opening, bool inPanou,
                             TPozitieProfilSDSJ preferred) {
    return opening ? NrUmpluturaStr(window, FirstFilling(*opening, preferred), inPanou) : QString();
}

// `nr` has to be 1 or more, since −1 is also the answer for openings without a number and would
// match the first of those.
TOchi* OchiDupaNrUmplutura(const TFereastraUsa& window, int nr) {
    return FirstThat(window.FOchiuri,
                     [&](const TOchi& opening) { return NrUmplutura(window, opening) == nr; });
}

TOchi* OchiDupaNrUmpluturaV12(const TFereastraUsa& window, int nr) {
    // Gathered once for the whole search, not again for each opening.
    const std::vector<TOchi*> glazed = OchiuriCuGeam(window);
    return FirstThat(window.FOchiuri,
                     [&](const TOchi& opening) { return NumberIn(glazed, opening) == nr; });
}
