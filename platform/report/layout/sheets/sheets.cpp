/*
 * Puts the images of bands into columns and decides whether each one fits, is divided or moves on.
 * Place tries the open row first, then divides or calls Break until the rest fits, and leaves the
 * views to Put, which moves FY down. Marks and repeated headers enter themselves in lists for as
 * long as they live, and draw their numbers from one counter. Break compares these numbers to tell
 * what moves along from what is printed again. During Capture the views go to a separate list, and
 * FY counts from zero.
 */
#include "platform/report/layout/sheets/sheets.h"

#include "platform/base/error_text.h"

#include <QScopedValueRollback>

namespace {

constexpr size_t MaxPreparedViews = 3'000'000;
/// A column with less room takes no part of a divided band.
constexpr double LeastRoom = 4;

} // namespace

TSheetMark::TSheetMark(TSheets& sheets, bool keeps)
    : FSheets(sheets), FKeeps(keeps && sheets.MayBreak()), FColumn(sheets.FColumn),
      FViewCount(sheets.Target().size()), FY(sheets.FY), FLowest(sheets.Column().Lowest),
      FClock(sheets.FData.Aggregates.Clock()), FOrder(++sheets.FOrder) {
    sheets.FMarks.push_back(this);
}

TSheetMark::~TSheetMark() {
    std::erase(FSheets.FMarks, this);
}

TRepeatedHeader::TRepeatedHeader(TSheets& sheets, TReportBand& header)
    : FSheets(sheets), FHeader(header), FIndent(sheets.Indent), FOrder(++sheets.FOrder) {
    sheets.FRepeated.push_back(this);
}

TRepeatedHeader::~TRepeatedHeader() {
    std::erase(FSheets.FRepeated, this);
}

double TSheets::Y() const {
    return FIsOpen ? FY - Sheet().Inside.top() : 0;
}

void TSheets::SetY(double y) {
    // A value that is not a number fails the comparison as well, and is ignored.
    if (FIsOpen && std::abs(y) < 1e7)
        FY = Sheet().Inside.top() + y;
}

double TSheets::FreeSpace() const {
    // Captured content has its own FY from zero and is taken to follow the column's lowest view.
    // With a bottom of 1000, a lowest of 700 and an FY of 50, 250 are left.
    return Column().Bottom - (FCaptured ? Column().Lowest + FY : FY);
}

int TSheets::ColumnNumber() const {
    return FIsOpen ? int(Column().Index) + 1 : 1;
}

double TSheets::BandWidth(const TReportBand& band) const {
    if (band.Columns > 1 && band.ColumnWidth > 0)
        return band.ColumnWidth;
    return band.Width > 0 ? band.Width : FPlan->Page.Inside().width();
}

bool TSheets::IsAtTop() const {
    return FIsOpen && Column().Index == 0 && FY <= Column().BodyTop + LayoutTolerance;
}

// The room that a band of this order would find on a further sheet, below its headers. A bottom of
// 1000, a top of 40, headers of 100 and a repeated one of 30 leave 830.
double TSheets::FreshRoom(qint64 order) const {
    double room = Column().Bottom - Sheet().Inside.top() - FHeadersHeight;
    for (const TRepeatedHeader* repeated : FRepeated) {
        if (repeated->FOrder < order)
            room -= FPrinter.Measure(repeated->FHeader);
    }
    return room;
}

// Breaking at a fresh place gains nothing. Below a report title it does, as the next sheet has no
// title.
bool TSheets::IsFresh(double y) const {
    const bool isBelowTitle = Sheet().IsFirst && Sheet().Plan->Band(TBandKind::ReportTitle) &&
                              y > Sheet().Inside.top() + FHeadersHeight + LayoutTolerance;
    return y <= Column().BodyTop + LayoutTolerance && !isBelowTitle;
}

void TSheets::Put(const TBandImage& image, double left) {
    FViewCount += image.Items.size();
    if (FViewCount > MaxPreparedViews)
        throw EReportError(ErrorText("The report doesn't come to an end"));
    for (const TBandImage::TItem& item : image.Items) {
        // Captured views leave out the column's left, which is added when their image is put in
        // turn.
        item.View->Left += (FCaptured ? 0 : Column().Left) + Indent + left;
        item.View->Top += FY;
        Target().push_back(item.View);
    }
    FY += image.Height;
    // Putting anything ends the open row. PlaceInRow and Place set it again afterwards.
    FRow = {};
    if (!FCaptured)
        Column().Lowest = std::max(Column().Lowest, FY);
}

