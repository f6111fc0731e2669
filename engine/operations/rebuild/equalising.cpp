/*
 * Makes picked openings of a row or column equally large by moving the mullions between them. A
 * rectangular window is resized in place through the sizes of one parent opening. A shaped one is
 * copied, its mullion lines are shifted in the copy, and a new window is built from that, so
 * TEqualiser keeps track of which window is current and owns the latest one. The selection serves
 * as input throughout: even when all openings are to be equalised, the code first selects a group
 * and then runs the same step as for a user's choice. The public functions differ in the steps
 * they ask for and in who owns the result.
 */
#include "engine/operations/rebuild/equalising.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/operations.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/design/structure/copies.h"
#include "engine/model/mullions_by_id.h"
#include "engine/operations/rebuild/window_rebuild.h"
#include "foundation/numbers/rounding.h"

#include <numeric>

namespace {

// In millimetres. Smaller differences count as equal, which also spares a shaped window a needless
// rebuild.
constexpr double closeEnough = 0.1;

// Axis compares the openings' own sizes, Glass what is left of them between the bars. The two
// differ as soon as the bars on both sides are not alike for each opening.
enum class TMeasure { Axis, Glass };

/// A row of openings, or a column.
struct TDirection {
    // Member pointers let the same code work on widths and on heights. Near is the side where
    // Start is measured, Far the one with the mullion that leads to the next opening.
    double (TOchi::*Start)() const;
    double TOchi::*Size;
    double TPointD::*Along;
    TPozitieProfilSDSJ Near, Far;
    TOchi* (TOchi::*Previous)() const;
    TOchi* (TOchi::*Next)() const;
};
constexpr TDirection inRow{&TOchi::Left, &TOchi::FWidth,     &TPointD::X,        ppSt,
                           ppDr,         &TOchi::OchiStanga, &TOchi::OchiDreapta};
constexpr TDirection inColumn{&TOchi::Top, &TOchi::FHeight, &TPointD::Y,    ppSus,
                              ppJos,       &TOchi::OchiSus, &TOchi::OchiJos};

/// The selected one first; none unless there are several.
std::vector<TOchi*> PickedOpenings(const TFereastraUsa& window) {
    // With nothing selected, or with a number that no longer has an opening, a null gets into the
    // list and the whole choice is dropped. Callers may therefore use each entry unchecked, and
    // the first two without asking for the size.
    std::vector<TOchi*> picked{window.OchiSelectat()};
    for (const int number : window.FSelection.OchiuriSel)
        picked.push_back(window.OchiDupaNr(number));
    if (picked.size() < 2 || std::ranges::count(picked, nullptr) > 0)
        picked.clear();
    return picked;
}

const TOchi& GlazedPartOf(const TOchi& opening) {
    return opening.Rama() ? *opening.Rama()->Ochi() : opening;
}

// For glass, an opening 600 wide with C_Geam 40 on the left and 35 on the right gives 525. A sash
// is measured in its own opening, not in the one that holds it. Where that part has a shape, the
// shape's dimensions count and no bars are taken off.
double SizeOf(const TOchi& opening, const TDirection& direction, TMeasure measure) {
    if (measure == TMeasure::Axis)
        return opening.*direction.Size;
    const TOchi& glazed = GlazedPartOf(opening);
    if (glazed.FormaNereg())
        return glazed.FormaNereg()->DeterminaDimensiuni(cpTotal).*direction.Along;
    return glazed.*direction.Size - glazed.ProfilLatura(direction.Near).C_Geam -
           glazed.ProfilLatura(direction.Far).C_Geam;
}

/// By how much each is to grow.
std::vector<double> Shortfalls(const std::vector<TOchi*>& openings, const TDirection& direction,
                               TMeasure measure) {
    std::vector<double> sizes;
    for (const TOchi* opening : openings)
        sizes.push_back(SizeOf(*opening, direction, measure));
    // Sizes 500, 600 and 700 have the mean 600 and give 100, 0 and −100. The growths always add up
    // to zero, so the group as a whole keeps its length. The list must not be empty.
    const double mean = std::accumulate(sizes.begin(), sizes.end(), 0.0) / double(sizes.size());
    for (double& size : sizes)
        size = mean - size;
    return sizes;
}

// Only openings with the same parent as the selected one can be equalised here, since the sizes
// are set in that parent's list; others in the choice are ignored.
void EqualiseRectangles(TFereastraUsa& window, TMeasure measure) {
    std::vector<TOchi*> picked = PickedOpenings(window);
    if (picked.empty())
        return;
    window.RaiseFlags();
    if (TOchi* parent = picked.front()->FParinteOchi) {
        std::erase_if(picked,
                      [&](const TOchi* opening) { return opening->FParinteOchi != parent; });
        const TDirection& direction = parent->FImpartire == imORIZONTAL ? inColumn : inRow;
        const std::vector<double> growth = Shortfalls(picked, direction, measure);
        // Starts from all the children's sizes, so those that were not picked keep theirs. Widths
        // 600 and 800 with glass 500 and 740 have a mean glass of 620; they become 720 and 680,
        // and both then show 620.
        std::vector<double> sizes = parent->FDimImpartire;
        for (size_t i = 0; i < picked.size(); ++i)
            sizes.at(size_t(picked[i]->IndexInOchiParinte())) =
                picked[i]->*direction.Size + growth[i];
        // The bars and the hardware sets are redone after this, as they have to fit the new sizes.
        ModificaDimensiunile(*parent, std::move(sizes));
        RecalculeazaSprosurile(*parent);
        ReintroduceSeturiFeronerie(*parent);
    }
    RefaceDimensiuniAccesorii(window);
}

// Openings that touch the same upright bar on the same side stand one above the other, and those
// with a common top or bottom bar stand side by side. Null means that they share no such bar and
// cannot be equalised.
const TDirection* DirectionOf(const TOchi& first, const TOchi& second) {
    const auto share = [&](TPozitieProfilSDSJ side) {
        return first.ProfilLatura(side).IDUnicProfil == second.ProfilLatura(side).IDUnicProfil;
    };
    if (share(ppSt) || share(ppDr))
        return &inColumn;
    return share(ppSus) || share(ppJos) ? &inRow : nullptr;
}

/// In the copy, the mullion that follows an opening of the window; false without one.
bool MoveMullionAfter(TFereastraUsa& copy, const TOchi& opening, const TDirection& direction,
                      double distance) {
    // The bar's unique ID was read from the current window and is looked up in the copy, which
    // works only because the copy keeps these IDs. A side of the outer frame is no mullion and
    // gives none.
    TImpartLat* line = ImpartLatBandou(copy, opening.ProfilLatura(direction.Far).IDUnicProfil);
    if (!line)
        return false;
    // The line is replaced by an exactly level or upright one. With P1.X at 600 and a distance of
    // 50 it then runs through X = 650.
    const double place = line->P1.*direction.Along + distance;
    if (&direction == &inColumn) {
        line->DreaptaImp = EcuatieDreapta({0, place}, {1000, place});
    } else {
        line->DreaptaImp = EcuatieDreapta({place, 0}, {place, 1000});
        MiscaIntersectieTocPragDupaBandouVert(line, *copy.FormaNereg(), place);
    }
    return true;
}

/// Equalises one window in any number of steps, each of which may build a new one aside.
class TEqualiser {
public:
    TEqualiser(TFereastraUsa& window, TStringTreeNode* messages)
        : FWindow(&window), FMessages(messages) {}

