#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Picture.h"
#include "engine/base/Math.h"

namespace engine {
// Measures of all sprites, and named colours and sprites for panels: pictures/sprites.json.
struct SpriteSheet {
    struct Row {
        std::string name, atlas;
        std::array<float, 2> size{};
        std::array<float, 4> border{};
        bool tint = false, repeat = false;
        RECORD(Row, name, atlas, size, border, tint, repeat)
    };
    float density = 1; // pixels per canvas unit
    std::vector<Row> sprites;
    std::map<std::string, Color> colours;    // "go", "ink" …
    std::map<std::string, std::string> tags; // "coin" in a text shows the sprite Icon_Coin
    RECORD(SpriteSheet, density, sprites, colours, tags)
};

// A picture as panels and the world show it. Its measures come from pictures/sprites.json; a picture that isn't listed
// there is shown in its size in pixels.
struct Sprite {
    Asset<SpriteSheet> sheet;
    Asset<Picture> picture;
    Vec2 size{0};            // in canvas units
    Vec4 border{0};          // left, top, right, bottom: edges that keep their size when the sprite is stretched
    float pixelsPerUnit = 1; // of the picture
    bool isTinted = false;   // white, and coloured where it is used
    bool isRepeated = false; // tiled instead of stretched too far
};

template <> struct AssetKind<SpriteSheet> {
    static std::unique_ptr<SpriteSheet> Load(std::string_view name);
};
template <> struct AssetKind<Sprite> {
    static std::unique_ptr<Sprite> Load(std::string_view name);
};
} // namespace engine
