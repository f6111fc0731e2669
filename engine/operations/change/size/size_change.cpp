/*
 * Rebuilds a window from an old one after its outline was changed, a mullion was dragged or
 * division lines were edited. SchimbaDimFerUsa refuses unusable input and turns an Exception into
 * a message and an empty answer. TSchimbareDimensiuni makes the new frame, fills it from the old
 * window with the division lines put in their new places, evens out the openings, completes
 * hardware and accessories, and carries the selection over last. FormaNeregNoua stands apart: it
 * prepares an outline with one changed side, which a caller can pass in as the change.
 */
#include "engine/operations/change/size/size_change.h"

#include "engine/core/engine_base.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/model/accessories.h"
#include "engine/model/shape_queries.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/window_change.h"
#include "engine/operations/rebuild/equalising.h"
#include "foundation/translation/messages.h"

namespace {

/// Takes the points of an old frame to the same places in the new one.
class TFrameStretch {
public:
    // Measures the frame around the opening and not the opening itself, so divisions in a sash
    // follow the size of that sash.
    TFrameStretch(const TOchi& opening, const TOchi& old)
        : FTo(opening.RamaInCareEste()->FormaNereg()->DeterminaMargini()),
          FFrom(old.RamaInCareEste()->FormaNereg()->DeterminaMargini()) {}

    // Lets lines in an unchanged frame keep their equations exactly, where computing them anew
    // from two points would bring in rounding.
    bool MovesAnything() const {
        constexpr double rounding = 1e-6;
        return !TPointD{FTo.XMin, FTo.YMin}.SimilarTo({FFrom.XMin, FFrom.YMin}, rounding) ||
               !TPointD{FTo.XMax, FTo.YMax}.SimilarTo({FFrom.XMax, FFrom.YMax}, rounding);
    }

    TEcuatieDreapta operator()(const TImpartLat& line) const {
        // The ends of a line whose equation was edited are still the old ones.
        const bool endsHold = DistantaPunctDreapta(line.P1, line.DreaptaImp) < 0.001 &&
                              DistantaPunctDreapta(line.P2, line.DreaptaImp) < 0.001;
        // Two points are moved and the line is drawn through them again. That also suits a
        // slanting line, whose angle changes when width and height grow by different factors.
        const auto [p1, p2] =
            endsHold ? std::pair(line.P1, line.P2) : PuncteDinEcuatieDreapta(line.DreaptaImp);
        return EcuatieDreapta(Moved(p1), Moved(p2));
    }

private:
    // With bounds of 0 to 1000 that become 0 to 1200, X goes from 400 to 480. The old frame must
    // have a width and a height, as both are divisors.
    TPointD Moved(const TPointD& point) const {
        return {
            FTo.XMin + (point.X - FFrom.XMin) * (FTo.XMax - FTo.XMin) / (FFrom.XMax - FFrom.XMin),
            FTo.YMin + (point.Y - FFrom.YMin) * (FTo.YMax - FTo.YMin) / (FFrom.YMax - FFrom.YMin)};
    }