    // Works on the current selection. A rectangular window changes in place, while a shaped one
    // may be replaced, after which FWindow is another object.
    void Picked(TMeasure measure) {
        if (!FWindow->FormaNereg())
            EqualiseRectangles(*FWindow, measure);
        else
            EgalizeazaOchiurileSelectateLaFormaNeregInDoiPasi(measure);
    }

    void All(TPozitieProfil mullions) {
        if (!FWindow->FormaNereg())
            return AllRectangles(mullions == ppORIZONTAL ? imORIZONTAL : imVERTICAL);
        FRebuildsPlainly = true;
        // Chains are looked for from both edges, since the divisions along one side of a frame may
        // differ from those along the other. Picked may replace the window, so the frames are
        // reached by index and through FWindow each time, never by a kept reference.
        for (const bool fromFarEdge : {false, true})
            for (size_t frame = 0; frame < FWindow->FRame.size(); ++frame)
                if (PickLongestChain(*FWindow->FRame[frame], mullions == ppORIZONTAL, fromFarEdge))
                    Picked(TMeasure::Glass);
    }

    // Equal widths come from moving the upright mullions, equal heights from the level ones. The
    // second test reads the window that the first step may have built, which is why a rebuild has
    // to hand on both flags.
    void AsAsked() {
        if (FWindow->FEgalizareToateOriz)
            All(ppVERTICAL);
        if (FWindow->FEgalizareToateVert)
            All(ppORIZONTAL);
    }