void TSheets::PutOwnViews(const TBandImage& image) {
    Put({image.Items, 0});
}

bool TSheets::PlaceInRow(const TBandImage& image, const TReportBand& band,
                         const std::function<void()>& atStart) {
    // A copy is needed, since Put clears FRow.
    TOpenRow row = FRow;
    // The child of the band last put goes under it, within the same place of the row. An unnamed
    // band is excluded, or it would match an empty Child name.
    const bool isChild = row.Last && !band.Name.isEmpty() &&
                         row.Last->Child.Name.compare(band.Name, Qt::CaseInsensitive) == 0;
    const bool isNext = !isChild && row.Band == &band && row.Next < band.Columns;
    const double top = isChild ? row.Bottom : row.Top;
    const bool fits =
        !MayBreak() || IsEndless() || top + image.Height <= Column().Bottom + LayoutTolerance;
    if (!(isChild || isNext) || !fits)
        return false;
    if (isNext) {
        const double width =
            band.ColumnWidth > 0 ? band.ColumnWidth : BandWidth(band) / band.Columns;
        // With a width of 100 and a gap of 10, the second band gets 110, and Next becomes 2.
        row.Left = row.Next++ * (width + band.ColumnGap);
    }
    const double lowest = std::exchange(FY, top);
    atStart();
    Put(image, row.Left);
    row.Last = &band;
    row.Bottom = FY;
    // The row can have uneven bands, so what follows it begins below the lowest one.
    FY = std::max(FY, lowest);
    FRow = row;
    return true;
}

const TSheetMark* TSheets::MarkToMove(double nextHeight) const {
    // The oldest mark comes first, so the largest block that still fits on a further sheet is the
    // one to move. A block that already begins at a fresh place is passed over, as moving it would
    // gain nothing.
    for (const TSheetMark* mark : FMarks) {
        if (mark->FKeeps && mark->FColumn == FColumn && FColumn + 1 == FColumns.size() &&
            mark->FY < FY && !IsFresh(mark->FY) &&
            FY - mark->FY + nextHeight <= FreshRoom(mark->FOrder) + LayoutTolerance)
            return mark;
    }
    return nullptr;
}

void TSheets::Place(TBandImage image, const TReportBand& band, bool hasGrown,
                    const std::function<void()>& atStart) {
    if (PlaceInRow(image, band, atStart))
        return;
    bool isBegun = false;
    while (MayBreak() && !IsEndless() && image.Height > FreeSpace() + LayoutTolerance &&
           image.Height > 0) {
        // Below a title the next column may be too short as well; that of a further sheet isn't.
        if (const TSheetMark* mark = isBegun ? nullptr : MarkToMove(image.Height)) {
            Break(mark, false);
            // The moved block now stands above, so the room is checked again.
            continue;
        }
        // A label that is a little higher than its sheet's inside stays in one piece.
        const bool isFresh = IsFresh(FY);
        const bool mayOverhang = !hasGrown && !band.AllowSplit &&
                                 Column().Bottom >= Sheet().Inside.bottom() &&
                                 FY + image.Height <= Sheet().Size.height() + LeastRoom;
        // A fresh column with hardly any room ends the loop as well. Further ones might be no
        // better, and breaking would go on without end.
        if (isFresh && (mayOverhang || FreeSpace() < LeastRoom))
            break;
        // A band that may not be split is divided all the same at a fresh place, or when it has
        // grown beyond what a further sheet holds.
        const bool divides =
            band.AllowSplit || isFresh || (hasGrown && image.Height > FreshRoom(FOrder + 1));
        if (const auto top = divides && FreeSpace() >= LeastRoom
                                 ? image.TakeTop(FreeSpace(), isFresh)
                                 : std::nullopt) {
            // Runs once, where the first part of the band is put.
            if (!std::exchange(isBegun, true))
                atStart();
            Put(*top);
            if (image.Items.empty())
                return;
        }
        Break(nullptr, false);
    }
    if (!isBegun)
        atStart();
    const double top = FY;
    Put(image);
    // The first place of the row is taken, so the next band gets the one with index 1.
    if (band.Columns > 1)
        FRow = {&band, 1, top, &band, 0, FY};
}

