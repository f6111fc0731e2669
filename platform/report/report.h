#pragma once

#include "platform/report/layout/report_host.h"
#include "platform/report/template/report_template.h"
#include "platform/report/views/prepared_page.h"
#include "platform/script/library.h"

class TReportRun;

/// The classes that every report knows; a host adds its own views to them (see TReportView).
TReportClasses StandardReportClasses();

/// A template, and the pages that it gives with a host's data. Used by one thread at a time.
///
///     TReport report(runtime);
///     report.Host.OnDataSet = …;
///     report.Load(ReadWholeFile("Offer.fr3"));
///     if (report.Prepare())
///         ReplaceFile("Offer.pdf", ExportPdf(report.Pages()));
class TReport {
public:
    /// The library has the host's routines and classes for scripts; the report adds its own. The
    /// runtime gives numbers and dates their form, and outlives the report.
    explicit TReport(TScriptRuntime& runtime, TReportClasses classes = StandardReportClasses(),
                     TScriptLibrary library = {});
    ~TReport();

    TReportHost Host;

    /// Raises EFormatError, and keeps the template that it had.
    void Load(const QByteArray& file, const TTemplateSource& source = {});
    /// The host may change it: translate `All<TTextView>()`, rewrite `Script`. Preparing works on a
    /// copy, so nothing that a script sets reaches the next report.
    TReportTemplate& Template() { return *FTemplate; }

    /// Runs the script and the dialogs, and builds the pages anew. False when a dialog was
    /// cancelled or the script stopped the report; raises EReportError. Datasets stand on the same
    /// rows afterwards.
    bool Prepare();
    const TPreparedPages& Pages() const { return FPages; }
    void ClearPages() { FPages.clear(); }
    QStringList Warnings() const; ///< what was left out of the last preparation, each once

    // From the start of a preparation until the next one or the next template; for a host's script
    // routines and dialogs, and to read what the script computed.
    TScript* Script();                                 ///< null before
    QVariant ScriptVariable(const QString& name);      ///< null when missing
    TReportComponent* FindObject(const QString& name); ///< of the copy; before, of the template
    /// Runs the procedure that an event such as "OnClick" names, if there is one.
    void RunEvent(TReportComponent& sender, const QString& event);

private:
    void CheckIdle() const;

    TScriptRuntime& FRuntime;
    TReportClasses FClasses;
    std::shared_ptr<const TScriptLibrary> FLibrary;
    std::unique_ptr<TReportTemplate> FTemplate;
    std::unique_ptr<TReportRun> FRun;
    TPreparedPages FPages;
    bool FIsPreparing = false;
};
