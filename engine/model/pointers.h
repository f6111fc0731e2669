#pragma once

#include <functional>
#include <memory>
#include <ranges>
#include <vector>

/// What a vector of unique_ptr owns, as a range of plain pointers: the tree is walked like the flat
/// lists. It is a view, and lasts until the vector changes.
template <class T>
class TPointers {
public:
    class iterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = T*;
        using difference_type = std::ptrdiff_t;
        using pointer = void;
        using reference = T*;

        iterator() = default;
        explicit iterator(const std::unique_ptr<T>* owner) : FOwner(owner) {}
        T* operator*() const { return FOwner->get(); }
        iterator& operator++() { return ++FOwner, *this; }
        iterator operator++(int) { return iterator(FOwner++); }
        bool operator==(const iterator&) const = default;

    private:
        const std::unique_ptr<T>* FOwner = nullptr;
    };

    TPointers() = default;
    TPointers(const std::vector<std::unique_ptr<T>>& owners)
        : FFirst(owners.data()), FCount(int(owners.size())) {}

    iterator begin() const { return iterator(FFirst); }
    iterator end() const { return iterator(FFirst + FCount); }
    int size() const { return FCount; }
    bool empty() const { return FCount == 0; }
    T* operator[](int index) const { return FFirst[index].get(); }
    T* front() const { return (*this)[0]; }
    T* back() const { return (*this)[FCount - 1]; }
    std::vector<T*> ToVector() const { return {begin(), end()}; }

private:
    const std::unique_ptr<T>* FFirst = nullptr;
    int FCount = 0;
};

template <class T>
inline constexpr bool std::ranges::enable_borrowed_range<TPointers<T>> = true;

// Look-ups in any range of pointers.

/// The first item that passes the test; null when none does.
template <class Range, class Test>
std::ranges::range_value_t<Range> FirstThat(const Range& items, Test test) {
    for (auto* item : items)
        if (std::invoke(test, *item))
            return item;
    return nullptr;
}

template <class Range, class Test>
std::vector<std::ranges::range_value_t<Range>> AllThat(const Range& items, Test test) {
    std::vector<std::ranges::range_value_t<Range>> found;
    for (auto* item : items)
        if (std::invoke(test, *item))
            found.push_back(item);
    return found;
}

template <class Range, class Test>
bool AllAre(const Range& items, Test test) {
    return !FirstThat(items, [&](auto& item) { return !std::invoke(test, item); });
}

template <class Range, class Figure>
auto SumOver(const Range& items, Figure figureOf) {
    decltype(+std::invoke(figureOf, **items.begin())) sum = 0;
    for (auto* item : items)
        sum += std::invoke(figureOf, *item);
    return sum;
}

/// Null for an index outside the range.
template <class Range>
std::ranges::range_value_t<Range> ItemAt(const Range& items, int index) {
    return index >= 0 && index < int(items.size()) ? items[index] : nullptr;
}

/// −1 when the item isn't there.
template <class Range, class T>
int IndexOfItem(const Range& items, const T* wanted) {
    int index = 0;
    for (const auto* item : items) {
        if (item == wanted)
            return index;
        ++index;
    }
    return -1;
}
