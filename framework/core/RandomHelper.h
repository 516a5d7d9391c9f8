#pragma once
#include <cstdint>
#include <utility>
#include <vector>

namespace game {
// The only source of random numbers for game rules. Draw once per statement: the order of draws matters.
struct RandomHelper {
    static std::int32_t seed;

    static int Range(int from, int below); // `from` if the range is empty
    static std::int64_t Range(std::int64_t from, std::int64_t below);
    static float Range(float from, float to);           // both ends are possible
    static int Range(int from, int below, int ownSeed); // same seed, same result; the shared seed is untouched
    static float Range(float from, float to, int ownSeed);
    static std::int32_t CalSeed(std::int32_t seed); // the next seed
};

// A random element. Throws for an empty list.
template <class List> auto& PickOne(List& list)
{
    return list.at(std::size_t(RandomHelper::Range(0, int(list.size()))));
}

// Moves all elements into a new list, in random order.
template <class T> std::vector<T> GetRandomList(std::vector<T>& list)
{
    std::vector<T> result;
    while (!list.empty()) {
        const auto drawn = list.begin() + RandomHelper::Range(0, int(list.size()));
        result.push_back(std::move(*drawn));
        list.erase(drawn);
    }
    return result;
}
} // namespace game
