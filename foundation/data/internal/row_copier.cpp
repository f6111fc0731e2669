#include "foundation/data/internal/row_copier.h"

TRowCopier::TRowCopier(const TDataSet& source, TDataSet& target) {
    for (int i = 0; i < source.FieldCount(); ++i) {
        TField* field = target.FindField(source.Field(i).Name());
        if (field && !field->ReadOnly() && !field->IsCalculated())
            FPairs.push_back({i, field});
    }
}

void TRowCopier::Copy(const TRowView& row) const {
    for (const TPair& pair : FPairs) {
        try {
            pair.Target->SetValue(row.Value(pair.Source));
        } catch (const EConvertError&) {
            pair.Target->Clear();
        }
    }
}

void TRowCopier::AppendAll(TDataSet& source, TDataSet& target,
                           const std::function<void()>& beforePost) {
    const TControlsDisabler quiet(target);
    const TRowCopier copier(source, target);
    const int count = source.RecordCount();
    for (int i = 0; i < count; ++i) {
        target.Append();
        copier.Copy(source.RowAt(i));
        if (beforePost)
            beforePost();
        target.Post();
    }
}
