#pragma once
#include "framework/data/DataClassHandler.h"
#include "game/records/WorldData.h"

namespace game {
extern template SaveDocument& DataClassHandler<WorldData>::document();

// Owns the save file of the current map.
class WorldInfoMgr : public DataClassHandler<WorldData> {
public:
    WorldInfoMgr();
    static void ResetDailyData(); // no-op unless a new day has begun
    static void UpdatePlayerPos(Vec3 position);
    static Vec3 playerPos();   // on the ground
    static void GoToNextMap(); // starts the next map from scratch, at its entrance
};
} // namespace game
