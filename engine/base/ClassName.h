#pragma once
#include <string_view>

namespace engine {
class Object;

namespace detail {
std::string_view ShortName(std::string_view prettyFunction); // finds "game::TableModule" and returns "TableModule"
}

// The name without its namespace, such as "TableModule", for log lines and look-ups. T may be incomplete.
template <class T> std::string_view ClassName()
{
    static const std::string_view name = detail::ShortName(__PRETTY_FUNCTION__);
    return name;
}
std::string_view ClassName(const Object& object);
} // namespace engine
