// How sheets and columns begin and end.

#include "platform/base/error_text.h"
#include "platform/report/layout/sheets/sheets.h"
#include "platform/report/views/picture_view.h"

#include <QScopedValueRollback>

namespace {

constexpr size_t MaxPreparedColumns = 10'000; ///< half a gigabyte, when full of text

} // namespace

TSheets::TSheets(IBandPrinter& printer, TReportData& data, const TReportClasses& classes,
                 std::vector<int> earlierNumbers)
    : FPrinter(printer), FData(data), FClasses(classes), FEarlierTotals(std::move(earlierNumbers)) {
    // Turns the page number of each sheet into the total of its run, going backwards. A sheet
    // followed by a number above 1 belongs to the same run and takes over its total, while any
    // other ends a run, so its own number is the total. The numbers 1, 2, 3, 1, 2 become 3, 3, 3,
    // 2, 2.
    for (size_t sheet = FEarlierTotals.size(), next = 0; sheet-- > 0;) {
        const int number = FEarlierTotals[sheet];
        if (next > 1)
            FEarlierTotals[sheet] = FEarlierTotals[sheet + 1];
        next = size_t(number);
    }
    FData.Counters = {.TotalPages = FEarlierTotals.empty() ? 0 : FEarlierTotals[0],
                      .TotalSheets = int(FEarlierTotals.size())};
}

// Must follow each change of the current column that may lead to another sheet. A sheet beyond the
// earlier count keeps the last total.
void TSheets::CountPages() {
    const size_t sheet = Column().Sheet;
    FData.Counters.Sheet = int(sheet) + 1;
    FData.Counters.Page = Sheet().Number;
    if (sheet < FEarlierTotals.size())
        FData.Counters.TotalPages = FEarlierTotals[sheet];
}

void TSheets::Show(TBandKind kind) {
    // Break itself prints these bands, so FUnbroken is raised while they print. The indent is
    // cleared because a break can come in the midst of an indented band.
    const QScopedValueRollback unbroken(FUnbroken, FUnbroken + 1);
    const QScopedValueRollback indent(Indent, 0.0);
    if (TReportBand* band = Sheet().Plan->Band(kind))
        FPrinter.ShowBand(*band);
}

void TSheets::AddBackground() {
    const TReportPage& page = FPlan->Page;
    const bool hasPicture = !page.BackPicture.isEmpty() && page.BackPictureVisible;
    const auto add = [&](const char* className, const QRectF& box) {
        const auto view = FClasses.CreateAs<TReportView>(className);
        // CloseSheet knows the background by this name, and leaves it out when it measures the
        // width.
        view->Name = PageBackgroundName;
        box.getRect(&view->Left, &view->Top, &view->Width, &view->Height);
        Sheet().Views.push_back(view);
        return view;
    };
    if (page.Fill.BackColor != NoReportColour)
        add("TfrxView", {{}, Sheet().Size})->Fill = page.Fill;
    if (hasPicture) {
        // The picture is made anew only when its data differ from the last one, so sheets of the
        // same page share it.
        if (FBackPicture.Data() != page.BackPicture)
            FBackPicture = TReportPicture(page.BackPicture);
        auto& view = static_cast<TPictureView&>(*add("TfrxPictureView", {{}, Sheet().Size}));
        view.Picture = FBackPicture;
        view.KeepAspectRatio = false;
        view.Printable = page.BackPicturePrintable;
    }
    if (page.Frame.Sides != 0)
        add("TfrxView", Sheet().Inside)->Frame = page.Frame;
}

void TSheets::AddColumn(size_t index) {
    // Ends a report in which breaks follow each other without end.
    if (FColumns.size() >= MaxPreparedColumns)
        throw EReportError(ErrorText("The report doesn't come to an end"));
    const TSheet& sheet = FSheets.back();
    const std::vector<double> offsets = sheet.Plan->Page.ColumnOffsets();
    FY = sheet.ColumnTop;
    FColumn = FColumns.size();
    // The column must be in the list before its footer is measured, since Column() then means the
    // new one. The footer's height comes off the bottom: 1000 with a footer of 30 leaves 970.
    FColumns.push_back({FSheets.size() - 1, index,
                        sheet.Inside.left() + (index < offsets.size() ? offsets[index] : 0),
                        sheet.FooterTop, FY, sheet.Views.size(), FY});
    if (TReportBand* footer = sheet.Plan->Band(TBandKind::ColumnFooter))
        Column().Bottom -= FPrinter.Measure(*footer);
}

