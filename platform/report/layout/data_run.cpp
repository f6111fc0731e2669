// The rows of a data band, with their headers, groups, details and footers.

#include "platform/report/layout/report_pass.h"

#include <QScopeGuard>

/// The rows of a band that pass its filter: a dataset's, or just so many.
class TReportPass::TRows {
public:
    TRows(TReportPass& pass, const TReportBand& band) : FPass(pass), FBand(band) {}

    // Tells whether there is a row to print. A band without a dataset name counts up to RowCount;
    // one whose dataset isn't found has no rows.
    bool First() {
        const bool isCounted = FBand.DataSetName.isEmpty();
        FDataSet = isCounted ? nullptr : FPass.FData.DataSet(FBand.DataSetName);
        if (FDataSet)
            FDataSet->First();
        FNumber = 1;
        return (isCounted || FDataSet) && Settle();
    }
    bool Next() {
        Step();
        return Settle();
    }
    /// A script may have emptied the dataset.
    bool IsOnRow() const { return !FDataSet || (FDataSet->Active() && !FDataSet->IsEmpty()); }

    // 0 means that there is no place to return to, and GoTo then leaves everything as it is.
    int Position() const { return FDataSet && FDataSet->Active() ? FDataSet->RecNo() : 0; }
    void GoTo(int position) {
        if (position > 0 && Position() > 0 && position != Position())
            FDataSet->SetRecNo(position);
    }

private:
    void Step() {
        if (FDataSet && FDataSet->Active())
            FDataSet->Next();
        ++FNumber;
    }
    // With a dataset, RowCount is a limit only when it is above 0. Without one it is the number of
    // rows, so 0 prints none, as FNumber starts at 1.
    bool IsBeyondEnd() const {
        if (FDataSet && (!FDataSet->Active() || FDataSet->Eof()))
            return true;
        return FNumber > FBand.RowCount && (!FDataSet || FBand.RowCount > 0);
    }
    bool Settle() {
        // Stays on the current row if it passes, otherwise moves on to the next that does.
        // Rejected rows count as steps too, so a filter that nothing passes still meets the limit
        // on steps.
        for (; !FPass.FIsStopped && !IsBeyondEnd(); Step()) {
            FPass.CountStep();
            const auto passes = [&] {
                return FPass.FData.Evaluate(FBand.Filter).OrEmpty().AsBoolean(FPass.FData.Locale());
            };
            if (FBand.Filter.trimmed().isEmpty() || WorkFor(FBand, passes))
                return true;
            // Step adds 1 again, so a rejected row of a dataset leaves the number as it was. A
            // counted band must not take it back, or it would test the same number forever.
            FNumber -= FDataSet != nullptr; // the limit is one of printed rows
        }
        return false;
    }

    TReportPass& FPass;
    const TReportBand& FBand;
    TDataSet* FDataSet = nullptr;
    int FNumber = 0;
};

// Prints one data band from its first row to its last. Each round opens the groups that changed,
// prints the row with its details, then looks at the next row to learn which groups end. The
// groups are numbered as in the plan, outermost first, and one number serves both steps: groups
// from it onwards are closed and opened again.
class TReportPass::TDataRun {
public:
    TDataRun(TReportPass& pass, const TDataPlan& plan)
        : FPass(pass), FSheets(pass.FSheets), FCounters(pass.FData.Counters), FPlan(plan),
          FBand(*plan.Band), FRows(pass, FBand), FGroups(plan.Groups.size()) {}

    bool Run() {
        // Without rows nothing is printed, not even headers, and the false tells a master row that
        // this detail is empty.
        if (!FRows.First())
            return false;
        // Details run inside their master's row and use the same counters. Afterwards the master's
        // footers must see its own line again, also when an exception ends the run.
        const auto restore =
            qScopeGuard([this, line = FCounters.Line, through = FCounters.LineThrough] {
                FCounters.Line = line;
                FCounters.LineThrough = through;
            });
        ShowHeaders();
        size_t firstNewGroup = 0;
        // Events of the headers may have emptied the dataset since First.
        for (bool hasRow = FRows.IsOnRow(); hasRow;) {
            OpenGroups(firstNewGroup);
            PrintRow();

            const int printed = FRows.Position();
            hasRow = FRows.Next();
            // Group values are read from the current row, so this has to come before the return to
            // the printed one. With two groups, a change in the inner one gives 1 and closes just
            // that; a change in neither gives 2. At the end, 0 closes all.
            firstNewGroup = hasRow ? FirstChangedGroup() : 0;
            if (hasRow && firstNewGroup == FGroups.size() && !FBand.FooterAfterEach)
                continue;
            // Footers see the last row of what they close.
            const int next = FRows.Position();
            FRows.GoTo(printed);
            CloseGroups(firstNewGroup);
            if (FPlan.Footer && (!hasRow || FBand.FooterAfterEach))
                FPass.ShowBand(*FPlan.Footer);
            if (hasRow)
                FRows.GoTo(next);
        }
        return true;
    }

private:
    struct TOpenGroup {
        TScriptValue Value;
        int Rows = 0;
        std::optional<TSheetMark> Together;
        std::optional<TRepeatedHeader> Repeated;
    };

    // The mark is set before the first header and kept for later ones, so page headers of the list
    // and group headers share it until PrintRow has printed a row.
    void KeepWithFirstRow() {
        if (FBand.KeepHeader && !FWithHeader)
            FWithHeader.emplace(FSheets, true);
    }