    TBounds FTo;
    TBounds FFrom;
};

/// Of lines that are given by their distances: line k goes towards a point, until it meets its
/// neighbour. Those after it keep their places.
void SlideTowards(TDimImpartLat& lines, size_t k, const TFormaNereg& old, const TPointD& point) {
    const TDimImpartLat& before = old.FDimImpartLat;
    const TImpartLat& line = before[k];
    const double toPoint = DistantaCuSemnPunctDreapta(point, line.P1, line.P2);
    const double toStart = DistantaCuSemnPunctDreapta(old.FLaturaImp->P1(), line.P1, line.P2);
    // The distances add up from the start of the base side, so their sum is the signed place of
    // line k.
    double place = 0;
    for (size_t i = 0; i <= k; ++i)
        place += before[i].Dim;
    // True when the point lies beyond the line in the direction of growing distances. For a line
    // at 500 and a point at 600, start and point are on different sides and the place is positive,
    // so it goes on.
    const bool goesOn = (toPoint * toStart > 0) == (place < 0);

    double distance = std::abs(toPoint);
    // Limits the way to the room between two mullions: 400 between their lines, with a C_Total of
    // 40 on both, leaves 320. The first line going back and the last going on have no neighbour
    // and so no limit here.
    const auto stopAt = [&](size_t neighbour, double gap) {
        distance = std::min(distance,
                            std::abs(gap) - line.Profil.C_Total - before[neighbour].Profil.C_Total);
    };
    const bool isLast = k + 1 == lines.size();
    if (goesOn && !isLast)
        stopAt(k + 1, lines[k + 1].Dim);
    if (!goesOn && k > 0)
        stopAt(k - 1, lines[k].Dim);
    // Where the neighbours already stand closer than their profiles allow, the distance is
    // negative; the max then keeps the line in place instead of sending it the wrong way.
    const double shift = std::max(distance, 0.0) * (goesOn ? 1 : -1);
    lines[k].Dim = line.Dim + shift;
    // What one distance gains the next one loses: 500 and 400 with a shift of 100 become 600 and
    // 300, and the line after them still stands at 900.
    if (!isLast)
        lines[k + 1].Dim = before[k + 1].Dim - shift;
}

// Sides are matched by number. If a shape or that side is lacking, the new shape keeps the
// selection it has.
void SelectSameSide(TFormaNereg* shape, const TFormaNereg* old) {
    if (shape && old)
        if (TLatura* side = shape->LaturaDupaNr(old->NrLatura(old->FLaturaSelectata)))
            shape->SetLaturaSelectata(side);
}

// Pointers into the old window mean nothing in the new one, so openings are found again by number.
// A selected mullion comes before a selected opening.
void SelectAsIn(TFereastraUsa& window, const TFereastraUsa& old) {
    if (const TOchi* divided = OchiParinteBandouSelectat(old)) {
        const TOchi* opening = window.OchiDupaNr(divided->FNrOchi);
        SetBandouSelectat(window,
                          {window.IndexOchi(opening), old.FSelection.BandouSelectat.IndexBandou,
                           opening ? window.IndexRama(opening->RamaInCareEste()) : 0});
        return;
    }
    // With no opening selected, the one in the outer frame is taken. That needs a Toc, which
    // SchimbaDimFerUsa has checked.
    const TOchi& selected = old.OchiSelectat() ? *old.OchiSelectat() : *old.Toc()->Ochi();
    SelecteazaOchi(window, selected.FNrOchi);
    if (const TOchi* opening = window.OchiSelectat())
        SelectSameSide(opening->FormaNereg(), selected.FormaNereg());
}

/// Where the frame's bars are wider than what they enclose, their inner edges run the other way
/// around; where that is so in both directions, each of them runs backwards.
bool LeavesRoomInFrame(const TFormaNereg& outline) {
    // An outline with arches passes without the test, which compares straight edges only.
    if (AreBolte(outline))
        return true;
    // The sum gives twice the signed area inside the bars, and it turns negative when one
    // direction is used up. Bars of 60 in a frame of 100 by 100 leave −20 by −20, whose area is
    // positive again. That is why at least one inner edge must also run the same way as its outer
    // one.
    double doubleArea = 0;
    bool runsForwards = false;
    for (const TLatura* side : outline.Laturi()) {
        const TPointD start = side->P1C(cpTotal), end = side->P2C(cpTotal);
        const TPointD inner = end - start, outer = side->P2() - side->P1();
        doubleArea += start.X * end.Y - end.X * start.Y;
        runsForwards |= inner.X * outer.X + inner.Y * outer.Y > 0;
    }
    return doubleArea > 0 && runsForwards;
}

class TSchimbareDimensiuni final : TWindowChange {
public:
    TSchimbareDimensiuni(const TFereastraUsa& old, const TSizeChange& change,
                         TStringTreeNode* messages)
        : TWindowChange(old, messages), FChange(change) {}

    std::unique_ptr<TFereastraUsa> Rebuilt() {
        std::unique_ptr<TFereastraUsa> window = ResizedFrame();
        Fill(*window);
        PostAddAll(window->Accesorii());
        window = EgalizeazaToateOchiurileDacaSaBifat(std::move(window), FMessages);
        FillHardwareSets(*window, FOld);
        if (!window->InPanou()) // a panel's accessories still sit on the old window
            RefaceAccAsociateCuTermopaneDacaTrebuie(*window);
        // A second rebuild that answers nothing leaves the present window in use. The selection
        // follows afterwards, so that it is set on the window which is finally returned.
        if (window->FEsteNecesaraRecreareaFerestrei)
            if (auto withNewGaps = ActualizeazaCote(*window, FMessages))
                window = std::move(withNewGaps);
        SelectAsIn(*window, FOld);
        return window;
    }

private:
    std::unique_ptr<TFereastraUsa> ResizedFrame() {
        TNewWindow description = DescriptionOf(FOld);
        // A window without a shaped outline gets a frame from its old description; the requested
        // change has no part in it.
        if (!FOld.FormaNereg())
            return NewFrame(description, nullptr);
        auto outline = OutlineOf(FChange.FormaModif ? *FChange.FormaModif : *FOld.FormaNereg());
        // Only an outline that came with the change is tested. The empty Exception ends the
        // rebuild, and SchimbaDimFerUsa then answers none.
        if (FChange.FormaModif && !LeavesRoomInFrame(*outline))
            throw Exception(QString());
        if (FChange.MiscaBandouLa) {
            MiscaIntersectieTocPragDupaBandouVert(ImpLatSelectat(FOld), *outline,
                                                  FChange.MiscaBandouLa->X);
            // The intersection has just been moved, so the inner points are worked out again
            // before the frame is built on them.
            outline->CalculeazaPuncteInterioare();
        }
        // The sizes are read from the finished outline, so that the description can't disagree
        // with it.
        description.Width = outline->Width();
        description.Height = outline->Height();
        return NewFrame(description, std::move(outline));
    }

