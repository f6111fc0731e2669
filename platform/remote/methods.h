#pragma once

#include "platform/remote/values.h"

#include <QHash>

#include <functional>
#include <type_traits>

/// A method as its callers know it: `TRemoteMethod<bool(QString)>`.
///
/// The methods of a class stand in a table, one macro each, out of which both sides are made:
///
///     REMOTE_METHOD(LoginOVTarkon, bool(QString))
///
/// It becomes a constant of this type for the client, and a call of TRemoteMethods::Add for the
/// server.
template <class TSignature>
struct TRemoteMethod {
    const char* Name; ///< with the class: "TDataSnapTarkonMobile.LoginOVTarkon"
};

/// What a server keeps for one session: made, called and freed in the session's thread.
class TRemoteObject {
public:
    virtual ~TRemoteObject() = default;

    /// Checks a secret at the pace that the server allows the caller, and logs a refusal.
    std::function<bool(const std::function<bool()>& check)> AtLoginPace = [](const auto& check) {
        return check();
    };
};

/// The methods that a server offers, by name.
class TRemoteMethods {
public:
    using TRun = std::function<QJsonArray(TRemoteObject&, const QJsonArray& inputs)>;

    template <class TObject, class TAnswer, class... TInputs, class TMember>
    void Add(const TRemoteMethod<TAnswer(TInputs...)>& method, TMember TObject::*member) {
        FMethods.insert(method.Name, [member](TRemoteObject& session, const QJsonArray& inputs) {
            std::tuple<TInputs...> values;
            std::apply([&](auto&... value) { ReadValues(inputs, std::tie(value...)); }, values);
            const auto call = [&](const auto&... value) -> TAnswer {
                return (static_cast<TObject&>(session).*member)(value...);
            };
            if constexpr (std::is_void_v<TAnswer>) {
                std::apply(call, values);
                return QJsonArray();
            } else {
                TAnswer answer = std::apply(call, values);
                return WriteValues(ValuesOf(answer));
            }
        });
    }

    TRun Find(const QString& name) const { return FMethods.value(name); } ///< or empty

private:
    QHash<QString, TRun> FMethods;
};
