/*
 * Cuts the image of a printed band in two at a given height, and sets the places of a live band's
 * views, across the page and downwards. TakeTop works on clones, while AlignAcross and
 * GrowAndShift change the views behind the pointers that they get. AlignAcross judges neighbours
 * by their designed boxes but reads their present places, so the order in which it places views
 * matters. GrowAndShift must be called while the views still have their old heights.
 */
#include "platform/report/layout/sheets/band_image.h"

#include <numeric>

namespace {

/// Designers leave boxes overlapping by a fraction of a unit.
constexpr double TouchTolerance = 0.5;

// Boxes that only touch don't count: one from 0 to 20 and one from 20 to 40 aren't abreast.
bool StandAbreast(const QRectF& a, const QRectF& b) {
    return a.top() < b.bottom() - LayoutTolerance && b.top() < a.bottom() - LayoutTolerance;
}

bool ShareWidth(const TReportView& a, const TReportView& b) {
    // An upright line has no width, and belongs to the boxes that it touches.
    const double least = a.Width <= 0 || b.Width <= 0 ? -TouchTolerance : TouchTolerance;
    // The common width can be negative, when there is a gap. A line at 100.3 beside a box that
    // ends at 100 gives -0.3, which is still above -0.5, so they belong together.
    return std::min(a.Left + a.Width, b.Left + b.Width) - std::max(a.Left, b.Left) > least;
}

/// Where the visible neighbours of a view end on its left and begin on its right.
std::pair<double, double> FreeSpan(const TAlignedView& own, const std::vector<TAlignedView>& views,
                                   double width) {
    std::pair span(0.0, width);
    for (const auto& [other, designed] : views) {
        if (other == own.View || !other->Visible || !StandAbreast(own.Designed, designed))
            continue;
        // One that fills the free width gives way to the others.
        if (other->Align == TViewAlign::Width && own.View->Align != TViewAlign::Width)
            continue;
        // Views with the same Align line up one after another, so their designed left sides alone
        // decide the order. Any other neighbour counts only if it was designed wholly beside this
        // view.
        const bool stacks = other->Align == own.View->Align && other->Align != TViewAlign::Width;
        if (stacks ? designed.left() < own.Designed.left()
                   : designed.right() <= own.Designed.left() + TouchTolerance)
            span.first = std::max(span.first, other->Left + other->Width);
        else if (stacks || designed.left() >= own.Designed.right() - TouchTolerance)
            span.second = std::min(span.second, other->Left);
    }
    return span;
}

} // namespace

void TBandImage::SetHeight(double height) {
    Height = height;
    for (TItem& item : Items) {
        // Needed is the floor. With Top 20 and Needed 30, a band of 100 gives 80, and one of 40
        // still gives 30.
        if (item.ReachesBottom)
            item.View->Height = std::max(item.Needed, height - item.View->Top);
    }
}

std::optional<TBandImage> TBandImage::TakeTop(double height, bool forced) {
    TBandImage top{{}, height}, rest;
    std::vector<TReportView*> below;
    double growth = 0; // of what begins anew at the rest's top
    bool showsContent = false;
    for (const TItem& item : Items) {
        // Clones are changed here, so a refused cut leaves this image as it was.
        const std::shared_ptr<TReportView> view = CloneOf(*item.View);
        const double room = height - view->Top, overhang = view->Height - room;
        // Needed counts, not Height: a view that was only stretched to the band's bottom may be
        // shortened again.
        const bool fits = item.Needed <= room + LayoutTolerance;
        if (overhang <= LayoutTolerance) {
            top.Items.push_back({view, item.Needed, false});
            showsContent = true;
        } else if (room <= LayoutTolerance) {
            rest.Items.push_back({view, item.Needed, item.ReachesBottom});
            below.push_back(view.get());
        } else if (const std::shared_ptr<TReportView> remainder = view->SplitAt(room)) {
            view->Height = room;
            remainder->Top = 0;
            top.Items.push_back({view, room, false});
            rest.Items.push_back({remainder, remainder->Height, item.ReachesBottom});
            // The remainder may be higher than the part that hung over. If 30 hung over and 36
            // remain, the rest becomes 6 higher.
            growth = std::max(growth, remainder->Height - overhang);
            // A strip no higher than one em is not reason enough to cut here.
            showsContent |= room > view->Font.Em();
        } else if (fits || (forced && view->Top <= LayoutTolerance)) {
            // When forced, the view keeps its needed height and hangs over the cut.
            view->Height = fits ? room : item.Needed;
            top.Items.push_back({view, view->Height, false});
            showsContent = true;
        } else {
            // The view moves down whole. With a cut at 100, Top 80 and both heights 50, 30 hung
            // over, so the rest grows by 20.
            view->Top = 0;
            view->Height = item.Needed;
            rest.Items.push_back({view, item.Needed, item.ReachesBottom});
            growth = std::max(growth, item.Needed - overhang);
        }
    }
    if (!showsContent && !forced)
        return {};
    // This waits until all items are seen, as only then the growth is final. With a cut at 100 and
    // a growth of 20, a Top of 120 becomes 40.
    for (TReportView* view : below)
        view->Top += growth - height;
    rest.SetHeight(rest.Items.empty() ? 0 : Height - height + growth);
    *this = std::move(rest);
    return top;
}

