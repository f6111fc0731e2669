/*
 * Fills a band's own views with one row's data, stretches them in place, copies them into an image
 * and puts the design back. The steps run as GetData, Stretch, Image and then Finish, each relying
 * on the sizes that the one before left in the views. Stretch also keeps the images of the
 * subreports printed on the band, which Image then merges. The designed boxes and the band's
 * height are recorded at construction, and Restore returns to them.
 */
#include "platform/report/layout/sheets/filled_band.h"

#include "platform/report/views/figure_views.h"
#include "platform/report/views/text/text_view.h"

namespace {

constexpr double TallestView = 1e7;

// Image marks these as reaching the bottom, so that SetHeight gives them their final height.
bool FollowsBandBottom(const TReportView& view) {
    return view.StretchMode == TStretchMode::MaxHeight || view.Align == TViewAlign::Client;
}

} // namespace

void RunBeforePrint(TReportComponent& band, TReportData& data) {
    data.RunEvent(band, ReportEvents::BeforePrint());
    // Hidden views get the event too, so a handler can still make its view visible before
    // VisibleViews is asked.
    for (TReportView* view : band.Own<TReportView>())
        data.RunEvent(*view, ReportEvents::BeforePrint());
}

// Whatever was set on the band or its views before this point counts as the design, and survives
// Restore.
TFilledBand::TFilledBand(TFramedComponent& band, TReportData& data)
    : FBand(band), FData(data), FViews(band.Own<TReportView>()), FHeight(band.Height) {
    FBoxes.reserve(FViews.size());
    for (TReportView* view : FViews)
        FBoxes.push_back({view, view->Box()});
}

// Visible is read anew at each call, and the order of FViews is kept.
std::vector<TReportView*> TFilledBand::VisibleViews() const {
    std::vector<TReportView*> visible = FViews;
    std::erase_if(visible, [](const TReportView* view) { return !view->Visible; });
    return visible;
}

void TFilledBand::FlowTexts() {
    for (TReportView* view : FViews) {
        auto* text = dynamic_cast<TTextView*>(view);
        if (!text || !text->Visible || text->FlowTo.Name.isEmpty())
            continue;
        // The target is sought by name in the whole report, so it may stand on another band. An
        // unknown name, or one of another kind of object, gives null and is skipped.
        auto* target = dynamic_cast<TTextView*>(FData.Root().FindObject(text->FlowTo.Name));
        if (target && target != text)
            text->FlowInto(*target);
    }
}

void TFilledBand::GetData(double width, bool withEvents) {
    // The list is made before the loop, so a view that a handler shows meanwhile gets no data in
    // this pass.
    for (TReportView* view : VisibleViews()) {
        WorkFor(*view, [&] { view->GetData(FData); });
        if (withEvents)
            FData.RunEvent(*view, ReportEvents::AfterData());
    }
    // Data and handlers may have changed the widths, so the sides are set only now, and texts flow
    // on after that.
    AlignAcross(FBoxes, width);
    FlowTexts();
}

void TFilledBand::Stretch(const TPrintSubreport& printSubreport) {
    const auto* band = dynamic_cast<const TReportBand*>(&FBand);
    const bool mayGrow = !band || band->Stretched;
    const std::vector<TReportView*> views = VisibleViews();
    std::vector<double> heights;
    heights.reserve(views.size());
    bool grows = false;
    for (TReportView* view : views) {
        // Zero stands for no wish, and the view then keeps its height.
        double needed = 0;
        if (const auto* subreport = dynamic_cast<TSubreportView*>(view)) {
            if (subreport->PrintOnParent)
                needed = (FSubreportImages[view] = printSubreport(*subreport)).Height;
        } else if (const double content = WorkFor(*view, [&] { return view->CalcHeight(); });
                   view->StretchMode != TStretchMode::DontStretch && content > 0) {
            needed = std::min(content, TallestView);
        }
        // A band that isn't stretched lets a view grow only to its own bottom. With a band of 40
        // and Top 10, a content of 50 gets 30. A view below the bottom gets a negative number here
        // and so keeps its height.
        if (!mayGrow)
            needed = std::min(needed, FBand.Height - view->Top);
        heights.push_back(needed > 0 ? std::max(view->Height, needed) : view->Height);
        grows |= heights.back() > view->Height;
    }
    // The heights are collected first, because the shifts are worked out from the old ones.
    if (grows && mayGrow)
        GrowAndShift(views, heights);
    // This also sets the heights when GrowAndShift was skipped. A page's own height stays as it
    // is, as only a band grows with its views.
    for (size_t index = 0; index < views.size(); ++index) {
        views[index]->Height = heights[index];
        if (band && mayGrow)
            FBand.Height = std::max(FBand.Height, views[index]->Top + heights[index]);
    }
}