    /// The last new window; none when the first one is still current.
    std::unique_ptr<TFereastraUsa> Rebuilt;

private:
    void AllRectangles(TImpartire division) {
        // Rectangles are resized in place, so FWindow stays the same during the walk and Rebuilt
        // stays empty.
        for (const TOchi* opening : FWindow->FOchiuri) {
            if (opening->Ochiuri().size() > 1 && opening->FImpartire == division) {
                SelecteazaToateOchiurileDinOchiul(*FWindow, *opening);
                Picked(TMeasure::Glass);
            }
        }
        RefaceDimensiuniAccesorii(*FWindow);
    }

    /// The second pass takes up what slanted sides and air gaps made of the first.
    void EgalizeazaOchiurileSelectateLaFormaNeregInDoiPasi(TMeasure measure) {
        // When the first pass finds nothing to move or is refused, a second one would only meet
        // the same result.
        if (EgalizeazaOchiurileSelectateLaFormaNereg(measure))
            EgalizeazaOchiurileSelectateLaFormaNereg(measure);
    }

    bool EgalizeazaOchiurileSelectateLaFormaNereg(TMeasure measure) {
        std::unique_ptr<TFereastraUsa> moved = CopyWithMovedMullions(measure);
        if (!moved)
            return false;
        // Cleared in the copy only, so that the rebuild doesn't start equalising by itself; the
        // new window gets the flags back from the current one below.
        if (FRebuildsPlainly)
            moved->FEgalizareToateOriz = moved->FEgalizareToateVert = false;
        auto window = FWindow->FOVEng.Operations().ModificaFerUsaNeregDirect(*moved, FMessages);
        if (!window)
            return false;
        CopyFields(*window, *FWindow, &TFereastraUsa::FEgalizareToateOriz,
                   &TFereastraUsa::FEgalizareToateVert);
        // The second pass reads its openings from the selection, so the new window needs the same
        // numbers selected.
        SetOchiSel(*window, FWindow->FSelection.OchiSel);
        window->FSelection.OchiuriSel = FWindow->FSelection.OchiuriSel;
        // The assignment to Rebuilt destroys the window of an earlier pass, to which FWindow
        // pointed until now. Whatever is wanted from that one must be copied before.
        FWindow = window.get();
        Rebuilt = std::move(window);
        return true;
    }

    /// None when there is nothing to move, or no way to.
    std::unique_ptr<TFereastraUsa> CopyWithMovedMullions(TMeasure measure) const {
        std::vector<TOchi*> picked = PickedOpenings(*FWindow);
        const TDirection* direction =
            picked.empty() ? nullptr : DirectionOf(*picked[0], *picked[1]);
        if (!direction)
            return nullptr;
        // The user may pick in any order, but the distances below add up from the near end to the
        // far end.
        std::ranges::stable_sort(picked, {}, direction->Start);
        const std::vector<double> growth = Shortfalls(picked, *direction, measure);
        if (std::ranges::all_of(growth, [](double each) { return std::abs(each) <= closeEnough; }))
            return nullptr;

        // Mullions are found in the copy by the IDs of the current window, so the unique codes
        // have to be kept.
        auto copy = CopiazaFereastraUsa(*FWindow, {.PastreazaCoduriUnice = true});
        TakePlaceOf(*copy, *FWindow);
        // Each mullion moves by the sum of the growths before it. For growths of 100, −40 and −60
        // the first moves by 100 and the second by 60; the last opening loses its 60 that way, and
        // its far bar stays where it is.
        double distance = 0;
        for (size_t i = 0; i + 1 < picked.size(); ++i) {
            distance += growth[i];
            if (!MoveMullionAfter(*copy, *picked[i], *direction, distance))
                return nullptr;
            // Those between two picked ones move along, and keep their size.
            const double end = (picked[i + 1]->*direction->Start)() - closeEnough;
            // The tolerance in `end` keeps the next picked opening itself out of this walk, even
            // if its start is off by a rounding error.
            const TOchi* between = (picked[i]->*direction->Next)();
            while (between && (between->*direction->Start)() < end &&
                   MoveMullionAfter(*copy, *between, *direction, distance))
                between = (between->*direction->Next)();
        }
        return copy;
    }

