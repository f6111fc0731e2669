#pragma once

#include "platform/script/internal/binding.h"

#include <QHash>

#include <unordered_map>

// What a library holds. Programs refer to it by index only, so one program serves all libraries
// with the same signature.
namespace Scripting {

/// Names are looked up in upper case.
inline QString KeyOf(const QString& name) {
    return name.toUpper();
}

struct TTypeName {
    QString Key; ///< of an array: its elements'
    bool IsArray = false;
};

/// A routine, method, getter or setter of the host.
struct TNative {
    struct TParameter {
        TTypeName Type;
        bool ByReference = false;
        std::optional<TScriptValue> Default = {};
    };
    QString Key;
    std::vector<TParameter> Parameters; ///< a member's object is the first
    TTypeName Result;
    TScriptHandler Handler;
};

struct TMember {
    enum class TKind { Method, Constructor, Property } Kind;
    int Getter; ///< or the method itself
    int Setter = -1;
};

struct TClass {
    QString Name;
    int Ancestor; ///< −1 for TObject
    std::type_index Type;
    TClassCasts Casts;
    std::vector<int> Heirs = {};
    QHash<QString, TMember> Members = {}; ///< the default property also under the empty name
};

struct TDeclarations {
    struct TName {
        enum class TKind { Routine, Constant, Class } Kind;
        int Index;
    };
    QHash<QString, TName> Names;
    std::vector<std::shared_ptr<const TNative>> Natives;
    std::vector<TScriptValue> Constants;
    std::vector<TClass> Classes; ///< TObject first
    std::unordered_map<std::type_index, int> ClassOfType;
    QByteArray Signature; ///< a digest of all that was declared, in order

    int FindClass(const QString& key) const;                        ///< −1 when missing
    const TMember* FindMember(int owner, const QString& key) const; ///< inherited ones too
    bool Descends(int heir, int ancestor) const;                    ///< or is the same
};

} // namespace Scripting
