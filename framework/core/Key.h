#pragma once
#include <string>
#include <type_traits>

#include "engine/base/EnumNames.h"

namespace game {
// Identifies events, panels and states: a member of any enumeration, or a plain number.
// clang-format off
struct Key {
    int value;

    constexpr Key(int number) : value(number) {}
    template <class E>
        requires std::is_enum_v<E>
    constexpr Key(E member) : value(int(member)), m_names(&engine::EnumTableOf<E>)
    {}

    bool operator==(const Key& other) const { return value == other.value; }
    std::string text() const { return m_names ? m_names().TextOf(value) : std::to_string(value); } // for log lines
private:
    const engine::EnumTable& (*m_names)() = nullptr;
};
// clang-format on
} // namespace game
