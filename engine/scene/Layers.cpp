#include "engine/scene/Layers.h"

#include <array>

#include "engine/base/Log.h"

namespace engine {
static std::array<std::string, 32>& Names()
{
    static std::array<std::string, 32> names{"Default"};
    return names;
}

void Layers::Name(int number, std::string_view name) { Names().at(std::size_t(number)) = name; }

int Layers::Number(std::string_view name)
{
    auto& names = Names();
    for (int i = 0; i < 32; ++i)
        if (names[std::size_t(i)] == name)
            return i;
    for (int i = 31; i > 0; --i) // from the end, to leave low numbers free for fixed layers
        if (names[std::size_t(i)].empty()) {
            names[std::size_t(i)] = name;
            return i;
        }
    WriteLog(LogKind::Error, "too many layers: can't add \"" + std::string(name) + "\"");
    return 0;
}

std::string_view Layers::NameOf(int number) { return Names().at(std::size_t(number)); }

std::uint32_t Layers::Mask(const std::vector<std::string>& names)
{
    std::uint32_t mask = 0;
    for (const std::string& name : names)
        mask |= 1u << Number(name);
    return mask;
}
} // namespace engine