TBandImage TFilledBand::Image(double width, const TReportClasses& classes) const {
    TBandImage image;
    const bool isBand = dynamic_cast<const TReportBand*>(&FBand);
    // The band's frame and fill become a view of their own, ahead of the others. Its Needed is 0,
    // so it takes exactly the height of the band, or of a part of it.
    if (isBand && (FBand.Frame.Sides != 0 || FBand.Fill.BackColor != NoReportColour)) {
        const auto back = classes.CreateAs<TTextView>("TfrxMemoView");
        back->Frame = FBand.Frame;
        back->Fill = FBand.Fill;
        back->Width = width;
        image.Items.push_back({back, 0, true});
    }
    for (const TReportView* view : VisibleViews()) {
        if (const auto printed = FSubreportImages.find(view); printed != FSubreportImages.end()) {
            for (const TBandImage::TItem& item : printed->second.Items) {
                // These views are moved themselves, not copies of them, so Image may be called
                // only once after a Stretch.
                item.View->Left += view->Left;
                item.View->Top += view->Top;
                image.Items.push_back(item);
            }
        } else if (!dynamic_cast<const TSubreportView*>(view)) {
            // With a Needed of 0 such a view can also become lower than its design, when the band
            // is low.
            const bool isFitted =
                view->Align == TViewAlign::Client && view->StretchMode == TStretchMode::DontStretch;
            image.Items.push_back(
                {CloneOf(*view), isFitted ? 0 : view->Height, FollowsBandBottom(*view)});
            // The band's height is final only now: in a band of 90 a view of 20 comes to 70.
            if (view->Align == TViewAlign::Bottom)
                image.Items.back().View->Top = FBand.Height - view->Height;
        }
    }
    image.SetHeight(std::max(FBand.Height, 0.0));
    return image;
}

std::vector<std::unique_ptr<TSubreportView>> TFilledBand::Subreports() const {
    std::vector<std::unique_ptr<TSubreportView>> subreports;
    for (const TReportView* view : FViews) {
        const auto* subreport = dynamic_cast<const TSubreportView*>(view);
        // The clones keep their filled places, so they must be taken before the band is restored.
        if (subreport && subreport->Visible && !subreport->PrintOnParent)
            subreports.push_back(CloneOf(*subreport));
    }
    return subreports;
}

void TFilledBand::Finish() {
    const auto hasEvent = [](const TReportComponent* object) {
        return !object->Handler(ReportEvents::AfterPrint()).isEmpty();
    };
    const bool isBand = dynamic_cast<const TReportBand*>(&FBand);
    if (!(isBand && hasEvent(&FBand)) && std::ranges::none_of(FViews, hasEvent))
        return Restore();

    struct TWatched {
        TReportComponent* Object;
        const char* Property;
        QVariant Value;
    };
    // The values are noted before the handlers run, to tell afterwards what these have set.
    std::vector<TWatched> watched = {{&FBand, "Height", FBand.Height}};
    for (TReportView* view : FViews) {
        for (const char* property : {"Left", "Top", "Width", "Height", "Text"})
            watched.push_back({view, property, view->Property(property)});
    }
    for (TReportView* view : FViews)
        FData.RunEvent(*view, ReportEvents::AfterPrint());
    if (isBand)
        FData.RunEvent(FBand, ReportEvents::AfterPrint());
    for (TWatched& entry : watched) {
        const QVariant now = entry.Object->Property(entry.Property);
        // An invalid value means unchanged. A handler that sets the very value that was there goes
        // unnoticed, and the design comes back.
        entry.Value = now == entry.Value ? QVariant() : now;
    }
    // Restoring comes first, or it would overwrite what the handlers set. If a view designed at 20
    // was stretched to 50 and a handler made it 70, it stays at 70.
    Restore();
    for (const TWatched& entry : watched) {
        if (entry.Value.isValid())
            entry.Object->SetProperty(entry.Property, entry.Value);
    }
}

void TFilledBand::Restore() {
    // The flag makes this run once, so the destructor doesn't undo what Finish has kept.
    if (!std::exchange(FIsFilled, false))
        return;
    FBand.Height = FHeight;
    for (const auto& [view, designed] : FBoxes) {
        designed.getRect(&view->Left, &view->Top, &view->Width, &view->Height);
        view->ForgetData();
    }
}
