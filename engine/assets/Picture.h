#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"

namespace engine {
// A picture's pixels: RGBA rows from the top. A missing or broken one is a red and white chequer that everybody sees.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    static std::unique_ptr<Picture> Read(std::string_view file); // PNG or JPEG; null when it is neither
    static std::unique_ptr<Picture> StandIn();
    int alphaAt(int x, int y) const; // 0 to 255, 0 outside
};

template <> struct AssetKind<Picture> {
    static std::unique_ptr<Picture> Load(std::string_view name);
};
} // namespace engine
