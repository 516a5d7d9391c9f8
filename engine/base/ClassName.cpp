#include "engine/base/ClassName.h"

#include <cstdlib>
#include <string>
#include <typeindex>
#include <unordered_map>

#include <cxxabi.h>

#include "engine/base/Object.h"

namespace engine {
// Drops "game::" and the like, but not inside template arguments.
static std::string_view WithoutNamespace(std::string_view name)
{
    const std::string_view outer = name.substr(0, name.find('<'));
    const std::size_t colon = outer.rfind("::");
    return colon == std::string_view::npos ? name : name.substr(colon + 2);
}

std::string_view detail::ShortName(std::string_view pretty)
{
    const std::size_t start = pretty.find("T = ");
    if (start == std::string_view::npos)
        return pretty;
    const std::string_view name = pretty.substr(start + 4);
    return WithoutNamespace(name.substr(0, name.find_first_of("];")));
}

std::string_view ClassName(const Object& object)
{
    static auto& names = *new std::unordered_map<std::type_index, std::string>;
    const std::type_info& type = typeid(object);
    std::string& name = names[type];
    if (name.empty()) {
        int status = 0;
        char* const readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
        name = WithoutNamespace(readable ? readable : type.name());
        std::free(readable);
    }
    return name;
}
} // namespace engine
