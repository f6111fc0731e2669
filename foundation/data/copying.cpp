/*
 * Fills one dataset from another, either as a whole copy or by building columns and appending rows
 * through TRowCopier.
 */
#include "foundation/data/copying.h"

#include "foundation/data/internal/row_copier.h"

void CopiazaCDS(TClientDataSet& target, const TClientDataSet& source) {
    // Remembered before the copy replaces the target's state; a closed target counts as one that
    // logs.
    const bool logChanges = !target.Active() || target.LogChanges();
    target.OpenCopyOf(source);
    // Merges the log that came with the copy, so the target starts without pending changes.
    if (source.LogChanges())
        target.MergeChangeLog();
    target.SetLogChanges(logChanges);
}

void CopiazaStructuraSiDateCDS(TClientDataSet& target, TDataSet& source) {
    target.Close();
    target.FieldDefs().Clear();
    for (int i = 0; i < source.FieldCount(); ++i) {
        TFieldDef def = source.Field(i).Def();
        // Read-only and calculated columns become plain ones, so that their values can be stored
        // as data.
        def.ReadOnly = false;
        def.Calculate = {};
        target.FieldDefs().Insert(i, def);
    }
    target.CreateDataSet();
    TRowCopier::AppendAll(source, target);
}

void CopiazaInregistrariDupaNume(TClientDataSet& target, TDataSet& source) {
    target.EmptyDataSet();
    TRowCopier::AppendAll(source, target);
    // The appended rows become the target's base state instead of pending insertions.
    target.MergeChangeLog();
}