    /// Of the columns along the frame's left or right edge, or of the rows along its top or bottom.
    bool PickLongestChain(const TRama& frame, bool isColumn, bool fromFarEdge) {
        // A chain starts at an opening directly in this frame that touches the frame's edge and
        // has no neighbour behind it. Each such start is tried by really selecting it and its
        // followers, so the window's selection is scratch space until the longest one is put back
        // at the end.
        const TDirection& direction = isColumn ? inColumn : inRow;
        const auto step = fromFarEdge ? direction.Previous : direction.Next;
        const auto back = fromFarEdge ? direction.Next : direction.Previous;
        const auto edge = isColumn ? (fromFarEdge ? &TOchi::Right : &TOchi::Left)
                                   : (fromFarEdge ? &TOchi::Bottom : &TOchi::Top);
        TWindowSelection longest;
        for (const TOchi* first : FWindow->FOchiuri | std::views::drop(1)) {
            if (first->RamaInCareEste() != &frame || (first->*back)() ||
                std::abs((first->*edge)() - (frame.Ochi()->*edge)()) > 1e-6)
                continue;
            DeselecteazaTotul(*FWindow);
            SetOchiSel(*FWindow, first->FNrOchi);
            // Followers are picked by a point in their middle, as a click would do it, so the same
            // rules decide what belongs to the row.
            for (const TOchi* next = (first->*step)(); next; next = (next->*step)())
                SelecteazaOchiuriPtEgalizare(*FWindow, MiddleOf(*next));
            // Of equally long chains the first one found is kept. The start itself is not counted,
            // as it is the selected opening and not in OchiuriSel.
            if (FWindow->FSelection.OchiuriSel.size() > longest.OchiuriSel.size())
                longest = FWindow->FSelection;
        }
        if (longest.OchiuriSel.empty())
            return false;
        FWindow->FSelection = longest;
        return true;
    }

    static TPointD MiddleOf(const TOchi& opening) {
        return {double(ClampedInt((opening.Left() + opening.Right()) / 2)),
                double(ClampedInt((opening.Top() + opening.Bottom()) / 2))};
    }

    TFereastraUsa* FWindow;
    TStringTreeNode* FMessages;
    bool FRebuildsPlainly = false; ///< its rebuilds don't equalise all openings once more
};

// Runs the steps and puts only the last of the rebuilt windows into the order. Without a rebuild
// the given window is returned, perhaps changed in place. After a replacement the caller must use
// the result.
template <class TSteps>
TFereastraUsa& EqualiseInOrder(TFereastraUsa& window, TStringTreeNode* messages, TSteps steps) {
    TEqualiser equaliser(window, messages);
    steps(equaliser);
    if (!equaliser.Rebuilt)
        return window;
    TFereastraUsa& current = PutInPlaceOf(window, std::move(equaliser.Rebuilt));
    RefaceDimensiuniAccesorii(current);
    return current;
}

} // namespace

TFereastraUsa& EgalizeazaOchiurileSelectateDupaAx(TFereastraUsa& window,
                                                  TStringTreeNode* messages) {
    return EqualiseInOrder(window, messages, [](TEqualiser& each) { each.Picked(TMeasure::Axis); });
}

TFereastraUsa& EgalizeazaOchiurileSelectateDupaGeam(TFereastraUsa& window,
                                                    TStringTreeNode* messages) {
    return EqualiseInOrder(window, messages,
                           [](TEqualiser& each) { each.Picked(TMeasure::Glass); });
}

TFereastraUsa& EgalizeazaToateOchiurile(TFereastraUsa& window, TPozitieProfil pozBandou,
                                        TStringTreeNode* messages) {
    return EqualiseInOrder(window, messages, [=](TEqualiser& each) { each.All(pozBandou); });
}

TFereastraUsa& EgalizeazaToateOchiurileDacaSaBifat(TFereastraUsa& window,
                                                   TStringTreeNode* messages) {
    return EqualiseInOrder(window, messages, [](TEqualiser& each) { each.AsAsked(); });
}

// Owns the window throughout: the result is either the same object or the last rebuilt one, and in
// that case the one passed in is destroyed on return.
std::unique_ptr<TFereastraUsa>
EgalizeazaToateOchiurileDacaSaBifat(std::unique_ptr<TFereastraUsa> window,
                                    TStringTreeNode* messages) {
    TEqualiser equaliser(*window, messages);
    equaliser.AsAsked();
    if (!equaliser.Rebuilt)
        return window;
    if (!equaliser.Rebuilt
             ->InPanou()) // a panel's accessories are measured on the window that it has
        RefaceDimensiuniAccesorii(*equaliser.Rebuilt);
    return std::move(equaliser.Rebuilt);
}

// Only a real change of the setting marks the window as modified; nothing is equalised here.
void SetEgalizareToateOriz(TFereastraUsa& window, bool value) {
    if (std::exchange(window.FEgalizareToateOriz, value) != value)
        window.FswModificat = true;
}

void SetEgalizareToateVert(TFereastraUsa& window, bool value) {
    if (std::exchange(window.FEgalizareToateVert, value) != value)
        window.FswModificat = true;
}
