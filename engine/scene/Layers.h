#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
// Up to 32 layers, known by name. What draws, collides or casts rays picks them by a mask.
struct Layers {
    static void Name(int number, std::string_view name); // fixed numbers, given at start
    static int Number(std::string_view name);            // an unknown name gets the next free number
    static std::string_view NameOf(int number);
    static std::uint32_t Mask(const std::vector<std::string>& names);
};
} // namespace engine
