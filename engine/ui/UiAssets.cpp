#include "engine/ui/UiAssets.h"

namespace engine {
static UiAssets& TheAssets()
{
    static auto& all = *new UiAssets;
    return all;
}

const UiAssets& UiAssets::Get()
{
    UiAssets& all = TheAssets();
    if (!all.bold)
        all = {Assets::Load<SpriteSheet>("sprites"), Assets::Load<Font>("Baloo2-ExtraBold"),
               Assets::Load<Font>("Baloo2-SemiBold"), Assets::Load<Sprite>("ui_white")};
    return all;
}

void UiAssets::Forget() { TheAssets() = {}; }
} // namespace engine
