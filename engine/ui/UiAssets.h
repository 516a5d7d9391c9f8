#pragma once
#include "engine/assets/Font.h"
#include "engine/assets/Sprite.h"

namespace engine {
// Assets that all panels share.
struct UiAssets {
    Asset<SpriteSheet> sheet;
    Asset<Font> bold, plain;
    Asset<Sprite> white;

    static const UiAssets& Get(); // loaded on first use
    static void Forget();
};
} // namespace engine
