#pragma once

#include <QDateTime>
#include <QJsonArray>

#include <tuple>

// How values travel between a remote method and its caller: as JSON, in the order in which they are
// declared. Reading raises EFormatError for a value of another kind.

inline QJsonValue ToJson(const QString& value) {
    return value;
}
inline QJsonValue ToJson(int value) {
    return value;
}
inline QJsonValue ToJson(bool value) {
    return value;
}
QJsonValue ToJson(const QDateTime& value);

void FromJson(const QJsonValue& json, QString& value);
void FromJson(const QJsonValue& json, int& value);
void FromJson(const QJsonValue& json, bool& value);
void FromJson(const QJsonValue& json, QDateTime& value);

template <class... T>
QJsonArray WriteValues(const std::tuple<T...>& values) {
    return std::apply([](const auto&... value) { return QJsonArray{ToJson(value)...}; }, values);
}

void CheckValueCount(const QJsonArray& json, size_t count); ///< raises EFormatError

template <class... T>
void ReadValues(const QJsonArray& json, std::tuple<T...> values) {
    CheckValueCount(json, sizeof...(T));
    std::apply(
        [&](auto&... value) {
            int i = 0;
            (FromJson(json[i++], value), ...);
        },
        values);
}

/// An answer of several values is a struct whose Values() ties them together, the result last.
template <class T>
concept IsAnswerOfValues = requires(T answer) {
    answer.Values();
};

template <class T>
auto ValuesOf(T& answer) {
    if constexpr (IsAnswerOfValues<T>)
        return answer.Values();
    else
        return std::tie(answer);
}
