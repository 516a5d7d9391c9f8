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
} // namespace game