    void MoveLines(TDimImpartLat& lines, const TOchi& opening, const TOchi& old) override {
        const TFormaNereg& oldShape = *old.FormaNereg();
        // The address tells whether these are the groups or the single lines. Line k here must
        // match line k of the corresponding old list.
        const bool areGroups = &lines == &opening.FormaNereg()->FDimImpartLatGrupa;
        const TDimImpartLat& before =
            areGroups ? oldShape.FDimImpartLatGrupa : oldShape.FDimImpartLat;
        // Distances apply to single lines only; groups go by their equations.
        const bool goByDistance = !areGroups && oldShape.FTipImpNereg == tinLaturaUnghi;
        const TFrameStretch stretched(opening, old);
        for (TImpartLat& line : lines) {
            // If the base side grows from 1000 to 1200, a distance of 400 becomes 480.
            if (goByDistance)
                line.Dim *= opening.FormaNereg()->FLaturaSelectata->Length() /
                            oldShape.FLaturaImp->Length();
            else if (stretched.MovesAnything())
                line.DreaptaImp = stretched(line);
        }

        // The dragged line, or its group, gets its final place from the point, after the
        // proportional move above. It is recognised by its address in the old window, so in the
        // other openings nothing matches.
        const TImpartLat* moved = FChange.MiscaBandouLa ? ImpLatSelectatSauGrupa(FOld) : nullptr;
        for (size_t k = 0; k < lines.size(); ++k) {
            if (&before[k] != moved)
                continue;
            if (goByDistance)
                SlideTowards(lines, k, oldShape, *FChange.MiscaBandouLa);
            else
                lines[k].DreaptaImp = ParalelaPrinPunct(moved->DreaptaImp, *FChange.MiscaBandouLa);
        }
    }

    /// A mullion that is dragged out of its opening is no news to the user.
    void LoseDivision(const TOchi& opening, const QString& reason) override {
        // The rebuild ends here whatever the reason is. Only the general notice of lost divisions
        // is kept from the messages, and an opening in the outer frame throws without a text.
        const TOVTrsStringsV2& rs = FOVEng.RS();
        if (reason != rs.rsSauPierdutImpartiriLaRefacereaFerestrei)
            AddMessage(FMessages, reason);
        throw Exception(opening.EOchiInToc() ? QString() : rs.rsCcvNuPoateFiPusa);
    }

    // Held by reference, so the change must outlive the rebuild.
    const TSizeChange& FChange;
};

bool HasArea(const TFormaNereg& outline) {
    // Adding the two sizes lets one test catch a NaN or an infinity in either.
    const TPointD size = outline.DeterminaDimensiuni();
    return std::isfinite(size.X + size.Y) && size.X > 0.1 && size.Y > 0.1;
}

} // namespace

std::unique_ptr<TFereastraUsa> SchimbaDimFerUsa(const TFereastraUsa& window,
                                                const TSizeChange& change,
                                                TStringTreeNode* messages) {
    if (!window.Toc() || (change.FormaModif && !HasArea(*change.FormaModif)))
        return nullptr;
    // Whatever step throws, the unfinished window is released on the way here.
    try {
        return TSchimbareDimensiuni(window, change, messages).Rebuilt();
    } catch (const Exception& error) {
        AddMessage(messages, error.Message());
        return nullptr;
    }
}

std::unique_ptr<TFormaNereg> FormaNeregNoua(const TFormaNereg& outline, const TNewSide& selected) {
    // The outline passed in stays as it was: the side is found by its number in the new shape and
    // changed there. If no side answers to that number, the shape comes back with its old sides.
    std::unique_ptr<TFormaNereg> shape = OutlineOf(outline);
    if (TLatura* side = shape->LaturaDupaNr(outline.NrLatura(outline.FLaturaSelectata))) {
        side->SetP2(selected.P2);
        side->SetP1(selected.P1);
        side->FHBolta = selected.HBolta;
        side->FDirBolta = selected.DirBolta;
    }
    Repozitioneaza(*shape);
    // Needs the final corners, so it comes after the side has been changed and the shape
    // repositioned.
    shape->CalculeazaPuncteInterioare();
    return shape;
}
