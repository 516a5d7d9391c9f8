#pragma once
#include "engine/assets/Picture.h"
#include "framework/Engine.h"

namespace game {
// Helpers for developer views.
struct DebugToolsets {
    static Asset<engine::Picture> MakeTex(int width, int height, engine::Color color) // of one colour
    {
        const engine::Color bytes = glm::clamp(color, 0.0f, 1.0f) * 255.0f;
        engine::Picture picture{.width = std::max(1, width), .height = std::max(1, height)};
        for (int i = 0; i < picture.width * picture.height; ++i)
            for (int part = 0; part < 4; ++part)
                picture.pixels.push_back(std::uint8_t(bytes[part]));
        return Asset<engine::Picture>::Own("", std::make_unique<engine::Picture>(std::move(picture)));
    }
};
} // namespace game
