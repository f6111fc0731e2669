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
    FEntries.emplace(handle, TEntry{typed, std::move(object.Owned), lasts});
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
    const auto node = FEntries.extract(handle);
    if (!node)
        return;
    FHandles.erase(node.mapped().Object);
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
    if (entry->second.IsOwn())
        FFirstUsed = std::min(FFirstUsed, handle);
    return entry->second;
}

int TObjectTable::ClassOf(qint64 handle) const {
    return Entry(handle).Object.Class;
}

void* TObjectTable::Pointer(qint64 handle, std::type_index type) const {
    const TTyped object = Entry(handle).Object;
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

TObjectUse::TObjectUse(TObjectTable& objects)
    : FObjects(objects), FFirstNew(objects.FNextHandle),
      FFirstUsedBefore(std::exchange(objects.FFirstUsed, TObjectTable::BeyondAll)) {}

TObjectUse::~TObjectUse() {
    FObjects.FFirstUsed = std::min(FObjects.FFirstUsed, FFirstUsedBefore);
}

bool TObjectUse::IsOfKept(const std::vector<TScriptValue>& globals) const {
    const auto& entries = FObjects.FEntries;
    if (FObjects.FFirstUsed < FFirstNew)
        return true;
    if (entries.lower_bound(FFirstNew) == entries.end()) // as nearly always
        return false;
    QSet<const TScriptArray*> seen; // arrays share their rows
    const auto isNew = [&](const auto& self, const TScriptValue& value) -> bool {
        if (value.IsInteger()) {
            const auto entry = entries.find(value.Integer());
            return entry != entries.end() && entry->first >= FFirstNew && entry->second.IsOwn();
        }
        if (!value.IsArray() || seen.contains(&value.Elements()))
            return false;
        seen.insert(&value.Elements());
        return std::ranges::any_of(value.Elements().Items,
                                   [&](const TScriptValue& item) { return self(self, item); });
    };
    return std::ranges::any_of(globals,
                               [&](const TScriptValue& value) { return isNew(isNew, value); });
}

} // namespace Scripting
