#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

namespace game {
// The first record of a list whose field has this value, or null. The lists are short, so they need no index beside
// them that could go wrong.
template <class T, class Field>
T* FindRecord(std::vector<T>& list, Field T::*field, const std::type_identity_t<Field>& value)
{
    const auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : &*found;
}

// The same, but where there is none yet it begins with this value.
template <class T, class Field>
T& FindOrAddRecord(std::vector<T>& list, Field T::*field, const std::type_identity_t<Field>& value)
{
    if (T* const found = FindRecord(list, field, value))
        return *found;
    T& added = list.emplace_back();
    added.*field = value;
    return added;
}
} // namespace game
