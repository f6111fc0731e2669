#include "foundation/data/field_values.h"

QString CitesteCampString(const TDataSet& dataSet, QAnyStringView fieldName,
                          const QString& defaultValue) {
    const TField* field = dataSet.FindField(fieldName);
    return field ? field->AsString() : defaultValue;
}

int CitesteCampInteger(const TDataSet& dataSet, QAnyStringView fieldName, int defaultValue) {
    const TField* field = dataSet.FindField(fieldName);
    return field && !field->AsString().isEmpty() ? field->AsInteger() : defaultValue;
}

double CitesteCampFloat(const TDataSet& dataSet, QAnyStringView fieldName, double defaultValue) {
    const TField* field = dataSet.FindField(fieldName);
    return field && !field->AsString().isEmpty() ? field->AsFloat() : defaultValue;
}

bool CitesteCampBoolean(const TDataSet& dataSet, QAnyStringView fieldName, bool defaultValue) {
    const TField* field = dataSet.FindField(fieldName);
    if (!field)
        return defaultValue;
    return field->Kind() == TFieldKind::Boolean ? field->AsBoolean() : !field->AsString().isEmpty();
}

QVariant CitesteCampVariant(const TDataSet& dataSet, QAnyStringView fieldName) {
    const TField* field = dataSet.FindField(fieldName);
    return field ? field->Value() : QVariant::fromValue(nullptr);
}
