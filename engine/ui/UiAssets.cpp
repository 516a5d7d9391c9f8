/*
 * Holds one shared set of assets, which Forget empties so that the next Get loads it again.
 */
#include "engine/ui/UiAssets.h"

namespace engine {
static UiAssets& sharedAssets()
{
    static auto& all = *new UiAssets;
    return all;
}

const UiAssets& UiAssets::Get()
{
    UiAssets& all = sharedAssets();
    // The bold font stands for the whole set, since all four are assigned together.
    if (!all.bold)
        all = {Assets::Load<SpriteSheet>("sprites"), Assets::Load<Font>("Baloo2-ExtraBold"),
               Assets::Load<Font>("Baloo2-SemiBold"), Assets::Load<Sprite>("ui_white")};
    return all;
}

void UiAssets::Forget() { sharedAssets() = {}; }
} // namespace engine
