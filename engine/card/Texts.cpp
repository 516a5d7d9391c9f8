#include "engine/card/Texts.h"

#include <stdexcept>

namespace engine::card {
std::string TextOf(std::initializer_list<std::string_view> names)
{
    std::string all;
    for (const std::string_view name : names) {
        const auto found = std::ranges::find(Texts(), name, &Text::name);
        if (found == Texts().end())
            throw std::invalid_argument("no shader is called " + std::string(name));
        all += found->text;
    }
    return all;
}
} // namespace engine::card