void TSheets::AddSheet(bool isFirst) {
    const TReportPage& page = FPlan->Page;
    // The flag is cleared in any case, also for the very first sheet, which gets 1 anyway.
    const int number =
        std::exchange(FRestartsNumbers, false) || FSheets.empty() ? 1 : FSheets.back().Number + 1;
    QRectF inside = page.Inside();
    // The new sheet isn't counted yet, so an odd count means the second, fourth and so on. Their
    // content starts at the right margin's width.
    if (page.MirrorMargins && FSheets.size() % 2 == 1)
        inside.moveLeft(page.RightMargin * ReportUnitsPerMm);
    TReportBand* footer = FPlan->Band(TBandKind::PageFooter);
    // Whether this will be the last sheet isn't known yet, so room is kept even for a footer that
    // the last sheet leaves out.
    const double footerHeight =
        footer && (!isFirst || footer->PrintOnFirstPage) ? FPrinter.Measure(*footer) : 0;
    FSheets.push_back({FPlan, page.Paper(), inside, number, isFirst, inside.top(),
                       inside.bottom() - footerHeight});
    FIsOpen = true;
    FWasTakenBack = false;
    AddColumn(0);
    CountPages();
    AddBackground();
    // The overlay is captured and put without a height, so the bands after it still begin at the
    // top.
    const TBandImage overlay = Capture([&] { Show(TBandKind::Overlay); });
    const QScopedValueRollback indent(Indent, 0.0);
    PutOwnViews(overlay);
}

void TSheets::ShowPageHeader() {
    const TReportBand* header = FPlan->Band(TBandKind::PageHeader);
    const double top = FY;
    if (header && (!Sheet().IsFirst || header->PrintOnFirstPage))
        Show(TBandKind::PageHeader);
    // FHeadersHeight tells how much a further sheet loses to its headers. A first sheet without
    // the page header must therefore measure it all the same.
    FHeadersHeight = header && Sheet().IsFirst && !header->PrintOnFirstPage
                         ? FPrinter.Measure(*FPlan->Band(TBandKind::PageHeader))
                         : FY - top;
    // Further columns of this sheet begin below the header.
    Sheet().ColumnTop = FY;
}

void TSheets::OpenColumn(qint64 order) {
    const double top = FY;
    Show(TBandKind::ColumnHeader);
    // Only the first column adds its header, or the height would be counted once per column.
    if (Column().Index == 0)
        FHeadersHeight += FY - top;
    const QScopedValueRollback unbroken(FUnbroken, FUnbroken + 1);
    // A copy is used, as a TRepeatedHeader that comes or goes while a band prints would change the
    // list under the loop.
    for (const TRepeatedHeader* repeated : std::vector(FRepeated)) {
        const QScopedValueRollback indent(Indent, repeated->FIndent);
        // A header made after the given order is among the views that move along, and would appear
        // twice.
        if (repeated->FOrder < order)
            FPrinter.ShowBand(repeated->FHeader);
    }
    // From here on the column counts as fresh until something is put. The views from this index on
    // are those that TakeBackTo may remove.
    Column().BodyTop = FY;
    Column().FirstBodyView = Sheet().Views.size();
}

void TSheets::CloseColumn() {
    // The column footer follows the lowest content, not the column's bottom.
    FY = Column().Lowest;
    Show(TBandKind::ColumnFooter);
    Sheet().Lowest = std::max(Sheet().Lowest, FY);
}

void TSheets::CloseSheet(bool isLast) {
    const TReportBand* band = Sheet().Plan->Band(TBandKind::PageFooter);
    TBandImage footer;
    // The footer is captured before it is placed, as its height decides where it begins: an inside
    // bottom of 1000 and a footer of 60 give 940.
    if (band && (!Sheet().IsFirst || band->PrintOnFirstPage) && (!isLast || band->PrintOnLastPage))
        footer = Capture([&] { Show(TBandKind::PageFooter); });

    TSheet& sheet = Sheet();
    const QSizeF margins(sheet.Size.width() - sheet.Inside.right(),
                         sheet.Size.height() - sheet.Inside.bottom());
    FY = IsEndless() ? sheet.Lowest : sheet.Inside.bottom() - footer.Height;
    // Put adds the left of the current column, which may be the last one. With the inside at 40
    // and the column at 400, an indent of -360 brings the footer back to 40.
    const QScopedValueRollback indent(Indent, sheet.Inside.left() - Column().Left);
    Put(footer);
    if (IsEndless())
        sheet.Size.setHeight(std::max(FY + margins.height(), ReportUnitsPerCm));
    for (const auto& view : sheet.Views) {
        // A background as wide as the sheet would add the margin once more.
        if (sheet.Plan->Page.EndlessWidth && view->Name != PageBackgroundName)
            sheet.Size.setWidth(
                std::max(sheet.Size.width(), view->Left + view->Width + margins.width()));
    }
    FIsOpen = false;
}

