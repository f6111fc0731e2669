/*
 * Puts the users' labels on the columns of a dataset, one field after the other.
 */
#include "foundation/translation/field_labels.h"
#include "platform/data/dataset.h"

void TOVTrsFieldNameV2::TranslateDataSetFields(TDataSet& dataSet) const {
    for (int i = 0; i < dataSet.FieldCount(); ++i) {
        TField& field = dataSet.Field(i);
        field.SetDisplayLabel(TranslateFieldName(field.Name()));
    }
}
