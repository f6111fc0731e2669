#include "foundation/sql/parameters.h"

namespace {

/// Years up to 1900 stand for no date.
bool IsDate(const QDate& date) {
    return date.isValid() && date.year() > 1900;
}

} // namespace

void AdaugaParametruString(TParams& params, const QString& name, const QString& value) {
    params.Add(name, TFieldKind::String, value);
}

void AdaugaParametruMemo(TParams& params, const QString& name, const QString& value) {
    params.Add(name, TFieldKind::Memo, value);
}

void AdaugaParametruInteger(TParams& params, const QString& name, qint64 value) {
    params.Add(name, TFieldKind::Int64, value);
}

void AdaugaParametruFloat(TParams& params, const QString& name, double value) {
    params.Add(name, TFieldKind::Float, value);
}

void AdaugaParametruData(TParams& params, const QString& name, const QDate& value) {
    params.Add(name, TFieldKind::Date, IsDate(value) ? value : QVariant());
}

void AdaugaParametruDataOra(TParams& params, const QString& name, const QDateTime& value) {
    params.Add(name, TFieldKind::DateTime, IsDate(value.date()) ? value : QVariant());
}

void AdaugaParametruBlob(TParams& params, const QString& name, const QByteArray& value) {
    params.Add(name, TFieldKind::Blob, value.isEmpty() ? QVariant() : value);
}

void AdaugaParametruNull(TParams& params, const QString& name, TFieldKind kind) {
    params.Add(name, kind, QVariant());
}

void AdaugaParametruDinCamp(TParams& params, const QString& name, const TField& field) {
    params.Add(name, field.Kind(), field.Value());
}

void SeteazaParametruWideString(TParam& param, const QString& value) {
    param.Kind = TFieldKind::WideString;
    param.Value = value;
}
