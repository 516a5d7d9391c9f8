#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {
// Names and values of an enumeration's members, extracted from __PRETTY_FUNCTION__.
class EnumTable {
public:
    struct Member {
        std::int64_t value;
        std::string_view name;
    };

    explicit EnumTable(std::vector<Member> members) : m_members(std::move(members)) {}

    const std::vector<Member>& members() const { return m_members; }
    std::string_view nameOf(std::int64_t value) const;                // "" for a number without a member
    std::optional<std::int64_t> valueOf(std::string_view name) const; // a name, or a number as text
    std::string TextOf(std::int64_t value) const;                     // the name, or the number if it has none
private:
    std::vector<Member> m_members;
};

// The ranges to search for an enumeration's members. An enumeration with members outside the default range specialises
// this next to its definition:
//     template <> struct engine::EnumSpans<game::EventID> { static constexpr std::pair<int, int> spans[] = {{0, 250}}; };
template <class E> struct EnumSpans {
    static constexpr std::pair<int, int> spans[] = {{-1, 40}};
};

namespace detail {
// Adds the named members from a range of consecutive numbers.
void AddMembers(std::vector<EnumTable::Member>& members, int first, std::string_view prettyFunction);

// Returns all names in one text. One instantiation per name would dominate the compile time.
template <auto... VALUES> const char* Enumerators() { return __PRETTY_FUNCTION__; }

template <class E, int FIRST, int... STEPS> std::string_view Names(std::integer_sequence<int, STEPS...>)
{
    return Enumerators<static_cast<E>(FIRST + STEPS)...>();
}
} // namespace detail

template <class E> const EnumTable& EnumTableOf()
{
    static const EnumTable table{[] {
        std::vector<EnumTable::Member> members;
        using Spans = EnumSpans<E>;
        [&]<std::size_t... I>(std::index_sequence<I...>)
        {
            (detail::AddMembers(
                 members, Spans::spans[I].first,
                 detail::Names<E, Spans::spans[I].first>(
                     std::make_integer_sequence<int, Spans::spans[I].second - Spans::spans[I].first + 1>())),
             ...);
        }
        (std::make_index_sequence<std::size(Spans::spans)>());
        return members;
    }()};
    return table;
}

template <class E> std::string_view EnumName(E value) { return EnumTableOf<E>().nameOf(std::int64_t(value)); }

template <class E> std::optional<E> EnumValue(std::string_view name)
{
    const auto value = EnumTableOf<E>().valueOf(name);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}
} // namespace engine
