#include "engine/base/EnumNames.h"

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

// "… [with auto VALUE = game::EventID::OnNewDay; …]", or "(game::EventID)12" for a number without a member.
std::string_view detail::EnumeratorName(std::string_view pretty)
{
    constexpr std::string_view MARK = "VALUE = ";
    const std::size_t start = pretty.find(MARK);
    if (start == std::string_view::npos)
        return {};
    std::string_view name = pretty.substr(start + MARK.size());
    name = name.substr(0, name.find_first_of(";]"));
    if (name.empty() || name.front() == '(')
        return {};
    const std::size_t colon = name.rfind("::");
    return colon == std::string_view::npos ? name : name.substr(colon + 2);
}
} // namespace engine
