#include "engine/render/ShaderText.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
std::string ShaderText(std::initializer_list<std::string_view> names)
{
    std::string all;
    for (const std::string_view name : names) {
        const auto found = std::ranges::find(ShaderFiles(), name, &ShaderFile::name);
        if (found == ShaderFiles().end())
            throw std::invalid_argument("no shader is called " + std::string(name));
        all += found->text;
    }
    return all;
}
} // namespace engine