void AlignAcross(std::vector<TAlignedView> views, double width) {
    if (std::ranges::all_of(
            views, [](const TAlignedView& own) { return own.View->Align == TViewAlign::None; }))
        return;
    // Going from left to right, each left-aligned view finds those before it in their final
    // places. Two that are 50 wide, designed at 0 and 60, come to 0 and 50.
    std::ranges::stable_sort(views, {},
                             [](const TAlignedView& own) { return own.Designed.left(); });
    for (const TAlignedView& own : views) {
        if (own.View->Align == TViewAlign::Left)
            own.View->Left = FreeSpan(own, views, width).first;
        else if (own.View->Align == TViewAlign::Center)
            own.View->Left = (width - own.View->Width) / 2;
    }
    // Right-aligned views need the opposite order, as each ends where the next one on its right
    // begins.
    std::reverse(views.begin(), views.end());
    for (const TAlignedView& own : views) {
        if (own.View->Align == TViewAlign::Right)
            own.View->Left = FreeSpan(own, views, width).second - own.View->Width;
    }
    // Views that fill the free width come last, since the places of the others limit them.
    for (const TAlignedView& own : views) {
        TReportView& view = *own.View;
        if (view.Align == TViewAlign::Width) {
            const auto [left, right] = FreeSpan(own, views, width);
            view.Left = left;
            view.Width = std::max(right - left, 0.0);
        } else if (view.Align == TViewAlign::Client) {
            view.Left = view.Top = 0;
            view.Width = width;
        }
    }
}

void GrowAndShift(const std::vector<TReportView*>& views, const std::vector<double>& heights) {
    std::vector<size_t> order(views.size());
    std::iota(order.begin(), order.end(), 0);
    // From the top down, a view's own shift is complete before those below it are moved by it.
    std::ranges::stable_sort(order, {}, [&](size_t index) { return views[index]->Top; });

    struct TMoved {
        const TReportView* View;
        double OldBottom;
    };
    std::vector<TMoved> moved; // whose bottom went down
    for (const size_t index : order) {
        TReportView& view = *views[index];
        const double oldTop = view.Top, oldBottom = view.Top + view.Height;
        for (const auto& [above, aboveOldBottom] : moved) {
            // Old places are compared, because a view that has already moved would no longer show
            // what it stood below.
            if (view.ShiftMode == TShiftMode::DontShift ||
                oldTop < aboveOldBottom - TouchTolerance || !ShareWidth(view, *above))
                continue;
            const double bottom = above->Top + above->Height;
            // If a view from 0 to 20 grows to 50, one at 30 goes to 60 with Always, which keeps
            // the gap, and otherwise to 50.
            view.Top = std::max(view.Top, view.ShiftMode == TShiftMode::Always
                                              ? oldTop + bottom - aboveOldBottom
                                              : bottom);
        }
        view.Height = heights[index];
        // A view that only moved is added too, so the shift passes on down a chain.
        if (view.Top + view.Height > oldBottom + LayoutTolerance)
            moved.push_back({&view, oldBottom});
    }
}
