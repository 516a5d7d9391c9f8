#include "engine/base/EnumNames.h"

#include <algorithm>

#include "engine/base/Numbers.h"

namespace engine {
std::string_view EnumTable::nameOf(std::int64_t value) const
{
    for (const Member& member : m_members)
        if (member.value == value)
            return member.name;
    return {};
}

std::optional<std::int64_t> EnumTable::valueOf(std::string_view name) const
{
    name = Trimmed(name);
    for (const Member& member : m_members)
        if (member.name == name)
            return member.value;
    return ParseLong(name);
}

std::string EnumTable::TextOf(std::int64_t value) const
{
    const std::string_view name = nameOf(value);
    return name.empty() ? std::to_string(value) : std::string(name);
}

// Parses "… [with auto ...VALUES = {game::EventID::OnNewDay, (game::EventID)12}]", where clang writes "<…>". Numbers
// without an enumerator appear as casts.
void detail::AddMembers(std::vector<EnumTable::Member>& members, int first, std::string_view pretty)
{
    constexpr std::string_view MARK = "VALUES = ";
    pretty = pretty.substr(pretty.find(MARK) + MARK.size() + 1);
    pretty.remove_suffix(2);
    for (std::int64_t value = first; !pretty.empty(); ++value) {
        const std::size_t end = std::min(pretty.find(','), pretty.size());
        std::string_view name = Trimmed(pretty.substr(0, end));
        pretty.remove_prefix(std::min(end + 1, pretty.size()));
        if (const char begin = name[name.rfind(')') + 1]; begin == '-' || (begin >= '0' && begin <= '9'))
            continue;
        if (const std::size_t colon = name.rfind("::"); colon != std::string_view::npos)
            name.remove_prefix(colon + 2);
        members.push_back({value, name});
    }
}
} // namespace engine
