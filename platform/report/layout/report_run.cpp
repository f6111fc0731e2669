/*
 * Runs a report's script and dialogs, then lays out its pages in one or two passes. Run wraps
 * Build and turns failures into the report's own errors; Build keeps a fixed order, in which the
 * script runs before the dialogs and the plans exist before aggregates are looked up. A second
 * pass replaces the pass object, while the plans, the data and the anchors carry over from the
 * first.
 */
#include "platform/report/layout/report_run.h"

#include "platform/base/error_text.h"
#include "platform/report/views/text/text_view.h"

TReportRun::TReportRun(std::unique_ptr<TReportTemplate> root, const TReportHost& host,
                       const TReportClasses& classes, std::shared_ptr<const TScriptLibrary> library,
                       TScriptRuntime& runtime)
    : FRoot(std::move(root)), FHost(host), FClasses(classes),
      FData(*FRoot, host, std::move(library), runtime), FIsFinalPass(!FRoot->DoublePass) {
    FPass.emplace(FPlans, FData, FClasses, std::vector<int>());
}

std::optional<TPreparedPages> TReportRun::Run() {
    try {
        return Build();
    } catch (const EScriptError& error) {
        RaiseScriptFailure(error);
    } catch (const Exception& error) {
        throw EReportError(error.Message());
    }
}

bool TReportRun::ShowDialog(TDialogPage& dialog) {
    // A host without a dialog handler counts as having accepted the dialog.
    return !FHost.OnDialog || FHost.OnDialog(dialog);
}

std::optional<TPreparedPages> TReportRun::Build() {
    for (TReportView* view : FRoot->All<TReportView>())
        view->BeginReport();
    FData.Script().DeclareVariable("Engine", "TfrxEngine", FData.Script().Keep(this));
    FData.CompileScript();
    FData.Script().Run();
    for (TDialogPage* dialog : FRoot->Own<TDialogPage>()) {
        if (dialog->Visible && !FPass->IsStopped() && !ShowDialog(*dialog))
            return {};
    }
    FData.RunEvent(*FRoot, "onstartreport");

    for (const TReportBand* band : FRoot->All<TReportBand>()) {
        if (band->Vertical)
            FData.Warn(ErrorText("The vertical band %s isn't printed", {band->Name}));
    }
    for (TReportPage* page : FRoot->Own<TReportPage>())
        FPlans.emplace_back(*page);
    FData.Aggregates.FindCalls(*FRoot, FPlans);
    FIsFinalPass = !FRoot->DoublePass;
    FPass->Run();
    FData.RewindDataSets();
    if (!FIsFinalPass && !FPass->IsStopped()) {
        FIsFinalPass = true;
        FData.Aggregates.Clear();
        // Both passes print the same template objects, so what the texts remember of the first
        // must go before the second starts.
        for (TTextView* text : FRoot->All<TTextView>())
            text->ForgetPreviousText();
        FPass.emplace(FPlans, FData, FClasses, FPass->Sheets().PageNumbers());
        FPass->Run();
        FData.RewindDataSets();
    }
    FData.RunEvent(*FRoot, "onstopreport");
    // A stopped report gives no pages, not even those already printed, though its closing event
    // has run.
    if (FPass->IsStopped())
        return {};
    return FPass->Sheets().TakePages();
}
