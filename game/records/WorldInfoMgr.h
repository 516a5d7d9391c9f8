#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/WorldData.h"

namespace game {
extern template SaveDocument& DataClassHandler<WorldData>::document();

// Owns the document of the current map.
class WorldInfoMgr : public DataClassHandler<WorldData> {
public:
    WorldInfoMgr();
    static void ResetDailyData(); // nothing, unless a new day has begun
    static void UpdatePlayerPos(Vec3 position);
    static Vec3 playerPos();   // on the ground
    static void GoToNextMap(); // begins it anew, at its entrance
};
} // namespace game
