#pragma once
#include "engine/platform/Device.h"

namespace game {
struct UtilityMgr {
    // Relative revenue of an ad, by the viewer's language; 1 for English.
    static float getRatio(engine::Language language = engine::Device::language());
};
} // namespace game
