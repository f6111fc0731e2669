#pragma once

#include <QtGlobal>

#include <initializer_list>

/// A set of an enumeration's members, for those whose ordinals are stored and so can't be flags.
/// Ordinals outside 0 to 31 are in no set.
template <class TEnum>
class TEnumSet {
public:
    constexpr TEnumSet() = default;
    constexpr TEnumSet(std::initializer_list<TEnum> members) {
        for (TEnum member : members)
            Include(member);
    }

    constexpr bool Contains(TEnum member) const { return FBits & Bit(member); }
    constexpr bool Intersects(TEnumSet other) const { return FBits & other.FBits; }
    constexpr bool IsEmpty() const { return FBits == 0; }
    constexpr void Include(TEnum member) { FBits |= Bit(member); }
    constexpr void Exclude(TEnum member) { FBits &= ~Bit(member); }
    constexpr TEnumSet& operator|=(TEnumSet other) {
        FBits |= other.FBits;
        return *this;
    }
    constexpr bool operator==(const TEnumSet&) const = default;

private:
    static constexpr quint32 Bit(TEnum member) {
        return quint32(member) < 32 ? 1u << quint32(member) : 0;
    }

    quint32 FBits = 0;
};