void TSheets::BeginPage(const TPagePlan& plan) {
    FPlan = &plan;
    TReportBand* title = plan.Band(TBandKind::ReportTitle);
    // EndPage left the sheet open for this page, which goes on at the current height without
    // headers of its own.
    if (FIsOpen) {
        FPrinter.ShowOwnViews(plan.Page);
        if (title)
            FPrinter.ShowBand(*title);
        return;
    }
    FRestartsNumbers = plan.Page.ResetPageNumbers;
    FHeadersHeight = 0;
    AddSheet(true);
    const size_t firstColumn = FColumn;
    FPrinter.ShowOwnViews(plan.Page);
    // If the page's own views already began another column, Break has printed the header there.
    if (!plan.Page.TitleBeforeHeader && FColumn == firstColumn) {
        ShowPageHeader();
        // The title then begins at a fresh place, and isn't pushed to a further sheet in vain.
        Column().BodyTop = FY;
    }
    if (title)
        FPrinter.ShowBand(*title);
    // A title that ran over began the next column in the usual way.
    if (FColumn != firstColumn)
        return;
    const TReportBand* header = plan.Band(TBandKind::PageHeader);
    // The header comes after the title here and may lack room. The new sheet then prints it, along
    // with the column header. When nothing has been printed yet, a new sheet wouldn't give more
    // room.
    if (plan.Page.TitleBeforeHeader && header && header->Height > FreeSpace() && !IsEndless() &&
        !IsFresh(FY))
        return Break(nullptr, true);
    if (plan.Page.TitleBeforeHeader)
        ShowPageHeader();
    // The title is above this line, so the further columns of the first sheet begin below it.
    Sheet().ColumnTop = FY;
    OpenColumn(0);
}

void TSheets::EndPage(const TReportPage* next) {
    if (!FIsOpen ||
        (next && next->PrintOnPreviousPage && next->Paper() == Sheet().Plan->Page.Paper()))
        return;
    // Printing may have ended in an earlier column, beside a longer subreport, but the sheet is
    // closed from its last one.
    if (FColumn + 1 < FColumns.size()) {
        FColumn = FColumns.size() - 1;
        FY = Column().Lowest;
        CountPages();
    }
    // A sheet that was begun only for something since taken back is dropped. The sheet before it
    // was closed when this one began, so nothing else is left to close.
    if (FWasTakenBack && IsAtTop() && !Sheet().IsFirst) {
        FSheets.pop_back();
        FColumns.pop_back();
        FColumn = FColumns.size() - 1;
        FIsOpen = false;
        return;
    }
    CloseColumn();
    CloseSheet(true);
}

// These are in the form that the constructor takes, so another pass can know the totals from its
// start.
std::vector<int> TSheets::PageNumbers() const {
    std::vector<int> numbers;
    for (const TSheet& sheet : FSheets)
        numbers.push_back(sheet.Number);
    return numbers;
}

TPreparedPages TSheets::TakePages() {
    TPreparedPages pages;
    for (TSheet& sheet : FSheets) {
        for (const auto& view : sheet.Views) {
            // The count of sheets is certain only at the end, so such numbers are filled in here.
            view->SetLateNumber(LatePage, sheet.Number);
            view->SetLateNumber(LateSheet, int(pages.size()) + 1);
            view->SetLateNumber(LateSheetCount, int(FSheets.size()));
        }
        pages.push_back({sheet.Size, {sheet.Views.begin(), sheet.Views.end()}});
        // Only the views are given away. The sheets stay, so PageNumbers still answers afterwards.
        sheet.Views = {};
    }
    return pages;
}
