#include "engine/calc/cutlist/rows/row_filler.h"

#include "foundation/data/zd_client_dataset.h"
#include "foundation/numbers/rounding.h"

#include <cmath>

namespace {

void StoreInField(TField& field, const QVariant& value) {
    if (value.typeId() != QMetaType::Double)
        return field.SetValue(value);
    const double real = value.toDouble();
    if (std::isfinite(real))
        field.SetValue(real == std::trunc(real) ? real + 0.0 : RotunjesteLaCifra(real, -10));
}

} // namespace

void TRowFiller::Set(const char* column, const QVariant& value) {
    auto known = FIndexes.find(column);
    if (known == FIndexes.end())
        known = FIndexes.emplace(column, Table.FieldByName(column).Index()).first;
    StoreInField(Table.Field(known->second), value);
}

void TRowFiller::Set(std::initializer_list<TCellValue> values) {
    for (const auto& [column, value] : values)
        Set(column, value);
}

void TRowFiller::Set(const TCellValues& values) {
    for (const auto& [column, value] : values)
        Set(column, value);
}

void TRowFiller::SetByName(const QString& column, const QVariant& value) const {
    StoreInField(Table.FieldByName(column), value);
}
