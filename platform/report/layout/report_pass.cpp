/*
 * Walks a report's pages and bands and puts what they print on sheets. Run takes the pages that no
 * subreport names, RunPage repeats a page for its rows or its count, and data bands go to RunData,
 * which comes back through PrintBand. PrintBand runs a band's events and follows its children,
 * while PrintFilled fills, stretches and places it. Subreports lead from there to RunData again.
 * The position on paper is kept in FSheets, script and values in FData. FIsStopped ends the loops
 * quietly, whereas too many steps or too deep nesting throw.
 */
#include "platform/report/layout/report_pass.h"

#include "platform/base/error_text.h"
#include "platform/report/views/figure_views.h"

#include <QScopeGuard>
#include <QScopedValueRollback>

namespace {

constexpr int MaxBandDepth = 60; ///< of children, subreports and bands that a script shows
constexpr qint64 MaxReportSteps = 5'000'000; ///< bands and rows

// These bands belong to the sheet itself, so StartNewPage is ignored for them in PrintFilled.
bool IsFrameOfSheet(TBandKind kind) {
    using enum TBandKind;
    return kind == PageHeader || kind == PageFooter || kind == ColumnHeader ||
           kind == ColumnFooter || kind == Overlay;
}

} // namespace

TReportPass::TReportPass(const std::list<TPagePlan>& plans, TReportData& data,
                         const TReportClasses& classes, std::vector<int> earlierNumbers)
    : FPlans(plans), FData(data), FClasses(classes),
      FSheets(*this, data, classes, std::move(earlierNumbers)) {}

// Called for pages, bands and rows, also rejected ones, so that a loop through any of them ends
// with an error and a request to stop is noticed soon.
void TReportPass::CountStep() {
    if (++FSteps > MaxReportSteps)
        throw EReportError(ErrorText("The report doesn't come to an end"));
    if (FData.Script().Runtime().StopRequested)
        Stop();
}

void TReportPass::Run() {
    QStringList subreportPages;
    for (const TSubreportView* subreport : FData.Root().All<TSubreportView>())
        subreportPages.append(subreport->Page.Name);
    std::vector<const TPagePlan*> plans;
    for (const TPagePlan& plan : FPlans) {
        if (!subreportPages.contains(plan.Page.Name, Qt::CaseInsensitive))
            plans.push_back(&plan);
    }
    // Pages that name each other as subreports leave none to begin with; the first one shows that.
    if (plans.empty() && !FPlans.empty())
        plans.push_back(&FPlans.front());
    for (size_t index = 0; index < plans.size() && !FIsStopped; ++index)
        RunPage(*plans[index], index + 1 < plans.size() ? &plans[index + 1]->Page : nullptr);
    // Also reached after a stop, so the last sheet is finished in any case.
    FSheets.EndPage(nullptr);
}

void TReportPass::RunPage(const TPagePlan& plan, const TReportPage* next) {
    TReportPage& page = plan.Page;
    FPage = &page;
    TDataSet* rows = page.DataSetName.isEmpty() ? nullptr : FData.DataSet(page.DataSetName);
    if (rows)
        rows->First();
    // With a dataset the page is repeated for each of its rows, otherwise PageCount times.
    const auto hasMore = [&](int done) {
        return !FIsStopped && (rows ? !rows->Eof() : done < page.PageCount);
    };
    for (int done = 0; page.Visible && hasMore(done);) {
        CountStep();
        FData.RunEvent(page, ReportEvents::BeforePrint());
        // Asked again because the event just run may have hidden the page.
        if (page.Visible && (page.PrintIfEmpty || HasRows(plan))) {
            FSheets.BeginPage(plan);
            // A script that handles this event builds the page itself, so neither the data bands
            // nor the summary are printed here.
            if (!FData.RunEvent(page, "onmanualbuild")) {
                for (const TDataPlan& master : plan.Masters)
                    RunData(master);
                if (TReportBand* summary = plan.Band(TBandKind::ReportSummary))
                    ShowBand(*summary);
            }
        }
        // The page footer still sees this row.
        const bool isLast =
            rows ? rows->RecNo() >= rows->RecordCount() : done + 1 >= page.PageCount;
        // Names the page that follows: with a PageCount of 2, the first round gives this page
        // again and the second gives next. The dataset moves on only after this and the event
        // below.
        FSheets.EndPage(isLast ? next : &page);
        FData.RunEvent(page, ReportEvents::AfterPrint());
        if (rows)
            rows->Next();
        ++done;
    }
}

