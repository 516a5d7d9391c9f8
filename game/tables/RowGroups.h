#pragma once
#include <map>
#include <span>
#include <vector>

#include "framework/data/Table.h"

namespace game {
namespace detail {
template <class Field> struct OwnerOf;
template <class Field, class Row> struct OwnerOf<Field Row::*> {
    using type = Row;
    using Value = Field;
};
} // namespace detail

// The rows of a table, grouped by one of their fields and in file order. Grouped again only when the table is reloaded.
template <auto FIELD, class Row = typename detail::OwnerOf<decltype(FIELD)>::type> const auto& RowGroups()
{
    static std::span<const Row* const> grouped;
    static std::map<typename detail::OwnerOf<decltype(FIELD)>::Value, std::vector<const Row*>> groups;
    const std::span<const Row* const> rows = Table<Row>::dataList();
    if (rows.data() != grouped.data()) { // tables keep their old rows after a reload, so the address is always new
        groups.clear();
        for (const Row* row : rows)
            groups[row->*FIELD].push_back(row);
        grouped = rows;
    }
    return groups;
}

// One group, or an empty list.
template <auto FIELD, class Row = typename detail::OwnerOf<decltype(FIELD)>::type>
std::span<const Row* const> RowsWith(typename detail::OwnerOf<decltype(FIELD)>::Value value)
{
    const auto& groups = RowGroups<FIELD, Row>();
    const auto found = groups.find(value);
    return found == groups.end() ? std::span<const Row* const>() : found->second;
}

template <auto FIELD, class Row = typename detail::OwnerOf<decltype(FIELD)>::type>
const Row* FirstRowWith(typename detail::OwnerOf<decltype(FIELD)>::Value value)
{
    const auto rows = RowsWith<FIELD, Row>(value);
    return rows.empty() ? nullptr : rows.front();
}
} // namespace game
