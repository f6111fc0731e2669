#pragma once

#include <utility>
#include <vector>

/// The sort behind the numbers on labels and in stored documents. "Before" on a drawing is no
/// strict ordering, so the result depends on every step of the algorithm: it must stay as it is. It
/// ends, and keeps every item, whatever the comparison (negative, 0 or positive) answers.
template <class T, class TCompare>
class TBudgetedSort {
public:
    TBudgetedSort(std::vector<T>& items, TCompare compare)
        : FItems(items), FCompare(compare), FBudget(std::ssize(items) * std::ssize(items)) {}

    void Sort(int left, int right) {
        while (right - left > 1) {
            const auto [lastLow, firstHigh] = Partition(left, right);
            if (lastLow - left > right - firstHigh) {
                Sort(firstHigh, right);
                right = lastLow;
            } else {
                Sort(left, lastLow);
                left = firstHigh;
            }
        }
        if (right - left == 1 && Compare(FItems[left], FItems[right]) > 0)
            std::swap(FItems[left], FItems[right]);
    }

private:
    int Compare(const T& a, const T& b) {
        if (a == b)
            return 0;
        return --FBudget > 0 ? FCompare(a, b) : -1;
    }

    std::pair<int, int> Partition(int left, int right) {
        const T pivot = FItems[left + (right - left) / 2];
        int i = left, j = right;
        while (i <= j) {
            while (Compare(FItems[i], pivot) < 0 && i < right)
                ++i;
            while (Compare(FItems[j], pivot) > 0 && j > left)
                --j;
            if (i <= j)
                std::swap(FItems[i++], FItems[j--]);
        }
        return {j, i};
    }

    std::vector<T>& FItems;
    TCompare FCompare;
    std::ptrdiff_t FBudget;
};

template <class T, class TCompare>
void BudgetedSort(std::vector<T>& items, TCompare compare) {
    TBudgetedSort(items, compare).Sort(0, int(items.size()) - 1);
}
