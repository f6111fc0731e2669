/*
 * Converts the values of remote calls from and to JSON, and raises EFormatError for a wrong kind
 * or count where Qt would quietly give a default.
 */
#include "platform/remote/values.h"

#include "platform/base/errors.h"

namespace {

void Check(bool isOfKind) {
    if (!isOfKind)
        throw EFormatError("A remote call has a value of another kind than expected");
}

} // namespace

QJsonValue ToJson(const QDateTime& value) {
    return value.toString(Qt::ISODateWithMs);
}

void FromJson(const QJsonValue& json, QString& value) {
    Check(json.isString());
    value = json.toString();
}

void FromJson(const QJsonValue& json, int& value) {
    constexpr int impossible = std::numeric_limits<int>::min();
    value = json.toInt(impossible);
    Check(value != impossible || json.toDouble() == impossible);
}

void FromJson(const QJsonValue& json, bool& value) {
    Check(json.isBool());
    value = json.toBool();
}

void FromJson(const QJsonValue& json, QDateTime& value) {
    value = QDateTime::fromString(json.toString(), Qt::ISODateWithMs);
    Check(value.isValid() || json == QJsonValue(""));
}

void CheckValueCount(const QJsonArray& json, size_t count) {
    if (json.size() != qsizetype(count))
        throw EFormatError(
            QString("A remote call has %1 values instead of %2").arg(json.size()).arg(count));
}
