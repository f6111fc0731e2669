#pragma once

#include "platform/report/layout/sheets/filled_band.h"
#include "platform/report/layout/sheets/sheets.h"

/// One walk through the pages, their bands and the rows of these.
class TReportPass final : public IBandPrinter {
public:
    TReportPass(const std::list<TPagePlan>& plans, TReportData& data, const TReportClasses& classes,
                std::vector<int> earlierNumbers);

    void Run();
    TSheets& Sheets() { return FSheets; }
    const TReportPage* Page() const { return FPage; }
    /// Ends the report after the band that is being printed.
    void Stop() { FIsStopped = true; }
    bool IsStopped() const { return FIsStopped; }

    /// With its events, its subreports and its children.
    void ShowBand(TReportBand& band) override;
    void ShowOwnViews(TReportPage& page) override;
    double Measure(TReportBand& band) override;

private:
    class TRows;
    class TDataRun;

    // report_pass.cpp
    void RunPage(const TPagePlan& plan, const TReportPage* next);
    void PrintBand(TReportBand& band, bool isRow);
    void PrintFilled(TReportBand& band, bool isRow);
    void RunSubreports(const std::vector<std::unique_ptr<TSubreportView>>& subreports,
                       const TSheetMark& start);
    void RunSubreport(const TSubreportView& subreport);
    TBandImage CaptureSubreport(const TSubreportView& subreport);
    TReportBand* ChildOf(const TReportBand& band) const;
    void CountStep();

    // data_run.cpp
    bool RunData(const TDataPlan& plan); ///< false when it has no rows
    bool HasRows(const TPagePlan& plan);

    const std::list<TPagePlan>& FPlans;
    TReportData& FData;
    const TReportClasses& FClasses;
    TSheets FSheets;
    const TReportPage* FPage = nullptr;
    std::map<const TReportBand*, TFilledBand*> FFilled;
    std::map<const TReportBand*, int> FRowsThrough;
    std::vector<const TPagePlan*> FOpenSubreports;
    int FDepth = 0;
    qint64 FSteps = 0;
    bool FIsStopped = false;
};
