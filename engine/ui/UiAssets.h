#pragma once
#include "engine/assets/Font.h"
#include "engine/assets/Sprite.h"

namespace engine {
// What every panel needs.
struct UiAssets {
    Asset<SpriteSheet> sheet;
    Asset<Font> bold, plain;
    Asset<Sprite> white;

    static const UiAssets& Get(); // loaded when first asked for
    static void Forget();
};
} // namespace engine