    void ShowHeaders() {
        for (TReportBand* header : FPlan.Headers) {
            KeepWithFirstRow();
            FPass.ShowBand(*header);
            if (header->ReprintOnNewPage)
                FRepeated.emplace_back(FSheets, *header);
        }
    }

    TScriptValue GroupValue(size_t group) {
        const TReportBand& header = *FPlan.Groups[group].Header;
        return WorkFor(header, [&] { return FPass.FData.Evaluate(header.Condition).OrEmpty(); });
    }

    size_t FirstChangedGroup() {
        const auto isSame = [](const TScriptValue& a, const TScriptValue& b) {
            return a.IsText() || b.IsText() ? a.AsText() == b.AsText() : CompareValues(a, b) == 0;
        };
        size_t group = 0;
        // Stops at the first difference, so inner groups count as changed along with an outer one,
        // even when their own values are the same.
        while (group < FGroups.size() && isSame(GroupValue(group), FGroups[group].Value))
            ++group;
        return group;
    }

    void OpenGroups(size_t first) {
        if (first == FGroups.size())
            return;
        // Line numbers start again at 1 whenever a group opens, also when only the innermost one
        // changed.
        FLine = 0;
        FWithFooter.reset();
        for (size_t group = first; group < FGroups.size(); ++group) {
            TReportBand& header = *FPlan.Groups[group].Header;
            // Only the outermost of the changed groups may start a sheet, and not before this
            // run's first row or on a sheet that is still at its top.
            if (header.StartNewPage && group == first && FHasPrinted && !FSheets.IsAtTop())
                FSheets.NewSheet(header.ResetPageNumbers);
            if (header.KeepTogether)
                FGroups[group].Together.emplace(FSheets, true);
            KeepWithFirstRow();
            FPass.ShowBand(header);
            // Read after the header was shown, as its events may change what the condition gives.
            FGroups[group].Value = GroupValue(group);
            FGroups[group].Rows = 0;
            if (header.ReprintOnNewPage)
                FGroups[group].Repeated.emplace(FSheets, header);
        }
    }

    void CloseGroups(size_t first) {
        // Innermost first. The test comes before the decrement, so the unsigned index is never
        // used below 0, and nothing is closed when first equals the number of groups.
        for (size_t group = FGroups.size(); group-- > first;) {
            TReportBand* footer = FPlan.Groups[group].Footer;
            // A footer that is left out is still reported to the aggregates, as PrintBand does for
            // one that is shown.
            if (footer && footer->HideIfSingleDataRecord && FGroups[group].Rows == 1)
                FPass.FData.Aggregates.BandPrinted(*footer);
            else if (footer)
                FPass.ShowBand(*footer);
            FGroups[group].Together.reset();
            FGroups[group].Repeated.reset();
        }
    }

    void PrintRow() {
        // The first row of a group has FLine 0 and stays with its header.
        if (FBand.StartNewPage && FHasPrinted && FLine > 0 && !FSheets.IsAtTop())
            FSheets.NewSheet();
        const bool mayKeep = FBand.Columns <= 1;
        if (FBand.KeepFooter && mayKeep)
            FWithFooter.emplace(FSheets, true);
        std::optional<TSheetMark> withChildren; // what may be left out stands on one sheet
        if (!FPlan.Details.empty() && !FBand.PrintIfDetailEmpty && mayKeep)
            withChildren.emplace(FSheets, true);
        const TSheetMark start(FSheets, FBand.KeepTogether && mayKeep);
        int& through = FPass.FRowsThrough[&FBand];
        FCounters.Line = ++FLine;
        FCounters.LineThrough = ++through;
        FPass.PrintBand(FBand, true);
        withChildren.reset();
        FWithHeader.reset();

        // Only now is it known whether there are details: the row's events may choose them.
        bool hasDetails = false;
        // No short cut after the first success: every detail has to be printed.
        for (const TDataPlan& detail : FPlan.Details)
            hasDetails |= FPass.RunData(detail);
        // Takes the row off the sheet and gives its numbers back. Returning here also keeps it out
        // of the groups' row counts, which decide whether a footer is hidden.
        if (!FPlan.Details.empty() && !hasDetails && !FBand.PrintIfDetailEmpty) {
            FSheets.TakeBackTo(start);
            FCounters.Line = --FLine;
            FCounters.LineThrough = --through;
            return;
        }
        FHasPrinted = true;
        for (TOpenGroup& group : FGroups)
            ++group.Rows;
    }

    TReportPass& FPass;
    TSheets& FSheets;
    TReportData::TCounters& FCounters;
    const TDataPlan& FPlan;
    TReportBand& FBand;
    TRows FRows;
    std::vector<TOpenGroup> FGroups;
    std::list<TRepeatedHeader> FRepeated;
    // The first lasts from the first header to the row after it, the second from a row until
    // groups open again or the run ends.
    std::optional<TSheetMark> FWithHeader, FWithFooter;
    int FLine = 0;
    bool FHasPrinted = false;
};

bool TReportPass::RunData(const TDataPlan& plan) {
    // A new run for each call, so a detail starts with fresh groups and line numbers under each
    // master row.
    return TDataRun(*this, plan).Run();
}

// A page without data bands counts as having rows. Looking moves the datasets, which does no harm
// to printing, since a run goes back to the first row.
bool TReportPass::HasRows(const TPagePlan& plan) {
    return plan.Masters.empty() || std::ranges::any_of(plan.Masters, [&](const TDataPlan& master) {
               return TRows(*this, *master.Band).First();
           });
}