// A hidden band passes its child on only with PrintChildIfInvisible. A name that belongs to
// something other than a band gives null.
TReportBand* TReportPass::ChildOf(const TReportBand& band) const {
    if (band.Child.Name.isEmpty() || !(band.Visible || band.PrintChildIfInvisible))
        return nullptr;
    return dynamic_cast<TReportBand*>(FData.Root().FindObject(band.Child.Name));
}

// Adds up the heights of a band and its chain of children without placing them. Hidden bands add
// nothing, but their children may. The limit on depth ends a chain that leads back to itself.
double TReportPass::Measure(TReportBand& first) {
    double height = 0;
    int depth = 0;
    for (TReportBand* band = &first; band && depth < MaxBandDepth; band = ChildOf(*band), ++depth) {
        if (!band->Visible)
            continue;
        // A band that is being printed right now is already filled, so its present height is taken
        // instead of filling it a second time.
        if (!band->Stretched || FFilled[band]) {
            height += std::max(band->Height, 0.0);
            continue;
        }
        const QScopedValueRollback<const TReportComponent*> current(FData.CurrentBand, band);
        TFilledBand filled(*band, FData);
        filled.GetData(FSheets.BandWidth(*band), false);
        // Subreports get an empty image, so measuring doesn't run them.
        filled.Stretch([](const TSubreportView&) { return TBandImage(); });
        height += std::max(band->Height, 0.0);
    }
    return height;
}

void TReportPass::ShowBand(TReportBand& band) {
    PrintBand(band, false);
}

void TReportPass::PrintBand(TReportBand& band, bool isRow) {
    // Without an open sheet there is nowhere to print, so the band is skipped, events included.
    if (FIsStopped || !FSheets.IsOpen())
        return;
    CountStep();
    // Lasts until the children are printed too, so a long chain of them counts as nesting just as
    // a band shown from an event does.
    const QScopedValueRollback depth(FDepth, FDepth + 1);
    if (FDepth > MaxBandDepth)
        throw EReportError(ErrorText("%s is printed within itself", {band.Name}));
    // A band may be shown from one of its own events.
    if (TFilledBand* filled = FFilled[&band])
        filled->Restore();

    // Set before the band and dropped after its child, at the end of this method.
    std::optional<TSheetMark> withChild;
    if (band.KeepChild)
        withChild.emplace(FSheets, true);
    {
        const QScopedValueRollback<const TReportComponent*> current(FData.CurrentBand, &band);
        RunBeforePrint(band, FData);
        // Rows are reported twice: here before the band is filled, and with true from PrintFilled
        // afterwards. Bands shown through ShowBand are no rows and aren't added.
        if (isRow)
            FData.Aggregates.AddRow(band, false, FData);
        PrintFilled(band, isRow);
        FData.Aggregates.BandPrinted(band);
    }
    if (TReportBand* child = ChildOf(band))
        ShowBand(*child);
}

