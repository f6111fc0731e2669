#pragma once

#include <QString>

#include <iterator>

namespace sample {

/// Random numbers that are the same on every machine for the same seed.
class TRandom {
public:
    explicit TRandom(quint64 seed) : FState(seed) {}

    quint64 Next() {
        quint64 value = FState += 0x9E3779B97F4A7C15;
        value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9;
        value = (value ^ (value >> 27)) * 0x94D049BB133111EB;
        return value ^ (value >> 31);
    }
    int Below(int count) { return int(Next() % quint64(count)); }
    int Between(int first, int last) { return first + Below(last - first + 1); }
    double Real() { return double(Next() >> 11) / double(1ULL << 53); } ///< from 0 to below 1
    double RealBetween(double first, double last) { return first + Real() * (last - first); }
    bool Chance(double probability) { return Real() < probability; }

    template <class T>
    const auto& Pick(const T& list) {
        return *std::next(std::begin(list), Below(int(std::size(list))));
    }

private:
    quint64 FState;
};

} // namespace sample
