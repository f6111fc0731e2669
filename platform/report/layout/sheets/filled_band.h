#pragma once

#include "platform/report/layout/sheets/band_image.h"
#include "platform/report/layout/values/report_data.h"

class TSubreportView;

/// A band, or a page with views of its own, while it holds one row's data and is stretched for it.
/// Afterwards its views have their former places and texts again.
class TFilledBand {
public:
    using TPrintSubreport = std::function<TBandImage(const TSubreportView&)>;

    TFilledBand(TFramedComponent& band, TReportData& data);
    ~TFilledBand() { Restore(); }
    TFilledBand(const TFilledBand&) = delete;
    TFilledBand& operator=(const TFilledBand&) = delete;

    void GetData(double width, bool withEvents);
    /// Subreports that print on their band are printed now.
    void Stretch(const TPrintSubreport& printSubreport);
    bool HasGrown() const { return FBand.Height > FHeight + LayoutTolerance; }
    TBandImage Image(double width, const TReportClasses& classes) const;
    /// Those that are printed after the band, at their places within it.
    std::vector<std::unique_ptr<TSubreportView>> Subreports() const;

    /// Runs OnAfterPrint of the views and the band, and restores all but what these set.
    void Finish();
    void Restore();

private:
    std::vector<TReportView*> VisibleViews() const;
    void FlowTexts();

    TFramedComponent& FBand;
    TReportData& FData;
    std::vector<TReportView*> FViews;
    std::vector<TAlignedView> FBoxes;
    double FHeight;
    bool FIsFilled = true;
    std::map<const TReportView*, TBandImage> FSubreportImages;
};

/// The script's events by the names that TReportData::RunEvent takes.
namespace ReportEvents {
inline QString BeforePrint() {
    return QStringLiteral("onbeforeprint");
}
inline QString AfterData() {
    return QStringLiteral("onafterdata");
}
inline QString AfterCalcHeight() {
    return QStringLiteral("onaftercalcheight");
}
inline QString AfterPrint() {
    return QStringLiteral("onafterprint");
}
} // namespace ReportEvents

/// OnBeforePrint of a band or page, then of its views.
void RunBeforePrint(TReportComponent& band, TReportData& data);
