#pragma once
#include <algorithm>
#include <stdexcept>
#include <vector>

#include "framework/core/Log.h"
#include "framework/core/RandomHelper.h"

// Picks and orders by chance, drawn from the game's own source.
namespace game {
template <class T> void ShuffleList(std::vector<T>& list) { list = GetRandomList(list); }
template <class T> std::vector<T> GetDisturbArray(std::vector<T> list) { return GetRandomList(list); } // a copy

// So many elements: different ones as long as there are any, then any. None, with a log line, for an empty wish or list.
template <class T> std::vector<T> GetRandomItemList(const std::vector<T>& list, int count)
{
    if (count <= 0 || list.empty()) {
        Log::e("GetRandomItemList: nothing to pick");
        return {};
    }
    std::vector<T> picked = GetDisturbArray(list);
    picked.resize(std::min(picked.size(), std::size_t(count)));
    while (int(picked.size()) < count)
        picked.push_back(PickOne(list));
    return picked;
}

// So many different numbers; all there are, when that is too many.
inline std::vector<int> GetRandomArray(int count, int from, int below)
{
    std::vector<int> numbers;
    for (int number = from; number < below; ++number)
        numbers.push_back(number);
    ShuffleList(numbers);
    numbers.resize(std::min(numbers.size(), std::size_t(std::max(count, 0))));
    return numbers;
}

template <class T> std::vector<T> SubArray(const std::vector<T>& list, int start, int length) // throws beyond its ends
{
    if (start < 0 || length < 0 || std::size_t(start) + std::size_t(length) > list.size())
        throw std::out_of_range("SubArray");
    return {list.begin() + start, list.begin() + start + length};
}

template <class T> std::vector<T> MergerArray(std::vector<T> first, const std::vector<T>& second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// A value on a grid: the least one and so many whole steps.
struct CustomRandomHelper {
    template <class T> static T Range(T min, T max, T step)
    {
        return step == 0 ? min : min + step * T(RandomHelper::Range(0, int((max - min) / step)));
    }
};
} // namespace game
