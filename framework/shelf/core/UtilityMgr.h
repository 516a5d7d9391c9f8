#pragma once
#include "engine/platform/Device.h"

namespace game {
struct UtilityMgr {
    // What an advert brings in, by the language of who sees it; an English one is 1.
    static float getRatio(engine::Language language = engine::Device::language());
};
} // namespace game
