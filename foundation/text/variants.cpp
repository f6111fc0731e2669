#include "foundation/text/variants.h"

#include "foundation/text/conversions.h"
#include "platform/base/errors.h"

#include <QDateTime>

#include <cmath>
#include <limits>

[[noreturn]] static void RaiseNoSuchNumber(const QVariant& value) {
    throw EConvertError(QString("'%1' is not a valid number").arg(value.toString()));
}

QString VariantInText(const QVariant& value) {
    if (value.isNull())
        return {};
    switch (value.typeId()) {
    case QMetaType::Bool:
        return value.toBool() ? "True" : "False";
    case QMetaType::Double:
    case QMetaType::Float:
        return RealInTextCuPunct(value.toDouble());
    default:
        return value.toString();
    }
}

int VariantInInteger(const QVariant& value) {
    const double number = std::nearbyint(VariantInDouble(value)); // halves to the even neighbour
    if (!(number >= std::numeric_limits<int>::min() && number <= std::numeric_limits<int>::max()))
        RaiseNoSuchNumber(value);
    return int(number);
}

double VariantInDouble(const QVariant& value) {
    bool ok = value.isNull();
    const double number = ok ? 0 : value.toDouble(&ok);
    if (!ok)
        RaiseNoSuchNumber(value);
    return number;
}

bool VariantInBoolean(const QVariant& value) {
    if (value.typeId() != QMetaType::QString)
        return value.toBool();
    const QString text = value.toString();
    if (text.compare(u"true", Qt::CaseInsensitive) == 0)
        return true;
    if (text.compare(u"false", Qt::CaseInsensitive) == 0)
        return false;
    return VariantInDouble(value) != 0;
}

TTypedText VariantInTextCuTip(const QVariant& value, bool nullAsString) {
    if (value.isNull())
        return {{}, nullAsString ? "string" : "null"};
    switch (value.typeId()) {
    case QMetaType::Bool:
        return {BooleanInText(value.toBool()), "bool"};
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong:
    case QMetaType::Short:
    case QMetaType::UShort:
        return {value.toString(), "int"};
    case QMetaType::Double:
    case QMetaType::Float:
        return {RealInTextCuPunct(value.toDouble()), "float"};
    case QMetaType::QDate:
    case QMetaType::QDateTime:
        return {DataOraInText(value.toDateTime()), "datetime"};
    default:
        return {value.toString(), "string"};
    }
}

QVariant VariantDinTextCuTip(const TTypedText& text, bool unknownAsNull) {
    if (text.Type == "bool")
        return TextInBoolean(text.Text);
    if (text.Type == "int") {
        const qint64 number = TextInInt64(text.Text);
        return number == int(number) ? QVariant(int(number)) : QVariant(number);
    }
    if (text.Type == "float")
        return TextInRealNanInf(text.Text);
    if (text.Type == "datetime")
        return DataOraDinText(text.Text);
    if (text.Type == "null" || (unknownAsNull && text.Type != "string"))
        return QVariant::fromValue(nullptr);
    return text.Text;
}
