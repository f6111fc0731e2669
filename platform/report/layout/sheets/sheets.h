#pragma once

#include "platform/report/layout/band_plan.h"
#include "platform/report/layout/sheets/band_image.h"
#include "platform/report/layout/values/report_data.h"
#include "platform/report/views/picture_view.h"
#include "platform/report/views/prepared_page.h"

class TSheets;

/// What the sheets need of whoever prints bands.
class IBandPrinter {
public:
    virtual void ShowBand(TReportBand& band) = 0;
    virtual void ShowOwnViews(TReportPage& page) = 0;
    /// The height that a band and its children would have now.
    virtual double Measure(TReportBand& band) = 0;

protected:
    ~IBandPrinter() = default;
};

/// A place in the output, which follows what is printed after it when that moves to the next
/// column. One that keeps asks for just that, in the place of a break.
class TSheetMark {
public:
    TSheetMark(TSheets& sheets, bool keeps);
    ~TSheetMark();
    TSheetMark(const TSheetMark&) = delete;
    TSheetMark& operator=(const TSheetMark&) = delete;

    bool IsBelow(const TSheetMark& other) const {
        return std::pair(FColumn, FY) > std::pair(other.FColumn, other.FY);
    }

private:
    friend class TSheets;
    TSheets& FSheets;
    bool FKeeps;
    size_t FColumn, FViewCount;
    double FY, FLowest;
    qint64 FClock; ///< of the aggregates
    qint64 FOrder; ///< among marks and repeated headers
};

/// A header that is printed again at the top of each column for as long as this lives.
class TRepeatedHeader {
public:
    /// Made right after the header was printed.
    TRepeatedHeader(TSheets& sheets, TReportBand& header);
    ~TRepeatedHeader();
    TRepeatedHeader(const TRepeatedHeader&) = delete;
    TRepeatedHeader& operator=(const TRepeatedHeader&) = delete;

private:
    friend class TSheets;
    TSheets& FSheets;
    TReportBand& FHeader;
    double FIndent;
    qint64 FOrder;
};

/// The sheets of one pass, and the place where the next band goes. It begins and ends sheets and
/// columns with their headers and footers.
class TSheets {
public:
    /// The page numbers that an earlier pass ended its sheets with give TotalPages.
    TSheets(IBandPrinter& printer, TReportData& data, const TReportClasses& classes,
            std::vector<int> earlierNumbers);

    // Pages of the template
    void BeginPage(const TPagePlan& plan);
    void EndPage(const TReportPage* next); ///< which may go on on the same sheet
    bool IsOpen() const { return FIsOpen; }
    std::vector<int> PageNumbers() const;
    TPreparedPages TakePages();

    // Placing
    /// Breaks the column first, or divides the band, if need be. Is told where the band begins.
    void Place(TBandImage image, const TReportBand& band, bool hasGrown,
               const std::function<void()>& atStart);
    void PutOwnViews(const TBandImage& image); ///< of a page: they take no room
    /// What is printed meanwhile stands on no sheet, and is never broken.
    TBandImage Capture(const std::function<void()>& print);
    void NewColumn();
    void NewSheet(bool restartsNumbers = false);
    bool IsAtTop() const; ///< of a sheet, with only its title and headers above

    // Moving about, for subreports and scripts
    void GoTo(const TSheetMark& mark);
    void TakeBackTo(const TSheetMark& mark);
    double Indent = 0; ///< from the column's edge
    double Y() const;  ///< from the top margin
    void SetY(double y);
    double FreeSpace() const;
    double BandWidth(const TReportBand& band) const;
    int ColumnNumber() const; ///< from 1

private:
    friend class TSheetMark;
    friend class TRepeatedHeader;
    using TViews = std::vector<std::shared_ptr<TReportView>>;

    struct TSheet {
        const TPagePlan* Plan;
        QSizeF Size;
        QRectF Inside;
        int Number;
        bool IsFirst; ///< of its page
        double ColumnTop = 0, FooterTop = 0;
        double Lowest = 0;
        TViews Views = {};
    };
    struct TColumn {
        size_t Sheet;
        size_t Index;
        double Left;
        double Bottom;            ///< above the footers
        double BodyTop = 0;       ///< below the headers
        size_t FirstBodyView = 0; ///< of the sheet
        double Lowest = 0;
    };
    /// A row of a band that has columns of its own.
    struct TOpenRow {
        const TReportBand* Band = nullptr;
        int Next = 0;
        double Top = 0;
        // Where the last one's child goes
        const TReportBand* Last = nullptr;
        double Left = 0, Bottom = 0;
    };

    TColumn& Column() { return FColumns[FColumn]; }
    const TColumn& Column() const { return FColumns[FColumn]; }
    TSheet& Sheet() { return FSheets[Column().Sheet]; }
    const TSheet& Sheet() const { return FSheets[Column().Sheet]; }
    TViews& Target() { return FCaptured ? *FCaptured : Sheet().Views; }
    bool IsEndless() const { return Sheet().Plan->Page.EndlessHeight; }
    bool MayBreak() const { return FIsOpen && FUnbroken == 0; }
    bool IsFresh(double y) const; ///< the next column would have no more room
    double FreshRoom(qint64 order) const;

    // sheets.cpp
    void Put(const TBandImage& image, double left = 0);
    bool PlaceInRow(const TBandImage& image, const TReportBand& band,
                    const std::function<void()>& atStart);
    const TSheetMark* MarkToMove(double nextHeight) const;
    void Break(const TSheetMark* moved, bool wholeSheet);

    // sheet_frames.cpp
    void AddSheet(bool isFirst);
    void AddColumn(size_t index);
    void AddBackground();
    void Show(TBandKind kind);
    void ShowPageHeader();
    void OpenColumn(qint64 order);
    void CloseColumn();
    void CloseSheet(bool isLast);
    void CountPages();

    IBandPrinter& FPrinter;
    TReportData& FData;
    const TReportClasses& FClasses;
    std::vector<int> FEarlierTotals; ///< for each sheet

    const TPagePlan* FPlan = nullptr;
    std::vector<TSheet> FSheets;
    std::vector<TColumn> FColumns; ///< of all sheets; only the last is open
    size_t FColumn = 0;
    double FY = 0;
    TOpenRow FRow;
    TReportPicture FBackPicture;
    double FHeadersHeight = 0; ///< of the page's and the column's, as last printed
    bool FIsOpen = false;
    bool FRestartsNumbers = false;
    bool FWasTakenBack = false; ///< the reason for the last sheet may be gone
    int FUnbroken = 0;
    TViews* FCaptured = nullptr;
    size_t FViewCount = 0;

    std::vector<TSheetMark*> FMarks;
    std::vector<TRepeatedHeader*> FRepeated;
    qint64 FOrder = 0;
};
