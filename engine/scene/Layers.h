#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// Up to 32 named layers. Rendering, collisions and rays select them by mask.
struct Layers {
    static void Name(int number, std::string_view name); // for layers with a fixed number, at start
    static int Number(std::string_view name);            // an unknown name gets the next free number
    static std::string_view NameOf(int number);
    static std::uint32_t Mask(const std::vector<std::string>& names);
};
} // namespace engine