void TReportPass::PrintFilled(TReportBand& band, bool isRow) {
    TFilledBand filled(band, FData);
    // Lets PrintBand find this filling and restore the band when an event shows it again, and lets
    // Measure see that it is in use.
    const QScopedValueRollback registered(FFilled[&band], &filled);
    std::optional<TSheetMark> start;
    std::vector<std::unique_ptr<TSubreportView>> subreports;
    if (band.Visible) {
        // Data bands and group headers start their sheets in TDataRun, which knows whether a row
        // was printed before; doing it here as well would ignore that.
        const bool beginsSheetItself = band.Kind != TBandKind::Data &&
                                       band.Kind != TBandKind::GroupHeader &&
                                       !IsFrameOfSheet(band.Kind);
        if (band.StartNewPage && beginsSheetItself && !FSheets.IsAtTop())
            FSheets.NewSheet();
        const double width = FSheets.BandWidth(band);
        filled.GetData(width, true);
        filled.Stretch(std::bind_front(&TReportPass::CaptureSubreport, this));
        FData.RunEvent(band, ReportEvents::AfterCalcHeight());
        subreports = filled.Subreports();
        // The mark is taken when Place calls back, and only if there are subreports, so an empty
        // start below means that none have to run.
        FSheets.Place(filled.Image(width, FClasses), band, filled.HasGrown(), [&] {
            if (!subreports.empty())
                start.emplace(FSheets, false);
        });
    }
    // Outside the test for Visible, so a hidden row still counts in the aggregates.
    if (isRow)
        FData.Aggregates.AddRow(band, true, FData);
    if (start)
        RunSubreports(subreports, *start);
    filled.Finish();
}

// Treats the page as one band as large as the area inside its margins, for views that stand on the
// page and not on a band.
void TReportPass::ShowOwnViews(TReportPage& page) {
    const std::vector<TReportView*> views = page.Own<TReportView>();
    if (views.empty())
        return;
    for (TReportView* view : views)
        FData.RunEvent(*view, ReportEvents::BeforePrint());
    page.Height = page.Inside().height();
    TFilledBand filled(page, FData);
    filled.GetData(page.Inside().width(), true);
    filled.Stretch(std::bind_front(&TReportPass::CaptureSubreport, this));
    FSheets.PutOwnViews(filled.Image(page.Inside().width(), FClasses));
    RunSubreports(filled.Subreports(), TSheetMark(FSheets, false));
    filled.Finish();
}

void TReportPass::RunSubreports(const std::vector<std::unique_ptr<TSubreportView>>& subreports,
                                const TSheetMark& start) {
    // Begins with the present position, so short subreports can't pull the following bands up into
    // the band that holds them.
    auto lowest = std::make_unique<TSheetMark>(FSheets, false);
    for (const auto& subreport : subreports) {
        const QScopedValueRollback indent(FSheets.Indent, FSheets.Indent + subreport->Left);
        // Each subreport starts from the same mark, so they stand side by side. If one ends at 100
        // and another at 250 on the same sheet, printing goes on at 250.
        FSheets.GoTo(start);
        FSheets.SetY(FSheets.Y() + subreport->Top);
        RunSubreport(*subreport);
        if (auto end = std::make_unique<TSheetMark>(FSheets, false); end->IsBelow(*lowest))
            lowest = std::move(end);
    }
    FSheets.GoTo(*lowest);
}

TBandImage TReportPass::CaptureSubreport(const TSubreportView& subreport) {
    return FSheets.Capture([&] { RunSubreport(subreport); });
}

// Prints the page's own views and data bands at the current position, without beginning a sheet or
// printing a summary. A page that has no plan prints nothing.
void TReportPass::RunSubreport(const TSubreportView& subreport) {
    const auto plan = std::ranges::find_if(FPlans, [&](const TPagePlan& candidate) {
        return candidate.Page.Name.compare(subreport.Page.Name, Qt::CaseInsensitive) == 0;
    });
    if (plan == FPlans.end())
        return;
    // A page already open further out would go on without end. Using it twice in succession is
    // fine, as it is taken off the list after each run.
    if (std::ranges::count(FOpenSubreports, &*plan) > 0 || FOpenSubreports.size() > MaxBandDepth)
        throw EReportError(ErrorText("%s is printed within itself", {plan->Page.Name}));
    FOpenSubreports.push_back(&*plan);
    const auto close = qScopeGuard([&] { FOpenSubreports.pop_back(); });
    FData.RunEvent(plan->Page, ReportEvents::BeforePrint());
    ShowOwnViews(plan->Page);
    if (!FData.RunEvent(plan->Page, "onmanualbuild")) {
        for (const TDataPlan& master : plan->Masters)
            RunData(master);
    }
    FData.RunEvent(plan->Page, ReportEvents::AfterPrint());
}
