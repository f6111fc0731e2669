#include "platform/data/row_view.h"

#include "platform/data/rows/field_value.h"
#include "platform/data/rows/row_builder.h"

TRowView::TRowView(const TRowBuilder& row) : FLayout(&row.Layout()), FBuilder(&row) {}

QByteArrayView TRowView::Raw(int field) const {
    return FBuilder ? FBuilder->Raw(field) : FLayout->Raw(FRecord, field);
}

bool TRowView::NeverAssigned(int field) const {
    return FBuilder ? FBuilder->NeverAssigned(field) : FLayout->NeverAssigned(FRecord, field);
}

bool TRowView::IsNull(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? Value(field).isNull() : Raw(field).isNull();
}

QVariant TRowView::Value(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? column.Calculate(*this) : ValueToVariant(column, Raw(field));
}

QString TRowView::AsString(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? VariantToText(column.Calculate(*this))
                            : ValueToString(column, Raw(field));
}

qint64 TRowView::AsInt64(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? VariantToInt64(column.Calculate(*this))
                            : ValueToInt64(column, Raw(field));
}

double TRowView::AsFloat(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? VariantToFloat(column.Calculate(*this))
                            : ValueToFloat(column, Raw(field));
}

bool TRowView::AsBoolean(int field) const {
    const TColumn& column = FLayout->Column(field);
    return IsTextKind(column.Kind) || column.Calculate ? VariantToBoolean(Value(field))
                                                       : AsFloat(field) != 0;
}

QDateTime TRowView::AsDateTime(int field) const {
    const TColumn& column = FLayout->Column(field);
    return column.Calculate ? VariantToDateTime(column.Calculate(*this))
                            : ValueToDateTime(column, Raw(field));
}

QByteArray TRowView::AsBytes(int field) const {
    const TColumn& column = FLayout->Column(field);
    if (column.Calculate || column.Width || column.IsUtf16())
        return column.Kind == TFieldKind::Bytes ? Raw(field).toByteArray()
                                                : AsString(field).toUtf8();
    return Raw(field).toByteArray();
}
