#pragma once

#include "platform/script/internal/declarations.h"

#include <map>

namespace Scripting {

/// The objects that one script holds handles of. No handle is given twice.
class TObjectTable {
public:
    explicit TObjectTable(const TDeclarations& declarations) : FDeclarations(declarations) {}
    ~TObjectTable();

    /// The handle that the object has already, or a new one; 0 for none. Unless it lasts, it is
    /// good until the loan ends in which it was given.
    qint64 Add(TScript::TNewObject object, bool lasts);
    void Remove(qint64 handle); ///< with its parts
    void Free(qint64 handle);   ///< leaves the host's objects alone

    // These raise for a handle that isn't alive.
    int ClassOf(qint64 handle) const;
    void* Pointer(qint64 handle, std::type_index type);
    qint64 FindPart(qint64 owner, const QString& key) const; ///< 0 when missing
    void MakePart(qint64 owner, const QString& key, qint64 part);
    bool IsHosts(qint64 handle) const; ///< neither made for the script nor part of such an object

    // A TScriptLoan
    size_t StartLoan();
    void EndLoan(size_t mark); ///< gets what StartLoan answered
    bool HasLoan() const { return FLoans > 0; }

    // A TScriptUndo
    void StartUndo() { FUndos.push_back({FNextHandle}); }
    void EndUndo();

    qint64 NextHandle() const { return FNextHandle; }
    void FreeFrom(qint64 firstHandle);

private:
    struct TTyped {
        void* Pointer;
        int Class;
        auto operator<=>(const TTyped&) const = default;
    };
    struct TEntry {
        TTyped Object;
        std::shared_ptr<void> Owned;
        TScript::TRemember Remember;
        bool Lasts;
        bool IsPart = false;
        QHash<QString, qint64> Parts = {};
        bool IsOwn() const { return Owned && !IsPart; } ///< made for the script
    };
    /// What has happened since to the script's own objects that were there already.
    struct TUndo {
        qint64 FirstNew;
        std::map<qint64, TEntry> Freed = {};
        std::map<qint64, std::function<void()>> Used = {}; ///< each puts the content back
    };
    const TEntry& Entry(qint64 handle) const;
    bool IsDueBack(qint64 handle, const TEntry& entry) const;
    TTyped Classify(const TScript::TNewObject& object) const;
    std::optional<TTyped> MoreDerived(TTyped object) const;

    const TDeclarations& FDeclarations;
    std::map<qint64, TEntry> FEntries;
    std::map<TTyped, qint64> FHandles;
    std::vector<qint64> FLent;
    int FLoans = 0;
    std::vector<TUndo> FUndos;       ///< the innermost last
    qint64 FNextHandle = 0x10000000; ///< far from the numbers that scripts count with
};

} // namespace Scripting