TBandImage TSheets::Capture(const std::function<void()>& print) {
    TViews views;
    const QScopedValueRollback captured(FCaptured, &views);
    const QScopedValueRollback unbroken(FUnbroken, FUnbroken + 1);
    const QScopedValueRollback y(FY, 0.0), indent(Indent, 0.0);
    const QScopedValueRollback row(FRow, TOpenRow());
    print();
    // The height must be read before the function returns, when FY gets its former value back.
    TBandImage image{{}, FY};
    for (const auto& view : views)
        image.Items.push_back({view, view->Height, false});
    return image;
}

void TSheets::Break(const TSheetMark* moved, bool wholeSheet) {
    FRow = {};
    // A subreport beside a longer one finds the next column there already.
    while (FColumn + 1 < FColumns.size()) {
        // Columns that exist have their headers already, so printing goes on at their body.
        FY = FColumns[++FColumn].BodyTop;
        CountPages();
        if (!wholeSheet || Column().Index == 0)
            return;
    }

    const size_t oldColumn = FColumn, firstView = moved ? moved->FViewCount : Sheet().Views.size();
    const QPointF oldStart(Column().Left, moved ? moved->FY : FY);
    const double movedHeight = FY - oldStart.y();
    // Without a block to move, the order lies above all given so far, so each repeated header is
    // printed again and no mark moves.
    const qint64 order = moved ? moved->FOrder : FOrder + 1;
    const TViews views(Sheet().Views.begin() + qsizetype(firstView), Sheet().Views.end());
    Sheet().Views.resize(firstView);
    if (moved) {
        // The old column's footer must follow what stays there, and its totals must leave out the
        // rows that move. ShowAll brings these back once the new column is open.
        Column().Lowest = moved->FLowest;
        FData.Aggregates.HideFrom(moved->FClock);
    }

    CloseColumn();
    if (!wholeSheet && Column().Index + 1 < Sheet().Plan->Page.ColumnOffsets().size()) {
        AddColumn(Column().Index + 1);
    } else {
        CloseSheet(false);
        AddSheet(false);
        ShowPageHeader();
    }
    OpenColumn(order);
    FData.Aggregates.ShowAll();

    // Taken after the headers are printed. A block from 900 that goes to 140 is shifted by -760,
    // so its view at 920 comes to 160.
    const QPointF shift = QPointF(Column().Left, FY) - oldStart;
    for (TSheetMark* mark : FMarks) {
        if (mark->FOrder >= order && mark->FColumn == oldColumn) {
            mark->FColumn = FColumn;
            // Counts the views before the moved ones are added, so that each mark still points at
            // its own.
            mark->FViewCount += Sheet().Views.size() - firstView;
            mark->FLowest = mark->FY += shift.y();
        }
    }
    for (const auto& view : views) {
        view->Left += shift.x();
        view->Top += shift.y();
        Sheet().Views.push_back(view);
    }
    Column().Lowest = FY += movedHeight;
}

void TSheets::NewColumn() {
    if (MayBreak() && !IsEndless())
        Break(nullptr, false);
}

void TSheets::NewSheet(bool restartsNumbers) {
    if (!MayBreak())
        return;
    // AddSheet takes this flag and clears it.
    FRestartsNumbers = restartsNumbers;
    Break(nullptr, true);
}

void TSheets::GoTo(const TSheetMark& mark) {
    // This may lead back to an earlier column. Break then walks forward through the existing ones
    // before it adds any.
    FColumn = mark.FColumn;
    FY = mark.FY;
    FRow = {};
    CountPages();
}

void TSheets::TakeBackTo(const TSheetMark& mark) {
    // A band that was divided over columns stays; one that only began a column leaves it empty.
    const bool isSameColumn = mark.FColumn == FColumn;
    // Only the directly following column, and only if it is the last, can have been begun by what
    // is taken back.
    if (!isSameColumn && (mark.FColumn + 1 != FColumn || FColumn + 1 != FColumns.size()))
        return;
    // In a new column the headers stay, and only what follows them goes.
    Target().resize(
        std::min(isSameColumn ? mark.FViewCount : Column().FirstBodyView, Target().size()));
    FY = isSameColumn ? mark.FY : Column().BodyTop;
    if (!FCaptured)
        Column().Lowest = isSameColumn ? mark.FLowest : FY;
    FRow = {};
    // Tells EndPage that an empty last sheet may be dropped.
    FWasTakenBack = true;
    FData.Aggregates.DropFrom(mark.FClock);
}
