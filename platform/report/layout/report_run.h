#pragma once

#include "platform/report/layout/report_pass.h"

/// One preparation of a report, on a template of its own: script, dialogs, and one or two passes.
class TReportRun {
public:
    TReportRun(std::unique_ptr<TReportTemplate> root, const TReportHost& host,
               const TReportClasses& classes, std::shared_ptr<const TScriptLibrary> library,
               TScriptRuntime& runtime);

    /// Nothing when it was cancelled or stopped; raises EReportError.
    std::optional<TPreparedPages> Run();

    TReportTemplate& Template() { return *FRoot; }
    TReportData& Data() { return FData; }
    /// Outside the passes it is one that has no sheets, and prints nothing.
    TReportPass& Pass() { return *FPass; }
    bool IsFinalPass() const { return FIsFinalPass; }
    bool ShowDialog(TDialogPage& dialog);

    /// The pages of a table of contents: a second pass reads what the first one noted.
    QHash<QString, int> Anchors;

private:
    std::optional<TPreparedPages> Build();

    std::unique_ptr<TReportTemplate> FRoot;
    const TReportHost& FHost;
    const TReportClasses& FClasses;
    TReportData FData;
    std::list<TPagePlan> FPlans;
    std::optional<TReportPass> FPass;
    bool FIsFinalPass;
};
