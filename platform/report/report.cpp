/*
 * Keeps a template and makes pages from it, one preparation at a time. Prepare gives a copy of the
 * template to a new TReportRun, which stays after the pages are taken over, so that scripts,
 * variables, warnings and objects can still be asked for. Without a run these queries fall back to
 * the template or to null.
 */
#include "platform/report/report.h"

#include "platform/base/error_text.h"
#include "platform/report/layout/report_run.h"
#include "platform/report/layout/script_classes.h"

#include <QScopedValueRollback>

TReportClasses StandardReportClasses() {
    TReportClasses classes;
    AddViewClasses(classes);
    return classes;
}

TReport::TReport(TScriptRuntime& runtime, TReportClasses classes, TScriptLibrary library)
    : FRuntime(runtime), FClasses(std::move(classes)),
      FTemplate(ReadReportTemplate("<TfrxReport/>", FClasses)) {
    // The run is looked up when a script calls, so one library serves successive runs. It may be
    // called only while FRun is set.
    AddReportScriptClasses(library, FClasses, [this]() -> TReportRun& { return *FRun; });
    FLibrary = std::make_shared<TScriptLibrary>(std::move(library));
}

// Defined here because destroying FRun needs the complete TReportRun.
TReport::~TReport() = default;

void TReport::CheckIdle() const {
    if (FIsPreparing)
        throw EReportError(ErrorText("The report is being prepared"));
}

void TReport::Load(const QByteArray& file, const TTemplateSource& source) {
    CheckIdle();
    // If reading raises, the assignment doesn't happen, and both the old template and its run
    // remain.
    FTemplate = ReadReportTemplate(file, FClasses, source);
    FRun.reset();
}

bool TReport::Prepare() {
    CheckIdle();
    // The flag is put back on an exception too. While it is set, a script or dialog that calls
    // Load or Prepare gets an error instead of destroying the run that is executing it.
    const QScopedValueRollback preparing(FIsPreparing, true);
    // Cleared first, so a cancelled or failed preparation leaves no pages of an earlier one.
    FPages.clear();
    FRun = std::make_unique<TReportRun>(CloneOf(*FTemplate), Host, FClasses, FLibrary, FRuntime);
    std::optional<TPreparedPages> pages = FRun->Run();
    if (pages)
        FPages = std::move(*pages);
    return pages.has_value();
}

QStringList TReport::Warnings() const {
    return FRun ? FRun->Template().Warnings : FTemplate->Warnings;
}

TScript* TReport::Script() {
    return FRun ? &FRun->Data().Script() : nullptr;
}

QVariant TReport::ScriptVariable(const QString& name) {
    return (FRun ? Script()->Variable(name) : TScriptValue::Null()).ToVariant();
}

TReportComponent* TReport::FindObject(const QString& name) {
    return (FRun ? FRun->Template() : *FTemplate).FindObject(name);
}

void TReport::RunEvent(TReportComponent& sender, const QString& event) {
    if (FRun)
        FRun->Data().RunEvent(sender, event.toLower());
}
