#pragma once
#include <algorithm>
#include <type_traits>
#include <vector>

namespace game {
// Returns the first record whose field has this value, or null. The lists are short, so a separate index isn't worth
// the risk of it getting out of sync.
template <class T, class Field>
T* FindRecord(std::vector<T>& list, Field T::*field, const std::type_identity_t<Field>& value)
{
    const auto found = std::ranges::find(list, value, field);
    return found == list.end() ? nullptr : &*found;
}

// Like FindRecord, but appends a record with this value if there is none.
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
