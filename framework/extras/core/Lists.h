#pragma once
#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Random.h"
#include "framework/core/Log.h"
#include "framework/core/RandomHelper.h"

// Random choice and order, drawn from RandomHelper except for ShuffleList.
namespace game {
template <class T> void ShuffleList(std::vector<T>& list)
{
    for (std::size_t i = list.size(); i > 1; --i)
        std::swap(list[i - 1], list[std::size_t(engine::Random::Range(0, int(i)))]);
}
template <class T> std::vector<T> GetDisturbArray(std::vector<T> list) { return GetRandomList(list); } // a copy

// `count` random elements, repeating only after all have been used. Empty, with a log line, if count or list is empty.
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

// `count` different numbers, or all there are if that is fewer.
inline std::vector<int> GetRandomArray(int count, int from, int below)
{
    std::vector<int> numbers;
    for (int number = from; number < below; ++number)
        numbers.push_back(number);
    numbers = GetRandomList(numbers);
    numbers.resize(std::min(numbers.size(), std::size_t(std::max(count, 0))));
    return numbers;
}

template <class T> std::vector<T> SubArray(const std::vector<T>& list, int start, int length) // throws if out of range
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

// A random value on a grid: min plus a whole number of steps.
struct CustomRandomHelper {
    template <class T> static T Range(T min, T max, T step)
    {
        return step == 0 ? min : min + step * T(RandomHelper::Range(0, int((max - min) / step)));
    }
};
} // namespace game
