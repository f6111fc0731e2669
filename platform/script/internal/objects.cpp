#include "platform/script/internal/objects.h"

namespace Scripting {

void RaiseNilObject() {
    throw EScriptError("The object is nil", {}, "EAccessViolation");
}

TObjectTable::~TObjectTable() {
    while (!FEntries.empty()) // the later ones may refer to the earlier
        Remove(FEntries.rbegin()->first);
}

qint64 TObjectTable::Add(TScript::TNewObject object, bool lasts) {
    if (!object.Pointer)
        return 0;
    const TTyped typed = Classify(object);
    if (const auto known = FHandles.find(typed); known != FHandles.end()) {
        if (!object.Owned) {
            FEntries.at(known->second).Lasts |= lasts;
            return known->second;
        }
        Remove(known->second); // of a lent object that once stood at this address
    }
    const qint64 handle = FNextHandle++;
    FEntries.emplace(handle, TEntry{typed, std::move(object.Owned), object.Remember, lasts});
    FHandles.emplace(typed, handle);
    if (!lasts)
        FLent.push_back(handle);
    return handle;
}

TObjectTable::TTyped TObjectTable::Classify(const TScript::TNewObject& object) const {
    const auto ofType = FDeclarations.ClassOfType.find(object.Type);
    if (ofType == FDeclarations.ClassOfType.end())
        throw Exception("Scripts have no class for this object");
    TTyped typed{const_cast<void*>(object.Pointer), ofType->second};
    typed = MoreDerived(typed).value_or(typed);
    if (object.ClassName.isEmpty())
        return typed;
    const int named = FDeclarations.FindClass(KeyOf(object.ClassName));
    const auto isOf = [&](std::type_index type) {
        return named >= 0 && FDeclarations.Classes[size_t(named)].Type == type;
    };
    if (isOf(FDeclarations.Classes[size_t(typed.Class)].Type))
        return {typed.Pointer, named};
    if (isOf(object.Type))
        return {const_cast<void*>(object.Pointer), named};
    throw Exception(QString("The object is not a %1").arg(object.ClassName));
}

std::optional<TObjectTable::TTyped> TObjectTable::MoreDerived(TTyped object) const {
    const TClass& own = FDeclarations.Classes[size_t(object.Class)];
    for (size_t i = own.Heirs.size(); i-- > 0;) {
        const int index = own.Heirs[i];
        const TClass& heir = FDeclarations.Classes[size_t(index)];
        if (heir.Type == own.Type) {
            if (const auto deeper = MoreDerived({object.Pointer, index}))
                return deeper;
        } else if (heir.Casts.FromAncestor)
            if (void* pointer = heir.Casts.FromAncestor(object.Pointer))
                return MoreDerived({pointer, index}).value_or(TTyped{pointer, index});
    }
    return {};
}

void TObjectTable::Remove(qint64 handle) {
    auto node = FEntries.extract(handle);
    if (!node)
        return;
    FHandles.erase(node.mapped().Object);
    if (IsDueBack(handle, node.mapped())) {
        FUndos.back().Freed.insert(std::move(node));
        return;
    }
    for (qint64 part : std::as_const(node.mapped().Parts))
        Remove(part);
}

void TObjectTable::Free(qint64 handle) {
    if (handle != 0 && Entry(handle).IsOwn())
        Remove(handle);
}

void TObjectTable::FreeFrom(qint64 firstHandle) {
    for (auto entry = FEntries.lower_bound(firstHandle); entry != FEntries.end();) {
        const qint64 handle = entry->first;
        Free(handle);
        entry = FEntries.upper_bound(handle);
    }
}

const TObjectTable::TEntry& TObjectTable::Entry(qint64 handle) const {
    if (handle == 0)
        RaiseNilObject();
    const auto entry = FEntries.find(handle);
    if (entry == FEntries.end())
        throw EScriptError("The object doesn't exist, or no longer", {}, "EAccessViolation");
    return entry->second;
}

int TObjectTable::ClassOf(qint64 handle) const {
    return Entry(handle).Object.Class;
}

void* TObjectTable::Pointer(qint64 handle, std::type_index type) {
    const TEntry& entry = Entry(handle);
    if (entry.Remember && IsDueBack(handle, entry) && !FUndos.back().Used.contains(handle))
        FUndos.back().Used.emplace(handle, entry.Remember(entry.Owned.get()));
    const TTyped object = entry.Object;
    const std::vector<TClass>& classes = FDeclarations.Classes;
    void* pointer = object.Pointer;
    for (const TClass* seen = &classes[size_t(object.Class)];;) {
        if (seen->Type == type)
            return pointer;
        if (seen->Ancestor < 0)
            break;
        const TClass* ancestor = &classes[size_t(seen->Ancestor)];
        if (seen->Casts.ToAncestor)
            pointer = seen->Casts.ToAncestor(pointer);
        else if (ancestor->Type != seen->Type)
            break;
        seen = ancestor;
    }
    throw EScriptError(QString("Invalid class typecast: the object is a %1")
                           .arg(classes[size_t(object.Class)].Name),
                       {}, "EInvalidCast");
}

qint64 TObjectTable::FindPart(qint64 owner, const QString& key) const {
    const qint64 part = Entry(owner).Parts.value(key);
    return FEntries.contains(part) ? part : 0;
}

void TObjectTable::MakePart(qint64 owner, const QString& key, qint64 part) {
    Entry(owner);
    FEntries.at(owner).Parts[key] = part;
    FEntries.at(part).IsPart = true;
}

bool TObjectTable::IsHosts(qint64 handle) const {
    return !Entry(handle).Owned && !Entry(handle).IsPart;
}

size_t TObjectTable::StartLoan() {
    // What was lent before any loan belongs to the next one.
    return FLoans++ == 0 ? 0 : FLent.size();
}

void TObjectTable::EndLoan(size_t mark) {
    --FLoans;
    for (; FLent.size() > mark; FLent.pop_back())
        if (const auto entry = FEntries.find(FLent.back());
            entry != FEntries.end() && !entry->second.Lasts)
            Remove(entry->first);
}

void TObjectTable::EndUndo() {
    TUndo undo = std::move(FUndos.back());
    FUndos.pop_back();
    FreeFrom(undo.FirstNew);
    for (const auto& [handle, entry] : undo.Freed)
        FHandles.emplace(entry.Object, handle);
    FEntries.merge(undo.Freed);
    for (const auto& [handle, putBack] : undo.Used)
        putBack();
}

/// The innermost undo has to bring it back.
bool TObjectTable::IsDueBack(qint64 handle, const TEntry& entry) const {
    return !FUndos.empty() && handle < FUndos.back().FirstNew && entry.IsOwn();
}

} // namespace Scripting
